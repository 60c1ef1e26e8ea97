// What deal credits buy: one of each thing. Whoever gives coins to the well earns as many credits, and takes
// them from the man who keeps the store.
import {
  DEAL_COUNT,
  DEAL_STATE,
  DEAL_STORE,
  DEALS,
  FIRST_BUY,
} from "../../../content/interfaces/fair/panels";
import { DEAL_CREDIT } from "../../../content/items/credits";
import { componentText } from "../../packets/components";
import { itemContainer } from "../../packets/items";
import type { ItemClick } from "../clicks";
import { NO_ROOM, nameOf } from "../goods/belongings";
import type { Player } from "../Player";
import { type Prize, type Prizes, stackOf } from "./Prizes";

const GOODS: readonly (readonly [thing: Prize, price: number])[] = [
  [["cheese", 1], 1],
  [["strawHat", 1], 5],
  [["wisdom", 1], 8],
  [["boots", 1], 10],
  [["pointedHat", 1], 15],
  [["staff", 1], 25],
  [["dyedCape", 1], 40],
  [["goldBar", 1], 60],
];
const NOT_FOR_SALE = -1;
const BUYS = 1;

export class DealStore {
  private readonly player: Player;
  private readonly prizes: Prizes;
  /** What has been bought leaves a gap. */
  private readonly deals = Array.from({ length: DEAL_COUNT }, (_, slot) => {
    const [thing, price] = GOODS[slot];
    return { ...stackOf(thing), price, isSold: false };
  });

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  /** Hands over what the player has earned, if there is room for it. */
  open(): void {
    const { player } = this;
    if (player.creditsEarned > 0) {
      const taken = player.carried.add(DEAL_CREDIT, player.creditsEarned);
      player.creditsEarned -= taken;
      player.say(taken > 0 ? `He counts out your deal credits: ${taken}.` : NO_ROOM);
    } else if (player.carried.count(DEAL_CREDIT) === 0) {
      player.say("Every coin for the well is worth a deal credit here.");
    }
    this.show();
    player.screens.open(DEAL_STORE);
  }

  /** Answers whether it was a button of the store. It doesn't say what the player saw there. */
  press(button: number): boolean {
    const slot = button - FIRST_BUY;
    if (!(slot in this.deals)) return false;
    this.buy(slot);
    return true;
  }

  /** Answers whether the thing was one of the store's. */
  look({ id, item, option, slot }: ItemClick): boolean {
    if (id !== DEALS) return false;
    const deal = this.deals[slot];
    if (!deal || deal.isSold || deal.item !== item) return true;
    if (option === BUYS) this.buy(slot);
    else this.player.say(`${nameOf(item)}: ${creditsInWords(deal.price)}.`);
    return true;
  }

  private buy(slot: number): void {
    const { player, prizes } = this;
    const deal = this.deals[slot];
    if (!player.screens.isOpen(DEAL_STORE)) return;
    if (deal.isSold) player.say("That one is gone.");
    else if (player.carried.count(DEAL_CREDIT) < deal.price) {
      player.say(`That takes ${creditsInWords(deal.price)}.`);
    } else if (!player.carried.hasRoomFor(deal.item)) player.say(NO_ROOM);
    else {
      deal.isSold = true;
      player.carried.remove(DEAL_CREDIT, deal.price);
      prizes.collect(deal);
      player.say(`A deal: ${nameOf(deal.item)} for ${creditsInWords(deal.price)}.`);
    }
    this.show();
  }

  private show(): void {
    const { deals, player } = this;
    const prices = deals.map(({ isSold, price }) => (isSold ? NOT_FOR_SALE : price));
    const state = [player.carried.count(DEAL_CREDIT), player.creditsEarned, ...prices];
    player.send(
      itemContainer(
        DEALS,
        deals.map((deal) => (deal.isSold ? null : deal)),
      ),
      componentText(DEAL_STATE, state.join()),
    );
  }
}

const creditsInWords = (credits: number) =>
  credits === 1 ? "1 deal credit" : `${credits} deal credits`;
