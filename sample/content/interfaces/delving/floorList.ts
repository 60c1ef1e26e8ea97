// All floors below the inn, to choose from. The client lights up the one under the pointer, says what it is
// like there, and lets the list be moved.
import type { Part } from "../../../encode/interfaces";
import { delvingBack, flourish, SHAFT, SHAFT_HEIGHT, shaft } from "../../art/delving";
import { arranged, at, drawn, fromStart, group, pixels } from "../arranged";
import { WINDOW, WINDOW_TOP } from "../window";
import {
  area,
  block,
  centredWords,
  cross,
  delvingWindow,
  GOLD_TEXT,
  graphic,
  stoneButton,
  words,
} from "./stone";

export const FLOOR_LIST = 75_000;
export const FLOORS = SHAFT.floors;
/**
 * The floors take consecutive numbers from here, so floor 1 is 75_039 and floor 3 is 75_041. A
 * change here moves both cellOf and floorOf, which have to agree.
 */
const FIRST_CELL = 75_039;
export const cellOf = (floor: number): number => FIRST_CELL + floor - 1;
/**
 * Undoes cellOf: 75_039 gives 1 and 75_041 gives 3. A number in front of the first cell or past
 * the last floor gives undefined, so a caller can tell a click on a floor from a click on another
 * button.
 */
export const floorOf = (button: number): number | undefined =>
  button >= FIRST_CELL && button < FIRST_CELL + SHAFT.floors ? button - FIRST_CELL + 1 : undefined;
/** Marks the floor that the player has chosen. */
export const CHOSEN = 75_760;
export const CHOSEN_TEXT = 75_761;
export const GO_DOWN = 75_762;
/**
 * The label has a number apart from its button's, so that its text can be addressed alone.
 */
const GO_DOWN_LABEL = 75_764;

/**
 * Floors count from 1, hence the floor - 1: floor 1 lies at SHAFT.firstFloor itself, floor 3 two
 * floor heights below it. The place is measured from the top of the whole shaft, not from the
 * window.
 */
export const floorPlace = (floor: number) => ({
  x: 0,
  y: SHAFT.firstFloor + (floor - 1) * SHAFT.floor,
});

const VIEW = { x: 12, y: 48, width: SHAFT.width, height: 274 } as const;
const PAGE = { x: 284, y: 48, width: 216, height: 274 } as const;

/**
 * PAGE is measured from the top of the window, but the back is drawn from WINDOW_TOP down, so that
 * much is taken off its y.
 */
const back = delvingBack(WINDOW.width, WINDOW.height - WINDOW_TOP, "Where to?", [
  { ...PAGE, y: PAGE.y - WINDOW_TOP },
]);

/** Both scroll together, the second one over the first. */
const scrolling = (id: number, parts: readonly Part[]): Part => {
  // The looks that group has made are kept and the scroll height is added to them. Both layers get
  // the same height and the same view, without which the marks would drift away from their floors.
  const layer = group(parts, { id });
  return arranged(
    { ...layer, looks: { ...layer.looks, scrollHeight: SHAFT_HEIGHT } },
    {
      x: fromStart(VIEW.x),
      width: pixels(VIEW.width),
      y: fromStart(VIEW.y),
      height: pixels(VIEW.height),
    },
  );
};

/** In strips: the client leaves out a picture whose lower end isn't in sight. */
const rock = Array.from({ length: Math.ceil(SHAFT_HEIGHT / SHAFT.floor) }, (_, strip) => {
  const y = strip * SHAFT.floor;
  // The last strip may be shorter than a floor: a shaft of 100 in strips of 30 would give four,
  // the last one 10 high. Cutting a full strip there would reach past the end of the shaft.
  const height = Math.min(SHAFT.floor, SHAFT_HEIGHT - y);
  return drawn(0, y, shaft.cut({ x: 0, y, width: SHAFT.width, height }));
});

/**
 * These have a number and an option but no picture, so the rock drawn before them stays in sight.
 */
const floors = Array.from({ length: SHAFT.floors }, (_, index) => {
  const { x, y } = floorPlace(index + 1);
  const option = `Choose floor ${index + 1}`;
  return at(x, y, graphic(cellOf(index + 1), SHAFT.width, SHAFT.floor, option));
});

/**
 * Both marks begin upon the first floor, across the full width of the shaft. They have numbers of
 * their own, by which they can be moved to another floor.
 */
const row = (id: number, colour: number, trans: number): Part =>
  at(0, SHAFT.firstFloor, block(SHAFT.width, SHAFT.floor, colour, { id, trans }));

export const floorList = delvingWindow(
  FLOOR_LIST,
  [
    drawn(0, WINDOW_TOP, back),
    scrolling(75_037, [...rock, ...floors]),
    scrolling(75_741, [row(CHOSEN, 0xc9402c, 130), row(75_742, 0xffe9a0, 150)]),
    area(VIEW.x + VIEW.width + 2, VIEW.y, 16, VIEW.height, [], { id: 75_749 }),
    area(PAGE.x, PAGE.y, PAGE.width, PAGE.height, [
      at(12, 12, words("Under the pointer", { colour: 0x7a2f1c, font: "bold" })),
      drawn(10, 24, flourish(PAGE.width - 20)),
      at(12, 42, words("Floor")),
      at(62, 42, words("1", { id: 75_747, font: "bold", width: 60 })),
      at(12, 62, words("It is")),
      at(62, 62, words("Frozen", { id: 75_748, font: "bold", width: 90 })),
      at(12, 104, words("Your next floor", { colour: 0x7a2f1c, font: "bold" })),
      drawn(10, 116, flourish(PAGE.width - 20)),
      at(12, 134, words("", { id: CHOSEN_TEXT, font: "bold", width: 150 })),
      ...[
        "Whatever its number, it begins at the",
        "foot of the ladder. The inn has tried to",
        "find out why, and has stopped.",
      ].map((line, index) => centredWords(0, 166 + index * 15, PAGE.width, line)),
      stoneButton(48, 228, {
        id: GO_DOWN,
        width: 120,
        height: 30,
        label: "Settle on it",
        labelId: GO_DOWN_LABEL,
        colour: GOLD_TEXT,
        option: "Settle on it",
      }),
    ]),
    ...cross(75_024),
  ],
  75_100,
);
