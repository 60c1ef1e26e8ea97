// The land's ground, tile by tile, as map files know it.
import { COVER, type Ground, MARK, type Overlay } from "../../encode/mapSquare";
import type { Shape } from "../../paint/shapes";
import { SOIL } from "./floors";
import { heightAt, steepness, toEdge } from "./heights";
import { distance } from "./near";
import { noise } from "./noise";
import { covers, type Deck } from "./Place";
import { LAND, places } from "./places";
import { water } from "./river";

/** Nobody climbs what rises more than this within a tile. */
const STEEP = 8;
const ROCKY = 11;
/** Players stay this far from the land's edge, so that they never see it. */
const MARGIN = 25;

function surfaceAt(x: number, y: number): Ground {
  const overlay = overlayAt(x, y);
  const house = places.houses.find(({ area }) => covers(area, x, y));
  const isBlocked =
    isSteep(x, y) || toEdge(x + 0.5, y + 0.5) < MARGIN || water.distance(x + 0.5, y + 0.5) < 0;
  return {
    height: heightAt(x, y),
    underlay: soilAt(x, y),
    ...(overlay && { overlay }),
    marks: (isBlocked ? MARK.blocked : 0) + (house?.entered ? MARK.roofed : 0),
  };
}

export const isSteep = (x: number, y: number): boolean => steepness(x, y) > STEEP;

/** On the first upper plane lie bridges and roofs. */
function upperAt(x: number, y: number): Ground | undefined {
  const deck = places.decks.find((one) => reaches(one, x, y));
  if (deck) {
    const height = Math.max(0, deck.height(x, y) - heightAt(x, y));
    if (!covers(deck.area, x, y)) return { height };
    const marks = deck.high ? MARK.alwaysShown : MARK.bridge;
    return { height, overlay: { floor: deck.floor }, marks };
  }
  const closed = places.houses.some(({ area, entered }) => !entered && covers(area, x, y));
  return closed ? { marks: MARK.alwaysShown } : undefined;
}

/**
 * Its last tiles end at the corners of the next ones. Both planes meet around a deck, where one steps onto
 * it; around one with a ladder, the roofs of houses may be near.
 */
function reaches({ area, byLadder }: Deck, tileX: number, tileY: number): boolean {
  const around = byLadder ? 0 : 1;
  const [x, y] = [area.x - around, area.y - around];
  const [width, depth] = [area.width, area.depth].map((size) => size + 1 + 2 * around);
  return covers({ x, y, width, depth }, tileX, tileY);
}

function soilAt(x: number, y: number): number {
  const height = heightAt(x, y);
  if (steepness(x, y) > ROCKY || height > 90 + 60 * noise(x, y, 8)) return SOIL.rock;
  if (distance(water, x + 0.5, y + 0.5, 2) < 1.8) return SOIL.shore;
  if (wildness(x, y) > 0.5) return SOIL.woodland;
  return height > 36 ? SOIL.heath : SOIL.meadow;
}

/** How wild the land is, from 0 in the village to 1 deep in the woods. */
export function wildness(x: number, y: number): number {
  const fromVillage = Math.hypot(x - 96, y - 96);
  const away = Math.min(1, Math.max(0, (fromVillage - 20) / 40));
  return away === 0 ? 0 : away * 0.3 + 0.7 * noise(x + 40, y, 15);
}

function overlayAt(x: number, y: number): Overlay | undefined {
  const paving = places.paved.find(({ area }) => covers(area, x, y));
  if (paving) return { floor: paving.floor };
  // A tile has room for one floor, so whatever covers all of it goes before what ends there.
  const here = places.floors.flatMap(({ shape, floor }) => {
    const cover = coverOf(shape, x, y);
    return cover ? { floor, ...cover } : [];
  });
  return here.find(({ cover }) => cover === COVER.whole) ?? here[0];
}

/** How a shape covers a tile, cut off between the middles of the tile's sides. */
function coverOf(shape: Shape, x: number, y: number): Omit<Overlay, "floor"> | undefined {
  if (distance(shape, x + 0.5, y + 0.5, 1) > 1) return undefined;
  // Clockwise from the south-west, as covers are turned.
  const [sw, nw, ne, se] = [
    [x, y],
    [x, y + 1],
    [x + 1, y + 1],
    [x + 1, y],
  ].map(([cx, cy]) => shape.distance(cx, cy) < 0);
  const inside = [sw, nw, ne, se];
  const count = inside.filter(Boolean).length;
  if (count === 4 || (count === 2 && sw === ne)) return { cover: COVER.whole };
  if (count === 3) return { cover: COVER.allButCorner, turned: inside.indexOf(false) };
  if (count === 1) return { cover: COVER.corner, turned: inside.indexOf(true) };
  // The western half comes first; turned once, it is the northern one.
  if (count === 2)
    return { cover: COVER.half, turned: [sw && nw, nw && ne, ne && se, true].indexOf(true) };
  return undefined;
}

const worked: (Ground | undefined)[][] = [surfaceAt, upperAt].map((at) =>
  Array.from({ length: LAND * LAND }, (_, tile) => at(Math.floor(tile / LAND), tile % LAND)),
);

export const groundAt = (plane: number, x: number, y: number): Ground | undefined =>
  worked[plane]?.[x * LAND + y];
