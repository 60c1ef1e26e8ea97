// The spell that a player casts in place of a blow, for as long as there are a staff and runes for it. The
// client has chosen it by the time it tells of it, and frames it in the spell book.
import { itemNumber } from "../../../content/items/items";
import { sequence } from "../../../content/people/sequences";
import { autocast, SKILL } from "../../packets/status";
import type { Player } from "../Player";
import { castAt, isMissile } from "./magic";
import type { Blow, Target } from "./Practice";

const STAFF = itemNumber("staff");
/** What the client presses when the player has chosen the same spell again. */
const OFF = 6667;
const NO_SPELL = 0xffff;

export class Autocast {
  private readonly player: Player;
  private spell: number | undefined;
  private hasStaff = false;

  constructor(player: Player) {
    this.player = player;
  }

  /** A staff remembers its spell. */
  wield(weapon: number | undefined): void {
    this.hasStaff = weapon === STAFF;
    const spell = this.hasStaff ? this.spell : undefined;
    this.player.send(autocast(spell ?? NO_SPELL));
  }

  /** Answers whether the button was a spell to cast from now on. */
  press(button: number): boolean {
    if (button === OFF) this.spell = undefined;
    else if (!isMissile(button)) return false;
    else if (this.hasStaff) this.spell = button;
    else this.refuse("You need a staff for that. Hats alone won't do.");
    return true;
  }

  /** Casts it, if there is one to cast. */
  strike({ index }: Target): Blow | undefined {
    const { hasStaff, player, spell } = this;
    if (!hasStaff || spell === undefined) return undefined;
    if (castAt(player, spell, index)) {
      return { animation: sequence("casting"), teaches: [SKILL.magic] };
    }
    this.spell = undefined;
    this.refuse("Your staff sputters, and is a stick again.");
    return undefined;
  }

  private refuse(why: string): void {
    this.player.say(why);
    this.player.say("@autocastoff");
  }
}
