// Places the components that scripts lay out. Each says how large it wants to be and where it wants to
// stand in its parent, in pixels or in parts of the parent's size.
import { aspectStats } from "./aspectStats";
import { LayerPath } from "./LayerPath";
import { type Widget, WidgetType } from "./widget";

const MAIN_VIEWPORT_WIDTH = 512;
const MAIN_VIEWPORT_HEIGHT = 334;
const TAB_VIEWPORT_WIDTH = 190;
const TAB_VIEWPORT_HEIGHT = 261;

const NONE = -1;
/** Parts that make up the whole of a parent's size. */
const PART_BITS = 14;

const SizeMode = { Pixels: 0, AllBut: 1, Parts: 2 } as const;
const PositionMode = {
  FromStart: 0,
  Centred: 1,
  FromEnd: 2,
  PartsFromStart: 3,
  PartsFromCentre: 4,
} as const;

interface LayoutContext {
  widget(id: number): Widget | null;
  /** Hears of each component that got another size. */
  onResize?(widget: Widget): void;
}

type Sized = Pick<
  Widget,
  "width" | "height" | "layoutWidth" | "layoutHeight" | "widthMode" | "heightMode"
>;
type Placed = Pick<
  Widget,
  "width" | "height" | "layoutX" | "layoutY" | "xMode" | "yMode" | "aspectX" | "aspectY"
>;

const path = new LayerPath();

/** Whether a component works out its own place; the others stand where their layer puts them. */
export const hasAspect = ({ xMode }: Pick<Widget, "xMode">): boolean => xMode !== NONE;

/** Answers whether the size has changed. */
export function computeSize(widget: Sized, viewportWidth: number, viewportHeight: number): boolean {
  const { width, height } = widget;
  widget.width = sizeOf(widget.widthMode, widget.layoutWidth, viewportWidth, width);
  widget.height = sizeOf(widget.heightMode, widget.layoutHeight, viewportHeight, height);
  return widget.width !== width || widget.height !== height;
}

function sizeOf(mode: number, wanted: number, available: number, current: number): number {
  switch (mode) {
    case SizeMode.Pixels:
      return wanted;
    case SizeMode.AllBut:
      return (available - wanted) | 0;
    case SizeMode.Parts:
      // Towards zero, where positions round down.
      return Math.trunc(Math.imul(available, wanted) / (1 << PART_BITS));
    default:
      return current;
  }
}

/** Needs the component's size. */
export function computePosition(
  widget: Placed,
  viewportWidth: number,
  viewportHeight: number,
): void {
  widget.aspectX = positionOf(widget.xMode, widget.layoutX, viewportWidth, widget.width);
  widget.aspectY = positionOf(widget.yMode, widget.layoutY, viewportHeight, widget.height);
}

function positionOf(mode: number, wanted: number, available: number, size: number): number {
  const slack = (available - size) | 0;
  const parts = Math.imul(available, wanted) >> PART_BITS;
  switch (mode) {
    case PositionMode.FromStart:
      return wanted;
    case PositionMode.Centred:
      return (Math.trunc(slack / 2) + wanted) | 0;
    case PositionMode.FromEnd:
      return (slack - wanted) | 0;
    case PositionMode.PartsFromStart:
      return parts;
    case PositionMode.PartsFromCentre:
      return (Math.trunc(slack / 2) + parts) | 0;
    default:
      return (slack - parts) | 0;
  }
}

function parentLayer(
  { ccParentId, parentID }: Widget,
  { widget }: Pick<LayoutContext, "widget">,
): Widget | null {
  if (ccParentId !== NONE) return widget(ccParentId);
  return parentID === NONE ? null : widget(parentID);
}

/** Places one component anew; a layer's children stay where they are. */
export function layoutComponent(widget: Widget, context: LayoutContext, runHooks = false): void {
  const parent = parentLayer(widget, context);
  const width = parent?.width ?? MAIN_VIEWPORT_WIDTH;
  const height = parent?.height ?? MAIN_VIEWPORT_HEIGHT;
  const resized = computeSize(widget, width, height);
  if (runHooks && resized) context.onResize?.(widget);
  computePosition(widget, width, height);
}

/** Among components that a script created, the id 0 marks an unused place. */
function layoutChildren(
  root: Widget,
  components: readonly number[] | null,
  viewportWidth: number,
  viewportHeight: number,
  context: LayoutContext,
): void {
  if (!hasAspect(root) || !components) return;
  const areCreated = components === root.cc;
  for (const id of components) {
    const widget = id === 0 && areCreated ? null : context.widget(id);
    if (!widget || !hasAspect(widget)) continue;
    const resized = computeSize(widget, viewportWidth, viewportHeight);
    computePosition(widget, viewportWidth, viewportHeight);
    if (resized) context.onResize?.(widget);
    widget.scrollX = Math.max(Math.min(widget.scrollX, widget.scrollWidth - widget.width), 0);
    widget.scrollY = Math.max(Math.min(widget.scrollY, widget.scrollHeight - widget.height), 0);
    if (widget.type === WidgetType.Layer) layoutLayer(widget, context);
  }
}

export function layoutLayer(layer: Widget, context: LayoutContext): void {
  // The drawing says what is wrong with a layer inside itself.
  if (!path.enter(layer.id)) return;
  try {
    const width = layer.scrollWidth || layer.width;
    const height = layer.scrollHeight || layer.height;
    layoutChildren(layer, layer.children, width, height, context);
    layoutChildren(layer, layer.cc, width, height, context);
  } finally {
    path.leave();
  }
}

/** Places everything in the main interface and in those of the side tabs. */
export function updateAspectLayout(
  openInterfaceId: number,
  tabInterfaceIds: readonly number[],
  context: LayoutContext,
): void {
  aspectStats.layouts++;
  const open = openInterfaceId === NONE ? null : context.widget(openInterfaceId);
  if (open) {
    layoutChildren(open, open.children, MAIN_VIEWPORT_WIDTH, MAIN_VIEWPORT_HEIGHT, context);
  }
  for (const id of tabInterfaceIds) {
    const tab = context.widget(id);
    if (tab) layoutChildren(tab, tab.children, TAB_VIEWPORT_WIDTH, TAB_VIEWPORT_HEIGHT, context);
  }
}
