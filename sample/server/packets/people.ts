// What the updates of players and of NPCs have in common: first, in bits, who moved, left or came,
// then the news about each of them whose bits said so: a mask and the blocks that it names.
import type { BitWriter } from "../../encode/BitWriter";
import { ByteWriter } from "../../encode/ByteWriter";
import type { Tile } from "./packet";

/** One step in each of the eight directions, in the order of their numbers. */
export const DIRECTIONS: readonly Tile[] = [
  { x: -1, y: 1 },
  { x: 0, y: 1 },
  { x: 1, y: 1 },
  { x: -1, y: 0 },
  { x: 1, y: 0 },
  { x: -1, y: -1 },
  { x: 0, y: -1 },
  { x: 1, y: -1 },
];

/** What became of somebody in this tick: up to two steps, directions from `DIRECTIONS`, and news. */
export interface Change<News> {
  readonly steps?: readonly number[];
  readonly news?: News | undefined;
}

export type KnownChange<News> = Change<News> | "left";

export function writeChange(bits: BitWriter, { steps = [], news }: Change<unknown>): void {
  const told = news !== undefined;
  bits.flag(steps.length > 0 || told);
  if (steps.length > 0) {
    bits.write(2, steps.length);
    for (const step of steps) bits.write(3, step);
    bits.flag(told);
  } else if (told) bits.write(2, 0);
}

/** Everybody whom the client lists, in its order; those that are missing at the end have left. */
export function writeKnown(bits: BitWriter, known: readonly KnownChange<unknown>[]): void {
  bits.write(8, known.length);
  for (const change of known) {
    if (change === "left") bits.flag(true).write(2, 3);
    else writeChange(bits, change);
  }
}

/** The news of all who have any, in the order in which their bits came. */
export const newsOf = <News>(changes: readonly KnownChange<News>[]): News[] =>
  changes.flatMap((change) =>
    change === "left" || change.news === undefined ? [] : [change.news],
  );

/** Collects the blocks of somebody's news, and the mask that says which there are. */
export class Blocks {
  mask = 0;
  readonly data = new ByteWriter();

  add<T>(bit: number, value: T | undefined, write: (data: ByteWriter, value: T) => void): this {
    if (value !== undefined) {
      this.mask |= bit;
      write(this.data, value);
    }
    return this;
  }
}

export interface Animation {
  /** `NONE` stops the one that plays. */
  readonly id: number;
  /** In client ticks. */
  readonly delay?: number;
}

/** An animated model shown upon somebody. */
export interface Graphic {
  readonly id: number;
  readonly height?: number;
  /** In client ticks. */
  readonly delay?: number;
  readonly vintage?: boolean;
}

/** Moves somebody in a straight line, whatever their path. Times are in client ticks from now. */
export interface Push {
  readonly from: Tile;
  readonly to: Tile;
  readonly starts: number;
  readonly ends: number;
  readonly animation: number;
  readonly direction: number;
}

/** Whom somebody turns to and follows with their eyes. */
export type Target = { readonly npc: number } | { readonly player: number } | "nobody";

export function targetNumber(target: Target): number {
  if (target === "nobody") return 0xffff;
  return "npc" in target ? target.npc : 0x8000 + target.player;
}
