// The animals of the village, with a rig of their own.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import { block, grouped, join } from "../models/mesh";
import { placed } from "../models/placed";
import { withPoints } from "../models/points";
import { type Paint, tube } from "../models/surface";

/**
 * The motions address these groups by number: a turn acts on the part's own group, about the pivot
 * at FIRST_PIVOT plus that number. A new number here must therefore also suit the joints built
 * from it.
 */
export const PART = { body: 1, head: 2, tail: 3, legs: [4, 5, 6, 7] } as const;
/**
 * The head's pivot is in group 12 and the last leg's in 17. Parts keep below 10, so that no part
 * falls into the group of a pivot.
 */
export const FIRST_PIVOT = 10;

/**
 * Heights count upwards here, while the vertices of a mesh have y growing downwards; hence the
 * minus in `hinged`.
 */
type Place = readonly [x: number, up: number, z: number];

/** Puts a part in its group and marks the point about which it turns. */
const hinged = (part: number, [x, up, z]: Place, mesh: Mesh): Mesh =>
  withPoints(grouped(part, mesh), [[x, -up, z]], [FIRST_PIVOT + part]);

/**
 * Builds a standing tube and tips it over, so that it runs from `at` towards lower z, which is
 * forwards. The dog's body begins at z 24 and is 52 long, so it ends at -28. A ring's `along`
 * becomes the tube's height, and `lift`, given as a shift in z, ends up raising the ring.
 */
export const along = (
  colour: Paint,
  sides: number,
  at: Place,
  ...rings: readonly (readonly [along: number, x: number, up: number, lift?: number])[]
): Mesh =>
  placed(
    tube(
      colour,
      sides,
      ...rings.map(([up, x, height, lift = 0]) => ({
        up,
        reach: [x, height] as const,
        at: [0, lift] as const,
      })),
    ),
    { tipped: 90, at },
  );

const FUR = packColour(0x9a6a3e);
const PALE = packColour(0xd9bf98);

/**
 * Row 0 is the lowest band, from 0 to 6, so only the paw is pale. Its ring lies 2 further forwards
 * than the leg.
 */
const dogLeg = (side: number, z: number) =>
  tube(
    (row) => (row === 0 ? PALE : FUR),
    5,
    { up: 0, reach: [4, 6], at: [side * 9, z - 2] },
    { up: 6, reach: [3, 4], at: [side * 9, z] },
    { up: 34, reach: [6, 7], at: [side * 8, z] },
  );

/**
 * The front legs come first, and in each pair the one at positive x, so they take groups 4 to 7 in
 * that order. The motions swing the first and last one way and the middle two the other, which
 * pairs legs across the body; another order here would pair them differently.
 */
export const dog = join(
  grouped(
    PART.body,
    along(FUR, 8, [0, 38, 24], [0, 8, 9], [6, 12, 13], [24, 10, 11], [42, 13, 15], [52, 8, 9]),
  ),
  hinged(
    PART.head,
    [0, 48, -24],
    join(
      along(
        (row) => (row > 2 ? PALE : FUR),
        7,
        [0, 60, -20],
        [0, 8, 9],
        [6, 12, 12],
        [15, 11, 11],
        [19, 6, 6],
        [28, 5, 5],
      ),
      block({ colour: 0x2c221c, from: 59, to: 64, foot: [3, 2], at: [0, -48] }),
      ...[-1, 1].flatMap((side) => [
        placed(block({ colour: 0x6f4a2a, from: -14, to: 0, foot: [3, 5] }), {
          rolled: side * -14,
          at: [side * 11, 69, -26],
        }),
        block({ colour: 0x1c1612, from: 63, to: 67, foot: [2, 1], at: [side * 6, -36] }),
      ]),
    ),
  ),
  hinged(
    PART.tail,
    [0, 44, 24],
    placed(tube(FUR, 5, { up: 0, reach: [4, 4] }, { up: 26, reach: [2, 2] }), {
      tipped: -35,
      at: [0, 44, 22],
    }),
  ),
  ...[
    [1, -18],
    [-1, -18],
    [1, 16],
    [-1, 16],
  ].map(([side, z], leg) => hinged(PART.legs[leg], [side * 8, 32, z], dogLeg(side, z))),
);

const FEATHERS = packColour(0xe8dcc4);

/**
 * It shares its joints with the dog but has no tail, and its two legs take groups 4 and 5, which
 * swing opposite ways. Turns for groups 3, 6 and 7 find no points here.
 */
export const hen = join(
  grouped(
    PART.body,
    along(
      (row) => (row === 0 ? packColour(0xa8845c) : FEATHERS),
      7,
      [0, 26, 17],
      [0, 3, 5, -8],
      [8, 9, 9, -4],
      [20, 12, 12],
      [30, 9, 10, -2],
      [34, 4, 5, -5],
    ),
  ),
  hinged(
    PART.head,
    [0, 32, -12],
    join(
      tube(
        FEATHERS,
        6,
        { up: 28, reach: [7, 7], at: [0, -11] },
        { up: 42, reach: [4, 4], at: [0, -15] },
        { up: 50, reach: [5, 5], at: [0, -16] },
        { up: 54, reach: [2, 2], at: [0, -15] },
      ),
      block({ colour: 0xc23a2c, from: 53, to: 59, foot: [1, 5], top: [1, 3], at: [0, -15] }),
      block({ colour: 0xc23a2c, from: 41, to: 46, foot: [1, 2], at: [0, -21] }),
      block({ colour: 0xdca83c, from: 46, to: 49, foot: [2, 4], at: [0, -23] }),
      ...[-1, 1].map((side) =>
        block({ colour: 0x1c1612, from: 49, to: 51, foot: [1, 1], at: [side * 5, -18] }),
      ),
    ),
  ),
  ...[1, -1].map((side, leg) =>
    hinged(
      PART.legs[leg],
      [side * 5, 16, 0],
      join(
        block({ colour: 0xdca83c, from: 1, to: 17, foot: [1, 1], at: [side * 5, 0] }),
        block({ colour: 0xdca83c, from: 0, to: 2, foot: [3, 5], at: [side * 5, -2] }),
      ),
    ),
  ),
);

const SLIME = packColour(0x5f9a3c);
/**
 * On the frog's body this goes to columns 0 and 6 of 7. They meet at the front of the standing
 * tube, and tipping it turns that front to the underside.
 */
const BELLY = packColour(0xc9cf7a);

/** Has the body of a person, as far as animations know: its breath lifts it. */
export const frog = grouped(
  PART.body,
  join(
    along(
      (_, column) => (column % 6 === 0 ? BELLY : SLIME),
      7,
      [0, 17, 20],
      [0, 9, 6, -8],
      [10, 18, 13, -3],
      [24, 18, 15, 2],
      [34, 15, 10, 3],
      [41, 7, 4, 1],
    ),
    ...[-1, 1].flatMap((side) => [
      tube(
        SLIME,
        6,
        { up: 24, reach: [6, 6], at: [side * 10, -8] },
        { up: 35, reach: [4, 4], at: [side * 11, -9] },
      ),
      block({ colour: 0x1c1612, from: 28, to: 33, foot: [3, 2], at: [side * 11, -13] }),
      tube(
        SLIME,
        6,
        { up: 0, reach: [5, 9], at: [side * 20, 6] },
        { up: 8, reach: [7, 12], at: [side * 19, 8] },
        { up: 20, reach: [4, 7], at: [side * 16, 10] },
      ),
      tube(
        BELLY,
        5,
        { up: 0, reach: [5, 6], at: [side * 14, -16] },
        { up: 12, reach: [3, 4], at: [side * 12, -10] },
      ),
    ]),
  ),
);
