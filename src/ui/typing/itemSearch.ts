// Finds what can be bought at the trading post by the words of its name.

const ITEM_RESULT_CAPACITY = 100;
const EXCLUDED_NOTE_TEMPLATE = 18786;
const MONEY = "coins";

/** What the search looks at of an item's definition. */
interface SearchedItem {
  readonly name: string | null;
  readonly note: number;
  readonly noteTemplate: number;
  readonly lent: number;
  readonly value: number;
  readonly tradeable: boolean;
}

export interface ItemSearchPorts {
  totalItems(): number;
  item(id: number): SearchedItem | null;
}

export interface ItemSearchResults {
  /** What was searched for. */
  query: string;
  /** In lower case, in the order of the items' ids. */
  readonly names: string[];
  readonly ids: number[];
}

export const newItemSearchResults = (): ItemSearchResults => ({ query: "", names: [], ids: [] });

/** Goes through all items, but only when the query has changed. */
export function itemSearch(
  results: ItemSearchResults,
  ports: ItemSearchPorts,
  query: string,
): void {
  if (query === results.query) return;
  const { names, ids } = results;
  results.query = query;
  names.length = 0;
  ids.length = 0;
  const words = query
    .toLowerCase()
    .split(" ")
    .filter((word) => word !== "");
  if (words.length === 0) return;
  const total = ports.totalItems();
  for (let id = 0; id < total && ids.length < ITEM_RESULT_CAPACITY; id++) {
    const item = ports.item(id);
    const name = item?.name?.toLowerCase();
    if (!item || name === undefined || !isForSale(item, name)) continue;
    if (!words.every((word) => name.includes(word))) continue;
    names.push(name);
    ids.push(id);
  }
}

const isForSale = (
  { lent, note, noteTemplate, tradeable, value }: SearchedItem,
  name: string,
): boolean =>
  tradeable &&
  value > 0 &&
  note === -1 &&
  lent === -1 &&
  noteTemplate !== EXCLUDED_NOTE_TEMPLATE &&
  !name.includes(MONEY);
