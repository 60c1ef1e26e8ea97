// A page that says what a player has earned.
import type { Interface } from "../../../encode/interfaces";
import { slotPlate } from "../../art/slots";
import { page } from "../../art/windows";
import { grid, INK, picture, written } from "../parts";
import { closing, WINDOW } from "../window";

/**
 * Lays out a small page with a greeting, an empty title, an empty text and a row of item slots.
 * The empty parts and the grid carry ids, so they can be filled by number; the plates behind the
 * slots are plain pictures.
 */
export const REWARD = 39_000;
export const REWARD_TITLE = 39_001;
export const REWARD_TEXT = 39_002;
export const REWARD_ITEMS = 39_003;
const REWARD_SLOTS = 3;

const SIZE = { width: 340, height: 230 };
const [LEFT, TOP] = [(WINDOW.width - SIZE.width) / 2, 48];
/**
 * Half the width of the row: three slots of 32 pixels and two gaps of 26 make 148. The plates step
 * by 58, which is 32 + 26, so the gap and the step must change together.
 */
const FIRST_SLOT = WINDOW.width / 2 - 74;

export const rewardPage: Interface = {
  type: 0,
  id: REWARD,
  firstPart: 39_010,
  looks: WINDOW,
  parts: [
    [LEFT, TOP, picture(page(SIZE.width, SIZE.height))],
    ...closing(LEFT + SIZE.width - 32, TOP + 14),
    [LEFT, TOP + 28, written("Well done!", SIZE.width, { font: "fancy" })],
    [LEFT, TOP + 58, written("", SIZE.width, { id: REWARD_TITLE, font: "bold", colour: INK })],
    [LEFT, TOP + 82, written("", SIZE.width, { id: REWARD_TEXT })],
    ...[0, 1, 2].map(
      (slot) => [FIRST_SLOT + slot * 58 - 2, TOP + 140, picture(slotPlate)] as const,
    ),
    [
      FIRST_SLOT,
      TOP + 142,
      grid({ id: REWARD_ITEMS, columns: REWARD_SLOTS, rows: 1, gap: [26, 0] }),
    ],
  ],
};
