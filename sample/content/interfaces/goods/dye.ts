// Where players dye their many-coloured cape: four boxes hold its colours, and each recipe fills them. The
// client changes all that by itself, and tells the server once the player is content.
import type { Component, Part } from "../../../encode/interfaces";
import { buttonPair, hollow } from "../../art/windows";
import { itemNumber } from "../../items/items";
import { button, CREAM, colourBox, GOLD, itemModel, picture, text } from "../parts";
import { windowOf } from "../window";

/** The client has two such windows, whose parts have the same numbers from these on. */
export const DYE_WINDOW = 99_109;
const FIRST_BOX = 99_149;
const FIRST_RECIPE = 99_232;
const NEXT_RECIPE = 8;
const FIRST_KEEP = 99_255;
const FIRST_LOAD = 99_258;
const [ACCEPT, CAPE, RESET] = [99_114, 99_113, 99_121];

/** From the collar down. */
export const RECIPES = [
  { name: "Sunset", colours: [0xf0c04a, 0xe07a34, 0xb0402e, 0x5c2440] },
  { name: "Meadow", colours: [0xe8e0b0, 0x9cbc50, 0x4f8a3c, 0x2c5a3a] },
  { name: "Night sky", colours: [0xc8d8f0, 0x6a8cc8, 0x3c4c90, 0x241f4c] },
] as const;

const [LEFT, RIGHT, TOP] = [14, 214, 54];
const wide = buttonPair(126, 26);
const narrow = buttonPair(46, 24);

const heading = (words: string): Component => text(words, { font: "bold", colour: GOLD });

const recipe = ({ name }: (typeof RECIPES)[number], row: number): readonly Part[] => {
  const y = TOP + 112 + row * 36;
  return [
    [RIGHT + 16, y + 6, text(name, { colour: CREAM })],
    ...[0, 1, 2, 3].map(
      (column): Part => [
        RIGHT + 76 + column * 26,
        y + 2,
        colourBox(FIRST_RECIPE + row * NEXT_RECIPE + column, 20),
      ],
    ),
    [RIGHT + 182, y, button(narrow, "Mix", { id: FIRST_LOAD + row, tooltip: `Mix ${name}` })],
    [RIGHT + 230, y, button(narrow, "Keep", { id: FIRST_KEEP + row, tooltip: `Keep as ${name}` })],
  ];
};

export const dyeWindow = windowOf(
  { id: DYE_WINDOW, firstPart: DYE_WINDOW - 100, title: "A Cape of Many Colours" },
  [
    [LEFT, TOP, picture(hollow(188, 266))],
    [RIGHT, TOP, picture(hollow(284, 266))],
    [
      LEFT,
      TOP,
      itemModel(CAPE, itemNumber("dyedCape"), 188, 266, { zoom: 330, modelOffsetY: 110 }),
    ],
    [RIGHT + 16, TOP + 12, heading("Your colours")],
    ...[0, 1, 2, 3].map(
      (at): Part => [RIGHT + 18 + at * 44, TOP + 36, colourBox(FIRST_BOX + at, 32)],
    ),
    [RIGHT + 16, TOP + 88, heading("Recipes")],
    ...RECIPES.flatMap(recipe),
    [RIGHT + 12, TOP + 228, button(wide, "Plain red", { id: RESET, tooltip: "Wash it" })],
    [RIGHT + 146, TOP + 228, button(wide, "Dye it", { id: ACCEPT, tooltip: "Dye the cape" })],
  ],
);
