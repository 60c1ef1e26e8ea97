// Finds a picture of the sample world's own in the game's picture.
import type { Page } from "playwright-core";
import type { Painting } from "../../sample/paint/Painting";
import { picture } from "./picture";

/** Colours may have been rounded on their way. */
const TOLERANCE = 12;
const CHANNELS = [0, 1, 2];

/** Whether the picture stands somewhere on the canvas, whole. */
export async function showsPicture(page: Page, wanted: Painting): Promise<boolean> {
  const screen = await picture(page);
  const opaque = Array.from({ length: wanted.width * wanted.height }, (_, at) => at).filter(
    (at) => wanted.pixels[4 * at + 3] === 255,
  );
  const isAt = (left: number, top: number) =>
    opaque.every((at) => {
      const x = left + (at % wanted.width);
      const y = top + Math.floor(at / wanted.width);
      const there = 4 * (y * screen.width + x);
      return CHANNELS.every(
        (part) => Math.abs(screen.data[there + part] - wanted.pixels[4 * at + part]) <= TOLERANCE,
      );
    });
  for (let top = 0; top <= screen.height - wanted.height; top++) {
    for (let left = 0; left <= screen.width - wanted.width; left++) {
      if (isAt(left, top)) return true;
    }
  }
  return false;
}
