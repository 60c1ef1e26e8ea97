// A player as the others see them.

import type { Tile } from "../packets/packet";
import type { NewPlayer, PlayerNews, PlayerUpdate } from "../packets/players";
import type { Visible } from "./Neighbours";
import type { Spot } from "./WalkMap";

export class Presence implements Visible<Omit<NewPlayer, "away">> {
  readonly index: number;
  /** What newcomers are told. */
  looks: PlayerNews;
  spot: Spot;
  steps: readonly number[] = [];
  news: PlayerNews | undefined;
  /** The last tick has led elsewhere, not just on. */
  jumped = false;

  constructor(index: number, looks: PlayerNews, spot: Spot) {
    this.index = index;
    this.looks = looks;
    this.spot = spot;
  }

  /** Takes over what a tick has brought the player. */
  follow(spot: Spot, self: NonNullable<PlayerUpdate["self"]>, says: PlayerNews["says"]): void {
    this.spot = spot;
    this.jumped = "placed" in self;
    this.steps = "placed" in self ? [] : (self.steps ?? []);
    const { appearance } = self.news ?? {};
    if (appearance) this.looks = { appearance };
    this.news = says ? { ...self.news, says } : self.news;
  }

  arriveNear({ x, y }: Tile): NewPlayer {
    const away = { x: this.spot.x - x, y: this.spot.y - y };
    return { index: this.index, away, news: { ...this.looks, ...this.news } };
  }
}
