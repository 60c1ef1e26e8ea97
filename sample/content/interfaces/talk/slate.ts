// The slate on which a player guesses a word, in place of the side tabs: the letters found, those that
// aren't in it, and the apples that the hen hasn't got yet.
import { slate } from "../../art/slate";
import { buttonPair } from "../../art/windows";
import { button, grid, picture, text } from "../parts";
import { sidePanel } from "../window";

export const SLATE = 45_300;
export const WORD = 45_301;
export const MISTAKES = 45_302;
export const STAKE = 45_303;
export const GUESS = 45_304;
export const GIVE_UP = 45_305;
export const APPLES = 6;

const CHALK = 0xe6ebe0;
const FAINT_CHALK = 0x9aa39c;
const COLUMNS = 3;
const half = buttonPair(80, 24);

export const slateSide = sidePanel(SLATE, 45_310, [
  [0, 0, picture(slate(190, 261))],
  [0, 16, text("Spelling", { font: "fancy", colour: CHALK, centred: 190 })],
  [0, 40, text("A mistake, an apple for the hen.", { font: "small", colour: CHALK, centred: 190 })],
  [35, 60, grid({ id: STAKE, columns: COLUMNS, rows: Math.ceil(APPLES / COLUMNS), gap: [12, 4] })],
  [0, 148, text("", { id: WORD, font: "bold", colour: CHALK, centred: 190 })],
  [0, 178, text("", { id: MISTAKES, colour: FAINT_CHALK, centred: 190 })],
  [13, 220, button(half, "Guess", { id: GUESS, tooltip: "Guess a letter" })],
  [97, 220, button(half, "Give up", { id: GIVE_UP, tooltip: "Give up" })],
]);
