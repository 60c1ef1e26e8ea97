/**
 * The palette-indexed picture file that the cache's sprite archives share. Its frames' planes stand
 * first, the palette and the header after them, the frame count last:
 *
 *     frame: flags u8, index plane, alpha plane if flagged      (once per frame)
 *     palette: u24 colours 1 and up
 *     area width u16, area height u16, palette size - 1 u8
 *     lefts, tops, widths, heights: one u16 per frame each
 *     count u16
 */
import { ByteBuf } from "../io/ByteBuf";

/** Frame flag: the planes are stored column after column. */
export const FLAG_COLUMN_MAJOR = 1;
/** Frame flag: an alpha plane follows the index plane. */
export const FLAG_ALPHA = 2;

export interface IndexedFrame {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly indexes: Int8Array;
  readonly alphas: Int8Array | null;
}

export interface IndexedPicture {
  readonly areaWidth: number;
  readonly areaHeight: number;
  readonly palette: Int32Array;
  readonly frames: readonly IndexedFrame[];
}

/** Reads a picture of `count` frames; `malformed` makes the caller's error for data that is cut short. */
export function readIndexedPicture(
  data: Uint8Array,
  count: number,
  malformed: (message: string) => Error,
): IndexedPicture {
  const headerAt = data.length - 7 - 8 * count;
  const file = ByteBuf.wrap(data);
  if (headerAt < 0) {
    throw malformed(`${data.length} bytes are too few for the header of ${count} frames`);
  }
  file.pos = headerAt;
  const areaWidth = file.readUShort();
  const areaHeight = file.readUShort();
  const paletteSize = file.readUByte() + 1;
  const oneEach = () => Array.from({ length: count }, () => file.readUShort());
  const lefts = oneEach();
  const tops = oneEach();
  const widths = oneEach();
  const heights = oneEach();

  const paletteAt = headerAt - 3 * (paletteSize - 1);
  if (paletteAt < 0) throw malformed(`a palette of ${paletteSize} colours does not fit the file`);
  file.pos = paletteAt;
  const palette = new Int32Array(paletteSize);
  // Index 0 is the transparent one, so a stored black becomes the colour next to it.
  for (let i = 1; i < paletteSize; i++) palette[i] = file.readUMedium() || 1;

  file.pos = 0;
  const frames = widths.map((width, frame): IndexedFrame => {
    const height = heights[frame];
    const flags = file.readUByte();
    const hasAlpha = (flags & FLAG_ALPHA) !== 0;
    const size = width * height * (hasAlpha ? 2 : 1);
    if (file.pos + size > paletteAt) {
      throw malformed(`frame ${frame} of ${width}x${height} pixels runs past the file's planes`);
    }
    return {
      left: lefts[frame],
      top: tops[frame],
      width,
      height,
      indexes: readPlane(file, new Int8Array(width * height), width, height, flags),
      alphas: hasAlpha
        ? readPlane(file, new Int8Array(width * height), width, height, flags)
        : null,
    };
  });
  return { areaWidth, areaHeight, palette, frames };
}

/** Reads one byte a pixel into `into`, which is row-major whatever order the flags give the file. */
export function readPlane<T extends Int8Array | Uint8Array>(
  buf: ByteBuf,
  into: T,
  width: number,
  height: number,
  flags: number,
): T {
  const { data, pos } = buf;
  const size = width * height;
  if ((flags & FLAG_COLUMN_MAJOR) === 0) {
    into.set(data.subarray(pos, pos + size));
  } else {
    let from = pos;
    for (let x = 0; x < width; x++) {
      for (let at = x; at < size; at += width) into[at] = data[from++];
    }
  }
  buf.pos = pos + size;
  return into;
}
