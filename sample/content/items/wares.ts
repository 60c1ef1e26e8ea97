// What comes out of the mine, the forge, the mint and the wizard's kitchen. Most have one shape for
// several kinds, which differ in the colour that stands for `KIND`.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import { block, join } from "../models/mesh";
import { placed } from "../models/placed";
import { round } from "./food";

/**
 * Shapes the goods as meshes built once at load, mostly from pairs of height and radius, listed
 * from the bottom up. Parts in the colour `KIND` are those a dye can change, which lets one ore,
 * bar, flask or bucket serve several items. Coins differ by amount instead, with a mesh for each
 * of six sizes of pile.
 */
export const KIND = packColour(0xb87333);
const ROCK = 0x6f6a64;
const GOLD = packColour(0xe0b030);

/**
 * One profile, scaled: size 19 gives radii of 13.3, 19, 15.2 and 5.7 at heights 0, 9.5, 19 and
 * 24.7.
 */
const lump = (colour: number, size: number): Mesh =>
  round(
    colour,
    6,
    [0, size * 0.7],
    [size * 0.5, size],
    [size, size * 0.8],
    [size * 1.3, size * 0.3],
  );

export const ore = join(
  placed(lump(packColour(ROCK), 19), { turned: 14 }),
  ...[
    [-9, 22, -4],
    [7, 20, -11],
    [11, 19, 6],
    [-4, 13, -16],
    [-15, 12, 4],
  ].map(([x, up, z]) => placed(lump(KIND, 6), { turned: x * 9, at: [x, up - 3, z] })),
);

export const coal = join(
  placed(lump(packColour(0x34343a), 15), { at: [-8, 0, 4] }),
  placed(lump(packColour(0x26262b), 12), { turned: 30, at: [13, 0, 0] }),
  placed(lump(packColour(0x3f3f47), 10), { turned: 50, at: [0, 0, -15] }),
);

/**
 * This plain colour must stay the one that is packed in `KIND`, or dyes would miss the bar.
 */
export const bar = placed(
  block({ colour: 0xb87333, from: 0, to: 13, foot: [30, 13], top: [24, 8] }),
  { turned: 20 },
);

const GLASS = packColour(0xbcd2d6);
const CORK = packColour(0x8a6238);

/**
 * A row is the band between two pairs, so rows 0 to 2 hold the contents up to height 22, with
 * glass above.
 */
const flask = (contents: number): Mesh =>
  join(
    round(
      (row) => (row < 3 ? contents : GLASS),
      8,
      [0, 10],
      [3, 15],
      [12, 17],
      [22, 12],
      [28, 6],
      [38, 5],
    ),
    round(GLASS, 8, [38, 7], [41, 7]),
    round(CORK, 6, [41, 4], [47, 5]),
  );
export const potion = flask(KIND);
/**
 * Contents in the colour of the glass make it look empty.
 */
export const vial = flask(GLASS);

const coin = (x: number, up: number, z: number, tipped = 0): Mesh =>
  placed(round(GOLD, 8, [0, 9], [3, 9]), { tipped, turned: x * 7, at: [x, up, z] });

/** Towers of coins on a bed of loose ones. */
function heap(towers: readonly (readonly [x: number, z: number, height: number])[]): Mesh {
  // A tower of height 5 takes 6 pairs, at 0 to 20 in steps of 4, which bound 5 bands. Radii and
  // colours take turns, so that single coins can be told apart.
  return join(
    ...towers.map(([x, z, height]) =>
      placed(
        round(
          (row) => (row % 2 === 0 ? GOLD : packColour(0xb98a1e)),
          8,
          ...Array.from(
            { length: height + 1 },
            (_, at) => [at * 4, at % 2 === 0 ? 10 : 9] as const,
          ),
        ),
        { at: [x, 0, z] },
      ),
    ),
  );
}

/** For one coin, then for so many that each looks like more than the last. */
export const coins: readonly {
  /**
   * Entries ascend by this count: 7 coins lie between 5 and 25 and so belong to the entry for 5.
   */
  readonly from: number;
  readonly mesh: Mesh;
  readonly zoom?: number;
}[] = [
  { from: 1, mesh: coin(0, 0, 0) },
  { from: 2, mesh: join(coin(-8, 0, 4), coin(8, 0, -5)) },
  { from: 5, mesh: join(coin(-12, 0, 6), coin(10, 0, 9), coin(0, 0, -12), coin(2, 3, 3, 12)) },
  { from: 25, mesh: join(heap([[6, 10, 5]]), coin(-14, 0, 4), coin(-4, 0, -14), coin(16, 0, -10)) },
  {
    from: 100,
    zoom: 1060,
    mesh: join(
      heap([
        [-12, 12, 8],
        [12, 14, 6],
        [0, -6, 4],
      ]),
      coin(-20, 0, -10),
      coin(20, 0, -10),
    ),
  },
  {
    from: 1000,
    zoom: 1340,
    mesh: heap([
      [-22, 20, 10],
      [0, 22, 13],
      [22, 20, 9],
      [-12, 2, 8],
      [12, 2, 7],
      [-24, -14, 4],
      [0, -16, 5],
      [23, -15, 3],
    ]),
  },
];

/**
 * The second part is the contents, 17 wide inside a rim of 19; a dye for `KIND` changes them and
 * leaves the bucket's own colours.
 */
export const bucket = join(
  round(
    (row) => packColour([0x7a5836, 0x59626a, 0x8c6a44][row]),
    8,
    [0, 13],
    [10, 15],
    [14, 16],
    [30, 19],
  ),
  round(KIND, 8, [30, 17], [31, 16]),
);

/** What stands for a load of something else. */
export const paper = block({ colour: 0xe4d6b0, from: 0, to: 2, foot: [30, 36] });
