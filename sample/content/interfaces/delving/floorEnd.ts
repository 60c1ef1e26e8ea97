// The screen at a floor's end. The client's scripts play it: they count the floor's worth up, show one
// after the other what changed it, and keep the rows of the party in order. Each component has the number
// that they know it by.
import type { Component, Part } from "../../../encode/interfaces";
import {
  barred,
  delvingBack,
  flame,
  flourish,
  halo,
  member,
  rooms,
  scoreBoard,
  tokens,
  trough,
  veil,
} from "../../art/delving";
import { LAMP, skipButton, skipSize } from "../../art/stone";
import {
  allBut,
  arranged,
  at,
  centred,
  drawn,
  fromEnd,
  fromStart,
  group,
  hidden,
  pixels,
  shareOf,
} from "../arranged";
import { CREAM } from "../parts";
import { WINDOW, WINDOW_TOP } from "../window";
import { floorEndId as id } from "./components";
import {
  area,
  block,
  centredWords,
  cross,
  delvingWindow,
  graphic,
  type Writing,
  words,
} from "./stone";

export const FLOOR_END = 76_000;
export const SKIP = id(13);
export const TOKENS_WON = id(331);
/** The lamps of the party, by their places. */
export const LAMPS = [322, 321, 320, 319, 318].map(id);
export const LEAVE_FLOOR = id(328);

const RED_INK = 0x7a2f1c;

/** Three sheets side by side. */
const SHEET = { y: 47, height: 276 } as const;
const WORTH = { ...SHEET, x: 8, width: 189 };
const CHANGES = { ...SHEET, x: 202, width: 148 };
/** Some titles are as long as this is wide. */
const PARTY = { ...SHEET, x: 355, width: 149 };
const SHEETS = [WORTH, CHANGES, PARTY];

const back = delvingBack(
  WINDOW.width,
  WINDOW.height - WINDOW_TOP,
  "The floor is done",
  SHEETS.map((sheet) => ({ ...sheet, y: sheet.y - WINDOW_TOP })),
);

const ink = (number: number, text = "", writing: Writing = {}): Component =>
  words(text, { ...writing, id: id(number) });
const red = (number: number, text: string, writing: Writing = {}): Component =>
  ink(number, text, { colour: RED_INK, ...writing });

/** As large as the layer around it is by now, but for its last columns. */
const card = (without = 0, y = 0): readonly Part[] => {
  const whole = { y: fromStart(y), width: allBut(without), height: allBut(y) };
  return [arranged(block(1, 1, 0xd6c08c), whole), arranged({ type: 3, colour: 0x8a6a3c }, whole)];
};

// ── What the floor was worth ──

const LEFT = 8;
/** Where the numbers begin. */
const COUNT = 132;

/** Grows and fades behind a number that comes up. */
const burst = (around: number, flash: number, y: number): Part =>
  area(
    COUNT - 30,
    y - 4,
    84,
    20,
    [arranged({ ...block(90, 45, 0xffe9a0), id: id(flash) }, { x: centred(), y: centred() })],
    { id: id(around) },
  );

const FULL = 173;
const bar = (number: number, width: number, height: number, colour: number): Part =>
  arranged(
    { ...block(width, height, colour), id: id(number) },
    { width: shareOf(0), height: shareOf(1) },
  );

const worth = [
  drawn(2, 20, halo(WORTH.width - 4, 60), id(186)),
  drawn(2, 82, halo(WORTH.width - 4, 28), id(37)),
  at(LEFT, 3, red(192, "What it was worth", { font: "bold" })),
  drawn(2, 15, flourish(WORTH.width - 4), id(17)),
  burst(22, 23, 26),
  burst(21, 24, 44),
  burst(20, 25, 62),
  at(LEFT + 10, 26, ink(240, "Floor 1:")),
  drawn(LEFT - 4, 24, member, id(187)),
  at(COUNT, 26, ink(241)),
  at(LEFT, 44, red(190, "+", { font: "bold" })),
  drawn(LEFT - 4, 42, flame, id(188)),
  at(LEFT + 10, 44, ink(227, "Prestige 1")),
  at(COUNT, 44, ink(228)),
  at(COUNT - 14, 62, red(191, "=", { font: "bold" })),
  at(COUNT - 14, 58, { ...block(50, 1, RED_INK), id: id(189) }),
  at(LEFT + 10, 62, ink(214, "Together")),
  at(COUNT, 62, ink(215)),
  area(
    4,
    84,
    WORTH.width - 8,
    24,
    [
      drawn(0, 0, scoreBoard(WORTH.width - 8, 24)),
      at(8, 8, red(38, "The whole floor", { font: "regular" })),
      at(COUNT - 4, 8, ink(39, "", { font: "bold" })),
    ],
    { id: id(19) },
  ),
  at(LEFT, 117, words("With all that changed it")),
  at(COUNT + 14, 117, ink(96, "100%", { font: "bold" })),
  drawn(LEFT - 2, 129, trough(FULL + 4, 12)),
  area(LEFT, 131, FULL, 8, [bar(112, FULL, 8, 0xc9882c)]),
  drawn(43, 146, skipButton[0], id(14)),
  at(43, 146, graphic(id(13), skipSize.width, skipSize.height, "Skip")),
  at(43 + 40, 155, ink(15, "Skip", { font: "bold", colour: CREAM, shadow: true })),
  at(43 + 2, 146 + skipSize.height, { ...block(skipSize.width - 4, 1, 0x8a6a3c), id: id(16) }),
];

/**
 * Unrolls in place of the button once all has been counted. What the party has to pay for hangs below it,
 * also when the player has skipped the rest.
 */
const outcome = area(3, 108, 183, 156, [
  area(0, 136, 183, 18, [at(4, 4, ink(94, "", { font: "small", colour: RED_INK }))], {
    id: id(84),
  }),
  area(
    0,
    38,
    183,
    1,
    [
      // While the layer is a single line there is nothing to see.
      ...card(0, 1),
      centredWords(0, 8, 183, "A tenth of it for the next floor", { font: "small" }),
      at(78, 24, ink(41, "", { font: "bold" })),
      drawn(12, 41, flourish(159)),
      drawn(24, 55, tokens[0], id(330)),
      hidden(drawn(24, 55, tokens[1], id(329))),
      at(48, 58, ink(331, "-Calculating-", { width: 130 })),
    ],
    { id: id(111) },
  ),
]);

// ── What changed it ──

const GAIN = 108;
const caption = (y: number, number: number, text: string): Part => at(LEFT, y, ink(number, text));
const gain = (y: number, number: number): Part => at(GAIN, y, ink(number, "", { font: "bold" }));

const MARKERS = [68, 69, 70] as const;
const RATIO = 92;

const changes = [
  drawn(1, 1, halo(CHANGES.width - 2, CHANGES.height - 2), id(53)),
  at(LEFT, 3, red(83, "How you did it", { font: "bold" })),
  drawn(2, 15, flourish(CHANGES.width - 4), id(18)),
  caption(25, 54, "Rooms found"),
  ...MARKERS.flatMap((number, size) => [
    drawn(LEFT + size * 31, 37, scoreBoard(27, 27), id(71 + size)),
    drawn(LEFT + 1 + size * 31, 38, rooms(size + 1), id(number)),
  ]),
  drawn(LEFT + 1 + 2 * 31, 38, barred, id(82)),
  gain(46, 74),
  caption(73, 55, "Left of your candle"),
  drawn(LEFT - 2, 85, trough(RATIO + 4, 12), id(64)),
  area(LEFT, 87, RATIO, 8, [bar(172, RATIO, 8, 0xb0502c)]),
  gain(87, 75),
  caption(106, 56, "Company : dangers"),
  drawn(LEFT, 117, member, id(78)),
  at(LEFT + 22, 120, ink(57)),
  drawn(LEFT + 62, 117, flame, id(80)),
  gain(120, 59),
  caption(139, 61, "Barrels searched"),
  gain(139, 76),
  caption(158, 62, "How dark it was"),
  drawn(LEFT, 169, flame, id(79)),
  at(LEFT + 22, 172, ink(58)),
  drawn(LEFT + 62, 169, flame, id(81)),
  gain(172, 60),
  caption(191, 63, "You were led"),
  gain(191, 77),
  caption(210, 65, "Wear and tear"),
  drawn(LEFT - 2, 221, trough(RATIO + 4, 17), id(66)),
  ...Array.from({ length: 15 }, (_, mark) =>
    at(LEFT + mark * 6, 223, graphic(id(146 + mark), 11, 13)),
  ),
  gain(226, 67),
];

// ── The party ──

const MEMBERS = [
  { row: 265, name: 309, line: undefined, arrow: 317, lamp: 322, glow: 323 },
  { row: 266, name: 267, line: 316, arrow: 275, lamp: 321, glow: 324 },
  { row: 276, name: 277, line: 274, arrow: 285, lamp: 320, glow: 325 },
  { row: 286, name: 287, line: 284, arrow: 295, lamp: 319, glow: 326 },
  { row: 296, name: 301, line: 294, arrow: 308, lamp: 318, glow: 327 },
];
const TITLES = 6;
const ROW = 50;

const party = MEMBERS.map(({ row, name, line, arrow, lamp, glow }, place): Part => {
  const parts = [
    ...card(1),
    ...(line === undefined
      ? []
      : [at(0, 0, { ...block(1, 1, 0x5a3a22), id: id(line) }, { width: shareOf(1) })]),
    at(21, 5, ink(name, "", { font: "bold" })),
    ...Array.from({ length: TITLES }, (_, title) => at(7, 19 + title * 13, ink(name + 1 + title))),
    arranged(graphic(id(arrow), 11, 11), { x: fromEnd(4), y: fromStart(4) }),
    arranged({ ...block(LAMP - 4, LAMP - 4), id: id(glow) }, { x: fromStart(6), y: fromStart(5) }),
    arranged(graphic(id(lamp), LAMP, LAMP, "Ready"), { x: fromStart(4), y: fromStart(3) }),
  ];
  return arranged(group(parts, { id: id(row) }), {
    x: fromStart(1),
    width: shareOf(1),
    y: fromStart(4 + place * ROW),
    height: pixels(ROW - 5),
  });
});

const screen = group(
  [
    drawn(0, WINDOW_TOP, back, id(251)),
    area(WORTH.x, WORTH.y, WORTH.width, WORTH.height, [...worth, outcome]),
    area(CHANGES.x, CHANGES.y, CHANGES.width, CHANGES.height, changes),
    area(PARTY.x, PARTY.y, PARTY.width, PARTY.height, [
      at(LEFT, 3, words("Party", { colour: RED_INK, font: "bold" })),
      area(4, 14, PARTY.width - 8, 260, party),
    ]),
    ...SHEETS.map(({ x, y, width, height }, sheet) =>
      drawn(x, y, veil(width, height), id(297 + sheet)),
    ),
    ...cross(LEAVE_FLOOR),
  ],
  { id: id(2) },
);

/**
 * The client puts the window into the middle of this layer, or so far from its lower right corner that it
 * lies in the same place.
 */
const AROUND = { width: WINDOW.width + 2 * 223, height: WINDOW.height + 2 * 165 } as const;

export const floorEnd = delvingWindow(
  FLOOR_END,
  [
    arranged(
      group(
        [
          arranged(group([arranged(screen)], { id: id(1) }), {
            x: centred(),
            width: pixels(WINDOW.width),
            y: centred(),
            height: pixels(WINDOW.height),
          }),
        ],
        { id: id(0) },
      ),
      {
        x: centred(),
        width: pixels(AROUND.width),
        y: centred(),
        height: pixels(AROUND.height),
      },
    ),
  ],
  id(0),
);
