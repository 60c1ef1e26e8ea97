// What the trainer would like players to do today, and how far they have come.
import type { Part } from "../../../encode/interfaces";
import { buttonPair, hollow } from "../../art/windows";
import { type Bar, barParts } from "../bars";
import type { Deed } from "../journal/deeds";
import { AMBER, button, CREAM, GOLD, model, picture, text } from "../parts";
import { windowOf } from "../window";

export const TODAY = 43_900;
export const TASK_GIVER = 43_901;
/** The client remembers when this text came. */
export const SET_BY = 82_004;
export const ALL_TODAY = { id: 43_902, width: 263, height: 12 } as const;
export const TAKE_PAY = 43_903;
/**
 * Counts start at 43_910 and bars at 43_920, so a task with index 10 would give its count the
 * number of the first bar.
 */
export const taskCountOf = (task: number): number => 43_910 + task;
export const taskBarOf = (task: number): Bar => ({ id: 43_920 + task, width: 263, height: 6 });

/**
 * The place of a task in this list gives its row and, through taskCountOf and taskBarOf, its
 * numbers. Putting the list in another order therefore changes which task a number means.
 */
export const TASKS: readonly {
  readonly deed: Deed;
  readonly times: number;
  readonly words: string;
}[] = [
  { deed: "ate", times: 2, words: "Eat twice. You look thin." },
  { deed: "talked", times: 3, words: "Have three conversations." },
  { deed: "pickedUp", times: 4, words: "Pick up four things. Bend your knees." },
  { deed: "waved", times: 1, words: "Wave. It keeps the shoulder warm." },
];

const RIGHT = 198;
const wide = buttonPair(120, 24);

/**
 * The model's box is 400 high, more than its frame of 272, which puts the middle of the box at 54
 * + 200 = 254, just above the text at 272. The tasks begin at 54, 96, 138 and 180; a fifth would
 * begin at 222 and run into "All together" at 232.
 */
export const todayWindow = windowOf({ id: TODAY, firstPart: 43_930, title: "Today's Exercises" }, [
  [14, 48, picture(hollow(156, 272))],
  [14, 54, model(TASK_GIVER, 156, 2 * 200, { contentType: 3291 })],
  [14, 272, text("", { id: SET_BY, font: "small", colour: AMBER, centred: 156 })],
  ...TASKS.flatMap(({ words }, at): Part[] => {
    const y = 54 + at * 42;
    return [
      [RIGHT, y, text(words, { colour: CREAM })],
      [RIGHT + 232, y + 1, text("", { id: taskCountOf(at), font: "small", colour: GOLD })],
      ...barParts(RIGHT, y + 19, taskBarOf(at)),
    ];
  }),
  [RIGHT, 232, text("All together", { font: "bold", colour: GOLD })],
  ...barParts(RIGHT, 252, ALL_TODAY),
  [RIGHT + 72, 284, button(wide, "Take your pay", { id: TAKE_PAY, tooltip: "Take your pay" })],
]);
