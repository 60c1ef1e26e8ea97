// All items of the sample world as their icons show them: with a shadow, and with the outline of one that
// is selected.
import { items, notes } from "../sample/content/items/items";
import { ICON_SIZE } from "../src/definitions/models/itemIcon";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import type { Sprite } from "../src/rendering/sprites/spriteRecord";
import { wireItemIcons } from "../web/wiring/itemIcons";
import type { SampleClient } from "./sampleClient";
import { sampleModels } from "./sampleModels";

/**
 * Gets two icons for each item, one per outline, and paints them enlarged and side by side on one
 * sheet, the items before the notes. Five items share a row, and the log gives the row and place
 * of each, counted from 1, so that a picture can be matched to its name.
 */
const OUTLINES = [0, 0xffffff];
const ITEMS_PER_ROW = 5;
/** Pixels are drawn so large. */
const MAGNIFIED = 4;
/**
 * The 4 extra icon pixels leave a gap of 16 sheet pixels to the right of each icon and below it.
 */
const CELL = (ICON_SIZE + 4) * MAGNIFIED;
const BACKGROUND = 0x3e3529;

export async function drawItemSheet(client: SampleClient): Promise<Raster2D> {
  const { boot, whenThere } = client;
  const { definitions, models } = sampleModels(client);
  const icons = wireItemIcons({
    boot,
    models,
    reportFrameError(_, error) {
      // Thrown on, so that a failing frame isn't passed over in silence.
      throw error;
    },
  });

  const ids = [...items.keys(), ...notes.keys()];
  const rows = Math.ceil(ids.length / ITEMS_PER_ROW);
  const sheet = new Raster2D(ITEMS_PER_ROW * OUTLINES.length * CELL, rows * CELL);
  sheet.clear(BACKGROUND);
  let at = 0;
  for (const id of ids) {
    const [column, row] = [at % ITEMS_PER_ROW, Math.floor(at / ITEMS_PER_ROW)];
    for (const [place, outline] of OUTLINES.entries()) {
      const icon = await whenThere(() => icons.icon(id, 1, outline));
      // The item at 7 has column 2 and row 1, so its icons fill cells 4 and 5 of the second row.
      drawMagnified(sheet, icon, (column * OUTLINES.length + place) * CELL, row * CELL);
    }
    console.log(`row ${row + 1}, item ${column + 1}: ${definitions.itemDefinition(id)?.name}`);
    at++;
  }
  return sheet;
}

function drawMagnified(
  sheet: Raster2D,
  { width, pixels }: Sprite,
  left: number,
  top: number,
): void {
  pixels.forEach((pixel, at) => {
    // A pixel of 0 is blank: the sheet's background has to show through there.
    if (pixel === 0) return;
    const x = left + (at % width) * MAGNIFIED;
    const y = top + Math.floor(at / width) * MAGNIFIED;
    sheet.fillRect(x, y, MAGNIFIED, MAGNIFIED, pixel);
  });
}
