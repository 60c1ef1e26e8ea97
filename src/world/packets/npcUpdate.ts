// What changed about the NPCs around the local player, once in every tick of the server. Bits come
// first: how those in sight moved, and who came into sight. Whole bytes follow: a block of changes for
// each NPC that was flagged on the way.
import type { NpcDefinition } from "../../definitions/npc";
import type { SequenceLookup } from "../../entities/Entity";
import { BODY_COLOUR_PALETTES } from "../../entities/generated/appearancePalettes";
import { applyHumanPetCommand, type HumanPetHandlers, isHumanPet } from "../../entities/humanPet";
import type { Npc, ProgressBar } from "../../entities/Npc";
import type { ByteBuf } from "../../io/ByteBuf";
import {
  applyAnimation,
  beginForcedMovement,
  beginGraphic,
  decodeListed,
  HEALTH_BAR_TICKS,
  idOrNone,
  readDelta,
} from "./entityUpdate";
import { readStringField, type StringFieldObserver } from "./stringFields";

/** The index that ends the list of new NPCs. */
const NPC_LIST_TERMINATOR = 16383;
const INDEX_BITS = 14;
const NPC_TYPE_BITS = 18;
/** Fewer bits than this at the end hold no further NPC. */
const MIN_NEW_NPC_BITS = 22;
const MAX_VIEW_BITS = 16;

/** The pet that copies a player's looks. */
const MINI_ME_PET_NPC_ID = 7875;
const MINI_ME_EQUIPMENT_SLOTS = 12;

/** The kinds of changes, in the order in which they follow each other. */
const NpcMask = {
  COMBAT_LEVEL: 0x800,
  NAME: 0x2000,
  FORCED_MOVEMENT: 0x400,
  ANIMATION: 0x10,
  HIT_1: 0x8,
  SPOT_ANIM: 0x80,
  INTERACTING: 0x20,
  CHAT: 0x1,
  HIT_2: 0x40,
  TRANSFORM: 0x2,
  FACE_COORDINATE: 0x4,
  OVERHEAD_PRAYER: 0x4000,
  PROGRESS_BARS: 0x8000,
} as const;

const CHAT_TICKS = 100;
const DEFINITION_LEVEL = 0xffff;

interface NpcUpdateContext {
  readonly tick: number;
  readonly npcs: (Npc | null)[];
  /** The NPCs in sight, in the server's order. */
  readonly indices: number[];
  /** Where the local player is heading, which new NPCs are placed around. */
  readonly localPathX: number;
  readonly localPathY: number;
  /** The width of a new NPC's distance from there. */
  readonly npcViewBits: number;
  readonly createNpc: () => Npc;
  readonly definition: (id: number) => NpcDefinition;
  readonly humanPet?: HumanPetHandlers;
  readonly sequence?: SequenceLookup;
  readonly onStringField?: StringFieldObserver;
}

interface NpcUpdateResult {
  readonly removed: number[];
  readonly added: number[];
  /** Bytes behind the last block; below 0 when the blocks ran past the end. */
  trailingBytes: number;
}

export class NpcUpdateError extends Error {
  override readonly name = "NpcUpdateError";
}

/** The definitions that failed to load in the course of an update. */
type Failures = unknown[];

export function decodeNpcUpdate(buf: ByteBuf, context: NpcUpdateContext): NpcUpdateResult {
  const result: NpcUpdateResult = { removed: [], added: [], trailingBytes: 0 };
  const flagged: number[] = [];
  const failures: Failures = [];
  buf.initBitAccess();
  decodeExistingNpcs(buf, context, flagged, result);
  decodeNewNpcs(buf, context, flagged, result, failures);
  buf.finishBitAccess();

  for (const index of flagged) {
    const npc = context.npcs[index];
    if (!npc) throw new NpcUpdateError(`mask block for absent NPC ${index}`);
    decodeMask(buf, npc, context, failures);
  }
  // Only now: an NPC left out of the list would set all later updates out of step with the server.
  if (failures.length > 0) throw failures[0];
  result.trailingBytes = buf.capacity - buf.pos;
  return result;
}

function decodeExistingNpcs(
  buf: ByteBuf,
  { npcs, indices, tick }: NpcUpdateContext,
  flagged: number[],
  { removed }: NpcUpdateResult,
): void {
  const count = buf.readBits(8);
  if (count > indices.length) {
    throw new NpcUpdateError(`NPC count ${count} exceeds the list size ${indices.length}`);
  }
  const absent = (index: number) => new NpcUpdateError(`update for absent NPC ${index}`);
  decodeListed(buf, count, { entities: npcs, indices, tick, flagged, removed, absent });
}

function decodeNewNpcs(
  buf: ByteBuf,
  context: NpcUpdateContext,
  flagged: number[],
  { added }: NpcUpdateResult,
  failures: Failures,
): void {
  const { npcs, indices, tick, npcViewBits, localPathX, localPathY } = context;
  if (npcViewBits < 1 || npcViewBits > MAX_VIEW_BITS) {
    throw new NpcUpdateError(`npcViewBits ${npcViewBits} is outside the usable range`);
  }
  while (buf.bitPos + MIN_NEW_NPC_BITS <= buf.capacity * 8) {
    const index = buf.readBits(INDEX_BITS);
    if (index === NPC_LIST_TERMINATOR) return;
    const npc = npcs[index] ?? context.createNpc();
    npcs[index] = npc;
    indices.push(index);
    added.push(index);
    npc.lastSeen = tick;
    const y = localPathY + readDelta(buf, npcViewBits);
    const x = localPathX + readDelta(buf, npcViewBits);
    const teleport = buf.readBits(1) === 1;
    // Its size decides where the middle of its tiles is.
    define(npc, buf.readBits(NPC_TYPE_BITS), context, failures);
    if (buf.readBits(1) === 1) flagged.push(index);
    npc.overheadPrayer = buf.readBits(8) - 1;
    npc.setPosition(x, y, teleport);
  }
}

/** Gives an NPC its type. One whose definition is damaged goes on without. */
function define(npc: Npc, type: number, context: NpcUpdateContext, failures: Failures): void {
  try {
    npc.setDefinition(context.definition(type));
  } catch (error) {
    npc.definition = null;
    npc.id = type;
    failures.push(error);
  }
}

// ── What changed about one NPC. ──

function decodeMask(buf: ByteBuf, npc: Npc, context: NpcUpdateContext, failures: Failures): void {
  const { tick } = context;
  const mask = buf.readUShort();
  if (mask & NpcMask.COMBAT_LEVEL) {
    const level = buf.readUShort();
    npc.combatLevel = level === DEFINITION_LEVEL ? (npc.definition?.combatLevel ?? 0) : level;
  }
  if (mask & NpcMask.NAME) {
    const name = readStringField(buf, "name", context.onStringField);
    npc.name = name || (npc.definition?.name ?? null);
  }
  if (mask & NpcMask.FORCED_MOVEMENT) readForcedMovement(buf, npc, tick);
  if (mask & NpcMask.ANIMATION) {
    applyAnimation(npc, idOrNone(buf.readUShortLE()), buf.readUByte(), context.sequence);
  }
  if (mask & NpcMask.HIT_1) {
    const damage = buf.readUShortAdd();
    readHit(buf, npc, tick, damage, buf.readUByteNeg());
  }
  if (mask & NpcMask.SPOT_ANIM) {
    beginGraphic(npc, buf.readUShort(), buf.readInt(), tick);
    npc.varnGraphic = buf.readUByte() === 1;
  }
  if (mask & NpcMask.INTERACTING) npc.interactingEntity = idOrNone(buf.readUShort());
  if (mask & NpcMask.CHAT) readChat(buf, npc, context);
  if (mask & NpcMask.HIT_2) {
    const damage = buf.readUShortAdd();
    readHit(buf, npc, tick, damage, buf.readUByteSub());
  }
  if (mask & NpcMask.TRANSFORM) define(npc, buf.readUShortLEAdd(), context, failures);
  if (mask & NpcMask.FACE_COORDINATE) {
    npc.faceX = buf.readUShortLE();
    npc.faceY = buf.readUShortLE();
  }
  if (mask & NpcMask.OVERHEAD_PRAYER) {
    npc.overheadPrayer = buf.readUByte() - 1;
    if (npc.id === MINI_ME_PET_NPC_ID) readMiniMePet(buf, npc);
  }
  if (mask & NpcMask.PROGRESS_BARS) npc.overheadProgressBars = readProgressBars(buf);
}

function readForcedMovement(buf: ByteBuf, npc: Npc, tick: number): void {
  npc.forcedStartX = buf.readUByte();
  npc.forcedStartY = buf.readUByte();
  npc.forcedEndX = buf.readUByte();
  npc.forcedEndY = buf.readUByte();
  npc.forcedStartTick = tick + buf.readUShort();
  npc.forcedEndTick = tick + buf.readUShort();
  beginForcedMovement(npc, buf.readUShort());
  npc.forcedDirection = buf.readUByte();
}

/** Both kinds of hit go on in the same way after the type. */
function readHit(buf: ByteBuf, npc: Npc, tick: number, damage: number, type: number): void {
  npc.addHit(type, damage, tick, buf.readUByte(), 0);
  npc.currentHealth = buf.readInt();
  npc.maxHealth = buf.readInt();
  const hidesBar = buf.readUByte() === 1;
  npc.healthBarUntil = hidesBar ? 0 : tick + HEALTH_BAR_TICKS;
}

function readChat(buf: ByteBuf, npc: Npc, context: NpcUpdateContext): void {
  if (isHumanPet(npc.id)) {
    const command = readStringField(buf, "petCommand", context.onStringField);
    applyHumanPetCommand(npc, command, context.humanPet);
    return;
  }
  npc.chatText = readStringField(buf, "chat", context.onStringField);
  npc.chatTicks = CHAT_TICKS;
}

function readMiniMePet(buf: ByteBuf, npc: Npc): void {
  if (buf.readByte() !== 1) return;
  const gender = buf.readByte();
  const equipment = new Int32Array(MINI_ME_EQUIPMENT_SLOTS);
  for (let slot = 0; slot < equipment.length; slot++) equipment[slot] = buf.readInt();
  const colours = Int32Array.from(BODY_COLOUR_PALETTES, (palette) => {
    const choice = buf.readUByte();
    return choice < palette.length ? choice : 0;
  });
  npc.seqStand = buf.readInt();
  npc.seqWalk = buf.readInt();
  npc.seqRun = buf.readInt();
  npc.miniMe = {
    gender,
    equipment,
    colours,
    standAnimation: npc.seqStand,
    walkAnimation: npc.seqWalk,
    runAnimation: npc.seqRun,
    localOwner: buf.readByte() === 1,
  };
}

function readProgressBars(buf: ByteBuf): ProgressBar[] | null {
  const count = buf.readUByte();
  if (count === 0) return null;
  return Array.from({ length: count }, () => ({
    backColour: buf.readInt(),
    progressColour: buf.readInt(),
    borderColour: buf.readInt(),
    width: buf.readUShort(),
    height: buf.readUShort(),
    currentWidth: buf.readUShort(),
    render: buf.readUByte() === 1,
  }));
}
