// What stands in houses and cellars, and around them.
import { MAP_PICTURE, MAP_SIGN } from "../art/mapSigns";
import { block, join, upon } from "./mesh";

/**
 * Furniture is modelled here from plain blocks, and the table at the end gives the meshes their
 * names, options, sizes and map marks. Heights are counted from the ground, and widths and depths
 * are halves. Small parts get a higher layer than what they lie on, and a block whose top is
 * hidden in another mostly goes without that face. Some meshes serve twice: the table carries the
 * letter, and both barrels are one model, so a change to either shape shows in two places.
 */
const WOOD = 0x6b4a30;
const PLANKS = 0x8c6a44;
const IRON = 0x4a4744;

/**
 * Two tapering halves meet at 42, where both are 32 wide, and make the belly. The hoop from 38 to
 * 46 is one wider and hides the seam. It goes without an upper face, which would lie inside the
 * upper half and show through at its edges.
 */
const barrel = join(
  block({
    colour: PLANKS,
    from: 0,
    to: 42,
    foot: [26, 26],
    top: [32, 32],
    sides: 8,
    covered: true,
  }),
  block({ colour: PLANKS, from: 42, to: 86, foot: [32, 32], top: [26, 26], sides: 8 }),
  upon(block({ colour: IRON, from: 38, to: 46, foot: [33, 33], sides: 8, covered: true })),
);

/**
 * The body ends at 60, inside the lid that goes from 56 to 66, so its top can be left out. The lid
 * stands out by 4 on each side.
 */
const crate = join(
  block({ colour: PLANKS, from: 0, to: 60, foot: [32, 32], covered: true }),
  upon(block({ colour: WOOD, from: 56, to: 66, foot: [36, 36] })),
);

/** Bound with iron, and always a hand's breadth open. */
const chest = join(
  block({ colour: PLANKS, from: 0, to: 34, foot: [40, 26], covered: true }),
  ...[-26, 26].map((x) =>
    upon(block({ colour: IRON, from: 0, to: 36, foot: [4, 28], at: [x, 0], covered: true })),
  ),
  upon(block({ colour: WOOD, from: 34, to: 56, foot: [42, 28], top: [38, 14] })),
  upon(block({ colour: 0xd8a640, from: 24, to: 40, foot: [6, 3], at: [0, -28] }), 2),
);

/**
 * The two signs give the four corners, from -44, -30 to 44, 30. The legs end at 60, exactly where
 * the board begins, and need no tops. The letter relies on the board's upper side being at 68.
 */
const table = join(
  ...[-1, 1].flatMap((x) =>
    [-1, 1].map((z) =>
      block({ colour: WOOD, from: 0, to: 60, foot: [5, 5], at: [x * 44, z * 30], covered: true }),
    ),
  ),
  upon(block({ colour: PLANKS, from: 60, to: 68, foot: [56, 42] })),
);

/**
 * Longer than one tile: with the headboard it reaches 117 from its middle, hence the size of one
 * by two in the table below. The blanket covers z from -106 to 42 and leaves the mattress bare
 * from there to the headboard. It begins at 40, below the mattress's top at 44, and is 2 wider on
 * either side, so that it seems to hang over the edge.
 */
const bed = join(
  block({ colour: WOOD, from: 0, to: 30, foot: [42, 110] }),
  upon(block({ colour: 0xe6dfd0, from: 30, to: 44, foot: [38, 104] })),
  upon(block({ colour: 0x8a4038, from: 40, to: 50, foot: [40, 74], at: [0, -32] }), 2),
  block({ colour: WOOD, from: 0, to: 76, foot: [42, 5], at: [0, 112] }),
);

/** Steps that lead down into the dark, flat on the ground. */
const cellarStairs = join(
  block({ colour: 0x6f6a62, from: 0, to: 8, foot: [60, 60] }),
  ...[0, 1, 2, 3].map((step) =>
    upon(
      block({
        colour: [0x5c574f, 0x47433d, 0x312e2a, 0x1b1917][step],
        from: 7,
        to: 10,
        foot: [48, 12],
        at: [0, -36 + step * 24],
      }),
    ),
  ),
);

/**
 * The uprights lean by 44 over a height of 236, which is about 5.4 for the 29 between two rungs.
 * The rungs move by 5 each time and so stay between the uprights: the seventh, at 203, lies at z
 * 11, where the uprights are at about 14. Whoever changes the lean or the spacing has to change
 * that step as well.
 */
const ladder = join(
  ...[-20, 20].map((x) =>
    block({ colour: WOOD, from: 0, to: 236, foot: [4, 4], at: [x, -24], lean: [0, 44] }),
  ),
  ...[1, 2, 3, 4, 5, 6, 7].map((rung) =>
    block({
      colour: PLANKS,
      from: rung * 29,
      to: rung * 29 + 6,
      foot: [20, 3],
      at: [0, -24 + rung * 5],
    }),
  ),
);

/** Its lid leans open, beside a square of darkness. */
const hatch = join(
  block({ colour: WOOD, from: 0, to: 8, foot: [50, 50] }),
  upon(block({ colour: 0x1b1917, from: 7, to: 10, foot: [40, 40] })),
  upon(block({ colour: PLANKS, from: 8, to: 84, foot: [42, 3], at: [0, 48], lean: [0, 12] }), 2),
);

/**
 * Paper and seal lie on the board, one above the other: 68 to 70, then 70 to 72. The board has
 * layer 1, so they take 2 and 3. If the table's height changes, both have to move with it.
 */
const letter = join(
  table,
  upon(block({ colour: 0xe9d9b0, from: 68, to: 70, foot: [13, 18], at: [-8, 4] }), 2),
  upon(block({ colour: 0x8a3322, from: 70, to: 72, foot: [3, 3], at: [-8, -6], sides: 6 }), 3),
);

/** Two wheels on a low bench, of which somebody has had a piece. */
const goodCheese = join(
  block({ colour: WOOD, from: 0, to: 26, foot: [30, 50], covered: true }),
  upon(block({ colour: PLANKS, from: 26, to: 32, foot: [34, 56] })),
  ...[-26, 26].map((z) =>
    upon(block({ colour: 0xe6b64a, from: 32, to: 56, foot: [22, 22], at: [0, z], sides: 10 }), 2),
  ),
);

/** Carries a bridge over deep ground. */
const trestle = join(
  ...[-46, 46].map((x) => block({ colour: WOOD, from: 0, to: 276, foot: [9, 9], at: [x, 0] })),
  ...[90, 200].map((from) => block({ colour: PLANKS, from, to: from + 12, foot: [54, 5] })),
);

/** As high as a man, in a frame that stands on two feet. */
const mirror = join(
  ...[-34, 34].map((x) => block({ colour: WOOD, from: 0, to: 12, foot: [5, 22], at: [x, 0] })),
  block({ colour: WOOD, from: 12, to: 200, foot: [40, 5] }),
  upon(block({ colour: 0x9fc3cf, from: 24, to: 188, foot: [31, 2], at: [0, -5] })),
  upon(
    block({ colour: 0xd3e6ea, from: 60, to: 170, foot: [5, 1], at: [-18, -7], lean: [26, 0] }),
    2,
  ),
  upon(block({ colour: 0xd8a640, from: 200, to: 212, foot: [16, 5], top: [6, 3] }), 2),
);

/** Slips of paper under a small roof. */
const noticeBoard = join(
  ...[-48, 48].map((x) => block({ colour: WOOD, from: 0, to: 172, foot: [5, 5], at: [x, 0] })),
  block({ colour: PLANKS, from: 62, to: 150, foot: [46, 3], covered: true }),
  ...(
    [
      [-28, 112, 0xe9d9b0],
      [4, 104, 0xd8c49a],
      [30, 116, 0xe9d9b0],
      [-16, 74, 0xd8c49a],
      [20, 72, 0xe9d9b0],
    ] as const
  ).map(([x, from, colour]) =>
    upon(block({ colour, from, to: from + 28, foot: [10, 1], at: [x, -5] }), 2),
  ),
  upon(block({ colour: 0x8a4b3c, from: 164, to: 186, foot: [62, 18], top: [58, 2] }), 3),
);

/** A mat shows where there is something to be had. */
const mat = (colour: number) =>
  join(
    block({ colour: 0xd8c49a, from: 0, to: 2, foot: [44, 30] }),
    upon(block({ colour, from: 1, to: 3, foot: [38, 24] })),
  );
/**
 * Shared by the three mats, so that they differ only in colour and map sign.
 */
const ON_THE_FLOOR = { shapes: [22], passable: true } as const;

/**
 * What has no name here, such as mats and trestle, has no options either. The old barrel looks
 * just like the plain one, and only its name and its option to search tell them apart. Ladder and
 * hatch are also used for the lookout, so a change to their entries reaches that too.
 */
export const FURNITURE = {
  barrel: { name: "Barrel", mesh: barrel },
  crate: { name: "Crate", mesh: crate, mapPicture: MAP_PICTURE.crate },
  table: { name: "Table", mesh: table },
  chest: {
    name: "Bank chest",
    mesh: chest,
    mapPicture: MAP_PICTURE.crate,
    options: ["Open"],
  },
  bankMat: { mesh: mat(0x8a3b34), ...ON_THE_FLOOR, mapSign: MAP_SIGN.bank },
  shopMat: { mesh: mat(0x4f6a8a), ...ON_THE_FLOOR, mapSign: MAP_SIGN.shop },
  altarMat: { mesh: mat(0xb08a4a), ...ON_THE_FLOOR, mapSign: MAP_SIGN.altar },
  mirror: { name: "Mirror", mesh: mirror, options: ["Look into"] },
  noticeBoard: { name: "Notice board", mesh: noticeBoard, options: ["Read"] },
  bed: { name: "Bed", mesh: bed, size: [1, 2] },
  cellarStairs: { name: "Stairs", mesh: cellarStairs, options: ["Climb down"], passable: true },
  hatch: { name: "Hatch", mesh: hatch, options: ["Climb down"], passable: true },
  letter: { name: "Letter", mesh: letter, options: ["Read"] },
  oldBarrel: { name: "Old barrel", mesh: barrel, options: ["Search"] },
  goodCheese: { name: "Good cheese", mesh: goodCheese, options: ["Take"] },
  ladder: { name: "Ladder", mesh: ladder, options: ["Climb up"], passable: true },
  trestle: { mesh: trestle },
} as const;
