// The players in the world, for each other.
import type { Tile } from "../../packets/packet";
import type { Fellow } from "./Fellow";

export class Crowd {
  private readonly players = new Map<number, Fellow>();

  enter(player: Fellow): void {
    this.players.set(player.index, player);
  }

  /** Somebody else may have got the same number meanwhile. */
  leave(player: Fellow): void {
    if (this.players.get(player.index) === player) this.players.delete(player.index);
  }

  isAt({ x, y }: Tile): boolean {
    return [...this.players.values()].some((player) => {
      const spot = player.spot();
      return spot.x === x && spot.y === y;
    });
  }

  find(index: number): Fellow | undefined {
    return this.players.get(index);
  }
}
