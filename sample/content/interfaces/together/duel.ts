// What two agree upon before they fight: whether anything is at stake, and what. The client knows some of
// these components by their numbers, and puts others in their places when the server says so.
import type { Component, Interface, Part } from "../../../encode/interfaces";
import { buttonPair, hollow, tickBoxes } from "../../art/windows";
import { AMBER, button, CREAM, DIM, GOLD, grid, layer, link, picture, text } from "../parts";
import { sidePanel, WINDOW, windowOf } from "../window";

export const DUEL = 40_200;
export const DUEL_SIDE = 90_140;
export const AGREE = 90_015;

export const DUEL_AGAINST = 40_201;
export const DUEL_STATE = 40_202;
export const FOR_A_STAKE = 40_203;
export const OWN_BUSINESS = 40_204;
export const DUEL_INVENTORY = 40_205;
export const OPPONENT_NAME = 40_206;
export const OPPONENT_WORN = 40_207;

/** All that there is to see of the stakes, from the first to the last. */
export const STAKES = { first: 40_220, last: 40_225 } as const;
export const OWN_STAKE = 40_221;
export const THEIR_STAKE = 40_224;
export const THEIR_STAKE_NAME = 40_222;

const COLUMNS = 5;
const ROWS = 3;
export const STAKE_SLOTS = COLUMNS * ROWS;
const HEAP = { width: 216, height: 112 } as const;
const heapBack = hollow(HEAP.width, HEAP.height);
const [LEFT, RIGHT, STAKES_TOP] = [28, 268, 150];

interface Heap {
  readonly x: number;
  readonly title: string;
  readonly ids: readonly [title: number, slots: number, back: number];
  readonly actions: readonly string[];
}

const heap = ({ x, title, ids, actions }: Heap): Part[] => [
  [
    x,
    STAKES_TOP - 18,
    text(title, { id: ids[0], font: "bold", colour: GOLD, centred: HEAP.width }),
  ],
  [x, STAKES_TOP, picture(heapBack, { id: ids[2] })],
  [
    x + 12,
    STAKES_TOP + 4,
    grid({ id: ids[1], columns: COLUMNS, rows: ROWS, gap: [8, 4], looks: { actions } }),
  ],
];

/** The client puts one of the two ticks here. */
const tickPlace = layer(0, 0, []);
const TICK_X = 120;
/** As wide as a tick, which answers clicks as its words do. */
const BESIDE_TICK = " ".repeat(7);
const term = (id: number, words: string): Component =>
  link(`${BESIDE_TICK}${words}`, words, { id, width: 292, height: 18 });

const AGREE_WIDTH = 120;

/** The first and the fifteenth are the client's to exchange. */
const terms: readonly Part[] = [
  [TICK_X, 108, tickPlace],
  [0, 48, text("", { id: DUEL_AGAINST, font: "bold", colour: CREAM, centred: WINDOW.width })],
  [
    0,
    66,
    text("Wooden swords, ten points each. Whoever walks away has lost.", {
      font: "small",
      colour: AMBER,
      centred: WINDOW.width,
    }),
  ],
  [TICK_X, 88, term(FOR_A_STAKE, "Something is at stake")],
  [TICK_X, 109, term(OWN_BUSINESS, "Mind my own things, not my opponent's")],
  ...heap({
    x: LEFT,
    title: "You put in",
    ids: [STAKES.first, OWN_STAKE, STAKES.last],
    actions: ["Take back 1", "Take back 5", "Take back 10", "Take back All", "Take back X"],
  }),
  ...heap({
    x: RIGHT,
    title: "",
    ids: [THEIR_STAKE_NAME, THEIR_STAKE, THEIR_STAKE_NAME + 1],
    actions: [],
  }),
  [0, 266, text("", { id: DUEL_STATE, colour: CREAM, centred: WINDOW.width })],
  [
    (WINDOW.width - AGREE_WIDTH) / 2,
    284,
    button(buttonPair(AGREE_WIDTH, 26), "Accept", { id: AGREE, tooltip: "Accept" }),
  ],
  [
    0,
    314,
    text("Nobody fights before both have accepted.", {
      font: "small",
      colour: AMBER,
      centred: WINDOW.width,
    }),
  ],
  [TICK_X, 87, tickPlace],
];

export const duelWindow = windowOf({ id: DUEL, firstPart: 40_230, title: "A friendly duel" }, [
  [0, 0, layer(WINDOW.width, WINDOW.height, terms, { id: 90_100 })],
]);

const PANEL = { width: 190, height: 261 } as const;

const [empty, ticked] = tickBoxes;

/** What the client exchanges: the ticks, and the panels that take turns beside the window. */
export const duelParts: readonly Interface[] = [
  { ...picture(ticked), id: 90_112 },
  { ...picture(empty), id: 90_113 },
  sidePanel(DUEL_SIDE, DUEL_SIDE + 1, [[0, 0, layer(PANEL.width, PANEL.height, [])]]),
  sidePanel(90_160, 90_161, [
    [0, 4, text("Put in", { font: "bold", colour: GOLD, centred: PANEL.width })],
    [
      16,
      22,
      grid({
        id: DUEL_INVENTORY,
        columns: 4,
        rows: 7,
        gap: [10, 2],
        looks: { actions: ["Stake 1", "Stake 5", "Stake 10", "Stake All", "Stake X"] },
      }),
    ],
  ]),
  sidePanel(90_150, 90_151, [
    [0, 84, text("For the honour", { font: "bold", colour: GOLD, centred: PANEL.width })],
    [
      0,
      106,
      text("Your things stay in your bag.\\nOnly your good name\\nis at stake.", {
        font: "small",
        colour: DIM,
        centred: PANEL.width,
      }),
    ],
  ]),
  sidePanel(90_190, 90_191, [
    [0, 4, text("", { id: OPPONENT_NAME, font: "bold", colour: GOLD, centred: PANEL.width })],
    [0, 24, text("comes with this:", { font: "small", colour: AMBER, centred: PANEL.width })],
    [
      16,
      48,
      grid({ id: OPPONENT_WORN, columns: 4, rows: 4, gap: [10, 4], looks: { actions: [] } }),
    ],
  ]),
];
