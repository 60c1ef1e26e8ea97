// What the player has chosen in the settings, for the next visit. The client has acted on each choice already.
import { optionOf, USUAL_OPTIONS } from "../../../content/interfaces/settings";
import { setting } from "../../packets/variables";
import type { Player } from "../Player";

export class Options {
  private readonly player: Player;
  private readonly chosen = new Map(USUAL_OPTIONS);

  constructor(player: Player) {
    this.player = player;
  }

  show(): void {
    for (const [variable, value] of this.chosen) this.player.send(setting(variable, value));
  }

  /** Answers whether the button was one of the settings'. */
  press(button: number): boolean {
    const option = optionOf(button);
    if (!option) return false;
    const { variable, value = 1 - (this.chosen.get(variable) ?? 0) } = option;
    this.chosen.set(variable, value);
    return true;
  }
}
