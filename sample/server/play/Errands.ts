// Sends the player to somebody or something; what they want there comes once they have got near.
import type { Tile } from "../packets/packet";
import { distance } from "../world/distance";
import type { Body } from "./Body";

/** Who walks about is elsewhere in every tick, and may be gone. */
export type Where = () => Tile | undefined;

interface Errand {
  readonly where: Where;
  readonly reach: number;
  readonly then: () => void;
}

export class Errands {
  private readonly body: Body;
  private errand: Errand | undefined;

  constructor(body: Body) {
    this.body = body;
  }

  begin(goal: Tile, errand: Errand): void {
    const { body } = this;
    this.errand = errand;
    // Whoever is there already would walk into it.
    body.goTo(distance(body.spot(), goal) > errand.reach ? goal : body.spot());
  }

  drop(): void {
    this.errand = undefined;
  }

  /** Answers whether the player has got there. */
  tick(): boolean {
    const { body, errand } = this;
    const goal = errand?.where();
    if (!errand || !goal) {
      this.drop();
      return false;
    }
    if (!this.isWithinReach(goal, errand.reach)) return false;
    this.drop();
    body.goTo(body.spot());
    errand.then();
    return true;
  }

  /** What lies on a table, say, can be had from beside it. */
  private isWithinReach(goal: Tile, reach: number): boolean {
    const away = distance(this.body.spot(), goal);
    return away <= reach || (away === 1 && this.body.hasArrived());
  }
}
