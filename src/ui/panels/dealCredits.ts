// What the store for deal credits has on sale, as the server tells it: the goods as the items of one
// component, the player's credits and the prices as the text of another.
import { parseVmInt } from "../components/numberFormat";
import type { Widget } from "../components/widget";

export const DEAL_CREDIT_ITEM_CONTAINER_ID = 167002;
const DEAL_CREDIT_STATE_ID = 167021;

export const DEAL_CREDIT_MAX_ITEMS = 8;

const FIRST_PRICE = 2;
const NOT_FOR_SALE = -1;
export const NO_ITEM = -1;

export class DealCredits {
  /** By slot; -1 for an empty one. */
  readonly items = new Int32Array(DEAL_CREDIT_MAX_ITEMS).fill(NO_ITEM);
  /** By slot; -1 for what isn't for sale. */
  readonly prices = new Int32Array(DEAL_CREDIT_MAX_ITEMS).fill(NOT_FOR_SALE);
  /** One past the last slot that isn't empty. */
  count = 0;
  /** What the player carries, and what waits for him elsewhere. */
  balance = 0;
  unclaimed = 0;
  private parsedState: string | null = null;

  /** Answers whether anything has changed. */
  read(widget: (id: number) => Widget | null): boolean {
    const hasNewItems = this.readItems(widget(DEAL_CREDIT_ITEM_CONTAINER_ID)?.inv ?? null);
    const state = widget(DEAL_CREDIT_STATE_ID)?.text || null;
    if (state === this.parsedState) return hasNewItems;
    this.readState(state);
    return true;
  }

  private readItems(slots: Int32Array | null): boolean {
    const { items } = this;
    let hasChanged = false;
    this.count = 0;
    for (let slot = 0; slot < DEAL_CREDIT_MAX_ITEMS; slot++) {
      const held = slots && slot < slots.length ? slots[slot] : 0;
      const item = held > 0 ? held - 1 : NO_ITEM;
      hasChanged ||= items[slot] !== item;
      items[slot] = item;
      if (item !== NO_ITEM) this.count = slot + 1;
    }
    return hasChanged;
  }

  /** The credits carried, those unclaimed, and the price of each slot. What can't be read counts as none. */
  private readState(text: string | null): void {
    this.parsedState = text;
    const fields = text?.split(",") ?? [];
    const number = (field: number) => parseVmInt(fields[field]?.trim() ?? "");
    this.balance = Math.max(number(0) ?? 0, 0);
    this.unclaimed = Math.max(number(1) ?? 0, 0);
    for (let slot = 0; slot < DEAL_CREDIT_MAX_ITEMS; slot++) {
      this.prices[slot] = number(FIRST_PRICE + slot) ?? NOT_FOR_SALE;
    }
  }

  buyable(slot: number): boolean {
    return this.items[slot] !== NO_ITEM && this.prices[slot] >= 0;
  }
}
