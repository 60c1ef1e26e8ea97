// A picture of the newer sprite archives that keeps its colours in a palette: planes of indexes and
// opacities, the palette, then its size.
import type { Painting } from "../paint/Painting";
import { ByteWriter } from "./ByteWriter";

const WITH_OPACITIES = 2;
const FRAMES = 1;

export function encodeIndexedPicture({ width, height, pixels }: Painting): Uint8Array {
  /** Index 0 is for what can't be seen. */
  const palette: number[] = [0];
  const indexes: number[] = [];
  const opacities: number[] = [];
  for (let at = 0; at < pixels.length; at += 4) {
    const [red, green, blue, opacity] = pixels.subarray(at, at + 4);
    const colour = opacity === 0 ? 0 : (red << 16) | (green << 8) | blue || 1;
    if (!palette.includes(colour)) palette.push(colour);
    indexes.push(palette.indexOf(colour));
    opacities.push(opacity);
  }
  const picture = new ByteWriter().byte(WITH_OPACITIES).bytes(indexes).bytes(opacities);
  for (const colour of palette.slice(1)) picture.medium(colour);
  picture
    .short(width)
    .short(height)
    .byte(palette.length - 1);
  return picture.short(0).short(0).short(width).short(height).short(FRAMES).toBytes();
}
