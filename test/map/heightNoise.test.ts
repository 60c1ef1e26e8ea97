import { expect, test } from "vitest";
import { proceduralHeight } from "../../src/map/heightNoise";
import { seededRandom } from "../rendering/random";

// A slow second version in plain fractions. What it says must never change: all land without heights of its
// own would look different.

function hash(x: number, y: number): number {
  let mixed = Math.imul(x, 0x9e3779b1) + Math.imul(y, 0x85ebca77);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  mixed = Math.imul(mixed ^ (mixed >>> 12), 0x297a2d39);
  return (mixed >>> 15) % 256;
}

/** A place counts a quarter, its four sides an eighth together each, and its corners a sixteenth. */
function smooth(x: number, y: number): number {
  const sums = [0, 0, 0];
  for (const dx of [-1, 0, 1]) {
    for (const dy of [-1, 0, 1]) sums[Math.abs(dx) + Math.abs(dy)] += hash(x + dx, y + dy);
  }
  return Math.floor(sums[0] / 4) + Math.floor(sums[1] / 8) + Math.floor(sums[2] / 16);
}

/** Of the farther place, in 65536ths, at each quarter of the way. */
const WEIGHTS = [0, 9598, 32768, 55938];

const mix = (near: number, far: number, way: number) =>
  Math.floor((near * (65536 - WEIGHTS[way * 4])) / 65536) +
  Math.floor((far * WEIGHTS[way * 4]) / 65536);

function layer(x: number, y: number, width: number): number {
  const [left, low] = [Math.floor(x / width), Math.floor(y / width)];
  const [across, up] = [(x % width) / width, (y % width) / width];
  const row = (at: number) => mix(smooth(left, at), smooth(left + 1, at), across);
  return mix(row(low), row(low + 1), up) - 128;
}

function plainHeight(worldX: number, worldY: number): number {
  const [x, y] = [932731 + worldX, 556238 + worldY];
  const sum =
    layer(x + 45365, y + 91923, 4) +
    Math.floor(layer(x + 10294, y + 37821, 2) / 2) +
    Math.floor(layer(x, y, 1) / 4);
  return -8 * Math.min(Math.max(Math.trunc(sum * 0.3) + 35, 10), 60);
}

test("land without heights of its own lies as it always has", () => {
  const { between } = seededRandom(5);
  for (let round = 0; round < 2000; round++) {
    const [x, y, left, low] = [between(0, 63), between(0, 63), between(0, 250), between(0, 250)];
    const height = proceduralHeight(x, y, left * 64, low * 64);
    expect(height, `${left * 64 + x}, ${low * 64 + y}`).toBe(
      plainHeight(left * 64 + x, low * 64 + y),
    );
  }
});
