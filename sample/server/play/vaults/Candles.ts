// What is left of the candles below the inn: of the player's, and of that of whoever comes along.
import { SECOND_CANDLE } from "../../../content/interfaces/vaults";
import { hideComponent } from "../../packets/components";
import { twoBars } from "../../packets/orders";
import type { Player } from "../Player";

/** In percent; one of them burns for so many server ticks. */
const WHOLE = 100;
const BURNS = 10;
/** Whoever has been there for a while knows how to make one last. */
const BURNS_LONGER = 4 * BURNS;

export class Candles {
  private readonly player: Player;
  private own = WHOLE;
  private second = WHOLE;
  private hasCompany = false;
  private age = 0;

  constructor(player: Player) {
    this.player = player;
  }

  /** The player has a new one. */
  light(): void {
    this.own = WHOLE;
    this.show();
  }

  /** Somebody comes along with a candle, or stays behind. */
  join(hasCompany: boolean): void {
    this.hasCompany = hasCompany;
    this.show();
  }

  /** What is left of the player's own, in percent. */
  get left(): number {
    return this.own;
  }

  /** Answers whether the player's own has gone out. */
  tick(): boolean {
    if (++this.age % BURNS !== 0) return false;
    this.own--;
    if (this.age % BURNS_LONGER === 0 && this.second > 1) this.second--;
    this.show();
    return this.own === 0;
  }

  private show(): void {
    this.player.send(
      twoBars(this.own, this.second),
      hideComponent(SECOND_CANDLE, !this.hasCompany),
    );
  }
}
