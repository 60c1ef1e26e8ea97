// Draws sprites into a raster. The blitters differ in what they leave out, in whether they add the
// sprite's offsets and in what weighs the blend: pick by the effect, not by the name alone.
import { mix } from "../pixels/mix";
import { kernelOf } from "../pixels/PixelKernel";
import type { Raster2D } from "../pixels/Raster2D";
import { scaleAxis } from "../pixels/scaleAxis";
import { type Sprite, SpriteError } from "./spriteRecord";

const OPAQUE_WHITE = -1;
const PLAIN_WHITE = 0xffffff;
const HALF_OPACITY = 128;

/** The part of an image that lies inside the clip: start indexes, size and what ends each row. */
interface BlitSpan {
  source: number;
  target: number;
  width: number;
  height: number;
  sourceStep: number;
  targetStep: number;
}

const span: BlitSpan = { source: 0, target: 0, width: 0, height: 0, sourceStep: 0, targetStep: 0 };

/**
 * Clips an image whose top-left pixel lies at (x, y); null when nothing is left. The answer is one
 * record that the next call overwrites.
 */
function clipBlit(
  raster: Raster2D,
  sprite: Pick<Sprite, "width" | "height">,
  x: number,
  y: number,
): BlitSpan | null {
  // Some callers place sprites by sines: a fraction would miss the arrays' elements.
  const left = x | 0;
  const top = y | 0;
  const firstColumn = Math.max(raster.clipLeft - left, 0);
  const firstRow = Math.max(raster.clipTop - top, 0);
  const width = Math.min(sprite.width, raster.clipRight - left) - firstColumn;
  const height = Math.min(sprite.height, raster.clipBottom - top) - firstRow;
  if (width <= 0 || height <= 0) return null;
  span.source = firstRow * sprite.width + firstColumn;
  span.target = (top + firstRow) * raster.width + left + firstColumn;
  span.width = width;
  span.height = height;
  span.sourceStep = sprite.width - width;
  span.targetStep = raster.width - width;
  return span;
}

/** Copies the sprite; opaque white is as transparent as 0. */
export function drawSprite(raster: Raster2D, sprite: Sprite, x: number, y: number): void {
  copyImage(raster, sprite, x + sprite.offsetX, y + sprite.offsetY);
}

type Image = Pick<Sprite, "width" | "height" | "pixels">;

function copyImage(raster: Raster2D, image: Image, x: number, y: number): void {
  const clipped = clipBlit(raster, image, x, y);
  if (!clipped) return;
  const { width, sourceStep, targetStep } = clipped;
  let { source, target, height } = clipped;
  const from = image.pixels;
  const into = raster.pixels;
  const kernel = kernelOf(into);
  if (kernel?.copy(from, source, image.width, target, width, height, raster.width)) return;
  for (; height > 0; height--) {
    for (const end = target + width; target < end; target++) {
      const pixel = from[source++];
      if (pixel !== 0 && pixel !== OPAQUE_WHITE) into[target] = pixel;
    }
    source += sourceStep;
    target += targetStep;
  }
}

/**
 * Blends every pixel but 0 and `hole`, each weighing `((pixel >> shift) & mask) + base`: a weight
 * out of the pixel's own alpha or the same one for all, in one loop.
 */
function blendImage(
  raster: Raster2D,
  image: Image,
  x: number,
  y: number,
  shift: number,
  mask: number,
  base: number,
  hole = 0,
): void {
  const clipped = clipBlit(raster, image, x, y);
  if (!clipped) return;
  const { width, sourceStep, targetStep } = clipped;
  let { source, target, height } = clipped;
  const from = image.pixels;
  const into = raster.pixels;
  const columns = image.width;
  const stride = raster.width;
  const kernel = kernelOf(into);
  if (
    kernel?.blend(from, source, columns, target, width, height, stride, shift, mask, base, hole)
  ) {
    return;
  }
  for (; height > 0; height--) {
    for (const end = target + width; target < end; target++) {
      const pixel = from[source++];
      if (pixel === 0 || pixel === hole) continue;
      into[target] = mix(pixel, into[target], ((pixel >> shift) & mask) + base);
    }
    source += sourceStep;
    target += targetStep;
  }
}

/** Blends the image by its own alpha at (x, y) itself: the offsets are not added. */
export function drawSpriteBlended(raster: Raster2D, sprite: Sprite, x: number, y: number): void {
  blendImage(raster, sprite, x, y, 24, 0xff, 0);
}

export function drawSpriteBlendedPadded(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
): void {
  drawSpriteBlended(raster, sprite, x + sprite.offsetX, y + sprite.offsetY);
}

/** Blends every pixel at one opacity of 0 to 256, whatever its own alpha. */
export function drawSpriteWithOpacity(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  opacity: number,
): void {
  blendImage(raster, sprite, x + sprite.offsetX, y + sprite.offsetY, 0, 0, opacity);
}

export function drawSpriteHalf(raster: Raster2D, sprite: Sprite, x: number, y: number): void {
  drawSpriteWithOpacity(raster, sprite, x, y, HALF_OPACITY);
}

/** Blends by the sprite's own alpha, and leaves out white without an alpha byte. */
export function drawSpritePaddedAlpha(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  _opacity: number,
): void {
  blendImage(raster, sprite, x + sprite.offsetX, y + sprite.offsetY, 24, 0xff, 0, PLAIN_WHITE);
}

/** Fades the image in at (x, y) itself: opaque pixels weigh `alpha`, the others some bits of it. */
export function blitGlow(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  alpha: number,
): void {
  blendImage(raster, sprite, x, y, 26, alpha, 0);
}

export function drawSpritePaddedGlow(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  alpha: number,
): void {
  blitGlow(raster, sprite, x + sprite.offsetX, y + sprite.offsetY, alpha);
}

/** Repeats the sprite's canvas over a rectangle, which cuts the last column and row of tiles. */
export function drawSpriteTiled(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const { canvasWidth: pitchX, canvasHeight: pitchY } = sprite;
  if (pitchX <= 0 || pitchY <= 0) {
    throw new SpriteError(
      `drawSpriteTiled: a ${pitchX}x${pitchY} padded tile cannot fill anything`,
    );
  }
  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  raster.intersectClip(clipLeft, clipTop, x + width, y + height);
  for (let tileY = 0; tileY < height; tileY += pitchY) {
    for (let tileX = 0; tileX < width; tileX += pitchX) {
      drawSpriteBlendedPadded(raster, sprite, x + tileX, y + tileY);
    }
  }
  raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
}

/** Scales the sprite's canvas onto a rectangle, each pixel taking the nearest one of the image. */
export function drawSpriteScaled(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  if (width <= 0 || height <= 0 || sprite.canvasWidth <= 0 || sprite.canvasHeight <= 0) return;
  const across = scaleAxis(sprite.canvasWidth, sprite.offsetX, sprite.width, width);
  const down = scaleAxis(sprite.canvasHeight, sprite.offsetY, sprite.height, height);
  const left = (x | 0) + across.skipped;
  const top = (y | 0) + down.skipped;
  const firstColumn = Math.max(left, raster.clipLeft);
  const firstRow = Math.max(top, raster.clipTop);
  const endColumn = Math.min(left + across.length, raster.clipRight);
  const endRow = Math.min(top + down.length, raster.clipBottom);
  const startU = across.start + across.step * (firstColumn - left);
  let v = down.start + down.step * (firstRow - top);
  for (let row = firstRow; row < endRow; row++, v += down.step) {
    const source = (v >> 16) * sprite.width;
    const target = row * raster.width;
    for (let column = firstColumn, u = startU; column < endColumn; column++, u += across.step) {
      const pixel = sprite.pixels[source + (u >> 16)];
      if (pixel !== 0) raster.pixels[target + column] = pixel;
    }
  }
}

/** Draws the sprite in a one-pixel ring around the pixels of alpha 128 and more. */
export function drawSpritePacked(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  colour: number,
): void {
  drawInRing(raster, sprite, x, y, colour, (pixel) => pixel < 0);
}

/** Draws the sprite in a one-pixel ring around the pixels without an alpha byte, white excepted. */
export function drawSpriteOutlined(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  colour: number,
): void {
  drawInRing(raster, sprite, x, y, colour, (pixel) => pixel > 0 && pixel !== PLAIN_WHITE);
}

/**
 * The ring is marked column by column in the picture itself, so a colour that passes the seed test
 * spreads from its first mark to the right and down.
 */
function drawInRing(
  raster: Raster2D,
  sprite: Sprite,
  x: number,
  y: number,
  colour: number,
  isSeed: (pixel: number) => boolean,
): void {
  const width = sprite.width + 2;
  const height = sprite.height + 2;
  const pixels = outlineScratch(width * height);
  for (let row = 0; row < sprite.height; row++) {
    const from = row * sprite.width;
    pixels.set(sprite.pixels.subarray(from, from + sprite.width), (row + 1) * width + 1);
  }
  for (let column = 0; column < width; column++) {
    for (let row = 0; row < height; row++) {
      const at = row * width + column;
      if (pixels[at] !== 0) continue;
      const touchesSeed =
        (column < width - 1 && isSeed(pixels[at + 1])) ||
        (column > 0 && isSeed(pixels[at - 1])) ||
        (row < height - 1 && isSeed(pixels[at + width])) ||
        (row > 0 && isSeed(pixels[at - width]));
      if (touchesSeed) pixels[at] = colour;
    }
  }
  copyImage(raster, { width, height, pixels }, x - 1 + sprite.offsetX, y - 1 + sprite.offsetY);
}

let scratch = new Int32Array(0);

/** A zeroed picture, lent until the next call. */
function outlineScratch(size: number): Int32Array {
  if (scratch.length < size) scratch = new Int32Array(size);
  else scratch.fill(0, 0, size);
  return scratch.subarray(0, size);
}
