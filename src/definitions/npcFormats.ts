// The records of NPCs in the two formats of the editions. Unlike other records, these must be whole.
import { ByteBuf } from "../io/ByteBuf";
import type { EntityDataDefinition } from "./entityData";
import type { NpcDefinition } from "./npc";
import { skipParamTable } from "./paramTable";
import {
  readColours,
  readId,
  readIds,
  readInts,
  readOption,
  readTextures,
  skipList,
  unusedFields,
} from "./recordFields";
import { readTransformSet } from "./transformSet";

/**
 * A stored contrast of 10 becomes 50 in the definition.
 */
const CONTRAST_UNIT = 5;

/**
 * Where it answers null, the NPC keeps the animations it has by then.
 */
export type EntityDataResolver = (id: number) => EntityDataDefinition | null;

/**
 * `file` is the definition's `type`, the id that was asked for, and not its `id`.
 */
export class NpcDecodeError extends Error {
  override readonly name = "NpcDecodeError";
  /** The id of the NPC. */
  readonly file: number;

  constructor(file: number, cause: string) {
    super(`npc ${file}: ${cause}`);
    this.file = file;
  }
}

/**
 * Fills the given definition and returns the same one. Set `is718` before the call, since the
 * model ids are read according to it. After a throw, the fields read so far stay filled in. Field
 * 127 is handled here rather than in the switch because it alone needs the resolver; with the
 * default one, its two bytes are still read but nothing changes.
 */
export function decodeNpc(
  definition: NpcDefinition,
  data: Uint8Array,
  newFormat: boolean,
  resolveEntityData: EntityDataResolver = () => null,
): NpcDefinition {
  if (!newFormat) return decodeNpcVarn(definition, data);
  return readWhole(definition, data, (buf, field) => {
    if (field === 127) copyAnimations(definition, resolveEntityData(buf.readUShort()));
    else readMiddleField(definition, buf, field);
  });
}

export const decodeNpcVarn = (definition: NpcDefinition, data: Uint8Array): NpcDefinition =>
  readWhole(definition, data, (buf, field) => readVintageField(definition, buf, field));

/**
 * A record is a run of field numbers, each followed by its data, up to a 0. In the bytes 12, 1, 0
 * the first two set the size to 1 and the last ends the record; whatever follows it is ignored.
 * Empty data has no 0 and so throws.
 */
function readWhole(
  definition: NpcDefinition,
  data: Uint8Array,
  readField: (buf: ByteBuf, field: number) => void,
): NpcDefinition {
  const buf = ByteBuf.wrap(data);
  for (;;) {
    if (buf.pos >= data.length) throw new NpcDecodeError(definition.type, "missing terminator");
    const field = buf.readUByte();
    if (field === 0) return definition;
    readField(buf, field);
    // Skipping just moves the position, so an overrun shows only here. Ending exactly at the end
    // passes, and the next turn then reports the missing terminator.
    if (buf.pos > data.length) throw new NpcDecodeError(definition.type, "read past end of file");
  }
}

/**
 * Keyed by the number of bytes to skip: field 134 takes up nine, field 119 one.
 */
const UNUSED_IN_MIDDLE = unusedFields({
  1: [119, 125, 128, 140, 163, 165, 168],
  2: [44, 45, 123, 124, 137, 142, 170, 171, 172, 173, 174, 175],
  3: [135, 136],
  4: [113, 155, 164],
  9: [134],
});

function readMiddleField(definition: NpcDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    // The textures of these records are not kept, and any pairs that the definition held before
    // are dropped too.
    case 41:
      skipList(buf, 4);
      definition.oldTextures = null;
      definition.newTextures = null;
      break;
    case 42:
      skipList(buf, 1);
      break;
    case 102:
      definition.headIcon = buf.readUShort();
      break;
    case 121:
      skipList(buf, 4);
      break;
    // Read only to get past it. How it is read depends on `is718`, so it can't stand in the table
    // of fixed widths.
    case 122:
    case 138:
    case 139:
      readId(buf, definition.is718);
      break;
    // Field 152 goes to slot 2, the same one that field 32 fills.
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
    default:
      if (UNUSED_IN_MIDDLE[field]) buf.pos += UNUSED_IN_MIDDLE[field];
      else readSharedField(definition, buf, field);
  }
}

const UNUSED_IN_VINTAGE = unusedFields({ 2: [42, 124, 126, 146] });

/**
 * The format's own cases come before the shared ones because a number can differ in layout: field
 * 42 is two bytes here, but a list in the middle editions.
 */
function readVintageField(definition: NpcDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 41:
      readTextures(definition, buf);
      break;
    // Fills the same list as field 1, so the later of the two in a record wins. The count is an
    // argument and is therefore read before the ids.
    case 61:
      definition.bodyModels = readInts(buf, buf.readUByte());
      break;
    case 62:
      definition.headModels = readInts(buf, buf.readUByte());
      break;
    case 102:
      skipHeadIcons(buf);
      break;
    case 251:
      buf.pos += 2;
      buf.readStringNul();
      break;
    case 252:
      buf.pos += 13;
      buf.readStringNul();
      break;
    case 253:
      buf.pos += 15;
      buf.readStringNul();
      break;
    default:
      if (UNUSED_IN_VINTAGE[field]) buf.pos += UNUSED_IN_VINTAGE[field];
      else readSharedField(definition, buf, field);
  }
}

const UNUSED_IN_BOTH = unusedFields({ 2: [15, 16, 18, 74, 75, 76, 77, 78, 79] });

function readSharedField(definition: NpcDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 1:
      definition.bodyModels = readIds(buf, buf.readUByte(), definition.is718);
      break;
    case 2:
      definition.name = buf.readStringNul();
      break;
    case 12:
      definition.size = buf.readByte();
      break;
    case 13:
      definition.idle = buf.readUShort();
      break;
    case 14:
      definition.walk = buf.readUShort();
      break;
    // Sets the walk as field 14 does, and the other three directions with it.
    case 17:
      definition.walk = buf.readUShort();
      definition.back = buf.readUShort();
      definition.left = buf.readUShort();
      definition.right = buf.readUShort();
      break;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      readOption(definition, buf, field - 30);
      break;
    case 40:
      readColours(definition, buf);
      break;
    case 60:
      definition.headModels = readIds(buf, buf.readUByte(), definition.is718);
      break;
    case 93:
      definition.miniMap = false;
      break;
    case 95:
      definition.combatLevel = buf.readUShort();
      break;
    case 97:
      definition.scaleXZ = buf.readUShort();
      break;
    case 98:
      definition.scaleY = buf.readUShort();
      break;
    case 99:
      definition.priority = true;
      break;
    case 100:
      definition.ambient = buf.readByte();
      break;
    case 101:
      definition.contrast = buf.readByte() * CONTRAST_UNIT;
      break;
    case 103:
      definition.turnSpeed = buf.readUShort();
      break;
    case 106:
    case 118:
      readTransformSet(definition, buf, field === 118, false, true);
      break;
    case 107:
      definition.interactable = false;
      break;
    case 114:
      definition.field2003 = buf.readUShort();
      break;
    // Field 114 in a longer form: the first value goes to the same place, and three more follow.
    case 115:
      definition.field2003 = buf.readUShort();
      definition.field2004 = buf.readUShort();
      definition.field2005 = buf.readUShort();
      definition.field2006 = buf.readUShort();
      break;
    case 116:
      definition.field2007 = buf.readUShort();
      break;
    case 117:
      definition.field2007 = buf.readUShort();
      definition.field2008 = buf.readUShort();
      definition.field2009 = buf.readUShort();
      definition.field1989 = buf.readUShort();
      break;
    case 249:
      skipParamTable(buf);
      break;
    default:
      buf.pos += UNUSED_IN_BOTH[field];
  }
}

/** Vintage NPCs get their icons from patches alone. Each set bit of the mask stands for an icon. */
function skipHeadIcons(buf: ByteBuf): void {
  // A mask of 5 has bits 0 and 2 set, so two icons are read past, and bit 1 takes up no data. The
  // loop ends once no set bits are left, at once for a mask of 0.
  for (let slots = buf.readUByte(); slots !== 0; slots >>= 1) {
    if ((slots & 1) === 0) continue;
    buf.readNullableLargeSmart();
    buf.readUSmartSub();
  }
}

/**
 * Each -1 leaves the NPC's own animation in place. Fields apply in the order of the record, so a
 * field 13, 14 or 17 that comes after 127 overrides what was copied here.
 */
function copyAnimations(definition: NpcDefinition, from: EntityDataDefinition | null): void {
  if (!from) return;
  const { idle, walk, back, left, right } = from;
  if (idle !== -1) definition.idle = idle;
  if (walk !== -1) definition.walk = walk;
  if (back !== -1) definition.back = back;
  if (left !== -1) definition.left = left;
  if (right !== -1) definition.right = right;
}
