// The tiles that the scene walk has yet to visit, first come, first served.

/** The slot of no tile. In the ring it lies between the last tile and the first. */
export const NO_SLOT = 0;
const NOT_QUEUED = -1;

/** A ring of the tiles' slots: each is in it at most once, and moves without a search. */
export class TileQueue {
  private readonly next: Int32Array;
  private readonly previous: Int32Array;

  constructor(slotCount: number) {
    this.next = new Int32Array(slotCount).fill(NOT_QUEUED);
    this.previous = new Int32Array(slotCount);
    this.next[NO_SLOT] = NO_SLOT;
  }

  /** Puts a tile at the back, wherever it stood before. */
  insertHead(slot: number): void {
    const { next, previous } = this;
    if (next[slot] !== NOT_QUEUED) this.unlink(slot);
    const last = previous[NO_SLOT];
    next[last] = slot;
    previous[slot] = last;
    next[slot] = NO_SLOT;
    previous[NO_SLOT] = slot;
  }

  /** Answers `NO_SLOT` when the queue is empty. */
  popHead(): number {
    const first = this.next[NO_SLOT];
    if (first !== NO_SLOT) this.unlink(first);
    return first;
  }

  clear(): void {
    while (this.popHead() !== NO_SLOT);
  }

  private unlink(slot: number): void {
    const { next, previous } = this;
    next[previous[slot]] = next[slot];
    previous[next[slot]] = previous[slot];
    next[slot] = NOT_QUEUED;
  }
}
