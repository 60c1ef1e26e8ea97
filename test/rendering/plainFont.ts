// A slow second version of the font: it cuts a text into its characters and tags first, then sets
// single pixels, each clipped and blended on its own.

import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import type { Sprite } from "../../src/rendering/sprites/spriteRecord";
import type { FontIcons } from "../../src/rendering/text/BitmapFont";
import { legacyPictureFiles } from "./pictureFiles";
import { plainBlit } from "./plainSprite";
import type { Random } from "./random";

export interface GlyphShape {
  top: number;
  width: number;
  height: number;
  /** Row by row; other than 0 is ink. */
  mask: readonly number[];
}

/** The font's two files, every second glyph stored column by column. */
export function fontFiles(glyphs: readonly GlyphShape[]): [pixels: Uint8Array, index: Uint8Array] {
  const frames = glyphs.map(({ top, width, height, mask }, glyph) => {
    // In column order the row changes fastest. In a glyph 2 wide and 3 high, byte 4 is row 1 of
    // column 1, so mask[3].
    const byColumn = Array.from(
      mask,
      (_, i) => mask[(i % height) * width + Math.floor(i / height)],
    );
    const layout = glyph % 2;
    return { top, width, height, layout, bytes: layout === 1 ? byColumn : mask };
  });
  const { data, index } = legacyPictureFiles([20, 20], [0xffffff], frames);
  return [data, index];
}

export function randomGlyphs(random: Random, count = 256): GlyphShape[] {
  return Array.from({ length: count }, (_, glyph) => {
    // The space has no picture at all; advance measures another glyph in its place.
    const width = glyph === 32 ? 0 : random.between(2, 8);
    const height = glyph === 32 ? 0 : random.between(4, 12);
    const mask = Array.from({ length: width * height }, () => (random.oneIn(3) ? 1 : 0));
    return { top: random.between(0, 14 - height), width, height, mask };
  });
}

/**
 * For shadow, underline and strike -1 means none; an alpha of 256 means opaque.
 */
export interface Markup {
  colour: number;
  shadow: number;
  alpha: number;
  underline: number;
  strike: number;
}

type Piece =
  | { kind: "character"; unit: number; from: number; to: number }
  | { kind: "tag"; tag: string; from: number; to: number };

/**
 * Splits the text at its tags and keeps where each piece lies, brackets included. A closing
 * bracket that nothing opened is a character. A second opening bracket starts the tag anew, and
 * what followed the first is dropped; after one that is never closed no more pieces are found.
 */
function pieces(text: string): Piece[] {
  const found: Piece[] = [];
  let opened = -1;
  for (let i = 0; i < text.length; i++) {
    if (text[i] === "<") opened = i;
    else if (text[i] === ">" && opened >= 0) {
      found.push({ kind: "tag", tag: text.slice(opened + 1, i), from: opened, to: i + 1 });
      opened = -1;
    } else if (opened < 0) {
      found.push({ kind: "character", unit: text.charCodeAt(i), from: i, to: i + 1 });
    }
  }
  return found;
}

const ENTITY_CHARACTERS: Record<string, string> = {
  lt: "<",
  gt: ">",
  nbsp: "\u00a0",
  times: "\u00d7",
  euro: "\u0080",
};

/** The styling tags that the tests use, and what each does. */
export const STYLES: Record<string, (now: Markup, start: Markup) => Partial<Markup>> = {
  "col=ff9040": () => ({ colour: 0xff9040 }),
  "col=255": () => ({ colour: 0xff0000ff | 0 }),
  "/col": (_, start) => ({ colour: start.colour }),
  "shad=-1": () => ({ shadow: -1 }),
  shad: () => ({ shadow: 0 }),
  "/shad": (_, start) => ({ shadow: start.shadow }),
  "trans=90": () => ({ alpha: 90 }),
  "/trans": () => ({ alpha: 256 }),
  u: () => ({ underline: 0xffffff }),
  "/u": () => ({ underline: -1 }),
  "str=00ff00": () => ({ strike: 0xff00 }),
  "/str": () => ({ strike: -1 }),
  // Underline and strike stay on across a line break.
  br: (_, start) => ({ colour: start.colour, shadow: start.shadow, alpha: 256 }),
  unknown: () => ({}),
};

/**
 * Measures, breaks and draws texts from their pieces. The method reset sets the start style, tags
 * change only the current one, and the closing tags for colour and shadow go back to the start.
 * The current style and the leftover of justifying persist from one drawEffect call to the next.
 */
export class PlainFont {
  readonly glyphs: readonly GlyphShape[];
  readonly icons: Required<FontIcons>;
  readonly ascent: number;
  start: Markup = { colour: 0, shadow: -1, alpha: 256, underline: -1, strike: -1 };
  now: Markup = { ...this.start };
  justifyStep = 0;
  justifyRest = 0;

  constructor(glyphs: readonly GlyphShape[], icons: Required<FontIcons>) {
    this.glyphs = glyphs;
    this.icons = icons;
    this.ascent = Math.max(...glyphs.slice(0, 128).map(({ height }) => height));
  }

  /** Whether a column needs room beside it. */
  private bearing(glyph: number, column: number): number {
    const { width, height, mask } = this.glyphs[glyph];
    // The top seventh of the rows is ignored, and the ink below has to exceed that same number. At
    // height 12 this means at least 2 inked pixels from row 1 on, below height 7 a single one.
    const seventh = Math.floor(height / 7);
    const ink = mask.filter((_, i) => i % width === column && Math.floor(i / width) >= seventh);
    return ink.reduce((sum, byte) => sum + byte, 0) > seventh ? 1 : 0;
  }

  advance(glyph: number): number {
    // The space has no width of its own and borrows that of glyph 105.
    const measured = glyph === 32 ? 105 : glyph;
    const { width } = this.glyphs[measured];
    return width + this.bearing(measured, 0) + this.bearing(measured, width - 1);
  }

  measure(text: string): number {
    return pieces(text).reduce((sum, piece) => {
      // Characters beyond the font's 256 glyphs count as spaces, which is also how drawEffect
      // treats them.
      if (piece.kind === "character") return sum + this.advance(piece.unit > 255 ? 32 : piece.unit);
      if (piece.tag in ENTITY_CHARACTERS) {
        return sum + this.advance(ENTITY_CHARACTERS[piece.tag].charCodeAt(0));
      }
      if (piece.tag.startsWith("aico=")) return sum;
      const icon = this.icon(piece.tag);
      return icon ? sum + icon.width + (piece.tag.startsWith("itm=") ? 1 : 0) : sum;
    }, 0);
  }

  private icon(tag: string): Sprite | null {
    const [name, value] = tag.split("=");
    if (name === "emi") return this.icons.emoji(value);
    if (name === "itm") return this.icons.chatItem(tag);
    if (name === "img") return this.icons.storeSprite(679 + Number(value), 1);
    if (name === "aico") return this.icons.rankIcon(Number(value));
    return null;
  }

  reset(colour: number, shadow: number): void {
    this.start = { colour, shadow, alpha: 256, underline: -1, strike: -1 };
    // A copy, so that tags applied to it leave the start style alone.
    this.now = { ...this.start };
  }

  private plot(raster: Raster2D, x: number, y: number, colour: number, alpha: number): void {
    const [left, top, right, bottom] = raster.getClip();
    if (x < left || x >= right || y < top || y >= bottom) return;
    const at = y * raster.width + x;
    if (alpha === 256) {
      raster.pixels[at] = colour;
      return;
    }
    // Each side's share is a signed number of its own: a bright red borrows one from the top byte.
    const share = (word: number, weight: number) =>
      [16, 8, 0].reduce((sum, shift) => {
        // At alpha 200, red 255 becomes 199, and 199 * 65536 - 2 ** 24 is 0xffc70000 as a 32-bit
        // word. The sum of both shares wraps when it is stored.
        const channel = Math.floor((((word >>> shift) & 255) * weight) / 256);
        return sum + channel * 2 ** shift - (shift === 16 && channel >= 128 ? 2 ** 24 : 0);
      }, 0);
    raster.pixels[at] = share(colour, alpha) + share(raster.pixels[at], 256 - alpha);
  }

  private stamp(raster: Raster2D, glyph: number, x: number, y: number, colour: number): void {
    const { width, mask } = this.glyphs[glyph];
    for (const [i, ink] of mask.entries()) {
      if (ink)
        this.plot(raster, x + (i % width), y + Math.floor(i / width), colour, this.now.alpha);
    }
  }

  /** `displaced` draws the chat effects' line: the entry for each position moves it. */
  drawEffect(
    raster: Raster2D,
    text: string,
    x: number,
    baseline: number,
    displaced?: { dx: readonly number[]; dy: readonly number[] },
  ): void {
    const top = baseline - this.ascent;
    let pen = x;
    let position = 0;
    for (const piece of pieces(text)) {
      let glyph = piece.kind === "character" ? piece.unit : 0;
      // Read before position moves on, so a character and a counted icon each use the entry of
      // their own place; a missing entry counts as 0.
      const dx = displaced?.dx[position] ?? 0;
      const dy = displaced?.dy[position] ?? 0;
      if (piece.kind === "tag") {
        if (piece.tag in STYLES) {
          Object.assign(this.now, STYLES[piece.tag](this.now, this.start));
          continue;
        }
        if (!(piece.tag in ENTITY_CHARACTERS)) {
          const [name, value] = piece.tag.split("=");
          if (displaced && name === "itm") continue;
          // Counted even when the icon turns out to be missing; the other icon tags take no
          // position.
          if (name === "img" || name === "aico") position++;
          const icon = this.icon(piece.tag);
          if (!icon) continue;
          const foot = baseline - icon.height;
          if (name === "emi") this.picture(raster, icon, pen, top, "alpha");
          if (name === "itm") this.picture(raster, icon, pen, foot + 3, "copy");
          if (name === "img" && displaced) this.fading(raster, icon, pen + dx, foot + dy, "copy");
          if (name === "img" && !displaced) {
            // Value 64 sits at the foot, 358 goes down by 6, others from 8 upwards by 3 and the
            // rest by 1.
            const drop = { 64: 0, 358: 6 }[value] ?? (Number(value) >= 8 ? 3 : 1);
            this.fading(raster, icon, pen + (value === "64" ? 1 : 0), foot + drop, "copy");
          }
          if (name === "aico") this.fading(raster, icon, pen + dx, foot + dy, "alpha");
          pen += icon.width + (name === "itm" ? 1 : 0);
          continue;
        }
        glyph = ENTITY_CHARACTERS[piece.tag].charCodeAt(0);
      }
      position++;
      if (glyph === 32 || glyph > 255) {
        glyph = 32;
        if (this.justifyStep > 0) {
          // Steps are in 256ths of a pixel, with the remainder carried on. A step of 384 from rest
          // 0 moves the pen by 1 and leaves 128; the next space then moves it by 2, three pixels
          // over two spaces.
          const widened = this.justifyRest + this.justifyStep;
          pen += Math.floor(widened / 256);
          this.justifyRest = widened % 256;
        }
      } else {
        const left = pen + this.bearing(glyph, 0) + dx;
        const glyphTop = top + this.glyphs[glyph].top + dy;
        const { colour, shadow } = this.now;
        // The shadow goes first, so that the glyph covers it where they overlap.
        if (shadow !== -1) this.stamp(raster, glyph, left + 1, glyphTop + 1, shadow);
        this.stamp(raster, glyph, left, glyphTop, colour);
      }
      // With an ascent of 12 the row is 8 below the top, or 7 when the line isn't displaced.
      const strikeRow = top + Math.floor((7 * this.ascent) / 10) - (displaced ? 0 : 1);
      // Both bars span the full advance, spaces included, but not the pixels added by justifying.
      // They stay opaque and in place whatever the text's alpha and displacement.
      for (let i = 0; i < this.advance(glyph); i++) {
        if (this.now.strike !== -1) this.plot(raster, pen + i, strikeRow, this.now.strike, 256);
        if (this.now.underline !== -1) {
          this.plot(raster, pen + i, baseline, this.now.underline, 256);
        }
      }
      pen += this.advance(glyph);
    }
  }

  /** An icon that takes the text's transparency, when there is one, in place of its own. */
  private fading(raster: Raster2D, icon: Sprite, x: number, y: number, by: "copy" | "alpha"): void {
    if (this.now.alpha === 256) this.picture(raster, icon, x, y, by);
    else {
      const [left, top] = [x + icon.offsetX, y + icon.offsetY];
      raster.pixels.set(plainBlit(raster, icon, left, top, [], () => this.now.alpha));
    }
  }

  private picture(
    raster: Raster2D,
    icon: Sprite,
    x: number,
    y: number,
    by: "copy" | "alpha",
  ): void {
    // Copied icons are placed by their own offsets, blended ones aren't.
    const drawn =
      by === "copy"
        ? plainBlit(raster, icon, x + icon.offsetX, y + icon.offsetY, [-1], null)
        : plainBlit(raster, icon, x, y, [], (pixel) => pixel >>> 24);
    raster.pixels.set(drawn);
  }

  /** The lines of a paragraph: each the longest run of pieces that fits, ended at a space or hyphen. */
  lines(text: string, limit: number): string[] {
    // Differs from measure in places: emi icons take nothing, aico icons their width, and units
    // from 128 to 159 or codes beyond 255 that of glyph 63.
    const width = (piece: Piece): number => {
      if (piece.kind === "character") {
        const code = { "€": 128, "…": 133 }[String.fromCharCode(piece.unit)] ?? piece.unit;
        return this.advance(code > 255 || (piece.unit >= 128 && piece.unit < 160) ? 63 : code);
      }
      if (piece.tag.startsWith("emi=")) return 0;
      if (piece.tag.startsWith("aico=")) return this.icon(piece.tag)?.width ?? 0;
      return this.measure(`<${piece.tag}>`);
    };
    const isBreak = (piece: Piece | undefined) => piece?.kind === "tag" && piece.tag === "br";
    const all = pieces(text);
    const lines: string[] = [];
    let first = 0;
    let start = 0;
    // What a break carries over isn't measured against the limit again until more follows it.
    let carried = 0;
    while (start < text.length) {
      let used = 0;
      let end = first;
      // A piece of no width fits even on a full line, and so does one carried over.
      const fits = (at: number) =>
        at < carried || width(all[at]) === 0 || used + width(all[at]) <= limit;
      while (end < all.length && !isBreak(all[end]) && fits(end)) used += width(all[end++]);
      if (end === all.length) return [...lines, text.slice(start)];
      // Without a space or hyphen the line is cut right before the piece that didn't fit.
      let lineEnd = all[end].from;
      let next = lineEnd;
      if (isBreak(all[end])) {
        // The tag stays at the end of its line, so that drawing the line applies it.
        lineEnd = next = all[end].to;
      } else {
        // Backwards from the piece that didn't fit, so the last break wins. That piece may itself
        // be the space, which is dropped, but a hyphen stays on the line and must have fitted.
        for (let i = end; i >= first; i--) {
          const piece = all[i];
          if (piece.kind === "character" && piece.unit === 32) {
            [lineEnd, next] = [piece.from, piece.to];
            break;
          }
          if (piece.kind === "character" && piece.unit === 45 && i < end) {
            lineEnd = next = piece.to;
            break;
          }
        }
      }
      // Exempts also the piece that didn't fit, which lets the loop get past one that is wider
      // than the limit.
      carried = end + 1;
      lines.push(text.slice(start, lineEnd));
      start = next;
      first = all.findIndex(({ from }) => from >= next);
      // No piece is left, but an unclosed tag may be; its text becomes the last line.
      if (first < 0) return start < text.length ? [...lines, text.slice(start)] : lines;
    }
    // Reached only by an empty text, which has no lines.
    return lines;
  }
}
