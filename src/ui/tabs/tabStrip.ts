// The buttons of the side tabs, around the side panel: two rows of eight above and below it in the fixed
// layout, one or two rows at the bottom of the resizable one. The chrome's look picks the look: 0 is
// the present one, 1 and 2 the old one.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteBlendedPadded } from "../../rendering/sprites/sprite";
import type { PanelState } from "../state/panels";
import {
  SIDE_ICON_OLD_X,
  SIDE_ICON_OLD_Y,
  SIDE_ICON_X,
  SIDE_ICON_Y,
  TAB_ORDER,
} from "./generated/tabStrip";
import { drawResizedTabStrip } from "./resizedTabStrip";
import {
  beginCoverage,
  HOVER_SPRITE,
  hasInterface,
  isOldLook,
  SELECTED_SPRITE,
  SIDE_ICON_BASE,
  SLOTS_PER_ROW,
  SUMMONING_INTERFACE,
  SUMMONING_SLOT,
  SUMMONING_TAB,
  slotOfTab,
  type TabStripCoverage,
  type TabStripStages,
  type TabStripState,
} from "./tabStripState";

const STRIP_X = 520;
const STRIP_Y = 168;
/** By the chrome's look. */
const BACKDROPS = [13, 621, 1175];

const HOVER_X = 523;
const BUTTON_PITCH = 30;
const LOWER_HOVER_Y = 298;
const LOWER_SELECTED_Y = 299;

// The old look has fourteen buttons of different widths, some with a highlight of their own.
const SIDE_ICON_BASE_OLD = 972;
const LAST_UPPER_TAB_OLD = 6;
const LOWER_SELECTED_Y_OLD = 298;
/** By tab; the logout tab has none. */
const SELECTED_X_OLD = [
  ...[522, 562, 593, 627, 661, 694, 727],
  ...[627, 561, 594, -1, 660, 693, 523, 726, 523, 728],
];
const SELECTED_SPRITE_OLD = 616;
const SELECTED_SPRITES_OLD: Readonly<Record<number, number>> = {
  0: 612,
  6: 613,
  13: 614,
  14: 615,
  15: 614,
};
/** Its tab moves to the last slot, with an icon of its own. */
const MOVED_SLOT = 3;
const MOVED_TO_SLOT = 14;
const MOVED_ICON = 15;

/** Draws the strip, and says what of it was there to be drawn. */
export function drawTabStrip(
  raster: Raster2D,
  state: TabStripState,
  stages: TabStripStages,
): TabStripCoverage {
  if (state.layout.resized) return drawResizedTabStrip(raster, state, stages);
  const backdrop = stages.sprite(
    BACKDROPS[state.settings.numbers.GAME_FRAME_REVISION] ?? BACKDROPS[1],
  );
  if (backdrop) drawSprite(raster, backdrop, STRIP_X, STRIP_Y);
  const coverage = beginCoverage(backdrop !== null);
  if (state.ui.stack.invOverlayInterfaceId !== -1) return coverage;
  if (!isOldLook(state)) coverage.hover = drawTabHover(raster, state, stages);
  if (state.panels.showTab) coverage.selection = drawSelectedTab(raster, state, stages);
  coverage.icons = drawSideIcons(raster, state, stages);
  return coverage;
}

function drawTabHover(raster: Raster2D, state: TabStripState, stages: TabStripStages): boolean {
  const { tabHover } = state.panels;
  const slot = slotOfTab(tabHover);
  if (slot === -1 || !hasInterface(state, tabHover)) return false;
  const glow = stages.sprite(HOVER_SPRITE);
  if (!glow) return false;
  const isUpper = slot < SLOTS_PER_ROW;
  const x = HOVER_X + BUTTON_PITCH * (slot % SLOTS_PER_ROW);
  drawSprite(raster, glow, x, STRIP_Y + (isUpper ? 0 : LOWER_HOVER_Y));
  return true;
}

function drawSelectedTab(raster: Raster2D, state: TabStripState, stages: TabStripStages): boolean {
  const { tabId } = state.panels;
  const slot = slotOfTab(tabId);
  if (slot === -1 || !hasInterface(state, tabId)) return false;
  if (isOldLook(state)) {
    const highlight = stages.sprite(SELECTED_SPRITES_OLD[tabId] ?? SELECTED_SPRITE_OLD);
    if (!highlight) return false;
    const y = STRIP_Y + (tabId <= LAST_UPPER_TAB_OLD ? 0 : LOWER_SELECTED_Y_OLD);
    drawSprite(raster, highlight, SELECTED_X_OLD[tabId], y);
    return true;
  }
  const highlight = stages.sprite(SELECTED_SPRITE);
  if (!highlight) return false;
  const x = STRIP_X - 2 + BUTTON_PITCH * (slot % SLOTS_PER_ROW);
  const isUpper = slot < SLOTS_PER_ROW;
  drawSpriteBlendedPadded(raster, highlight, x, STRIP_Y + (isUpper ? 0 : LOWER_SELECTED_Y));
  return true;
}

/** Answers how many there were. */
function drawSideIcons(raster: Raster2D, state: TabStripState, stages: TabStripStages): number {
  const isOld = isOldLook(state);
  const xs = isOld ? SIDE_ICON_OLD_X : SIDE_ICON_X;
  const ys = isOld ? SIDE_ICON_OLD_Y : SIDE_ICON_Y;
  let drawn = 0;
  for (let slot = 0; slot <= MOVED_TO_SLOT; slot++) {
    if (isOld && slot === MOVED_SLOT) continue;
    if (slot === SUMMONING_SLOT) settleSummoningTab(state.panels, isOld);
    const isMoved = isOld && slot === MOVED_TO_SLOT;
    if (!hasInterface(state, TAB_ORDER[isMoved ? MOVED_SLOT : slot])) continue;
    const base = isOld ? SIDE_ICON_BASE_OLD : SIDE_ICON_BASE;
    const icon = stages.sprite(base + (isMoved ? MOVED_ICON : slot));
    if (!icon) continue;
    drawSprite(raster, icon, STRIP_X + xs[slot], STRIP_Y + ys[slot]);
    drawn++;
  }
  return drawn;
}

/** Only the old look has room for the summoning tab, and shows it always. */
function settleSummoningTab({ tabInterfaceIds }: PanelState, isOld: boolean): void {
  const interfaceId = tabInterfaceIds[SUMMONING_TAB];
  if (isOld && interfaceId < 0) tabInterfaceIds[SUMMONING_TAB] = SUMMONING_INTERFACE;
  if (!isOld && interfaceId > 0) tabInterfaceIds[SUMMONING_TAB] = -1;
}
