// The end of a drag: a click after all, or an item on its way to another slot or to a tab of the bank.

import type { Point } from "../../core/geometry";
import { MouseButton } from "../../input/MouseState";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Widget } from "../components/widget";
import { INVENTORY_DRAG_DELAY } from "../drawing/widgetPointer";
import type { InventoryHover } from "../menu/inventoryProcess";
import { OptionVarp } from "../settings/settingsActions";
import { FIXED_VIEWPORT } from "../state/frameLayout";
import { DragSurface, type MenuClickContext, openBox, opensBox, runTopRow } from "./menuClick";
import type { MobileRegions } from "./rightClick";

export interface DragReleaseContext extends MenuClickContext {
  readonly inventoryHover: InventoryHover;
  readonly out: OutboundWriter;
  readonly mobile?: Pick<MobileRegions, "central" | "centralScale" | "tabs">;
  /** Builds the menu anew, and with it finds the slot under the pointer. */
  rebuildMenu(): void;
}

const DRAG_OPCODE = 214;
/** A press that moves no further is a click. */
const DEAD_ZONE = 5;

/** Items of these grids can be put between others. */
const INSERT_CONTENT_TYPE = 206;
const EMPTY = -1;

const BANK_GRID = 5382;
/** In the bank's own pixels, as is where its tabs begin. */
const BANK_STRIP_TOP = 40;
const BANK_STRIP_HEIGHT = 37;
/** The tabs stand side by side, and the server knows each by a slot of its own. */
const BANK_TAB_LEFT = 28;
const BANK_TAB_WIDTH = 47;
const BANK_TAB_TARGETS: readonly number[] = [5, 13, 26, 39, 52, 65, 78, 91, 104];

/** Moves a drag on by a tick, and ends it once no button is held. */
export function processDragRelease(context: DragReleaseContext): void {
  const { drag, mouse } = context;
  drag.dragCycles++;
  const moved = Math.max(Math.abs(mouse.x - drag.dragStartX), Math.abs(mouse.y - drag.dragStartY));
  if (moved > DEAD_ZONE) drag.dragMoved = true;
  if (mouse.clickMode2 !== MouseButton.None) return;

  drag.activeInterfaceType = DragSurface.None;
  if (mouse.cancelled) return;
  if (drag.dragMoved && drag.dragCycles >= INVENTORY_DRAG_DELAY) drop(context);
  else if (opensBox(context)) openBox(context);
  else runTopRow(context);
}

function drop(context: DragReleaseContext): void {
  context.inventoryHover.componentId = -1;
  context.rebuildMenu();
  dropOnBankTab(context);
  dropOnSlot(context);
}

function dropOnBankTab(context: DragReleaseContext): void {
  const { drag, inventoryHover, out } = context;
  if (drag.dragWidgetId !== BANK_GRID) return;
  const { x, y } = pointerInBank(context);
  if (y < BANK_STRIP_TOP || y > BANK_STRIP_TOP + BANK_STRIP_HEIGHT) return;
  const tab = Math.floor((x - BANK_TAB_LEFT) / BANK_TAB_WIDTH);
  const target = BANK_TAB_TARGETS[tab];
  if (target !== undefined) sendDrag(out, target, false, drag.dragSlot, inventoryHover.slot);
}

function pointerInBank({ layout, mobile, mouse }: DragReleaseContext): Point {
  if (mobile) {
    const { central, centralScale } = mobile;
    return { x: (mouse.x - central.x) / centralScale, y: (mouse.y - central.y) / centralScale };
  }
  const { canvasHeight, canvasWidth, resized } = layout;
  return {
    x: mouse.x - (resized ? (canvasWidth >> 1) - 360 : FIXED_VIEWPORT.x),
    y: mouse.y - (resized ? (canvasHeight >> 1) - 235 : FIXED_VIEWPORT.y),
  };
}

function dropOnSlot({ drag, inventoryHover, out, ui, widget }: DragReleaseContext): void {
  const { dragSlot: from, dragWidgetId } = drag;
  const to = inventoryHover.slot;
  if (inventoryHover.componentId !== dragWidgetId || to === from) return;
  const grid = widget(dragWidgetId);
  if (!grid) return;
  // Items are put between others and don't change places with them.
  const inserts = ui.settings[OptionVarp.InsertMode] === 1;
  const insert = inserts && grid.contentType === INSERT_CONTENT_TYPE && (grid.inv?.[to] ?? 0) > 0;
  moveItem(grid, from, to, insert);
  sendDrag(out, dragWidgetId, insert, from, to);
}

/** Shows the move before the server confirms it. A slot that the grid doesn't hold is the server's alone. */
function moveItem(grid: Widget, from: number, to: number, insert: boolean): void {
  const { inv, invStackSizes } = grid;
  if (!inv || !invStackSizes) return;
  const slots = Math.min(inv.length, invStackSizes.length);
  if (from >= slots || to >= slots) return;
  if (grid.dragDeletes) {
    inv[to] = inv[from];
    invStackSizes[to] = invStackSizes[from];
    inv[from] = EMPTY;
    invStackSizes[from] = 0;
  } else if (insert) {
    const step = to > from ? 1 : -1;
    for (let slot = from; slot !== to; slot += step) {
      swapSlots(inv, invStackSizes, slot, slot + step);
    }
  } else {
    swapSlots(inv, invStackSizes, from, to);
  }
}

function swapSlots(items: Int32Array, amounts: Int32Array, a: number, b: number): void {
  const item = items[a];
  const amount = amounts[a];
  items[a] = items[b];
  amounts[a] = amounts[b];
  items[b] = item;
  amounts[b] = amount;
}

function sendDrag(
  out: OutboundWriter,
  target: number,
  insert: boolean,
  from: number,
  to: number,
): void {
  out.sendFixed(DRAG_OPCODE, (body) =>
    body
      .writeShortLEAdd(target)
      .writeByteNeg(insert ? 1 : 0)
      .writeShortLEAdd(from)
      .writeShortLE(to),
  );
}
