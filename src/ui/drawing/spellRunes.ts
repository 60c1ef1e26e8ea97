// How many of the runes that spells need the player has.
import {
  RUNE_POUCH_TYPES,
  SPELL_RUNES,
  STAFF_RUNES,
} from "../components/generated/spellDefinitions";
import type { SpellDefinition } from "../components/spellTable";
import type { Widget } from "../components/widget";

interface ContainerLookup {
  /** The widget whose slots hold the items. */
  container(id: number): Pick<Widget, "inv" | "invStackSizes"> | null;
}

export interface SpellContext extends ContainerLookup {
  readonly magicLevel: number;
}

export const INVENTORY = 3214;
export const EQUIPMENT = 1688;

/** What else counts as an item that a spell wants to be worn. */
const WORN_ALTERNATES: ReadonlyMap<number, readonly number[]> = new Map([
  [2417, [41791, 42902, 42904]],
  [1409, [12658]],
]);

const STAFFS = byRune(STAFF_RUNES);
const COUNTED = byRune(SPELL_RUNES);

function byRune(pairs: readonly (readonly [item: number, rune: number])[]) {
  const items = new Map<number, number[]>();
  for (const [item, rune] of pairs) {
    const known = items.get(rune);
    if (known) known.push(item);
    else items.set(rune, [item]);
  }
  return items;
}

/** The amount in the first slot that holds the item. */
function getAmount(context: ContainerLookup, itemId: number, containerId: number): number {
  const { inv, invStackSizes } = context.container(containerId) ?? {};
  if (!inv || !invStackSizes || itemId < 0) return 0;
  const slot = inv.indexOf(itemId + 1);
  return slot === -1 ? 0 : invStackSizes[slot];
}

/** How many casts' worth of a rune, or of a thing to wear, there is; a fitting staff never runs out. */
export function getRunes(context: ContainerLookup, runeId: number): number {
  for (const staff of STAFFS.get(runeId) ?? []) {
    if (getAmount(context, staff, EQUIPMENT) > 0) return Number.POSITIVE_INFINITY;
  }
  const pouch = RUNE_POUCH_TYPES.findLast(
    ({ itemId }) => getAmount(context, itemId, INVENTORY) > 0,
  );
  let amount = 0;
  for (const item of COUNTED.get(runeId) ?? []) {
    amount += getAmount(context, item, INVENTORY);
    if (pouch) amount += getAmount(context, item, pouch.itemContainer);
  }
  if (amount !== 0) return amount;
  amount = getAmount(context, runeId, EQUIPMENT);
  for (const item of WORN_ALTERNATES.get(runeId) ?? []) {
    amount += getAmount(context, item, EQUIPMENT);
  }
  return amount;
}

export function isSpellCastable(
  { runes, magicLevel }: Pick<SpellDefinition, "runes" | "magicLevel">,
  context: SpellContext,
): boolean {
  for (const { id, amount } of runes) {
    if (getRunes(context, id) < amount) return false;
  }
  return context.magicLevel >= magicLevel;
}
