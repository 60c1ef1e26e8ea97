// Animations: which frames they show and for how long, and how they give way to others and to movement.
import type { ByteBuf } from "../io/ByteBuf";
import {
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_SEQUENCE,
  middleFile,
} from "./ConfigSource";
import { CREATURE_SEQUENCES } from "./generated/creatureSequences";
import { varnItemToLocal } from "./itemIds";
import { applySequencePatches, HAND_ITEM_BASE } from "./patches/sequence";
import { readFields, readIds, skipList } from "./recordFields";

const DEFAULT_SKELETAL_ID = -1;
const DEFAULT_RANGE_BEGIN = 0;
const DEFAULT_RANGE_END = 0;

/** Ends `masks`, so that a walk over them needs no bound. */
const MASKS_END = 9_999_999;
/** How many groups of a model's vertices an animation can tell apart. */
const TRANSFORM_SLOTS = 256;

const UNSET_STYLE = -1;
const STYLE_STALL = 0;
const STYLE_FREE = 2;
const EMPTY_HAND = 0;
const NO_ITEM = 0xffff;

/** A sound that a frame sets off. The client plays none. */
export interface FrameSound {
  readonly id: number;
  readonly loops: number;
  readonly location: number;
  readonly retain: number;
  readonly weight: number;
}

/** An animation. Those who play it share one record, in which a frame's length may be settled late. */
export class SequenceDefinition {
  id = -1;
  /** It comes from the vintage edition, and its frames with it. */
  varnic = false;
  frameCount = 0;
  /** The frame to show: its group in the upper 16 bits, its file in the lower. */
  primaryFrameIds: Int32Array | null = null;
  secondaryFrameIds: Int32Array | null = null;
  /** For how many ticks each frame is shown; see `getFrameLength`. */
  delays: Int32Array | null = null;
  /** How many frames playback goes back at the end. */
  frameStep = -1;
  /** The transform slots that this animation keeps while another moves the rest; ends with a mark. */
  masks: Int32Array | null = null;
  stretches = false;
  /** A new animation of lower priority doesn't replace this one. */
  forcedPriority = 5;
  /** What the hands show meanwhile: -1 what they hold, 0 nothing, else an item's id + 512. */
  leftHandItem = -1;
  rightHandItem = -1;
  loopCount = 99;
  /** While steps remain; 0: the walk waits, 1: the animation waits, 2: neither. */
  moveStyle = UNSET_STYLE;
  /** How the animation behaves while its entity stands; 1: it ends as soon as the entity moves. */
  idleStyle = UNSET_STYLE;
  /** What a repeated request does; 1: it starts over, 2: only its loops count anew. */
  replayMode = 2;
  chatFrameIds: Int32Array | null = null;
  /** The set of skeletal frames, -1 for an animation by single frames. */
  skeletalId = DEFAULT_SKELETAL_ID;
  rangeBegin = DEFAULT_RANGE_BEGIN;
  rangeEnd = DEFAULT_RANGE_END;
  /** `masks` by transform slot. */
  booleanMasks: readonly boolean[] | null = null;
  /** By frame. */
  soundRelated: ReadonlyMap<number, FrameSound | null> | null = null;

  get isSkeletalAnimation(): boolean {
    return this.skeletalId >= 0;
  }

  get skeletalLength(): number {
    return this.rangeEnd - this.rangeBegin;
  }

  /**
   * For how many ticks a frame is shown; -1 for the only frame of an empty animation. Where the record
   * leaves it open, the frame itself may tell.
   */
  getFrameLength(index: number, resolveFrameCount?: (frameId: number) => number | null): number {
    const { delays, primaryFrameIds } = this;
    if (this.isSkeletalAnimation || !delays || index < 0 || index >= delays.length) return 1;
    if (delays[index] === 0 && resolveFrameCount && primaryFrameIds) {
      delays[index] = resolveFrameCount(primaryFrameIds[index]) ?? 0;
    }
    return delays[index] || 1;
  }
}

/** Loads an animation of the vintage or of the middle editions; one that is missing has one empty frame. */
export function loadSequence(
  id: number,
  varn: boolean,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "seqHm2">,
): SequenceDefinition {
  if (varn) return loadVintage(id, source);
  const builtIn = hm3CreatureSequence(id);
  if (builtIn) return builtIn;
  const definition = newSequence(id);
  const { bytes } = middleFile(source, GROUP_SEQUENCE, id, sizes.seqHm2);
  if (bytes) decodeSequenceNew(definition, bytes);
  postSequenceNew(definition);
  return definition;
}

function loadVintage(id: number, source: ConfigSource): SequenceDefinition {
  const definition = newSequence(id);
  const bytes = source.file(CONFIG_VN, GROUP_SEQUENCE, id);
  if (bytes) decodeSequenceVarn(definition, bytes);
  applySequencePatches(definition, id);
  postSequenceVarn(definition);
  definition.varnic = true;
  return definition;
}

function newSequence(id: number): SequenceDefinition {
  const definition = new SequenceDefinition();
  definition.id = id;
  return definition;
}

/** The animations that the client brings along. */
function hm3CreatureSequence(id: number): SequenceDefinition | null {
  const sequence = CREATURE_SEQUENCES.find((candidate) => candidate.id === id);
  if (!sequence) return null;
  const { frameGroup, frameFiles, delays, forcedPriority, frameStep } = sequence;
  const definition = newSequence(id);
  definition.frameCount = delays.length;
  definition.delays = Int32Array.from(delays);
  definition.primaryFrameIds = Int32Array.from(frameFiles, (file) => (frameGroup << 16) | file);
  definition.secondaryFrameIds = new Int32Array(delays.length).fill(-1);
  definition.forcedPriority = forcedPriority ?? definition.forcedPriority;
  definition.frameStep = frameStep ?? definition.frameStep;
  postSequenceNew(definition);
  return definition;
}

// ── The two formats ──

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
      buf.readStringNul();
      break;
    default:
      readSharedField(definition, buf, field);
  }
}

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
  for (let i = 0; i < count; i++) ids[i] += buf.readUShort() << 16;
  return ids;
}

const readSlots = (buf: ByteBuf): Uint8Array => buf.readSlice(buf.readUByte());

function toMasks(slots: Uint8Array): Int32Array {
  const masks = new Int32Array(slots.length + 1);
  masks.set(slots);
  masks[slots.length] = MASKS_END;
  return masks;
}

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
  return id >= 1 && loops >= 1 ? { id, loops, location, retain, weight } : null;
}

function skipSoundLists(buf: ByteBuf): void {
  for (let left = buf.readUShort(); left > 0; left--) {
    const sounds = buf.readUByte();
    // The first sound has a wider id than the others.
    if (sounds > 0) buf.pos += 3 + (sounds - 1) * 2;
  }
}

/** Values below the items' are parts of the body and stay as they are. */
function varnHandItem(value: number): number {
  if (value < HAND_ITEM_BASE) return value;
  const item = varnItemToLocal(value - HAND_ITEM_BASE);
  return item === -1 ? EMPTY_HAND : item + HAND_ITEM_BASE;
}

const handItem = (item: number): number => (item === NO_ITEM ? EMPTY_HAND : item + HAND_ITEM_BASE);

// ── What follows from the fields ──

function postSequenceVarn(definition: SequenceDefinition): void {
  fillEmptyFrames(definition);
  const unset = defaultStyle(definition);
  if (definition.moveStyle === UNSET_STYLE) definition.moveStyle = unset;
  // A vintage record may only say that the walk waits, whatever its value.
  definition.idleStyle = definition.idleStyle === UNSET_STYLE ? unset : STYLE_STALL;
}

function postSequenceNew(definition: SequenceDefinition): void {
  fillEmptyFrames(definition);
  const unset = defaultStyle(definition);
  if (definition.moveStyle === UNSET_STYLE) definition.moveStyle = unset;
  if (definition.idleStyle === UNSET_STYLE) definition.idleStyle = unset;
}

/** An animation of a part of the body leaves the walk alone. */
const defaultStyle = ({ masks }: SequenceDefinition): number => (masks ? STYLE_FREE : STYLE_STALL);

/** Players may count on a first frame. */
function fillEmptyFrames(definition: SequenceDefinition): void {
  if (definition.frameCount !== 0) return;
  definition.frameCount = 1;
  definition.primaryFrameIds = Int32Array.of(-1);
  definition.secondaryFrameIds = Int32Array.of(-1);
  definition.delays = Int32Array.of(-1);
}
