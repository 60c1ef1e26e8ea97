// Where the slots of an item grid lie: the drawing and the pointer must agree on it.
import type { Widget } from "./widget";

export const SLOT_SIZE = 32;
/** Only the first slots can be moved and have pictures behind them. */
export const PLACED_SLOTS = 20;

type Grid = Pick<
  Widget,
  "id" | "width" | "height" | "inv" | "invSpritePadX" | "invSpritePadY" | "spritesX" | "spritesY"
>;

/** Distance of a slot's left edge from the grid's. */
export function slotX(grid: Grid, slot: number): number {
  const { width, invSpritePadX, spritesX, spritesY } = grid;
  const place = (slot % width) * (SLOT_SIZE + invSpritePadX);
  const moved = slot < PLACED_SLOTS && spritesX && spritesY ? (spritesX[slot] ?? 0) : 0;
  return place + moved + (isHalfOfPair(grid, slot) ? CENTRING : 0);
}

export function slotY(grid: Grid, slot: number): number {
  const { width, invSpritePadY, spritesX, spritesY } = grid;
  const place = Math.trunc(slot / width) * (SLOT_SIZE + invSpritePadY);
  const moved = slot < PLACED_SLOTS && spritesX && spritesY ? (spritesY[slot] ?? 0) : 0;
  return place + moved + (isHalfOfColumn(grid, slot) ? CENTRING : 0);
}

/** The topmost slot at a point of the grid, -1 for none. What is seen there comes before empty slots. */
export function slotAt(grid: Grid, x: number, y: number): number {
  const slots = grid.width * grid.height;
  // Further slots stand in their rows and columns, however many there are.
  const column = Math.floor(x / (SLOT_SIZE + grid.invSpritePadX));
  const row = Math.floor(y / (SLOT_SIZE + grid.invSpritePadY));
  const placed = row * grid.width + column;
  if (column >= 0 && column < grid.width && placed >= PLACED_SLOTS && placed < slots) {
    if (isInSlot(grid, placed, x, y)) return placed;
  }
  let emptySlot = -1;
  for (let slot = Math.min(slots, PLACED_SLOTS) - 1; slot >= 0; slot--) {
    if (!isInSlot(grid, slot, x, y)) continue;
    if (!isEmpty(grid, slot)) return slot;
    if (emptySlot === -1) emptySlot = slot;
  }
  return emptySlot;
}

function isInSlot(grid: Grid, slot: number, x: number, y: number): boolean {
  const left = slotX(grid, slot);
  const top = slotY(grid, slot);
  return x >= left && x < left + SLOT_SIZE && y >= top && y < top + SLOT_SIZE;
}

// Some grids of two by two slots show what they hold in their middle.
const FIRST_CENTRED = 21377;
const LAST_CENTRED = 21401;
const CENTRED_SLOTS = 4;
const CENTRING = 17;

const isCentred = ({ id, inv }: Grid): boolean =>
  id >= FIRST_CENTRED && id <= LAST_CENTRED && inv?.length === CENTRED_SLOTS;

const isEmpty = ({ inv }: Grid, slot: number): boolean => !inv || inv[slot] < 1;

const isHalfOfColumn = (grid: Grid, slot: number): boolean =>
  isCentred(grid) && slot < 2 && isEmpty(grid, 2) && isEmpty(grid, 3);

const isHalfOfPair = (grid: Grid, slot: number): boolean =>
  isCentred(grid) &&
  isEmpty(grid, 3) &&
  (slot === 2 || (slot === 0 && isEmpty(grid, 1) && isEmpty(grid, 2)));
