// Lays out the chrome for phones, and knows where each of its components is.
import type { Rectangle, Size } from "../../core/geometry";
import { computePosition, computeSize } from "../components/aspectLayout";
import { KIP, KIP_COMPONENTS, type KipComponent } from "./generated/kipGameframe";

/** One lower than this has its tabs and side panel in the corner, not at half its height. */
export const KIP_SHORT_FRAME_HEIGHT = 503;
/** How wide the tabs are with one column folded away. */
export const KIP_STRIP_COLLAPSED_WIDTH = 58;
const STRIP_WIDTH = 85;

/** How far the tabs and the side panel stand above the bottom of a short one. */
const SHORT_FRAME_LIFT = 4;
/** How far they stand below the middle of a tall one. */
const TALL_FRAME_DROP = 87;

const Mode = { Pixels: 0, Centred: 1, FromEnd: 2 } as const;

type Override = Partial<Pick<KipComponent, "x" | "y" | "xMode" | "yMode" | "width">>;
type Overrides = Readonly<Record<number, Override>>;

export interface KipFrame {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  /** By component. */
  readonly rects: readonly Rectangle[];
}

/** Places every component in a box; a width that is overridden counts in pixels. */
export function layoutPass(
  canvasWidth: number,
  canvasHeight: number,
  overrides: Overrides = {},
): Rectangle[] {
  const canvas: Rectangle = { x: 0, y: 0, width: canvasWidth, height: canvasHeight };
  const rects: Rectangle[] = [];
  for (const component of KIP_COMPONENTS) {
    const around = rects[component.parent] ?? canvas;
    rects.push(place(component, overrides[component.index] ?? {}, around));
  }
  return rects;
}

function place(component: KipComponent, override: Override, around: Rectangle): Rectangle {
  const { width: layoutWidth = component.width } = override;
  // Named one by one: copying whole records here takes some engines milliseconds for a frame.
  const widget = {
    width: layoutWidth,
    height: component.height,
    layoutX: override.x ?? component.x,
    layoutY: override.y ?? component.y,
    layoutWidth,
    layoutHeight: component.height,
    widthMode: override.width === undefined ? component.widthMode : Mode.Pixels,
    heightMode: component.heightMode,
    xMode: override.xMode ?? component.xMode,
    yMode: override.yMode ?? component.yMode,
    aspectX: 0,
    aspectY: 0,
  };
  computeSize(widget, around.width, around.height);
  computePosition(widget, around.width, around.height);
  const { aspectX, aspectY, height, width } = widget;
  return { x: around.x + aspectX, y: around.y + aspectY, width, height };
}

/** The chrome in a box of this size. The side panel stands next to the tabs, however wide they are. */
export function computeKipFrame(
  canvasWidth: number,
  canvasHeight: number,
  collapsed = false,
): KipFrame {
  const { height } = layoutPass(canvasWidth, canvasHeight)[KIP.GAMEFRAME];
  const rects = layoutPass(canvasWidth, canvasHeight, overridesFor({ height }, collapsed));
  return { canvasWidth, canvasHeight, rects };
}

function overridesFor({ height }: Pick<Size, "height">, collapsed: boolean): Overrides {
  const isShort = height < KIP_SHORT_FRAME_HEIGHT;
  const place = isShort
    ? { y: SHORT_FRAME_LIFT, xMode: Mode.FromEnd, yMode: Mode.FromEnd }
    : { y: TALL_FRAME_DROP, xMode: Mode.FromEnd, yMode: Mode.Centred };
  const width = collapsed ? KIP_STRIP_COLLAPSED_WIDTH : undefined;
  return {
    [KIP.SIDE_RIGHT_TABS]: { ...place, x: 0, ...(width === undefined ? {} : { width }) },
    [KIP.SIDE_CONTAINER]: { ...place, x: width ?? STRIP_WIDTH },
  };
}

export function kipRect(frame: KipFrame, index: number): Rectangle {
  const rect = frame.rects[index];
  if (!rect) throw new RangeError(`no KIP component ${index}`);
  return rect;
}
