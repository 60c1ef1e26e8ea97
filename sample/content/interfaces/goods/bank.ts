// The bank: some hundred slots behind a row of tabs, and beside it what the player can put in. The tabs
// lie where the client takes things that are dropped on them.
import type { Part } from "../../../encode/interfaces";
import { buttonPair, choicePair, hollow } from "../../art/windows";
import { ACTION, AMBER, button, CREAM, grid, isOn, layer, picture, text } from "../parts";
import { windowOf } from "../window";
import { bagSide } from "./bagSide";

/**
 * The bank's window and the side panel for depositing are put together here from fixed component
 * numbers. Two variables steer what is lit: one holds the position of the open tab, the other the
 * position of the chosen amount. Tabs and amounts are prepared as flat lists of parts, plate
 * before label, and then spread into the window. The slots lie in a layer that scrolls, so the
 * list can be far taller than the window.
 */
export const BANK = 5292;
export const BANK_SLOTS = 5382;
/** What the slots scroll in. */
export const BANK_LIST = 5385;
export const BANK_SIDE = 5063;
export const BANK_INVENTORY = 5064;
export const BANK_FILLED = 38_801;
export const FIRST_BANK_TAB = 38_810;
export const FIRST_QUANTITY = 38_820;
/** Names the number that the player has chosen. */
export const OTHER_LABEL = 38_826;
export const DEPOSIT_CARRIED = 38_830;
export const DEPOSIT_WORN = 38_831;

/** Which tab is open, and how many things one click moves. */
export const OPEN_BANK_TAB = 8300;
/**
 * Holds a position in AMOUNTS, not an amount: 2 stands for "10", 3 for "X" and 4 for "All".
 */
export const QUANTITY = 1301;
export const OTHER_QUANTITY = 1302;

const COLUMNS = 10;
const ROWS = 40;
export const BANK_SIZE = COLUMNS * ROWS;
const GAP = [12, 6] as const;

export const BANK_TABS = 8;
/**
 * The width is the step from tab to tab; the plate is one narrower, which leaves a gap of 1
 * between neighbours.
 */
const TAB = { x: 28, y: 46, width: 47, height: 31 };
const [plainTab, openTab] = choicePair(TAB.width - 1, TAB.height);

/**
 * Position 0 is the view of everything, so the numbered tabs run from 1 to 7, and the number on a
 * tab equals the value that lights it.
 */
const tabs = Array.from({ length: BANK_TABS }, (_, at): Part[] => {
  const x = TAB.x + at * TAB.width;
  return [
    [
      x,
      TAB.y,
      picture(plainTab, {
        id: FIRST_BANK_TAB + at,
        lit: openTab,
        conditions: isOn(OPEN_BANK_TAB, at),
        looks: {
          atActionType: ACTION.choose,
          tooltip: at === 0 ? "View everything" : `View tab ${at}`,
        },
      }),
    ],
    [x, TAB.y + 9, text(at === 0 ? "All" : String(at), { colour: CREAM, centred: TAB.width - 1 })],
  ];
}).flat();

/**
 * Ten columns of 32 with gaps of 12 take 428, and with the 6 before them 434, so they just fit.
 */
const LIST = { width: 440, height: 208 } as const;

const AMOUNTS = [
  { label: "1", x: 74, width: 28 },
  { label: "5", x: 104, width: 28 },
  { label: "10", x: 134, width: 28 },
  { label: "X", x: 164, width: 58, id: OTHER_LABEL },
  { label: "All", x: 224, width: 28 },
] as const;

/**
 * What is left in named is the id of the "X" label, or nothing for the others, so just that label
 * gets a fixed number and can be renamed.
 */
const quantities = AMOUNTS.flatMap(({ label, x, width, ...named }, at): Part[] => {
  const [plain, chosen] = choicePair(width, 24);
  return [
    [
      x,
      82,
      picture(plain, {
        id: FIRST_QUANTITY + at,
        lit: chosen,
        conditions: isOn(QUANTITY, at),
        looks: {
          // Which number "X" is, the server has to ask first.
          atActionType: label === "X" ? ACTION.button : ACTION.choose,
          tooltip: `Withdraw-${label}`,
        },
      }),
    ],
    [x, 88, text(label, { ...named, font: "small", colour: CREAM, centred: width })],
  ];
});

const wide = buttonPair(81, 24);

/**
 * The scroll height follows from rows and gap: 40 * (32 + 6) + 4 = 1524, seen through an opening
 * of 208.
 */
export const bankWindow = windowOf({ id: BANK, firstPart: 38_840, title: "The Bank of Vestrel" }, [
  [400, 28, text("", { id: BANK_FILLED, font: "small", colour: AMBER })],
  ...tabs,
  [26, 112, picture(hollow(LIST.width + 20, LIST.height + 4))],
  [
    28,
    114,
    layer(
      LIST.width,
      LIST.height,
      [
        [
          6,
          4,
          grid({
            id: BANK_SLOTS,
            columns: COLUMNS,
            rows: ROWS,
            gap: GAP,
            looks: {
              actions: ["Withdraw-1", "Withdraw-5", "Withdraw-10", "Withdraw-All", "Withdraw-X"],
              deleteOnDrag2: true,
            },
          }),
        ],
      ],
      { id: BANK_LIST, scrollHeight: ROWS * (32 + GAP[1]) + 4 },
    ),
  ],
  [28, 88, text("Amount:", { font: "small", colour: AMBER })],
  ...quantities,
  [256, 82, button(wide, "Store carried", { id: DEPOSIT_CARRIED, tooltip: "Deposit inventory" })],
  [339, 82, button(wide, "Store worn", { id: DEPOSIT_WORN, tooltip: "Deposit worn items" })],
]);

export const bankSide = bagSide(BANK_SIDE, 38_950, "Deposit", {
  id: BANK_INVENTORY,
  looks: {
    actions: ["Store 1", "Store 5", "Store 10", "Store All", "Store X"],
    deleteOnDrag2: true,
  },
});
