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
import type { Complete } from "../complete";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { ORBS } from "./neverChanges";

/**
 * All of the minimap area's stages that this module supplies; drawDots is named as the one left
 * out.
 */
type OrbStages = Complete<MinimapAreaStages, "drawDots">;

/** What the orbs show, read anew whenever they are drawn. */
export const orbState = ({ minimap, ui }: Pick<Host, "minimap" | "ui">): StatusOrbState => ({
  chrome: minimap.chrome,
  hover: minimap.hover,
  ui,
  ...ORBS,
});

/**
 * Lookups for the orbs' pictures, made at each call rather than gathered beforehand, so an orb
 * sprite that was absent at one draw can be found at a later one.
 */
export const orbAssets = ({
  boot,
  fonts,
  storeSprite,
}: Pick<Host, "boot" | "fonts" | "storeSprite">): OrbAssets => ({
  // The map's undefined for an absent key becomes null here.
  orb: (index) => boot.assets.sprites.get(spriteKey("orbs", index)) ?? null,
  sprite: (id) => storeSprite(MAIN_STORE, id),
  fonts,
});

/** Made once. */
export function orbStages(host: Host): OrbStages {
  // These objects are taken from the host once and kept by the closures below. Later changes show
  // only if they are made inside the objects; putting a new object on the host would go unseen.
  const { chrome, pointer } = host.minimap;
  const { raster } = host.screen;
  const orbs = orbState(host);
  const icons: MinimapIconState = { chrome, mouse: pointer };
  const assets = orbAssets(host);
  return {
    // The four status orbs share the one state object built above; only xOffset comes with the
    // draw.
    drawHpOrb: (xOffset) => drawHitpointsOrb(raster, assets, orbs, xOffset),
    drawPrayerOrb: (xOffset) => drawPrayerOrb(raster, assets, orbs, xOffset),
    drawRunOrb: (xOffset) => drawRunOrb(raster, assets, orbs, xOffset),
    drawSummoningOrb: (xOffset) => drawSummoningOrb(raster, assets, orbs, xOffset),
    // The remaining four need no player state, just the chrome and the pointer.
    drawCoinOrb: (xOffset) => drawCoinOrb(raster, assets, icons, xOffset),
    drawMapOrb: (xOffset) => drawMapOrb(raster, assets, icons, xOffset),
    drawWorldMapOrb: (xOffset) => drawWorldMapOrb(raster, assets, icons, xOffset),
    drawTeleIcon: (xOffset) => drawTeleIcon(raster, assets, icons, xOffset),
  };
}
