// The well, into which the village throws what it can spare: how much there is, and the player's part of it.
import type { Interface } from "../../../encode/interfaces";
import { buttonPair, page } from "../../art/windows";
import { barParts } from "../bars";
import { button, picture, written } from "../parts";
import { closing, WINDOW } from "../window";

export const WELL = 101_000;
/** Reads like 40/100; the client fills the bar below it to that part. */
export const WELL_TEXT = 54_046;
/**
 * Not exported, as the client fills this bar from WELL_TEXT. SHARE_BAR is exported along with its
 * text.
 */
const WELL_BAR = { id: 54_056, width: 240, height: 12 } as const;
export const SHARE_TEXT = 101_001;
export const SHARE_BAR = { id: 101_006, width: 200, height: 6 } as const;
export const FIRST_GIFT = 101_010;
/**
 * The place in this list is added to FIRST_GIFT, so 1, 10 and 50 coins are the buttons 101_010,
 * 101_011 and 101_012. Whoever handles a press has to count back the same way, and the order
 * matters.
 */
export const GIFTS = [1, 10, 50] as const;

const SIZE = { width: 340, height: 236 } as const;
/**
 * Puts the page in the middle of the window's width; the parts below are placed from this corner.
 */
const [LEFT, TOP] = [(WINDOW.width - SIZE.width) / 2, 50];
const narrow = buttonPair(80, 24);

/**
 * Built by hand instead of with windowOf, because the page is smaller than the window and the
 * closing parts belong at the page's own right edge. Three buttons of 80, set 88 apart, take 256
 * of the 340, which leaves the 42 on either side. The bars are centred likewise: 50 + 240 + 50 and
 * 70 + 200 + 70.
 */
export const wellWindow: Interface = {
  type: 0,
  id: WELL,
  firstPart: 101_020,
  looks: WINDOW,
  parts: [
    [LEFT, TOP, picture(page(SIZE.width, SIZE.height))],
    ...closing(LEFT + SIZE.width - 32, TOP + 14),
    [LEFT, TOP + 22, written("The Well of Goodwill", SIZE.width, { font: "fancy" })],
    [LEFT, TOP + 50, written("The village saves for another bell.", SIZE.width)],
    [LEFT, TOP + 66, written("We have asked for a quieter one.", SIZE.width)],
    [LEFT, TOP + 92, written("", SIZE.width, { id: WELL_TEXT, font: "bold" })],
    ...barParts(LEFT + 50, TOP + 110, WELL_BAR),
    [LEFT, TOP + 132, written("", SIZE.width, { id: SHARE_TEXT })],
    ...barParts(LEFT + 70, TOP + 152, SHARE_BAR),
    ...GIFTS.map(
      (coins, at) =>
        [
          LEFT + 42 + at * 88,
          TOP + 180,
          button(narrow, coins === 1 ? "1 coin" : `${coins} coins`, {
            id: FIRST_GIFT + at,
            tooltip: "Throw in",
          }),
        ] as const,
    ),
  ],
};
