// The camera's zoom: the focal length of the 3D view in pixels, so a larger one brings things nearer.
import { pinchZoomMax, pinchZoomMin } from "./pinchZoom";

/** Where the zoom stands before anybody changes it. */
export const RENDER_FIELD_OF_VIEW = 600;

const STEP = 45;

/**
 * The zoom after a turn of the wheel, whose notches count towards the player. The last step may pass the
 * limit.
 */
export function stepZoom(zoom: number, notches: number, resized: boolean): number {
  if (notches > 0 && zoom > pinchZoomMin(resized)) return zoom - STEP;
  if (notches < 0 && zoom < pinchZoomMax(resized)) return zoom + STEP;
  return zoom;
}
