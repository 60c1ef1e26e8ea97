// The sprite groups of the newer sprite archives: one file with several frames, palette-indexed or
// ARGB. The last two bytes say which (top bit) and how many.
import { ByteBuf } from "../../io/ByteBuf";
import { readIndexedPicture } from "../pixels/indexedPlanes";
import { placePlane, reverseColumns, reverseRows } from "../pixels/planes";
import { createEv5Sprite, type Ev5SpriteSource } from "./ev5Blit";
import type { Ev5Sprite } from "./ev5Sprite";
import { PaddedSprite } from "./paddedSprite";

const ARGB_FORMAT = 0x8000;
const COUNT_MASK = 0x7fff;
const TRAILER_SIZE = 2;
const ARGB_HEADER_SIZE = 6;
/**
 * `| 0` turns the constant into a signed 32-bit number, the form that bitwise operators and
 * Int32Array elements give. Without it the strict comparison with `OPAQUE_MAGENTA` in `decodeArgb`
 * could never be true.
 */
const OPAQUE = 0xff000000 | 0;
const OPAQUE_MAGENTA = 0xffff00ff | 0;

/**
 * Damaged data is "malformed", the default; container type 1 is "unsupported" and every other
 * nonzero type "unknown".
 */
type MorvikSpriteErrorKind = "malformed" | "unsupported" | "unknown";

class MorvikSpriteError extends Error {
  override readonly name = "MorvikSpriteError";
  readonly kind: MorvikSpriteErrorKind;

  constructor(message: string, kind: MorvikSpriteErrorKind = "malformed") {
    super(message);
    this.kind = kind;
  }
}

/** One frame: an image with transparent margins around it. */
export abstract class MorvikSprite extends PaddedSprite {
  abstract get indexed(): boolean;
  abstract get hasAlpha(): boolean;

  /** The image as ARGB words, which may be the sprite's own; with its margins when `padded`. */
  toArgb(padded = false): Int32Array {
    const image = this.imageArgb();
    const { paddedWidth, paddedHeight } = this;
    if (!padded || (paddedWidth === this.width && paddedHeight === this.height)) return image;
    // A new array is all zeros, so the margins around the placed image are transparent.
    const canvas = new Int32Array(paddedWidth * paddedHeight);
    return placePlane(image, this.width, canvas, paddedWidth, this.padLeft, this.padTop);
  }

  flipHorizontally(): void {
    // The planes are changed in place, and an indexed frame's alphas must turn along with its
    // indexes or they would belong to other pixels. The margins swap as well: 2 left and 5 right
    // become 5 left and 2 right, which mirrors the whole padded rectangle.
    for (const plane of this.planes()) reverseRows(plane, this.width);
    [this.padLeft, this.padRight] = [this.padRight, this.padLeft];
  }

  flipVertically(): void {
    for (const plane of this.planes()) reverseColumns(plane, this.width);
    [this.padTop, this.padBottom] = [this.padBottom, this.padTop];
  }

  protected abstract imageArgb(): Int32Array;
  protected abstract planes(): readonly (Int32Array | Int8Array)[];
}

export class MorvikIndexedSprite extends MorvikSprite {
  readonly paletteIndexes: Int8Array;
  /** Null when every pixel but those of colour 0 is opaque. */
  readonly alphas: Int8Array | null;
  /** Shared by the frames of a group. */
  readonly palette: Int32Array;

  constructor(
    width: number,
    height: number,
    paletteIndexes: Int8Array,
    alphas: Int8Array | null,
    palette: Int32Array,
  ) {
    super(width, height);
    this.paletteIndexes = paletteIndexes;
    this.alphas = alphas;
    this.palette = palette;
  }

  get indexed(): boolean {
    return true;
  }

  get hasAlpha(): boolean {
    return this.alphas !== null;
  }

  colourAt(at: number): number {
    // The indexes are stored as signed bytes: index 200 reads as -56, and the mask brings back
    // 200.
    const index = this.paletteIndexes[at] & 0xff;
    // Reading past the end of a typed array gives undefined, which the bitwise operators would
    // quietly turn into 0, so a bad index has to be caught here.
    if (index >= this.palette.length) {
      throw new MorvikSpriteError(
        `palette index ${index} is outside a palette of ${this.palette.length}`,
      );
    }
    return this.palette[index];
  }

  protected imageArgb(): Int32Array {
    const pixels = new Int32Array(this.width * this.height);
    for (let at = 0; at < pixels.length; at++) {
      const colour = this.colourAt(at);
      // The shift drops the sign of the stored alpha: -1 becomes 0xff in the top byte, -128
      // becomes 0x80. With an alpha plane, colour 0 takes its alpha like any other colour; without
      // one, such a pixel stays 0 and thus transparent. The test is on the colour, not on the
      // index.
      if (this.alphas) pixels[at] = (this.alphas[at] << 24) | colour;
      else if (colour !== 0) pixels[at] = OPAQUE | colour;
    }
    return pixels;
  }

  protected planes(): readonly Int8Array[] {
    return this.alphas ? [this.paletteIndexes, this.alphas] : [this.paletteIndexes];
  }
}

export class MorvikArgbSprite extends MorvikSprite {
  readonly pixels: Int32Array;
  readonly hasAlphaFlag: boolean;

  constructor(width: number, height: number, pixels: Int32Array) {
    super(width, height);
    this.pixels = pixels;
    // Worked out once, as flips move pixels without changing their values. A transparent pixel of
    // 0 counts as alpha too, since its top byte is not 0xff.
    this.hasAlphaFlag = pixels.some((pixel) => pixel >>> 24 !== 0xff);
  }

  get indexed(): boolean {
    return false;
  }

  get hasAlpha(): boolean {
    return this.hasAlphaFlag;
  }

  protected imageArgb(): Int32Array {
    return this.pixels;
  }

  protected planes(): readonly Int32Array[] {
    return [this.pixels];
  }
}

export function decodeMorvikSpriteGroup(data: Uint8Array): MorvikSprite[] {
  if (data.length < TRAILER_SIZE) {
    throw new MorvikSpriteError(`a sprite group of ${data.length} bytes has no trailer`);
  }
  const buf = ByteBuf.wrap(data);
  buf.pos = data.length - TRAILER_SIZE;
  const trailer = buf.readUShort();
  // A trailer of 0x8003 means three ARGB frames, 0x0003 three indexed ones.
  const count = trailer & COUNT_MASK;
  return trailer & ARGB_FORMAT ? decodeArgb(data, count) : decodeIndexed(data, count);
}

function decodeIndexed(data: Uint8Array, count: number): MorvikSprite[] {
  const picture = readIndexedPicture(data, count, (message) => new MorvikSpriteError(message));
  return picture.frames.map(({ width, height, left, top, indexes, alphas }) => {
    // An alpha of -1 is the byte 255, fully opaque. A plane holding nothing else is dropped, so
    // the frame reports no alpha and becomes a keyed sprite, in which colour 0 is transparent. A
    // single other value keeps the whole plane.
    const usedAlphas = alphas?.some((alpha) => alpha !== -1) ? alphas : null;
    const sprite = new MorvikIndexedSprite(width, height, indexes, usedAlphas, picture.palette);
    sprite.padLeft = left;
    sprite.padTop = top;
    // The right and bottom margins are what the shared area leaves over: an area 32 wide with a
    // frame of 20 at left 5 gives 7. Each frame's padded size therefore equals the area.
    sprite.padRight = picture.areaWidth - width - left;
    sprite.padBottom = picture.areaHeight - height - top;
    return sprite;
  });
}

/** Type u8 (0), alpha flag u8, width u16, height u16; per frame the u24 colours, then the alphas. */
function decodeArgb(data: Uint8Array, count: number): MorvikSprite[] {
  const buf = ByteBuf.wrap(data);
  const type = buf.readUByte();
  if (type === 1) {
    throw new MorvikSpriteError("container format 1 type 1 is unimplemented", "unsupported");
  }
  if (type !== 0) {
    throw new MorvikSpriteError(`unknown container format 1 type ${type}`, "unknown");
  }
  const hasAlphas = buf.readUByte() === 1;
  const width = buf.readUShort();
  const height = buf.readUShort();
  const size = width * height;
  // Checked before any frame is allocated, so a damaged size or count fails early. Two frames of
  // 10x5 with alphas need 6 + 2 * 50 * 4 + 2 = 408 bytes; longer data is accepted.
  const needed = ARGB_HEADER_SIZE + count * size * (hasAlphas ? 4 : 3) + TRAILER_SIZE;
  if (data.length < needed) {
    throw new MorvikSpriteError(
      `${data.length} bytes are too few for ${count} frames of ${width}x${height} pixels`,
    );
  }
  // All frames read from the one buffer, whose position carries over, so they must be decoded in
  // file order. The margins stay 0, as every frame fills the full size.
  return Array.from({ length: count }, () => {
    const pixels = new Int32Array(size);
    for (let at = 0; at < size; at++) {
      const pixel = OPAQUE | buf.readUMedium();
      pixels[at] = pixel === OPAQUE_MAGENTA ? 0 : pixel;
    }
    // A frame's alphas come after all of its colours, hence the second pass, which replaces the
    // top byte set in the first.
    if (hasAlphas) {
      for (let at = 0; at < size; at++) {
        pixels[at] = (pixels[at] & 0xffffff) | (buf.readUByte() << 24);
      }
    }
    return new MorvikArgbSprite(width, height, pixels);
  });
}

function morvikSpriteToEv5Source(sprite: MorvikSprite): Ev5SpriteSource {
  const { width, height, hasAlpha, padLeft, padTop, padRight, padBottom } = sprite;
  // An ARGB frame gives its own array here, so the resulting sprite shares its pixels, while an
  // indexed frame gives a new one. Flip an ARGB frame before converting it: a later flip would
  // move the shared pixels but not the margins already copied.
  const pixels = sprite.toArgb();
  return { pixels, width, height, hasAlpha, padLeft, padTop, padRight, padBottom };
}

export function createEv5FromMorvikSprite(sprite: MorvikSprite): Ev5Sprite {
  return createEv5Sprite(morvikSpriteToEv5Source(sprite));
}
