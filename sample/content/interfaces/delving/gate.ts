// Before one goes down: what can be settled about the floors below the inn, how dark they shall be, and what
// the innkeeper has to say about it all.
import type { Part } from "../../../encode/interfaces";
import { delvingBack, flourish, SHAFT, scoreBoard, shaft, tokens } from "../../art/delving";
import { at, drawn } from "../arranged";
import { CREAM } from "../parts";
import { WINDOW, WINDOW_TOP } from "../window";
import { area, centredWords, cross, delvingWindow, GOLD_TEXT, stoneButton, words } from "./stone";

const RED_INK = 0x7a2f1c;

export const GATE = 59_200;
export const TO_FLOORS = 59_293;
export const TO_REWARDS = 59_296;
export const TO_DARKNESS = 59_299;
/** The client leaves this one as it is. */
export const TO_ADVICE = 59_295;
/**
 * In the order of the three names on the page, which are matched to these by index: the next floor
 * is 59_301, the darkness 59_302 and the tokens 59_303. Changing one order without the other puts
 * a value beside the wrong name.
 */
export const STANDING = [59_301, 59_302, 59_303] as const;

/**
 * Takes the sheet as it lies in the window and shifts it up by WINDOW_TOP, since the picture is
 * itself drawn that far down. The same rectangle can then place both the sheet and the text upon
 * it.
 */
const backOf = (title: string, sheet: { x: number; y: number; width: number; height: number }) =>
  delvingBack(WINDOW.width, WINDOW.height - WINDOW_TOP, title, [
    { ...sheet, y: sheet.y - WINDOW_TOP },
  ]);

const GATE_PAGE = { x: 14, y: 50, width: 290, height: 270 } as const;
const LINES = [
  "There is always another floor.",
  "",
  "Take a candle. Take two. Whoever comes back",
  "up is given tokens for the way they went about",
  "it, and the old hen takes them for things that",
  "she has put by.",
];

/** As in the list of the floors. */
const inn = shaft.cut({ x: 37, y: 0, width: 160, height: SHAFT.firstFloor - 1 });

/**
 * The doors differ in height on the window, number and words alone. They stand 38 apart, at 116,
 * 154 and 192, and are 34 high, which leaves a gap of 4 between them.
 */
const door = (y: number, id: number, label: string, option: string): Part =>
  stoneButton(324, y, { id, width: 164, height: 34, label, option });

/**
 * Parts that come later lie over earlier ones, so the back is first. The innkeeper's button gets
 * no label, because one label is a single line: his three lines at 248, 263 and 278 and the golden
 * one at 298 are laid over its face, which reaches from 236 to 322. They come after it for that
 * reason.
 */
export const gate = delvingWindow(
  GATE,
  [
    drawn(0, WINDOW_TOP, backOf("Below the Inn", GATE_PAGE)),
    area(GATE_PAGE.x, GATE_PAGE.y, GATE_PAGE.width, GATE_PAGE.height, [
      ...LINES.map((line, index) => centredWords(0, 16 + index * 17, GATE_PAGE.width, line)),
      drawn(20, 128, flourish(GATE_PAGE.width - 40)),
      ...["Your next floor", "How dark it will be", "Your tokens"].flatMap((name, index) => [
        at(46, 150 + index * 22, words(name, { font: "bold", colour: RED_INK })),
        at(196, 150 + index * 22, words("", { id: STANDING[index], font: "bold", width: 90 })),
      ]),
      drawn(22, 190, tokens[0]),
    ]),
    drawn(326, 48, inn),
    door(116, TO_FLOORS, "Floors", "Choose a floor"),
    door(154, TO_DARKNESS, "Darkness", "Choose how dark it is"),
    door(192, TO_REWARDS, "Rewards", "Look at the rewards"),
    stoneButton(324, 236, {
      id: TO_ADVICE,
      width: 164,
      height: 86,
      option: "Ask the innkeeper",
    }),
    ...["The innkeeper", "says there is", "more to know."].map((line, index) =>
      centredWords(324, 248 + index * 15, 164, line, { colour: CREAM, shadow: true }),
    ),
    centredWords(324, 298, 164, "Ask him", {
      font: "bold",
      colour: GOLD_TEXT,
      shadow: true,
    }),
    ...cross(59_223),
  ],
  59_310,
);

export const DARKNESS = 79_600;
/** What the client lights up under the pointer. */
const FIRST_LINE = 79_640;
/**
 * The texts of the rows are numbered in steps of five, 79_640, 79_645 and so on to 79_665, while
 * the rows around them go up by one from FIRST_ROW.
 */
const LINES_APART = 5;
const FIRST_ROW = 79_690;
/**
 * The place in this list decides the number of the darkness, and the digit in the text is written
 * by hand, so both have to change together. There is room for ten rows before their numbers run
 * into DARKNESS_TEXT.
 */
export const DARKNESSES = [
  "1. Somebody has left all the lamps on",
  "2. Bright enough to read a letter",
  "3. Bright enough to find a letter",
  "4. One candle is plenty",
  "5. One candle is one too few",
  "6. As dark as it really is",
] as const;
export const darknessOf = (button: number): number | undefined => {
  // The test asks whether the list has such an index, so it follows the length of the list by
  // itself: 79_690 gives 1 and 79_695 gives 6, while 79_689 and 79_696 give undefined.
  const row = button - FIRST_ROW;
  return row in DARKNESSES ? row + 1 : undefined;
};
export const DARKNESS_TEXT = 79_700;
export const DARKNESS_SETTLED = 79_712;

const ROW = { width: 328, height: 25 } as const;
/**
 * Drawn once and shared by the six rows.
 */
const rowBoard = scoreBoard(ROW.width, ROW.height, true);
const DARKNESS_PAGE = { x: 92, y: 48, width: 328, height: 32 } as const;

/**
 * The rows begin at 94 and stand 29 apart, so the sixth lies at 239 and ends at 264, above the
 * button at 281. A seventh would end at 293 and run into it.
 */
export const darkness = delvingWindow(
  DARKNESS,
  [
    drawn(0, WINDOW_TOP, backOf("How dark shall it be?", DARKNESS_PAGE)),
    centredWords(0, 60, WINDOW.width, "The darker it is, the more of your tokens you keep."),
    ...DARKNESSES.map((line, index) => {
      const id = FIRST_LINE + index * LINES_APART;
      // The text is as wide as its row instead of being measured, and two spaces keep it off the
      // left edge.
      const text = at(0, 8, words(`  ${line}`, { id, font: "bold", width: ROW.width }));
      // The number and the option belong to the whole row, so a click beside the words counts too.
      // The text within keeps its own number.
      return area(92, 94 + index * 29, ROW.width, ROW.height, [drawn(0, 0, rowBoard), text], {
        id: FIRST_ROW + index,
        option: "Choose",
      });
    }),
    at(92, 291, words("", { id: DARKNESS_TEXT, colour: CREAM, shadow: true, width: 220 })),
    stoneButton(320, 281, {
      id: DARKNESS_SETTLED,
      width: 100,
      height: 30,
      label: "Settle on it",
      labelId: 79_714,
      colour: GOLD_TEXT,
      option: "Settle on it",
    }),
    ...cross(79_621),
  ],
  79_720,
);

export const ADVICE = 73_000;
/**
 * This is the number of the window's cross, so closing the window with it is what tells that the
 * advice has been read.
 */
export const ADVICE_READ = 73_020;
const ADVICE_PAGE = { x: 60, y: 50, width: 392, height: 268 } as const;
const ADVICE_LINES = [
  "Find as many rooms as you can.",
  "Somebody who comes along helps, if they like cheese.",
  "What is left of your candle counts.",
  "Look into the barrels. Nobody else does.",
  "",
  "The hen is where she has always been. Be polite:",
  "the floor is done when she says so.",
];

export const advice = delvingWindow(
  ADVICE,
  [
    drawn(0, WINDOW_TOP, backOf("The innkeeper's advice", ADVICE_PAGE)),
    ...ADVICE_LINES.map((line, index) => centredWords(0, 90 + index * 22, WINDOW.width, line)),
    ...cross(ADVICE_READ),
  ],
  73_030,
);
