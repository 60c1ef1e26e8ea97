// The palette-indexed picture file that the cache's sprite archives share. Its frames' planes stand
// first, the palette and the header after them, the frame count last:
//
//     frame: flags u8, index plane, alpha plane if flagged      (once per frame)
//     palette: u24 colours 1 and up
//     area width u16, area height u16, palette size - 1 u8
//     lefts, tops, widths, heights: one u16 per frame each
//     count u16
import { ByteBuf } from "../../io/ByteBuf";

/** Frame flag: the planes are stored column after column. */
const FLAG_COLUMN_MAJOR = 1;
/** Frame flag: an alpha plane follows the index plane. */
const FLAG_ALPHA = 2;

/** Where a frame lies in the picture's area. */
interface FramePlace {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

interface IndexedFrame extends FramePlace {
  readonly indexes: Int8Array;
  readonly alphas: Int8Array | null;
}

/** All of a picture but its planes. */
export interface IndexedHeader {
  readonly areaWidth: number;
  readonly areaHeight: number;
  readonly palette: Int32Array;
  readonly places: readonly FramePlace[];
  /** Where the planes end. */
  readonly planesEnd: number;
}

interface IndexedPicture extends IndexedHeader {
  readonly frames: readonly IndexedFrame[];
}

/** Makes the caller's error for data that is cut short. */
type Malformed = (message: string) => Error;

/** Reads what stands behind the planes of `count` frames. */
export function readIndexedHeader(
  data: Uint8Array,
  count: number,
  malformed: Malformed,
): IndexedHeader {
  const headerAt = data.length - 7 - 8 * count;
  if (headerAt < 0) {
    throw malformed(`${data.length} bytes are too few for the header of ${count} frames`);
  }
  const file = ByteBuf.wrap(data);
  file.pos = headerAt;
  const areaWidth = file.readUShort();
  const areaHeight = file.readUShort();
  const paletteSize = file.readUByte() + 1;
  const oneEach = () => Array.from({ length: count }, () => file.readUShort());
  const lefts = oneEach();
  const tops = oneEach();
  const widths = oneEach();
  const heights = oneEach();
  const places = lefts.map((left, frame) => ({
    left,
    top: tops[frame],
    width: widths[frame],
    height: heights[frame],
  }));

  const planesEnd = headerAt - 3 * (paletteSize - 1);
  if (planesEnd < 0) throw malformed(`a palette of ${paletteSize} colours does not fit the file`);
  file.pos = planesEnd;
  const palette = new Int32Array(paletteSize);
  // Index 0 is the transparent one, so a stored black becomes the colour next to it.
  for (let i = 1; i < paletteSize; i++) palette[i] = file.readUMedium() || 1;
  return { areaWidth, areaHeight, palette, places, planesEnd };
}

/** Reads a picture of `count` frames. */
export function readIndexedPicture(
  data: Uint8Array,
  count: number,
  malformed: Malformed,
): IndexedPicture {
  const header = readIndexedHeader(data, count, malformed);
  const file = ByteBuf.wrap(data);
  const frames = header.places.map((place, frame): IndexedFrame => {
    const { width, height } = place;
    const flags = file.readUByte();
    const hasAlpha = (flags & FLAG_ALPHA) !== 0;
    const size = width * height * (hasAlpha ? 2 : 1);
    if (file.pos + size > header.planesEnd) {
      throw malformed(`frame ${frame} of ${width}x${height} pixels runs past the file's planes`);
    }
    const plane = () => readPlane(file, new Int8Array(width * height), width, height, flags);
    return { ...place, indexes: plane(), alphas: hasAlpha ? plane() : null };
  });
  return { ...header, frames };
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
