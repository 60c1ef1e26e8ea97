// A sprite group of the newer sprite archives: frames of full colour that share one size.
import type { Painting } from "../paint/Painting";
import { ByteWriter } from "./ByteWriter";

const FULL_COLOUR = 0x8000;

export function encodeSpriteGroup(frames: readonly Painting[]): Uint8Array {
  const [{ width, height }] = frames;
  const group = new ByteWriter().byte(0).byte(1).short(width).short(height);
  for (const { pixels, ...size } of frames) {
    if (size.width !== width || size.height !== height) throw new Error("frames of unequal sizes");
    for (let at = 0; at < pixels.length; at += 4) group.bytes(pixels.subarray(at, at + 3));
    for (let at = 3; at < pixels.length; at += 4) group.byte(pixels[at]);
  }
  return group.short(FULL_COLOUR | frames.length).toBytes();
}
