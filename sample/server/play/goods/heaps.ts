// What lies on one heap, however much there is of it.
import { DEAL_CREDIT } from "../../../content/items/credits";
import { items, notes } from "../../../content/items/items";
import { runes } from "../../../content/items/runes";

export const isHeap = (item: number): boolean =>
  item === DEAL_CREDIT || notes.has(item) || runes.has(item) || items.get(item)?.stacks === true;
