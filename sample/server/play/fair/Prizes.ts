// What players pay at the fair, and what they win there. Whatever is new to them goes into their collection.
import { COINS, type ItemName, itemNumber } from "../../../content/items/items";
import { message } from "../../packets/chat";
import type { Stack } from "../../packets/items";
import { nameOf } from "../goods/belongings";
import type { Player } from "../Player";

/**
 * Settles the coins and the goods for the games and the store of the fair. A game charges first
 * and starts only if that answers true; later win names the prize and passes it to collect. The
 * store calls collect directly, since it has words of its own.
 */
export type Prize = readonly [name: ItemName | "coins", amount: number];

export const stackOf = ([name, amount]: Prize): Stack => ({
  item: name === "coins" ? COINS : itemNumber(name),
  amount,
});

/**
 * The list must not be empty, or the result is undefined.
 */
export const oneOf = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];

export class Prizes {
  private readonly player: Player;
  /**
   * Fair shares one Prizes among its games and the store, so a thing is new only once among them.
   */
  private readonly found = new Set<number>();

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers whether the player could pay. */
  charge(coins: number): boolean {
    const { player } = this;
    if (player.coins < coins) {
      player.say("You don't have enough coins.");
      return false;
    }
    player.carried.remove(COINS, coins);
    return true;
  }

  win({ item, amount }: Stack): void {
    const name = nameOf(item);
    this.player.say(`You win: ${amount === 1 ? name : `${amount} x ${name}`}.`);
    this.collect({ item, amount });
  }

  collect({ item, amount }: Stack): void {
    const { found, player } = this;
    player.receive(item, amount);
    // Known things are still handed over; only the news is left out.
    if (found.has(item)) return;
    found.add(item);
    player.send(message(`clogunlock##${item}##${nameOf(item)}`));
  }
}
