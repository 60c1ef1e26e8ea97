// Finds a line of text in the game's picture, drawn in one of the sample world's fonts.
import type { Page } from "playwright-core";
import { fonts } from "../../sample/content/fonts/fonts";
import { Font } from "../../src/rendering/font";
import { Raster2D } from "../../src/rendering/Raster2D";

const BOLD = "b12_full";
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

/** The left end of the text. */
export async function placeOfText(
  page: Page,
  text: string,
  colour: number,
  fontName = BOLD,
): Promise<{ x: number; y: number } | null> {
  const files = fonts();
  const font = new Font(fontName, files[`${fontName}.dat`], files["index.dat"]);
  const raster = new Raster2D(font.measure(text), 2 * font.ascent);
  font.draw(raster, text, 0, font.ascent, INK);
  const line = rowsOf(raster.pixels, raster.width, (pixel) => pixel !== 0);
  const inked = line.filter((row) => row.includes("1"));

  const canvas = await page.evaluate((wanted) => {
    const game = document.querySelector<HTMLCanvasElement>("#game");
    const image = game?.getContext("2d")?.getImageData(0, 0, game.width, game.height);
    if (!image) throw new Error("the game has no picture");
    const pixels = new DataView(image.data.buffer);
    const rows: string[] = [];
    for (let y = 0; y < image.height; y++) {
      let row = "";
      for (let x = 0; x < image.width; x++) {
        row += pixels.getUint32((y * image.width + x) * 4) >>> 8 === wanted ? "1" : "0";
      }
      rows.push(row);
    }
    return rows;
  }, colour);

  for (const [top, row] of canvas.entries()) {
    for (let left = row.indexOf(inked[0]); left >= 0; left = row.indexOf(inked[0], left + 1)) {
      const isHere = inked.every((part, below) => canvas[top + below]?.startsWith(part, left));
      if (isHere) return { x: left, y: top };
    }
  }
  return null;
}

function rowsOf(pixels: Int32Array, width: number, isInk: (pixel: number) => boolean): string[] {
  return Array.from({ length: pixels.length / width }, (_, y) =>
    Array.from(pixels.subarray(y * width, (y + 1) * width), (pixel) =>
      isInk(pixel) ? "1" : "0",
    ).join(""),
  );
}
