// Somebody who walks: a player to where they clicked, a villager on their round.
import type { Tile } from "../packets/packet";
import { DIRECTIONS } from "../packets/people";
import type { Spot, WalkMap } from "./WalkMap";

export interface Walked {
  /** Up to two directions. */
  readonly steps: readonly number[];
  /** The step led onto another plane. */
  readonly climbed: boolean;
}

/** Directions: east, west, north and south. */
const STRAIGHT = [4, 3, 1, 6] as const;

export class Walker {
  spot: Spot;
  running = false;
  /** The direction of the last step; newcomers look south. */
  private facing = 6;
  private goal: Tile;
  private route: number[] = [];
  private readonly map: WalkMap;

  constructor(spot: Spot, map: WalkMap) {
    this.spot = spot;
    this.goal = spot;
    this.map = map;
  }

  get hasArrived(): boolean {
    return this.route.length === 0;
  }

  /** Where the way ends, as near to the goal as one can get. */
  get destination(): Tile {
    return this.route.reduce<Tile>(
      ({ x, y }, direction) => ({
        x: x + DIRECTIONS[direction].x,
        y: y + DIRECTIONS[direction].y,
      }),
      this.spot,
    );
  }

  goTo(goal: Tile): void {
    this.goal = goal;
    this.route = this.map.route(this.spot, goal);
  }

  /** Goes there, but for the last step. */
  goUpTo(goal: Tile): void {
    this.goTo(goal);
    this.route.pop();
  }

  /** Makes room for somebody on the same tile. */
  stepAside(): void {
    const free = STRAIGHT.map((way) => this.map.step(this.spot, way)).find((spot) => spot);
    if (free) this.goTo(free);
  }

  /** The farthest tile, up to so many away, to which the way straight on is free. */
  ahead(tiles: number): Spot {
    let { spot } = this;
    for (let tile = 0; tile < tiles; tile++) spot = this.map.step(spot, this.facing) ?? spot;
    return spot;
  }

  /** Goes as far as one tick allows. */
  walk(): Walked {
    const steps: number[] = [];
    const { plane } = this.spot;
    while (steps.length < (this.running ? 2 : 1)) {
      const [direction] = this.route;
      if (direction === undefined) break;
      const next = this.map.step(this.spot, direction);
      if (next === undefined) {
        // A door has closed on the way.
        this.route = this.map.route(this.spot, this.goal);
        break;
      }
      // Who climbs makes no other step.
      if (next.plane !== plane && steps.length > 0) break;
      this.route.shift();
      this.spot = next;
      steps.push(direction);
      this.facing = direction;
      if (next.plane !== plane) return { steps, climbed: true };
    }
    return { steps, climbed: false };
  }
}
