// What players leave on the ground. It lies there for everybody, until somebody takes it.
import type { Stack } from "../packets/items";
import type { GamePacket, Tile } from "../packets/packet";
import { addItem, dropItem, recountItem, removeItem, zoneUpdates } from "../packets/zone";
import type { Scene } from "./Scene";
import type { Spot } from "./WalkMap";

interface Heap {
  readonly at: Spot;
  readonly item: number;
  /** The index of the player who has begun it. */
  readonly owner: number;
  amount: number;
}

/** The side of a zone: packets reach that far from their corner. */
export const ZONE = 8;

export class Ground {
  readonly heaps = new Set<Heap>();
  private readonly stacks: (item: number) => boolean;

  constructor(stacks: (item: number) => boolean) {
    this.stacks = stacks;
  }

  /** Things that stack join the heap that lies there. */
  leave(at: Spot, { item, amount }: Stack, owner: number): void {
    const heap = this.stacks(item) && this.find(at, item);
    if (heap) heap.amount += amount;
    else this.heaps.add({ at, item, owner, amount });
  }

  /** Answers how many lay there. */
  take(at: Spot, item: number): number {
    const heap = this.find(at, item);
    if (!heap) return 0;
    this.heaps.delete(heap);
    return heap.amount;
  }

  /** Takes all that a player has left in a zone. */
  sweep(corner: Spot, owner: number): Stack[] {
    const own = [...this.heaps].filter((heap) => heap.owner === owner && isInZone(heap.at, corner));
    for (const heap of own) this.heaps.delete(heap);
    return own;
  }

  private find({ x, y, plane }: Spot, item: number): Heap | undefined {
    return [...this.heaps].find(
      (heap) => heap.item === item && heap.at.x === x && heap.at.y === y && heap.at.plane === plane,
    );
  }
}

export const isInZone = (at: Spot, { x, y, plane }: Spot): boolean =>
  at.plane === plane && at.x >= x && at.x < x + ZONE && at.y >= y && at.y < y + ZONE;

/** What one client knows of the ground. */
export class GroundView {
  private readonly ground: Ground;
  private readonly player: number;
  /** The heaps that it shows, as large as it has been told. */
  private readonly shown = new Map<Heap, number>();

  constructor(ground: Ground, player: number) {
    this.ground = ground;
    this.player = player;
  }

  /** The client knows nothing of it. */
  forgetAll(): void {
    this.shown.clear();
  }

  /** The client has been told to clear a zone. */
  forget(corner: Spot): void {
    for (const heap of this.shown.keys()) if (isInZone(heap.at, corner)) this.shown.delete(heap);
  }

  /** Answers what has changed for a player on this plane. */
  tick(scene: Scene, plane: number): GamePacket[] {
    const zones = new Map<string, { readonly corner: Tile; readonly changes: GamePacket[] }>();
    for (const heap of new Set([...this.shown.keys(), ...this.ground.heaps])) {
      // What leaves the scene is forgotten; other planes stay as they were.
      if (!scene.shows(heap.at)) this.shown.delete(heap);
      else if (heap.at.plane === plane) {
        const { x, y } = scene.tile(heap.at);
        const corner = { x: x - (x % ZONE), y: y - (y % ZONE) };
        const zone = zones.get(`${corner.x} ${corner.y}`) ?? { corner, changes: [] };
        zone.changes.push(...this.update(heap, { x: x - corner.x, y: y - corner.y }));
        zones.set(`${corner.x} ${corner.y}`, zone);
      }
    }
    return [...zones.values()].flatMap(({ corner, changes }) =>
      changes.length > 0 ? zoneUpdates(corner, changes) : [],
    );
  }

  private update(heap: Heap, at: Tile): GamePacket[] {
    const { item, amount, owner } = heap;
    const before = this.shown.get(heap);
    if (!this.ground.heaps.has(heap)) {
      this.shown.delete(heap);
      return [removeItem(at, item)];
    }
    if (before === amount) return [];
    this.shown.set(heap, amount);
    // The short packets have two bytes for a number, and clients drop the highest bit of some.
    const isShort = item <= 0x7fff && amount <= 0xffff;
    if (before !== undefined) {
      if (isShort) return [recountItem(at, item, before, amount)];
      return [removeItem(at, item), addItem(at, item, amount)];
    }
    // Clients pass over what their own player has dropped.
    const isOther = owner !== this.player;
    return [isOther && isShort ? dropItem(at, item, amount, owner) : addItem(at, item, amount)];
  }
}
