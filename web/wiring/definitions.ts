// The definitions that the running client looks up by id: each is read from the cache once, and kept for
// the life of the page. Nobody may write into one.
import type { Ar5 } from "../../src/cache/Ar5";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_ENTITY_DATA,
  GROUP_IDENTITY_KIT,
  GROUP_ITEM,
  GROUP_NPC,
  GROUP_OBJECT,
  GROUP_OVERLAY,
  GROUP_SEQUENCE,
  GROUP_SPOT_ANIM,
  GROUP_UNDERLAY,
  GROUP_VARBIT,
} from "../../src/definitions/ConfigSource";
import { loadEntityData } from "../../src/definitions/entityData";
import { type IdentityKitDefinition, loadIdentityKit } from "../../src/definitions/identityKit";
import type { ItemDefinition } from "../../src/definitions/item";
import { loadItem } from "../../src/definitions/loaders/itemLoader";
import { loadNpc } from "../../src/definitions/loaders/npcLoader";
import { loadObject } from "../../src/definitions/loaders/objectLoader";
import { loadSequence } from "../../src/definitions/loaders/sequenceLoader";
import { type MapSpriteResolvers, mapSpriteResolvers } from "../../src/definitions/mapSprites";
import type { NpcDefinition } from "../../src/definitions/npc";
import type { ObjectDefinition } from "../../src/definitions/object";
import type { SequenceDefinition } from "../../src/definitions/sequence";
import {
  loadSpotAnimation,
  type SpotAnimationDefinition,
} from "../../src/definitions/spotAnimation";
import { loadVarbit, type VarbitDefinition } from "../../src/definitions/varbit";

type ConfigArchive = Pick<Ar5, "getFile" | "groupFiles">;

/** What the boot has of the config archives, null until it has loaded them. */
export interface LoadedConfigs {
  readonly archives: Readonly<
    Record<"config_vn" | "config_667" | "config_742" | "config_items_hm3", ConfigArchive>
  > | null;
  readonly sizes: ConfigSizes | null;
}

/**
 * Lookups that may answer null do so before the configs have loaded, and for what can't be decoded. The
 * others throw then.
 */
export interface Definitions {
  readonly configSource: ConfigSource;
  readonly mapSprites: MapSpriteResolvers;
  readonly itemDefinition: (id: number) => ItemDefinition | null;
  readonly identityKit: (id: number) => IdentityKitDefinition | null;
  readonly npcDefinition: (id: number) => NpcDefinition;
  /** `dataType` is that of the map square on which the loc stands. */
  readonly objectDefinition: (id: number, dataType: number) => ObjectDefinition;
  readonly sequence: (id: number, varn: boolean) => SequenceDefinition | null;
  readonly varbit: (id: number, varn: boolean) => VarbitDefinition | null;
  readonly spotAnimationDefinition: (
    id: number,
    newFormat: boolean,
  ) => SpotAnimationDefinition | null;
  /** The sequence that a spot animation plays. */
  readonly graphicSequence: (id: number, varn: boolean) => SequenceDefinition | null;
  /**
   * Unpacks the next group of records and answers false when none is left. Called in idle ticks, it
   * spares the game's first frames the wait.
   */
  readonly openNextGroup: () => boolean;
}

export function wireDefinitions(configs: LoadedConfigs): Definitions {
  const source = configSourceOf(configs);
  const mapSprites = mapSpriteResolvers(source);

  const objects: ((id: number) => ObjectDefinition)[] = [];
  const newObjects = (dataType: number) =>
    strict(configs, (id, sizes) => loadObject(id, dataType, source, sizes, mapSprites));

  const sequence = ofBothEditions(configs, (id, varn, sizes) =>
    loadSequence(id, varn, source, sizes),
  );
  const varbit = ofBothEditions(configs, (id, varn, sizes) => loadVarbit(id, varn, source, sizes));
  const spotAnimation = ofBothEditions(configs, (id, varn, sizes) =>
    loadSpotAnimation(id, !varn, source, sizes),
  );

  return {
    configSource: source,
    mapSprites,
    itemDefinition: nullable(configs, (id, sizes) => loadItem(id, source, sizes)),
    identityKit: nullable(configs, (id) => loadIdentityKit(id, source)),
    npcDefinition: strict(configs, (id, sizes) =>
      loadNpc(id, source, sizes, (dataId) => loadEntityData(dataId, source, sizes.entityData667)),
    ),
    objectDefinition: (id, dataType) => {
      objects[dataType] ??= newObjects(dataType);
      return objects[dataType](id);
    },
    sequence,
    varbit,
    spotAnimationDefinition: (id, newFormat) => spotAnimation(id, !newFormat),
    graphicSequence: (id, varn) => {
      const played = spotAnimation(id, varn)?.sequences;
      return played ? sequence(played.id, varn) : null;
    },
    openNextGroup: groupOpener(configs),
  };
}

/** Archives answer at once for files that they don't list, so gaps between ids cost nothing here. */
const configSourceOf = (configs: LoadedConfigs): ConfigSource => ({
  file: (archive, group, file) => configArchive(configs, archive)?.getFile(group, file) ?? null,
});

function configArchive({ archives }: LoadedConfigs, code: number): ConfigArchive | undefined {
  switch (code) {
    case CONFIG_VN:
      return archives?.config_vn;
    case CONFIG_667:
      return archives?.config_667;
    case CONFIG_742:
      return archives?.config_742;
    default:
      return archives?.config_items_hm3;
  }
}

/** The kinds of definition that the game looks up while it runs. */
const GROUPS: readonly number[] = [
  ...[GROUP_UNDERLAY, GROUP_OVERLAY, GROUP_IDENTITY_KIT, GROUP_OBJECT, GROUP_NPC, GROUP_ITEM],
  ...[GROUP_SEQUENCE, GROUP_SPOT_ANIM, GROUP_VARBIT, GROUP_ENTITY_DATA],
];

/** Reading any file of a group unpacks all of it, which keeps a tick busy for a big one. */
function groupOpener(configs: LoadedConfigs): () => boolean {
  const left = [CONFIG_VN, CONFIG_667, CONFIG_742].flatMap((archive) =>
    GROUPS.map((group) => ({ archive, group })),
  );
  return () => {
    if (!configs.sizes) return false;
    for (let next = left.pop(); next; next = left.pop()) {
      const archive = configArchive(configs, next.archive);
      const first = archive?.groupFiles(next.group)?.[0];
      if (first === undefined) continue;
      archive?.getFile(next.group, first);
      return true;
    }
    return false;
  };
}

// ── Lookups that load once ──

type Load<Definition> = (id: number, sizes: ConfigSizes) => Definition;
type Lookup<Definition> = (id: number) => Definition;

/** A failure goes to the caller, and the next one tries again. */
function strict<Definition>(configs: LoadedConfigs, load: Load<Definition>): Lookup<Definition> {
  const held = new Map<number, Definition>();
  return (id) => {
    const known = held.get(id);
    if (known !== undefined) return known;
    if (!configs.sizes) throw new Error("the configs have not been loaded");
    const definition = load(id, configs.sizes);
    held.set(id, definition);
    return definition;
  };
}

/** A failure is null, and stays so. */
function nullable<Definition>(
  configs: LoadedConfigs,
  load: Load<Definition>,
): Lookup<Definition | null> {
  const find = strict(configs, (id, sizes) => {
    try {
      return load(id, sizes);
    } catch {
      return null;
    }
  });
  return (id) => (configs.sizes ? find(id) : null);
}

/** The vintage and the middle editions each have ids of their own. */
function ofBothEditions<Definition>(
  configs: LoadedConfigs,
  load: (id: number, varn: boolean, sizes: ConfigSizes) => Definition,
): (id: number, varn: boolean) => Definition | null {
  const vintage = nullable(configs, (id, sizes) => load(id, true, sizes));
  const middle = nullable(configs, (id, sizes) => load(id, false, sizes));
  return (id, varn) => (varn ? vintage : middle)(id);
}
