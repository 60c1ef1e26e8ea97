// The prayer book of curses. Its buttons show at once what they have switched; the server confirms it.
import { PrayerBook } from "./quickPrayer";

const FIRST_BUTTON = 17202;
const FIRST_VARP = 630;

const SAPS: readonly number[] = [1, 2, 3, 4];
const DEFLECTS: readonly number[] = [7, 8, 9];
const LEECHES: readonly number[] = [10, 11, 12, 13, 14, 15, 16];
const [DEFLECT_SUMMONING, WRATH, SPIRIT_SIPHON, UPHEAVAL] = [6, 17, 18, 19];
const SOULS: readonly number[] = [WRATH, SPIRIT_SIPHON];

interface Curse {
  readonly name: string;
  /** The Prayer level that it takes. */
  readonly level: number;
  /** Curses that can't be on beside it. */
  readonly excludes: readonly number[];
}

const curse = (name: string, level: number, excludes: readonly number[] = []): Curse => ({
  name,
  level,
  excludes,
});
const sap = (name: string, level: number) => curse(name, level, [...LEECHES, UPHEAVAL]);
const deflect = (name: string, level: number) => curse(name, level, [...DEFLECTS, ...SOULS]);
const leech = (name: string, level: number) => curse(name, level, [...SAPS, UPHEAVAL]);
const soul = (name: string, level: number) =>
  curse(name, level, [DEFLECT_SUMMONING, ...DEFLECTS, ...SOULS]);

/** In the order of their buttons. */
const CURSES: readonly Curse[] = [
  curse("Protect Item", 50),
  sap("Sap Warrior", 50),
  sap("Sap Ranger", 52),
  sap("Sap Mage", 54),
  sap("Sap Spirit", 56),
  curse("Berserker", 59),
  curse("Deflect Summoning", 62, SOULS),
  deflect("Deflect Magic", 65),
  deflect("Deflect Missiles", 68),
  deflect("Deflect Melee", 71),
  leech("Leech Attack", 74),
  leech("Leech Ranged", 76),
  leech("Leech Magic", 78),
  leech("Leech Defence", 80),
  leech("Leech Strength", 82),
  leech("Leech Energy", 84),
  leech("Leech Special Attack", 86),
  soul("Wrath", 89),
  soul("Spirit Siphon", 92),
  curse("Upheaval", 95, [...SAPS, ...LEECHES]),
];

interface CurseContext {
  readonly prayerInterfaceType: number;
  readonly maxPrayerLevel: number;
  /** 1 for each curse that is on. */
  readonly quickCurses: number[];
  setVarp(varp: number, value: number): void;
  sendButtonOp(componentId: number): void;
  pushMessage(text: string): void;
}

/** A click on a button of the prayer tab that isn't like any other. */
export function togglePrayerState(context: CurseContext, button: number): void {
  if (context.prayerInterfaceType === PrayerBook.PRAYERS && isQuickPrayer(button)) {
    context.sendButtonOp(button);
    return;
  }
  if (context.prayerInterfaceType !== PrayerBook.CURSES) return;
  const index = button - FIRST_BUTTON;
  const chosen = CURSES[index];
  if (!chosen)
    throw new RangeError(`there is no curse ${index}, which button ${button} stands for`);
  if (context.maxPrayerLevel < chosen.level) {
    context.pushMessage(
      `You need a Prayer level of atleast ${chosen.level} to use ${chosen.name}.`,
    );
    return;
  }
  for (const other of chosen.excludes) if (other !== index) setCurse(context, other, 0);
  setCurse(context, index, 1 - context.quickCurses[index]);
  context.sendButtonOp(button);
}

/** The buttons by which the player chooses his quick prayers. */
const isQuickPrayer = (button: number): boolean => button >= 69252 && button <= 69336;

function setCurse({ quickCurses, setVarp }: CurseContext, index: number, on: number): void {
  quickCurses[index] = on;
  setVarp(FIRST_VARP + index, on);
}
