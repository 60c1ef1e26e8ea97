// The bank: what lies in it is sorted into tabs, and one can choose how much a click moves.
import {
  BANK,
  BANK_FILLED,
  BANK_INVENTORY,
  BANK_LIST,
  BANK_SIDE,
  BANK_SIZE,
  BANK_SLOTS,
  BANK_TABS,
  DEPOSIT_CARRIED,
  DEPOSIT_WORN,
  FIRST_BANK_TAB,
  FIRST_QUANTITY,
  OPEN_BANK_TAB,
  OTHER_LABEL,
  OTHER_QUANTITY,
  QUANTITY,
} from "../../../content/interfaces/goods/bank";
import { COINS, items } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import { askNumber } from "../../packets/screens";
import { setting } from "../../packets/variables";
import type { ItemClick } from "../clicks";
import type { Player } from "../Player";
import { changed, NO_ROOM } from "./belongings";
import { MOST, type Slot } from "./Container";

/** What the buttons below the slots move: the last but one is a number that the player names. */
const AMOUNTS = [1, 5, 10, undefined, MOST];
const OTHER = 3;
/** The options of an item after the first, which moves as much as those buttons say. */
const OPTIONS = [undefined, 5, 10, MOST, "asks"] as const;
/** Scrolls the slots up. */
const TO_THE_TOP = "scrollreset";
/** The client's numbers for the places of the tabs. */
const DROPS = [5, 13, 26, 39, 52, 65, 78, 91];

const HOW_MANY = askNumber("How many?");

export class Bank {
  private readonly tabs = new Map<number, number>();
  private openTab = 0;
  private quantity = 0;
  /** What the player has named last. */
  private other = 0;

  fill(player: Player): void {
    player.bank.add(COINS, 12_500);
    for (const [item] of items) {
      if (item < COINS) player.bank.add(item, 1 + ((item * 7) % 23));
    }
  }

  open(player: Player): void {
    player.screens.open(BANK, BANK_SIDE);
    player.grids.display(BANK_SLOTS, () => this.inOpenTab(player));
    player.grids.display(BANK_INVENTORY, () => player.carried.slots);
    this.showQuantity(player);
    this.count(player);
  }

  /** Answers whether it was a button of the bank. */
  press(player: Player, button: number): boolean {
    const tab = button - FIRST_BANK_TAB;
    const quantity = button - FIRST_QUANTITY;
    if (tab >= 0 && tab < BANK_TABS) {
      this.openTab = tab;
      player.send(setting(OPEN_BANK_TAB, tab), componentText(BANK_LIST, TO_THE_TOP));
    } else if (quantity === OTHER) {
      // Until there is an answer, clicks move as much as before.
      player.ask(HOW_MANY, (amount) => {
        if (amount === 0) return;
        this.other = amount;
        this.quantity = OTHER;
        this.showQuantity(player);
      });
    } else if (quantity >= 0 && quantity < AMOUNTS.length) {
      this.quantity = quantity;
    } else if (button === DEPOSIT_CARRIED) {
      player.carried.slots.forEach((slot, at) => {
        if (slot) this.deposit(player, slot.item, slot.amount, at);
      });
    } else if (button === DEPOSIT_WORN) {
      player.worn.slots.forEach((slot, at) => {
        if (slot && player.bank.add(slot.item, slot.amount) > 0) player.worn.slots[at] = null;
      });
      changed(player);
    } else return false;
    this.count(player);
    return true;
  }

  /** Answers whether the item was of the bank. */
  move(player: Player, { id, item, slot, option }: ItemClick): boolean {
    if (id !== BANK_SLOTS && id !== BANK_INVENTORY) return false;
    if (typeof option !== "number") return true;
    const act = (amount: number) => {
      if (id === BANK_SLOTS) this.withdraw(player, item, amount);
      else this.deposit(player, item, amount, slot);
      this.count(player);
    };
    const chosen = OPTIONS[option];
    if (chosen === "asks") player.ask(HOW_MANY, act);
    else act(chosen ?? AMOUNTS[this.quantity] ?? this.other);
    return true;
  }

  /** Sorts things by hand, or puts one into another tab. */
  drag(player: Player, target: number, from: number, to: number): void {
    const shown = this.inOpenTab(player);
    const moved = shown[from];
    if (!moved) return;
    const { slots } = player.bank;
    const tab = DROPS.indexOf(target);
    if (tab >= 0) this.tabs.set(moved.item, tab);
    else if (target === BANK_SLOTS) {
      const other = shown[to];
      player.bank.move(slots.indexOf(moved), other ? slots.indexOf(other) : player.bank.used - 1);
    }
  }

  private showQuantity(player: Player): void {
    const { other, quantity } = this;
    player.send(setting(QUANTITY, quantity), setting(OTHER_QUANTITY, other));
    if (other > 0) player.send(componentText(OTHER_LABEL, `X: ${other}`));
  }

  private withdraw(player: Player, item: number, amount: number): void {
    const taken = player.carried.add(item, Math.min(amount, player.bank.count(item)));
    if (taken === 0) player.say(NO_ROOM);
    player.bank.remove(item, taken);
    player.bank.close();
  }

  private deposit(player: Player, item: number, amount: number, slot: number): void {
    if (player.bank.hasRoomFor(item)) {
      player.bank.add(item, player.carried.remove(item, amount, slot));
      player.deeds.achieve("saved");
    } else player.say("Your bank is full.");
  }

  private inOpenTab(player: Player): readonly Slot[] {
    if (this.openTab === 0) return player.bank.slots;
    const inTab = player.bank.slots.filter(
      (slot) => slot && this.tabs.get(slot.item) === this.openTab,
    );
    return Array.from({ length: BANK_SIZE }, (_, at) => inTab[at] ?? null);
  }

  private count(player: Player): void {
    player.send(componentText(BANK_FILLED, `${player.bank.used} / ${BANK_SIZE}`));
  }
}
