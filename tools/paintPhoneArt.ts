// Writes src/ui/phone/generated/kipSprites.ts, the pictures of the phone's chrome:
// `npx tsx tools/paintPhoneArt.ts`. With a file's name behind it, it also draws them all into that PNG.
import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { png } from "../sample/paint/files";
import { Painting, rgb } from "../sample/paint/Painting";
import { phonePicture } from "./phoneArt";

/**
 * Paints each listed picture at its given size, reduces its shades and writes it as base64 PNG
 * text into a generated TypeScript table, which is then formatted. The same list and the same
 * painting step feed the optional contact sheet, so that sheet shows what the table holds, though
 * without the blank margins. Those margins are only passed on as numbers: the first entry is 20 by
 * 20 with 7 and 6 at its sides and 8 above and below, 33 by 36 in all. The table is written on
 * every run, before the sheet.
 */
type Row = readonly [
  id: number,
  name: string,
  width: number,
  height: number,
  padLeft: number,
  padTop: number,
  padRight: number,
  padBottom: number,
];

/** How large each picture is, and how much is blank around it. */
const ROWS: readonly Row[] = [
  [168, "side_icons,0", 20, 20, 7, 8, 6, 8],
  [442, "overlay_multiway", 20, 19, 2, 3, 3, 3],
  [664, "options_icons,5", 32, 27, 0, 3, 0, 2],
  [824, "v2_stone_borders,4", 32, 32, 0, 0, 0, 0],
  [825, "v2_stone_borders,5", 32, 32, 0, 0, 0, 0],
  [826, "v2_stone_borders,6", 32, 32, 0, 0, 0, 0],
  [827, "v2_stone_borders,7", 32, 32, 0, 0, 0, 0],
  [897, "tradebacking_dark", 88, 60, 0, 0, 0, 0],
  [898, "side_icons,1", 25, 23, 4, 7, 4, 6],
  [899, "side_icons,2", 22, 22, 6, 7, 5, 7],
  [900, "side_icons,3", 26, 28, 4, 4, 3, 4],
  [901, "side_icons,4", 27, 32, 3, 2, 3, 2],
  [902, "side_icons,5", 26, 30, 4, 3, 3, 3],
  [903, "side_icons,6", 25, 24, 4, 6, 4, 6],
  [904, "side_icons,7", 23, 27, 5, 5, 5, 4],
  [905, "side_icons,8", 23, 23, 5, 7, 5, 6],
  [908, "side_icons,11", 24, 24, 5, 6, 4, 6],
  [909, "side_icons,12", 19, 28, 7, 4, 7, 4],
  [910, "side_icons,13", 22, 26, 5, 5, 6, 5],
  [1059, "orb_filler,0", 26, 26, 0, 0, 0, 0],
  [1060, "orb_filler,1", 26, 26, 0, 0, 0, 0],
  [1063, "orb_filler,4", 26, 26, 0, 0, 0, 0],
  [1064, "orb_filler,5", 26, 26, 0, 0, 0, 0],
  [1065, "orb_filler,6", 26, 26, 0, 0, 0, 0],
  [1067, "orb_icon,0", 15, 14, 6, 6, 5, 6],
  [1068, "orb_icon,1", 20, 20, 3, 3, 3, 3],
  [1069, "orb_icon,2", 15, 18, 6, 4, 5, 4],
  [1070, "orb_icon,3", 15, 18, 6, 4, 5, 4],
  [1071, "orb_frame,0", 57, 34, 0, 0, 0, 0],
  [1178, "resize_map_mask", 152, 152, 0, 0, 0, 0],
  [1179, "resize_compass_mask", 35, 35, 0, 0, 0, 0],
  [1196, "orb_xp,0", 27, 27, 0, 0, 0, 0],
  [1607, "orb_filler,9", 26, 26, 0, 0, 0, 0],
  [1610, "orb_icon,6", 16, 16, 5, 5, 5, 5],
  [1640, "kip_status_icons,0", 24, 18, 0, 3, 0, 3],
  [1641, "kip_status_icons,1", 24, 18, 0, 3, 0, 3],
  [1642, "kip_status_icons,2", 24, 18, 0, 3, 0, 3],
  [1643, "kip_status_icons,3", 24, 18, 0, 3, 0, 3],
  [1645, "kip_status_icons,5", 20, 22, 2, 1, 2, 1],
  [1646, "kip_status_icons,6", 9, 14, 7, 5, 8, 5],
  [1647, "kip_status_icons,7", 16, 16, 4, 4, 4, 4],
  [1709, "side_icons,22", 28, 28, 3, 5, 2, 3],
  [3560, "side_icons,39", 33, 31, 0, 3, 0, 2],
  [4794, "side_icons,40", 29, 13, 2, 13, 2, 10],
  [4795, "side_icons,41", 24, 23, 6, 8, 3, 5],
  [4796, "side_icons,42", 23, 23, 5, 8, 5, 5],
  [5767, "tli_button01_square_40x40,0", 40, 40, 0, 0, 0, 0],
  [5768, "tli_button01_square_40x40,1", 40, 40, 0, 0, 0, 0],
  [5769, "tli_button01_square_40x40,2", 40, 40, 0, 0, 0, 0],
  [5773, "tli_button01_rectangle_58x40,0", 58, 40, 0, 0, 0, 0],
  [5774, "tli_button01_rectangle_58x40,1", 58, 40, 0, 0, 0, 0],
  [5775, "tli_button01_rectangle_58x40,2", 58, 40, 0, 0, 0, 0],
  [5814, "9slice_dark01_3x3,0", 3, 3, 0, 0, 0, 0],
  [5815, "9slice_dark01_3x3,1", 3, 3, 0, 0, 0, 0],
  [5816, "9slice_dark01_3x3,2", 3, 3, 0, 0, 0, 0],
  [5817, "9slice_dark01_3x3,3", 3, 3, 0, 0, 0, 0],
  [5818, "9slice_dark01_3x3,4", 3, 3, 0, 0, 0, 0],
  [5819, "9slice_dark01_3x3,5", 3, 3, 0, 0, 0, 0],
  [5820, "9slice_dark01_3x3,6", 3, 3, 0, 0, 0, 0],
  [5821, "9slice_dark01_3x3,7", 3, 3, 0, 0, 0, 0],
  [5822, "9slice_dark01_3x3,8", 3, 3, 0, 0, 0, 0],
  [5832, "border_map_compass", 181, 165, 1, 1, 0, 0],
];

/**
 * Relative to the working directory, so the tool has to be started from the root of the project.
 */
const FILE = "src/ui/phone/generated/kipSprites.ts";

/** Fewer shades than the painter mixes: nobody sees it, and the files are a third as large. */
function inFewShades(painting: Painting): Painting {
  // Rounds each channel to the nearest multiple of 8: 99 becomes 96 and 100 becomes 104. The
  // painting is changed in place, and a second pass would change nothing more.
  painting.pixels.forEach((channel, at) => {
    painting.pixels[at] = Math.round(channel / 8) * 8;
  });
  return painting;
}

/**
 * The name is skipped, since the id and the size are all that phonePicture gets. Both the table
 * and the sheet paint through here, which keeps them alike.
 */
const paint = ([id, , width, height]: Row) => inFewShades(phonePicture(id, width, height));

function tableRow(row: Row): string {
  // The image becomes the ninth value, behind the eight of the row. That order has to match both
  // the Row type and the destructuring in the generated text below; a new column must be added in
  // all of these places.
  const image = Buffer.from(png(paint(row))).toString("base64");
  return `  ${JSON.stringify([...row, image])},`;
}

function writeTable(): void {
  // The whole text, with all pictures painted, is put together before the file is opened, so an
  // error while painting leaves the previous table as it was.
  writeFileSync(
    FILE,
    `// Written by tools/paintPhoneArt.ts.

export interface KipSprite {
  readonly id: number;
  /** Its group and its place there. */
  readonly name: string;
  readonly width: number;
  readonly height: number;
  /** How much is blank around it. */
  readonly padLeft: number;
  readonly padTop: number;
  readonly padRight: number;
  readonly padBottom: number;
  /** The picture, as a PNG file in base64. */
  readonly png: string;
}

type Row = readonly [
  id: number,
  name: string,
  width: number,
  height: number,
  padLeft: number,
  padTop: number,
  padRight: number,
  padBottom: number,
  png: string,
];

// biome-ignore format: one picture a line
const ROWS: readonly Row[] = [
${ROWS.map(tableRow).join("\n")}
];

/** The pictures of the phone's chrome, by id. */
export const KIP_SPRITES: readonly KipSprite[] = ROWS.map(
  ([id, name, width, height, padLeft, padTop, padRight, padBottom, png]) => ({
    id, name, width, height, padLeft, padTop, padRight, padBottom, png,
  }),
);
`,
  );
  // Runs on the file just written. If the check fails, this throws: the table stays on disk, but
  // no sheet is drawn.
  execFileSync("npx", ["biome", "check", "--write", FILE], { stdio: "inherit" });
}

/**
 * The size is fixed and doesn't follow the list, so more or larger pictures may need a higher
 * sheet.
 */
const SHEET_WIDTH = 560;
const SHEET_HEIGHT = 590;
const GAP = 6;

function drawSheet(file: string): void {
  const sheet = new Painting(SHEET_WIDTH, SHEET_HEIGHT);
  // The distance is the same negative number everywhere, so the shape has no edge and the colour
  // covers the whole box, which is the sheet.
  sheet.fill({ distance: () => -1, box: [0, 0, SHEET_WIDTH, SHEET_HEIGHT] }, rgb(0x5a7a4a));
  let [x, y, rowHeight] = [GAP, GAP, 0];
  for (const row of ROWS) {
    const painting = paint(row);
    // Starts a new line when the picture would cross the right edge. The first line reaches x =
    // 558 after id 904; the next picture is 23 wide and 581 is over 560, so it goes to y = 6 + 60
    // + 6 = 72, below the tallest of that line. The right side is read before any of the three
    // changes, so y still uses the old line's height.
    if (x + painting.width > SHEET_WIDTH) [x, y, rowHeight] = [GAP, y + rowHeight + GAP, 0];
    sheet.draw(painting, x, y);
    x += painting.width + GAP;
    rowHeight = Math.max(rowHeight, painting.height);
  }
  writeFileSync(file, png(sheet));
}

writeTable();
const [sheetFile] = process.argv.slice(2);
// Without an argument only the table is written.
if (sheetFile) drawSheet(sheetFile);
