// A man of straw on a post, to practise fighting on. He doesn't mind.
import { packColour } from "../../encode/colour";
import { block, join } from "../models/mesh";
import { placed } from "../models/placed";
import { type Paint, tube } from "../models/surface";

const STRAW = packColour(0xd2ab52);
const DARK_STRAW = packColour(0xb08a3c);
const SACK = packColour(0xc9b48a);
/**
 * Left unpacked, like the colour of the wood and the eyes, because these go to block. What tube is
 * given here is packed first.
 */
const ROPE = 0x7a4a2e;
const WOOD = 0x6b4a30;

/** Straw is never of one colour. */
const straw: Paint = (row, column) => ((row * 3 + column) % 4 === 0 ? DARK_STRAW : STRAW);

/**
 * Built upright, then rolled onto its side and put at shoulder height. Its length of 56 starts 14
 * from the middle and so ends at 70. The rope sits where the straw is thinnest, at 42.
 */
const arm = (side: number) =>
  placed(
    join(
      tube(
        straw,
        7,
        { up: 0, reach: [8, 8] },
        { up: 34, reach: [9, 9] },
        { up: 42, reach: [6, 6] },
        { up: 56, reach: [12, 12] },
      ),
      block({ colour: ROPE, from: 39, to: 44, foot: [8, 8], sides: 7 }),
    ),
    { rolled: side * 90, at: [side * 14, 128, 0] },
  );

/**
 * The parts overlap in height so that no gap shows: the post ends at 62 inside a body that begins
 * at 48, the head starts at 144 below the body's top of 146, and the hat at 173 below the head's
 * 180.
 */
export const strawMan = join(
  block({ colour: WOOD, from: 0, to: 62, foot: [5, 5], sides: 6 }),
  tube(
    straw,
    9,
    { up: 48, reach: [25, 21] },
    { up: 62, reach: [17, 14] },
    { up: 84, reach: [19, 15] },
    { up: 118, reach: [24, 17] },
    { up: 138, reach: [17, 13] },
    { up: 146, reach: [8, 8] },
  ),
  block({ colour: ROPE, from: 60, to: 67, foot: [18, 15], sides: 9 }),
  arm(-1),
  arm(1),
  tube(
    SACK,
    8,
    { up: 144, reach: [8, 8] },
    { up: 152, reach: [14, 14] },
    { up: 168, reach: [15, 15] },
    { up: 180, reach: [9, 9] },
  ),
  ...[-6, 6].map((x) =>
    block({ colour: 0x2c221c, from: 161, to: 166, foot: [2, 1], at: [x, -14] }),
  ),
  tube(
    straw,
    10,
    { up: 173, reach: [30, 30] },
    { up: 177, reach: [17, 17] },
    { up: 190, reach: [12, 12] },
    { up: 194, reach: [4, 4] },
  ),
);
