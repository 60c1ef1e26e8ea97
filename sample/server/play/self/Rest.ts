// A rest, which the boots beside the minimap offer. It lasts until the player sets out again.
import { componentText } from "../../packets/components";
import type { Player } from "../Player";

const REST = 1036;
/** The client takes this text as the end of a rest. */
const RESTED = componentText(0, "resting");

export class Rest {
  private readonly player: Player;
  private isOn = false;

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers whether the button was that for a rest. */
  press(button: number): boolean {
    if (button !== REST) return false;
    if (!this.isOn) this.player.say("You rest for a moment. So does the village.");
    this.isOn = true;
    this.player.breath.rests = true;
    return true;
  }

  end(): void {
    if (this.isOn) this.player.send(RESTED);
    this.isOn = false;
    this.player.breath.rests = false;
  }
}
