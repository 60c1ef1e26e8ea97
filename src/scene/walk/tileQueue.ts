// The tiles that the scene walk has yet to visit, first come, first served.
import { newTile, type SceneTile } from "../graph/sceneTile";

/** Linked through the tiles themselves: a tile is in it at most once, and moves without a search. */
export class TileQueue {
  /** Closes the ring: the first tile comes after it, the last one before it. */
  private readonly ends = newTile(0, -1, -1);

  constructor() {
    this.ends.nextQueued = this.ends;
    this.ends.previousQueued = this.ends;
  }

  /** Puts a tile at the back, wherever it stood before. */
  insertHead(tile: SceneTile): void {
    unlink(tile);
    const { ends } = this;
    const last = ends.previousQueued ?? ends;
    last.nextQueued = tile;
    tile.previousQueued = last;
    tile.nextQueued = ends;
    ends.previousQueued = tile;
  }

  popHead(): SceneTile | null {
    const first = this.ends.nextQueued;
    if (first === this.ends || first === null) return null;
    unlink(first);
    return first;
  }

  clear(): void {
    while (this.popHead());
  }
}

function unlink(tile: SceneTile): void {
  const { nextQueued, previousQueued } = tile;
  if (nextQueued === null || previousQueued === null) return;
  previousQueued.nextQueued = nextQueued;
  nextQueued.previousQueued = previousQueued;
  tile.nextQueued = null;
  tile.previousQueued = null;
}
