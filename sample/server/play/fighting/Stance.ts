// How the player fights without magic, and what that trains.
import {
  FIGHT_BACK,
  FIGHTS_BACK,
  STYLE,
  styleAt,
  styleOf,
} from "../../../content/interfaces/fighting/combat";
import { SKILL } from "../../packets/status";
import { setting } from "../../packets/variables";
import type { Player } from "../Player";

export class Stance {
  /** The skills that blows teach, by their numbers. */
  trains: readonly number[] = [SKILL.attack];
  private readonly player: Player;
  private style = 0;
  private fightsBack = false;

  constructor(player: Player) {
    this.player = player;
  }

  show(): void {
    const { fightsBack, player, style } = this;
    player.send(setting(STYLE, style), setting(FIGHTS_BACK, fightsBack ? 1 : 0));
  }

  /** Answers whether the button was one of those for it. The client has switched over by itself. */
  press(button: number): boolean {
    const style = styleAt(styleOf(button));
    if (style) {
      this.style = styleOf(button);
      this.trains = style.skills;
    } else if (button === FIGHT_BACK) this.fightBack();
    else return false;
    return true;
  }

  private fightBack(): void {
    this.fightsBack = !this.fightsBack;
    if (this.fightsBack) this.player.say("You will. Nobody here strikes first.");
  }
}
