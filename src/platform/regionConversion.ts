// Only another host than the page takes a part of the picture elsewhere than to the canvas.
import type { Region } from "./PixelSurface";
import { checkRoom, toRgbaOpaque } from "./Surface";

/** Converts a region of a surface of that width, packed row after row from the start of `out`. */
export function regionToRgbaOpaque(
  pixels: Int32Array,
  out: Int32Array,
  surfaceWidth: number,
  region: Region,
): void {
  const { x, y, width, height } = region;
  checkRoom(out, width * height);
  for (let row = 0; row < height; row++) {
    const start = (y + row) * surfaceWidth + x;
    toRgbaOpaque(pixels.subarray(start), out.subarray(row * width), width, 1);
  }
}
