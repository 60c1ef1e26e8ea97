// A phone's minimap: the map with its compass in one ring, and around it the controls.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteBlendedPadded } from "../../rendering/sprites/sprite";
import { HOVER_XP_BUTTON } from "../minimap/mapHover";
import {
  drawCompass,
  drawMap,
  type MinimapAreaAssets,
  type MinimapAreaState,
} from "../minimap/minimapArea";
import { drawCoinButton, drawTeleButton, isOverButton } from "../minimap/minimapIcons";
import { minimapPanel } from "../minimap/minimapPanel";
import { ORB_HITPOINTS, ORB_PRAYER, ORB_RUN, ORB_SUMMONING } from "../minimap/orbLayout";
import type { OrbAssets, StatusOrbState } from "../minimap/statusOrbs";
import { drawKipStatusOrb } from "./kipOrbs";
import { kipSprite } from "./kipSprite";
import type { MobileLayout } from "./mobileLayout";
import { type HudControl, KIP_FRAME_WINDOW_X, KIP_FRAME_WINDOW_Y } from "./mobileMinimap";

export type MobileMinimapAssets = MinimapAreaAssets & OrbAssets;

export interface MobileMinimapState {
  readonly map: MinimapAreaState;
  readonly orbs: StatusOrbState;
  /** The pointer as the controls see it. */
  readonly pointer: { readonly x: number; readonly y: number };
}

/** The ring around the map, with the compass's housing. */
const KIP_FRAME_ID = 5832;

/**
 * The order is that of the layers: map, compass, ring, controls. The ring overlaps the edges of
 * both map and compass, so it has to come after them.
 */
export function drawMobileMinimap(
  raster: Raster2D,
  { compassDial, hudControls, minimap }: MobileLayout,
  assets: MobileMinimapAssets,
  drawDots: () => void,
  state: MobileMinimapState,
): void {
  const { map } = state;
  const { height, width, x, y } = minimap;
  // Marks on the rim reach past the ring.
  raster.setClip(x, y, x + width, y + height);
  // The clip holds for the map alone and is lifted before the compass and the ring, which don't
  // keep to the map's box.
  const hasMap = drawMap(raster, assets, drawDots, map);
  raster.resetClip();

  drawCompass(raster, assets, map.camera.angles.yaw, compassDial);
  const ring = kipSprite(KIP_FRAME_ID);
  if (ring) {
    // Moves the ring back by its window's offset, so that the window's corner falls on the map's
    // corner.
    drawSpriteBlendedPadded(raster, ring, x - KIP_FRAME_WINDOW_X, y - KIP_FRAME_WINDOW_Y);
  }
  // The player may want the orbs before there is a map.
  const showsOrbs = hasMap || map.settings.flags.DISPLAY_STATUS_ORBS;
  // The layout has already dropped the controls that would overlap the side tabs.
  for (const control of hudControls) drawControl(raster, control, assets, state, showsOrbs);
}

/**
 * showsOrbs holds back only the orbs; the three buttons are drawn even without a map. An id that
 * has no branch of its own must have an entry in ORBS.
 */
function drawControl(
  raster: Raster2D,
  { hitSource, id, rect }: HudControl,
  assets: MobileMinimapAssets,
  state: MobileMinimapState,
  showsOrbs: boolean,
): void {
  const { x, y } = rect;
  if (id === "xp") drawXpButton(raster, assets, state.map, x, y);
  else if (id === "coin") {
    // The hover is tested at hitSource but the picture is drawn at rect, because the pointer comes
    // in the controls' own coordinates. Testing against rect would mix the two.
    drawCoinButton(raster, assets, isOverButton(state.pointer, hitSource.x, hitSource.y), x, y);
  } else if (id === "tele") drawTeleButton(raster, assets, x, y);
  else if (showsOrbs) drawKipStatusOrb(raster, assets, state.orbs, ORBS[id], x, y);
}

const ORBS = {
  hp: ORB_HITPOINTS,
  prayer: ORB_PRAYER,
  run: ORB_RUN,
  summoning: ORB_SUMMONING,
} as const;

function drawXpButton(
  raster: Raster2D,
  assets: MobileMinimapAssets,
  { chrome, hover }: MinimapAreaState,
  x: number,
  y: number,
): void {
  // The chrome decides which pair of sprites the button uses.
  const { xpButton, xpButtonHovered } = minimapPanel(chrome);
  const plain = assets.sprite(xpButton.sprite);
  if (plain) drawSprite(raster, plain, x, y);
  // Gives false when the pointer is elsewhere and a falsy value when the sprite is missing; either
  // way the plain button stays as drawn. Unlike the coin button, this one goes by the map's hover
  // state and not by the pointer.
  const hovered = hover.hoverPos === HOVER_XP_BUTTON && assets.sprite(xpButtonHovered.sprite);
  if (hovered) drawSprite(raster, hovered, x, y);
}
