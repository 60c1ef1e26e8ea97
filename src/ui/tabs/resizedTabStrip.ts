// The side tabs' buttons in the resizable layout, at the bottom right, and the border of the open panel.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import {
  drawSprite,
  drawSpriteBlendedPadded,
  drawSpriteWithOpacity,
  type Sprite,
} from "../../rendering/sprites/sprite";
import {
  TAB_ICON_Y,
  TAB_ICON_Y_VARN,
  TAB_ORDER,
  TAB_POSITION_X,
  TAB_POSITION_X_VARN,
  TAB_POSITION_X_VARN_SMALL,
} from "./generated/tabStrip";
import { OLD_SLOTS_PER_ROW, OLD_TAB_ORDER, oldButtonPlace } from "./oldTabButtons";
import {
  beginCoverage,
  HOVER_SPRITE,
  hasInterface,
  ICON_BASE_OLD,
  isOldLook,
  SELECTED_SPRITE,
  SIDE_ICON_BASE,
  SLOTS_PER_ROW,
  SMALL_TABS,
  SUMMONING_INTERFACE,
  SUMMONING_TAB,
  slotOfTab,
  type TabStripCoverage,
  type TabStripStages,
  type TabStripState,
} from "./tabStripState";

/**
 * The strip takes 37 pixels in one row and 74 in two. The tab area and the click code hold the
 * same heights as constants of their own, so a change here must be made there too.
 */
const ROW_HEIGHT = 37;
/** The last two slots have no icon. */
const ICON_SLOTS = 14;

const BUTTON = 15;
const BUTTON_PITCH = 30;
/** A button that begins further right would not fit. */
const LAST_BUTTON = 30;

const PANEL = 18;
const PANEL_OPACITY = 150;
const PANEL_BORDER = 19;

// The old look.
const BUTTON_OLD = 1189;
const SELECTED_SPRITE_OLD = 12;

const isWide = ({ layout }: TabStripState): boolean => layout.canvasWidth >= SMALL_TABS;

/**
 * Paints from back to front: buttons, panel, hover glow, selection, then icons on top. While an
 * overlay interface stands in the side panel, it stops after the buttons and the panel, so the
 * other coverage fields stay as they began. Without one, it also writes the summoning tab's
 * interface into the shared panel state, which outlasts this drawing and must come before the
 * icons ask which tabs hold something.
 */
export function drawResizedTabStrip(
  raster: Raster2D,
  state: TabStripState,
  stages: TabStripStages,
): TabStripCoverage {
  const isOld = isOldLook(state);
  const button = stages.sprite(isOld ? BUTTON_OLD : BUTTON);
  if (button) (isOld ? drawOldButtons : drawButtons)(raster, state, button);
  if (state.panels.showTab) drawPanel(raster, state, stages);
  const coverage = beginCoverage(button !== null);
  if (state.ui.stack.invOverlayInterfaceId !== -1) return coverage;
  if (!isOld) coverage.hover = drawHover(raster, state, stages);
  if (state.panels.showTab) {
    coverage.selection = (isOld ? drawOldSelected : drawSelected)(raster, state, stages);
  }
  // The server gives this tab no interface.
  state.panels.tabInterfaceIds[SUMMONING_TAB] = SUMMONING_INTERFACE;
  coverage.icons = (isOld ? drawOldIcons : drawIcons)(raster, state, stages);
  return coverage;
}

/**
 * `bottom` is the top edge of the strip. At a canvas height of 600 it is 563 in one row, which
 * puts the backing at y 296, the same corner that `tabPanelOrigin` gives the interface. The border
 * begins 7 pixels further left and up.
 */
function drawPanel(raster: Raster2D, state: TabStripState, { sprite }: TabStripStages): void {
  const { canvasWidth, canvasHeight } = state.layout;
  const bottom = canvasHeight - (isWide(state) ? ROW_HEIGHT : 2 * ROW_HEIGHT);
  const backing = sprite(PANEL);
  if (backing) {
    drawSpriteWithOpacity(raster, backing, canvasWidth - 197, bottom - 267, PANEL_OPACITY);
  }
  const border = sprite(PANEL_BORDER);
  if (border) drawSprite(raster, border, canvasWidth - 204, bottom - 274);
}

function drawRow(
  raster: Raster2D,
  button: Sprite,
  fromX: number,
  y: number,
  pitch: number,
  count: number,
): void {
  for (let i = 0; i < count; i++) {
    const x = fromX + i * pitch;
    // x only grows, so no later button could fit either. A button that begins exactly 30 pixels
    // from the right edge is still drawn, as the last one of a full row does.
    if (x > raster.width - LAST_BUTTON) return;
    drawSprite(raster, button, x, y);
  }
}

// ── The present look ──

/** Where a row of slots begins: both stand in one line when there is room. */
const rowX = (state: TabStripState, slot: number): number =>
  state.layout.canvasWidth -
  (isWide(state) && slot < SLOTS_PER_ROW ? 2 : 1) * SLOTS_PER_ROW * BUTTON_PITCH;

/**
 * At a canvas height of 600, slot 3 gets y 563 in one line but 526 in two rows; slot 10 gets 563
 * either way.
 */
const rowY = (state: TabStripState, slot: number): number =>
  state.layout.canvasHeight - (isWide(state) || slot >= SLOTS_PER_ROW ? 1 : 2) * ROW_HEIGHT;

const buttonX = (state: TabStripState, slot: number): number =>
  rowX(state, slot) + (slot % SLOTS_PER_ROW) * BUTTON_PITCH;

function drawButtons(raster: Raster2D, state: TabStripState, button: Sprite): void {
  // Slots 0 and 8 stand for their whole rows.
  for (const slot of [0, SLOTS_PER_ROW]) {
    const x = rowX(state, slot);
    drawRow(raster, button, x, rowY(state, slot), BUTTON_PITCH, SLOTS_PER_ROW);
  }
}

/**
 * Answers whether the glow was really drawn: a tab without a slot or an interface gives false, and
 * so does a missing sprite.
 */
function drawHover(raster: Raster2D, state: TabStripState, stages: TabStripStages): boolean {
  const { tabHover } = state.panels;
  const slot = slotOfTab(tabHover);
  if (slot === -1 || !hasInterface(state, tabHover)) return false;
  const glow = stages.sprite(HOVER_SPRITE);
  if (glow) drawSpriteBlendedPadded(raster, glow, buttonX(state, slot), rowY(state, slot));
  return glow !== null;
}

function drawSelected(raster: Raster2D, state: TabStripState, stages: TabStripStages): boolean {
  const { tabId } = state.panels;
  const slot = slotOfTab(tabId);
  if (slot === -1 || !hasInterface(state, tabId)) return false;
  const highlight = stages.sprite(SELECTED_SPRITE);
  if (highlight) {
    // The highlight begins 5 pixels left of its button.
    drawSpriteBlendedPadded(raster, highlight, buttonX(state, slot) - 5, rowY(state, slot));
  }
  return highlight !== null;
}

function drawIcons(raster: Raster2D, state: TabStripState, stages: TabStripStages): number {
  let drawn = 0;
  for (let slot = 0; slot < ICON_SLOTS; slot++) {
    if (!hasInterface(state, TAB_ORDER[slot])) continue;
    const icon = stages.sprite(SIDE_ICON_BASE + slot);
    if (!icon) continue;
    // The table holds uneven offsets within the row, so the pitch plays no part. On a canvas 1000
    // wide, slot 10 gives 760 - 2 + 69 = 827.
    const x = rowX(state, slot) - 2 + TAB_POSITION_X[slot];
    drawSprite(raster, icon, x, rowY(state, slot) + TAB_ICON_Y[slot]);
    drawn++;
  }
  return drawn;
}

// ── The old look ──

function drawOldButtons(raster: Raster2D, { layout }: TabStripState, button: Sprite): void {
  // Takes its places from `oldButtonPlace`, as the hit test does, so buttons are drawn where
  // presses find them.
  for (let slot = 0; slot < OLD_TAB_ORDER.length; slot++) {
    const { x, y } = oldButtonPlace(layout, slot);
    drawSprite(raster, button, x, y);
  }
}

function drawOldSelected(raster: Raster2D, state: TabStripState, stages: TabStripStages): boolean {
  const { tabId } = state.panels;
  // Tabs 10, 15 and 16 have no button in this look and give -1.
  const slot = OLD_TAB_ORDER.indexOf(tabId);
  if (slot === -1 || !hasInterface(state, tabId)) return false;
  const highlight = stages.sprite(SELECTED_SPRITE_OLD);
  if (!highlight) return false;
  const { x, y } = oldButtonPlace(state.layout, slot);
  drawSpriteBlendedPadded(raster, highlight, x, y);
  return true;
}

/** All of them, whatever the tabs hold. */
function drawOldIcons(raster: Raster2D, state: TabStripState, stages: TabStripStages): number {
  const { canvasWidth, canvasHeight } = state.layout;
  const wide = isWide(state);
  let drawn = 0;
  for (let slot = 0; slot < ICON_SLOTS; slot++) {
    const icon = stages.sprite(ICON_BASE_OLD + slot);
    if (!icon) continue;
    // Both results are negative offsets from the right edge. The one-row table starts again from 0
    // at slot 8, hence the second inset: slot 7 gives 231 - 456 = -225 and slot 8 gives 0 - 193 =
    // -193.
    const x = wide
      ? TAB_POSITION_X_VARN_SMALL[slot] - (slot < SLOTS_PER_ROW ? 456 : 193)
      : TAB_POSITION_X_VARN[slot] - 225;
    // Rows break after seven buttons here, not after eight as the table above does.
    const rows = wide || slot >= OLD_SLOTS_PER_ROW ? 1 : 2;
    const y = canvasHeight - rows * ROW_HEIGHT + TAB_ICON_Y_VARN[slot];
    drawSprite(raster, icon, canvasWidth + x, y);
    drawn++;
  }
  return drawn;
}
