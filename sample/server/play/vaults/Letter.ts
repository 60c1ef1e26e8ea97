// The letter below the inn. Its last line can only be read against a candle.
import { HOLD, LETTER } from "../../../content/interfaces/vaults";
import { componentText } from "../../packets/components";
import { lightUp } from "../../packets/orders";
import type { Player } from "../Player";

export class Letter {
  private readonly player: Player;
  private isHeldUp = false;

  constructor(player: Player) {
    this.player = player;
  }

  read(): void {
    this.hold(false);
    this.player.screens.open(LETTER);
  }

  /** Answers whether the button belongs to the letter. */
  press(button: number): boolean {
    if (button !== HOLD) return false;
    this.hold(!this.isHeldUp);
    return true;
  }

  private hold(isHeldUp: boolean): void {
    this.isHeldUp = isHeldUp;
    this.player.send(
      lightUp(isHeldUp),
      componentText(HOLD, isHeldUp ? "Put the candle down" : "Hold it against the candle"),
    );
  }
}
