// The orbs and buttons beside the minimap, and what they show of this player.
import { spriteKey } from "../../src/app/clientLoadStages";
import type { MinimapAreaStages } from "../../src/ui/minimap/minimapArea";
import {
  drawCoinOrb,
  drawMapOrb,
  drawTeleIcon,
  drawWorldMapOrb,
  type MinimapIconState,
} from "../../src/ui/minimap/minimapIcons";
import {
  drawHitpointsOrb,
  drawPrayerOrb,
  drawRunOrb,
  drawSummoningOrb,
  type OrbAssets,
  type StatusOrbState,
} from "../../src/ui/minimap/statusOrbs";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { clusterRevision } from "./clusterRevision";

const Skill = { Hitpoints: 3, Prayer: 5, Summoning: 23 } as const;

export type OrbStages = Omit<MinimapAreaStages, "drawDots">;

/** Made once: the states are read anew whenever something is drawn. */
export function orbStages(host: Host): OrbStages {
  const { boot, screen, storeSprite } = host;
  const { raster } = screen;
  const orbs = orbState(host);
  const icons = iconState(host);
  const assets: OrbAssets = {
    orb: (index) => boot.assets.sprites.get(spriteKey("orbs", index)) ?? null,
    sprite: (id) => storeSprite(MAIN_STORE, id),
    fonts: host.fonts,
  };
  return {
    drawHpOrb: (xOffset) => drawHitpointsOrb(raster, assets, orbs, xOffset),
    drawPrayerOrb: (xOffset) => drawPrayerOrb(raster, assets, orbs, xOffset),
    drawRunOrb: (xOffset) => drawRunOrb(raster, assets, orbs, xOffset),
    drawSummoningOrb: (xOffset) => drawSummoningOrb(raster, assets, orbs, xOffset),
    drawCoinOrb: (xOffset) => drawCoinOrb(raster, assets, icons, xOffset),
    drawMapOrb: (xOffset) => drawMapOrb(raster, assets, icons, xOffset),
    drawWorldMapOrb: (xOffset) => drawWorldMapOrb(raster, assets, icons, xOffset),
    drawTeleIcon: (xOffset) => drawTeleIcon(raster, assets, icons, xOffset),
  };
}

function orbState(host: Host): StatusOrbState {
  const { minimap, screen, ui } = host;
  const { canvasWidth, resized } = screen.layout;
  const { message, session, skills, status } = ui;
  return {
    canvasWidth,
    resized,
    mobileCluster: false,
    get frameRevision() {
      return clusterRevision(host);
    },
    get hoverPos() {
      return minimap.hover.hoverPos;
    },
    get hitpoints() {
      return skills.currentLevels[Skill.Hitpoints];
    },
    get maxHitpoints() {
      return skills.maximumLevels[Skill.Hitpoints];
    },
    x10Hits: false,
    get poisoned() {
      return status.poisoned;
    },
    get venom() {
      return status.venom;
    },
    get prayer() {
      return skills.currentLevels[Skill.Prayer];
    },
    get maxPrayer() {
      return skills.maximumLevels[Skill.Prayer];
    },
    get quickPrayersActive() {
      return message.quickPrsActive;
    },
    get energy() {
      return status.energy;
    },
    get running() {
      return session.running;
    },
    get summoning() {
      return skills.currentLevels[Skill.Summoning];
    },
    get maxSummoning() {
      return skills.maximumLevels[Skill.Summoning];
    },
    get hasFamiliar() {
      return message.hasFamiliar;
    },
  };
}

function iconState(host: Host): MinimapIconState {
  const { input, screen } = host;
  const { canvasWidth, resized } = screen.layout;
  return {
    canvasWidth,
    resized,
    get gameFrameRevision() {
      return clusterRevision(host);
    },
    get mouseX() {
      return input.mouse.sampled.x;
    },
    get mouseY() {
      return input.mouse.sampled.y;
    },
  };
}
