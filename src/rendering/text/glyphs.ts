// Reads a bitmap font's two files, laid out like the legacy archives' pictures: one frame a glyph.
import { ByteBuf } from "../../io/ByteBuf";
import { readPlane } from "../pixels/indexedPlanes";

const SMALL_FONTS: readonly string[] = ["hit_full", "critical_full"];
const SMALL_GLYPH_COUNT = 58;
const FULL_GLYPH_COUNT = 256;

const LAYOUT_COLUMN_MAJOR = 1;
const GLYPH_ENTRY_SIZE = 7;
const SPACE = 32;
const LETTER_I = 105;
/** The glyphs below this one give the font its height. */
const ASCENT_GLYPHS = 128;

/**
 * The metrics have an entry for every character code: 0 for those that the font lacks, so that an
 * odd character in a text neither draws nor moves the pen.
 */
export interface Glyphs {
  readonly glyphCount: number;
  /** A mask per glyph, row by row: a byte other than 0 is ink. */
  readonly pixels: readonly Uint8Array[];
  readonly widths: Int32Array;
  readonly heights: Int32Array;
  /** Where the mask starts, right of the pen and below the line's top. */
  readonly offsetsX: Int32Array;
  readonly offsetsY: Int32Array;
  readonly advances: Int32Array;
  /** The height of the tallest plain character: the line's top lies this far above its baseline. */
  readonly ascent: number;
  /** How far the ink of any glyph reaches above the ascent, and below the baseline. */
  readonly aboveAscent: number;
  readonly belowAscent: number;
  /**
   * What drawing goes by, as a text has three times as many mask bytes as ink: the place of each inked
   * byte in its mask, row << 16 | column, glyph after glyph.
   */
  readonly ink: Int32Array;
  /** The index in `ink` of each glyph's first entry, and of the end. */
  readonly inkStarts: Int32Array;
}

/** The two files' bytes; the name tells how many glyphs there are. */
export function readGlyphs(name: string, pixelFile: Uint8Array, indexFile: Uint8Array): Glyphs {
  const glyphCount = SMALL_FONTS.includes(name) ? SMALL_GLYPH_COUNT : FULL_GLYPH_COUNT;
  const metric = () => new Int32Array(FULL_GLYPH_COUNT);
  const widths = metric();
  const heights = metric();
  const offsetsX = metric();
  const offsetsY = metric();
  const advances = metric();
  const pixels: Uint8Array[] = [];
  const ink: number[] = [];
  const inkStarts = new Int32Array(glyphCount + 1);
  let ascent = 0;
  let highest = Number.POSITIVE_INFINITY;
  let lowest = 0;

  const masks = ByteBuf.wrap(pixelFile);
  const entries = ByteBuf.wrap(indexFile);
  entries.pos = masks.readUShort() + 4;
  const paletteSize = entries.readUByte();
  if (paletteSize > 0) entries.pos += 3 * (paletteSize - 1);
  if (entries.pos + glyphCount * GLYPH_ENTRY_SIZE > indexFile.length) {
    throw new Error(`font ${name}: the index file of ${indexFile.length} bytes ends too early`);
  }
  for (let glyph = 0; glyph < glyphCount; glyph++) {
    entries.pos += 1;
    const top = entries.readUByte();
    const width = entries.readShort();
    const height = entries.readShort();
    const layout = entries.readUByte();
    const isStored = layout <= LAYOUT_COLUMN_MAJOR;
    const available = pixelFile.length - (isStored ? masks.pos : 0);
    if (width < 0 || height < 0 || width * height > available) {
      throw new Error(
        `font ${name}: glyph ${glyph} of ${width}x${height} pixels isn't in the file`,
      );
    }
    const mask = new Uint8Array(width * height);
    if (isStored) readPlane(masks, mask, width, height, layout);
    pixels.push(mask);
    for (const [at, byte] of mask.entries()) {
      if (byte !== 0) ink.push((Math.floor(at / width) << 16) | (at % width));
    }
    inkStarts[glyph + 1] = ink.length;

    const hasLeftBearing = isInked(mask, width, height, 0);
    const hasRightBearing = isInked(mask, width, height, width - 1);
    widths[glyph] = width;
    heights[glyph] = height;
    offsetsX[glyph] = hasLeftBearing ? 1 : 0;
    offsetsY[glyph] = top;
    advances[glyph] = width + (hasLeftBearing ? 1 : 0) + (hasRightBearing ? 1 : 0);
    if (glyph < ASCENT_GLYPHS) ascent = Math.max(ascent, height);
    if (height > 0) highest = Math.min(highest, top);
    lowest = Math.max(lowest, top + height);
  }
  if (glyphCount > LETTER_I) advances[SPACE] = advances[LETTER_I];
  return {
    glyphCount,
    pixels,
    widths,
    heights,
    offsetsX,
    offsetsY,
    advances,
    ascent,
    aboveAscent: highest === Number.POSITIVE_INFINITY ? 0 : ascent - highest,
    belowAscent: lowest - ascent,
    ink: Int32Array.from(ink),
    inkStarts,
  };
}

/** Whether a column holds ink enough, below its top seventh, to need room beside it. */
function isInked(mask: Uint8Array, width: number, height: number, column: number): boolean {
  const skipped = Math.trunc(height / 7);
  let ink = 0;
  for (let row = skipped; row < height; row++) ink += (mask[row * width + column] << 24) >> 24;
  return ink > skipped;
}
