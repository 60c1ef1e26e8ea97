/** Where the page shows the phone's canvas, in page pixels. */
export interface CanvasBox {
  readonly width: number;
  readonly height: number;
  readonly left: number;
  readonly top: number;
}

/** The largest box of the canvas's proportions that fits the viewport, centred in it. */
export function mobileCanvasFit(
  viewportWidth: number,
  viewportHeight: number,
  canvasWidth: number,
  canvasHeight: number,
): CanvasBox {
  const scale = Math.min(viewportWidth / canvasWidth, viewportHeight / canvasHeight);
  const width = canvasWidth * scale;
  const height = canvasHeight * scale;
  return { width, height, left: (viewportWidth - width) / 2, top: (viewportHeight - height) / 2 };
}
