// The land as the client loads it: map squares of 64 tiles, one of which comes from another edition
// of the cache, and one of which is locked with a key.
import { encodeGround, encodePlacements, type Placement, SQUARE } from "../../encode/mapSquare";
import type { Key } from "../../encode/xtea";
import type { Tile } from "../../server/packets/packet";
import { EDITION, type Square } from "../../server/packets/region";
import { cellarGround, cellarThings, TEMPLATE } from "./cellar";
import { groundAt } from "./ground";
import { LAND, places } from "./places";
import { VAULTS_TEMPLATE, vaultGround, vaultThings } from "./vaults";
import { woods } from "./woods";

/** Where the land lies in the world, in squares. */
const FIRST: Tile = { x: 49, y: 49 };

/** A tile of the land as the world counts it. */
export const inWorld = ({ x, y }: Tile): Tile => ({
  x: FIRST.x * SQUARE + x,
  y: FIRST.y * SQUARE + y,
});

/** A tile's middle, in half tiles of the world. */
export const middleOf = (x: number, y: number): Tile => {
  const tile = inWorld({ x, y });
  return { x: tile.x * 2 + 1, y: tile.y * 2 + 1 };
};

const UNLOCKED: Key = [0, 0, 0, 0];

/** The ruin's square is locked, the farm's is of the middle edition. */
export function squareAt(x: number, y: number): Square {
  if (x === 51 && y === 51) return { key: [0x1f2e3d4c, -0x5b6a7988, 0x0badcafe, 42] };
  return { key: UNLOCKED, edition: x === 51 && y === 50 ? EDITION.middle : EDITION.vintage };
}

const SCENE_REACH = 6;
const CHUNKS = 8;

/** The squares of a scene around a centre in chunks of 8 tiles, column by column. */
export function squaresAround(centre: Tile): Square[] {
  const [from, to] = [-SCENE_REACH, SCENE_REACH].map((reach) => ({
    x: Math.floor((centre.x + reach) / CHUNKS),
    y: Math.floor((centre.y + reach) / CHUNKS),
  }));
  const squares: Square[] = [];
  for (let x = from.x; x <= to.x; x++) {
    for (let y = from.y; y <= to.y; y++) squares.push(squareAt(x, y));
  }
  return squares;
}

export const landThings: readonly Placement[] = [...places.things, ...woods()];

export interface SquareFiles extends Square {
  readonly x: number;
  readonly y: number;
  readonly ground: Uint8Array;
  readonly things: readonly Placement[];
  readonly placements: Uint8Array;
}

export function squareFiles(): SquareFiles[] {
  const files: SquareFiles[] = [
    square(TEMPLATE.x, TEMPLATE.y, encodeGround(cellarGround), cellarThings),
  ];
  for (let left = 0; left < LAND; left += SQUARE) {
    for (let bottom = 0; bottom < LAND; bottom += SQUARE) {
      const here = landThings
        .map((one) => ({ ...one, x: one.x - left, y: one.y - bottom }))
        .filter(({ x, y }) => Math.min(x, y) >= 0 && Math.max(x, y) < SQUARE);
      const ground = encodeGround((plane, x, y) => groundAt(plane, left + x, bottom + y));
      files.push(square(FIRST.x + left / SQUARE, FIRST.y + bottom / SQUARE, ground, here));
    }
  }
  files.push(square(VAULTS_TEMPLATE.x, VAULTS_TEMPLATE.y, encodeGround(vaultGround), vaultThings));
  return files;
}

const square = (x: number, y: number, ground: Uint8Array, things: readonly Placement[]) => ({
  ...squareAt(x, y),
  x,
  y,
  ground,
  things,
  placements: encodePlacements(things),
});
