import type { Point, Rectangle } from "../../core/geometry";
import { SMALL_TABS } from "../tabs/tabStripState";

/** Where the pointer is, in a layout whose view fills the canvas. */
interface ViewPointer {
  readonly mouse: Readonly<Point>;
  readonly layout: { readonly canvasWidth: number; readonly canvasHeight: number };
  readonly showTab: boolean;
  /** The chat box is there, be it with a dialogue. */
  readonly showsChatBox: boolean;
  /** What lies over a phone's view. */
  readonly exclusions: readonly Rectangle[] | undefined;
}

export const isInside = ({ x, y, width, height }: Rectangle, point: Readonly<Point>): boolean =>
  point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;

/** Whether the pointer is on the world and on no panel. */
export function canClick({
  mouse,
  layout,
  showTab,
  showsChatBox,
  exclusions,
}: ViewPointer): boolean {
  if (exclusions) return !exclusions.some((area) => isInside(area, mouse));
  const { x, y } = mouse;
  const fromRight = layout.canvasWidth - x;
  const fromBottom = layout.canvasHeight - y;
  const narrow = layout.canvasWidth < SMALL_TABS;
  const strip = narrow ? 74 : 37;

  const onStrip = fromRight >= 0 && fromBottom >= 0 && fromBottom <= strip;
  if (onStrip && fromRight <= (narrow ? 240 : 480)) return false;
  if (fromRight >= 0 && fromRight <= 216 && y >= 0 && y <= 172) return false;
  // The channels stay when the box above them is closed.
  const chatHeight = showsChatBox ? 165 : 23;
  if (x >= 0 && x < 519 && fromBottom > 0 && fromBottom <= chatHeight) return false;
  if (showsChatBox) {
    if (fromRight > 0 && fromRight < 220 && y > 0 && y < 165) return false;
  }
  const onSidePanel =
    fromRight > 0 && fromRight <= 204 && fromBottom > 0 && fromBottom <= strip + 274;
  return !(showTab && onSidePanel);
}
