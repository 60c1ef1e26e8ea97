// What the player has at hand below the inn: a map with what is left of the candles, in place of the journal,
// and a letter that is easier to read against the light.
import type { Interface, Looks, Part } from "../../encode/interfaces";
import { letterPage } from "../art/candles";
import { hollow } from "../art/windows";
import { OSBERT } from "../people/below";
import { AMBER, CREAM, GOLD, layer, link, picture, text, written } from "./parts";
import { closing, sidePanel, WINDOW, WINDOW_TOP } from "./window";

export const VAULTS_TAB = 47_500;
/** Hidden until there is somebody who carries it. */
export const SECOND_CANDLE = 47_501;

/** Leads to all that there is to know about floors. */
export const TO_GATE = 47_502;

/** The client draws the map there. */
const MAP = 1501;
/** Small dungeons lie in the middle of a map for larger ones, from this far on. */
const MARGIN = { left: 64, top: 96 };
const ROOMS = 96;
const LEFT = (190 - ROOMS) / 2;
const TOP = 40;

/** The client's own components for two things that wane: their pictures, bars and numbers. */
const PICTURES = [144_902, 144_903] as const;
const BARS = [144_904, 144_905] as const;
const NUMBERS = [144_906, 144_907] as const;
const CANDLE = 50;

const candle = (whose: string, at: 0 | 1): readonly Part[] => [
  [12, 0, text(whose, { font: "small", colour: AMBER })],
  [10, 14, layer(0, 0, [], { id: BARS[at] })],
  [12, 10, layer(0, 0, [], { id: PICTURES[at] })],
  [48, 20, text("", { id: NUMBERS[at], font: "bold", colour: CREAM })],
];

export const vaultsTab = sidePanel(VAULTS_TAB, VAULTS_TAB + 10, [
  [0, 8, text("Below the Inn", { font: "fancy", colour: GOLD, centred: 190 })],
  [LEFT - 4, TOP - 4, picture(hollow(ROOMS + 8, ROOMS + 8))],
  [LEFT - MARGIN.left, TOP - MARGIN.top, layer(0, 0, [], { contentType: MAP })],
  [0, 150, layer(190, CANDLE, candle("Your candle", 0))],
  [0, 150 + CANDLE, layer(190, CANDLE, candle(`${OSBERT}'s candle`, 1), { id: SECOND_CANDLE })],
  [
    0,
    244,
    link("Floors and rewards", "Look at <col=ff9040>Floors and rewards", {
      id: TO_GATE,
      colour: AMBER,
      width: 190,
      centred: 190,
    }),
  ],
]);

export const LETTER = 47_550;
export const HOLD = 47_551;

/** The client turns it into something that lights up another component, wherever the pointer is upon it. */
const LIGHT = 41_760;
const LIT = 52;

/** Hardly darker than the page. */
const PALE = 0xd2bd8c;
const BROWN = 0x7a3a1c;
const RUST = 0xb0502c;

const underPointer = (colour: number): Looks => ({
  disabledMouseOverColor: colour,
  enabledMouseOverColor: colour,
});

const letterLines = [
  "To whoever comes after me:",
  "",
  "The cheese is behind the door.",
  "The door is behind its lock.",
  "The key is in one of the barrels next door:",
];

export const letter: Interface = {
  type: 0,
  id: LETTER,
  firstPart: LETTER + 2,
  looks: WINDOW,
  parts: [
    [0, 0, layer(0, 0, [], { id: LIGHT })],
    [56, WINDOW_TOP, picture(letterPage)],
    ...closing(426, WINDOW_TOP + 12),
    ...letterLines.map((line, at) => [56, 66 + at * 19, written(line, 400)] as const),
    [
      164,
      172,
      // Without a size of its own, so that the pointer alone doesn't light it up.
      text("the one in the middle, of course.", {
        id: LIT,
        colour: PALE,
        shadow: false,
        looks: underPointer(BROWN),
      }),
    ],
    [
      156,
      270,
      link("Hold it against the candle", "Use <col=ff9040>Candle", {
        id: HOLD,
        colour: BROWN,
        width: 200,
        centred: 200,
        shadow: false,
        looks: underPointer(RUST),
      }),
    ],
  ],
};
