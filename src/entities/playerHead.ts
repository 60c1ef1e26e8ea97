// Builds the head of a player who speaks in a dialogue, or whose account the login screen shows.
import type { Model } from "../rendering/models/model";
import { mergeModels } from "../rendering/models/modelMerge";
import { recolour } from "../rendering/models/modelTransform";
import { applyBodyColours, COMPOSED_SLOTS } from "./appearance";
import { COLOUR_SLOTS, EQUIPMENT_ITEM_BASE, EQUIPMENT_MODEL_BASE } from "./Player";

/** The parts of heads, null for those that add nothing. Without the other two, all count as there. */
export interface HeadSource {
  kitHead(kit: number): Model | null;
  kitHeadCached?(kit: number): boolean;
  itemHead(item: number, gender: number): Model | null;
  itemHeadCached?(item: number, gender: number): boolean;
}

/** The unlit head, which is empty when nothing worn has one; null while a part isn't there yet. */
export function buildPlayerHead(
  equipment: ArrayLike<number>,
  colours: ArrayLike<number>,
  gender: number,
  source: HeadSource,
): Model | null {
  const slots = Array.from({ length: COMPOSED_SLOTS }, (_, slot) => equipment[slot] ?? 0);
  const worn = slots.filter((value) => value >= EQUIPMENT_MODEL_BASE);
  if (!worn.every((value) => isPartCached(value, gender, source))) return null;

  const parts = worn.map((value) => partOf(value, gender, source));
  const head = mergeModels(parts.filter((part) => part !== null));
  const chosen = Array.from({ length: COLOUR_SLOTS }, (_, slot) => colours[slot] ?? 0);
  applyBodyColours(chosen, (from, to) => recolour(head, from, to));
  return head;
}

const partOf = (value: number, gender: number, source: HeadSource): Model | null =>
  value < EQUIPMENT_ITEM_BASE
    ? source.kitHead(value - EQUIPMENT_MODEL_BASE)
    : source.itemHead(value - EQUIPMENT_ITEM_BASE, gender);

const isPartCached = (value: number, gender: number, source: HeadSource): boolean =>
  (value < EQUIPMENT_ITEM_BASE
    ? source.kitHeadCached?.(value - EQUIPMENT_MODEL_BASE)
    : source.itemHeadCached?.(value - EQUIPMENT_ITEM_BASE, gender)) ?? true;
