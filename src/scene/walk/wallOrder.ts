// In which order a tile's walls are drawn: those on its far sides with the ground, before what stands on
// the tile, and those on its near sides after that.
//
// A wall across a corner may have to be in between. It is held back until everything is drawn that stands
// behind it, and things in front of it wait until it is drawn itself.

import type { SceneTile } from "../graph/sceneTile";
import type { ResolvedSceneFrame } from "./sceneFrame";
import { TileSide } from "./tileSides";
import { frontSides, heldSides, heldWall } from "./tileState";

const { WEST: W, NORTH: N, EAST: E, SOUTH: S } = TileSide;
const { NORTH_WEST: NW, NORTH_EAST: NE, SOUTH_EAST: SE, SOUTH_WEST: SW } = TileSide;
export const ALL_WALL_SIDES = W | N | E | S | NW | NE | SE | SW;

// Each table has an entry for every place of the camera as the tile sees it:
// south-east, south, south-west, east, the tile itself, west, north-east, north, north-west.

/** The far sides. */
export const WALL_DRAW_MASK: readonly number[] = [
  W | N | NW,
  W | N | E | NW | NE,
  N | E | NE,
  W | N | S | NW | SW,
  ALL_WALL_SIDES,
  N | E | S | NE | SE,
  W | S | SW,
  W | E | S | SE | SW,
  E | S | SE,
];
/** The near sides. */
export const WALL_DEFERRED_MASK: readonly number[] = [
  E | S | SE,
  S,
  W | S | SW,
  E,
  0,
  W,
  N | E | NE,
  N,
  W | N | NW,
];
/** The corners that are held back. */
const WALL_CULL_MASK: readonly number[] = [
  NE | SW,
  SE | SW,
  NW | SE,
  NE | SE,
  0,
  NW | SW,
  NW | SE,
  NW | NE,
  NE | SW,
];

// Of the sides that a corner touches, those to which a thing behind the wall goes on.
const WALL_UNCULL_16: readonly number[] = [0, 0, N, 0, 0, N, W, W, 0];
const WALL_UNCULL_32: readonly number[] = [N, 0, 0, N, 0, 0, 0, E, E];
const WALL_UNCULL_64: readonly number[] = [0, E, E, S, 0, 0, S, 0, 0];
const WALL_UNCULL_128: readonly number[] = [W, W, 0, 0, 0, S, 0, 0, S];

/** Where the camera is, as an index into the tables. */
export function cameraClass(tile: SceneTile, frame: ResolvedSceneFrame): number {
  const column = 1 + Math.sign(tile.x - frame.screenCenterX);
  const row = 1 - Math.sign(tile.y - frame.screenCenterZ);
  return 3 * row + column;
}

/** What is noted of a wall that stands across a corner and divides the tile for this camera; else 0. */
export function holdWall(orientation: number, camera: number): number {
  if ((orientation & WALL_CULL_MASK[camera]) === 0) return 0;
  if (orientation === NW) return heldWall(N | W, WALL_UNCULL_16[camera]);
  if (orientation === NE) return heldWall(N | E, WALL_UNCULL_32[camera]);
  if (orientation === SE) return heldWall(S | E, WALL_UNCULL_64[camera]);
  return heldWall(S | W, WALL_UNCULL_128[camera]);
}

/** Whether something behind the tile's wall is still to be drawn. */
export function isWallHeld(tile: SceneTile, state: number, cycle: number): boolean {
  const { entities, entityMasks, entityCount } = tile;
  const held = heldSides(state);
  const behind = held - frontSides(state);
  for (let i = 0; i < entityCount; i++) {
    const loc = entities[i];
    const isWaiting = loc !== null && loc.drawnOnCycle !== cycle;
    if (isWaiting && (entityMasks[i] & held) === behind) return true;
  }
  return false;
}
