// A texture: a short record and a picture of up to 255 colours.
import type { Group } from "./archive";
import { ByteWriter } from "./ByteWriter";
import { packColour } from "./colour";

export interface Texture {
  /** 64 or 128 pixels. */
  readonly side: number;
  readonly colours: readonly number[];
  /** The number of a colour for each pixel, row by row. */
  readonly pixels: readonly number[];
}

const PICTURES = 1;
const ROW_BY_ROW = 0;

export function encodeTexture({ side, colours, pixels }: Texture): Group {
  const record = new ByteWriter().short(packColour(colours[0])).byte(0).byte(PICTURES).short(0);
  record.int(0).byte(0).byte(0); // it stands still

  // Number 0 is a hole, so the colours count from 1.
  const picture = new ByteWriter().byte(ROW_BY_ROW).bytes(pixels.map((colour) => colour + 1));
  for (const colour of colours) picture.medium(colour);
  picture.short(side).short(side).byte(colours.length);
  picture.short(0).short(0).short(side).short(side).short(PICTURES);
  return {
    files: new Map([
      [0, record.toBytes()],
      [1, picture.toBytes()],
    ]),
  };
}
