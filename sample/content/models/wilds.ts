// What grows and lies around outside the village.
import { MAP_PICTURE } from "../art/mapSigns";
import { type Block, block, join, stack } from "./mesh";

const ROCK = 0x86827a;
const REED = 0x7d8f45;
const BIRCH = 0xd9d4c8;

/**
 * The trunk has narrowed to about 7 at a height of 60, so the dark band, 8 wide, stands out from
 * it and can be seen.
 */
const birch = join(
  block({ colour: BIRCH, from: 0, to: 190, foot: [8, 8], top: [5, 5], sides: 6 }),
  block({ colour: 0x4a453f, from: 60, to: 66, foot: [8, 8], sides: 6 }),
  stack(
    { colour: 0x7f9a45, from: 130, to: 210, foot: [26, 26], top: [50, 50], sides: 7 },
    { colour: 0x8ba650, from: 210, to: 300, foot: [50, 50], top: [12, 12], sides: 7 },
  ),
);

const boulder = stack(
  { colour: ROCK, from: 0, to: 34, foot: [52, 46], top: [56, 48], sides: 7 },
  { colour: 0x95918a, from: 34, to: 74, foot: [56, 48], top: [24, 20], sides: 7 },
);

const standingStone = block({
  colour: 0x8f8d88,
  from: 0,
  to: 236,
  foot: [34, 18],
  top: [24, 13],
  lean: [5, 3],
  sides: 5,
});

/**
 * The cut face begins at 33, inside the wood, and ends two above it, so that the two tops don't
 * lie in one plane. It leaves a rim of 2.
 */
const stump = join(
  block({ colour: 0x6b4a30, from: 0, to: 34, foot: [26, 26], top: [20, 20], sides: 7 }),
  block({ colour: 0xc09a66, from: 33, to: 36, foot: [18, 18], sides: 7 }),
);

/**
 * The lean grows with the distance from the middle, so that blades spread outwards: one at -30, 12
 * leans by -5, 2.
 */
const reed = (x: number, z: number, height: number): Block => ({
  colour: REED,
  from: 0,
  to: height,
  foot: [3, 3],
  top: [1, 1],
  at: [x, z],
  lean: [x / 6, z / 6],
  sides: 3,
});
/**
 * Passed straight to map, block is also handed the index, which a second parameter would pick up.
 */
const reeds = join(
  ...[
    reed(-30, 12, 96),
    reed(-12, -26, 78),
    reed(6, 20, 110),
    reed(22, -8, 88),
    reed(36, 28, 70),
  ].map(block),
);

/**
 * The colour has to come after the spread, or the blades would keep that of the reeds.
 */
const tuft = join(
  ...[
    reed(-20, 10, 26),
    reed(-8, 4, 34),
    reed(0, 14, 22),
    reed(14, -18, 28),
    reed(24, -12, 20),
  ].map((blade) => block({ ...blade, colour: 0x6f9440 })),
);

const ON_THE_GROUND = { shapes: [22], passable: true, onSlope: true } as const;

/**
 * Spread into the table of things, where places become numbers: birch comes tenth there and is loc
 * 10.
 */
export const WILDS = {
  birch: { name: "Birch", mesh: birch, mapPicture: MAP_PICTURE.tree, options: ["Chop down"] },
  boulder: { name: "Boulder", mesh: boulder, mapPicture: MAP_PICTURE.stone },
  standingStone: {
    name: "Standing stone",
    mesh: standingStone,
    mapPicture: MAP_PICTURE.stone,
    options: ["Touch"],
  },
  stump: { name: "Tree stump", mesh: stump },
  reeds: { name: "Reeds", mesh: reeds, passable: true, onSlope: true },
  tuft: { mesh: tuft, ...ON_THE_GROUND },
} as const;
