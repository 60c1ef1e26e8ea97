// What players can show with their bodies.
import type { Part } from "../../../encode/interfaces";
import { emoteSigns } from "../../art/emoteSigns";
import { buttonPair } from "../../art/windows";
import type { MotionName } from "../../people/sequences";
import { AMBER, button, GOLD, picture, text } from "../parts";
import { sidePanel } from "../window";

/**
 * Builds the emotes tab from one list. A button's id is FIRST_EMOTE plus the emote's place in
 * EMOTES, and emoteOf turns that id back into label and motion. The signs are read by the same
 * place, so both lists must keep one order.
 */
export const EMOTES_TAB = 38_300;
const FIRST_EMOTE = 38_301;

const EMOTES: readonly (readonly [label: string, motion: MotionName])[] = [
  ["Wave", "waving"],
  ["Guard", "onGuard"],
  ["Punch", "punch"],
  ["Cast", "casting"],
  ["Hammer", "hammering"],
  ["Rake", "raking"],
];

/**
 * Component 38_303 gives place 2, the punch. A number outside the list gives undefined, which
 * callers must expect.
 */
export const emoteOf = (component: number) => EMOTES[component - FIRST_EMOTE];

const plates = buttonPair(54, 62);
const COLUMNS = 3;

export const emotesTab = sidePanel(EMOTES_TAB, FIRST_EMOTE + EMOTES.length, [
  [0, 8, text("Emotes", { font: "fancy", colour: GOLD, centred: 190 })],
  ...EMOTES.flatMap(([label], at): Part[] => {
    // Three to a line: place 4 is in column 1 of row 1, so it stands at 68, 110.
    const [x, y] = [8 + (at % COLUMNS) * 60, 40 + Math.floor(at / COLUMNS) * 70];
    return [
      [x, y, button(plates, "", { id: FIRST_EMOTE + at, tooltip: label })],
      [x + 15, y + 9, picture(emoteSigns[at])],
      [x, y + 42, text(label, { font: "small", colour: AMBER, centred: 54 })],
    ];
  }),
]);
