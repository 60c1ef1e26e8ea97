// Loads the types of locs from the edition that a map square belongs to, with the game's own patches.
import { MapDataType } from "../../map/mapIndex";
import {
  CONFIG_742,
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_OBJECT,
  middleFile,
} from "../ConfigSource";
import { type MapSpriteResolvers, UNRESOLVED_SPRITES } from "../mapSprites";
import { ObjectDefinition, UNSET } from "../object";
import { decodeObjectNew, decodeObjectVarn } from "../objectFormats";
import {
  applyObjectPatch,
  applyObjectPostPatch,
  isObjectCopyId,
  OBJECT_COPY_OFFSET,
  OBJECT_DISABLE_IDS,
  OBJECT_FORCE_NEW_IDS,
} from "../patches/object";

/** The placement type of ordinary scenery. */
const SCENERY = 10;

const PUSH_THROUGH: readonly (string | null)[] = ["Push-through", null, null, null, null];
const PUSH_THROUGH_IDS: readonly number[] = [25016, 25017];

/**
 * Forced ids are looked up first, so they come from the newer build even on a vintage square.
 * `dataType` is still that of the square asked for, whichever loader ran.
 */
export function loadObject(
  id: number,
  dataType: number,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "objectsHm2">,
  sprites: MapSpriteResolvers = UNRESOLVED_SPRITES,
): ObjectDefinition {
  const isMiddle = dataType === MapDataType.HM667 || dataType === MapDataType.HM742;
  let definition: ObjectDefinition;
  if (OBJECT_FORCE_NEW_IDS.has(id)) definition = loadObjectForceNew(id, source, sprites);
  else if (isMiddle) definition = loadObjectNew(id, source, sizes, sprites);
  else definition = loadObjectVarn(id, source);
  definition.dataType = dataType;
  return definition;
}

function loadObjectVarn(id: number, source: ConfigSource): ObjectDefinition {
  const definition = new ObjectDefinition();
  definition.file = id;
  const bytes = source.file(CONFIG_VN, GROUP_OBJECT, id);
  if (bytes) decodeObjectVarn(definition, bytes);
  if (OBJECT_DISABLE_IDS.has(id)) definition.disable = true;
  if (PUSH_THROUGH_IDS.includes(id)) {
    definition.interactive = 1;
    definition.options = PUSH_THROUGH;
  }
  // Comes after the disabling and the push-through option, so a patch has the last word on those.
  // The texture lists are emptied after it, so neither record nor patch can bring any in.
  applyObjectPatch(definition, id, false);
  definition.varnic = true;
  definition.oldTextures = null;
  definition.newTextures = null;
  return finished(definition);
}

function loadObjectNew(
  id: number,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "objectsHm2">,
  sprites: MapSpriteResolvers = UNRESOLVED_SPRITES,
): ObjectDefinition {
  const { bytes, is718 } = middleFile(source, GROUP_OBJECT, id, sizes.objectsHm2);
  const definition = newMiddleObject(id, is718);
  if (bytes) decodeObjectNew(definition, bytes, sprites);
  if (isObjectCopyId(id)) {
    // The object copied from is loaded whole, with its own patches and settled fields. The copy
    // therefore receives an `interactive` that is already decided, and its own patch, applied
    // next, can still change what was copied.
    copyLooks(definition, loadObjectNew(id - OBJECT_COPY_OFFSET, source, sizes, sprites));
  }
  applyObjectPatch(definition, id, true);
  return finished(definition);
}

/** Reads from the newer build alone, and leaves the record as it is there. */
function loadObjectForceNew(
  id: number,
  source: ConfigSource,
  sprites: MapSpriteResolvers = UNRESOLVED_SPRITES,
): ObjectDefinition {
  const definition = newMiddleObject(id, true);
  const bytes = source.file(CONFIG_742, GROUP_OBJECT, id);
  if (bytes) decodeObjectNew(definition, bytes, sprites);
  // The general patch and the copying of looks are left out on this path, but open fields are
  // settled and the post patch applies as for other objects.
  return finished(definition);
}

function newMiddleObject(id: number, is718: boolean): ObjectDefinition {
  const definition = new ObjectDefinition();
  definition.file = id;
  definition.is718 = is718;
  // Set before decoding, so that a record can still replace it. Vintage objects don't pass through
  // here and start from the class's own default.
  definition.contourType = 0;
  return definition;
}

/**
 * Fields not named here, `clipType` among them, stay those of the copy's own record. `models` and
 * `modelsType` must go together, since `postObject` reads them as a pair.
 */
function copyLooks(definition: ObjectDefinition, from: ObjectDefinition): void {
  definition.options = from.options;
  definition.name = from.name;
  definition.interactive = from.interactive;
  definition.models = from.models;
  definition.modelsType = from.modelsType;
  definition.sizeX = from.sizeX;
  definition.sizeY = from.sizeY;
  definition.sequence = from.sequence;
}

function finished(definition: ObjectDefinition): ObjectDefinition {
  postObject(definition);
  // Runs after the settling, so it sees final values and what it sets is not derived anew.
  applyObjectPostPatch(definition, definition.file);
  return definition;
}

/** Settles what the record leaves open. */
function postObject(definition: ObjectDefinition): void {
  const { models, modelsType, options } = definition;
  if (definition.interactive === UNSET) {
    // Only the first model type counts. Models without a type list give 1; a first type of 0 gives
    // 0, unless some option is not null, which makes it 1.
    const isScenery = models !== null && (modelsType === null || modelsType[0] === SCENERY);
    const hasOption = options?.some((option) => option !== null) ?? false;
    definition.interactive = isScenery || hasOption ? 1 : 0;
  }
  // Must come before the hollow step, which clears `clipType`. A hollow object recorded with
  // `clipType` 2 and no `supportsItems` gets 1 here; in the other order it would get 0.
  if (definition.supportsItems === UNSET) {
    definition.supportsItems = definition.clipType === 0 ? 0 : 1;
  }
  if (definition.hollow) {
    definition.clipType = 0;
    definition.solid = false;
  }
}
