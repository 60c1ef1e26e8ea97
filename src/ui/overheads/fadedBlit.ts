// Draws pictures that have an alpha of their own and fade as a whole.
import type { DecodedImage } from "../../images/image";
import type { Raster2D } from "../../rendering/pixels/Raster2D";

/** Opacities run from 0 to this. */
export const OPAQUE = 255;

/** Draws a whole image with its top-left corner at (x, y). */
export const blitImage = (
  raster: Raster2D,
  image: DecodedImage,
  x: number,
  y: number,
  opacity: number,
): void => blitRegion(raster, image, 0, 0, image.width, image.height, x, y, opacity);

/** Draws a part of the image, whose top-left corner (sourceX, sourceY) comes to lie at (x, y). */
export function blitRegion(
  raster: Raster2D,
  image: DecodedImage,
  sourceX: number,
  sourceY: number,
  width: number,
  height: number,
  x: number,
  y: number,
  opacity: number,
): void {
  if (opacity <= 0) return;
  const { pixels } = raster;
  const from = image.pixels;
  const left = Math.max(x, raster.clipLeft);
  const right = Math.min(x + width, raster.clipRight);
  const bottom = Math.min(y + height, raster.clipBottom);
  for (let row = Math.max(y, raster.clipTop); row < bottom; row++) {
    let source = (sourceY + row - y) * image.width + sourceX + left - x;
    const end = row * raster.width + right;
    for (let at = row * raster.width + left; at < end; at++) {
      const pixel = from[source++];
      // Most pixels are opaque, and need no division.
      let alpha = pixel >>> 24;
      if (opacity !== OPAQUE) alpha = ((alpha * opacity) / OPAQUE) | 0;
      if (alpha === OPAQUE) pixels[at] = pixel & 0xffffff;
      else if (alpha > 0) pixels[at] = blend(pixel, pixels[at], alpha);
    }
  }
}

const blend = (over: number, under: number, alpha: number): number =>
  (blendChannel(over >> 16, under >> 16, alpha) << 16) |
  (blendChannel(over >> 8, under >> 8, alpha) << 8) |
  blendChannel(over, under, alpha);

const blendChannel = (over: number, under: number, alpha: number): number =>
  (((over & 0xff) * alpha + (under & 0xff) * (OPAQUE - alpha)) / OPAQUE) | 0;
