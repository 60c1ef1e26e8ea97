// What changed about the players around the local one, once in every tick of the server. Bits come
// first: how the local player moved, how those in sight did, and who came into sight. Whole bytes follow:
// a block of changes for each player who was flagged on the way.
import type { SequenceLookup } from "../../entities/Entity";
import type { Player } from "../../entities/Player";
import type { ByteBuf } from "../../io/ByteBuf";
import { withoutMarkup } from "../../protocol/chat";
import {
  applyAnimation,
  beginForcedMovement,
  beginGraphic,
  decodeListed,
  HEALTH_BAR_TICKS,
  idOrNone,
  readDelta,
  readSteps,
} from "./entityUpdate";
import { readStringField, reportAppearanceStrings, type StringFieldObserver } from "./stringFields";

/** Stands for the local player among the flagged ones, and ends the list of new players. */
export const LOCAL_PLAYER_INDEX = 2047;
/**
 * Eleven bits hold 0 to 2047, so the index that ends the list is the highest one that can be sent.
 */
const INDEX_BITS = 11;
/**
 * Signed, so a new player stands from 16 tiles below to 15 tiles above the local player on either
 * axis.
 */
const DELTA_BITS = 5;

/** The kinds of changes, in the order in which they follow each other. */
const PlayerMask = {
  FORCED_MOVEMENT: 0x400,
  SPOT_ANIM: 0x100,
  ANIMATION: 0x8,
  FORCED_CHAT: 0x4,
  PUBLIC_CHAT: 0x80,
  INTERACTING: 0x1,
  APPEARANCE: 0x10,
  FACE_COORDINATE: 0x2,
  HIT_1: 0x20,
  HIT_2: 0x200,
  /** No change: the mask has a second byte. */
  EXTENDED: 0x40,
} as const;

/**
 * The movement type of two bits that the step counts leave over: 0 moves nothing, 1 and 2 are
 * passed to readSteps as the number of steps.
 */
const PLACEMENT = 3;
const CHAT_TICKS = 150;
/** A forced chat that begins with it appears in the chat box as well. */
const ALSO_IN_CHAT_BOX = "~";

/**
 * The decoder changes players and indices in place. Both must persist from one update to the next,
 * because the packet names those already in sight only by their position in indices.
 */
interface PlayerUpdateContext {
  readonly tick: number;
  readonly players: (Player | null)[];
  /** The players in sight, in the server's order. */
  readonly indices: number[];
  readonly localPlayer: Player;
  readonly createPlayer: () => Player;
  /**
   * Its absence doesn't shift the reading: the block is taken from the buffer either way.
   */
  readonly applyAppearance?: (player: Player, block: Uint8Array) => void;
  readonly onChat?: (
    player: Player,
    text: string,
    forced: boolean,
    rights: number,
    ironman: number,
  ) => void;
  readonly sequence?: SequenceLookup;
  readonly onStringField?: StringFieldObserver;
}

interface PlayerUpdateResult {
  readonly removed: number[];
  readonly added: number[];
  /** Null unless the local player was placed. */
  plane: number | null;
}

export class PlayerUpdateError extends Error {
  override readonly name = "PlayerUpdateError";
}

/**
 * The three bit sections must run in this order: new players are placed from the local player's
 * updated path, and are appended to indices only after decodeListed has compacted it. A throw
 * leaves the changes made up to then in place.
 */
export function decodePlayerUpdate(buf: ByteBuf, context: PlayerUpdateContext): PlayerUpdateResult {
  const result: PlayerUpdateResult = { removed: [], added: [], plane: null };
  const flagged: number[] = [];
  buf.initBitAccess();
  decodeLocalMovement(buf, context, flagged, result);
  decodeExistingPlayers(buf, context, flagged, result);
  decodeNewPlayers(buf, context, flagged, result);
  buf.finishBitAccess();

  // Blocks carry no index of their own. They are matched by the order of flagging: the local
  // player first, then those already in sight, then the new ones.
  for (const index of flagged) {
    const player = index === LOCAL_PLAYER_INDEX ? context.localPlayer : context.players[index];
    if (!player) throw new PlayerUpdateError(`mask block for absent player ${index}`);
    decodeMask(buf, player, context);
  }
  // The blocks must end exactly at the packet's end, so a field read with the wrong width shows up
  // here, though only after the changes were applied.
  if (buf.pos !== buf.capacity) {
    throw new PlayerUpdateError(`size mismatch: consumed ${buf.pos} of ${buf.capacity} bytes`);
  }
  return result;
}

function decodeLocalMovement(
  buf: ByteBuf,
  { localPlayer }: PlayerUpdateContext,
  flagged: number[],
  result: PlayerUpdateResult,
): void {
  if (buf.readBits(1) === 0) return;
  const type = buf.readBits(2);
  // Type 0 has no flag bit, since a mask block is all it can announce. Steps and placements each
  // carry a flag bit: type 2 reads two directions of three bits, then the flag.
  const isFlagged =
    type === PLACEMENT
      ? readPlacement(buf, localPlayer, result)
      : type === 0 || readSteps(buf, localPlayer, type);
  if (isFlagged) flagged.push(LOCAL_PLAYER_INDEX);
}

function readPlacement(buf: ByteBuf, player: Player, result: PlayerUpdateResult): boolean {
  result.plane = buf.readBits(2);
  const teleport = buf.readBits(1) === 1;
  const isFlagged = buf.readBits(1) === 1;
  // Seven bits give a scene tile from 0 to 127, not a distance as for new players. Here too y
  // comes before x.
  const y = buf.readBits(7);
  const x = buf.readBits(7);
  player.setPosition(x, y, teleport);
  return isFlagged;
}

function decodeExistingPlayers(
  buf: ByteBuf,
  { players, indices, tick }: PlayerUpdateContext,
  flagged: number[],
  { removed }: PlayerUpdateResult,
): void {
  const count = buf.readBits(8);
  // A smaller count is normal, as the players behind it have left. A larger one means that the
  // list no longer matches the server's.
  if (count > indices.length) {
    throw new PlayerUpdateError(
      `existing-player count ${count} exceeds the list size ${indices.length}`,
    );
  }
  const absent = (index: number) => new PlayerUpdateError(`update for absent player ${index}`);
  decodeListed(buf, count, { entities: players, indices, tick, flagged, removed, absent });
}

function decodeNewPlayers(
  buf: ByteBuf,
  { players, indices, localPlayer, tick, createPlayer }: PlayerUpdateContext,
  flagged: number[],
  { added }: PlayerUpdateResult,
): void {
  // When fewer than 11 bits are left, the list ends without its end mark. If mask blocks follow,
  // the mark is needed, or their bytes would be read as players.
  while (buf.bitPos + INDEX_BITS <= buf.capacity * 8) {
    const index = buf.readBits(INDEX_BITS);
    if (index === LOCAL_PLAYER_INDEX) return;
    const player = players[index] ?? createPlayer();
    players[index] = player;
    indices.push(index);
    added.push(index);
    player.lastSeen = tick;
    if (buf.readBits(1) === 1) flagged.push(index);
    const teleport = buf.readBits(1) === 1;
    // The path's first entry already includes this tick's movement. With the local player at y 50,
    // the bits 11111 read as -1 and give 49.
    const y = localPlayer.pathY[0] + readDelta(buf, DELTA_BITS);
    const x = localPlayer.pathX[0] + readDelta(buf, DELTA_BITS);
    player.setPosition(x, y, teleport);
  }
}

// ── What changed about one player. ──

function decodeMask(buf: ByteBuf, player: Player, context: PlayerUpdateContext): void {
  const { tick } = context;
  let mask = buf.readUByte();
  // The second byte supplies the bits from 0x100 up: a 0x04 there becomes 0x400, a forced
  // movement.
  if (mask & PlayerMask.EXTENDED) mask |= buf.readUByte() << 8;
  if (mask & PlayerMask.FORCED_MOVEMENT) readForcedMovement(buf, player, tick);
  if (mask & PlayerMask.SPOT_ANIM) {
    beginGraphic(player, buf.readUShortLE(), buf.readInt(), tick);
    player.varnGraphic = buf.readUByte() === 1;
  }
  if (mask & PlayerMask.ANIMATION) {
    const animation = idOrNone(buf.readUShortLE());
    const delay = buf.readUByteNeg();
    // Must be set before applyAnimation, which looks up the priorities of both the requested and
    // the current animation with it.
    player.varnSeq = buf.readUByte() === 1;
    applyAnimation(player, animation, delay, context.sequence);
  }
  const exclaimed = mask & PlayerMask.FORCED_CHAT ? readForcedChat(buf, player, context) : null;
  // Read after the forced chat, so when both come in one block this text is the one that stays
  // above the player.
  const said = mask & PlayerMask.PUBLIC_CHAT ? readPublicChat(buf, player, context) : null;
  if (mask & PlayerMask.INTERACTING) player.interactingEntity = idOrNone(buf.readUShortLE());
  if (mask & PlayerMask.APPEARANCE) readAppearance(buf, player, context);
  if (mask & PlayerMask.FACE_COORDINATE) {
    player.faceX = buf.readUShortLEAdd();
    player.faceY = buf.readUShortLE();
  }
  if (mask & PlayerMask.HIT_1) readHit(buf, player, tick);
  if (mask & PlayerMask.HIT_2) readHit(buf, player, tick);
  // Only now: who has just come into sight has had no name until his appearance was read.
  if (exclaimed) hear(player, exclaimed, context);
  if (said) hear(player, said, context);
}

/**
 * Both ticks are sent as distances from the current one: at tick 1000, a 30 gives 1030. The
 * animation sits between them and the direction, so the calls can't be regrouped.
 */
function readForcedMovement(buf: ByteBuf, player: Player, tick: number): void {
  player.forcedStartX = buf.readUByteSub();
  player.forcedStartY = buf.readUByteSub();
  player.forcedEndX = buf.readUByteSub();
  player.forcedEndY = buf.readUByteSub();
  player.forcedStartTick = tick + buf.readUShortLEAdd();
  player.forcedEndTick = tick + buf.readUShortAdd();
  beginForcedMovement(player, buf.readUShortLEAdd());
  player.forcedDirection = buf.readUByteSub();
}

/** A line for the chat box. */
interface ChatLine {
  readonly text: string;
  readonly forced: boolean;
  readonly rights: number;
  readonly ironman: number;
}

/** Answers null when the text only appears above the player. */
function readForcedChat(
  buf: ByteBuf,
  player: Player,
  { onStringField }: PlayerUpdateContext,
): ChatLine | null {
  const line = readStringField(buf, "forcedChat", onStringField);
  const isInChatBox = line.startsWith(ALSO_IN_CHAT_BOX);
  const text = isInChatBox ? line.slice(ALSO_IN_CHAT_BOX.length) : line;
  say(player, text, 0);
  // "~Hello" shows "Hello" above the player and returns it for the chat box. The packet sends no
  // rights here, so those already stored on the player are used.
  return isInChatBox ? { text, forced: true, rights: player.rights, ironman: 0 } : null;
}

function readPublicChat(
  buf: ByteBuf,
  player: Player,
  { onStringField }: PlayerUpdateContext,
): ChatLine {
  const effects = buf.readUShort();
  const rights = buf.readUByte();
  const ironman = buf.readUByte();
  const text = withoutMarkup(readStringField(buf, "chat", onStringField));
  // Kept for later forced chats, which take their rights from the player.
  player.rights = rights;
  say(player, text, effects);
  return { text, forced: false, rights, ironman };
}

function hear(player: Player, line: ChatLine, { onChat }: PlayerUpdateContext): void {
  onChat?.(player, line.text, line.forced, line.rights, line.ironman);
}

/**
 * The high byte is the colour and the low one the effect: 0x0102 gives colour 1 and effect 2.
 * Forced chat passes 0 for both.
 */
function say(player: Player, text: string, effects: number): void {
  player.chatText = text;
  player.chatColour = effects >> 8;
  player.chatEffect = effects & 0xff;
  player.chatTicks = CHAT_TICKS;
}

function readAppearance(buf: ByteBuf, player: Player, context: PlayerUpdateContext): void {
  const length = buf.readUByteNeg();
  // Taken before the slice is read, so that the strings can be reported by their place in the
  // whole packet.
  const start = buf.pos;
  const block = buf.readSlice(length);
  context.applyAppearance?.(player, block);
  if (context.onStringField) reportAppearanceStrings(block, start, context.onStringField);
}

/**
 * Serves both hit masks, so with two hits in one block the health values of the second remain.
 * Damage is read before the type, though addHit takes them the other way round.
 */
function readHit(buf: ByteBuf, player: Player, tick: number): void {
  const damage = buf.readUShortAdd();
  const type = buf.readUByte();
  const icon = buf.readUByte();
  const soak = buf.readUShortAdd();
  player.addHit(type, damage, tick, icon, soak);
  player.healthBarUntil = tick + HEALTH_BAR_TICKS;
  player.currentHealth = buf.readUShortAdd();
  player.maxHealth = buf.readUShortAdd();
}
