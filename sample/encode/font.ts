// Turns a face into the picture that the client reads a font from: one frame for every character
// code. The client finds a glyph's side bearings by looking at its outer columns: a column with
// much ink gets a pixel of air, one with little ink gets none.
import type { Face, Glyph } from "../content/fonts/face";
import { cp1252 } from "./ByteWriter";
import type { Frame, Picture } from "./pictures";

const INK = 1;
const NO_BREAK_SPACE = 160;

export const ALL_GLYPHS = 256;
/** Enough for the digits; the fonts of hit marks have no more. */
export const UP_TO_DIGITS = 58;

export function encodeFont(face: Face, count: number): Picture {
  const trimmed = new Map([...face.glyphs].map(([name, glyph]) => [cp1252(name), trim(glyph)]));
  // The client measures a line from its top, which lies as far up as the tallest glyph is high.
  const ascent = Math.max(
    ...[...trimmed].map(([code, { rows }]) => (code < 128 ? rows.length : 0)),
  );
  const frames: Frame[] = Array.from({ length: count }, (_, code) => {
    const glyph = trimmed.get(code);
    if (!glyph) return blank(code === NO_BREAK_SPACE ? spaceWidth(face) : 0);
    const rows = withAir(glyph.rows);
    return {
      left: 0,
      top: glyph.top + ascent - face.above,
      width: rows[0].length,
      height: rows.length,
      pixels: rows.flatMap((row) => Array.from(row, (dot) => (dot === "#" ? INK : 0))),
    };
  });
  return { width: 0, height: 0, colours: [0xfefefe], frames };
}

const blank = (width: number): Frame => ({
  left: 0,
  top: 0,
  width,
  height: 0,
  pixels: [],
});

/** A space is as wide as an "i" with the air around it. */
const spaceWidth = (face: Face) => (face.glyphs.get("i")?.width ?? 1) + 2;

/** How wide the client sets a line. */
export const lineWidth = (face: Face, words: string): number =>
  Array.from(words, (character) => {
    const glyph = face.glyphs.get(character);
    if (!glyph) return spaceWidth(face);
    const rows = withAir(trim(glyph).rows);
    return rows[0].length + (isFull(rows, 0) ? 1 : 0) + (isFull(rows, rows[0].length - 1) ? 1 : 0);
  }).reduce((sum, width) => sum + width, 0);

function trim({ rows }: Glyph): { top: number; rows: readonly string[] } {
  const inked = rows.map((row) => row.includes("#"));
  const top = inked.indexOf(true);
  return { top, rows: rows.slice(top, inked.lastIndexOf(true) + 1) };
}

/** Adds an empty column where the client would set the next glyph right against this one. */
function withAir(rows: readonly string[]): readonly string[] {
  return isFull(rows, rows[0].length - 1) ? rows : rows.map((row) => `${row}.`);
}

function isFull(rows: readonly string[], column: number): boolean {
  const skipped = Math.floor(rows.length / 7);
  return rows.slice(skipped).filter((row) => row[column] === "#").length > skipped;
}
