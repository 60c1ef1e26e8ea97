// What potions do for a while: the client shows each with the time that is left.
import { effectTimer, endEffectTimer } from "../../packets/status";
import type { Player } from "../Player";

const SECONDS = 90;

export class Effects {
  private readonly player: Player;
  /** When each will have worn off, by the item that was drunk. */
  private readonly ends = new Map<number, number>();

  constructor(player: Player) {
    this.player = player;
  }

  begin(item: number): void {
    this.ends.set(item, Date.now() + SECONDS * 1000);
    this.player.send(effectTimer(item, SECONDS, true));
  }

  show(): void {
    for (const [item, end] of this.ends) {
      const seconds = Math.ceil((end - Date.now()) / 1000);
      if (seconds > 0) this.player.send(effectTimer(item, seconds, true));
    }
  }

  /** Ends them all, and answers whether there were any. */
  end(): boolean {
    const left = [...this.ends].filter(([, end]) => end > Date.now());
    for (const [item] of left) this.player.send(endEffectTimer(item));
    this.ends.clear();
    return left.length > 0;
  }
}
