// Containers of items: grids of icons with their amounts, and lists of names.

import { drawSprite, drawSpriteHalf, drawSpriteWithOpacity } from "../../rendering/sprites/sprite";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Font } from "../../rendering/text/font";
import { PLACED_SLOTS, SLOT_SIZE, slotX, slotY } from "../components/itemGrid";
import { amountColour, intToKOrMil, intToKOrMilLongName } from "../components/numberFormat";
import type { Widget } from "../components/widget";
import type { WidgetDrawContext } from "./widgetDrawContext";

type GridContext = Pick<
  WidgetDrawContext,
  "raster" | "font" | "sprite" | "itemIcon" | "selectedSlot" | "draggingSlot" | "dragOffset"
>;

const SMALL_FONT = 0;
const OPAQUE = 256;
const BLACK = 0;
const SELECTED_OUTLINE = 0xffffff;
const NO_OUTLINE = 0;
/** How the icons of items that stack can be told: others are as wide as they look. */
const STACKABLE_CANVAS = 33;

/**
 * Goes through the slots in order, so where icons overlap the later slot lies on top. Without both
 * item arrays nothing is drawn, not even the backgrounds of empty slots.
 */
export function drawInventory(widget: Widget, context: GridContext, x: number, y: number): void {
  const { inv, invStackSizes, sprites } = widget;
  if (!inv || !invStackSizes) return;
  const font = context.font(SMALL_FONT);
  // The server can make a grid far larger than what it holds.
  const slots = Math.min(widget.width * widget.height, Math.max(inv.length, PLACED_SLOTS));
  for (let slot = 0; slot < slots; slot++) {
    // The grid can have more slots than the array holds, and those past its end count as empty.
    const held = slot < inv.length ? inv[slot] : 0;
    // Empty slots past the placed ones draw nothing; an empty placed slot goes on to its
    // background below.
    if (held <= 0 && slot >= PLACED_SLOTS) continue;
    const left = x + slotX(widget, slot);
    const top = y + slotY(widget, slot);
    if (held > 0) {
      // Slots store the item id plus one, so that 0 can mean empty: a stored 1 is item 0.
      drawInventorySlot(widget, context, font, slot, held - 1, left, top);
    } else {
      const background = context.sprite(sprites?.[slot] ?? null);
      if (background) drawSprite(context.raster, background, left, top);
    }
  }
}

function drawInventorySlot(
  widget: Widget,
  context: GridContext,
  font: Font | null,
  slot: number,
  item: number,
  x: number,
  y: number,
): void {
  const { raster } = context;
  const isDragged = context.draggingSlot(widget, slot);
  // The margin of one slot size keeps icons that are partly scrolled past the left or top edge.
  const isVisible =
    x > raster.clipLeft - SLOT_SIZE &&
    x < raster.clipRight &&
    y > raster.clipTop - SLOT_SIZE &&
    y < raster.clipBottom;
  // This tests the resting place of the slot. A dragged icon may have been moved into view from a
  // slot outside it, so it is let through.
  if (!isVisible && !isDragged) return;

  const amount = widget.invStackSizes?.[slot] ?? 0;
  const outline = context.selectedSlot(widget, slot) ? SELECTED_OUTLINE : NO_OUTLINE;
  const icon = context.itemIcon(item, amount, outline);
  if (!icon) return;
  const sentinel = magicSentinelOpacity(widget.parentID, amount);
  const own = widget.transparencyItems?.[slot] ?? 0;
  // A marked amount wins over the slot's own value. With parent 148500 and amount 69,696,969 the
  // result is 70, whatever the slot says; without a mark, an own value of 0 becomes 256 and takes
  // the plain drawing path.
  const opacity = sentinel ?? (own > 0 ? own : OPAQUE);
  // Dragging is tested first, so a dragged icon ignores the opacity worked out above.
  if (isDragged) {
    const moved = context.dragOffset(widget, slot);
    drawSpriteHalf(raster, icon, x + moved.x, y + moved.y);
  } else if (opacity === OPAQUE) {
    drawSprite(raster, icon, x, y);
  } else {
    drawSpriteWithOpacity(raster, icon, x, y, opacity);
  }

  // A single item shows no number unless its icon has the stackable width.
  const hasAmount = amount !== 1 || icon.canvasWidth === STACKABLE_CANVAS;
  if (!font || !widget.drawStackAmount || sentinel !== null || !hasAmount) return;
  const text = intToKOrMil(amount);
  // The black copy goes first, one pixel right and down, so that the coloured text covers it and
  // leaves a shadow. Both stay at the slot while a dragged icon moves.
  font.draw(raster, text, x + 1, y + 10, BLACK);
  font.draw(raster, text, x, y + 9, amountColour(amount));
}

/** Amounts by which the server marks items to be drawn faint, without a number. */
const SENTINELS = [
  { firstParent: 148400, lastParent: 148600, amount: 69_696_969, opacity: 70 },
  { firstParent: 139251, lastParent: 139310, amount: 69_696_969, opacity: 100 },
  { firstParent: 91101, lastParent: 91131, amount: 1_438_888, opacity: 40 },
] as const;

/**
 * Both ends of a range count, and amount and parent must match in the same entry: 1,438,888 under
 * parent 148500 gives null, so its number is drawn as usual.
 */
export function magicSentinelOpacity(parentId: number, amount: number): number | null {
  for (const sentinel of SENTINELS) {
    const isMarked = amount === sentinel.amount;
    if (isMarked && parentId >= sentinel.firstParent && parentId <= sentinel.lastParent) {
      return sentinel.opacity;
    }
  }
  return null;
}

// ── Names. ──

const NAME_WIDTH = 115;
const NAME_HEIGHT = 12;

export function drawInventoryText(
  widget: Widget,
  context: Pick<WidgetDrawContext, "raster" | "font" | "item">,
  x: number,
  y: number,
): void {
  const { inv, invStackSizes, width, height, disabledColor } = widget;
  const font = context.font(widget.font);
  if (!font || !inv || !invStackSizes) return;
  const { raster } = context;
  const shadow = widget.textShadow ? BLACK : NO_SHADOW;
  for (let slot = 0; slot < width * height && slot < inv.length; slot++) {
    // An empty slot or unknown item is skipped but keeps its place, leaving a gap in the list.
    const item = inv[slot] > 0 ? context.item(inv[slot] - 1) : null;
    if (!item) continue;
    const amount = invStackSizes[slot];
    const name = item.name ?? "";
    const isStack = item.stackable || amount !== 1;
    const text = isStack ? `${name} x${intToKOrMilLongName(amount)}` : name;
    // Slots fill row by row. With a width of 2 and no padding, slot 3 is column 1 of row 1, at x +
    // 115 and y + 12.
    const left = x + (slot % width) * (NAME_WIDTH + widget.invSpritePadX);
    const baseline = y + Math.trunc(slot / width) * (NAME_HEIGHT + widget.invSpritePadY);
    if (widget.centerText) {
      // A fault of old that the layouts count on: the width is a number of columns.
      const centre = left + Math.trunc(width / 2);
      font.drawEffectCentered(raster, text, centre, baseline, disabledColor, shadow);
    } else {
      font.drawEffect(raster, text, left, baseline, disabledColor, shadow);
    }
  }
}
