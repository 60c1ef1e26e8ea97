// Fills boxes with pictures that are repeated, as the frames of a phone's panels are.
import type { Rectangle } from "../../core/geometry";
import { mix } from "../../rendering/pixels/mix";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Sprite } from "../../rendering/sprites/sprite";
import { kipSprite } from "./kipSprite";

const OPAQUE = 0xff;
const OPAQUE_ALPHA = 0xff000000;

/** A box's pieces, row by row from its top left corner. */
const FIRST_PIECE = 5814;
const PIECES = 9;
const BORDER = 3;

/** Repeats the picture from the corner of a box on, whatever part of the box the clip leaves. */
export function tileSpriteBlended(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const left = Math.max(x, raster.clipLeft);
  const top = Math.max(y, raster.clipTop);
  const right = Math.min(x + width, raster.clipRight);
  const bottom = Math.min(y + height, raster.clipBottom);
  if (left >= right) return;
  const into = raster.pixels;
  const from = sprite.pixels;
  const pitch = sprite.width;
  const firstColumn = (left - x) % pitch;
  let row = ((top - y) % sprite.height) * pitch;
  let alphas = OPAQUE;
  for (let line = top; line < bottom; line++) {
    const start = line * raster.width + left;
    const end = line * raster.width + right;
    if (alphas === OPAQUE && line >= top + sprite.height) {
      // Nothing shines through: the same line is there already, one picture higher.
      const period = sprite.height * raster.width;
      into.copyWithin(start, start - period, end - period);
      continue;
    }
    // Column by column of the picture, so that each loop has one pixel to draw.
    const rowEnd = row + pitch;
    let source = row + firstColumn;
    for (let first = start; first < end && first < start + pitch; first++) {
      const pixel = from[source];
      const alpha = pixel >>> 24;
      alphas &= alpha;
      if (alpha === OPAQUE) {
        for (let at = first; at < end; at += pitch) into[at] = pixel;
      } else if (alpha !== 0) {
        for (let at = first; at < end; at += pitch) {
          into[at] = mix(pixel, into[at], alpha) | OPAQUE_ALPHA;
        }
      }
      if (++source === rowEnd) source = row;
    }
    row = rowEnd === from.length ? 0 : rowEnd;
  }
}

/** Draws a box of nine pieces, whose edges and middle are repeated; false when one of them is missing. */
export function drawNineSlice(raster: Raster2D, { height, width, x, y }: Rectangle): boolean {
  for (let piece = 0; piece < PIECES; piece++) if (!kipSprite(FIRST_PIECE + piece)) return false;
  const lastX = x + width - BORDER;
  const lastY = y + height - BORDER;
  drawSliceRow(raster, FIRST_PIECE, x, y, lastX, BORDER);
  drawSliceRow(raster, FIRST_PIECE + 3, x, y + BORDER, lastX, height - 2 * BORDER);
  drawSliceRow(raster, FIRST_PIECE + 6, x, lastY, lastX, BORDER);
  return true;
}

function drawSliceRow(
  raster: Raster2D,
  piece: number,
  x: number,
  y: number,
  lastX: number,
  height: number,
): void {
  drawPiece(raster, piece, x, y, BORDER, height);
  drawPiece(raster, piece + 1, x + BORDER, y, lastX - x - BORDER, height);
  drawPiece(raster, piece + 2, lastX, y, BORDER, height);
}

function drawPiece(
  raster: Raster2D,
  id: number,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const sprite = kipSprite(id);
  if (!sprite) return;
  const colour = sprite.pixels[0];
  const alpha = colour >>> 24;
  // The middle, which is most of a box, is the same all over.
  if (alpha < OPAQUE && isFilledWith(sprite.pixels, colour)) {
    raster.fillRect(x, y, width, height, colour, alpha);
  } else {
    tileSpriteBlended(raster, sprite, x, y, width, height);
  }
}

function isFilledWith(pixels: Int32Array, colour: number): boolean {
  for (let at = 0; at < pixels.length; at++) if (pixels[at] !== colour) return false;
  return true;
}
