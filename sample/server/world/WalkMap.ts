// Where one can walk: the ground and, above it, the decks of high bridges. Walls stand between tiles,
// everything else takes up whole ones.
import type { Tile } from "../packets/packet";
import { DIRECTIONS } from "../packets/people";

/** A tile of the world on one of its planes. */
export interface Spot extends Tile {
  readonly plane: number;
}

/** A tile's sides, in the order in which walls turn. */
const SIDES: readonly Tile[] = [
  { x: -1, y: 0 },
  { x: 0, y: 1 },
  { x: 1, y: 0 },
  { x: 0, y: -1 },
];

// A tile is a sum of its sides that have a wall, 1 to 8, and of these.
const BLOCKED = 16;
const MEETS_OTHER_PLANE = 32;

const PLANES = 2;
const NOWHERE = -1;

/** Straight ways come first, so that nobody zigzags. */
const STRAIGHT_FIRST = [3, 4, 1, 6, 0, 2, 5, 7];

/** For each direction the sides that it crosses: two if it slants. */
const CROSSED = DIRECTIONS.map((way) =>
  [0, 1, 2, 3].filter((side) => SIDES[side].x * way.x + SIDES[side].y * way.y > 0),
);

export class WalkMap {
  readonly corner: Tile;
  readonly width: number;
  readonly depth: number;
  private readonly tiles: Uint8Array;

  /** All of the ground is free at first, but for its edge; nothing above it is. */
  constructor(corner: Tile, width: number, depth: number) {
    this.corner = corner;
    this.width = width;
    this.depth = depth;
    this.tiles = new Uint8Array(PLANES * width * depth).fill(BLOCKED);
    for (let x = 1; x < width - 1; x++) {
      this.tiles.fill(0, x * depth + 1, (x + 1) * depth - 1);
    }
  }

  copy(): WalkMap {
    const copy = new WalkMap(this.corner, this.width, this.depth);
    copy.tiles.set(this.tiles);
    return copy;
  }

  has({ x, y }: Tile): boolean {
    const [column, row] = [x - this.corner.x, y - this.corner.y];
    return column >= 0 && column < this.width && row >= 0 && row < this.depth;
  }

  block(spot: Spot, isBlocked = true): void {
    this.mark(spot, BLOCKED, isBlocked);
  }

  /** Lets walkers change between the ground and the plane above on this tile. */
  join({ x, y }: Tile): void {
    for (let plane = 0; plane < PLANES; plane++) {
      this.block({ x, y, plane }, false);
      this.mark({ x, y, plane }, MEETS_OTHER_PLANE, true);
    }
  }

  /** Walls close a tile's side from both directions. */
  wall(spot: Spot, side: number, isClosed = true): void {
    this.mark(spot, 1 << side, isClosed);
    const { x, y } = SIDES[side];
    const beyond = { ...spot, x: spot.x + x, y: spot.y + y };
    this.mark(beyond, 1 << ((side + 2) % 4), isClosed);
  }

  /** Where a step leads, if it can be made. */
  step(from: Spot, direction: number): Spot | undefined {
    const next = this.next(this.index(from), direction);
    return next === NOWHERE ? undefined : this.spot(next);
  }

  /**
   * The shortest way to a tile, on whichever plane, as directions. If none leads there, it ends as near
   * to it as one can get.
   */
  route(from: Spot, goal: Tile): number[] {
    const start = this.index(from);
    const cameFrom = new Int32Array(this.tiles.length).fill(NOWHERE);
    const cameBy = new Uint8Array(this.tiles.length);
    cameFrom[start] = start;
    const queue = [start];
    let best = start;
    let nearest = Infinity;
    for (const at of queue) {
      const { x, y } = this.spot(at);
      const away = Math.hypot(x - goal.x, y - goal.y);
      if (away < nearest) [best, nearest] = [at, away];
      if (away === 0) break;
      for (const direction of STRAIGHT_FIRST) {
        const next = this.next(at, direction);
        if (next === NOWHERE || cameFrom[next] !== NOWHERE) continue;
        cameFrom[next] = at;
        cameBy[next] = direction;
        queue.push(next);
      }
    }
    const route: number[] = [];
    for (let at = best; at !== start; at = cameFrom[at]) route.push(cameBy[at]);
    return route.reverse();
  }

  /** The nearest tile, by the steps that it takes to get there, that will do; this one if none does. */
  nearest(from: Spot, willDo: (spot: Spot) => boolean): Spot {
    const queue = [this.index(from)];
    const seen = new Set(queue);
    for (const at of queue) {
      const spot = this.spot(at);
      if (willDo(spot)) return spot;
      for (const direction of STRAIGHT_FIRST) {
        const next = this.next(at, direction);
        if (next !== NOWHERE && !seen.has(next)) queue.push(next);
        seen.add(next);
      }
    }
    return from;
  }

  private next(from: number, direction: number): number {
    if (this.isOpen(from, direction)) return this.beside(from, direction);
    if (!(this.tiles[from] & MEETS_OTHER_PLANE)) return NOWHERE;
    const onOther = (from + this.width * this.depth) % this.tiles.length;
    return this.isOpen(onOther, direction) ? this.beside(onOther, direction) : NOWHERE;
  }

  /** Whether a step can be made on its plane; slanting ones need room on both ways round. */
  private isOpen(from: number, direction: number): boolean {
    const [first, second] = CROSSED[direction];
    if (second === undefined) return this.isSideOpen(from, first);
    return (
      this.isSideOpen(from, first) &&
      this.isSideOpen(from, second) &&
      this.isSideOpen(this.across(from, first), second) &&
      this.isSideOpen(this.across(from, second), first)
    );
  }

  private isSideOpen(from: number, side: number): boolean {
    return !(this.tiles[from] & (1 << side)) && !(this.tiles[this.across(from, side)] & BLOCKED);
  }

  private across(from: number, side: number): number {
    return from + SIDES[side].x * this.depth + SIDES[side].y;
  }

  private beside(from: number, direction: number): number {
    return from + DIRECTIONS[direction].x * this.depth + DIRECTIONS[direction].y;
  }

  private mark(spot: Spot, mark: number, isSet: boolean): void {
    if (!this.has(spot)) return;
    if (isSet) this.tiles[this.index(spot)] |= mark;
    else this.tiles[this.index(spot)] &= ~mark;
  }

  private index({ x, y, plane }: Spot): number {
    return (plane * this.width + x - this.corner.x) * this.depth + y - this.corner.y;
  }

  private spot(index: number): Spot {
    const column = Math.floor(index / this.depth);
    return {
      x: this.corner.x + (column % this.width),
      y: this.corner.y + (index % this.depth),
      plane: Math.floor(column / this.width),
    };
  }
}
