// Small deeds that everybody can do in the village; a variable ticks each.
import type { Part } from "../../../encode/interfaces";
import { buttonPair, tickBoxes } from "../../art/windows";
import { button, CREAM, GOLD, isOn, picture, text } from "../parts";
import { sidePanel } from "../window";

/**
 * The tab lists ten deeds, each with a box that its own variable ticks, below a button for the
 * exercises. The order of DEEDS gives both the rows and the variables, so the tab and deedVariable
 * agree without a second list.
 */
export const DEEDS_TAB = 38_250;
/** Opens a window of its own. */
export const EXERCISES = 38_290;
const FIRST_VARIABLE = 8200;

export const DEEDS = {
  ate: "Eat something",
  dressed: "Put something on",
  pickedUp: "Pick something up",
  dropped: "Drop something",
  talked: "Talk with a villager",
  bought: "Buy something",
  sold: "Sell something",
  saved: "Put something in the bank",
  prayed: "Say a prayer",
  waved: "Wave at somebody",
} as const;

export type Deed = keyof typeof DEEDS;

/**
 * Keys and values of an object come in the same order, so a name's position here is the row of its
 * words in the tab.
 */
const names = Object.keys(DEEDS);
/**
 * "ate" gives 8200 and "waved" 8209. A deed put in the middle shifts the variables of those after
 * it.
 */
export const deedVariable = (deed: Deed): number => FIRST_VARIABLE + names.indexOf(deed);

const [empty, ticked] = tickBoxes;
const wide = buttonPair(130, 22);

export const deedsTab = sidePanel(DEEDS_TAB, DEEDS_TAB + 1, [
  [0, 8, text("Achievements", { font: "fancy", colour: GOLD, centred: 190 })],
  [30, 28, button(wide, "Today's exercises", { id: EXERCISES, tooltip: "Read" })],
  ...Object.values(DEEDS).flatMap((words, at): Part[] => [
    [12, 59 + at * 19, picture(empty, { lit: ticked, conditions: isOn(FIRST_VARIABLE + at) })],
    [34, 60 + at * 19, text(words, { colour: CREAM })],
  ]),
]);
