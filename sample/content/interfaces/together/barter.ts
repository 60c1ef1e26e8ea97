// Two who trade: what each lays on the table, and beside it what the player can add.
import type { Part } from "../../../encode/interfaces";
import { buttonPair, hollow } from "../../art/windows";
import { bagSide } from "../goods/bagSide";
import { AMBER, button, CREAM, DIM, GOLD, grid, picture, text } from "../parts";
import { WINDOW, windowOf } from "../window";

export const BARTER = 3323;
export const BARTER_SIDE = 3321;
export const BARTER_INVENTORY = 3322;

export const BARTER_TITLE = 40_100;
export const OWN_GOODS = 40_101;
export const THEIR_GOODS = 40_102;
export const OWN_WORTH = 40_103;
export const THEIR_WORTH = 40_104;
export const THEIR_NAME = 40_105;
export const BARTER_STATE = 40_106;
export const ACCEPT_BARTER = 40_107;
export const DECLINE_BARTER = 40_108;

/**
 * Four by seven gives 28 places on each side of the table.
 */
const COLUMNS = 4;
const ROWS = 7;
const GAP = [8, 2] as const;
const HEAP = { width: 172, height: 242 } as const;
const MARGIN = 12;
const TOP = 64;
const heapBack = hollow(HEAP.width, HEAP.height);
/**
 * Both heaps share this grid, so they can differ only in their number and in what can be done with
 * the goods. An empty list of actions leaves a heap just to be looked at, as with THEIR_GOODS.
 */
const goods = (id: number, actions: readonly string[]) =>
  grid({ id, columns: COLUMNS, rows: ROWS, gap: GAP, looks: { actions } });

/**
 * One side of the table without its goods, which the window adds as grids after both heaps. The
 * player's heading is fixed and needs no number; the other's starts empty and is reached through
 * nameId. Without a nameId the spread adds nothing, so the text gets no id key at all, rather than
 * one that is undefined.
 */
const heap = (x: number, nameId: number | undefined, name: string, worth: number): Part[] => [
  [
    x,
    47,
    text(name, {
      font: "bold",
      colour: GOLD,
      centred: HEAP.width,
      ...(nameId !== undefined && { id: nameId }),
    }),
  ],
  [x, TOP, picture(heapBack)],
  [x, TOP + 245, text("", { id: worth, font: "small", colour: AMBER, centred: HEAP.width })],
];

const RIGHT = WINDOW.width - MARGIN - HEAP.width;
/**
 * The strip between the heaps, from the right edge of the left one to the left edge of the right
 * one. The state, the buttons and the warning are centred in it, so wider heaps make it narrower.
 */
const MIDDLE = { x: MARGIN + HEAP.width, width: RIGHT - MARGIN - HEAP.width } as const;
const wide = buttonPair(106, 26);
/**
 * The 106 is the width given to buttonPair above; the two have to change together to keep the
 * buttons centred.
 */
const BUTTON_X = MIDDLE.x + (MIDDLE.width - 106) / 2;

export const barterWindow = windowOf(
  { id: BARTER, firstPart: 40_120, title: "Trade", titleId: BARTER_TITLE },
  [
    ...heap(MARGIN, undefined, "You give", OWN_WORTH),
    ...heap(RIGHT, THEIR_NAME, "", THEIR_WORTH),
    [
      MARGIN + 10,
      TOP + 3,
      goods(OWN_GOODS, [
        "Take back 1",
        "Take back 5",
        "Take back 10",
        "Take back All",
        "Take back X",
      ]),
    ],
    [RIGHT + 10, TOP + 3, goods(THEIR_GOODS, [])],
    [MIDDLE.x, 96, text("", { id: BARTER_STATE, colour: CREAM, centred: MIDDLE.width })],
    [BUTTON_X, 190, button(wide, "Accept", { id: ACCEPT_BARTER, tooltip: "Accept" })],
    [BUTTON_X, 222, button(wide, "Decline", { id: DECLINE_BARTER, tooltip: "Decline" })],
    [
      MIDDLE.x,
      272,
      text("Nothing changes\\nhands before both\\nhave accepted.", {
        font: "small",
        colour: DIM,
        centred: MIDDLE.width,
      }),
    ],
  ],
);

/**
 * Offers the same amounts in the same order as "Take back" in the window: 1, 5, 10, All, X.
 */
export const barterSide = bagSide(BARTER_SIDE, 40_180, "Offer", {
  id: BARTER_INVENTORY,
  looks: { actions: ["Offer 1", "Offer 5", "Offer 10", "Offer All", "Offer X"] },
});
