// How large the canvas is, and how large the page shows it.
import type { Size } from "../src/core/geometry";
import { mobileCanvasFit } from "../src/ui/phone/canvasFit";
import { FIXED_CANVAS_HEIGHT, FIXED_CANVAS_WIDTH } from "../src/ui/state/frameLayout";

const PHONE_HEIGHT = 480;
const PHONE_LEAST: Size = { width: 640, height: 360 };

/**
 * The room that the page leaves for the canvas, at least the fixed layout's size. It gives the canvas its
 * width to find out: the lines below it are as wide, and wrap into fewer the more room they have.
 */
export function frameContentBounds(canvas: HTMLCanvasElement): Size {
  const { body, documentElement: root } = document;
  const page = getComputedStyle(body);
  const frame = getComputedStyle(canvas);
  const pixels = (style: CSSStyleDeclaration, ...names: string[]) =>
    names.reduce((sum, name) => sum + (Number.parseFloat(style.getPropertyValue(name)) || 0), 0);

  const paddingX = pixels(page, "padding-left", "padding-right");
  const paddingY = pixels(page, "padding-top", "padding-bottom");
  const borderX = pixels(frame, "border-left-width", "border-right-width");
  const borderY = pixels(frame, "border-top-width", "border-bottom-width");
  const width = Math.max(FIXED_CANVAS_WIDTH, Math.floor(body.clientWidth - paddingX - borderX));
  canvas.style.width = `${width}px`;
  // Else it would keep its proportions, and a fraction of a pixel would count with the lines.
  canvas.style.height = `${FIXED_CANVAS_HEIGHT}px`;
  const chrome = body.scrollHeight - canvas.getBoundingClientRect().height - paddingY;
  return {
    width,
    height: Math.max(
      FIXED_CANVAS_HEIGHT,
      Math.floor(root.clientHeight - paddingY - chrome - borderY),
    ),
  };
}

/** The phone's canvas: 480 pixels high in the window's proportions. */
export function mobileContentBounds(window: { innerWidth: number; innerHeight: number }): Size {
  const innerWidth = window.innerWidth || FIXED_CANVAS_WIDTH;
  const innerHeight = window.innerHeight || FIXED_CANVAS_HEIGHT;
  const scale = PHONE_HEIGHT / innerHeight;
  return {
    width: Math.max(PHONE_LEAST.width, Math.floor(innerWidth * scale)),
    height: Math.max(PHONE_LEAST.height, Math.floor(innerHeight * scale)),
  };
}

/** Shows the canvas at its own size. */
export function fitCanvasToBounds(canvas: HTMLCanvasElement, { width, height }: Size): void {
  canvas.style.maxWidth = "none";
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;
}

/** Letterboxes the phone's canvas into the window. */
export function fitMobileCanvasToViewport(canvas: HTMLCanvasElement, size: Size): void {
  if (window.innerWidth <= 0 || window.innerHeight <= 0) return;
  const fit = mobileCanvasFit(window.innerWidth, window.innerHeight, size.width, size.height);
  for (const side of ["width", "height", "left", "top"] as const) {
    canvas.style[side] = `${fit[side]}px`;
  }
}
