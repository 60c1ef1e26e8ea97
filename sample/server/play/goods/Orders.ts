// What players order from the carrier, who has no stock: it comes at once, and costs a little more.
import {
  ORDER_ONE,
  ORDERED,
  ORDERED_NAME,
  ORDERED_PRICE,
  ORDERS,
} from "../../../content/interfaces/goods/orders";
import { ORDER } from "../../../content/interfaces/goods/trade";
import { COINS, items } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import type { Player } from "../Player";
import { nameOf } from "./belongings";
import { priceOf } from "./Shops";

/** What no stall has a price for. */
const RARE = 150;
const FREIGHT = 3;

const costOf = (item: number): number => (priceOf(item) ?? RARE) + FREIGHT;

export class Orders {
  private readonly player: Player;
  private chosen: number | undefined;

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers whether it was a button of the carrier's, or the one that leads there. */
  press(button: number): boolean {
    if (button === ORDER) this.open();
    else if (button === ORDER_ONE) this.buy();
    else return false;
    return true;
  }

  /** The player has found it among all there is. */
  choose(item: number): void {
    if (!this.player.screens.isOpen(ORDERS) || !items.get(item)?.tradeable) return;
    this.chosen = item;
    this.show();
  }

  private open(): void {
    this.chosen = undefined;
    this.player.screens.open(ORDERS);
    this.player.grids.display(ORDERED, () => [
      this.chosen === undefined ? null : { item: this.chosen, amount: 1 },
    ]);
    this.show();
  }

  private show(): void {
    const { chosen, player } = this;
    player.send(
      componentText(ORDERED_NAME, chosen === undefined ? "Nothing yet" : nameOf(chosen)),
      componentText(ORDERED_PRICE, chosen === undefined ? "" : `${costOf(chosen)} coins`),
    );
  }

  private buy(): void {
    const { chosen, player } = this;
    if (chosen === undefined) {
      player.say("Search for something first.");
      return;
    }
    // The client ends its search, which hides what is said.
    player.screens.open(ORDERS);
    if (player.coins < costOf(chosen)) {
      player.say("You don't have enough coins.");
      return;
    }
    player.carried.remove(COINS, costOf(chosen));
    player.say(`The cart brings the ${nameOf(chosen).toLowerCase()}.`);
    player.receive(chosen, 1);
  }
}
