// A blow that always lands, for those who hold the right weapon. It takes energy, which comes back by
// itself. The client keeps the same numbers, and shows them in the tab for fighting.
import {
  SPECIAL,
  SPECIAL_BAR,
  SPECIAL_CHOSEN,
  SPECIAL_ENERGY,
  WEAPON_NAME,
} from "../../../content/interfaces/fighting/combat";
import { itemNumber } from "../../../content/items/items";
import { sequence } from "../../../content/people/sequences";
import { componentText, hideComponent } from "../../packets/components";
import { specialAttack, specialEnergy } from "../../packets/status";
import { partOfSetting, setting } from "../../packets/variables";
import type { Player } from "../Player";
import type { Blow } from "./Practice";

const SWORD = itemNumber("sword");
/** In percent. */
const [FULL, COST, RECOVERED] = [100, 50, 10];
/** In server ticks. */
const RECOVERY = 50;
const DAMAGE = 9;

export class SpecialAttack {
  private readonly player: Player;
  private energy = FULL;
  private ticks = 0;
  private isWielded = false;
  private isChosen = false;

  constructor(player: Player) {
    this.player = player;
  }

  /** The player has taken up another weapon, or none. */
  wield(weapon: number | undefined): void {
    this.isWielded = weapon === SWORD;
    this.player.send(
      componentText(WEAPON_NAME, `HASSPECWEAPON-${this.isWielded}`),
      componentText(WEAPON_NAME, `SPECIALREQUIRED-${this.isWielded ? COST : 0}`),
      hideComponent(SPECIAL, !this.isWielded),
    );
    this.choose(false);
    this.showEnergy();
  }

  /** Answers whether it was the button for it. */
  press(button: number): boolean {
    if (button !== SPECIAL_BAR) return false;
    const isReady = this.energy >= COST;
    if (!isReady) this.player.say("You don't have enough energy left for that.");
    this.choose(isReady && this.isWielded && !this.isChosen);
    return true;
  }

  /** The blow, if the next is to be one. */
  strike(): Omit<Blow, "teaches"> | undefined {
    if (!this.isChosen) return undefined;
    this.energy -= COST;
    this.choose(false);
    this.showEnergy();
    return { animation: sequence("lunge"), damage: DAMAGE };
  }

  tick(): void {
    if (this.energy === FULL || ++this.ticks < RECOVERY) return;
    this.ticks = 0;
    this.energy = Math.min(this.energy + RECOVERED, FULL);
    this.showEnergy();
  }

  private choose(isChosen: boolean): void {
    this.isChosen = isChosen;
    const flag = isChosen ? 1 : 0;
    this.player.send(specialAttack(flag), setting(SPECIAL_CHOSEN, flag));
  }

  private showEnergy(): void {
    const { energy, player } = this;
    player.send(specialEnergy(energy), partOfSetting(SPECIAL_ENERGY, energy * 10));
  }
}
