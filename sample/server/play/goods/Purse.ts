// The money pouch beside the minimap.
import { POUCH_AMOUNT } from "../../../content/interfaces/goods/belongings";
import { COINS } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import type { Player } from "../Player";
import { NO_ROOM } from "./belongings";
import { worthOf } from "./Shops";

/**
 * Keeps coins apart from the carried slots, and answers the buttons beside them. The amount only
 * ever falls, by what is withdrawn, and the client is sent the new number after each withdrawal.
 */
const PRICE_CHECK = 27_653;
const MONEY_BAGS = 15_891;

export class Purse {
  private amount = 1_200;

  show(player: Player): void {
    player.send(componentText(POUCH_AMOUNT, String(this.amount)));
  }

  withdraw(player: Player, wanted: number): void {
    // Asking for 5000 from a pouch of 1200 takes 1200; without room it takes nothing.
    const taken = player.carried.hasRoomFor(COINS) ? Math.min(wanted, this.amount) : 0;
    if (taken > 0) player.carried.add(COINS, taken);
    else player.say(NO_ROOM);
    this.amount -= taken;
    this.show(player);
  }

  /** Answers whether the button was one of the pouch's. */
  press(player: Player, button: number): boolean {
    if (button === PRICE_CHECK) {
      // Things without a price count as nothing, and the pouch's own coins are left out.
      const worth = player.carried.slots.reduce((sum, slot) => sum + (slot ? worthOf(slot) : 0), 0);
      player.say(`All that you carry is worth ${worth} coins.`);
    } else if (button === MONEY_BAGS) player.say("You have no money bags. They are for the rich.");
    else return false;
    return true;
  }
}
