// How high the land is: hills between the places, highlands in the north, mountains around.
import { distance } from "./near";
import { noise, smooth } from "./noise";
import { LAND, places } from "./places";
import { BANK, WATER, water } from "./river";

const HIGHEST = 250;
/** So many tiles from its edges the land rises into mountains; in the south it ends in the lake. */
const MOUNTAINS = 26;
/** The banks are level for some tiles. Beyond, the ground rises gently, but steeply in the gorge. */
const BANK_WIDTH = 4;
const riseAt = (y: number): number => 3 + 11 * smooth((y - 116) / 16);

export const toEdge = (x: number, y: number): number => Math.min(x, LAND - x, LAND - y);

function wildHeight(x: number, y: number): number {
  const hills = 12 + 9 * noise(x, y, 19) + 3 * noise(x, y, 7);
  const highlands = 28 * smooth((y - 108) / 32);
  const ridge = MOUNTAINS + 9 * noise(x, y, 14) - toEdge(x, y);
  const mountains = ridge > 0 ? ridge * (4 + 5 * noise(x, y, 9)) : 0;
  return hills + highlands + mountains;
}

function height(x: number, y: number): number {
  let up = wildHeight(x, y);
  for (const { shape, height: level, slope } of places.levels) {
    const away = distance(shape, x, y, slope);
    if (away < slope) up += (level - up) * (1 - smooth(away / slope));
  }
  const toWater = water.distance(x, y);
  // Whole tiles of water are level, even where they reach over the edge.
  if (toWater < 1.5) return WATER;
  const valley = BANK + Math.max(0, toWater - BANK_WIDTH) * riseAt(y);
  return Math.round(Math.min(Math.max(up, BANK), valley, HIGHEST));
}

const CORNERS = LAND + 1;
const heights = Uint8Array.from({ length: CORNERS * CORNERS }, (_, at) =>
  height(Math.floor(at / CORNERS), at % CORNERS),
);

/** Of a tile's south-western corner, in steps of 1/16 tile. */
export const heightAt = (x: number, y: number): number => heights[x * CORNERS + y];

/** The heights of a tile's corners: south-west, south-east, north-east, north-west. */
const cornersOf = (x: number, y: number): number[] => [
  heightAt(x, y),
  heightAt(x + 1, y),
  heightAt(x + 1, y + 1),
  heightAt(x, y + 1),
];

/** From corner to corner. */
export function steepness(x: number, y: number): number {
  const corners = cornersOf(x, y);
  return Math.max(...corners) - Math.min(...corners);
}
