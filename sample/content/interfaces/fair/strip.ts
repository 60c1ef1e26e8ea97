// Kesh's strip: a row of prizes that runs past a mark. The client draws it, and writes below it what was won.
import type { Part } from "../../../encode/interfaces";
import { RARITIES } from "../../art/fair";
import { buttonPair, hollow } from "../../art/windows";
import { button, CREAM, layer, picture, rectangle, text } from "../parts";
import { WINDOW, windowOf } from "../window";

export const STRIP = 166_000;
const PRIZES = 166_010;
export const DRAW_PRIZE = 166_011;
export const PRICE_OF_DRAW = 15;

const ROW = { width: 456, height: 93 } as const;
/** What the client writes reaches so far below the strip. */
const WORDS = 42;
const LEFT = (WINDOW.width - ROW.width) / 2;
const TOP = 74;
const wide = buttonPair(150, 24);

const NAMES = ["Common", "Useful", "Fine", "Rare", "Precious", "Unheard of"];
const legend = NAMES.flatMap((name, at): Part[] => [
  [LEFT + 8 + at * 75, 238, rectangle(9, 9, RARITIES[at])],
  [LEFT + 21 + at * 75, 238, text(name, { font: "small", colour: CREAM })],
]);

export const prizeStrip = windowOf({ id: STRIP, firstPart: 166_020, title: "Kesh's prizes" }, [
  [LEFT - 6, TOP - 6, picture(hollow(ROW.width + 12, ROW.height + WORDS + 12))],
  [LEFT, TOP, layer(ROW.width, ROW.height + WORDS, [], { id: PRIZES })],
  ...legend,
  [
    (WINDOW.width - 150) / 2,
    276,
    button(wide, `Draw one: ${PRICE_OF_DRAW} coins`, { id: DRAW_PRIZE, tooltip: "Draw" }),
  ],
]);
