// Villagers answer who speaks near them.

import type { NpcNews } from "../../packets/npcs";
import { distance } from "../../world/distance";
import type { Spot } from "../../world/WalkMap";

/** What each villager has to say to others, by their index. They begin anew once all has been said. */
export type Answers = ReadonlyMap<number, readonly string[]>;

interface Villager {
  readonly index: number;
  readonly spot: Spot;
}

const EARSHOT = 5;
/** In server ticks. */
const THINKS = 2;

export class SmallTalk {
  private readonly answers: Answers;
  /** How often each has answered. */
  private readonly said = new Map<number, number>();
  /** For how many ticks those who are about to answer have thought. */
  private readonly thinking = new Map<number, number>();

  constructor(answers: Answers) {
    this.answers = answers;
  }

  /** The nearest of them will answer what was said here. */
  hear(speaker: Spot, villagers: readonly Villager[]): void {
    const [nearest] = villagers
      .filter(({ index, spot }) => this.answers.has(index) && spot.plane === speaker.plane)
      .map(({ index, spot }) => ({ index, away: distance(speaker, spot) }))
      .filter(({ away }) => away <= EARSHOT)
      .sort((a, b) => a.away - b.away);
    if (nearest && !this.thinking.has(nearest.index)) this.thinking.set(nearest.index, 0);
  }

  /** What the villagers answer in this tick, by their index. */
  tick(): ReadonlyMap<number, NpcNews> {
    const news = new Map<number, NpcNews>();
    for (const [index, ticks] of this.thinking) {
      this.thinking.set(index, ticks + 1);
      if (ticks + 1 < THINKS) continue;
      this.thinking.delete(index);
      news.set(index, { says: this.nextAnswer(index) });
    }
    return news;
  }

  private nextAnswer(index: number): string {
    const answers = this.answers.get(index) ?? [];
    const turn = this.said.get(index) ?? 0;
    this.said.set(index, turn + 1);
    return answers[turn % answers.length];
  }
}
