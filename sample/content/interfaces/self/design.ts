// The mirror, in which players choose what they look like. The client knows its buttons by what they are
// for, steps through the parts and colours by itself, and sends what has been chosen.
import type { Component, Part } from "../../../encode/interfaces";
import { buttonPair, choicePair, hollow, stepPairs } from "../../art/windows";
import { ACTION, button, CREAM, GOLD, model, picture, text } from "../parts";
import { windowOf } from "../window";

export const MIRROR_WINDOW = 3559;

/** The first of a pair of buttons steps back, the second on. */
const CONTENT = { firstPart: 300, firstColour: 314, man: 324, woman: 325, done: 326, preview: 327 };

/** By their numbers among the parts of the body. */
const PARTS = [
  [0, "Hair"],
  [1, "Beard"],
  [2, "Shirt"],
  [3, "Sleeves"],
  [5, "Legs"],
] as const;
const COLOURS = ["Hair", "Shirt", "Legs", "Shoes", "Skin"].map((name, at) => [at, name] as const);

const COLUMN = 146;
const [LEFT, MIDDLE, RIGHT, TOP] = [14, 166, 352, 54];
const STEP = 24;
const ROW = 32;
const FIRST_ROW = 58;

const [back, on] = stepPairs(STEP);

/** A name between two arrows. */
const stepper = (x: number, y: number, contentType: number, name: string): readonly Part[] => [
  [x, y, button(back, "", { tooltip: `${name}: back`, looks: { contentType } })],
  [x, y + 6, text(name, { colour: CREAM, centred: COLUMN - 20 })],
  [
    x + COLUMN - 20 - STEP,
    y,
    button(on, "", { tooltip: `${name}: next`, looks: { contentType: contentType + 1 } }),
  ],
];

const steppers = (
  x: number,
  first: number,
  names: readonly (readonly [at: number, name: string])[],
): readonly Part[] =>
  names.flatMap(([at, name], row) =>
    stepper(x + 10, TOP + FIRST_ROW + row * ROW, first + 2 * at, name),
  );

const heading = (words: string): Component => text(words, { font: "bold", colour: GOLD });

const [dark, lit] = choicePair(84, 26);
const gender = (x: number, name: string, contentType: number): readonly Part[] => [
  [
    x,
    TOP + 236,
    picture(dark, {
      lit,
      looks: { contentType, atActionType: ACTION.button, tooltip: `Choose ${name.toLowerCase()}` },
    }),
  ],
  [x, TOP + 243, text(name, { colour: CREAM, centred: 84 })],
];

const sides = hollow(COLUMN, 266);

export const mirrorWindow = windowOf(
  { id: MIRROR_WINDOW, firstPart: MIRROR_WINDOW + 1, title: "In the Mirror" },
  [
    [LEFT, TOP, picture(sides)],
    [RIGHT, TOP, picture(sides)],
    [MIDDLE, TOP, picture(hollow(180, 226))],
    [
      MIDDLE,
      TOP,
      model(MIRROR_WINDOW + 60, 180, 226, {
        contentType: CONTENT.preview,
        zoom: 500,
        modelOffsetY: 108,
      }),
    ],
    [LEFT + 10, TOP + 34, heading("Your looks")],
    ...steppers(LEFT, CONTENT.firstPart, PARTS),
    [RIGHT + 10, TOP + 34, heading("Your colours")],
    ...steppers(RIGHT, CONTENT.firstColour, COLOURS),
    ...gender(MIDDLE + 2, "Man", CONTENT.man),
    ...gender(MIDDLE + 94, "Woman", CONTENT.woman),
    [
      RIGHT + 10,
      TOP + 222,
      button(buttonPair(COLUMN - 20, 26), "That's me", {
        tooltip: "Keep these looks",
        looks: { contentType: CONTENT.done },
      }),
    ],
  ],
);
