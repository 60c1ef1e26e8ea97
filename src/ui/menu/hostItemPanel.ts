// What another host than the page can show beside the pointer: a panel about the item that lies under it.
import type { Point } from "../../core/geometry";
import type { HoveredItem, MenuItem } from "./itemRows";

const RIGHT_MARGIN = 15;

interface ItemPanel {
  /** The layout is a resizable one, and the player wants to see the panel. */
  readonly tooltipHover: boolean;
  readonly canvasWidth: number;
  readonly pointer: Point;
  readonly controlDown: boolean;
  /** Another item lies under the pointer. */
  updateItemHoverPanel(item: MenuItem): void;
  hoverPanelWidth(): number;
  hasWeaponStats(itemId: number): boolean;
  drawItemTooltip(x: number, y: number, stats: boolean): void;
}

export interface ItemPanelContext {
  readonly inventoryHover: { lastItemHover: number };
  readonly itemPanel?: ItemPanel;
}

export function tellItemPanel(
  { inventoryHover, itemPanel }: ItemPanelContext,
  { id, item }: HoveredItem,
): void {
  if (id === inventoryHover.lastItemHover) return;
  itemPanel?.updateItemHoverPanel(item);
  inventoryHover.lastItemHover = id;
}

/** Below the pointer and to its right, or as far to the right as there is room. */
export function drawItemPanel({ itemPanel }: ItemPanelContext, { id }: HoveredItem): void {
  if (!itemPanel?.tooltipHover) return;
  const { canvasWidth, controlDown, pointer } = itemPanel;
  const width = itemPanel.hoverPanelWidth();
  const x = pointer.x + 1;
  const left = x + width > canvasWidth ? canvasWidth - width - RIGHT_MARGIN : x;
  const stats = controlDown && itemPanel.hasWeaponStats(id);
  itemPanel.drawItemTooltip(left, pointer.y + 5, stats);
}
