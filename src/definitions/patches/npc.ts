// What the client itself knows better about single NPCs than the cache does.
import type { NpcDefinition } from "../npc";
import { NPC_NEW_PATCH_TABLE, NPC_VARN_PATCH_TABLE } from "./generated/npcPatches";
import { assignPatch, type Patch } from "./patch";

export const NPC_PATCH_COUNTS = {
  varn: NPC_VARN_PATCH_TABLE.length,
  new: NPC_NEW_PATCH_TABLE.length,
} as const;

const VINTAGE = new Map(NPC_VARN_PATCH_TABLE);
const MIDDLE = new Map(NPC_NEW_PATCH_TABLE);

/** The patch of an NPC of the middle editions or of the vintage one. */
export const npcPatchFor = (id: number, newFormat: boolean): Patch<NpcDefinition> | undefined =>
  (newFormat ? MIDDLE : VINTAGE).get(id);

export function applyNpcPatch(definition: NpcDefinition, id: number, newFormat: boolean): void {
  const patch = npcPatchFor(id, newFormat);
  if (patch) assignPatch(definition, patch);
}
