// The conversion of the client's frame to what a page shows.

/** Where a surface keeps its pixels. Some places have a faster conversion of their own. */
export interface PixelMemory {
  allocate(count: number): Int32Array;
  /** Room for `count` of these pixels, converted. */
  allocateImage(pixels: Int32Array, count: number): Int32Array<ArrayBuffer>;
  /** Fills such an image, as `toRgbaOpaque` does, with `count` pixels from `from` on. */
  toRgba(pixels: Int32Array, from: number, count: number, image: Int32Array): void;
}

export const SCRIPT_MEMORY: PixelMemory = {
  allocate: (count) => new Int32Array(count),
  allocateImage: (_, count) => new Int32Array(count),
  toRgba: (pixels, from, count, image) => toRgbaOpaque(pixels.subarray(from), image, count, 1),
};

const LITTLE_ENDIAN = new Uint8Array(Uint32Array.of(1).buffer)[0] === 1;

/**
 * Converts the first `width` x `height` pixels to words whose bytes are red, green, blue, 255. The
 * raster's own top byte means nothing.
 */
export function toRgbaOpaque(
  pixels: Int32Array,
  out: Int32Array,
  width: number,
  height: number,
): void {
  const count = width * height;
  checkRoom(out, count);
  if (LITTLE_ENDIAN) {
    for (let at = 0; at < count; at++) {
      const pixel = pixels[at];
      out[at] = 0xff000000 | ((pixel & 0xff) << 16) | (pixel & 0xff00) | ((pixel >>> 16) & 0xff);
    }
  } else {
    for (let at = 0; at < count; at++) out[at] = (pixels[at] << 8) | 0xff;
  }
}

export function checkRoom(out: Int32Array, count: number): void {
  if (out.length >= count) return;
  throw new RangeError(`destination holds ${out.length} pixels, need ${count}`);
}
