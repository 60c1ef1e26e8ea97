// Flat pieces of walls and roofs, painted in one colour or with a pattern.
import { packColour } from "../../encode/colour";
import type { Mesh, Vertex } from "../../encode/model";
import { join } from "./mesh";

/** How large a tile is, and so a pattern on it. */
export const TILE = 128;
export const HALF = TILE / 2;

/** A colour, or a pattern with its upper left, upper right and lower left corner. */
export type Paint = number | { readonly pattern: number; readonly frame: readonly Vertex[] };

/** One face, seen from one side. Its corners go round clockwise as one sees them. */
export function face(paint: Paint, corners: readonly Vertex[]): Mesh {
  const count = corners.length;
  const look =
    typeof paint === "number"
      ? { colour: packColour(paint) }
      : {
          colour: 0,
          texture: { id: paint.pattern, corners: [count, count + 1, count + 2] as const },
        };
  return {
    vertices: typeof paint === "number" ? corners : [...corners, ...paint.frame],
    faces: corners.slice(2).map((_, at) => ({ corners: [at + 2, at + 1, 0], flat: true, ...look })),
  };
}

/** A point of a wall: how far to the north of its middle, and how high. */
export type WallPoint = readonly [along: number, up: number];

export const rectangle = (south: number, north: number, from: number, to: number): WallPoint[] => [
  [south, to],
  [north, to],
  [north, from],
  [south, from],
];

export interface Sheet {
  readonly pattern: number;
  /** The picture lies on its side: then it goes on along the wall, and not upwards. */
  readonly lying?: boolean;
  /** Where the pattern ends above, and how high it is. */
  readonly top: number;
  readonly height?: number;
  readonly thickness?: number;
  /** How far its outer side is from the tile's western edge. */
  readonly inset?: number;
  /** Which side it shows: the outer one, to the west, or the inner one. */
  readonly sides?: readonly (-1 | 1)[];
}

/**
 * A wall that runs from south to north along the western edge of its tile, and within it: the ground of the
 * next tile may be drawn later. Its pieces go round clockwise, seen from the east.
 */
export function wall(
  { pattern, lying = false, top, height = top, thickness = 8, inset = 0, sides = [-1, 1] }: Sheet,
  ...pieces: readonly (readonly WallPoint[])[]
): Mesh {
  const sheets = sides.flatMap((side) => {
    const x = -HALF + inset + (side === 1 ? thickness : 0);
    const place = ([along, up]: WallPoint): Vertex => [x, -up, along];
    // Who looks from the east has the south to the left.
    const left = -side * HALF;
    const [right, below] = [place([-left, top]), place([left, top - height])];
    const frame = [place([left, top]), ...(lying ? [below, right] : [right, below])];
    return pieces.map((piece) =>
      face({ pattern, frame }, (side > 0 ? piece : [...piece].reverse()).map(place)),
    );
  });
  return join(...sheets);
}

/** The top of a wall. */
export const ledge = (colour: number, up: number, width: number): Mesh =>
  face(colour, [
    [-HALF, -up, HALF],
    [-HALF + width, -up, HALF],
    [-HALF + width, -up, -HALF],
    [-HALF, -up, -HALF],
  ]);
