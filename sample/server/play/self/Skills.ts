// How far the traveller has come in each skill, by the client's numbers.
import type { GamePacket } from "../../packets/packet";
import { experienceGained, SKILL, skillLevel, totalExperience } from "../../packets/status";

const LEVELS = [
  1, 1, 1, 10, 1, 45, 19, 24, 31, 17, 28, 33, 12, 9, 14, 7, 21, 5, 1, 26, 3, 11, 8, 1, 1, 1,
];
const HIGHEST = 99;
/** Empties the counter beside the minimap. */
const RESET_COUNTER = 1013;

/** What it takes to reach a level: each takes about a tenth more than the one before. */
function experienceFor(level: number): number {
  let points = 0;
  for (let step = 1; step < level; step++) points += Math.floor(step + 300 * 2 ** (step / 7));
  return Math.floor(points / 4);
}

const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);

export class Skills {
  /** The player has chosen to learn nothing from fighting. */
  isLocked = false;
  private readonly experience = LEVELS.map(experienceFor);
  /** What the counter doesn't count any more. */
  private forgotten = 0;
  /** Points that are missing for the level, by the skill. */
  private readonly spent = new Map<number, number>();

  levelOf(skill: number): number {
    let level = 1;
    while (level < HIGHEST && experienceFor(level + 1) <= this.experience[skill]) level++;
    return level;
  }

  /** The client takes the points that are left for the level. */
  show(skill: number): GamePacket {
    return skillLevel(skill, this.left(skill), this.experience[skill], this.levelOf(skill));
  }

  showAll(): GamePacket[] {
    return [...LEVELS.map((_, skill) => this.show(skill)), this.showTotal()];
  }

  showTotal(): GamePacket {
    return totalExperience(BigInt(sum(this.experience) - this.forgotten));
  }

  /** Answers whether the button was the counter's. */
  press(button: number): boolean {
    if (button === RESET_COUNTER) this.forgotten = sum(this.experience);
    return button === RESET_COUNTER;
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
    return this.left(SKILL.hitpoints);
  }

  set health(points: number) {
    this.leave(SKILL.hitpoints, points);
  }

  get prayer(): number {
    return this.left(SKILL.prayer);
  }

  set prayer(points: number) {
    this.leave(SKILL.prayer, points);
  }

  private left(skill: number): number {
    return this.levelOf(skill) - (this.spent.get(skill) ?? 0);
  }

  private leave(skill: number, points: number): void {
    const full = this.levelOf(skill);
    this.spent.set(skill, full - Math.min(Math.max(points, 0), full));
  }
}
