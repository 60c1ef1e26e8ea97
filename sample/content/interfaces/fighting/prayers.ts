// The prayers: a variable for each tells whether it is on, and lights the plate behind its sign.
import type { Condition, Part } from "../../../encode/interfaces";
import { mix, type Painting, rgb } from "../../../paint/Painting";
import { circle } from "../../../paint/shapes";
import { crisp, emboss, GOLD as PIP, picture as painted } from "../../art/materials";
import { skillIcons } from "../../art/skillIcons";
import { choicePair, faded } from "../../art/windows";
import { ACTION, AMBER, CREAM, GOLD, hint, isOn, picture, READ, text } from "../parts";
import { sidePanel } from "../window";

/**
 * One table, PRAYERS, yields both side panels: the prayer book and the choice of quick prayers. A
 * prayer's position in the table, added to a first number, gives its plate's component, its
 * variable and, in the book, its hint; the same position picks its cell in the grid. Plates light
 * by those variables but signs by the player's level, so both panels can share one list of signs.
 */
export const PRAYER_BOOK = 5608;
const FIRST_PRAYER = 37_901;
const FIRST_VARIABLE = 8100;

/** Skills whose signs the prayers bear. */
const SKILL = {
  attack: 0,
  defence: 1,
  strength: 2,
  hitpoints: 3,
  ranged: 4,
  prayer: 5,
  magic: 6,
} as const;

interface Prayer {
  readonly name: string;
  readonly level: number;
  readonly sign: keyof typeof SKILL;
  /** From 1 to 3. */
  readonly strength: number;
  /** What others see over the player's head. */
  readonly overhead?: number;
}

/**
 * The test is against undefined because 0 is a real overhead: Shield from Blades has it, and a
 * plain truth test would drop it.
 */
const prayer = (
  level: number,
  name: string,
  sign: keyof typeof SKILL,
  strength: number,
  overhead?: number,
): Prayer => ({ name, level, sign, strength, ...(overhead !== undefined && { overhead }) });

/**
 * The order fixes the numbers. Iron Hide stands at 11, so its plate is 37_912 with variable 8111,
 * its quick plate 39_112 with variable 8411, and its cell the second in the third row. A prayer
 * put in the middle shifts all of these for those after it.
 */
export const PRAYERS: readonly Prayer[] = [
  prayer(1, "Thick Hide", "defence", 1),
  prayer(4, "Strong Arm", "strength", 1),
  prayer(7, "Clear Eye", "attack", 1),
  prayer(8, "Steady Hand", "ranged", 1),
  prayer(9, "Open Mind", "magic", 1),
  prayer(10, "Stone Hide", "defence", 2),
  prayer(13, "Bear's Arm", "strength", 2),
  prayer(16, "Cat's Eye", "attack", 2),
  prayer(19, "Swift Healing", "hitpoints", 1),
  prayer(22, "Hawk's Hand", "ranged", 2),
  prayer(25, "Bright Mind", "magic", 2),
  prayer(28, "Iron Hide", "defence", 3),
  prayer(31, "Giant's Arm", "strength", 3),
  prayer(34, "Eagle's Eye", "attack", 3),
  prayer(37, "Shield from Spells", "magic", 3, 2),
  prayer(40, "Shield from Arrows", "ranged", 3, 1),
  prayer(43, "Shield from Blades", "prayer", 3, 0),
  prayer(46, "Song of Dawn", "prayer", 1, 4),
  prayer(49, "Second Wind", "hitpoints", 2),
  prayer(52, "Last Word", "hitpoints", 3, 3),
];

/** The client shows it in the prayers' place while quick prayers are chosen. */
const QUICK_PRAYERS = 69_250;
const FIRST_QUICK_PRAYER = 39_101;
const FIRST_QUICK_VARIABLE = 8400;

/**
 * Checks no range: the result is a position in PRAYERS just for components 37_901 to 37_920, and
 * others give a negative number or one past the end.
 */
export const prayerOf = (component: number): number => component - FIRST_PRAYER;
export const prayerVariable = (at: number): number => FIRST_VARIABLE + at;
export const quickPrayerOf = (component: number): number => component - FIRST_QUICK_PRAYER;
export const quickPrayerVariable = (at: number): number => FIRST_QUICK_VARIABLE + at;

const COLUMNS = 5;
const CELL = 36;
const [plain, lit] = choicePair(34, 34);

/**
 * The pips are centred on x = 15 and lie 6 apart: strength 1 puts one at 15, strength 2 at 12 and
 * 18, strength 3 at 9, 15 and 21.
 */
const signOf = ({ sign, strength }: Prayer): Painting =>
  crisp(
    painted(30, 30, (on) => {
      on.draw(skillIcons[SKILL[sign]], 6, 3);
      for (let pip = 0; pip < strength; pip++) {
        emboss(
          on,
          circle(15 + (pip - (strength - 1) / 2) * 6, 25.5, 1.5),
          mix(PIP, rgb(0xd08a3a), 0.3),
          2,
        );
      }
    }),
  );

/**
 * Reads the same value as the second number of the points line, not the first, so a sign stays lit
 * when points run low. The level itself is enough: 13 lights Bear's Arm.
 */
const can = (level: number): readonly Condition[] => [
  { reads: READ.fullLevel(SKILL.prayer), is: "at least", value: level },
];

/** The plates behind the signs, each lit by a variable of its own. */
const plates = (firstPlate: number, firstVariable: number, verb: string, hasHints = false) =>
  PRAYERS.map(
    ({ name, level }, at): Part => [
      5 + (at % COLUMNS) * CELL,
      34 + Math.floor(at / COLUMNS) * CELL,
      picture(plain, {
        id: firstPlate + at,
        lit,
        conditions: isOn(firstVariable + at),
        looks: {
          atActionType: ACTION.toggle,
          ...(hasHints && { hoverType: FIRST_HINT + at }),
          tooltip: `${verb} <col=ff9040>${name} <col=ffffff>(level ${level})`,
        },
      }),
    ],
  );

/**
 * The plates function above uses this before its declaration, which works because its first call
 * comes later, in prayerBook. A call moved above this line would throw.
 */
const FIRST_HINT = 39_180;
/** Over nothing that anybody wants to press: on a phone, a hint stays until the next tap. */
const hints = PRAYERS.map(
  ({ name, level, sign }, at): Part => [
    17,
    221,
    hint(FIRST_HINT + at, name, `For ${sign}, from level ${level}`),
  ],
);

/**
 * A sign of 30 lies 2 inside its plate of 34 on all sides, hence 7 and 36 where the plates have 5
 * and 34. These offsets must move together.
 */
const signs = PRAYERS.map((one, at): Part => {
  const sign = signOf(one);
  return [
    7 + (at % COLUMNS) * CELL,
    36 + Math.floor(at / COLUMNS) * CELL,
    picture(faded(sign), { lit: sign, conditions: can(one.level) }),
  ];
});

export const prayerBook = sidePanel(PRAYER_BOOK, FIRST_PRAYER + PRAYERS.length, [
  [0, 8, text("Prayers", { font: "fancy", colour: GOLD, centred: 190 })],
  ...plates(FIRST_PRAYER, FIRST_VARIABLE, "Activate", true),
  ...signs,
  [
    0,
    186,
    text("Points: %1 / %2", {
      colour: CREAM,
      centred: 190,
      values: [READ.level(SKILL.prayer), READ.fullLevel(SKILL.prayer)],
    }),
  ],
  [0, 204, text("Standing stones give them back.", { font: "small", colour: AMBER, centred: 190 })],
  ...hints,
]);

/**
 * Leaves hasHints out, so these plates name no hover component; the hints belong to the book
 * alone.
 */
export const quickPrayers = sidePanel(QUICK_PRAYERS, FIRST_QUICK_PRAYER + PRAYERS.length, [
  [0, 8, text("Quick prayers", { font: "fancy", colour: GOLD, centred: 190 })],
  ...plates(FIRST_QUICK_PRAYER, FIRST_QUICK_VARIABLE, "Choose"),
  ...signs,
  [
    0,
    196,
    text("Choose what a click on the\\nprayer orb is to switch on.", {
      colour: CREAM,
      centred: 190,
    }),
  ],
  [0, 230, text("A right-click on it ends this.", { font: "small", colour: AMBER, centred: 190 })],
]);
