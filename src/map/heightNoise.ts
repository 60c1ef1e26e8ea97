// The lie of the land where a map file gives no height of its own: three layers of noise over the whole
// world, so that neighbouring squares meet. All of it is integer arithmetic.
import { COSINE } from "../core/trig";

const HEIGHT_NOISE_X_OFFSET = 932731;
const HEIGHT_NOISE_Y_OFFSET = 556238;
const HEIGHT_STEP = 8;

const NOISE_MIDDLE = 128;
const HEIGHT_SCALE = 0.3;
const HEIGHT_BASE = 35;
const LEAST_HEIGHT = 10;
const GREATEST_HEIGHT = 60;

/** The ground of a square's tile, where (`regionX`, `regionY`) is the square's corner in the world. */
export const proceduralHeight = (x: number, y: number, regionX: number, regionY: number): number =>
  -HEIGHT_STEP *
  calculateVertexHeight(HEIGHT_NOISE_X_OFFSET + x + regionX, HEIGHT_NOISE_Y_OFFSET + y + regionY);

function calculateVertexHeight(x: number, y: number): number {
  const hills = interpolatedNoise(x + 45365, y + 91923, 4) - NOISE_MIDDLE;
  const bumps = (interpolatedNoise(x + 10294, y + 37821, 2) - NOISE_MIDDLE) >> 1;
  const grain = (smoothNoise(x, y) - NOISE_MIDDLE) >> 2;
  const height = (((hills + bumps + grain) * HEIGHT_SCALE) | 0) + HEIGHT_BASE;
  return Math.min(Math.max(height, LEAST_HEIGHT), GREATEST_HEIGHT);
}

/** The noise of a coarser grid, whose cells are `width` wide: a power of 2. */
function interpolatedNoise(x: number, y: number, width: number): number {
  const gridX = (x / width) | 0;
  const gridY = (y / width) | 0;
  const offsetX = x & (width - 1);
  const south = noiseAlong(gridX, gridY, offsetX, width);
  const offsetY = y & (width - 1);
  // On a line of the grid the farther value has no weight.
  if (offsetY === 0) return south;
  return interpolate(south, noiseAlong(gridX, gridY + 1, offsetX, width), offsetY, width);
}

function noiseAlong(gridX: number, gridY: number, offset: number, width: number): number {
  const west = smoothNoise(gridX, gridY);
  return offset === 0 ? west : interpolate(west, smoothNoise(gridX + 1, gridY), offset, width);
}

/** Follows half a cosine wave from `a` to `b`. */
function interpolate(a: number, b: number, offset: number, width: number): number {
  const weight = (65536 - COSINE[(offset * 1024) / width]) >> 1;
  return (Math.imul(a, 65536 - weight) >> 16) + (Math.imul(b, weight) >> 16);
}

function smoothNoise(x: number, y: number): number {
  const corners =
    calculateNoise(x - 1, y - 1) +
    calculateNoise(x + 1, y - 1) +
    calculateNoise(x - 1, y + 1) +
    calculateNoise(x + 1, y + 1);
  const sides =
    calculateNoise(x - 1, y) +
    calculateNoise(x + 1, y) +
    calculateNoise(x, y - 1) +
    calculateNoise(x, y + 1);
  // Each part is rounded down on its own.
  return (corners >> 4) + (sides >> 3) + (calculateNoise(x, y) >> 2);
}

/** A byte that looks random, always the same for a place. */
function calculateNoise(x: number, y: number): number {
  let mixed = Math.imul(x, 0x9e3779b1) + Math.imul(y, 0x85ebca77);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  mixed = Math.imul(mixed ^ (mixed >>> 12), 0x297a2d39);
  return (mixed >>> 15) & 0xff;
}
