// The palette-indexed pictures of the legacy named-file archives. A picture's data file starts with
// the place of its header in the index file that all pictures of the archive share; the indexes of
// its frames follow, one frame after another.
import { ByteBuf } from "../../io/ByteBuf";
import { readPlane } from "../pixels/indexedPlanes";
import { placePlane } from "../pixels/planes";
import type { Sprite } from "./spriteRecord";

const LAYOUT_ROW_MAJOR = 0;
const LAYOUT_COLUMN_MAJOR = 1;
const MAX_COLOURS = 256;
/** Any legacy picture is far smaller: this keeps damaged sizes from taking all memory. */
const MAX_CANVAS_PIXELS = 2 ** 24;

export interface PaletteSprite {
  palette: Int32Array;
  /** One palette index a pixel; 0 is transparent. */
  pixels: Uint8Array;
  width: number;
  height: number;
  /** The size of the canvas, in which the paddings place the image. */
  maxWidth: number;
  maxHeight: number;
  leftPadding: number;
  topPadding: number;
}

export class PaletteSpriteError extends Error {
  override readonly name = "PaletteSpriteError";
}

export function decodePaletteSprite(
  dataFile: Uint8Array,
  indexFile: Uint8Array,
  frame: number,
): PaletteSprite {
  const data = ByteBuf.wrap(dataFile);
  const header = ByteBuf.wrap(indexFile);
  header.pos = data.readUShort();
  requireBytes(data, 0, "data");

  requireBytes(header, 5, "index");
  const maxWidth = header.readUShort();
  const maxHeight = header.readUShort();
  const paletteSize = header.readUByte();
  requireBytes(header, 3 * (paletteSize - 1), "index");
  const palette = new Int32Array(paletteSize);
  for (let i = 1; i < paletteSize; i++) palette[i] = header.readUMedium();

  requireBytes(header, 7 * (frame + 1), "index");
  for (let earlier = 0; earlier < frame; earlier++) {
    header.pos += 2;
    data.pos += header.readUShort() * header.readUShort();
    header.pos += 1;
  }
  const leftPadding = header.readUByte();
  const topPadding = header.readUByte();
  const width = header.readUShort();
  const height = header.readUShort();
  const layout = header.readUByte();
  requireBytes(data, width * height, "data");
  const pixels = new Uint8Array(width * height);
  if (layout === LAYOUT_ROW_MAJOR || layout === LAYOUT_COLUMN_MAJOR) {
    readPlane(data, pixels, width, height, layout);
  }
  return { palette, pixels, width, height, maxWidth, maxHeight, leftPadding, topPadding };
}

function requireBytes(file: ByteBuf, count: number, kind: "data" | "index"): void {
  if (file.pos + count > file.capacity) {
    throw new PaletteSpriteError(
      `the ${kind} file of ${file.capacity} bytes ends before byte ${file.pos + count}`,
    );
  }
}

/** Expands the sprite to its whole canvas, in place. */
export function flipPaletteSprite(sprite: PaletteSprite): PaletteSprite {
  const { width, height, maxWidth, maxHeight, leftPadding, topPadding } = sprite;
  if (width === maxWidth && height === maxHeight) return sprite;
  if (maxWidth * maxHeight > MAX_CANVAS_PIXELS) {
    throw new PaletteSpriteError(`a canvas of ${maxWidth}x${maxHeight} pixels is too large`);
  }
  const canvas = new Uint8Array(maxWidth * maxHeight);
  sprite.pixels = placePlane(sprite.pixels, width, canvas, maxWidth, leftPadding, topPadding);
  sprite.width = maxWidth;
  sprite.height = maxHeight;
  sprite.leftPadding = 0;
  sprite.topPadding = 0;
  return sprite;
}

/** Indexes a sprite's colours, numbered as they appear column by column; black turns transparent. */
export function processSprite(sprite: Sprite): PaletteSprite {
  const { width, height } = sprite;
  const count = sprite.pixels.length;
  const pixels = new Uint8Array(count);
  const indexes = new Map([[0, 0]]);
  // Neighbours mostly have the same colour, which then needs no looking up.
  let colour = 0;
  let index = 0;
  for (let x = 0; x < width; x++) {
    for (let at = x; at < count; at += width) {
      const rgb = sprite.pixels[at] & 0xffffff;
      if (rgb !== colour) {
        colour = rgb;
        index = indexes.get(rgb) ?? indexes.size;
        if (index === indexes.size) indexes.set(rgb, index);
      }
      pixels[at] = index;
    }
  }
  if (indexes.size > MAX_COLOURS) {
    throw new PaletteSpriteError(
      `sprite has ${indexes.size} distinct colours, more than a byte index can hold`,
    );
  }
  return {
    palette: Int32Array.from(indexes.keys()),
    pixels,
    width,
    height,
    maxWidth: sprite.canvasWidth,
    maxHeight: sprite.canvasHeight,
    leftPadding: 0,
    topPadding: 0,
  };
}
