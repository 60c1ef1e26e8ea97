// Narrow phones show the main interface smaller than it is drawn.

import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";

export const CENTRAL_INTERFACE_WIDTH = 512;
export const CENTRAL_INTERFACE_HEIGHT = 334;
/** Marks the pixels that the interface leaves free. */
export const SCALED_INTERFACE_SENTINEL = 0xfe0dfe;

/**
 * Draws a picture at (originX, originY) and a scale below 1. Each pixel is mixed from the four nearest
 * ones of the picture, and for those of them that are free from what the canvas shows there.
 */
export function drawScaled(
  canvas: Raster2D,
  picture: Raster2D,
  originX: number,
  originY: number,
  scale: number,
): void {
  const width = Math.round(picture.width * scale);
  const height = Math.round(picture.height * scale);
  const firstColumn = Math.max(0, -originX);
  const endColumn = Math.min(width, canvas.width - originX);
  const endRow = Math.min(height, canvas.height - originY);
  const { pixels } = canvas;
  const from = picture.pixels;
  const lastX = picture.width - 1;
  const lastY = picture.height - 1;
  for (let column = firstColumn; column < endColumn; column++) {
    sourceColumns[column] = sourcePlace(column, scale, lastX);
  }
  for (let row = Math.max(0, -originY); row < endRow; row++) {
    const y = sourcePlace(row, scale, lastY);
    const above = Math.trunc(y) * picture.width;
    const below = Math.min(Math.trunc(y) + 1, lastY) * picture.width;
    const down = y - Math.trunc(y);
    let at = (originY + row) * canvas.width + originX + firstColumn;
    for (let column = firstColumn; column < endColumn; column++, at++) {
      const x = sourceColumns[column];
      const left = Math.trunc(x);
      const right = Math.min(left + 1, lastX);
      const a = from[above + left];
      const b = from[above + right];
      const c = from[below + left];
      const d = from[below + right];
      // Most of an interface is of one colour, or free.
      if (a === b && a === c && a === d) {
        if (a !== SCALED_INTERFACE_SENTINEL) pixels[at] = a & 0xffffff;
      } else {
        pixels[at] = mixFour(a, b, c, d, x - left, down, pixels[at]);
      }
    }
  }
}

/** The place in the picture that is drawn at a place of the canvas. */
export const placeInPicture = (
  place: Point,
  originX: number,
  originY: number,
  scale: number,
): Point => ({
  x: Math.floor((place.x - originX) / scale),
  y: Math.floor((place.y - originY) / scale),
});

/** By column of the canvas: where it lies in the picture. */
const sourceColumns = new Float64Array(CENTRAL_INTERFACE_WIDTH);

const sourcePlace = (place: number, scale: number, last: number): number =>
  Math.min(Math.max((place + 0.5) / scale - 0.5, 0), last);

/**
 * Mixes four pixels, two above two, at a point between them; `under` stands in for the free ones.
 */
function mixFour(
  a: number,
  b: number,
  c: number,
  d: number,
  across: number,
  down: number,
  under: number,
): number {
  const free = SCALED_INTERFACE_SENTINEL;
  const partA = a === free ? 0 : (1 - across) * (1 - down);
  const partB = b === free ? 0 : across * (1 - down);
  const partC = c === free ? 0 : (1 - across) * down;
  const partD = d === free ? 0 : across * down;
  const painted = partA + partB + partC + partD;
  if (painted <= 0) return under;
  const rest = Math.max(1 - painted, 0);
  let mixed = 0;
  for (let shift = 0; shift <= 16; shift += 8) {
    const channel =
      ((a >> shift) & 0xff) * partA +
      ((b >> shift) & 0xff) * partB +
      ((c >> shift) & 0xff) * partC +
      ((d >> shift) & 0xff) * partD +
      ((under >> shift) & 0xff) * rest;
    mixed |= Math.min(Math.trunc(channel + 0.5), 255) << shift;
  }
  return mixed;
}
