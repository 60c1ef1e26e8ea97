// Where the cards of the store for deal credits lie, and what on them: in one row of tall cards, or in two
// rows of short ones. `count` is the number of slots that are shown.

export const DEAL_CREDIT_COLUMNS = 4;
export const DEAL_CREDIT_CARD_W = 114;
const DEAL_CREDIT_CARD_H = 113;
const TALL_H = 188;
const DEAL_CREDIT_GAP_X = 8;
const DEAL_CREDIT_GAP_Y = 6;
const [AREA_X, AREA_Y, AREA_W, AREA_H] = [10, 69, 480, 232];

export const ICON_X = 25;
/** The slot of the server's component covers the middle of the icon, which is twice as large. */
export const SLOT_INSET = 16;
export const SLOT_SIZE = 32;

/** What differs between cards of one row and of two. */
const SHORT_CARD = {
  case: { y: 2, height: 66 },
  iconY: 3,
  nameBaseline: 79,
  priceBaseline: 90,
  buy: { x: 19, y: 92, width: 76, height: 18 },
};
const TALL_CARD: typeof SHORT_CARD = {
  case: { y: 4, height: 92 },
  iconY: 18,
  nameBaseline: 112,
  priceBaseline: 127,
  buy: { x: 21, y: 157, width: 72, height: 22 },
};
export const cardLayout = (count: number) => (tall(count) ? TALL_CARD : SHORT_CARD);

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
