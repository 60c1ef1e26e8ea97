// Finds a line of text in the game's picture, drawn in one of the sample world's fonts.
import type { Page } from "playwright-core";
import { fonts } from "../../sample/content/fonts/fonts";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Font } from "../../src/rendering/text/font";

export const BOLD = "b12_full";
export const FANCY = "q8_full";
/** Any colour but that of an empty picture. */
const INK = 1;
export const REGULAR = "p12_full";
export const SMALL = "p11_full";

/** Whether the text stands somewhere on the canvas in this colour. */
export const showsText = async (
  page: Page,
  text: string,
  colour: number,
  fontName?: string,
): Promise<boolean> => (await placeOfText(page, text, colour, fontName)) !== null;

/** The upper left corner of the text. */
export function placeOfText(
  page: Page,
  text: string,
  colour: number,
  fontName = BOLD,
): Promise<{ x: number; y: number } | null> {
  return page.evaluate(
    ([rows, colour]) => {
      const game = document.querySelector<HTMLCanvasElement>("#game");
      const image = game?.getContext("2d")?.getImageData(0, 0, game.width, game.height);
      if (!image) throw new Error("the game has no picture");
      const { width, height } = image;
      const pixels = new DataView(image.data.buffer);
      const isColour = (x: number, y: number) =>
        pixels.getUint32((y * width + x) * 4) >>> 8 === colour;
      const firstInk = rows[0].indexOf(true);
      for (let y = 0; y <= height - rows.length; y++) {
        for (let x = 0; x <= width - rows[0].length; x++) {
          if (!isColour(x + firstInk, y)) continue;
          const isHere = rows.every((row, down) =>
            row.every((isInk, along) => isColour(x + along, y + down) === isInk),
          );
          if (isHere) return { x, y };
        }
      }
      return null;
    },
    [inked(text, fontName), colour] as const,
  );
}

const files = fonts();

/** The rows that the text has ink in. */
function inked(text: string, fontName: string): boolean[][] {
  const font = new Font(fontName, files[`${fontName}.dat`], files["index.dat"]);
  const raster = new Raster2D(font.measure(text), 2 * font.ascent);
  const { width, pixels } = raster;
  font.draw(raster, text, 0, font.ascent, INK);
  const rows = Array.from({ length: pixels.length / width }, (_, y) =>
    Array.from(pixels.subarray(y * width, (y + 1) * width), (pixel) => pixel !== 0),
  );
  return rows.filter((row) => row.includes(true));
}
