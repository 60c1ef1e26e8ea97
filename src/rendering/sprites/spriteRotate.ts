// Turned sprites of the minimap, its compass and its hint arrow. Positions in the sprite are 16.16
// numbers that step along the turned axes. The caller places the area inside the raster: the clip
// rectangle plays no part. A sample outside the sprite ends the whole call.
import { kernelOf } from "../pixels/PixelKernel";
import type { Raster2D } from "../pixels/Raster2D";
import type { Sprite } from "./spriteRecord";

/** Angle steps to a radian: about 2048 to the turn. */
const STEPS_PER_RADIAN = 326.11;
const ONE = 65536;

const ARROW_SIZE = 20;
/** The sprite point about which the arrow turns, in both directions. */
const ARROW_PIVOT = 15;

/**
 * Turns and zooms a picture about (sourceX, sourceY), which lands in the middle of the area at (x, y),
 * with bilinear sampling. Row r of the area shows `rowLengths[r]` pixels from column `rowStarts[r]`;
 * all of them are overwritten, by black where the sprite is transparent. At zoom 256 a sprite pixel is
 * a raster pixel, above that the picture shrinks.
 */
export function rotateSprite(
  raster: Raster2D,
  sprite: Sprite,
  height: number,
  angle: number,
  rowLengths: ArrayLike<number>,
  zoom: number,
  rowStarts: ArrayLike<number>,
  sourceY: number,
  y: number,
  x: number,
  width: number,
  sourceX: number,
): void {
  const { pixels: into, width: stride } = raster;
  const { pixels: from, width: columns, height: lines } = sprite;
  const kernel = kernelOf(into);
  const turnRow = kernel?.keeps(from) ? kernel.run.turn : null;
  const radians = angle / STEPS_PER_RADIAN;
  const sine = Math.imul(Math.sin(radians) * ONE, zoom) >> 8;
  const cosine = Math.imul(Math.cos(radians) * ONE, zoom) >> 8;
  const left = -(width >> 1);
  const top = -(height >> 1);
  const startU = (sourceX << 16) + Math.imul(top, sine) + Math.imul(left, cosine);
  const startV = (sourceY << 16) + Math.imul(top, cosine) - Math.imul(left, sine);
  for (let row = 0; row < height; row++) {
    const start = rowStarts[row];
    let u = (startU + Math.imul(row, sine) + Math.imul(start, cosine)) | 0;
    let v = (startV + Math.imul(row, cosine) - Math.imul(start, sine)) | 0;
    let at = x + (y + row) * stride + start;
    let count = rowLengths[row];
    if (
      turnRow !== null &&
      count > 0 &&
      // Compiled code would write on behind the last pixel.
      at >= 0 &&
      at + count <= into.length &&
      isSample(u, v, columns, lines) &&
      isSample(u + cosine * (count - 1), v - sine * (count - 1), columns, lines)
    ) {
      turnRow(from.byteOffset, columns, at, count, u, v, cosine, -sine);
      continue;
    }
    for (; count > 0; count--) {
      const column = u >> 16;
      const line = v >> 16;
      const upper = line * columns + column;
      const lower = upper + columns;
      if (column < 0 || line < 0 || column + 1 >= columns || lower + 1 >= from.length) return;

      const pixel1 = from[upper];
      const pixel2 = from[upper + 1];
      const pixel3 = from[lower];
      const pixel4 = from[lower + 1];
      // Most of a map is plain ground, where there is nothing to mix.
      if (pixel1 === pixel2 && pixel1 === pixel3 && pixel1 === pixel4) {
        into[at++] = pixel1 & 0xffffff;
      } else {
        const right = (u >> 8) & 0xff;
        const down = (v >> 8) & 0xff;
        const weight4 = Math.imul(right, down);
        const weight3 = (down << 8) - weight4;
        const weight2 = (right << 8) - weight4;
        const weight1 = ONE - weight2 - weight3 - weight4;
        const red =
          Math.imul((pixel1 >> 16) & 0xff, weight1) +
          Math.imul((pixel2 >> 16) & 0xff, weight2) +
          Math.imul((pixel3 >> 16) & 0xff, weight3) +
          Math.imul((pixel4 >> 16) & 0xff, weight4);
        const green =
          Math.imul((pixel1 >> 8) & 0xff, weight1) +
          Math.imul((pixel2 >> 8) & 0xff, weight2) +
          Math.imul((pixel3 >> 8) & 0xff, weight3) +
          Math.imul((pixel4 >> 8) & 0xff, weight4);
        const blue =
          Math.imul(pixel1 & 0xff, weight1) +
          Math.imul(pixel2 & 0xff, weight2) +
          Math.imul(pixel3 & 0xff, weight3) +
          Math.imul(pixel4 & 0xff, weight4);
        into[at++] = (red & 0xff0000) | ((green >> 8) & 0xff00) | (blue >> 16);
      }
      u = (u + cosine) | 0;
      v = (v - sine) | 0;
    }
  }
}

/** Whether the picture has all four pixels around a point. */
const isSample = (u: number, v: number, columns: number, lines: number): boolean =>
  u >= 0 && v >= 0 && u < (columns - 1) * ONE && v < (lines - 1) * ONE;

/** Turns the map-edge arrow by `angle` radians within the 20 by 20 area at (x, y). */
export function rotateArrow(
  raster: Raster2D,
  sprite: Sprite,
  y: number,
  angle: number,
  x: number,
): void {
  const { pixels: from, width: columns } = sprite;
  const sine = (Math.sin(angle) * ONE) | 0;
  const cosine = (Math.cos(angle) * ONE) | 0;
  const half = ARROW_SIZE / 2;
  const startU = (ARROW_PIVOT << 16) - half * sine - half * cosine;
  const startV = (ARROW_PIVOT << 16) - half * cosine + half * sine;
  for (let row = 0; row < ARROW_SIZE; row++) {
    const target = x + (y + row) * raster.width;
    for (let column = 0; column < ARROW_SIZE; column++) {
      const u = startU + row * sine + column * cosine;
      const v = startV + row * cosine - column * sine;
      const offset = (u >> 16) + (v >> 16) * columns;
      if (offset < 0 || offset >= from.length) return;
      if (from[offset] !== 0) raster.pixels[target + column] = from[offset];
    }
  }
}
