// What lies on one heap, however much there is of it.
import { items, notes } from "../../../content/items/items";
import { runes } from "../../../content/items/runes";

export const isHeap = (item: number): boolean =>
  notes.has(item) || runes.has(item) || items.get(item)?.stacks === true;
