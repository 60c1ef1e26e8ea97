// The store for deal credits and the calendar of votes. The client draws both whole; here is only what it
// reads, and what answers clicks upon its picture.
import type { Interface, Part } from "../../../encode/interfaces";
import { grid, hotspot, layer, unseen } from "../parts";
import { closingAround, WINDOW } from "../window";

/** Where the client's picture lies in the window. */
const [LEFT, TOP] = [6, 5];
const PICTURE = { width: 500, height: 323 } as const;

/** What answers clicks comes first: the picture hides what it draws anew. */
const panel = (canvas: number, parts: readonly Part[]): readonly Part[] => [
  ...parts,
  closingAround(LEFT + 478, TOP + 3),
  [LEFT, TOP, layer(PICTURE.width, PICTURE.height, [], { id: canvas })],
];

export const DEAL_STORE = 167_000;
export const DEALS = 167_002;
export const DEAL_COUNT = 8;
export const FIRST_BUY = 167_010;
export const DEAL_STATE = 167_021;
const COLUMNS = 4;

export const dealStore: Interface = {
  type: 0,
  id: DEAL_STORE,
  firstPart: 167_030,
  looks: WINDOW,
  parts: panel(167_001, [
    [
      0,
      0,
      grid({
        id: DEALS,
        columns: COLUMNS,
        rows: DEAL_COUNT / COLUMNS,
        gap: [90, 0],
        looks: { actions: ["Price", "Buy"] },
      }),
    ],
    ...Array.from(
      { length: DEAL_COUNT },
      (_, at): Part => [0, 0, hotspot(72, 22, "", { id: FIRST_BUY + at })],
    ),
    [0, 0, unseen(DEAL_STATE)],
  ]),
};

export const VOTES = 28_200;
export const CLAIM = 28_210;
export const STREAK = 28_215;
export const NEXT_RESET = 28_217;
export const REWARDS = 28_222;
export const VOTE_STATE = 28_287;
export const DAYS = 30;

export const voteStreak: Interface = {
  type: 0,
  id: VOTES,
  firstPart: 28_230,
  looks: WINDOW,
  parts: panel(28_286, [
    [LEFT + 20, TOP + 282, hotspot(149, 25, "", { id: CLAIM })],
    [0, 0, grid({ id: REWARDS, columns: DAYS, rows: 1, looks: { realHide: true } })],
    [0, 0, unseen(STREAK)],
    [0, 0, unseen(NEXT_RESET)],
    [0, 0, unseen(VOTE_STATE)],
  ]),
};
