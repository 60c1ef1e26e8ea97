// How far the traveller has come in each skill, by the client's numbers.
import type { GamePacket } from "../packets/packet";
import { experienceGained, SKILL, skillLevel } from "../packets/status";

const LEVELS = [
  1, 1, 1, 10, 1, 45, 19, 24, 31, 17, 28, 33, 12, 9, 14, 7, 21, 5, 1, 26, 3, 11, 8, 1, 1, 1,
];
const HIGHEST = 99;

/** What it takes to reach a level: each takes about a tenth more than the one before. */
function experienceFor(level: number): number {
  let points = 0;
  for (let step = 1; step < level; step++) points += Math.floor(step + 300 * 2 ** (step / 7));
  return Math.floor(points / 4);
}

export class Skills {
  private readonly experience = LEVELS.map(experienceFor);
  /** Hitpoints that are missing. */
  private wounds = 0;

  levelOf(skill: number): number {
    let level = 1;
    while (level < HIGHEST && experienceFor(level + 1) <= this.experience[skill]) level++;
    return level;
  }

  /** The client takes the points that are left for the level. */
  show(skill: number): GamePacket {
    const level = this.levelOf(skill);
    const left = skill === SKILL.hitpoints ? level - this.wounds : level;
    return skillLevel(skill, left, this.experience[skill], level);
  }

  showAll(): GamePacket[] {
    return LEVELS.map((_, skill) => this.show(skill));
  }

  learn(skill: number, points: number): GamePacket[] {
    this.experience[skill] += points;
    return [experienceGained(skill, points), this.show(skill)];
  }

  /** As much as the next level takes. */
  advance(skill: number): GamePacket[] {
    return this.learn(skill, experienceFor(this.levelOf(skill) + 1) - this.experience[skill]);
  }

  get health(): number {
    return this.levelOf(SKILL.hitpoints) - this.wounds;
  }

  /** Nobody dies in this world. */
  set health(points: number) {
    const full = this.levelOf(SKILL.hitpoints);
    this.wounds = full - Math.min(Math.max(points, 1), full);
  }
}
