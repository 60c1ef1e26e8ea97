// How far the traveller has come in each skill, by the client's numbers.
import type { GamePacket } from "../packets/packet";
import { skillLevel } from "../packets/status";

const LEVELS = [
  1, 1, 1, 10, 1, 45, 19, 24, 31, 17, 28, 33, 12, 9, 14, 7, 21, 5, 1, 26, 3, 11, 8, 1, 1, 1,
];

export const levelOf = (skill: number): number => LEVELS[skill] ?? 1;

/** What it takes to reach a level. */
export function experienceFor(level: number): number {
  let points = 0;
  for (let step = 1; step < level; step++) points += Math.floor(step + 300 * 2 ** (step / 7));
  return Math.floor(points / 4);
}

export const startingSkills = (): GamePacket[] =>
  LEVELS.map((level, skill) => skillLevel(skill, level, experienceFor(level)));
