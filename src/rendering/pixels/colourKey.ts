/** The colours that the game's art paints where a picture is transparent. */
export const MAGENTA = 0xff00ff;
export const WHITE = 0xffffff;

/** Makes every pixel of the colour transparent, whatever its alpha. */
export function keyOut(pixels: Int32Array, rgb: number): void {
  for (let i = 0; i < pixels.length; i++) {
    if ((pixels[i] & 0xffffff) === rgb) pixels[i] = 0;
  }
}
