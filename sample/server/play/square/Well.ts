// The well of goodwill: players give coins for something that the village saves for.
import {
  FIRST_GIFT,
  GIFTS,
  SHARE_BAR,
  SHARE_TEXT,
  WELL,
  WELL_TEXT,
} from "../../../content/interfaces/square/well";
import { COINS } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import { wellFilled } from "../../packets/progress";
import { fillBar } from "../bars";
import type { Player } from "../Player";

/**
 * The others' share is fixed, so a player can give 100 - 37 = 63 coins at most.
 */
const PRICE = 100;
const FROM_OTHERS = 37;

export class Well {
  private readonly player: Player;
  private given = 0;

  constructor(player: Player) {
    this.player = player;
  }

  open(): void {
    this.show();
    this.player.screens.open(WELL);
  }

  /** Answers whether it was a button of the well. */
  press(button: number): boolean {
    // Compared with undefined below, so that a button outside the gifts is left to others.
    const coins = GIFTS[button - FIRST_GIFT];
    if (coins !== undefined) this.give(coins);
    return coins !== undefined;
  }

  private give(coins: number): void {
    const { player, missing } = this;
    if (missing === 0) {
      player.say("The well is full. It looks rather pleased.");
      return;
    }
    // Never more than is missing: after 50 coins 13 are missing, and a gift of 25 takes 13. The
    // count goes by what remove() answers, as the player may carry fewer coins.
    const gift = player.carried.remove(COINS, Math.min(coins, missing));
    this.given += gift;
    player.creditsEarned += gift;
    // `missing` is worked out anew here, after the gift was added, so this tells whether that gift
    // was the last one.
    if (gift === 0) player.say("You throw in a good wish. It makes no sound.");
    else if (this.missing === 0)
      player.say("That's enough for the bell! Now it only has to be made.");
    this.show();
  }

  /**
   * Derived from `given` instead of being stored, so the two can't disagree.
   */
  private get missing(): number {
    return PRICE - FROM_OTHERS - this.given;
  }

  /**
   * The total includes the share of the others: with nothing given it reads 37/100.
   */
  private show(): void {
    const { given, missing } = this;
    this.player.send(
      componentText(WELL_TEXT, `${PRICE - missing}/${PRICE} coins`),
      componentText(
        SHARE_TEXT,
        given === 0 ? "None of them are yours." : `${given} of them are yours.`,
      ),
      wellFilled((100 * given) / PRICE),
      fillBar(SHARE_BAR, given, PRICE),
    );
  }
}
