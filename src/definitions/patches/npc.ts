import type { NpcDefinition } from "../npc";
import { NPC_NEW_PATCH_TABLE, NPC_VARN_PATCH_TABLE } from "./generated/npcPatches";
import type { Patch } from "./patch";

export const NPC_PATCH_COUNTS = {
  varn: NPC_VARN_PATCH_TABLE.length,
  new: NPC_NEW_PATCH_TABLE.length,
} as const;

const VINTAGE = new Map(NPC_VARN_PATCH_TABLE);
const MIDDLE = new Map(NPC_NEW_PATCH_TABLE);

const INT_LISTS = ["bodyModels", "headModels", "children", "oldColors", "newColors"] as const;
const SHORT_LISTS = ["oldTextures", "newTextures"] as const;

/** The patch of an NPC of the middle editions or of the vintage one. */
export const npcPatchFor = (id: number, newFormat: boolean): Patch<NpcDefinition> | undefined =>
  (newFormat ? MIDDLE : VINTAGE).get(id);

export function applyNpcPatch(definition: NpcDefinition, id: number, newFormat: boolean): void {
  const patch = npcPatchFor(id, newFormat);
  if (!patch) return;
  Object.assign(definition, patch);
  for (const field of INT_LISTS) {
    const list = patch[field];
    if (list) definition[field] = Int32Array.from(list);
  }
  for (const field of SHORT_LISTS) {
    const list = patch[field];
    if (list) definition[field] = Int16Array.from(list);
  }
}
