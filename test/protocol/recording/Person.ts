// Somebody as the session's writer knows them: what the client must hold after all that it was told.
import type { Tile } from "../../../sample/server/packets/packet";
import {
  type Animation,
  DIRECTIONS,
  type Graphic,
  type Push,
  type Target,
} from "../../../sample/server/packets/people";

/**
 * Gives a whole number from 0 up to, but without, the limit; pick relies on this to index a list.
 */
export type Random = (limit: number) => number;

/** A time that the client counts from the tick in which it takes a packet. */
export interface Moment {
  /**
   * Counts the packets from 0 in the order in which the client handles them.
   */
  readonly packet: number;
  readonly later: number;
}

const LONGEST_PATH = 9;
/**
 * The greatest distance in tiles that place() still treats as a walk.
 */
const WALKED = 8;
const FINE = 128;
/**
 * Shared by all new people, so a tile is replaced as a whole and not changed in place.
 */
const NOWHERE: Tile = { x: 0, y: 0 };
/**
 * The cast widens the type, so that the fields of Person that start with it can later hold a
 * Moment.
 */
const NEVER = 0 as number | Moment;

export const newPerson = () => ({
  tile: NOWHERE,
  /** In 128ths of a tile. Without game ticks it only changes when somebody jumps. */
  stands: NOWHERE,
  size: 1,
  steps: 0,
  animation: { id: -1, delay: 0, vintage: false },
  graphic: { id: -1, height: 0, starts: NEVER, waits: false, vintage: false },
  push: { from: NOWHERE, to: NOWHERE, starts: NEVER, ends: NEVER, direction: 0 },
  speech: { text: null as string | null, colour: 0, effect: 0, ticks: 0 },
  turnsTo: -1,
  looksAt: NOWHERE,
  /** The first two splats, which always find a place. */
  hits: [NO_HIT, NO_HIT],
  health: { now: 0, full: 0, shownUntil: NEVER },
  seen: -1 as number | Moment,
});

export interface Hit {
  readonly type: number;
  readonly damage: number;
  readonly icon: number;
  readonly soaked: number;
}
const NO_HIT: Hit = { type: 0, damage: 0, icon: 0, soaked: 0 };

export type Person = ReturnType<typeof newPerson>;

export function step(person: Person, direction: number): void {
  const { x, y } = DIRECTIONS[direction];
  walkTo(person, { x: person.tile.x + x, y: person.tile.y + y });
}

/**
 * Beyond nine steps the tile still moves on, but the count stays at nine.
 */
function walkTo(person: Person, tile: Tile): void {
  person.tile = tile;
  person.steps = Math.min(person.steps + 1, LONGEST_PATH);
}

export function place(person: Person, tile: Tile, jumps: boolean): void {
  // The larger of the two axis distances counts: from (0, 0) to (3, -8) is 8 and still a walk, to
  // (3, -9) is 9 and a jump.
  const distance = Math.max(Math.abs(tile.x - person.tile.x), Math.abs(tile.y - person.tile.y));
  if (!jumps && distance <= WALKED) {
    walkTo(person, tile);
    return;
  }
  // For size 1 this is 64, so a jump to x = 50 stands at 50 * 128 + 64 = 6464; for size 2 it is
  // 128.
  const middle = (person.size * FINE) / 2;
  person.tile = tile;
  person.steps = 0;
  person.stands = { x: tile.x * FINE + middle, y: tile.y * FINE + middle };
}

/** The scene has moved below them. */
export function shift(person: Person, by: Tile): void {
  // Tiles and the ends of a push move by whole tiles, the standing point by 128 for each of them.
  const { push, stands } = person;
  const moved = ({ x, y }: Tile): Tile => ({ x: x - by.x, y: y - by.y });
  person.tile = moved(person.tile);
  person.push = { ...push, from: moved(push.from), to: moved(push.to) };
  person.stands = { x: stands.x - by.x * FINE, y: stands.y - by.y * FINE };
}

/** The news that players and NPCs share. */
export interface SharedNews {
  readonly push?: Push;
  readonly graphic?: Graphic;
  readonly animation?: Animation & { readonly vintage?: boolean };
  readonly turnsTo?: Target;
  readonly looksAt?: Tile;
}

/**
 * The push comes before the animation because both set the animation and the later one wins. A
 * push with animation 7 followed by animation 7 with delay 20 in the same news counts as a repeat,
 * so the delay stays 0.
 */
export function hearShared(person: Person, news: SharedNews, packet: number): void {
  const { push, graphic, animation, turnsTo, looksAt } = news;
  if (push) {
    const { animation: id, starts, ends, ...way } = push;
    person.push = { ...way, starts: { packet, later: starts }, ends: { packet, later: ends } };
    person.animation = { ...person.animation, id, delay: 0 };
    person.steps = 0;
  }
  if (graphic) {
    const { id, height = 0, delay = 0, vintage = false } = graphic;
    const starts = { packet, later: delay };
    person.graphic = { id, height, starts, waits: delay > 0, vintage };
  }
  if (animation) {
    const { id, delay = 0, vintage = person.animation.vintage } = animation;
    // An animation that is already set keeps its former delay; -1, which stands for none, takes
    // the new one.
    const repeats = id === person.animation.id && id !== -1;
    person.animation = { id, delay: repeats ? person.animation.delay : delay, vintage };
  }
  // NPCs keep their index and players are raised by 32768, so player 5 becomes 32773 and both fit
  // one number.
  if (turnsTo === "nobody") person.turnsTo = -1;
  else if (turnsTo) person.turnsTo = "npc" in turnsTo ? turnsTo.npc : 32768 + turnsTo.player;
  if (looksAt) person.looksAt = looksAt;
}

/** Takes the first free slots, which all are: a server tick here outlasts every splat. */
export function hurt(person: Person, hits: readonly Hit[]): void {
  // With one hit the first slot changes and the second keeps its former splat; a third hit would
  // be ignored, as the list stays at two.
  person.hits = person.hits.map((former, slot) => hits[slot] ?? former);
}

/** Keeps each block with a chance of one in three. */
export const someOf = <News extends object>(random: Random, news: News): Partial<News> =>
  Object.fromEntries(Object.entries(news).filter(() => random(3) === 0)) as Partial<News>;

/**
 * Draws one number; the list must not be empty, or the result is undefined.
 */
export const pick = <T>(random: Random, choices: readonly T[]): T =>
  choices[random(choices.length)];

export const anyTile = (random: Random, limit = 104): Tile => ({
  x: random(limit),
  y: random(limit),
});

/**
 * Draws all blocks, of which someOf can then drop some. A push starts at 299 at the latest and
 * ends at 300 at the earliest, so its times stay in order. Values such as 40,000 lie above 32767
 * and would turn negative if read as signed 16-bit numbers.
 */
export const anySharedNews = (random: Random) => ({
  push: {
    from: anyTile(random),
    to: anyTile(random),
    starts: random(300),
    ends: 300 + random(40_000),
    animation: pick(random, [0xffff, 7, 40_000]),
    direction: random(4),
  },
  graphic: {
    id: pick(random, [-1, 5, 50_000]),
    height: random(65536) - 32768,
    delay: pick(random, [0, 5, 40_000]),
    vintage: random(2) === 0,
  },
  animation: { id: pick(random, [-1, 7, 40_000]), delay: random(256) },
  turnsTo: pick(random, ["nobody" as const, { npc: random(16384) }, { player: random(2048) }]),
  looksAt: anyTile(random, 30_000),
});
