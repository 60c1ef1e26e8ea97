// What lies around the login screen's picture on a larger canvas: its edges go on, out of focus, into the
// dusk.
import { clamp } from "../../core/clamp";
import { scaleRgb } from "../../rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../rendering/sprites/sprite";

/** How far around a place of the edge its colour is gathered. */
const BLUR = 40;
/** One pixel in so many is enough, along both sides; the pattern of a dithered picture repeats in fours. */
const SAMPLES_APART = 3;
/** Where it has become as dark as it gets, and how much of the light is left there, of 256. */
const DUSK_DISTANCE = 640;
const DUSK_LIGHT = 64;
/** Darker than the picture from the start, so that this stands out. */
const EDGE_LIGHT = 216;

/** As large as the canvas, with room for the picture in its middle; null where that covers all of it. */
export function loginSurroundings(picture: Sprite, width: number, height: number): Sprite | null {
  if (picture.width >= width && picture.height >= height) return null;
  const pixels = new Int32Array(width * height);
  const left = Math.trunc(width / 2) - Math.trunc(picture.width / 2);
  const top = Math.trunc(height / 2) - Math.trunc(picture.height / 2);
  const edge = new Int32Array(picture.pixels.length);
  for (let y = 0, at = 0; y < height; y++) {
    const row = clamp(y - top, 0, picture.height - 1);
    const beyondY = y - top - row;
    for (let x = 0; x < width; x++, at++) {
      const column = clamp(x - left, 0, picture.width - 1);
      const beyondX = x - left - column;
      if (beyondX === 0 && beyondY === 0) continue;
      const place = row * picture.width + column;
      const colour = edge[place] || blurredColour(picture, column, row);
      edge[place] = colour;
      const distance = Math.sqrt(beyondX * beyondX + beyondY * beyondY);
      const dusk = Math.min(distance / DUSK_DISTANCE, 1);
      pixels[at] = scaleRgb(colour, EDGE_LIGHT - (EDGE_LIGHT - DUSK_LIGHT) * dusk);
    }
  }
  return imageSprite({ width, height, pixels });
}

/** The mean colour around a pixel of the picture, never 0. */
function blurredColour({ width, height, pixels }: Sprite, x: number, y: number): number {
  const right = clamp(x + BLUR, 0, width - 1);
  const bottom = clamp(y + BLUR, 0, height - 1);
  let [red, green, blue, count] = [0, 0, 0, 0];
  for (let row = clamp(y - BLUR, 0, bottom); row <= bottom; row += SAMPLES_APART) {
    for (let column = clamp(x - BLUR, 0, right); column <= right; column += SAMPLES_APART) {
      const colour = pixels[row * width + column] ?? 0;
      red += (colour >> 16) & 0xff;
      green += (colour >> 8) & 0xff;
      blue += colour & 0xff;
      count++;
    }
  }
  return ((red / count) << 16) | ((green / count) << 8) | (blue / count) | 1;
}
