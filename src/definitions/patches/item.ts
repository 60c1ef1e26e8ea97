// What the client itself knows better about single items than the cache does.
import type { ItemDefinition } from "../item";
import {
  ITEM_HM3_OVERRIDE_TABLE,
  ITEM_HM3_PATCH_TABLE,
  ITEM_NEW_PATCH_TABLE,
  ITEM_UNDECODABLE_IDS,
  ITEM_VARN_PATCH_TABLE,
} from "./generated/itemPatches";
import { assignPatch, type Patch } from "./patch";

/** The loaders of the vintage, the middle and the newest editions have a table each. */
export type ItemPatchSpace = "varn" | "new" | "hm3";

const PATCHES = {
  varn: new Map(ITEM_VARN_PATCH_TABLE),
  new: new Map(ITEM_NEW_PATCH_TABLE),
  hm3: new Map(ITEM_HM3_PATCH_TABLE),
} as const;
const HM3_OVERRIDES = new Map(ITEM_HM3_OVERRIDE_TABLE);

/** Items that no loader may touch. */
export const ITEM_UNDECODABLE: ReadonlySet<number> = new Set(ITEM_UNDECODABLE_IDS);

const itemPatchFor = (id: number, space: ItemPatchSpace): Patch<ItemDefinition> | undefined =>
  PATCHES[space].get(id);

export function applyItemPatch(
  definition: ItemDefinition,
  id: number,
  space: ItemPatchSpace,
): void {
  const patch = itemPatchFor(id, space);
  if (patch) assignPatch(definition, patch);
}

/** Gives an item of the newest edition its models and their view. */
export function applyHm3ItemOverride(definition: ItemDefinition, id: number): void {
  const values = HM3_OVERRIDES.get(id);
  if (!values) return;
  [
    definition.mesh,
    definition.zoom,
    definition.rotationX,
    definition.rotationY,
    definition.offsetX,
    definition.offsetY,
    definition.maleModel1,
    definition.maleModel2,
    definition.femaleModel1,
    definition.femaleModel2,
    definition.maleHead,
    definition.femaleHead,
  ] = values;
}
