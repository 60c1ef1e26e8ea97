// Where players work and read: the forge, and the stand with the village's book.
import { block, join, upon } from "./mesh";

const WOOD = 0x6b4a30;
const STONE = 0x857f76;
const SOOT = 0x3a3633;
/**
 * Colours only the ember at 4, -8; the other three have theirs written beside their places.
 */
const GLOW = 0xf08a34;

/** A hearth of stone, with its back and its hood turned to the north. */
const forge = join(
  block({ colour: STONE, from: 0, to: 52, foot: [52, 46], covered: true }),
  upon(block({ colour: 0x9a9388, from: 52, to: 60, foot: [56, 50] })),
  upon(block({ colour: SOOT, from: 58, to: 64, foot: [38, 26], at: [0, -12] }), 2),
  ...[
    [-18, -20, 0xffc45a],
    [4, -8, GLOW],
    [20, -22, 0xd8562a],
    [-8, 0, 0xd8562a],
  ].map(([x, z, colour]) =>
    upon(block({ colour, from: 62, to: 70, foot: [9, 8], top: [5, 4], at: [x, z], sides: 5 }), 3),
  ),
  upon(block({ colour: STONE, from: 60, to: 132, foot: [52, 9], at: [0, 38] }), 2),
  upon(
    block({ colour: 0x6f6a64, from: 126, to: 190, foot: [48, 30], top: [18, 15], at: [0, 18] }),
    3,
  ),
);

const PAPER = 0xe9d9b0;

/**
 * The post ends at 90, inside the desk that spans 84 to 92. Desk, cover and pages lie in rising
 * layers. The pages, 15 to each side of their middles at -16 and 16, leave a gap of 2 for the fold
 * and end at 31, within the cover's 34.
 */
const bookStand = join(
  block({ colour: WOOD, from: 0, to: 10, foot: [24, 20] }),
  block({ colour: WOOD, from: 10, to: 90, foot: [6, 6], covered: true }),
  upon(block({ colour: 0x8c6a44, from: 84, to: 92, foot: [38, 26] })),
  upon(block({ colour: 0x8a3b34, from: 92, to: 95, foot: [34, 22] }), 2),
  ...[-1, 1].map((side) =>
    upon(block({ colour: PAPER, from: 95, to: 101, foot: [15, 20], at: [side * 16, 0] }), 3),
  ),
);

/**
 * Another entry here, even at the end, moves the numbers of the things from the fair, which are
 * spread after these.
 */
export const WORKPLACES = {
  forge: { name: "Forge", mesh: forge, options: ["Work at"] },
  bookStand: { name: "Village book", mesh: bookStand, options: ["Read"] },
} as const;
