// Trying on clothes before they are paid for. Nobody but the player sees it.
import {
  FITTING,
  FITTING_ALL_OFF,
  FITTING_CLOTHES,
  FITTING_DONE,
} from "../../../content/interfaces/goods/fitting";
import { TRY_ON } from "../../../content/interfaces/goods/trade";
import type { ItemClick } from "../clicks";
import type { Player } from "../Player";
import type { Shops } from "./Shops";
import { slotFor } from "./wardrobe";

const PLACES = 14;
/** What the client adds to items, so that it can tell them from parts of the body. */
const ITEM = 512;

export class FittingRoom {
  private readonly player: Player;
  private readonly shops: Shops;
  /** Item by item, as long as the player tries on more. */
  private readonly worn = new Map<number, number>();

  constructor(player: Player, shops: Shops) {
    this.player = player;
    this.shops = shops;
  }

  /** Answers whether it was a button of the fitting room, or the one that leads there. */
  press(button: number): boolean {
    if (button === TRY_ON) this.enter();
    else if (button === FITTING_ALL_OFF) this.undress();
    else if (button === FITTING_DONE) this.shops.browse(this.player, "clothes");
    else return false;
    return true;
  }

  /** Answers whether the item hung there. */
  tryOn({ id, item }: ItemClick): boolean {
    const place = slotFor(item);
    if (id !== FITTING_CLOTHES || place === undefined) return false;
    this.worn.set(place, item);
    this.show();
    return true;
  }

  private enter(): void {
    const { player, shops } = this;
    const clothes = shops.goodsOf("clothes").filter((item) => slotFor(item) !== undefined);
    player.grids.display(FITTING_CLOTHES, () => clothes.map((item) => ({ item, amount: 1 })));
    this.undress();
    player.screens.open(FITTING);
  }

  private undress(): void {
    this.worn.clear();
    this.show();
  }

  /** A place for which nothing is named shows what the player really wears. */
  private show(): void {
    const places = Array.from({ length: PLACES }, (_, place) => {
      const item = this.worn.get(place);
      return item === undefined ? 0 : ITEM + item;
    });
    this.player.say(["TEMPOUTFIT", ...places].join("##"));
  }
}
