// The client's font: single lines, and with them placed lines, chat effects and wrapped paragraphs.
import { encodeCp1252 } from "../../io/cp1252";
import type { Raster2D } from "../pixels/Raster2D";
import { BitmapFont, justification, NO_SHADOW } from "./BitmapFont";
import {
  CHAT_ITEM_TAG,
  EMOJI_TAG,
  glyphOf,
  IMAGE_TAG,
  mark,
  nextMark,
  RANK_ICON_TAG,
  SPACE,
  TAG,
} from "./fontMarkup";

/** Where a paragraph's lines stand across its box. */
export const AlignH = { Left: 0, Centre: 1, Right: 2, Justify: 3 } as const;
/** Where they stand down its box; `Spread` shares the free height out between them. */
export const AlignV = { Top: 0, Middle: 1, Bottom: 2, Spread: 3 } as const;

/** A paragraph that needs more lines isn't drawn. */
const PARAGRAPH_LINE_LIMIT = 100;

const ELLIPSIS = "...";
const HYPHEN = 45;
const NOWHERE = -1;
/** The `maxLines` of a paragraph that shows what its box holds. */
const AS_FITS = -1;

/** How far each drawn character of a line is moved; a missing entry is 0. */
type Displacements = readonly number[] | null;

export class ParagraphGlyphError extends Error {
  override readonly name = "ParagraphGlyphError";
}

export class Font extends BitmapFont {
  /** A marked-up line centred on x. */
  drawEffectCentered(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour?: number,
    shadow = NO_SHADOW,
  ): void {
    if (colour !== undefined) this.setColourAndShadow(colour, shadow);
    this.drawEffect(raster, text, x - Math.trunc(this.measure(text) / 2), y);
  }

  /** A marked-up line that ends at x. */
  drawEffectRight(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour?: number,
    shadow = NO_SHADOW,
  ): void {
    if (colour !== undefined) this.setColourAndShadow(colour, shadow);
    this.drawEffect(raster, text, x - this.measure(text), y);
  }

  /** Chat effect: a ripple up and down. `speed` counts game ticks. */
  wave1(
    raster: Raster2D,
    text: string | null,
    x: number,
    y: number,
    colour: number,
    shadow: number,
    speed: number,
  ): void {
    if (text === null) return;
    this.setColourAndShadow(colour, shadow);
    const offsetsY = ripple(text, 5, (i) => i / 2 + speed / 5);
    this.drawDisplaced(raster, text, x, y, null, offsetsY);
  }

  /** Chat effect: a ripple in both directions. */
  wave2(
    raster: Raster2D,
    text: string | null,
    x: number,
    y: number,
    colour: number,
    shadow: number,
    speed: number,
  ): void {
    if (text === null) return;
    this.setColourAndShadow(colour, shadow);
    const offsetsX = ripple(text, 5, (i) => i / 5 + speed / 5);
    const offsetsY = ripple(text, 5, (i) => i / 3 + speed / 5);
    this.drawDisplaced(raster, text, x, y, offsetsX, offsetsY);
  }

  /** Chat effect: a quick ripple that dies away with the text's age in ticks, `modifier`. */
  shake(
    raster: Raster2D,
    text: string | null,
    x: number,
    y: number,
    colour: number,
    shadow: number,
    speed: number,
    modifier: number,
  ): void {
    if (text === null) return;
    this.setColourAndShadow(colour, shadow);
    const offsetsY = ripple(text, Math.max(7 - modifier / 8, 0), (i) => i / 1.5 + speed);
    this.drawDisplaced(raster, text, x, y, null, offsetsY);
  }

  private drawDisplaced(
    raster: Raster2D,
    text: string,
    centre: number,
    y: number,
    offsetsX: Displacements,
    offsetsY: Displacements,
  ): void {
    const x = centre - Math.trunc(this.measure(text) / 2);
    this.drawEffectOffset(raster, text, x, y, offsetsX, offsetsY);
  }

  /**
   * A marked-up line whose characters and icons are displaced one by one; emoji stay in place and
   * take no entry of the lists. Chat item icons aren't drawn.
   */
  drawEffectOffset(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    offsetsX: Displacements,
    offsetsY: Displacements,
  ): void {
    const top = (y | 0) - this.ascent;
    const strikeRow = this.strikeRow(top);
    let pen = x | 0;
    let position = 0;
    for (let at = nextMark(text, 0); at > 0; at = nextMark(text, at)) {
      const { glyph, tag } = mark;
      const dx = offsetsX?.[position] ?? 0;
      const dy = offsetsY?.[position] ?? 0;
      if (glyph !== TAG) {
        pen += this.drawCharacter(raster, glyph, pen, top, dx, dy, strikeRow);
        position++;
      } else if (tag.startsWith(IMAGE_TAG) || tag.startsWith(RANK_ICON_TAG)) {
        pen += this.drawDisplacedIcon(raster, tag, pen, y, dx, dy);
        position++;
      } else if (tag.startsWith(EMOJI_TAG)) {
        pen += this.drawEmoji(raster, tag, pen, top);
      } else {
        this.parseEffects(tag);
      }
    }
  }

  /** The icon stands on the baseline, whatever place its number has in a line that lies still. */
  private drawDisplacedIcon(
    raster: Raster2D,
    tag: string,
    pen: number,
    y: number,
    dx: number,
    dy: number,
  ): number {
    if (tag.startsWith(IMAGE_TAG)) {
      const image = this.imageTag(tag.slice(IMAGE_TAG.length))?.sprite;
      return image ? this.drawStoreImage(raster, image, pen + dx, y - image.height + dy) : 0;
    }
    const icon = this.rankIconSprite(tag.slice(RANK_ICON_TAG.length));
    return icon ? this.drawRankIcon(raster, icon, pen + dx, y - icon.height + dy) : 0;
  }

  /**
   * Breaks a marked-up text into lines, written to `into`, and answers their number: 0 when a break
   * fills the list. Line i may be as wide as entry i of the widths, the last serving all further
   * lines; without widths only "<br>" ends a line.
   */
  prepareParagraph(
    text: string | null,
    lineWidths: readonly number[] | null,
    into: string[],
  ): number {
    if (text === null || into.length === 0) return 0;
    let count = 0;
    let lineStart = 0;
    let lineWidth = 0;
    // The last space or hyphen of the line: where the line may end, and its width up to there.
    let breakAt = NOWHERE;
    let breakEnd = NOWHERE;
    let breakWidth = 0;
    for (let start = 0, at = nextMark(text, 0); at > 0; start = at, at = nextMark(text, at)) {
      const code = paragraphCode(text, start);
      if (code === TAG && mark.tag === "br") {
        into[count++] = text.slice(lineStart, at);
        if (count === into.length) return 0;
        lineStart = at;
        lineWidth = 0;
        breakAt = NOWHERE;
        continue;
      }
      const width = code === TAG ? this.iconWidth(mark.tag) : this.paragraphCharWidth(code);
      if (width <= 0) continue;
      lineWidth += width;
      if (lineWidths === null) continue;
      if (code === SPACE) {
        breakAt = start;
        breakEnd = start;
        breakWidth = lineWidth;
      }
      if (lineWidth > lineWidths[Math.min(count, lineWidths.length - 1)]) {
        if (breakAt === NOWHERE) {
          into[count++] = text.slice(lineStart, start);
          lineStart = start;
          lineWidth = width;
        } else {
          into[count++] = text.slice(lineStart, breakEnd);
          lineStart = breakAt + 1;
          lineWidth -= breakWidth;
          breakAt = NOWHERE;
        }
        if (count === into.length) return 0;
      }
      // After the overflow test: a hyphen that overflows moves on with its word.
      if (code === HYPHEN) {
        breakAt = start;
        breakEnd = at;
        breakWidth = lineWidth;
      }
    }
    if (lineStart < text.length) into[count++] = text.slice(lineStart);
    return count;
  }

  /** The advance of the glyph with that Windows-1252 code. */
  paragraphCharWidth(code: number): number {
    if (code < 0 || code >= this.glyphCount) {
      throw new ParagraphGlyphError(`a paragraph needs glyph ${code}, the font has none`);
    }
    return this.advances[code];
  }

  /** The width of an icon tag; emoji count nothing when text is wrapped or shortened. */
  private iconWidth(tag: string): number {
    if (tag.startsWith(CHAT_ITEM_TAG)) return this.chatItemWidth(tag);
    if (tag.startsWith(IMAGE_TAG)) return this.imageTagWidth(tag.slice(IMAGE_TAG.length));
    if (tag.startsWith(RANK_ICON_TAG)) {
      return this.rankIconSprite(tag.slice(RANK_ICON_TAG.length))?.width ?? 0;
    }
    return 0;
  }

  /** The text, or as much of its start as fits the width with an ellipsis after it. */
  truncateToWidth(text: string, width: number): string {
    if (this.measure(text) <= width) return text;
    const budget = width - this.measure(ELLIPSIS);
    let used = 0;
    let kept = 0;
    for (let start = 0, at = nextMark(text, 0); at > 0; start = at, at = nextMark(text, at)) {
      const { tag } = mark;
      const code = paragraphCode(text, start);
      if (code === TAG && !isIconTag(tag)) continue;
      used += code === TAG ? this.iconWidth(tag) : this.advances[code] & 0xff;
      if (used > budget) return text.slice(0, kept) + ELLIPSIS;
      kept = at;
    }
    return text;
  }

  /** As much of a plain text's end as fits the width. */
  endThatFits(text: string, width: number): string {
    let start = text.length;
    for (let used = 0; start > 0; start--) {
      used += this.advances[glyphOf(text.charCodeAt(start - 1))];
      if (used > width) break;
    }
    return text.slice(start);
  }

  /** Widens the spaces of the next line drawn so that it fills the width; nothing without spaces. */
  setJustification(text: string, width: number): void {
    let spaces = 0;
    for (let start = 0, at = nextMark(text, 0); at > 0; start = at, at = nextMark(text, at)) {
      if (paragraphCode(text, start) === SPACE) spaces++;
    }
    if (spaces > 0) {
      justification.step = Math.trunc(((width - this.measure(text)) << 8) / spaces);
    }
  }

  /**
   * Wraps a text into the box. A line height of 0 is the font's own; `maxLines` is -1 for what the
   * box holds and otherwise unlimited below 1. The last line shown is shortened to the box.
   */
  drawParagraph(
    raster: Raster2D,
    text: string | null,
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    shadow: number,
    alignH: number,
    alignV: number,
    lineHeight: number,
    maxLines: number,
    alpha?: number,
  ): void {
    if (text === null) return;
    this.setColourAndShadow(colour, shadow, alpha);
    const pitch = lineHeight === 0 ? this.ascent : lineHeight;
    const holdsOneLine = height < this.aboveAscent + this.belowAscent + pitch && height < 2 * pitch;
    const lines = paragraphLines;
    let count = this.prepareParagraph(text, holdsOneLine ? null : [width], lines);

    const limit = maxLines === AS_FITS ? Math.max(Math.trunc(height / pitch), 1) : maxLines;
    if (limit > 0 && count >= limit) {
      lines[limit - 1] = this.truncateToWidth(lines[limit - 1], width);
      count = limit;
    }

    const free = height - this.aboveAscent - this.belowAscent - (count - 1) * pitch;
    let baseline = y + this.aboveAscent;
    let step = pitch;
    if (alignV === AlignV.Middle || (alignV === AlignV.Spread && count === 1)) {
      baseline += Math.trunc(free / 2);
    } else if (alignV === AlignV.Bottom) {
      baseline += free;
    } else if (alignV !== AlignV.Top) {
      const gap = Math.max(Math.trunc(free / (count + 1)), 0);
      baseline += gap;
      step += gap;
    }
    for (let i = 0; i < count; i++, baseline += step) {
      this.drawAligned(raster, lines[i], x, baseline, width, alignH, i === count - 1);
    }
  }

  private drawAligned(
    raster: Raster2D,
    line: string,
    x: number,
    baseline: number,
    width: number,
    alignH: number,
    isLast: boolean,
  ): void {
    if (alignH === AlignH.Centre) {
      this.drawEffect(raster, line, x + Math.trunc((width - this.measure(line)) / 2), baseline);
    } else if (alignH === AlignH.Right) {
      this.drawEffect(raster, line, x + width - this.measure(line), baseline);
    } else if (alignH === AlignH.Left || isLast) {
      this.drawEffect(raster, line, x, baseline);
    } else {
      this.setJustification(line, width);
      this.drawEffect(raster, line, x, baseline);
      justification.step = 0;
    }
  }
}

/** The line list of `drawParagraph`, which runs for every text of an interface in each frame. */
const paragraphLines = new Array<string>(PARAGRAPH_LINE_LIMIT).fill("");

/** Displacements of a line's characters: a sine of its phase at each, cut to whole pixels. */
function ripple(text: string, amplitude: number, phase: (position: number) => number): number[] {
  return Array.from(
    { length: text.length },
    (_, position) => Math.trunc(amplitude * Math.sin(phase(position))) | 0,
  );
}

function isIconTag(tag: string): boolean {
  return (
    tag.startsWith(CHAT_ITEM_TAG) || tag.startsWith(IMAGE_TAG) || tag.startsWith(RANK_ICON_TAG)
  );
}

/** The Windows-1252 code of the mark just read at `start`, or `TAG`. */
function paragraphCode(text: string, start: number): number {
  const unit = text.charCodeAt(start);
  return unit < 128 ? mark.glyph : encodeCp1252(text.charAt(start))[0];
}
