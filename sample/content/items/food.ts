// What grows in the gardens and comes out of the bakery.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import { block, join } from "../models/mesh";
import { placed } from "../models/placed";
import { type Paint, type Ring, tube } from "../models/surface";

/**
 * One ring of a round thing: its height, then its reach to the side and in depth. Without a depth
 * the ring is as deep as it is wide.
 */
type Row = readonly [up: number, x: number, z?: number];

/** A round thing that stands on the ground. */
export const round = (colour: Paint, sides: number, ...rows: readonly Row[]): Mesh =>
  tube(colour, sides, ...rows.map(([up, x, z = x]): Ring => ({ up, reach: [x, z] })));

/**
 * Packed, since round takes its paint that way. Blocks take plain RGB, which is why the apple's
 * leaf writes the same colour out again.
 */
const LEAF = packColour(0x5c8a3c);

/**
 * The last ring lies at 17, below the one at 18, which makes a dip at the top. The stalk starts at
 * 16, under the dip, so that no gap shows.
 */
export const apple = join(
  round(packColour(0xb8402f), 8, [0, 7], [5, 12], [12, 13], [18, 9], [17, 2]),
  placed(round(packColour(0x6b4a30), 4, [16, 1], [24, 1]), { tipped: 8 }),
  placed(block({ colour: 0x5c8a3c, from: 0, to: 2, foot: [5, 3] }), { at: [5, 22, 0], rolled: 20 }),
);

/**
 * Four rings have three bands between them, hence three colours. Another ring needs another
 * colour. The outer cuts sit 2 lower than the middle one, as the loaf slopes.
 */
export const bread = join(
  round(
    (row) => packColour([0x9a6432, 0xb57a3d, 0xcf9650][row]),
    8,
    [0, 26, 13],
    [5, 29, 15],
    [13, 26, 13],
    [18, 15, 6],
  ),
  ...[-13, 0, 13].map((x) =>
    placed(block({ colour: 0xecc98d, from: 17, to: 19, foot: [2, 8] }), {
      turned: 24,
      at: [x, x === 0 ? 0 : -2, 0],
    }),
  ),
);

/** Its spots say what to expect. */
export const mushroom = join(
  round(packColour(0xe8dcc4), 6, [0, 5], [10, 4], [18, 4]),
  round(packColour(0xc23a2c), 8, [14, 13], [18, 14], [25, 9], [28, 2]),
  ...[0, 120, 240].map((turned) =>
    placed(block({ colour: 0xf6efe0, from: 0, to: 1, foot: [3, 3], sides: 6 }), {
      tipped: 40,
      turned,
      at: [-10 * Math.sin((turned / 180) * Math.PI), 23, -10 * Math.cos((turned / 180) * Math.PI)],
    }),
  ),
);

/** A wedge, its point to the front. */
export const cheese: Mesh = (() => {
  // With only three sides the block is a wedge instead of a wheel.
  const wheel = block({ colour: 0xe6b64a, from: 0, to: 18, foot: [20, 24], sides: 3 });
  // The holes are no holes but thin dark plates from 18 to 19, right on top of the wedge.
  return join(
    placed(wheel, { turned: 90 }),
    ...[
      [-6, 0],
      [5, 8],
      [2, -10],
    ].map(([x, z]) =>
      block({ colour: 0xc08f2c, from: 18, to: 19, foot: [3, 3], sides: 5, at: [x, z] }),
    ),
  );
})();

/**
 * The crust starts where the tin ends, at 8, but reaches 25 instead of 23 and so hangs over the
 * rim.
 */
export const pie = join(
  round(packColour(0x8f969b), 10, [0, 16], [8, 23]),
  round(
    (row) => packColour([0xb87a3a, 0xd9a45c, 0xe3b872][row]),
    10,
    [8, 25],
    [11, 25],
    [14, 20],
    [16, 6],
  ),
  round(packColour(0x8a2f35), 5, [16, 4], [17, 3]),
);

/**
 * Built upright with its tip at the ground, and tilted only once the leaves are on, so that they
 * go along. They start at 36, a little below the root's top at 38.
 */
export const carrot = placed(
  join(
    round(packColour(0xd9742c), 6, [0, 1], [10, 4], [30, 7], [36, 6], [38, 2]),
    ...[-16, 0, 16].map((rolled) =>
      placed(round(LEAF, 4, [0, 1], [14, 3], [22, 1]), { rolled, at: [0, 36, 0] }),
    ),
  ),
  { rolled: 64 },
);

/** On its side, with the head to the left. */
export const fish = join(
  placed(
    round(
      (row, column) => packColour(row > 4 || column === 3 ? 0xc9b8a0 : 0x6f8a94),
      6,
      [0, 2, 1],
      [5, 4, 2],
      [14, 8, 4],
      [28, 10, 5],
      [40, 8, 4],
      [44, 7, 3],
      [49, 2, 2],
    ),
    { rolled: -90, at: [22, 10, 0] },
  ),
  placed(block({ colour: 0x58707a, from: 0, to: 11, foot: [2, 1], top: [9, 1] }), {
    rolled: 90,
    at: [21, 10, 0],
  }),
);

/**
 * Each outer leaf is turned by the same angle that places it on a circle of 15 around the head, so
 * all five lean alike. A change to one angle needs the other changed too.
 */
export const cabbage = join(
  round(
    (row) => packColour([0x4a7a34, 0x5c9040, 0x78ab54, 0xa5c97a][row]),
    8,
    [0, 10],
    [5, 19],
    [13, 20],
    [20, 14],
    [23, 4],
  ),
  ...[0, 72, 144, 216, 288].map((turned) =>
    placed(block({ colour: 0x3f6f2e, from: 0, to: 14, foot: [8, 1], top: [11, 1] }), {
      tipped: 34,
      turned,
      at: [-15 * Math.sin((turned / 180) * Math.PI), 0, -15 * Math.cos((turned / 180) * Math.PI)],
    }),
  ),
);
