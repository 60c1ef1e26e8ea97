// What a player may make at the forge. The server fills the cards: each is one thing, with what it takes.
import type { Part } from "../../../encode/interfaces";
import { board, choicePair, hollow } from "../../art/windows";
import { RECIPES } from "../../items/recipes";
import { barParts } from "../bars";
import { ACTION, AMBER, CREAM, GOLD, isOn, layer, model, picture, text } from "../parts";
import { WINDOW, windowOf } from "../window";

/**
 * Builds the forge window: a row of amounts, a text and a bar for the work, and below them a card
 * for each recipe in a layer of its own. The cards begin without names or needs, and their ids are
 * counted from the recipe's place in RECIPES, so that each can be filled alone. The chosen amount
 * is held in the variable AMOUNT, which lights one of the buttons.
 */
export const FORGE = 42_700;
export const CARDS = 42_701;
/**
 * The card, its item, its name and its needs each have a run of ten numbers. Recipe 10 would get
 * 42_720 here, which is already the item of recipe 0, so places must stay below ten.
 */
export const cardOf = (recipe: number): number => 42_710 + recipe;
export const cardItemOf = (recipe: number): number => 42_720 + recipe;
export const cardNameOf = (recipe: number): number => 42_730 + recipe;
export const cardNeedsOf = (recipe: number): number => 42_740 + recipe;
export const FIRST_AMOUNT = 42_750;
export const WORK = 42_760;
export const WORK_BAR = { id: 42_761, width: 180, height: 10 } as const;

/** How many pieces a click on a card makes. */
export const AMOUNT = 8230;
/**
 * The variable holds the place in this list, not the number of pieces: 0 means one, 1 means five
 * and 2 means all. A new order changes what a stored value means.
 */
export const AMOUNTS = ["1", "5", "All"] as const;

export const CARD_ROW = 100;
const COLUMNS = 3;
const CARD = { width: 152, height: CARD_ROW - 6 } as const;
/**
 * Three cards of 152 with two gaps of 4 fill the 464 pixels exactly.
 */
const LIST = { width: 464, height: 208 } as const;

const plate = board(CARD.width, CARD.height);
const dish = hollow(CARD.width - 12, 50);

/**
 * Places run from left to right, then down: recipe 4 stands at 156, 100. The model has the same
 * corner and size as the dish and comes after it, so that the item lies on top.
 */
const card = (at: number): readonly Part[] => {
  const x = (at % COLUMNS) * (CARD.width + 4);
  const y = Math.floor(at / COLUMNS) * CARD_ROW;
  return [
    [
      x,
      y,
      picture(plate, { id: cardOf(at), looks: { atActionType: ACTION.button, tooltip: "Make" } }),
    ],
    [x + 6, y + 6, picture(dish)],
    [x + 6, y + 6, model(cardItemOf(at), CARD.width - 12, 50)],
    [x, y + 61, text("", { id: cardNameOf(at), font: "bold", colour: GOLD, centred: CARD.width })],
    [
      x,
      y + 76,
      text("", { id: cardNeedsOf(at), font: "small", colour: CREAM, centred: CARD.width }),
    ],
  ];
};

const [plain, chosen] = choicePair(32, 24);
/**
 * The picture's condition compares AMOUNT with this button's place, so just one of the three can
 * be lit at a time.
 */
const amounts = AMOUNTS.flatMap((label, at): Part[] => [
  [
    72 + at * 34,
    66,
    picture(plain, {
      id: FIRST_AMOUNT + at,
      lit: chosen,
      conditions: isOn(AMOUNT, at),
      looks: { atActionType: ACTION.choose, tooltip: `Make ${label.toLowerCase()}` },
    }),
  ],
  [72 + at * 34, 72, text(label, { font: "small", colour: CREAM, centred: 32 })],
]);

/**
 * The ids of the parts built here end below 42_770, where the numbering of the other parts begins.
 */
export const forgeWindow = windowOf(
  { id: FORGE, firstPart: 42_770, title: "What would you like to make?" },
  [
    [14, 110, picture(hollow(WINDOW.width - 28, LIST.height + 8))],
    [
      18,
      114,
      layer(
        LIST.width,
        LIST.height,
        RECIPES.flatMap((_, at) => card(at)),
        { id: CARDS },
      ),
    ],
    [18, 72, text("Amount:", { font: "small", colour: AMBER })],
    ...amounts,
    [200, 64, text("", { id: WORK, font: "small", colour: AMBER })],
    ...barParts(200, 81, WORK_BAR),
  ],
);
