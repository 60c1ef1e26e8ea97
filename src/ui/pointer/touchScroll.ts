// A finger on a scrolled layer drags its content, or its bar.
import { type Point, rectContains } from "../../core/geometry";
import { hasAspect } from "../components/aspectLayout";
import { LayerPath } from "../components/LayerPath";
import { scrollAtGrip } from "../components/scrollInput";
import { type Widget, WidgetType } from "../components/widget";
import { scrolledTabInterface } from "./wheelScroll";

/** Where phones have their interfaces. An origin is null while its place isn't on the screen. */
export interface TouchScrollLayout {
  widget(id: number): Widget | null;
  openInterfaceId(): number;
  tabInterfaceId(): number;
  centralOrigin(): Point | null;
  /** The main interface may be drawn smaller. */
  centralScale(): number;
  panelOrigin(): Point | null;
}

export interface TouchScrollTarget {
  readonly widget: Widget;
  /** The layer's top, as if its interface were drawn in full size. */
  readonly top: number;
  readonly mode: "content" | "bar";
  readonly scale: number;
  /** The interface's own top, from which it is scaled. */
  readonly originY: number;
}

const BAR_WIDTH = 16;

export function findTouchScrollTarget(
  layout: TouchScrollLayout,
  x: number,
  y: number,
): TouchScrollTarget | null {
  const openRoot = layout.widget(layout.openInterfaceId());
  const central = layout.centralOrigin();
  if (openRoot && central && !hasAspect(openRoot)) {
    const scale = layout.centralScale();
    const inFullSize = (at: number, origin: number) => origin + (at - origin) / scale;
    const [atX, atY] = [inFullSize(x, central.x), inFullSize(y, central.y)];
    const target = targetIn(layout, openRoot, central, atX, atY, scale);
    if (target) return target;
  }
  const tabRoot = layout.widget(scrolledTabInterface(layout.tabInterfaceId()));
  const panel = layout.panelOrigin();
  if (!tabRoot || !panel || hasAspect(tabRoot)) return null;
  return targetIn(layout, tabRoot, panel, x, y, 1);
}

function targetIn(
  layout: TouchScrollLayout,
  { children, childX, childY }: Widget,
  origin: Point,
  x: number,
  y: number,
  scale: number,
): TouchScrollTarget | null {
  if (!children || !childX || !childY) return null;
  for (const [at, id] of children.entries()) {
    const widget = layout.widget(id);
    if (widget?.type !== WidgetType.Layer || widget.scrollHeight <= widget.height) continue;
    const left = origin.x + childX[at];
    const top = origin.y + childY[at];
    const barX = left + widget.width;
    if (y < top || y >= top + widget.height || x < left || x >= barX + BAR_WIDTH) continue;
    return { widget, top, mode: x < barX ? "content" : "bar", scale, originY: origin.y };
  }
  return null;
}

const path = new LayerPath();

/** The list under a finger on the main interface, where scripts scroll it as the wheel turns. */
export function findScriptedList(layout: TouchScrollLayout, x: number, y: number): Widget | null {
  const root = layout.widget(layout.openInterfaceId());
  const central = layout.centralOrigin();
  if (!root || !central || !hasAspect(root)) return null;
  return scriptedListIn(layout, root, x - central.x, y - central.y);
}

/** (x, y) counts from where the layer's content begins. */
function scriptedListIn(
  layout: TouchScrollLayout,
  layer: Widget,
  x: number,
  y: number,
): Widget | null {
  if (!path.enter(layer.id)) return null;
  try {
    for (const id of layer.children ?? []) {
      const child = layout.widget(id);
      if (child?.type !== WidgetType.Layer || child.realHide) continue;
      const { aspectX, aspectY, height, width } = child;
      if (!rectContains({ x: aspectX, y: aspectY, width, height }, x, y)) continue;
      if (child.onMouseWheelHook && child.scrollHeight > height) return child;
      const [innerX, innerY] = [x - aspectX + child.scrollX, y - aspectY + child.scrollY];
      const found = scriptedListIn(layout, child, innerX, innerY);
      if (found) return found;
    }
    return null;
  } finally {
    path.leave();
  }
}

/**
 * Follows the finger to `y`, `deltaY` below where it was; the drawing keeps the layer within its content.
 * Answers how far it was scrolled before.
 */
export function applyTouchScroll(target: TouchScrollTarget, y: number, deltaY: number): number {
  const { mode, originY, scale, widget } = target;
  const before = widget.scrollY;
  if (mode === "content") {
    widget.scrollY = Math.trunc(before - deltaY / scale);
    return before;
  }
  const fingerY = originY + (y - originY) / scale;
  const { height, scrollHeight } = widget;
  widget.scrollY = scrollAtGrip(fingerY - target.top, height, scrollHeight) ?? before;
  return before;
}
