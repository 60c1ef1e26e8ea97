// A bitmap font that draws single lines of text: plain ones, and lines with markup tags for colour,
// shadow, transparency, underline, strike-through, special characters and inline images.
//
// The markup's state belongs to the font and outlives the call: a tag left open by one line is in
// force for the next, unless that one passes a colour. The lines of a paragraph rely on it.

import type { Raster2D } from "../pixels/Raster2D";
import { drawSprite, drawSpriteBlended, drawSpriteWithOpacity } from "../sprites/spriteBlit";
import type { Sprite } from "../sprites/spriteRecord";
import {
  CHAT_ITEM_TAG,
  EMOJI_TAG,
  glyphOf,
  IMAGE_TAG,
  mark,
  nextMark,
  RANK_ICON_TAG,
  readTagColour,
  SPACE,
  TAG,
} from "./fontMarkup";
import { type Glyphs, readGlyphs } from "./glyphs";

/** Where the inline images come from; asked at every drawing and measuring, so they keep caches. */
export interface FontIcons {
  readonly storeSprite?: (id: number, type: number) => Sprite | null;
  readonly emoji?: (name: string) => Sprite | null;
  readonly rankIcon?: (rights: number) => Sprite | null;
  /** Takes the whole tag. */
  readonly chatItem?: (tag: string) => Sprite | null;
}

/** An image of the sprite store, placed from the pen and the baseline. */
interface PlacedImage {
  readonly sprite: Sprite;
  readonly shift: number;
  readonly top: number;
}

/** The colour that stands for none, where a shadow or a line may be missing. */
const NONE = -1;
const OPAQUE = 256;
const STRIKE_COLOUR = 0x800000;
const UNDERLINE_COLOUR = 0xffffff;

/** In place of a shadow's colour. */
export const NO_SHADOW = -1;

const IMAGE_STORE_TYPE = 1;
const IMAGE_TAG_STORE_OFFSET = 679;
const CHAT_ITEM_BASELINE_DROP = 3;

/**
 * How far the line being drawn widens its spaces: pixels in 24.8 fixed point, and the fraction that
 * the last space left over. One for all fonts.
 */
export const justification = { step: 0, accumulator: 0 };

export class BitmapFont implements Glyphs {
  readonly glyphCount: number;
  readonly pixels: readonly Uint8Array[];
  readonly widths: Int32Array;
  readonly heights: Int32Array;
  readonly offsetsX: Int32Array;
  readonly offsetsY: Int32Array;
  readonly advances: Int32Array;
  readonly ascent: number;
  readonly aboveAscent: number;
  readonly belowAscent: number;
  readonly ink: Int32Array;
  readonly inkStarts: Int32Array;

  private readonly icons: FontIcons;
  private textColour = 0;
  private shadowColour = NONE;
  /** `OPAQUE`, or the alpha of glyphs and images. */
  protected transparency = OPAQUE;
  private underlineColour = NONE;
  private strikethroughColour = NONE;
  private defaultColour = 0;
  private defaultTransparency = OPAQUE;
  private defaultShadow = NONE;

  constructor(name: string, pixelFile: Uint8Array, indexFile: Uint8Array, icons: FontIcons = {}) {
    const glyphs = readGlyphs(name, pixelFile, indexFile);
    this.glyphCount = glyphs.glyphCount;
    this.pixels = glyphs.pixels;
    this.widths = glyphs.widths;
    this.heights = glyphs.heights;
    this.offsetsX = glyphs.offsetsX;
    this.offsetsY = glyphs.offsetsY;
    this.advances = glyphs.advances;
    this.ascent = glyphs.ascent;
    this.aboveAscent = glyphs.aboveAscent;
    this.belowAscent = glyphs.belowAscent;
    this.ink = glyphs.ink;
    this.inkStarts = glyphs.inkStarts;
    this.icons = icons;
  }

  /** The width of a marked-up line. Rank icons count nothing here, although drawing makes them room. */
  measure(text: string | null): number {
    if (text === null) return 0;
    let width = 0;
    for (let at = nextMark(text, 0); at > 0; at = nextMark(text, at)) {
      const { glyph } = mark;
      width += glyph === TAG ? this.measuredImageWidth(mark.tag) : this.advances[glyph];
    }
    return width;
  }

  private measuredImageWidth(tag: string): number {
    if (tag.startsWith(EMOJI_TAG)) return this.emojiSprite(tag.slice(EMOJI_TAG.length))?.width ?? 0;
    if (tag.startsWith(CHAT_ITEM_TAG)) return this.chatItemWidth(tag);
    if (tag.startsWith(IMAGE_TAG)) return this.imageTagWidth(tag.slice(IMAGE_TAG.length));
    return 0;
  }

  /** A plain line at baseline y: every character is drawn, those of tags included. */
  draw(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour: number,
    shadowColour = NONE,
  ): void {
    // Some callers place texts by sines: a fraction would miss the raster's elements.
    const top = (y | 0) - this.ascent;
    let pen = x | 0;
    for (let i = 0; i < text.length; i++) {
      const glyph = glyphOf(text.charCodeAt(i));
      if (glyph !== SPACE) {
        const left = pen + this.offsetsX[glyph];
        const glyphTop = top + this.offsetsY[glyph];
        if (shadowColour !== NONE) {
          this.drawGlyph(raster, glyph, left + 1, glyphTop + 1, shadowColour);
        }
        this.drawGlyph(raster, glyph, left, glyphTop, colour);
      }
      pen += this.advances[glyph];
    }
  }

  /** `draw` with y as the line's top. */
  drawTop(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour: number,
    shadowColour = NONE,
  ): void {
    this.draw(raster, text, x, y + this.ascent, colour, shadowColour);
  }

  /** A marked-up line at baseline y. Without a colour it goes on in the state that the last line left. */
  drawEffect(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour?: number,
    shadow = NONE,
  ): void {
    if (colour !== undefined) this.setColourAndShadow(colour, shadow);
    const top = (y | 0) - this.ascent;
    const strikeRow = this.strikeRow(top) - 1;
    let pen = x | 0;
    for (let at = nextMark(text, 0); at > 0; at = nextMark(text, at)) {
      const { glyph } = mark;
      pen +=
        glyph === TAG
          ? this.applyTag(raster, mark.tag, pen, y)
          : this.drawCharacter(raster, glyph, pen, top, 0, 0, strikeRow);
    }
  }

  protected strikeRow(top: number): number {
    return top + Math.trunc(0.7 * this.ascent);
  }

  /**
   * Draws a character in the state of the markup and answers how far the pen moves. The displacement
   * moves the glyph alone, not the lines through and under it.
   */
  protected drawCharacter(
    raster: Raster2D,
    glyph: number,
    pen: number,
    top: number,
    dx: number,
    dy: number,
    strikeRow: number,
  ): number {
    let left = pen;
    if (glyph !== SPACE) {
      this.drawMarkedGlyph(
        raster,
        glyph,
        left + this.offsetsX[glyph] + dx,
        top + this.offsetsY[glyph] + dy,
      );
    } else if (justification.step > 0) {
      const widening = justification.accumulator + justification.step;
      left += widening >> 8;
      justification.accumulator = widening & 0xff;
    }
    const advance = this.advances[glyph];
    if (this.strikethroughColour !== NONE) {
      raster.horizontalLine(left, strikeRow, advance, this.strikethroughColour);
    }
    if (this.underlineColour !== NONE) {
      raster.horizontalLine(left, top + this.ascent, advance, this.underlineColour);
    }
    return left + advance - pen;
  }

  private drawMarkedGlyph(raster: Raster2D, glyph: number, x: number, y: number): void {
    const { textColour, shadowColour, transparency } = this;
    if (transparency === OPAQUE) {
      if (shadowColour !== NONE) this.drawGlyph(raster, glyph, x + 1, y + 1, shadowColour);
      this.drawGlyph(raster, glyph, x, y, textColour);
    } else {
      if (shadowColour !== NONE) {
        this.drawGlyphBlended(raster, glyph, x + 1, y + 1, shadowColour, transparency);
      }
      this.drawGlyphBlended(raster, glyph, x, y, textColour, transparency);
    }
  }

  /** Draws an image tag or applies a styling one; answers how far the pen moves. */
  private applyTag(raster: Raster2D, tag: string, pen: number, y: number): number {
    if (tag.startsWith(EMOJI_TAG)) return this.drawEmoji(raster, tag, pen, y - this.ascent);
    if (tag.startsWith(CHAT_ITEM_TAG)) {
      const icon = this.chatItemSprite(tag);
      if (!icon) return 0;
      drawSprite(raster, icon, pen, y - icon.height + CHAT_ITEM_BASELINE_DROP);
      return icon.width + 1;
    }
    if (tag.startsWith(IMAGE_TAG)) {
      const image = this.imageTag(tag.slice(IMAGE_TAG.length));
      return image
        ? this.drawStoreImage(raster, image.sprite, pen + image.shift, y + image.top)
        : 0;
    }
    if (tag.startsWith(RANK_ICON_TAG)) {
      const icon = this.rankIconSprite(tag.slice(RANK_ICON_TAG.length));
      return icon ? this.drawRankIcon(raster, icon, pen, y - icon.height) : 0;
    }
    this.parseEffects(tag);
    return 0;
  }

  protected drawEmoji(raster: Raster2D, tag: string, pen: number, top: number): number {
    const emoji = this.emojiSprite(tag.slice(EMOJI_TAG.length));
    if (!emoji) return 0;
    drawSpriteBlended(raster, emoji, pen, top);
    return emoji.width;
  }

  protected drawStoreImage(raster: Raster2D, image: Sprite, x: number, y: number): number {
    if (this.transparency === OPAQUE) drawSprite(raster, image, x, y);
    else drawSpriteWithOpacity(raster, image, x, y, this.transparency);
    return image.width;
  }

  protected drawRankIcon(raster: Raster2D, icon: Sprite, x: number, y: number): number {
    if (this.transparency === OPAQUE) drawSpriteBlended(raster, icon, x, y);
    else drawSpriteWithOpacity(raster, icon, x, y, this.transparency);
    return icon.width;
  }

  /** Starts the markup afresh. `alpha` is 256 for a text that hides what is behind it. */
  setColourAndShadow(colour: number, shadow: number, alpha = OPAQUE): void {
    this.defaultColour = colour | 0;
    this.defaultShadow = shadow | 0;
    this.defaultTransparency = alpha;
    this.underlineColour = NONE;
    this.strikethroughColour = NONE;
    this.restoreDefaults();
  }

  private restoreDefaults(): void {
    this.textColour = this.defaultColour;
    this.shadowColour = this.defaultShadow;
    this.transparency = this.defaultTransparency;
  }

  /** Applies a styling tag. Anything else, a bad colour included, changes nothing. */
  parseEffects(tag: string): void {
    const equals = tag.indexOf("=");
    if (equals < 0) {
      this.applyStyle(tag);
      return;
    }
    const style = tag.slice(0, equals);
    const value = tag.slice(equals + 1);
    const number = style === "trans" ? Number.parseInt(value, 10) : readTagColour(value);
    if (!Number.isNaN(number)) this.applyValue(style, number | 0);
  }

  private applyStyle(style: string): void {
    if (style === "/col") this.textColour = this.defaultColour;
    else if (style === "/trans") this.transparency = this.defaultTransparency;
    else if (style === "str") this.strikethroughColour = STRIKE_COLOUR;
    else if (style === "/str") this.strikethroughColour = NONE;
    else if (style === "u") this.underlineColour = UNDERLINE_COLOUR;
    else if (style === "/u") this.underlineColour = NONE;
    else if (style === "shad") this.shadowColour = 0;
    else if (style === "/shad") this.shadowColour = this.defaultShadow;
    else if (style === "br") this.restoreDefaults();
  }

  private applyValue(style: string, value: number): void {
    if (style === "col") this.textColour = value;
    else if (style === "trans") this.transparency = value;
    else if (style === "str") this.strikethroughColour = value;
    else if (style === "u") this.underlineColour = value;
    else if (style === "shad") this.shadowColour = value;
  }

  /**
   * One glyph with its mask's top-left corner at (x, y), in a colour or in what `blend` makes of each pixel
   * beneath it.
   */
  drawGlyph(
    raster: Raster2D,
    glyph: number,
    x: number,
    y: number,
    colour: number,
    blend?: (pixel: number) => number,
  ): void {
    if (glyph >= this.glyphCount) return;
    const { ink } = this;
    const { pixels, width: stride } = raster;
    const end = this.inkStarts[glyph + 1];
    let i = this.inkStarts[glyph];
    if (!blend && this.isInside(raster, glyph, x, y)) {
      const origin = y * stride + x;
      for (; i < end; i++) {
        pixels[origin + Math.imul(ink[i] >> 16, stride) + (ink[i] & 0xffff)] = colour;
      }
      return;
    }
    for (; i < end; i++) {
      const column = x + (ink[i] & 0xffff);
      const row = y + (ink[i] >> 16);
      if (isClipped(raster, column, row)) continue;
      const at = row * stride + column;
      pixels[at] = blend ? blend(pixels[at]) : colour;
    }
  }

  /** A glyph mixed into the raster at an alpha of 0 to 256. */
  drawGlyphBlended(
    raster: Raster2D,
    glyph: number,
    x: number,
    y: number,
    colour: number,
    alpha: number,
  ): void {
    if (glyph >= this.glyphCount) return;
    const { ink } = this;
    const { pixels, width: stride } = raster;
    const share = scaleColour(colour, alpha);
    const rest = 256 - alpha;
    const isInside = this.isInside(raster, glyph, x, y);
    const end = this.inkStarts[glyph + 1];
    for (let i = this.inkStarts[glyph]; i < end; i++) {
      const column = x + (ink[i] & 0xffff);
      const row = y + (ink[i] >> 16);
      if (isInside || !isClipped(raster, column, row)) {
        const at = row * stride + column;
        pixels[at] = share + scaleColour(pixels[at], rest);
      }
    }
  }

  private isInside(raster: Raster2D, glyph: number, x: number, y: number): boolean {
    return (
      x >= raster.clipLeft &&
      y >= raster.clipTop &&
      x + this.widths[glyph] <= raster.clipRight &&
      y + this.heights[glyph] <= raster.clipBottom
    );
  }

  /** The store image for the text after "img=": chat crowns and the like, each resting on the line. */
  imageTag(argument: string): PlacedImage | null {
    const number = Number(argument);
    if (!Number.isInteger(number)) return null;
    const sprite = this.icons.storeSprite?.(IMAGE_TAG_STORE_OFFSET + number, IMAGE_STORE_TYPE);
    if (!sprite) return null;
    return { sprite, shift: number === 64 ? 1 : 0, top: imageDrop(number) - sprite.height };
  }

  imageTagWidth(argument: string): number {
    return this.imageTag(argument)?.sprite.width ?? 0;
  }

  emojiSprite(name: string): Sprite | null {
    return this.icons.emoji?.(name) ?? null;
  }

  chatItemSprite(tag: string): Sprite | null {
    return this.icons.chatItem?.(tag) ?? null;
  }

  chatItemWidth(tag: string): number {
    const icon = this.chatItemSprite(tag);
    return icon ? icon.width + 1 : 0;
  }

  rankIconSprite(argument: string): Sprite | null {
    const rights = Number(argument);
    return Number.isInteger(rights) ? (this.icons.rankIcon?.(rights) ?? null) : null;
  }
}

function isClipped(raster: Raster2D, x: number, y: number): boolean {
  return (
    x < raster.clipLeft || x >= raster.clipRight || y < raster.clipTop || y >= raster.clipBottom
  );
}

/** How far below the baseline an "img=" picture reaches. */
function imageDrop(number: number): number {
  if (number === 64) return 0;
  if (number === 358) return 6;
  return number >= 8 ? 3 : 1;
}

/** Red, green and blue times weight / 256. */
function scaleColour(colour: number, weight: number): number {
  const redBlue = Math.imul(colour & 0xff00ff, weight) & 0xff00ff00;
  return (redBlue + (Math.imul(colour & 0xff00, weight) & 0xff0000)) >> 8;
}
