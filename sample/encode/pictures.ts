// Pictures of up to 255 colours, the way the older archives hold them: a file of palette indexes for
// each picture, and one "index.dat" with everybody's sizes and colours. Fonts are pictures, too.
import { ByteWriter } from "./ByteWriter";
import type { NamedFiles } from "./namedArchive";

export interface Frame {
  /** Where the frame lies in the picture's canvas. */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** Palette indexes, row by row; 0 is transparent, 1 the first colour. */
  readonly pixels: ArrayLike<number>;
}

export interface Picture {
  readonly width: number;
  readonly height: number;
  readonly colours: readonly number[];
  readonly frames: readonly Frame[];
}

const ROW_BY_ROW = 0;
/** Fonts read their place in the index as a signed number. */
const LONGEST_INDEX = 0x7fff;

export function encodePictures(pictures: Readonly<Record<string, Picture>>): NamedFiles {
  const index = new ByteWriter();
  const files: Record<string, Uint8Array> = {};
  for (const [name, { width, height, colours, frames }] of Object.entries(pictures)) {
    const pixels = new ByteWriter().short(index.length);
    index
      .short(width)
      .short(height)
      .byte(colours.length + 1);
    for (const colour of colours) index.medium(colour);
    for (const frame of frames) {
      index.byte(frame.left).byte(frame.top).short(frame.width).short(frame.height);
      index.byte(ROW_BY_ROW);
      pixels.bytes(frame.pixels);
    }
    files[`${name}.dat`] = pixels.toBytes();
  }
  if (index.length > LONGEST_INDEX) throw new Error(`index.dat has ${index.length} bytes`);
  return { ...files, "index.dat": index.toBytes() };
}
