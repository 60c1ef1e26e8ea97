// The others around a player: they walk their rounds all the time, and come into sight and leave it
// as the distance has it.

import type { GamePacket, Tile } from "../packets/packet";
import type { KnownChange } from "../packets/people";
import { distance } from "./distance";
import type { Scene } from "./Scene";
import { Walker } from "./Walker";
import type { Spot, WalkMap } from "./WalkMap";

/** A place on somebody's round, where they may have something to say or to do. */
interface Stop<News> {
  readonly at: Tile;
  /** In server ticks. */
  readonly waits?: number;
  /** A function, if it names tiles of the client's scene. */
  readonly news?: News | ((scene: Scene) => News);
  /** What else there is to see then, for those who see them. */
  readonly shows?: (scene: Scene) => readonly GamePacket[];
}

export interface Neighbour<Arrival extends Arriving> {
  /** What a client is told when they come into sight. */
  readonly arrival: Arrival;
  readonly round: readonly Stop<NonNullable<Arrival["news"]>>[];
  /** Keeps one step behind whoever walks this round by themselves. */
  readonly follows?: boolean;
  /** Waits for whoever has this index. */
  readonly keepsTimeWith?: number;
}

/** The same one, who stays where the round begins. */
export const atRest = <Arrival extends Arriving>(
  neighbour: Neighbour<Arrival>,
): Neighbour<Arrival> => ({
  ...neighbour,
  round: [{ at: neighbour.round[0].at, waits: Infinity }],
});

/** How far a client can be told of others, in tiles. */
const SIGHT = 15;
const NOTHING = new Map<number, never>();

interface Arriving {
  readonly index: number;
  readonly news?: object;
}

/** Somebody whom players can see; what they do is that of one tick. */
export interface Visible<Arrival extends Arriving> {
  readonly spot: Spot;
  readonly steps: readonly number[];
  readonly news: NonNullable<Arrival["news"]> | undefined;
  readonly shows?: Stop<unknown>["shows"];
  arriveNear(player: Tile): Arrival & { readonly away: Tile };
}

export class Neighbours<Arrival extends Arriving> {
  readonly all: readonly Rounds<Arrival>[];
  /** In the order in which the client lists them. */
  private inSight: readonly Visible<Arrival>[] = [];

  /** Everybody keeps to the map on which their round begins. */
  constructor(neighbours: readonly Neighbour<Arrival>[], mapAt: (tile: Tile) => WalkMap) {
    this.all = neighbours.map((one) => new Rounds(one, mapAt(one.round[0].at)));
  }

  /** The client no longer knows anybody. */
  forget(): void {
    this.inSight = [];
  }

  /** Whether the client knows who has this index. */
  isInSight(index: number): boolean {
    return this.all.some((one) => one.index === index && this.inSight.includes(one));
  }

  /** Keeps somebody where they are until they are let go, as are those who keep time with them. */
  hold(index: number, isHeld: boolean, news: NonNullable<Arrival["news"]>): void {
    for (const one of this.all) {
      if (one.index === index) one.react(news);
      if (one.index === index || one.keepsTimeWith === index) one.isHeld = isHeld;
    }
  }

  /**
   * Lets everybody go on, and answers what a player in this spot sees of it. What the player has done to
   * them is told by their index. Others may be there who go their own ways.
   */
  tick(
    player: Spot,
    scene: Scene,
    done: ReadonlyMap<number, NonNullable<Arrival["news"]>> = NOTHING,
    others: readonly Visible<Arrival>[] = [],
  ) {
    for (const one of this.all) one.tick(scene, done);
    const seen = [...this.all, ...others].filter(({ spot }) => isNear(player, spot));
    const known = this.inSight.map(
      (one): KnownChange<NonNullable<Arrival["news"]>> => (seen.includes(one) ? one : "left"),
    );
    const added = seen.filter((one) => !this.inSight.includes(one));
    this.inSight = [...this.inSight.filter((one) => seen.includes(one)), ...added];
    return {
      known,
      added: added.map((one) => one.arriveNear(player)),
      shown: seen.flatMap((one) => one.shows?.(scene) ?? []),
    };
  }
}

/** Clients show everybody on the plane where the player is. */
const isNear = (a: Spot, b: Spot) => a.plane === b.plane && distance(a, b) <= SIGHT;

class Rounds<Arrival extends Arriving> implements Visible<Arrival> {
  spot: Spot;
  steps: readonly number[] = [];
  news: NonNullable<Arrival["news"]> | undefined;
  shows: Stop<unknown>["shows"];
  isHeld = false;
  private readonly walker: Walker;
  private readonly neighbour: Neighbour<Arrival>;
  private stop = 0;
  private waited = 0;
  /** No longer goes by the round. */
  private isLed = false;
  private answer: NonNullable<Arrival["news"]> | undefined;
  /** The last steps of whoever goes ahead. */
  private ahead: readonly number[] = [];

  constructor(neighbour: Neighbour<Arrival>, map: WalkMap) {
    this.neighbour = neighbour;
    this.spot = { ...neighbour.round[0].at, plane: 0 };
    this.walker = new Walker(this.spot, map);
  }

  get index(): number {
    return this.neighbour.arrival.index;
  }

  get keepsTimeWith(): number | undefined {
    return this.neighbour.keepsTimeWith;
  }

  /** Shows it in the next tick. */
  react(news: NonNullable<Arrival["news"]>): void {
    this.answer = news;
  }

  /** Goes to this tile instead, and may have something to say about it. */
  lead(to: Tile, answer?: NonNullable<Arrival["news"]>): void {
    this.isLed = true;
    this.answer = answer ?? this.answer;
    this.walker.goTo(to);
  }

  /** Goes up to whoever is there. */
  join(at: Tile): void {
    this.isLed = true;
    this.walker.goUpTo(at);
  }

  stepAside(): void {
    this.isLed = true;
    this.walker.stepAside();
  }

  /** Goes by the round again. */
  walkOn(): void {
    this.isLed = false;
    this.walker.goTo(this.neighbour.round[this.stop].at);
  }

  tick(scene: Scene, done: ReadonlyMap<number, NonNullable<Arrival["news"]>>): void {
    this.news = this.answer;
    this.answer = undefined;
    this.shows = undefined;
    const before = this.walker.spot;
    const steps = this.isHeld ? [] : this.walker.walk().steps;
    if (!this.neighbour.follows) {
      this.spot = this.walker.spot;
      this.steps = steps;
    } else {
      this.steps = steps.length > 0 ? this.ahead : [];
      if (steps.length > 0) [this.spot, this.ahead] = [before, steps];
    }
    // Whoever finds no way on has also arrived.
    if (steps.length === 0 && !this.isLed && !this.isHeld) this.stay(scene);
    const also = done.get(this.index);
    if (also) this.news = Object.assign({}, this.news, also);
  }

  private stay(scene: Scene): void {
    const { round } = this.neighbour;
    const { waits = 0, news, shows } = round[this.stop];
    if (this.waited === 0) {
      this.news = typeof news === "function" ? news(scene) : news;
      this.shows = shows;
    }
    if (this.waited++ < waits) return;
    this.waited = 0;
    this.stop = (this.stop + 1) % round.length;
    this.walker.goTo(round[this.stop].at);
  }

  arriveNear(player: Tile): Arrival & { readonly away: Tile } {
    const { arrival } = this.neighbour;
    const { x, y } = this.spot;
    const away = { x: x - player.x, y: y - player.y };
    const news = this.news ? { ...arrival.news, ...this.news } : arrival.news;
    return { ...arrival, away, ...(news && { news }) };
  }
}
