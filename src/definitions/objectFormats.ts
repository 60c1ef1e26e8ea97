// The records of locs in the two formats of the editions. Most fields are the same in both.
import type { ByteBuf } from "../io/ByteBuf";
import { type MapSpriteResolvers, UNRESOLVED_SPRITES } from "./mapSprites";
import type { ObjectDefinition } from "./object";
import { skipParamTable } from "./paramTable";
import {
  readColours,
  readFields,
  readId,
  readIds,
  readOption,
  readTextures,
  skipList,
  unusedFields,
} from "./recordFields";
import { readTransformSet } from "./transformSet";

/**
 * The largest unsigned short stands for no sequence, so field 24 turns it into -1, the value that
 * the definition uses for none.
 */
const NO_SEQUENCE = 0xffff;

// ── The vintage format ──

export const decodeObjectVarn = (
  definition: ObjectDefinition,
  bytes: Uint8Array,
): ObjectDefinition => readFields(definition, bytes, readVintageField);

/**
 * Each key is a width in bytes: fields 91, 95 and 96 carry one byte, field 93 carries six. A field
 * that has bytes but no meaning here needs an entry, or reading goes on in the middle of its
 * bytes.
 */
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
    // A byte of 5 gives 125, but 6 gives 150, which wraps to -106.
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
    // In 65536ths of the model's height: a byte of 128 gives 32768, half of it. A byte of 0 means
    // the same as field 21, and the later of the two fields wins.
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
  // An empty list leaves `models` null, so a later list in the same record can still fill it.
  if (count === 0) return;
  // The skipped bytes must match what the loop would have read: three models take 6 bytes in field
  // 5 and 15 in field 6.
  if (definition.models) {
    buf.pos += count * ((isWide ? 4 : 2) + (isTyped ? 1 : 0));
    return;
  }
  const models: Int32Array[] = [];
  const types = isTyped ? new Int32Array(count) : null;
  for (let i = 0; i < count; i++) {
    // Vintage records have single models, but each is put in a group of its own, so that both
    // formats give the same shape.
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
    // These two need the resolvers, which readMiddleField doesn't get. A map scene that resolves
    // to -1 keeps the earlier value, while a map function is stored even then.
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

/**
 * `is718` has to be set before the record is read: it decides how ids are read and whether field 5
 * brings a second set of models.
 */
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
      // Taken as it is, from -128 to 127, without the factor of 25 of the vintage format.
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
    // Way 4 brings no angle, so `contourAngle` keeps its default or what an earlier field left
    // there.
    case 94:
      definition.contourType = 4;
      break;
    case 95:
      setContour(definition, 5, buf.readUShort());
      break;
    // Takes back field 23, so it has an effect only when it comes after that one.
    case 103:
      definition.culling = false;
      break;
    // The entries aren't kept, but each id has to be read to get past it, as its width depends on
    // the build.
    case 106:
      for (let left = buf.readUByte(); left > 0; left--) {
        readId(buf, is718);
        buf.pos++;
      }
      break;
    // The same five slots as fields 30 to 34: both 32 and 152 fill slot 2. Whichever comes later
    // is read into the slot last.
    case 150:
    case 151:
    case 152:
    case 153:
    case 154:
      readOption(definition, buf, field - 150);
      break;
    case 160:
      skipList(buf, 2);
      break;
    // Way 3 again, as in field 93, but with a signed 32-bit angle instead of an unsigned 16-bit
    // one.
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

/**
 * Type `i` belongs to group `i`, and a group may hold several models. Unlike in the vintage
 * format, a later list replaces an earlier one, even when it is empty.
 */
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

/**
 * Sets both fields together, so that an angle left by an earlier contour field can't stay behind
 * with another way.
 */
function setContour(definition: ObjectDefinition, type: number, angle: number): void {
  definition.contourType = type;
  definition.contourAngle = angle;
}

// ── What both formats have ──

function readSharedField(definition: ObjectDefinition, buf: ByteBuf, field: number): void {
  // The last stop for a field number of either format. One that isn't listed moves nothing, which
  // suits only fields without bytes of their own.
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
    // Clears both, while field 27 leaves `solid` alone: 17 followed by 27 ends with `clipType` 1
    // and `solid` false.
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
      readOption(definition, buf, field - 30);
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
