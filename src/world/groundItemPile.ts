// Chooses the three items of a pile that are drawn.
import type { GroundItem, GroundItemPile } from "./GroundItemMap";

/** A rank that an item must exceed to be drawn at all. */
const VALUE_SEED = -99999999;

export interface ItemWorth {
  readonly value: number;
  readonly stackable: boolean;
}

interface DrawnPile {
  readonly top: GroundItem;
  readonly bottom: GroundItem | null;
  readonly middle: GroundItem | null;
}

/**
 * Finds the pile's best item, by its value or the size of its stack, and moves it to the front. The
 * first two of other kinds lie beneath it.
 */
export function selectGroundItemPile(
  pile: GroundItemPile,
  value: (id: number) => ItemWorth,
): DrawnPile | null {
  let best = VALUE_SEED;
  let place = -1;
  pile.forEach((item, at) => {
    const worth = value(item.id);
    const rank = worth.stackable ? item.amount : worth.value;
    if (rank <= best) return;
    best = rank;
    place = at;
  });
  if (place < 0) return null;
  const [top] = pile.splice(place, 1);
  pile.unshift(top);
  const bottom = pile.find((item) => item.id !== top.id) ?? null;
  const middle = pile.find((item) => item.id !== top.id && item.id !== bottom?.id) ?? null;
  return { top, bottom, middle };
}
