// The client's frame pixels and their conversion to what a page shows. How they reach the screen is
// up to the platform's own surface.

import { allocatePixels, kernelOf } from "../rendering/PixelKernel";

/** Elements past the last pixel: a drawing loop may touch one more; it is never shown. */
export const BUFFER_SLACK = 1;

/** A rectangle of a surface, in pixels. */
export interface Region {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export class PixelSurface {
  width: number;
  height: number;
  pixels: Int32Array;
  depth: Float32Array | undefined;

  constructor(width: number, height: number, withDepth = true) {
    this.width = width;
    this.height = height;
    this.pixels = allocatePixels(width * height + BUFFER_SLACK);
    this.depth = withDepth ? new Float32Array(this.pixels.length) : undefined;
  }

  /** Replaces the arrays: whatever draws into the old ones has to be built again. */
  resize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    this.pixels = allocatePixels(width * height + BUFFER_SLACK);
    if (this.depth) this.depth = new Float32Array(this.pixels.length);
  }

  /** The part of a region that lies on the surface; without a region, all of it. */
  clampRegion(region?: Region): Region {
    if (!region) return { x: 0, y: 0, width: this.width, height: this.height };
    const x = Math.max(0, region.x);
    const y = Math.max(0, region.y);
    const right = Math.min(this.width, region.x + region.width);
    const bottom = Math.min(this.height, region.y + region.height);
    return { x, y, width: Math.max(0, right - x), height: Math.max(0, bottom - y) };
  }
}

/** Converts the first `width` x `height` pixels to words whose bytes are red, green, blue, 255. */
export function toRgbaOpaque(
  pixels: Int32Array,
  out: Int32Array,
  width: number,
  height: number,
): void {
  const count = width * height;
  checkRoom(out, count);
  const kernel = kernelOf(pixels);
  if (kernel) kernel.present(out, count);
  else convertRun(pixels, 0, out, 0, count);
}

/** Converts a region of a surface of the given width, packed row after row from the start of `out`. */
export function regionToRgbaOpaque(
  pixels: Int32Array,
  out: Int32Array,
  surfaceWidth: number,
  region: Region,
): void {
  checkRoom(out, region.width * region.height);
  for (let row = 0; row < region.height; row++) {
    const from = (region.y + row) * surfaceWidth + region.x;
    convertRun(pixels, from, out, row * region.width, region.width);
  }
}

function checkRoom(out: Int32Array, count: number): void {
  if (out.length < count) {
    throw new RangeError(`destination holds ${out.length} pixels, need ${count}`);
  }
}

const LITTLE_ENDIAN = new Uint8Array(Uint32Array.of(1).buffer)[0] === 1;

/** Converts `count` pixels from one place to another. The raster's own top byte means nothing. */
export function convertRun(
  pixels: Int32Array,
  from: number,
  out: Int32Array,
  to: number,
  count: number,
): void {
  const shift = to - from;
  const end = from + count;
  if (LITTLE_ENDIAN) {
    for (let at = from; at < end; at++) {
      const pixel = pixels[at];
      out[at + shift] =
        0xff000000 | ((pixel & 0xff) << 16) | (pixel & 0xff00) | ((pixel >>> 16) & 0xff);
    }
  } else {
    for (let at = from; at < end; at++) out[at + shift] = (pixels[at] << 8) | 0xff;
  }
}
