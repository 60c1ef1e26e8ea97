// The players in the world, for each other.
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

  find(index: number): Fellow | undefined {
    return this.players.get(index);
  }
}
