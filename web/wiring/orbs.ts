// The orbs and buttons beside the minimap, and what they show of this player.
import { spriteKey } from "../../src/app/clientLoadStages";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import type { MinimapAreaStages } from "../../src/ui/minimap/minimapArea";
import {
  drawCoinOrb,
  drawMapOrb,
  drawTeleIcon,
  drawWorldMapOrb,
  type MinimapIconState,
} from "../../src/ui/minimap/minimapIcons";
import { ORB_HITPOINTS, ORB_PRAYER, ORB_RUN, ORB_SUMMONING } from "../../src/ui/minimap/orbLayout";
import {
  drawHitpointsOrb,
  drawPrayerOrb,
  drawRunOrb,
  drawSummoningOrb,
  type OrbAssets,
  type StatusOrbState,
} from "../../src/ui/minimap/statusOrbs";
import { drawKipStatusOrb } from "../../src/ui/phone/kipOrbs";
import { mobileCompactOrbSlot } from "../../src/ui/phone/mobileMinimap";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";

type OrbStages = Omit<MinimapAreaStages, "drawDots">;

/** Made once: the states are read anew whenever something is drawn. */
export function orbStages(host: Host, raster: Raster2D): OrbStages {
  const { boot, minimap, phone, storeSprite, ui } = host;
  const { frame, hover, pointer } = minimap;
  const orbs: StatusOrbState = { frame, hover, ui, x10Hits: false };
  const icons: MinimapIconState = { frame, mouse: pointer };
  const assets: OrbAssets = {
    orb: (index) => boot.assets.sprites.get(spriteKey("orbs", index)) ?? null,
    sprite: (id) => storeSprite(MAIN_STORE, id),
    fonts: host.fonts,
  };
  /** A phone has smaller ones, each in its cell. */
  const compact = (orb: number) => {
    const { x, y } = mobileCompactOrbSlot(orb);
    return () => drawKipStatusOrb(raster, assets, orbs, orb, x, y);
  };
  const statusOrbs: OrbStages = phone
    ? {
        drawHpOrb: compact(ORB_HITPOINTS),
        drawPrayerOrb: compact(ORB_PRAYER),
        drawRunOrb: compact(ORB_RUN),
        drawSummoningOrb: compact(ORB_SUMMONING),
      }
    : {
        drawHpOrb: (xOffset) => drawHitpointsOrb(raster, assets, orbs, xOffset),
        drawPrayerOrb: (xOffset) => drawPrayerOrb(raster, assets, orbs, xOffset),
        drawRunOrb: (xOffset) => drawRunOrb(raster, assets, orbs, xOffset),
        drawSummoningOrb: (xOffset) => drawSummoningOrb(raster, assets, orbs, xOffset),
      };
  return {
    ...statusOrbs,
    drawCoinOrb: (xOffset) => drawCoinOrb(raster, assets, icons, xOffset),
    drawMapOrb: (xOffset) => drawMapOrb(raster, assets, icons, xOffset),
    drawWorldMapOrb: (xOffset) => drawWorldMapOrb(raster, assets, icons, xOffset),
    drawTeleIcon: (xOffset) => drawTeleIcon(raster, assets, icons, xOffset),
  };
}
