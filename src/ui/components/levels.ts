// How much experience a skill's levels take.

/** By level, where it begins; longer with every higher level that is asked for. */
const starts = [0, 0];
/** Four times where the last of them begins, unrounded. */
let points = 0;

/** The experience with which a level begins. */
export function getXpForLevel(level: number): number {
  while (starts.length <= level) {
    const passed = starts.length - 1;
    points += Math.floor(passed + 300 * 2 ** (passed / 7));
    starts.push(Math.floor(points / 4));
  }
  return starts[Math.max(level, 0)];
}

const LEVELS = 99;
/** Where the last level begins. */
const MAX_LEVEL_XP = getXpForLevel(LEVELS);

/** Entry i is where level i + 2 begins. */
export const LEVEL_XP: readonly number[] = Array.from({ length: LEVELS }, (_, i) =>
  getXpForLevel(i + 2),
);

/** The level that an amount of experience stands for; only the last one counts as soon as it begins. */
export const getLevelForXP = (experience: number): number =>
  experience >= MAX_LEVEL_XP ? LEVELS : LEVEL_XP.findIndex((next) => experience <= next) + 1;
