// A traveller whom the server plays: takes part in what players do with each other, each in their own way. Every
// player meets their own.

import { COINS, itemNumber } from "../../../content/items/items";
import type { Stack } from "../../packets/items";
import type { Tile } from "../../packets/packet";
import type { PlayerNews } from "../../packets/players";
import { distance } from "../../world/distance";
import type { Container, Slot } from "../goods/Container";
import { worthOf } from "../goods/Shops";
import type { Character } from "./characters";
import type { Deal } from "./Deal";
import type { Fellow, Request } from "./Fellow";
import type { Fight } from "./Fight";
import { propose } from "./propose";

/** The body of a traveller. */
export interface Wanderer {
  readonly spot: Tile;
  lead(to: Tile): void;
  /** Goes up to whoever is there. */
  join(at: Tile): void;
  /** Makes room for somebody on the same tile. */
  stepAside(): void;
  /** Goes on with the round. */
  walkOn(): void;
}

/** In server ticks. */
const BEFORE_ASKING = 30;
const BETWEEN_REQUESTS = 300;
const NEAR = 5;

export class Traveller implements Fellow {
  readonly carried: Container;
  readonly worn: readonly Slot[];
  request: Fellow["request"];
  private readonly character: Character;
  private readonly body: Wanderer;
  private deal: Deal | undefined;
  private fighting: Fight | undefined;
  private news: PlayerNews = {};
  private requests = 0;
  private patience = BEFORE_ASKING;

  constructor(character: Character, body: Wanderer, bag: Container) {
    this.character = character;
    this.body = body;
    this.carried = bag;
    for (const [name, amount] of character.goods) bag.add(itemNumber(name), amount);
    bag.add(COINS, character.coins);
    this.worn = character.wears.map((name) => ({ item: itemNumber(name), amount: 1 }));
  }

  get index(): number {
    return this.character.index;
  }

  get name(): string {
    return this.character.name;
  }

  get isBusy(): boolean {
    return this.deal !== undefined || this.fighting !== undefined;
  }

  spot(): Tile {
    return this.body.spot;
  }

  /** Answers what the player sees of it. */
  tick(player: Fellow): PlayerNews {
    if (this.fighting) this.fighting.tick(this);
    else if (this.deal) this.consider(this.deal);
    else this.approach(player);
    const { news } = this;
    this.news = {};
    return news;
  }

  hear({ wish }: Request, from: Fellow): void {
    const answer = this.character.refuses[wish];
    if (answer === undefined) propose(this, from, { wish });
    else this.show({ exclaims: answer });
  }

  tell(): void {}

  show(news: PlayerNews): void {
    this.news = { ...this.news, ...news };
  }

  sitDown(deal: Deal): void {
    this.deal = deal;
    this.body.lead(this.body.spot);
  }

  look(): void {}

  getUp(): void {
    this.deal = undefined;
    if (!this.fighting) this.body.walkOn();
  }

  stepAside(): void {
    this.body.stepAside();
  }

  fight(fight: Fight | undefined): void {
    this.fighting = fight;
    if (fight) this.body.lead(this.body.spot);
    else this.body.walkOn();
  }

  receive(stacks: readonly Stack[]): void {
    for (const { item, amount } of stacks) this.carried.add(item, amount);
  }

  /** Lays down what the other's things are worth, and agrees. */
  private consider(deal: Deal): void {
    const own = deal.sideOf(this);
    if (own.ticksToLook > 0 && --own.ticksToLook > 0) return;
    const offered = deal.worthOf(deal.partnerOf(this));
    const fair = this.choose(offered, deal.kind === "trade");
    const laid = own.stacks;
    const isLaid =
      laid.length === fair.length &&
      fair.every(({ item, amount }) => own.laid.count(item) === amount);
    if (!isLaid) {
      for (const { item, amount } of laid) deal.takeBack(this, item, amount);
      for (const { item, amount } of fair) deal.lay(this, item, amount);
    } else if (!own.hasAgreed && (offered > 0 || deal.kind === "duel")) deal.accept(this);
  }

  /** The best thing that is to be had for it, if things are wanted, and the rest in coins. */
  private choose(worth: number, inGoods: boolean): Stack[] {
    const [best] = this.carried.slots
      .filter((slot) => inGoods && slot !== null && slot.item !== COINS)
      .map((slot) => ({ item: slot?.item ?? 0, amount: 1 }))
      .filter((stack) => worthOf(stack) > 0 && worthOf(stack) <= worth)
      .sort((a, b) => worthOf(b) - worthOf(a));
    const coins = Math.min(worth - (best ? worthOf(best) : 0), this.carried.count(COINS));
    return [...(best ? [best] : []), ...(coins > 0 ? [{ item: COINS, amount: coins }] : [])];
  }

  /** Asks who stays near for something, each thing once. */
  private approach(player: Fellow): void {
    const request = this.character.asks[this.requests];
    if (!request || player.isBusy || distance(this.spot(), player.spot()) > NEAR) return;
    if (--this.patience > 0) return;
    this.patience = BETWEEN_REQUESTS;
    this.requests++;
    propose(this, player, request);
  }
}
