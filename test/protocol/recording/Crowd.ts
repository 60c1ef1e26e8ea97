// Everybody of one sort around the player: lets them come, move and leave at random, and says what the
// next update must tell of it.
import type { Tile } from "../../../sample/server/packets/packet";
import type { KnownChange } from "../../../sample/server/packets/people";
import { type Person, place, type Random, shift, step } from "./Person";

const LARGEST = 30;

export interface Sort<P extends Person, News, Arrival> {
  /** Server indices lie below. */
  readonly indices: number;
  create(): P;
  news(random: Random, person: P): News;
  hear(person: P, index: number, news: News, packet: number): void;
  /** What else an update tells of somebody new. */
  introduce(random: Random, person: P): Arrival;
}

export class Crowd<P extends Person, News, Arrival> {
  /** By their indices, in the order in which the client lists them. */
  readonly people = new Map<number, P>();
  private readonly sort: Sort<P, News, Arrival>;

  constructor(sort: Sort<P, News, Arrival>) {
    this.sort = sort;
  }

  /** `reach`: how many tiles from the player an update can place somebody. */
  turn(random: Random, packet: number, player: Tile, reach: number) {
    const listed = [...this.people];
    // Whoever isn't mentioned at the end has left.
    const kept = random(20) === 0 ? random(listed.length + 1) : listed.length;
    for (const [index] of listed.slice(kept)) this.people.delete(index);
    const known = listed.slice(0, kept).map(([index, person]): KnownChange<News> => {
      if (random(15) === 0) {
        this.people.delete(index);
        return "left";
      }
      const steps = Array.from({ length: random(3) }, () => random(8));
      for (const direction of steps) step(person, direction);
      person.seen = { packet, later: 0 };
      return { steps, ...this.maybeNews(random, index, person, packet) };
    });

    const added = [];
    while (random(2) === 0 && this.people.size < LARGEST) {
      const index = random(this.sort.indices);
      if (this.people.has(index)) continue;
      const person = this.sort.create();
      this.people.set(index, person);
      const away = { x: random(2 * reach) - reach, y: random(2 * reach) - reach };
      const jumps = random(5) > 0;
      const arrival = this.sort.introduce(random, person);
      place(person, { x: player.x + away.x, y: player.y + away.y }, jumps);
      person.seen = { packet, later: 0 };
      added.push({
        index,
        away,
        jumps,
        ...arrival,
        ...this.maybeNews(random, index, person, packet),
      });
    }
    return { known, added };
  }

  shift(by: Tile): void {
    for (const person of this.people.values()) shift(person, by);
  }

  private maybeNews(random: Random, index: number, person: P, packet: number): { news?: News } {
    if (random(3) > 0) return {};
    const news = this.sort.news(random, person);
    this.sort.hear(person, index, news, packet);
    return { news };
  }
}
