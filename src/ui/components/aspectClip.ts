// What is seen of the components that scripts lay out. A layer shows nothing outside of itself.
import { type Widget, WidgetType } from "./widget";

/** A layer's own components, then those that scripts created: whether they are created. */
export const LAYER_LISTS = [false, true] as const;

/** What `clipToLayer` found last. */
export const seenPart = { left: 0, top: 0, right: 0, bottom: 0 };

/** Finds the part of a component at (x, y) that lies in a clip rectangle; false if there is none. */
export function clipToLayer(
  { type, width, height }: Widget,
  x: number,
  y: number,
  left: number,
  top: number,
  right: number,
  bottom: number,
): boolean {
  const isGrid = type === WidgetType.Inventory;
  // Lines end on their last pixel, not before it.
  const end = type === WidgetType.Line ? 1 : 0;
  seenPart.left = isGrid ? left : Math.max(left, x);
  seenPart.top = isGrid ? top : Math.max(top, y);
  seenPart.right = isGrid ? right : Math.min(right, x + width + end);
  seenPart.bottom = isGrid ? bottom : Math.min(bottom, y + height + end);
  return seenPart.left < seenPart.right && seenPart.top < seenPart.bottom;
}
