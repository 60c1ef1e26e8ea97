// Locs: the things that stand on the map, from walls and doors to trees. A loc's id means another one on
// a vintage map square than on a square of the middle editions, so each is asked for with the square's
// data type.
import type { ByteBuf } from "../io/ByteBuf";
import { MapDataType } from "../world/mapIndex";
import {
  CONFIG_742,
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_OBJECT,
  middleFile,
} from "./ConfigSource";
import { type MapSpriteResolvers, UNRESOLVED_SPRITES } from "./mapSprites";
import { skipParamTable } from "./paramTable";
import {
  applyObjectPatch,
  applyObjectPostPatch,
  isObjectCopyId,
  OBJECT_COPY_OFFSET,
  OBJECT_DISABLE_IDS,
  OBJECT_FORCE_NEW_IDS,
} from "./patches/object";
import {
  hiddenToNull,
  readColours,
  readFields,
  readId,
  readIds,
  readTextures,
  skipList,
  unusedFields,
} from "./recordFields";
import { readTransformSet } from "./transformSet";
import type { VarbitDefinition } from "./varbit";

/** The placement type of ordinary scenery. */
const SCENERY = 10;
const UNSET = -1;
const NO_SEQUENCE = 0xffff;

const NO_OPTIONS: readonly (string | null)[] = [null, null, null, null, null];
const PUSH_THROUGH: readonly (string | null)[] = ["Push-through", null, null, null, null];
const PUSH_THROUGH_IDS: readonly number[] = [25016, 25017];

/** Unless said otherwise, -1 stands for none. */
export class ObjectDefinition {
  /** The loc's id, and the data type of the square that it was asked for. */
  file = -1;
  dataType = 0;
  /** "null" for a nameless one. */
  name = "null";
  /** Each group of models makes up one; `modelsType` names the placement type that it serves. */
  models: readonly Int32Array[] | null = null;
  /** Null: all groups together serve ordinary scenery. */
  modelsType: Int32Array | null = null;
  /** Tiles before it is turned. */
  sizeX = 1;
  sizeY = 1;
  /** 0: in nobody's way, 1: also blocks the tile of a ground decoration, 2: as its placement has it. */
  clipType = 2;
  /** It stops projectiles as well. */
  solid = true;
  /** 1: it has a place in the menu, 0: it has none. */
  interactive = UNSET;
  culling = false;
  sequence = -1;
  /** How far a wall decoration stands off its wall. */
  decorationDisplacement = 16;
  ambient = 0;
  contrast = 0;
  /** Five options, or none at all. */
  options: readonly (string | null)[] | null = NO_OPTIONS;
  /** Sprites on the minimap. */
  mapFunction = -1;
  mapScene = -1;
  mirrored = false;
  /** It darkens the ground around it. */
  shading = true;
  /** In 128ths. */
  scaleX = 128;
  scaleY = 128;
  scaleZ = 128;
  face = 0;
  moveX = 0;
  moveY = 0;
  moveZ = 0;
  /** A ground decoration that stays in scenes of low detail. */
  obstructs = false;
  hollow = false;
  /** 1: items on its tile lie on top of it. */
  supportsItems = UNSET;
  /** The varbit or, without one, the varp that picks the child it appears as. */
  bit = -1;
  setting = -1;
  /** Locs, the default one last; -1 shows nothing. */
  children: Int32Array | null = null;
  /**
   * How the model follows the ground. Vintage: -1 not, 0 as a whole, else up to that share of its height in
   * 65536ths. Middle editions: 0 not, else one of five ways, some of them with `contourAngle`.
   */
  contourType = -1;
  contourAngle = -1;
  /** The map's own locs of this kind aren't placed. */
  disable = false;
  /** Colours and textures of the models, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  soundId = -1;
  soundRange = 0;
  soundMin = 0;
  soundMax = 0;
  soundEffectIds: Int32Array | null = null;
  /** Where its models come from: the vintage edition, the newer build of the middle ones, the game's own. */
  varnic = false;
  is718 = false;
  custom = false;
  /** The colour and the alpha of the whole model. */
  fullModelRecolor = -1;
  opacity = -1;
  /** In 2048ths of a turn. */
  rotateX = 0;
}

// ── Loading ──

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
  return finished(definition);
}

function newMiddleObject(id: number, is718: boolean): ObjectDefinition {
  const definition = new ObjectDefinition();
  definition.file = id;
  definition.is718 = is718;
  definition.contourType = 0;
  return definition;
}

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
  applyObjectPostPatch(definition, definition.file);
  return definition;
}

/** Settles what the record leaves open. */
function postObject(definition: ObjectDefinition): void {
  const { models, modelsType, options } = definition;
  if (definition.interactive === UNSET) {
    const isScenery = models !== null && (modelsType === null || modelsType[0] === SCENERY);
    const hasOption = options?.some((option) => option !== null) ?? false;
    definition.interactive = isScenery || hasOption ? 1 : 0;
  }
  if (definition.supportsItems === UNSET) {
    definition.supportsItems = definition.clipType === 0 ? 0 : 1;
  }
  if (definition.hollow) {
    definition.clipType = 0;
    definition.solid = false;
  }
}

// ── Changing shape ──

export interface ObjectChildPorts {
  varps(): ArrayLike<number>;
  varbit(id: number, varnic: boolean): VarbitDefinition | null;
  definition(id: number, dataType: number): ObjectDefinition | null;
}

/** What a loc appears as now; null for nothing. */
export function getObjectChild(
  definition: ObjectDefinition,
  ports: ObjectChildPorts,
): ObjectDefinition | null {
  const { children, dataType } = definition;
  if (!children) return definition;
  const slot = childSlot(definition, ports);
  const isListed = slot >= 0 && slot < children.length - 1;
  const child = children[isListed ? slot : children.length - 1];
  return child === -1 ? null : ports.definition(child, dataType);
}

function childSlot({ bit, setting, varnic }: ObjectDefinition, ports: ObjectChildPorts): number {
  if (bit !== -1) return ports.varbit(bit, varnic)?.read(ports.varps()) ?? -1;
  return setting === -1 ? -1 : (ports.varps()[setting] ?? -1);
}

// ── The vintage format ──

export const decodeObjectVarn = (
  definition: ObjectDefinition,
  bytes: Uint8Array,
): ObjectDefinition => readFields(definition, bytes, readVintageField);

const UNUSED_IN_VINTAGE = unusedFields({ 1: [91, 95, 96], 6: [93] });

function readVintageField(definition: ObjectDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 1:
    case 5:
    case 6:
    case 7:
      readVintageModels(definition, buf, field);
      break;
    case 21:
      definition.contourType = 0;
      break;
    case 24:
      definition.sequence = buf.readUShort();
      if (definition.sequence === NO_SEQUENCE) definition.sequence = -1;
      break;
    case 39:
      // A product that doesn't fit a byte wraps: the models are lit for that.
      definition.contrast = ((buf.readByte() * 25) << 24) >> 24;
      break;
    case 40:
      readColours(definition, buf, false);
      break;
    case 41:
      readTextures(definition, buf);
      break;
    case 42:
      definition.fullModelRecolor = buf.readUShort();
      break;
    case 68:
      definition.mapScene = buf.readUShort();
      break;
    case 77:
    case 92:
      readTransformSet(definition, buf, field === 92, false, true);
      break;
    case 78:
      definition.soundId = buf.readUShort();
      definition.soundRange = buf.readUByte();
      buf.pos++;
      break;
    case 79:
      definition.soundMin = buf.readUShort();
      definition.soundMax = buf.readUShort();
      definition.soundRange = buf.readUByte();
      buf.pos++;
      definition.soundEffectIds = readIds(buf, buf.readUByte());
      break;
    case 81:
      definition.contourType = buf.readUByte() * 256;
      break;
    case 82:
      definition.mapFunction = buf.readUShort();
      break;
    case 100:
      buf.pos += 2;
      buf.readStringNul();
      break;
    case 101:
      buf.pos += 13;
      buf.readStringNul();
      break;
    case 102:
      buf.pos += 15;
      buf.readStringNul();
      break;
    default:
      if (UNUSED_IN_VINTAGE[field]) buf.pos += UNUSED_IN_VINTAGE[field];
      else readSharedField(definition, buf, field);
  }
}

/** Fields 1 and 6 give each model its placement type; the ids of 6 and 7 are wider. The first list stays. */
function readVintageModels(definition: ObjectDefinition, buf: ByteBuf, field: number): void {
  const isTyped = field === 1 || field === 6;
  const isWide = field >= 6;
  const count = buf.readUByte();
  if (count === 0) return;
  if (definition.models) {
    buf.pos += count * ((isWide ? 4 : 2) + (isTyped ? 1 : 0));
    return;
  }
  const models: Int32Array[] = [];
  const types = isTyped ? new Int32Array(count) : null;
  for (let i = 0; i < count; i++) {
    const group = new Int32Array(1);
    group[0] = isWide ? buf.readInt() : buf.readUShort();
    models.push(group);
    if (types) types[i] = buf.readUByte();
  }
  definition.models = models;
  definition.modelsType = types;
}

// ── The format of both middle editions ──

export const decodeObjectNew = (
  definition: ObjectDefinition,
  bytes: Uint8Array,
  sprites: MapSpriteResolvers = UNRESOLVED_SPRITES,
): ObjectDefinition =>
  readFields(definition, bytes, (_, buf, field) => {
    if (field === 102) {
      const sprite = sprites.mapSceneSprite(buf.readUShort());
      if (sprite !== -1) definition.mapScene = sprite;
    } else if (field === 107) {
      definition.mapFunction = sprites.mapFunctionSprite(buf.readUShort());
    } else {
      readMiddleField(definition, buf, field);
    }
  });

const UNUSED_IN_MIDDLE = unusedFields({
  1: [101, 104, 178],
  2: [44, 45, 164, 165, 166, 167, 190, 191, 192, 193, 194, 195],
  3: [78, 99, 100],
  4: [163, 173],
});

function readMiddleField(definition: ObjectDefinition, buf: ByteBuf, field: number): void {
  const { is718 } = definition;
  switch (field) {
    case 1:
      readMiddleModels(definition, buf);
      break;
    case 5:
      readMiddleModels(definition, buf);
      if (!is718) skipModelLists(buf);
      break;
    case 21:
      definition.contourType = 1;
      break;
    case 24:
      definition.sequence = readId(buf, is718);
      break;
    case 39:
      definition.contrast = buf.readByte();
      break;
    case 40:
      readColours(definition, buf);
      break;
    case 41:
      skipList(buf, 4);
      break;
    case 42:
      skipList(buf, 1);
      break;
    case 77:
    case 92:
      readTransformSet(definition, buf, field === 92, is718, false);
      break;
    case 79:
      buf.pos += 5;
      skipList(buf, 2);
      break;
    case 81:
      setContour(definition, 2, buf.readUByte() * 256);
      break;
    case 82:
      definition.disable = true;
      break;
    case 93:
      setContour(definition, 3, buf.readUShort());
      break;
    case 94:
      definition.contourType = 4;
      break;
    case 95:
      setContour(definition, 5, buf.readUShort());
      break;
    case 103:
      definition.culling = false;
      break;
    case 106:
      for (let left = buf.readUByte(); left > 0; left--) {
        readId(buf, is718);
        buf.pos++;
      }
      break;
    case 150:
    case 151:
    case 152:
    case 153:
    case 154:
      setOption(definition, field - 150, buf.readStringNul());
      break;
    case 160:
      skipList(buf, 2);
      break;
    case 162:
      setContour(definition, 3, buf.readInt());
      break;
    case 170:
    case 171:
      buf.readUSmart();
      break;
    default:
      if (UNUSED_IN_MIDDLE[field]) buf.pos += UNUSED_IN_MIDDLE[field];
      else readSharedField(definition, buf, field);
  }
}

function readMiddleModels(definition: ObjectDefinition, buf: ByteBuf): void {
  const count = buf.readUByte();
  const types = new Int32Array(count);
  const models: Int32Array[] = [];
  for (let i = 0; i < count; i++) {
    types[i] = buf.readByte();
    models.push(readIds(buf, buf.readUByte(), definition.is718));
  }
  definition.modelsType = types;
  definition.models = models;
}

/** A second set of models, for lower detail. */
function skipModelLists(buf: ByteBuf): void {
  for (let left = buf.readUByte(); left > 0; left--) {
    buf.pos++;
    skipList(buf, 2);
  }
}

function setContour(definition: ObjectDefinition, type: number, angle: number): void {
  definition.contourType = type;
  definition.contourAngle = angle;
}

// ── What both formats have ──

function readSharedField(definition: ObjectDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 2:
      definition.name = buf.readStringNul();
      break;
    case 14:
      definition.sizeX = buf.readUByte();
      break;
    case 15:
      definition.sizeY = buf.readUByte();
      break;
    case 17:
      definition.clipType = 0;
      definition.solid = false;
      break;
    case 18:
      definition.solid = false;
      break;
    case 19:
      definition.interactive = buf.readUByte();
      break;
    case 23:
      definition.culling = true;
      break;
    case 27:
      definition.clipType = 1;
      break;
    case 28:
      definition.decorationDisplacement = buf.readUByte();
      break;
    case 29:
      definition.ambient = buf.readByte();
      break;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      setOption(definition, field - 30, buf.readStringNul());
      break;
    case 61:
      buf.pos += 2;
      break;
    case 62:
      definition.mirrored = true;
      break;
    case 64:
      definition.shading = false;
      break;
    case 65:
      definition.scaleX = buf.readUShort();
      break;
    case 66:
      definition.scaleY = buf.readUShort();
      break;
    case 67:
      definition.scaleZ = buf.readUShort();
      break;
    case 69:
      definition.face = buf.readUByte();
      break;
    case 70:
      definition.moveX = buf.readShort();
      break;
    case 71:
      definition.moveY = buf.readShort();
      break;
    case 72:
      definition.moveZ = buf.readShort();
      break;
    case 73:
      definition.obstructs = true;
      break;
    case 74:
      definition.hollow = true;
      break;
    case 75:
      definition.supportsItems = buf.readUByte();
      break;
    case 249:
      skipParamTable(buf);
      break;
  }
}

function setOption(definition: ObjectDefinition, slot: number, text: string): void {
  const options = (definition.options ?? NO_OPTIONS).slice();
  options[slot] = hiddenToNull(text);
  definition.options = options;
}
