// Makes sprites from the cache's one-frame indexed files, from PNG files and from the images of the
// sprite store. The art marks transparency by colour; which widths are exempt was settled by the
// pictures that need those colours, and differs between files and store.

import { toVmShort } from "../../core/vmMath";
import type { DecodedImage } from "../../images/image";
import { decodePng, pngImageDecoder } from "../../images/png";
import { keyOut, MAGENTA, WHITE } from "../pixels/colourKey";
import { readIndexedPicture } from "../pixels/indexedPlanes";
import { UNPREMULTIPLY_16_16 } from "./generated/premultiplyTable";
import { imageSprite, type Sprite, SpriteError } from "./spriteRecord";

const KEEPS_ALL_COLOURS: readonly number[] = [765, 383];
const KEEPS_WHITE = 504;

const STORE_KEYS_BELOW = 765;
const STORE_EXEMPT_WIDTH = 383;
const STORE_EXEMPT_SIZE = { width: 218, height: 61 } as const;

/** Decodes a one-frame indexed sprite file. */
export function decodeSprite(data: Uint8Array): Sprite {
  if (data.length < 2) throw new SpriteError(`a sprite file of ${data.length} bytes`);
  const count = (data[data.length - 2] << 8) | data[data.length - 1];
  if (count !== 1) {
    throw new SpriteError(`only one sprite per group is supported, got ${count}`);
  }
  const picture = readIndexedPicture(data, 1, (message) => new SpriteError(message));
  const [{ width, height, left, top, indexes, alphas }] = picture.frames;
  const pixels = new Int32Array(width * height);
  for (let i = 0; i < pixels.length; i++) {
    const index = indexes[i] & 0xff;
    const colour = index < picture.palette.length ? picture.palette[index] : 0;
    if (alphas) pixels[i] = (alphas[i] << 24) | colour;
    else if (index !== 0) pixels[i] = 0xff000000 | colour;
  }
  return {
    width,
    height,
    canvasWidth: toVmShort(picture.areaWidth),
    canvasHeight: toVmShort(picture.areaHeight),
    offsetX: left,
    offsetY: top,
    pixels,
  };
}

export function decodePngSprite(data: Uint8Array): Sprite {
  const image = decodePng(data);
  if (!KEEPS_ALL_COLOURS.includes(image.width)) {
    keyOut(image.pixels, MAGENTA);
    if (image.width !== KEEPS_WHITE) keyOut(image.pixels, WHITE);
  }
  return imageSprite(image);
}

/** Decodes an entry of the sprite store; null when it isn't a PNG. */
export function storeImageDecoder(data: Uint8Array): DecodedImage | null {
  const image = pngImageDecoder(data);
  if (image) {
    convertThroughPremultiplied(image.pixels);
    applyStoreKeying(image.pixels, image.width, image.height);
  }
  return image;
}

function applyStoreKeying(pixels: Int32Array, width: number, height: number): void {
  const exempt =
    width >= STORE_KEYS_BELOW ||
    width === STORE_EXEMPT_WIDTH ||
    (width === STORE_EXEMPT_SIZE.width && height === STORE_EXEMPT_SIZE.height);
  if (exempt) return;
  keyOut(pixels, MAGENTA);
  keyOut(pixels, WHITE);
}

/** Gives store images the colours that premultiplied storage leaves of them: fewer at low alpha. */
export function convertThroughPremultiplied(pixels: Int32Array): void {
  for (let i = 0; i < pixels.length; i++) {
    const pixel = pixels[i];
    const alpha = pixel >>> 24;
    if (alpha === 255) continue;
    pixels[i] =
      alpha === 0
        ? 0
        : (alpha << 24) |
          (roundTrip((pixel >> 16) & 0xff, alpha) << 16) |
          (roundTrip((pixel >> 8) & 0xff, alpha) << 8) |
          roundTrip(pixel & 0xff, alpha);
  }
}

/** One channel premultiplied by an alpha of 1 to 254, and back. */
export function roundTrip(channel: number, alpha: number): number {
  const premultiplied = ((2 * channel * alpha + 255) / 510) | 0;
  return (premultiplied * UNPREMULTIPLY_16_16[alpha] + 32768) >> 16;
}
