// A slow second version of the sprite blitters: it asks for each raster pixel what covers it.
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import type { Sprite } from "../../src/rendering/sprites/spriteRecord";

/** The raster's pixels after `shade` has been asked for each one inside the clip rectangle. */
export function paint(
  raster: Raster2D,
  shade: (x: number, y: number, under: number) => number,
): Int32Array {
  const [left, top, right, bottom] = raster.getClip();
  return raster.pixels.map((under, at) => {
    const x = at % raster.width;
    const y = Math.floor(at / raster.width);
    return x >= left && x < right && y >= top && y < bottom ? shade(x, y, under) : under;
  });
}

export function pixelAt(sprite: Sprite, x: number, y: number): number {
  const inside = x >= 0 && y >= 0 && x < sprite.width && y < sprite.height;
  return inside ? sprite.pixels[y * sprite.width + x] : 0;
}

/** A blend channel by channel; the top byte tells whether red is 128 or more. */
export function blend(over: number, under: number, weight: number): number {
  const channel = (shift: number) =>
    Math.floor(
      (((over >>> shift) & 255) * weight + ((under >>> shift) & 255) * (256 - weight)) / 256,
    );
  const red = channel(16);
  return ((red >= 128 ? 255 : 0) << 24) | (red << 16) | (channel(8) << 8) | channel(0);
}

/** The raster's pixels with the image at (left, top): without a weight its pixels are copied. */
export function plainBlit(
  raster: Raster2D,
  sprite: Sprite,
  left: number,
  top: number,
  holes: readonly number[],
  weight: ((pixel: number) => number) | null,
): Int32Array {
  return paint(raster, (x, y, under) => {
    const pixel = pixelAt(sprite, x - left, y - top);
    if (pixel === 0 || holes.includes(pixel)) return under;
    return weight ? blend(pixel, under, weight(pixel)) : pixel;
  });
}
