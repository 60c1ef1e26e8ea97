// What can be worn, and where on the body.
import { WORN_SLOTS, type WornSlot } from "../../../content/interfaces/goods/wornSlots";
import { type ItemName, itemNumber } from "../../../content/items/items";

/**
 * Items may share a place, as both hats do. An item without an entry can't be worn: slotFor
 * answers undefined for it.
 */
const PLACES: Readonly<Partial<Record<ItemName, WornSlot>>> = {
  strawHat: "head",
  pointedHat: "head",
  cape: "cape",
  dyedCape: "cape",
  apron: "neck",
  boots: "feet",
  sword: "weapon",
  staff: "weapon",
  shield: "shield",
};

/**
 * Keyed by item number, which is what slotFor is asked with.
 */
const slots = new Map(
  Object.entries(PLACES).map(([name, place]) => [itemNumber(name as ItemName), WORN_SLOTS[place]]),
);

export const slotFor = (item: number): number | undefined => slots.get(item);
