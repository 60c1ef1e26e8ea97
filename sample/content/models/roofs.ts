// Roofs, tile by tile. They stand a storey above the ground, and rise to the north until turned. They don't
// jut out: the ground of the next tile may be drawn later.
import type { Mesh, Vertex } from "../../encode/model";
import { PATTERN } from "../patterns";
import { face, HALF, TILE, type WallPoint, wall } from "./faces";
import { block, join } from "./mesh";

/** A roof rises by so much from tile to tile. */
const RISE = 84;

const heightOn = (row: number, z: number): number => (row + (z + HALF) / TILE) * RISE;

/** One side of the roof between two places from south to north, one of which is its lower edge. */
function slope(pattern: number, row: number, from: number, to: number): Mesh {
  const place = (x: number, z: number) => [x, -Math.round(heightOn(row, z)), z] as const;
  const frame = [place(-HALF, HALF), place(HALF, HALF), place(-HALF, -HALF)];
  const corners = [place(-HALF, to), place(HALF, to), place(HALF, from), place(-HALF, from)];
  return face({ pattern, frame }, corners);
}

const turned = ({ vertices, faces }: Mesh): Mesh => ({
  vertices: vertices.map(([x, y, z]) => [-x, y, -z]),
  faces,
});

/** The top of a roof whose middle lies in the middle of a tile. */
function ridge(pattern: number): Mesh {
  const half = slope(pattern, 1, -HALF, 0);
  return join(half, turned(half));
}

/** A part of the wall below the roof's ends, over the western edge of a tile. */
const gable = (...above: readonly WallPoint[]): Mesh =>
  wall({ pattern: PATTERN.boards, top: TILE }, [...above, [HALF, 0], [-HALF, 0]]);
const rising = (row: number): WallPoint[] => [
  [-HALF, row * RISE],
  [0, (row + 0.5) * RISE],
  [HALF, (row + 1) * RISE],
];
const falling = (row: number): WallPoint[] =>
  rising(row)
    .map(([along, up]): WallPoint => [-along, up])
    .reverse();

const CHIMNEY = 22;
const CHIMNEY_TOP = 250;

/** It begins on the roof, whose height is given from south to north: lower parts would show through. */
function chimney(roof: (z: number) => number): Mesh {
  const along = [-CHIMNEY, 0, CHIMNEY];
  const foot = (x: number, z: number): Vertex => [x, -Math.round(roof(z)), z];
  const top = (x: number, z: number): Vertex => [x, -CHIMNEY_TOP, z];
  const sides = [-CHIMNEY, CHIMNEY].flatMap((at) => [
    [top(at, at), ...along.map((z) => foot(at, at < 0 ? z : -z)), top(at, -at)],
    [top(at, at), top(-at, at), foot(-at, at), foot(at, at)],
  ]);
  return join(
    ...sides.map((corners) => face(0x8b857b, corners)),
    block({ colour: 0x6f6a62, from: CHIMNEY_TOP, to: CHIMNEY_TOP + 12, foot: [27, 27] }),
  );
}

const WALL = [0];

export const ROOFS = {
  tiles0: { mesh: slope(PATTERN.tiles, 0, -HALF, HALF) },
  tiles1: { mesh: slope(PATTERN.tiles, 1, -HALF, HALF) },
  tilesRidge: { mesh: ridge(PATTERN.tiles) },
  slates0: { mesh: slope(PATTERN.slates, 0, -HALF, HALF) },
  slates1: { mesh: slope(PATTERN.slates, 1, -HALF, HALF) },
  slatesRidge: { mesh: ridge(PATTERN.slates) },
  gable0: { mesh: gable(...rising(0)), shapes: WALL },
  gable1: { mesh: gable(...rising(1)), shapes: WALL },
  fallingGable0: { mesh: gable(...falling(0)), shapes: WALL },
  fallingGable1: { mesh: gable(...falling(1)), shapes: WALL },
  gableTop: {
    mesh: gable([-HALF, RISE], [0, RISE * 1.5], [HALF, RISE]),
    shapes: WALL,
  },
  chimney: { mesh: chimney((z) => heightOn(1, z)) },
  ridgeChimney: { mesh: chimney((z) => heightOn(1, -Math.abs(z))) },
} as const;
