// Somebody who walks: a player to where they clicked, a villager on their round.
import type { Tile } from "./packets/packet";
import { DIRECTIONS } from "./packets/people";

export type IsFree = (tile: Tile) => boolean;

export class Walker {
  tile: Tile;
  goal: Tile;
  running = false;
  private readonly isFree: IsFree;

  constructor(tile: Tile, isFree: IsFree) {
    this.tile = tile;
    this.goal = tile;
    this.isFree = isFree;
  }

  /** Goes as far as one tick allows, and answers the directions of the steps. */
  walk(): number[] {
    const steps: number[] = [];
    while (steps.length < (this.running ? 2 : 1)) {
      const direction = this.nextStep();
      if (direction === undefined) break;
      this.tile = moved(this.tile, DIRECTIONS[direction]);
      steps.push(direction);
    }
    return steps;
  }

  /** The direction of a free tile nearer to the goal, straight towards it if possible. */
  private nextStep(): number | undefined {
    const distance = ({ x, y }: Tile) => Math.hypot(this.goal.x - x, this.goal.y - y);
    const here = distance(this.tile);
    const [best] = DIRECTIONS.map((step, direction) => ({ direction, to: moved(this.tile, step) }))
      .filter(({ to }) => distance(to) < here && this.isFree(to))
      .sort((a, b) => distance(a.to) - distance(b.to));
    return best?.direction;
  }
}

const moved = (tile: Tile, step: Tile): Tile => ({ x: tile.x + step.x, y: tile.y + step.y });
