// What there is to do at the village square beside buying and selling.

import type { Journal } from "../journal/Journal";
import type { Player } from "../Player";
import { Forge } from "./Forge";
import { Today } from "./Today";
import { VillageBook } from "./VillageBook";
import { Well } from "./Well";

export class Square {
  readonly book: VillageBook;
  readonly forge: Forge;
  readonly well: Well;
  private readonly today: Today;

  constructor(player: Player, journal: Journal) {
    this.book = new VillageBook(player, journal);
    this.forge = new Forge(player);
    this.well = new Well(player);
    this.today = new Today(player);
  }

  /** Answers whether it was a button of one of them. */
  press(button: number): boolean {
    return [this.book, this.forge, this.well, this.today].some((one) => one.press(button));
  }

  tick(): void {
    this.forge.tick();
  }

  /** After everything that the player has done. */
  follow(): void {
    this.today.follow();
  }
}
