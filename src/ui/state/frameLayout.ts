// Where the game draws: the size of the canvas and the place of the 3D view on it. Chosen once,
// when the page starts.
import type { Rectangle, Size } from "../../core/geometry";

export const FIXED_CANVAS_WIDTH = 765;
export const FIXED_CANVAS_HEIGHT = 503;
const FIXED_VIEWPORT_WIDTH = 512;
const FIXED_VIEWPORT_HEIGHT = 334;
/**
 * Serves as both left and top margin, so the fixed view spans 4 to 516 across and 4 to 338 down.
 */
export const FIXED_VIEWPORT_OFFSET = 4;
const FIXED_CAMERA_ZOOM = 600;
const RESIZED_CAMERA_ZOOM = 850;
const FIXED_VIEWPORT_GROUP_ID = 548;
const RESIZABLE_VIEWPORT_GROUP_ID = 161;

export type LayoutMode = "fixed" | "resizable" | "mobile";

/**
 * Holds everything that differs between the modes, so code that draws can read it here instead of
 * asking for the mode.
 */
export interface FrameLayout {
  readonly resized: boolean;
  readonly mobile: boolean;
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly viewport: Rectangle;
  readonly cameraZoom: number;
  readonly viewportInterface: number;
  readonly drawScreenFrame: boolean;
  readonly overlayPanels: boolean;
}

export const FIXED_VIEWPORT: Rectangle = {
  x: FIXED_VIEWPORT_OFFSET,
  y: FIXED_VIEWPORT_OFFSET,
  width: FIXED_VIEWPORT_WIDTH,
  height: FIXED_VIEWPORT_HEIGHT,
};

const FIXED_LAYOUT: FrameLayout = {
  resized: false,
  mobile: false,
  canvasWidth: FIXED_CANVAS_WIDTH,
  canvasHeight: FIXED_CANVAS_HEIGHT,
  viewport: FIXED_VIEWPORT,
  cameraZoom: FIXED_CAMERA_ZOOM,
  viewportInterface: FIXED_VIEWPORT_GROUP_ID,
  drawScreenFrame: true,
  overlayPanels: false,
};

/** The fixed layout, or the one whose 3D view fills the bounds. */
export function frameLayout(resized: boolean, bounds: Size): FrameLayout {
  // The same shared object each time; the bounds play no part.
  if (!resized) return FIXED_LAYOUT;
  return {
    resized: true,
    mobile: false,
    canvasWidth: bounds.width,
    canvasHeight: bounds.height,
    viewport: { x: 0, y: 0, width: bounds.width, height: bounds.height },
    cameraZoom: RESIZED_CAMERA_ZOOM,
    viewportInterface: RESIZABLE_VIEWPORT_GROUP_ID,
    drawScreenFrame: false,
    overlayPanels: true,
  };
}

/**
 * "mobile" is the resizable layout with one flag changed. For bounds of 1000 by 700 both have a
 * canvas and a view of that size at 0, 0 and a zoom of 850; only `mobile` differs. The spread
 * makes a copy, as the fields are readonly.
 */
export function frameLayoutForMode(mode: LayoutMode, bounds: Size): FrameLayout {
  const layout = frameLayout(mode !== "fixed", bounds);
  return mode === "mobile" ? { ...layout, mobile: true } : layout;
}

/**
 * Gives the id without needing any bounds. It has to agree with `viewportInterface` in the layouts
 * above, which use the same two constants.
 */
export function viewportInterfaceFor(resized: boolean): number {
  return resized ? RESIZABLE_VIEWPORT_GROUP_ID : FIXED_VIEWPORT_GROUP_ID;
}
