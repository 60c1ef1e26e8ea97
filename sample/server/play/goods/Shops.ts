// The stalls of the market: each sells its own goods, and buys what it deals in.
import {
  FIRST_PRICE,
  SHOP,
  SHOP_GOODS,
  SHOP_INVENTORY,
  SHOP_SIDE,
  SHOP_SLOTS,
  SHOP_TITLE,
  TRY_ON,
} from "../../../content/interfaces/goods/trade";
import { COINS, type ItemName, itemNumber } from "../../../content/items/items";
import { componentText, hideComponent } from "../../packets/components";
import type { Stack } from "../../packets/items";
import { askNumber } from "../../packets/screens";
import type { ItemClick } from "../clicks";
import type { Player } from "../Player";
import { NO_ROOM, nameOf } from "./belongings";
import { Container, MOST } from "./Container";

/**
 * Runs market stalls whose stock shrinks as players buy and grows as they sell. Browsing opens one
 * stall and remembers it; later clicks on either grid become a quantity, and the side that was
 * clicked decides between buying and selling. Stocks live in memory and start from the fixed lists
 * here. After each trade the prices are sent again, because slots may have emptied or filled.
 */
interface Stall {
  readonly title: string;
  readonly goods: Partial<Readonly<Record<ItemName, number>>>;
}

/**
 * One list for all stalls: they charge these prices in full and pay six tenths of them. What is
 * missing here can be neither bought nor sold.
 */
const PRICES: Partial<Readonly<Record<ItemName, number>>> = {
  apple: 2,
  bread: 5,
  cheese: 9,
  pie: 14,
  carrot: 2,
  cabbage: 3,
  trout: 12,
  hammer: 16,
  rake: 11,
  pickaxe: 38,
  hatchet: 24,
  bucket: 4,
  copperOre: 12,
  ironOre: 26,
  coal: 18,
  bronzeBar: 32,
  ironBar: 64,
  sword: 91,
  staff: 120,
  shield: 75,
  strawHat: 18,
  pointedHat: 45,
  cape: 30,
  dyedCape: 60,
  apron: 14,
  boots: 22,
  healing: 40,
  energy: 35,
  wisdom: 55,
  vial: 1,
};

/**
 * The numbers are the stock at the start, not prices. The names stay literal for StallName, while
 * each entry is still checked against Stall.
 */
const STALLS = {
  food: {
    title: "Bread and Garden",
    goods: { apple: 30, bread: 12, cheese: 8, pie: 4, carrot: 25, cabbage: 18, trout: 6 },
  },
  tools: {
    title: "The Smith's Stall",
    goods: {
      hammer: 5,
      rake: 4,
      pickaxe: 3,
      hatchet: 5,
      bucket: 9,
      copperOre: 14,
      ironOre: 10,
      coal: 20,
      bronzeBar: 6,
      ironBar: 3,
      sword: 2,
      shield: 2,
    },
  },
  clothes: {
    title: "Hats and Potions",
    goods: {
      strawHat: 4,
      pointedHat: 2,
      cape: 3,
      dyedCape: 2,
      apron: 5,
      boots: 6,
      staff: 1,
      healing: 5,
      energy: 5,
      wisdom: 2,
      vial: 30,
    },
  },
} as const satisfies Record<string, Stall>;

export type StallName = keyof typeof STALLS;

/**
 * Undefined means that no stall deals in it, which callers must tell apart from a price.
 */
export const priceOf = (item: number): number | undefined => {
  const found = Object.entries(PRICES).find(([name]) => itemNumber(name as ItemName) === item);
  return found?.[1];
};
/** What things are worth, coins too. */
export const worthOf = ({ item, amount }: Stack): number =>
  amount * (item === COINS ? 1 : (priceOf(item) ?? 0));
/** What a stall pays. */
const worth = (price: number): number => Math.max(1, Math.floor(price * 0.6));
/**
 * The option clicked is the index: 0 asks for the price, 1 moves one, 2 moves five and 3 moves
 * ten. The option after these, 4, lets the player name a number.
 */
const QUANTITIES = [0, 1, 5, 10];
const ASKS = QUANTITIES.length;

export class Shops {
  /** What is left at each stall. */
  private readonly stocks = new Map(
    Object.entries(STALLS).map(([name, { goods }]) => {
      // Everything heaps at a stall, so each kind needs one slot however many there are.
      const stock = new Container(SHOP_SLOTS, () => true);
      for (const [item, amount] of Object.entries(goods))
        stock.add(itemNumber(item as ItemName), amount);
      return [name, stock];
    }),
  );
  /**
   * The stall browsed last. Trades go to it, and until there is one they do nothing.
   */
  private open: Container | undefined;

  browse(player: Player, name: StallName): void {
    const stock = this.stocks.get(name);
    if (!stock) return;
    this.open = stock;
    player.screens.open(SHOP, SHOP_SIDE);
    player.send(
      componentText(SHOP_TITLE, STALLS[name].title),
      hideComponent(TRY_ON, name !== "clothes"),
    );
    // The grid gets a function rather than a copy, so that it can read the slots as they are after
    // a trade.
    player.grids.display(SHOP_GOODS, () => stock.slots);
    player.grids.display(SHOP_INVENTORY, () => player.carried.slots);
    this.showPrices(player, stock);
  }

  /** Also what has been sold out. */
  goodsOf(name: StallName): readonly number[] {
    return Object.keys(STALLS[name].goods).map((item) => itemNumber(item as ItemName));
  }

  /** Answers whether the item was of a shop. */
  trade(player: Player, click: ItemClick): boolean {
    const { id, option } = click;
    if (id !== SHOP_GOODS && id !== SHOP_INVENTORY) return false;
    if (option === ASKS)
      player.ask(askNumber("How many?"), (amount) => this.move(player, click, amount));
    else if (option === "all") this.move(player, click, MOST);
    else if (typeof option === "number") this.move(player, click, QUANTITIES[option]);
    return true;
  }

  /** Sells so many to the player, or buys them; for none, it names the price. */
  private move(player: Player, { id, item, slot }: ItemClick, wanted: number): void {
    if (this.open === undefined) return;
    const price = priceOf(item);
    const buying = id === SHOP_GOODS;
    if (price === undefined) player.say("Nobody here would pay for that.");
    else if (wanted === 0) {
      const name = nameOf(item);
      if (buying) player.say(`${name}: costs ${price} coins.`);
      else player.say(`${name}: the stall pays ${worth(price)} coins.`);
    } else if (buying) this.buy(player, this.open, item, price, wanted);
    else this.sell(player, this.open, item, price, wanted, slot);
  }

  private buy(player: Player, stock: Container, item: number, price: number, wanted: number): void {
    // With 52 coins, bread at 5 and a stock of 12, asking for all gives min(MOST, 10, 12) = 10
    // loaves for 50 coins.
    const affordable = Math.floor(player.coins / price);
    const amount = player.carried.add(item, Math.min(wanted, affordable, stock.count(item)));
    if (affordable === 0) player.say("You don't have enough coins.");
    else if (amount === 0) player.say(NO_ROOM);
    if (amount === 0) return;
    // Only what found room is paid for and leaves the stock, which is why the goods are added
    // first.
    player.carried.remove(COINS, amount * price);
    stock.remove(item, amount);
    this.showPrices(player, stock);
    player.deeds.achieve("bought");
  }

  private sell(
    player: Player,
    stock: Container,
    item: number,
    price: number,
    wanted: number,
    slot: number,
  ): void {
    if (!stock.hasRoomFor(item)) player.say("The stall is full.");
    // Nothing leaves the player unless the stall has room. The clicked slot is emptied first, then
    // others with the same item, and the answer may be less than was wanted.
    const amount = stock.hasRoomFor(item) ? player.carried.remove(item, wanted, slot) : 0;
    if (amount === 0) return;
    // Five trout at 12 bring floor(7.2) = 7 each, so 35 coins. A vial at 1 would round down to
    // nothing, but pays the minimum of 1.
    player.receive(COINS, amount * worth(price));
    stock.add(item, amount);
    this.showPrices(player, stock);
    player.deeds.achieve("sold");
  }

  private showPrices(player: Player, stock: Container): void {
    // Empty slots are sent too, as blank text, or the price of something sold out would stay on
    // the screen.
    stock.slots.forEach((slot, at) => {
      const price = slot && priceOf(slot.item);
      player.send(componentText(FIRST_PRICE + at, price ? `${price} coins` : ""));
    });
  }
}
