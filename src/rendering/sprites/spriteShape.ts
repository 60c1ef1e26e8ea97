// Makes sprites of another size or orientation out of given ones.
import { keyOut, MAGENTA, WHITE } from "../pixels/colourKey";
import { placePlane, reverseColumns, reverseRows } from "../pixels/planes";
import { imageSprite, type Sprite, SpriteError } from "./spriteRecord";

/**
 * Scales the image by averaging what each new pixel covers, colours weighted by their alpha. On a
 * grid that is finer by the new size, old pixels are `width` x `height` cells and new ones as large
 * as the old image, so every overlap is a whole number of cells.
 */
export function resizeSprite(source: Sprite, width: number, height: number): Sprite {
  const { width: oldWidth, height: oldHeight, pixels: oldPixels } = source;
  const newWidth = width || 1;
  const newHeight = height || 1;
  const cells = oldWidth * oldHeight;
  const pixels = new Int32Array(newWidth * newHeight);
  for (let y = 0; y < newHeight; y++) {
    const top = y * oldHeight;
    const bottom = top + oldHeight;
    for (let x = 0; x < newWidth; x++) {
      const left = x * oldWidth;
      const right = left + oldWidth;
      let alphas = 0;
      let reds = 0;
      let greens = 0;
      let blues = 0;
      for (let oldY = Math.floor(top / newHeight); oldY * newHeight < bottom; oldY++) {
        const rows = Math.min(bottom, (oldY + 1) * newHeight) - Math.max(top, oldY * newHeight);
        for (let oldX = Math.floor(left / newWidth); oldX * newWidth < right; oldX++) {
          const columns = Math.min(right, (oldX + 1) * newWidth) - Math.max(left, oldX * newWidth);
          const pixel = oldPixels[oldY * oldWidth + oldX];
          const weight = rows * columns * (pixel >>> 24);
          alphas += weight;
          reds += weight * ((pixel >> 16) & 0xff);
          greens += weight * ((pixel >> 8) & 0xff);
          blues += weight * (pixel & 0xff);
        }
      }
      const alpha = roundedQuotient(alphas, cells);
      if (alpha === 0) continue;
      pixels[y * newWidth + x] =
        (alpha << 24) |
        (roundedQuotient(reds, alphas) << 16) |
        (roundedQuotient(greens, alphas) << 8) |
        roundedQuotient(blues, alphas);
    }
  }
  keyOut(pixels, MAGENTA);
  keyOut(pixels, WHITE);
  return imageSprite({ width: newWidth, height: newHeight, pixels });
}

function roundedQuotient(sum: number, weight: number): number {
  return Math.floor((2 * sum + weight) / (2 * weight));
}

/** The image's top-left corner, cropped or extended with transparent pixels to the size. */
export function cutSprite(source: Sprite, width: number, height: number): Sprite {
  if (width < 0 || height < 0) throw new SpriteError(`cannot cut a ${width}x${height} sprite`);
  const pixels = new Int32Array(width * height);
  placePlane(source.pixels, source.width, pixels, width, 0, 0);
  return imageSprite({ width, height, pixels });
}

/** Mirrors the sprite left to right within its canvas, in place. */
export function flipSpriteHorizontally(sprite: Sprite): void {
  reverseRows(sprite.pixels, sprite.width);
  sprite.offsetX = sprite.canvasWidth - sprite.width - sprite.offsetX;
}

/** Mirrors the sprite top to bottom within its canvas, in place. */
export function flipSpriteVertically(sprite: Sprite): void {
  reverseColumns(sprite.pixels, sprite.width);
  sprite.offsetY = sprite.canvasHeight - sprite.height - sprite.offsetY;
}
