// The records of items in the three formats of the editions. They must be whole. Most fields are the same
// in all three.
import { ByteBuf } from "../io/ByteBuf";
import { ItemDecodeError, type ItemDefinition, type ItemOptions, withOption } from "./item";
import { skipParamTable } from "./paramTable";
import {
  hiddenToNull,
  readColours,
  readId,
  readTextures,
  skipList,
  unusedFields,
} from "./recordFields";

/**
 * Matches the five inventory slots that fields 35 to 39 fill.
 */
const OPTIONS = 5;
/**
 * Records number these from 1, so 20 is the last one that is kept.
 */
const SUBOPTIONS = 20;
/**
 * One entry for each of the fields 100 to 109.
 */
const STACKS = 10;
/**
 * The signed byte in the record is multiplied by this: 10 becomes a contrast of 50.
 */
const CONTRAST_UNIT = 5;
/** What the newest edition measures the offsets of worn models in. */
const NEWEST_OFFSET_UNIT = 4;

/** Reads one field, or answers that the format has none of that number. */
type ItemFieldReader = (definition: ItemDefinition, buf: ByteBuf, field: number) => boolean;

/** Reads a record of the middle editions or, in the old format, of the vintage one. */
export function decodeItem(
  definition: ItemDefinition,
  data: Uint8Array,
  newFormat: boolean,
): ItemDefinition {
  // The choice matters because the same number can mean different data: field 44 is two skipped
  // bytes in the middle format but a four-byte model id in the vintage one. For the middle format,
  // `is718` must be set on the definition beforehand, since it decides the width of model ids.
  const readField = newFormat ? readMiddleField : readVintageField;
  return readWhole(definition, data, readField, true);
}

/** Reads a record of the newest edition. Fields that it doesn't know carry no data. */
export const decodeItem876 = (definition: ItemDefinition, data: Uint8Array): ItemDefinition =>
  readWhole(definition, data, readNewestField, false);

/**
 * A record is a run of field numbers, each followed by its data, up to a 0. Nothing states how
 * long a field is, so a reader must consume exactly its bytes; one too few or too many and the
 * next data byte is taken for a field number. The definition is changed in place, so after an
 * error it may be half filled.
 */
function readWhole(
  definition: ItemDefinition,
  data: Uint8Array,
  readField: ItemFieldReader,
  isStrict: boolean,
): ItemDefinition {
  const buf = ByteBuf.wrap(data);
  // Tests the position rather than counting fields, so a skip that jumps past the end also leaves
  // the loop and is reported as a missing terminator.
  while (buf.pos < data.length) {
    const field = buf.readUByte();
    // Bytes after the terminator are not looked at.
    if (field === 0) return definition;
    // The reader is called first in either mode, as it does the decoding. Without strictness a
    // false result is ignored and the loop goes on with the next byte.
    if (!readField(definition, buf, field) && isStrict) {
      throw new ItemDecodeError(definition.id, `unrecognized opcode ${field}`);
    }
  }
  // Empty data ends up here too, so a caller has to deal with an absent record before decoding.
  throw new ItemDecodeError(definition.id, "missing terminator");
}

/**
 * Only what differs from the older formats stands here. These cases must come before the fallback,
 * which would give some of the same numbers no meaning and so make the record fail.
 */
function readMiddleField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 41:
      // Four bytes for each entry are passed over, and the definition is left without replaced
      // textures.
      skipList(buf, 4);
      definition.oldTextures = null;
      definition.newTextures = null;
      return true;
    case 42:
      skipList(buf, 1);
      return true;
    case 44:
    case 45:
      buf.pos += 2;
      return true;
    default:
      return readOlderField(definition, buf, field);
  }
}

function readVintageField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 15:
    case 160:
    // These carry no data, but must still be recognized, or the strict loop would throw.
    case 251:
      break;
    case 23:
      // Here an offset byte follows the model id. The shared reader knows field 23 without it and
      // would leave that byte to be read as a field number.
      definition.maleModel1 = buf.readUShort();
      definition.maleOffsetY = buf.readByte();
      break;
    case 25:
      definition.femaleModel1 = buf.readUShort();
      definition.femaleOffsetY = buf.readByte();
      break;
    case 41:
      readTextures(definition, buf);
      break;
    case 42:
      // One byte only, whereas the other two formats have a list under this number.
      buf.pos++;
      break;
    case 44:
      // Fields 44 to 54 give model ids in four bytes, into the same members as the shorter fields.
      // If a record has both, the later one wins.
      definition.mesh = buf.readInt();
      break;
    case 45:
      definition.maleModel1 = buf.readInt();
      definition.maleOffsetY = buf.readByte();
      break;
    case 46:
      definition.maleModel2 = buf.readInt();
      break;
    case 47:
      definition.maleEmblem = buf.readInt();
      break;
    case 48:
      definition.femaleModel1 = buf.readInt();
      definition.femaleOffsetY = buf.readByte();
      break;
    case 49:
      definition.femaleModel2 = buf.readInt();
      break;
    case 50:
      definition.femaleEmblem = buf.readInt();
      break;
    case 51:
      definition.maleHead = buf.readInt();
      break;
    case 52:
      definition.maleHat = buf.readInt();
      break;
    case 53:
      definition.femaleHead = buf.readInt();
      break;
    case 54:
      definition.femaleHat = buf.readInt();
      break;
    case 99:
      buf.pos += 2;
      break;
    case 161: {
      const count = buf.readUShort();
      // Two bytes for each entry: a count of 3 skips 6 bytes after the count itself.
      buf.pos += count * 2;
      break;
    }
    case 200:
      buf.pos += 2;
      // The text has no fixed length, so it must be read to find its end; a table of sizes
      // couldn't cover this field.
      buf.readStringNul();
      break;
    case 201:
      buf.pos += 13;
      buf.readStringNul();
      break;
    case 202:
      buf.pos += 15;
      buf.readStringNul();
      break;
    default:
      return readOlderField(definition, buf, field);
  }
  return true;
}

/**
 * Sizes in bytes, with the field numbers that have that size. A number that is listed here never
 * reaches the shared reader.
 */
const UNUSED_IN_OLDER = unusedFields({ 1: [13], 2: [75, 148, 149] });

/** Reads the fields that all but the newest edition share. */
function readOlderField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 3:
    case 9:
      buf.readStringNul();
      return true;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      // Field 32 sets slot 2 and so replaces the default "Take".
      setGroundOption(definition, field - 30, hiddenToNull(buf.readStringNul()));
      return true;
    case 43:
      readSubops(definition, buf);
      return true;
    case 125:
      readMaleOffsets(definition, buf, 1);
      return true;
    case 126:
      readFemaleOffsets(definition, buf, 1);
      return true;
    default: {
      const size = UNUSED_IN_OLDER[field];
      buf.pos += size;
      // A size of 0 means that the table doesn't list the field. The position hasn't moved then,
      // and the shared reader starts at the right byte.
      return size > 0 || readSharedField(definition, buf, field, definition.is718);
    }
  }
}

/**
 * Field 43 is four skipped bytes here, though the older formats keep nested options under it.
 */
const UNUSED_IN_NEWEST = unusedFields({ 2: [18, 44, 45, 161, 162, 163], 4: [43] });

function readNewestField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 13:
      // The older formats skip this same byte.
      definition.slot = buf.readUByte();
      return true;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      // Stored as read, without the conversion of hidden options that the older formats apply.
      setGroundOption(definition, field - 30, buf.readStringNul());
      return true;
    case 41:
      readTextures(definition, buf);
      return true;
    case 42:
      skipList(buf, 1);
      return true;
    case 125:
      // A byte of 3 becomes an offset of 12 here, and stays 3 in the older formats.
      readMaleOffsets(definition, buf, NEWEST_OFFSET_UNIT);
      return true;
    case 126:
      readFemaleOffsets(definition, buf, NEWEST_OFFSET_UNIT);
      return true;
    case 164:
      buf.readStringNul();
      return true;
    default: {
      const size = UNUSED_IN_NEWEST[field];
      buf.pos += size;
      // Model ids are wide here whatever `is718` says.
      return size > 0 || readSharedField(definition, buf, field, true);
    }
  }
}

/**
 * The last table to be asked. A field that is missing here as well, such as 10, is unknown to the
 * format.
 */
const UNUSED_IN_ALL = unusedFields({
  1: [14, 27, 96, 134],
  2: [94, 121, 122, 139, 140, 142, 143, 144, 145, 146, 150, 151, 152, 153, 154],
  3: [127, 128, 129, 130],
});

/** Reads the fields that all editions share; `isWide` tells the size of a model's id. */
function readSharedField(
  definition: ItemDefinition,
  buf: ByteBuf,
  field: number,
  isWide: boolean,
): boolean {
  // Cases that break count as recognized; the default alone can answer false.
  switch (field) {
    case 1:
      definition.mesh = readId(buf, isWide);
      break;
    case 2:
      definition.name = buf.readStringNul();
      break;
    case 4:
      definition.zoom = buf.readUShort();
      break;
    case 5:
      definition.rotationX = buf.readUShort();
      break;
    case 6:
      definition.rotationY = buf.readUShort();
      break;
    case 7:
      definition.offsetX = buf.readShort();
      break;
    case 8:
      definition.offsetY = buf.readShort();
      break;
    case 11:
      definition.stackable = true;
      break;
    case 12:
      definition.value = buf.readInt();
      break;
    case 16:
      definition.members = true;
      break;
    case 23:
      definition.maleModel1 = readId(buf, isWide);
      break;
    case 24:
      definition.maleModel2 = readId(buf, isWide);
      break;
    case 25:
      definition.femaleModel1 = readId(buf, isWide);
      break;
    case 26:
      definition.femaleModel2 = readId(buf, isWide);
      break;
    case 35:
    case 36:
    case 37:
    case 38:
    case 39:
      // Fields 35 to 39 give slots 0 to 4, so 39 replaces the default "Drop". Slots that no field
      // names keep their defaults.
      definition.actions = withOption(definition.actions, field - 35, buf.readStringNul());
      break;
    case 40:
      readColours(definition, buf, false);
      break;
    case 65:
      definition.tradeable = true;
      break;
    case 78:
      definition.maleEmblem = readId(buf, isWide);
      break;
    case 79:
      definition.femaleEmblem = readId(buf, isWide);
      break;
    case 90:
      definition.maleHead = readId(buf, isWide);
      break;
    case 91:
      definition.femaleHead = readId(buf, isWide);
      break;
    case 92:
      definition.maleHat = readId(buf, isWide);
      break;
    case 93:
      definition.femaleHat = readId(buf, isWide);
      break;
    case 95:
      definition.rotationZ = buf.readUShort();
      break;
    case 97:
      // Only the ids of the note's two items are stored here; the look and the worth are copied
      // separately by `makeNote`, which needs both definitions.
      definition.noteTemplate = buf.readUShort();
      break;
    case 98:
      definition.note = buf.readUShort();
      break;
    case 100:
    case 101:
    case 102:
    case 103:
    case 104:
    case 105:
    case 106:
    case 107:
    case 108:
    case 109:
      readStack(definition, buf, field - 100);
      break;
    case 110:
      definition.scaleX = buf.readUShort();
      break;
    case 111:
      definition.scaleY = buf.readUShort();
      break;
    case 112:
      definition.scaleZ = buf.readUShort();
      break;
    case 113:
      definition.ambient = buf.readByte();
      break;
    case 114:
      definition.contrast = buf.readByte() * CONTRAST_UNIT;
      break;
    case 115:
      definition.team = buf.readUByte();
      break;
    case 132:
      skipList(buf, 2);
      break;
    case 249:
      skipParamTable(buf);
      break;
    default: {
      const size = UNUSED_IN_ALL[field];
      buf.pos += size;
      // False makes the strict formats throw, while the newest one carries on as if the field had
      // no data.
      return size > 0;
    }
  }
  return true;
}

/** Reads the options that open up under one of the inventory's. */
function readSubops(definition: ItemDefinition, buf: ByteBuf): void {
  const option = buf.readUByte();
  // Created with the first such field, so items without nested options keep null.
  definition.subops ??= new Array<ItemOptions | null>(OPTIONS).fill(null);
  // Starts from a copy of what an earlier field gave for this option, so a second field adds to
  // those texts or replaces single ones.
  const texts =
    definition.subops[option]?.slice() ?? new Array<string | null>(SUBOPTIONS).fill(null);
  // Number 0 ends the list, which is why numbers start at 1 and number 1 goes to index 0.
  for (let number = buf.readUByte(); number !== 0; number = buf.readUByte()) {
    const text = buf.readStringNul();
    // A number above 20 is dropped, but its text has already been read, so the position stays
    // right.
    if (number <= SUBOPTIONS) texts[number - 1] = text;
  }
  // Checked only after the whole field has been consumed, for the same reason. An option of 5 or
  // more leaves the five slots as they were.
  if (option < OPTIONS) definition.subops[option] = texts;
}

function setGroundOption(definition: ItemDefinition, slot: number, text: string | null): void {
  definition.groundOptions = withOption(definition.groundOptions, slot, text);
}

function readMaleOffsets(definition: ItemDefinition, buf: ByteBuf, unit: number): void {
  definition.maleOffsetX = buf.readByte() * unit;
  definition.maleOffsetY = buf.readByte() * unit;
  definition.maleOffsetZ = buf.readByte() * unit;
}

function readFemaleOffsets(definition: ItemDefinition, buf: ByteBuf, unit: number): void {
  definition.femaleOffsetX = buf.readByte() * unit;
  definition.femaleOffsetY = buf.readByte() * unit;
  definition.femaleOffsetZ = buf.readByte() * unit;
}

function readStack(definition: ItemDefinition, buf: ByteBuf, index: number): void {
  // Both arrays start with zeros, so entries that no field sets have the size 0 that marks them as
  // unused. Field 103 with the values 500 and 25 puts item 500 at index 3, for amounts from 25 on.
  definition.stacks ??= new Int32Array(STACKS);
  definition.stacksSize ??= new Int32Array(STACKS);
  definition.stacks[index] = buf.readUShort();
  definition.stacksSize[index] = buf.readUShort();
}
