// What the fair has brought along: a wheel of fortune, a machine with three reels, a board for tasks, and a
// box for votes.
import { packColour } from "../../encode/colour";
import { MAP_PICTURE } from "../art/mapSigns";
import { block, join, upon } from "./mesh";
import { placed } from "./placed";
import { tube } from "./surface";

/**
 * Four models are built from blocks, and the wheel's disc from a tube, and are then listed with
 * their names and options. Their fronts face towards negative z, where reels, slips and pointer
 * sit slightly before the surface behind them. Layers settle what shows over what: a part that
 * lies on another needs the higher number, or it may vanish behind it.
 */
const WOOD = 0x6b4a30;
const PLANKS = 0x8c6a44;
const RED = 0xb8402f;
const GOLD = 0xd8a640;
const PAPER = 0xe9d9b0;

/**
 * Packed here because the tube takes its colours as they are. Twelve columns go round the disc, so
 * the four colours come three times, and the last column, paper, meets the first, red. With a
 * number of columns that four does not divide, the pattern would break at the seam.
 */
const SECTORS = [RED, GOLD, 0x4a7a8a, PAPER].map(packColour);

/** A disc that faces the road, as high as a man. */
const wheel = join(
  block({ colour: WOOD, from: 0, to: 10, foot: [40, 22] }),
  ...[-14, 14].map((x) =>
    block({ colour: WOOD, from: 10, to: 118, foot: [5, 5], at: [x, 12], covered: true }),
  ),
  upon(
    placed(
      tube(
        (_, column) => SECTORS[column % SECTORS.length],
        12,
        { up: -4, reach: [56, 56] },
        { up: 4, reach: [56, 56] },
      ),
      { tipped: 90, at: [0, 118, 0] },
    ),
  ),
  upon(block({ colour: GOLD, from: 111, to: 125, foot: [7, 7], at: [0, -6] }), 2),
  upon(block({ colour: RED, from: 168, to: 190, foot: [3, 3], top: [9, 3], at: [0, -4] }), 3),
);

/**
 * The reels stand at z -25 and are one deep to either side, so their backs touch the cabinet's
 * front at -24. They need layer 3, as the cabinet has 2. The lever at x 47 begins at 44, clear of
 * the cabinet, which ends at 40.
 */
const machine = join(
  block({ colour: RED, from: 0, to: 70, foot: [40, 28], covered: true }),
  upon(block({ colour: GOLD, from: 70, to: 76, foot: [44, 32] })),
  upon(block({ colour: RED, from: 76, to: 140, foot: [40, 24] }), 2),
  ...[-24, 0, 24].map((x) =>
    upon(block({ colour: PAPER, from: 86, to: 128, foot: [9, 1], at: [x, -25] }), 3),
  ),
  upon(block({ colour: GOLD, from: 140, to: 160, foot: [44, 28], top: [26, 12] }), 3),
  block({ colour: WOOD, from: 80, to: 130, foot: [3, 3], at: [47, 0] }),
  upon(block({ colour: GOLD, from: 128, to: 142, foot: [6, 6], at: [47, 0], sides: 6 })),
);

/**
 * Two rows of four slips, from 66 to 102 and from 112 to 148, within the planks' 52 to 158. Adding
 * the row shifts the colours by one, so no slip has its own colour above or below it: the first
 * column has green below and gold above.
 */
const taskBoard = join(
  ...[-48, 48].map((x) => block({ colour: WOOD, from: 0, to: 166, foot: [5, 5], at: [x, 0] })),
  block({ colour: PLANKS, from: 52, to: 158, foot: [46, 3], covered: true }),
  ...[0, 1].flatMap((row) =>
    [-30, -10, 10, 30].map((x, column) =>
      upon(
        block({
          colour: [0x7d9a3c, GOLD, RED, 0x8a5a90][(column + row) % 4],
          from: 66 + row * 46,
          to: 102 + row * 46,
          foot: [8, 1],
          at: [x, -5],
        }),
        2,
      ),
    ),
  ),
);

/**
 * Each part that rests on the one before has the next layer. The paper begins at 100, inside the
 * lid that goes from 98 to 103, and so seems to stick in a slot.
 */
const ballotBox = join(
  block({ colour: WOOD, from: 0, to: 56, foot: [20, 20], covered: true }),
  upon(block({ colour: PLANKS, from: 56, to: 62, foot: [28, 26] })),
  upon(block({ colour: 0x4a6a8a, from: 62, to: 98, foot: [22, 18], covered: true }), 2),
  upon(block({ colour: 0x3a5470, from: 98, to: 103, foot: [24, 20] }), 3),
  upon(block({ colour: PAPER, from: 100, to: 120, foot: [9, 1], lean: [3, 0] }), 4),
);

/**
 * Only the wheel is given a picture for the map.
 */
export const FAIR = {
  taskBoard: { name: "Task board", mesh: taskBoard, options: ["Read"] },
  ballotBox: { name: "Ballot box", mesh: ballotBox, options: ["Look at"] },
  fortuneWheel: {
    name: "Wheel of fortune",
    mesh: wheel,
    mapPicture: MAP_PICTURE.stall,
    options: ["Play"],
  },
  slotMachine: { name: "Slot machine", mesh: machine, options: ["Play"] },
} as const;
