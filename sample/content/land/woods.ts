// What grows wild, wherever nothing else is.
import type { Placement } from "../../encode/mapSquare";
import type { ThingName } from "../models/things";
import { groundAt, isSteep, wildness } from "./ground";
import { heightAt } from "./heights";
import { footprint, put } from "./layout";
import { distance } from "./near";
import { chance, noise } from "./noise";
import { covers } from "./Place";
import { LAND, places } from "./places";
import { water } from "./river";

/**
 * Goes over the land tile by tile and lets at most one plant grow on each free one, chosen by
 * water, height, steepness and wildness. Chance comes from the coordinates alone, so the same land
 * always grows the same plants. Heights are in 1/16 tile.
 */
const TREE_LINE = 130;
const HIGHLANDS = 38;

/**
 * Large things take every tile of their footprint, and things on upper planes block the ground
 * below too.
 */
const taken = new Set(
  places.things.flatMap((thing) => {
    const [width, depth] = footprint(thing);
    return Array.from({ length: width * depth }, (_, at) =>
      tile(thing.x + (at % width), thing.y + Math.floor(at / width)),
    );
  }),
);

/**
 * Unique only while y is from 0 to LAND - 1: tile 2, 5 is 389.
 */
function tile(x: number, y: number): number {
  return x * LAND + y;
}

function plantAt(x: number, y: number): ThingName | undefined {
  const luck = chance(x, y);
  const toWater = distance(water, x + 0.5, y + 0.5, 3);
  if (toWater < 1.2) return toWater > 0.4 && luck < 0.3 * noise(x, y, 6) ? "reeds" : undefined;
  if (heightAt(x, y) > TREE_LINE) return luck < 0.03 ? "boulder" : undefined;
  if (isSteep(x, y)) return luck < 0.12 ? "fir" : undefined;
  const wild = wildness(x, y);
  // From 0.05 at the wood's edge to 0.325 where wildness is 1.
  const density = wild > 0.5 ? 0.05 + (wild - 0.5) * 0.55 : 0.008;
  if (luck < density) return treeAt(x, y);
  // A fresh draw, since luck is already known to be no less than density. The limits below add up:
  // tufts get 0.16 - 0.028.
  const rest = chance(y, x);
  if (rest < 0.012) return wild > 0.5 ? "stump" : "bush";
  if (rest < 0.028) return heightAt(x, y) > HIGHLANDS ? "boulder" : "flowers";
  return rest < 0.16 ? "tuft" : undefined;
}

function treeAt(x: number, y: number): ThingName {
  // From a height of 116 upwards every tree is a fir, whatever the noise.
  if (noise(x, y + 60, 12) + heightAt(x, y) / 160 > 0.72) return "fir";
  return noise(x + 90, y, 10) > 0.6 ? "birch" : "tree";
}

function isFree(x: number, y: number): boolean {
  if (taken.has(tile(x, y)) || groundAt(0, x, y)?.overlay) return false;
  // Negative means that the tile's middle lies inside the shape.
  if (places.tended.some((shape) => distance(shape, x + 0.5, y + 0.5, 1) < 0)) return false;
  return !places.decks.some(({ area }) => covers(area, x, y));
}

export function woods(): Placement[] {
  const plants: Placement[] = [];
  for (let x = 0; x < LAND; x++) {
    for (let y = 0; y < LAND; y++) {
      const plant = isFree(x, y) ? plantAt(x, y) : undefined;
      if (plant) plants.push(put(plant, x, y, Math.floor(chance(y, x + 7) * 4)));
    }
  }
  return plants;
}
