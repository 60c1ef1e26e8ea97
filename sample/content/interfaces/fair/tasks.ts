// The board of the village's tasks. The client draws the cards, and tells the server of clicks on their
// padlocks.
import { buttonPair, hollow } from "../../art/windows";
import { AMBER, button, CREAM, layer, picture, text } from "../parts";
import { WINDOW, windowOf } from "../window";

export const TASK_BOARD = 163_000;
const CARDS = 163_020;
export const HOLDS = 163_021;
export const STANDING = 163_022;
export const OTHER_TASKS = 163_023;

/** Four cards in each of two rows. */
const BOARD = { width: 406, height: 202 } as const;
const LEFT = (WINDOW.width - BOARD.width) / 2;
const TOP = 114;
const wide = buttonPair(116, 24);

export const taskBoard = windowOf(
  { id: TASK_BOARD, firstPart: 163_030, title: "What the village needs done" },
  [
    [LEFT - 6, TOP - 6, picture(hollow(BOARD.width + 12, BOARD.height + 12))],
    [LEFT, TOP, layer(BOARD.width, BOARD.height, [], { id: CARDS })],
    [LEFT - 4, TOP - 54, text("", { id: STANDING, font: "bold", colour: AMBER })],
    [LEFT - 4, TOP - 28, text("", { id: HOLDS, font: "small", colour: CREAM })],
    [
      298,
      TOP - 62,
      button(wide, "Other tasks", { id: OTHER_TASKS, tooltip: "Ask for other tasks" }),
    ],
  ],
);
