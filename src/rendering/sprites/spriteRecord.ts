import type { DecodedImage } from "../../images/image";
import { keepPicture } from "../pixels/PixelKernel";

/**
 * The client's common picture: an image placed in a canvas. A pixel is 0xAARRGGBB; 0 is transparent
 * for every blitter, what the top byte means depends on the blitter.
 */
export interface Sprite {
  readonly width: number;
  readonly height: number;
  canvasWidth: number;
  canvasHeight: number;
  /** Where the image's top-left pixel lies in the canvas. */
  offsetX: number;
  offsetY: number;
  readonly pixels: Int32Array;
}

export class SpriteError extends Error {
  override readonly name = "SpriteError";
}

/** A sprite whose canvas is the image itself. */
export function imageSprite({ width, height, pixels }: DecodedImage): Sprite {
  return {
    width,
    height,
    canvasWidth: width,
    canvasHeight: height,
    offsetX: 0,
    offsetY: 0,
    pixels,
  };
}

/** The same sprite, for one that is drawn in most frames: compiled code finds its pixels sooner. */
export const keepSprite = (sprite: Sprite): Sprite => ({
  ...sprite,
  pixels: keepPicture(sprite.pixels),
});
