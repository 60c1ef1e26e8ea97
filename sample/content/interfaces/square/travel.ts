// Where the teleports lead: a list that the client itself searches, so all of its numbers are the client's.
import type { Part } from "../../../encode/interfaces";
import { hollow } from "../../art/windows";
import { ACTION, AMBER, GOLD, layer, picture, text, textField, WHITE } from "../parts";
import { windowOf } from "../window";

/** By tiles of the land. */
export const DESTINATIONS = [
  { name: "The village", about: "Market, bank and bell", x: 97, y: 95 },
  { name: "The fair", about: "Games and prizes", x: 109, y: 96 },
  { name: "The lookout", about: "Mind the ladder", x: 106, y: 90 },
  { name: "The mill", about: "It shakes a little", x: 73, y: 83 },
  { name: "The farm", about: "Beyond the river", x: 152, y: 101 },
  { name: "The old stones", about: "For those who pray", x: 39, y: 111 },
  { name: "The jetty", about: "The lake in the south", x: 92, y: 43 },
  { name: "The gorge", about: "The path by the water", x: 122, y: 160 },
  { name: "The long bridge", about: "High above the gorge", x: 117, y: 151 },
  { name: "The old ruin", about: "Nobody has lived there for long", x: 157, y: 153 },
] as const;

/**
 * The numbers run upward from here: the window, then the list at 79_037, the rows from 79_038, and
 * the search field at 79_499 with the window's firstPart right behind it.
 */
export const TRAVEL = 79_030;
const LIST = 79_037;
export const FIRST_ROW = 79_038;
const SEARCH = 79_499;

/**
 * Each row takes seven numbers, though rowOf gives out just three of them: 0 for the back, 1 for
 * what there is, and 6 for the name. Up to 65 rows fit before the search field; the last number of
 * a 66th would be 79_499 itself.
 */
const ROW_PARTS = 7;
/** Of a row's parts, the one that says what there is, and the name, which the search reads. */
const [ABOUT, NAME] = [1, 6];
export const LAST_ROW = FIRST_ROW + DESTINATIONS.length * ROW_PARTS - 1;

/**
 * Only the back of a row counts as its button. 79_052 is 14 past the first row, and 14 / 7 = 2
 * gives the lookout; 79_044 is the name in the first row, leaves a remainder of 6 and gives
 * undefined. Numbers before or after the rows give undefined too, since the list has no such
 * index.
 */
export const destinationOf = (button: number) => {
  const part = button - FIRST_ROW;
  return part % ROW_PARTS === 0 ? DESTINATIONS[part / ROW_PARTS] : undefined;
};

const WIDTH = 400;
const rowBack = hollow(WIDTH, 19);
const searchBack = hollow(180, 18);

/** The client gives them their places. */
const rowOf = ({ name, about }: (typeof DESTINATIONS)[number], row: number): readonly Part[] => {
  const id = FIRST_ROW + row * ROW_PARTS;
  // Lowers the article for the middle of a sentence: "Travel to the mill". A plain string as the
  // pattern changes just the first match.
  const destination = name.replace("The", "the");
  return [
    [
      0,
      0,
      picture(rowBack, {
        id,
        looks: {
          atActionType: ACTION.button,
          tooltip: `Travel to ${destination}`,
          hoverType: id + NAME,
        },
      }),
    ],
    [0, 0, text(about, { id: id + ABOUT, font: "small", colour: AMBER, looks: { width: 280 } })],
    [
      0,
      0,
      text(name, {
        id: id + NAME,
        font: "small",
        looks: { disabledMouseOverColor: WHITE },
      }),
    ],
  ];
};

export const travelWindow = windowOf(
  { id: TRAVEL, firstPart: SEARCH + 1, title: "Where to?", looks: { hasInputField: true } },
  [
    [56, 70, picture(searchBack)],
    [60, 73, textField(SEARCH, "Search", { colour: GOLD, width: 174 })],
    [56, 114, layer(WIDTH, 208, DESTINATIONS.flatMap(rowOf), { id: LIST })],
  ],
);
