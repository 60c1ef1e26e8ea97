// How the player fights.
import type { Part } from "../../../encode/interfaces";
import type { Varbit } from "../../../encode/people";
import type { Painting } from "../../../paint/Painting";
import { energyCells } from "../../art/energy";
import { skillIcons } from "../../art/skillIcons";
import { choicePair, tickBoxes } from "../../art/windows";
import { ACTION, AMBER, CREAM, GOLD, isOn, layer, picture, READ, text } from "../parts";
import { sidePanel } from "../window";

export const COMBAT_TAB = 36_700;
/** The server sets it to what the player holds. */
export const WEAPON_NAME = 36_701;
/** What the client knows by itself once the player has clicked. */
export const STYLE = 43;
export const FIGHTS_BACK = 172;
export const FIGHT_BACK = 36_752;

/** Each has its own number, one after the other. */
const FIRST_STYLE = 36_760;

interface Style {
  readonly name: string;
  readonly trains: string;
  /** The same by their numbers. */
  readonly skills: readonly number[];
  readonly icon: Painting;
}

/**
 * Strength comes third, after defence. The numbers in skills follow this order too: 0 attack, 1
 * defence, 2 strength.
 */
const [attack, defence, strength] = skillIcons;
/**
 * The place in this list is the value of STYLE that lights the style up, the step from FIRST_STYLE
 * to its button, and what styleAt looks up. Moving an entry changes all three at once.
 */
const STYLES: readonly Style[] = [
  { name: "Accurate", trains: "Attack", skills: [0], icon: attack },
  { name: "Aggressive", trains: "Strength", skills: [2], icon: strength },
  { name: "Controlled", trains: "All three", skills: [0, 1, 2], icon: skillIcons[3] },
  { name: "Defensive", trains: "Defence", skills: [1], icon: defence },
];
/**
 * Gives undefined outside 0 to 3, so a number from styleOf can be handed over unchecked.
 */
export const styleAt = (at: number): Style | undefined => STYLES[at];
/**
 * Doesn't look whether the button is a style at all: 36_762 gives 2, but 36_752 gives -8.
 */
export const styleOf = (component: number): number => component - FIRST_STYLE;

const [plain, chosen] = choicePair(84, 62);

const style = ({ name, trains, icon }: Style, at: number): readonly Part[] => {
  // Two in a row: the fourth, at 3, lands at 98 across and 120 down. The steps of 90 and 68 leave
  // 6 between buttons of 84 by 62.
  const [x, y] = [8 + (at % 2) * 90, 52 + Math.floor(at / 2) * 68];
  const select = { atActionType: ACTION.choose, tooltip: `Select ${name}` };
  return [
    [
      x,
      y,
      picture(plain, {
        id: FIRST_STYLE + at,
        lit: chosen,
        conditions: isOn(STYLE, at),
        looks: select,
      }),
    ],
    [x + 33, y + 8, picture(icon)],
    [x, y + 30, text(name, { font: "small", colour: CREAM, centred: 84 })],
    [x, y + 43, text(trains, { font: "small", colour: AMBER, centred: 84 })],
  ];
};

const [empty, ticked] = tickBoxes;

/** Only there with a weapon that has such an attack. */
export const SPECIAL = 36_750;
export const SPECIAL_BAR = 36_751;
/** Whether the next blow is to be one. */
export const SPECIAL_CHOSEN = 301;
/** A part of a variable, in tenths of a percent. */
export const SPECIAL_ENERGY = 1;
/**
 * Ten bits, 0 to 9, hold up to 1023, enough for the 1000 tenths of a full bar.
 */
export const combatVarbits: ReadonlyMap<number, Varbit> = new Map([
  [SPECIAL_ENERGY, { variable: 300, lowest: 0, highest: 9 }],
]);

const BAR = { width: 174, height: 28 } as const;
const [calm, tense] = choicePair(BAR.width, BAR.height);
const CELLS = 10;
const [spent, filled] = energyCells;
/**
 * Read by the cells and by the text alike. The cells compare it in tenths of a percent, and the
 * text divides it by 10, so 250 is written as 25%.
 */
const energy = READ.partOf(SPECIAL_ENERGY);

/**
 * The clickable back comes first, then the cells, then the text over both. The layer has its own
 * number, so the bar can be hidden or shown as one.
 */
const specialBar = layer(
  BAR.width,
  BAR.height,
  [
    [
      0,
      0,
      picture(calm, {
        id: SPECIAL_BAR,
        lit: tense,
        conditions: isOn(SPECIAL_CHOSEN),
        looks: { atActionType: ACTION.toggle, tooltip: "Use <col=00ff00>Special Attack" },
      }),
    ],
    ...Array.from({ length: CELLS }, (_, cell): Part => {
      // A cell lights up when its whole tenth is there: the first at 100, the last at 1000. With
      // 250, two are lit and the third stays dark until 300.
      const conditions = [{ reads: energy, is: "at least", value: (cell + 1) * 100 }] as const;
      return [7 + cell * 16, 17, picture(spent, { lit: filled, conditions })];
    }),
    [
      0,
      3,
      text("Special attack: %1%", {
        font: "small",
        colour: CREAM,
        centred: BAR.width,
        values: [[...energy, ...READ.dividedBy(10)]],
      }),
    ],
  ],
  { id: SPECIAL },
);

/**
 * Its parts are numbered from 36_702 because the two numbers before that are the tab and the
 * weapon's name. The styles end at 182 and the tick box begins at 203. The box is 130 wide, from
 * 34 to 164, so that a click on the words beside it toggles it as well.
 */
export const combatTab = sidePanel(COMBAT_TAB, COMBAT_TAB + 2, [
  [0, 8, text("Unarmed", { id: WEAPON_NAME, font: "fancy", colour: GOLD, centred: 190 })],
  [0, 30, text("Combat level: %1", { colour: CREAM, centred: 190, values: [READ.combatLevel] })],
  ...STYLES.flatMap(style),
  [
    34,
    203,
    picture(empty, {
      id: FIGHT_BACK,
      lit: ticked,
      conditions: isOn(FIGHTS_BACK),
      looks: { atActionType: ACTION.toggle, tooltip: "Toggle auto retaliate", width: 130 },
    }),
  ],
  [56, 204, text("Fight back", { colour: CREAM })],
  [8, 226, specialBar],
]);
