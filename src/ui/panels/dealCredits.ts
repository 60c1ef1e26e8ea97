// What the store for deal credits has on sale, as the server tells it: the goods as the items of one
// component, the player's credits and the prices as the text of another.
import { parseVmInt } from "../components/numberFormat";
import type { Widget } from "../components/widget";

export const DEAL_CREDIT_ITEM_CONTAINER_ID = 167002;
const DEAL_CREDIT_STATE_ID = 167021;

export const DEAL_CREDIT_MAX_ITEMS = 8;
const DEAL_CREDIT_COLUMNS = 4;

export const DEAL_CREDIT_CARD_W = 114;
const DEAL_CREDIT_CARD_H = 113;
const TALL_H = 188;
const DEAL_CREDIT_GAP_X = 8;
const DEAL_CREDIT_GAP_Y = 6;
const [AREA_X, AREA_Y, AREA_W, AREA_H] = [10, 69, 480, 232];

const FIRST_PRICE = 2;
const NOT_FOR_SALE = -1;
const NO_ITEM = -1;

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
    const hasNewState = this.readState(widget(DEAL_CREDIT_STATE_ID)?.text || null);
    return hasNewItems || hasNewState;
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
  private readState(text: string | null): boolean {
    if (text === this.parsedState) return false;
    this.parsedState = text;
    const fields = text?.split(",") ?? [];
    const number = (field: number) => parseVmInt(fields[field]?.trim() ?? "");
    this.balance = Math.max(number(0) ?? 0, 0);
    this.unclaimed = Math.max(number(1) ?? 0, 0);
    for (let slot = 0; slot < DEAL_CREDIT_MAX_ITEMS; slot++) {
      this.prices[slot] = number(FIRST_PRICE + slot) ?? NOT_FOR_SALE;
    }
    return true;
  }

  buyable(slot: number): boolean {
    return this.items[slot] !== NO_ITEM && this.prices[slot] >= 0;
  }
}

// ── Where the cards of so many goods lie: in one row of tall cards, or in two. ──

export const tall = (count: number): boolean => count <= DEAL_CREDIT_COLUMNS;

const rows = (count: number): number => (tall(count) ? 1 : 2);

export const columns = (count: number): number =>
  tall(count) ? Math.max(count, 1) : Math.min((count + 1) >> 1, DEAL_CREDIT_COLUMNS);

export const cardHeight = (count: number): number => (tall(count) ? TALL_H : DEAL_CREDIT_CARD_H);

/** From the top of one row to that of the next. */
export const rowPitch = (count: number): number => cardHeight(count) + DEAL_CREDIT_GAP_Y;

const COLUMN_PITCH = DEAL_CREDIT_CARD_W + DEAL_CREDIT_GAP_X;

export function cardX(slot: number, count: number): number {
  const width = columns(count) * COLUMN_PITCH - DEAL_CREDIT_GAP_X;
  return AREA_X + ((AREA_W - width) >> 1) + (slot % columns(count)) * COLUMN_PITCH;
}

export function cardY(slot: number, count: number): number {
  const height = rows(count) * rowPitch(count) - DEAL_CREDIT_GAP_Y;
  const row = Math.trunc(slot / columns(count));
  return AREA_Y + ((AREA_H - height) >> 1) + row * rowPitch(count);
}
