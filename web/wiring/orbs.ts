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

export type OrbStages = Omit<MinimapAreaStages, "drawDots">;

/** Made once: the states are read anew whenever something is drawn. */
export function orbStages(host: Host): OrbStages {
  const { boot, input, minimap, screen, storeSprite, ui } = host;
  const { raster } = screen;
  const { frame, hover } = minimap;
  const orbs: StatusOrbState = { frame, hover, ui, x10Hits: false };
  const icons: MinimapIconState = { frame, mouse: input.mouse.sampled };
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
