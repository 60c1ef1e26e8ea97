// What the drawing benchmarks measure with. They run in Node.js and in a browser, so nothing here and in
// them may need the one or the other.
import { measure } from "mitata";
import { crc32 } from "../src/io/crc32";

export function check(holds: boolean, otherwise: string): void {
  if (!holds) throw new Error(otherwise);
}

/** A short name for a picture, to tell whether two runs drew the same. */
export function nameOf(pixels: Int32Array): string {
  const bytes = new Uint8Array(pixels.buffer, pixels.byteOffset, pixels.byteLength);
  return (crc32(bytes) >>> 0).toString(16).padStart(8, "0");
}

/** Prints how long a drawing takes; answers its median in milliseconds. */
export async function time(name: string, draw: () => void): Promise<number> {
  const { samples } = await measure(draw, { min_samples: 300 });
  const sorted = samples.toSorted((a, b) => a - b);
  const [median, p95] = [0.5, 0.95].map((share) => sorted[Math.floor(sorted.length * share)] / 1e6);
  console.log(`  ${name}: median ${median.toFixed(3)} ms, 95th percentile ${p95.toFixed(3)} ms`);
  return median;
}

/**
 * Fails when frames fill the heap, be it with what could be collected unless they may leave that.
 * Browsers don't tell, and would tell the same.
 */
export function checkHeap(frames: number, drawFrame: () => void, mayLitter = true): void {
  if (typeof process === "undefined") return;
  globalThis.gc?.();
  const before = process.memoryUsage().heapUsed;
  for (let frame = 0; frame < frames; frame++) drawFrame();
  if (mayLitter) globalThis.gc?.();
  const growth = process.memoryUsage().heapUsed - before;
  console.log(`  heap after ${frames} frames: ${(growth / 1024).toFixed(0)} KB more`);
  check(growth < 256 * 1024, "the heap grows");
}

const LITTER_FRAMES = 1000;
const LITTER_RUNS = 8;
/** What a number or two take, for what pulses. */
const LITTER_BYTES = 32;

/**
 * Fails when frames of a picture that rests take memory. Now and then the engine takes some for itself, so the least of some
 * runs counts. Browsers don't tell.
 */
export function checkLitter(drawFrame: () => void): void {
  if (typeof process === "undefined") return;
  let least = Number.POSITIVE_INFINITY;
  for (let run = 0; run < LITTER_RUNS; run++) {
    globalThis.gc?.();
    const before = process.memoryUsage().heapUsed;
    for (let frame = 0; frame < LITTER_FRAMES; frame++) drawFrame();
    least = Math.min(least, process.memoryUsage().heapUsed - before);
  }
  const bytes = least / LITTER_FRAMES;
  console.log(`  ${bytes.toFixed(1)} bytes allocated by a frame`);
  check(bytes < LITTER_BYTES, "nothing has changed, but the heap grows");
}
