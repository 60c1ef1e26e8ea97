// What changes in the world: things turn up on the ground and are gone again, doors open and close. Clients
// are told of what they have in their scene, and forget what leaves it.

import type { Stack } from "../packets/items";
import type { GamePacket, Tile } from "../packets/packet";
import { addItem, forgetLocs, removeItem, zoneCorner } from "../packets/zone";
import { isInZone, ZONE } from "./Ground";
import type { Scene } from "./Scene";
import type { Spot } from "./WalkMap";

export interface Change {
  readonly at: Spot;
  /** For how many server ticks it is as the map has it, before it changes. */
  readonly usual: number;
  /** How many ticks that lasts, before all begins again; forever unless given. */
  readonly changed?: number;
  readonly change: GamePacket;
  readonly undo: GamePacket;
  /** The side of the tile that is open meanwhile. */
  readonly opens?: number;
  /** One can walk there meanwhile. */
  readonly clears?: boolean;
  /** What lies there meanwhile, for anybody to take. */
  readonly lies?: Stack;
}

const HERE = { x: 0, y: 0 };
/** How many ticks it takes until there is another one of what the world itself lays out. */
const REGROWS = 50;

/** Something that lies on the ground. */
export const lying = (
  at: Spot,
  lies: Stack,
  times: Pick<Change, "usual" | "changed"> = { usual: 0 },
): Change => ({
  at,
  ...times,
  lies,
  change: addItem(HERE, lies.item, lies.amount),
  undo: removeItem(HERE, lies.item),
});

export class Changes {
  private readonly all: readonly Change[];
  private readonly shown = new Set<Change>();
  /** When there will be another one of what was taken. */
  private readonly taken = new Map<Change, number>();
  /** Until when things stay as the player has left them. */
  private readonly altered = new Map<Change, number>();
  private age = 0;

  constructor(all: readonly Change[]) {
    this.all = all;
  }

  /** Takes such an item from a tile, and answers how many there were. */
  take({ x, y }: Tile, item: number): number {
    const found = [...this.shown].find(
      ({ at, lies }) => lies?.item === item && at.x === x && at.y === y,
    );
    if (!found || this.isTaken(found)) return 0;
    this.taken.set(found, this.age + REGROWS);
    return found.lies?.amount ?? 0;
  }

  /** Changes the thing on a tile, a door say; false when none there can be, or has been already. */
  alter(tile: Tile): boolean {
    const thing = this.thingAt(tile);
    if (!thing || this.isAltered(thing)) return false;
    this.altered.set(thing, this.age + (thing.changed ?? Infinity));
    return true;
  }

  /** Changes it back; false when nothing has been changed there. */
  restore(tile: Tile): boolean {
    const thing = this.thingAt(tile);
    if (!thing || !this.isAltered(thing)) return false;
    return this.altered.delete(thing);
  }

  /** The client has everything as the map has it. */
  forget(): void {
    this.shown.clear();
  }

  /** The client has been told to clear a zone, and has its things as the map has them. */
  clear(corner: Spot): void {
    for (const one of this.all) {
      if (!isInZone(one.at, corner)) continue;
      this.shown.delete(one);
      this.altered.delete(one);
    }
  }

  /** Time goes by on a journey: what would have changed back does so while the scene is loaded anew. */
  recover(scene: Scene): GamePacket[] {
    const changed = [...this.altered].flatMap(([one, until]) => (until < Infinity ? one : []));
    for (const one of changed) this.altered.delete(one);
    // Whatever else has changed there is told once more.
    for (const one of this.shown) if (!one.lies) this.shown.delete(one);
    return changed.flatMap(({ at }) => {
      const { x, y } = scene.tile(at);
      const chunk = { x: Math.floor(x / ZONE), y: Math.floor(y / ZONE) };
      return scene.shows(at) ? forgetLocs(chunk, at.plane) : [];
    });
  }

  private thingAt({ x, y }: Tile): Change | undefined {
    return this.all.find(({ at, lies }) => !lies && at.x === x && at.y === y);
  }

  private isAltered(thing: Change): boolean {
    return (this.altered.get(thing) ?? 0) > this.age;
  }

  private isTaken(change: Change): boolean {
    return (this.taken.get(change) ?? 0) > this.age;
  }

  /** Answers what a player on this plane gets to know. */
  tick(scene: Scene, plane: number): GamePacket[] {
    const news = this.all.flatMap((one) => {
      const { at, usual, changed = Infinity, change, undo, opens, clears } = one;
      const isDue = this.age % (usual + changed) >= usual && !this.isTaken(one);
      const isChanged = isDue || this.isAltered(one);
      if (opens !== undefined) scene.realm.map.wall(at, opens, !isChanged);
      if (clears) scene.realm.map.block(at, !isChanged);
      if (!scene.shows(at)) this.shown.delete(one);
      // The client takes these packets to mean the plane where the player is.
      if (!scene.shows(at) || at.plane !== plane || isChanged === this.shown.has(one)) return [];
      if (isChanged) this.shown.add(one);
      else this.shown.delete(one);
      return [zoneCorner(scene.tile(at)), isChanged ? change : undo];
    });
    this.age++;
    return news;
  }
}
