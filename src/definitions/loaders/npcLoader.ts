// Loads the types of NPCs, with the game's own patches.
import {
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_NPC,
  middleFile,
} from "../ConfigSource";
import { NPC_VARN_ID_BASE, NpcDefinition } from "../npc";
import { decodeNpc, decodeNpcVarn, type EntityDataResolver } from "../npcFormats";
import { applyNpcPatch } from "../patches/npc";

/**
 * The id alone picks the edition: ids from NPC_VARN_ID_BASE upwards are vintage, lower ones are
 * middle. `resolveEntityData` matters to the middle decoder alone.
 */
export function loadNpc(
  id: number,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "npcsHm2">,
  resolveEntityData?: EntityDataResolver,
): NpcDefinition {
  return id >= NPC_VARN_ID_BASE
    ? loadNpcVarn(id, source)
    : loadNpcNew(id, source, sizes, resolveEntityData);
}

function loadNpcVarn(file: number, source: ConfigSource): NpcDefinition {
  const definition = new NpcDefinition();
  definition.type = file;
  // The archive counts vintage records from 0, so the base comes off again. Without a record the
  // defaults stay, and the steps below still run on them.
  const bytes = source.file(CONFIG_VN, GROUP_NPC, file - NPC_VARN_ID_BASE);
  if (bytes) decodeNpcVarn(definition, bytes);
  definition.children = definition.children?.map(toVintageId) ?? null;
  postNpc(definition);
  definition.varnic = true;
  applyNpcPatch(definition, file, false);
  return definition;
}

/**
 * Keeps -1 as it is: shifted, it would become NPC_VARN_ID_BASE - 1, which `loadNpc` takes for a
 * middle id.
 */
const toVintageId = (child: number): number => (child === -1 ? -1 : child + NPC_VARN_ID_BASE);

function loadNpcNew(
  file: number,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "npcsHm2">,
  resolveEntityData?: EntityDataResolver,
): NpcDefinition {
  const definition = new NpcDefinition();
  const { bytes, is718 } = middleFile(source, GROUP_NPC, file, sizes.npcsHm2);
  definition.type = file;
  definition.is718 = is718;
  definition.isHm2 = true;
  if (bytes) decodeNpc(definition, bytes, true, resolveEntityData);
  // Has to stand between decoding and patching: it copies the decoded `walk`, and run later it
  // would overwrite any turn or run animation that the patch sets.
  postNpc(definition);
  applyNpcPatch(definition, file, true);
  definition.varnic = false;
  return definition;
}

/** An NPC turns and runs as it walks, unless its patch says otherwise. */
function postNpc(definition: NpcDefinition): void {
  const { type, walk } = definition;
  definition.id = type;
  definition.runAnim = walk;
  definition.back = walk;
  definition.left = walk;
  definition.right = walk;
}
