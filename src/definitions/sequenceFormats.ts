// The records of animations in the two formats of the editions.
import type { ByteBuf } from "../io/ByteBuf";
import { varnItemToLocal } from "./itemIds";
import { readFields, readIds, skipList } from "./recordFields";
import { type FrameSound, HAND_ITEM_BASE, type SequenceDefinition } from "./sequence";

/** Ends `masks`, so that a walk over them needs no bound. */
const MASKS_END = 9_999_999;
/** How many groups of a model's vertices an animation can tell apart. */
const TRANSFORM_SLOTS = 256;
const EMPTY_HAND = 0;
const NO_ITEM = 0xffff;

/**
 * Fills the record it is given and hands the same one back; whatever the bytes don't mention keeps
 * its default.
 */
export const decodeSequenceVarn = (
  definition: SequenceDefinition,
  bytes: Uint8Array,
): SequenceDefinition => readFields(definition, bytes, readVintageField);

/** The format of both middle editions. */
export const decodeSequenceNew = (
  definition: SequenceDefinition,
  bytes: Uint8Array,
): SequenceDefinition => readFields(definition, bytes, readMiddleField);

/** Reads the fields that both formats have. */
function readSharedField(definition: SequenceDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 1: {
      const count = buf.readUShort();
      definition.frameCount = count;
      // All delays come before the first frame id, so the two lists can't be read in one loop. A
      // delay of 0 is kept, as `getFrameLength` may settle it later.
      definition.delays = readIds(buf, count);
      definition.primaryFrameIds = readFrameIds(buf, count);
      definition.secondaryFrameIds = new Int32Array(count).fill(-1);
      break;
    }
    case 2:
      definition.frameStep = buf.readUShort();
      break;
    case 4:
      definition.stretches = true;
      break;
    case 5:
      definition.forcedPriority = buf.readUByte();
      break;
    case 8:
      definition.loopCount = buf.readUByte();
      break;
    case 9:
      definition.moveStyle = buf.readUByte();
      break;
    case 10:
      definition.idleStyle = buf.readUByte();
      break;
    case 11:
      definition.replayMode = buf.readUByte();
      break;
  }
}

function readVintageField(definition: SequenceDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    // Sets both forms of the mask, whereas field 17 sets only the flags; if a record has both, the
    // later one decides the flags.
    case 3: {
      const slots = readSlots(buf);
      definition.masks = toMasks(slots);
      definition.booleanMasks = slotFlags(slots);
      break;
    }
    case 6:
      definition.leftHandItem = varnHandItem(buf.readUShort());
      break;
    case 7:
      definition.rightHandItem = varnHandItem(buf.readUShort());
      break;
    case 12:
      definition.chatFrameIds = readFrameIds(buf, buf.readUByte());
      break;
    case 13:
      definition.skeletalId = buf.readInt();
      break;
    case 14: {
      const sounds = new Map<number, FrameSound | null>();
      for (let left = buf.readUShort(); left > 0; left--) {
        // Arguments are evaluated from left to right, so the frame's number is read before its
        // sound. A frame listed twice keeps the last one.
        sounds.set(buf.readUShort(), readFrameSound(buf));
      }
      definition.soundRelated = sounds;
      break;
    }
    case 15:
      definition.rangeBegin = buf.readUShort();
      definition.rangeEnd = buf.readUShort();
      break;
    case 16:
      buf.pos++;
      break;
    case 17:
      definition.booleanMasks = slotFlags(readSlots(buf));
      break;
    case 18:
      // Read only to move the cursor; otherwise the text's bytes would be taken for fields.
      buf.readStringNul();
      break;
    default:
      readSharedField(definition, buf, field);
  }
}

/**
 * Fields 12 and 13 are laid out differently or used differently here than in the vintage format,
 * so they can't move to `readSharedField`. Each skip must match its field's size exactly, or all
 * later fields are misread.
 */
function readMiddleField(definition: SequenceDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 3:
      definition.masks = toMasks(readSlots(buf));
      break;
    case 6:
      definition.leftHandItem = handItem(buf.readUShort());
      break;
    case 7:
      definition.rightHandItem = handItem(buf.readUShort());
      break;
    case 12:
      skipList(buf, 4);
      break;
    case 13:
      skipSoundLists(buf);
      break;
    case 19:
      buf.pos += 2;
      break;
    case 20:
      buf.pos += 5;
      break;
    default:
      readSharedField(definition, buf, field);
  }
}

/** The files of all frames, then their groups. */
function readFrameIds(buf: ByteBuf, count: number): Int32Array {
  const ids = readIds(buf, count);
  // File 5 of group 3 becomes 5 + (3 << 16) = 196613.
  for (let i = 0; i < count; i++) ids[i] += buf.readUShort() << 16;
  return ids;
}

const readSlots = (buf: ByteBuf): Uint8Array => buf.readSlice(buf.readUByte());

/**
 * Slots 3 and 7 become 3, 7, 9999999; an empty list holds the mark alone. The copy is wider
 * because the mark doesn't fit in a byte.
 */
function toMasks(slots: Uint8Array): Int32Array {
  const masks = new Int32Array(slots.length + 1);
  masks.set(slots);
  masks[slots.length] = MASKS_END;
  return masks;
}

/**
 * A slot is a byte, so it can't fall outside the 256 flags, and a repeated one changes nothing.
 */
function slotFlags(slots: Uint8Array): readonly boolean[] {
  const flags = new Array<boolean>(TRANSFORM_SLOTS).fill(false);
  for (const slot of slots) flags[slot] = true;
  return flags;
}

function readFrameSound(buf: ByteBuf): FrameSound | null {
  const id = buf.readUShort();
  const weight = buf.readUByte();
  const loops = buf.readUByte();
  const location = buf.readUByte();
  const retain = buf.readUByte();
  // Null only after all six bytes are read, so that the next entry starts in the right place.
  return id >= 1 && loops >= 1 ? { id, loops, location, retain, weight } : null;
}

function skipSoundLists(buf: ByteBuf): void {
  for (let left = buf.readUShort(); left > 0; left--) {
    // Three sounds take 3 + 2 * 2 = 7 bytes. An empty list has nothing after its count, and
    // without the check the formula would still skip 1.
    const sounds = buf.readUByte();
    // The first sound has a wider id than the others.
    if (sounds > 0) buf.pos += 3 + (sounds - 1) * 2;
  }
}

/** Values below the items' are parts of the body and stay as they are. */
function varnHandItem(value: number): number {
  // The value already includes the 512: 1512 means vintage item 1000, which is translated and gets
  // the 512 back. An item without a local counterpart leaves the hand empty.
  if (value < HAND_ITEM_BASE) return value;
  const item = varnItemToLocal(value - HAND_ITEM_BASE);
  return item === -1 ? EMPTY_HAND : item + HAND_ITEM_BASE;
}

/**
 * Here the record holds the bare item id, so item 0 becomes 512 and stays distinct from an empty
 * hand, while 65535 becomes 0.
 */
const handItem = (item: number): number => (item === NO_ITEM ? EMPTY_HAND : item + HAND_ITEM_BASE);
