// Two fingers bring the camera nearer or take it away.

/** For each pixel that the fingers come closer. */
const PINCH_ZOOM_PER_PIXEL = 1.5;

/** The limits of the zoom, for the wheel as well. */
export const pinchZoomMin = (resized: boolean): number => (resized ? 240 : 195);
export const pinchZoomMax = (resized: boolean): number => (resized ? 900 : 800);

/** The zoom after the fingers have come closer by some pixels; it may have a fraction. */
export const applyPinchZoom = (zoom: number, pinchDelta: number, resized: boolean): number =>
  Math.min(
    Math.max(zoom - pinchDelta * PINCH_ZOOM_PER_PIXEL, pinchZoomMin(resized)),
    pinchZoomMax(resized),
  );
