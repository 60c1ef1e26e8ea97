// What changes in the world: things turn up on the ground and are gone again, doors open and close. Clients
// are told of what they have in their scene, and forget what leaves it.
import type { Stack } from "./packets/items";
import type { GamePacket, Tile } from "./packets/packet";
import { addItem, removeItem, zoneCorner } from "./packets/zone";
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
  private readonly all: Change[];
  private readonly shown = new Set<Change>();
  /** When there will be another one of what was taken. */
  private readonly taken = new Map<Change, number>();
  private readonly dropped = new Set<Change>();
  /** Until when the doors stay open that the player has opened. */
  private readonly opened = new Map<Change, number>();
  private age = 0;

  constructor(all: readonly Change[]) {
    this.all = [...all];
  }

  drop(at: Spot, stack: Stack): void {
    const change = lying(at, stack);
    this.dropped.add(change);
    this.all.push(change);
  }

  /** Takes such an item from a tile, and answers how many there were. */
  take({ x, y }: Tile, item: number): number {
    const found = [...this.shown].find(
      ({ at, lies }) => lies?.item === item && at.x === x && at.y === y,
    );
    if (!found || this.isTaken(found)) return 0;
    this.taken.set(found, this.dropped.has(found) ? Infinity : this.age + REGROWS);
    return found.lies?.amount ?? 0;
  }

  /** Opens or closes the door on a tile; false when none there can be moved. */
  moveDoor({ x, y }: Tile): boolean {
    const door = this.all.find(({ at, opens }) => opens !== undefined && at.x === x && at.y === y);
    if (!door) return false;
    this.opened.set(door, this.isOpened(door) ? 0 : this.age + (door.changed ?? Infinity));
    return true;
  }

  private isOpened(door: Change): boolean {
    return (this.opened.get(door) ?? 0) > this.age;
  }

  private isTaken(change: Change): boolean {
    return (this.taken.get(change) ?? 0) > this.age;
  }

  /** Answers what a player on this plane gets to know. */
  tick(scene: Scene, plane: number): GamePacket[] {
    const news = this.all.flatMap((one) => {
      const { at, usual, changed = Infinity, change, undo, opens } = one;
      const isDue = this.age % (usual + changed) >= usual && !this.isTaken(one);
      const isChanged = isDue || this.isOpened(one);
      if (opens !== undefined) scene.realm.map.wall(at, opens, !isChanged);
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
