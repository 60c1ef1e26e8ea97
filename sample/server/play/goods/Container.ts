// Slots that hold things. Some things lie on a heap; the others take a slot each, except in the bank, where
// everything does lie on heaps.
import type { Stack } from "../../packets/items";

export type Slot = Stack | null;

export const MOST = 0x7fffffff;

export class Container {
  readonly slots: Slot[];
  private readonly heaps: (item: number) => boolean;

  constructor(size: number, heaps: (item: number) => boolean) {
    this.slots = Array<Slot>(size).fill(null);
    this.heaps = heaps;
  }

  /** Another one for the same things. */
  empty(size: number): Container {
    return new Container(size, this.heaps);
  }

  copy(): Container {
    const copy = this.empty(0);
    copy.slots.push(...this.slots);
    return copy;
  }

  /** Holds from now on what another one does. */
  become({ slots }: Container): void {
    this.slots.splice(0, this.slots.length, ...slots);
  }

  get used(): number {
    return this.slots.filter((slot) => slot !== null).length;
  }

  count(item: number): number {
    return this.slots.reduce((sum, slot) => sum + (slot?.item === item ? slot.amount : 0), 0);
  }

  hasRoomFor(item: number): boolean {
    return this.slots.includes(null) || (this.heaps(item) && this.count(item) > 0);
  }

  /** Puts in as many as there is room for, and answers how many that were. */
  add(item: number, amount: number): number {
    if (this.heaps(item)) {
      const heap = this.slots.findIndex((slot) => slot?.item === item);
      const at = heap >= 0 ? heap : this.slots.indexOf(null);
      if (at < 0) return 0;
      const before = this.slots[at]?.amount ?? 0;
      const after = Math.min(before + amount, MOST);
      this.slots[at] = { item, amount: after };
      return after - before;
    }
    for (let added = 0; added < amount; added++) {
      const at = this.slots.indexOf(null);
      if (at < 0) return added;
      this.slots[at] = { item, amount: 1 };
    }
    return amount;
  }

  /** Takes out up to so many, first from the slot given, and answers how many that were. */
  remove(item: number, amount: number, from = 0): number {
    let left = amount;
    for (let step = 0; step < this.slots.length && left > 0; step++) {
      const at = (from + step) % this.slots.length;
      const slot = this.slots[at];
      if (slot?.item !== item) continue;
      const taken = Math.min(slot.amount, left);
      left -= taken;
      this.slots[at] = slot.amount > taken ? { item, amount: slot.amount - taken } : null;
    }
    return amount - left;
  }

  /** Moves a thing to another slot, which gives its own for it or lets the ones between move up. */
  move(from: number, to: number, inserts = false): void {
    if (from === to || !(from in this.slots) || !(to in this.slots)) return;
    if (inserts) {
      const [moved] = this.slots.splice(from, 1);
      this.slots.splice(to, 0, moved);
    } else [this.slots[from], this.slots[to]] = [this.slots[to], this.slots[from]];
  }

  /** Leaves no gaps between the things. */
  close(): void {
    const things = this.slots.filter((slot) => slot !== null);
    this.slots.forEach((_, at) => {
      this.slots[at] = things[at] ?? null;
    });
  }
}
