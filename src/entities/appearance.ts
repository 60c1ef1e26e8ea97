// How a player looks: reads the block of bytes in which it arrives, and applies the chosen body colours.
import type { NpcDefinition } from "../definitions/npc";
import type { ByteBuf } from "../io/ByteBuf";
import { fixName, longToName } from "../io/base37";
import {
  BODY_COLOUR_PALETTES,
  HAIR_COLOUR_PALETTES,
  OLD_BODY_COLOURS,
  OLD_HAIR_COLOURS,
} from "./generated/appearancePalettes";
import {
  COLOUR_SLOTS,
  EQUIPMENT_ITEM_BASE,
  EQUIPMENT_MODEL_BASE,
  EQUIPMENT_SLOTS,
  type Player,
} from "./Player";

/** How many equipment slots tell one body from another. */
export const COMPOSED_SLOTS = 12;
/** Capes whose colours every appearance may have changed. */
const REFRESHED_ON_APPEARANCE: readonly number[] = [20767, 20769, 20770];

/** Colours of a cape that an appearance brings; the others are fixed. */
const SENT_CAPE_COLOURS = 4;
const DISGUISE = -1;
const MAX_BOUNTY_ICON = 4;
const NO_BOUNTY_ICON = 255;

export interface AppearanceContext {
  /** What a player disguised as that NPC takes from it. */
  readonly disguise?: (
    npcId: number,
  ) => Pick<
    NpcDefinition,
    "idle" | "walk" | "back" | "left" | "right" | "combatLevel" | "size" | "turnSpeed"
  > | null;
  /** Forgets the body built for former looks. */
  readonly evict?: (uid: bigint) => void;
  /** The team that an item puts its wearer into, 0 for none. */
  readonly itemTeam?: (itemId: number) => number;
  readonly totalItems?: number;
}

export function decodeAppearance(
  player: Player,
  buf: ByteBuf,
  context: AppearanceContext = {},
): void {
  buf.pos = 0;
  player.gender = buf.readUByte();
  player.headIcon = buf.readUByte();
  const bountyIcon = buf.readUByte();
  player.bountyIcon =
    bountyIcon === NO_BOUNTY_ICON ? bountyIcon : Math.min(bountyIcon, MAX_BOUNTY_ICON);
  player.skulled = buf.readUShort() === 1;
  player.modelColourOverride = buf.readUByte() === 1 ? buf.readInt() : -1;
  for (let i = 0; i < SENT_CAPE_COLOURS; i++) player.componentColours[i] = buf.readInt();
  for (let i = 0; i < SENT_CAPE_COLOURS; i++) player.maxColours[i] = buf.readInt();
  for (const id of REFRESHED_ON_APPEARANCE) player.recolourableRefresh.set(id, true);

  player.npcId = -1;
  player.team = 0;
  readEquipment(player, buf, player.realEquipment, context);
  // Nothing shows of what a disguised player wears.
  if (player.npcId === -1) readEquipment(player, buf, player.equipment, context);
  for (let slot = 0; slot < COLOUR_SLOTS; slot++) {
    const choice = buf.readUByte();
    player.colours[slot] = choice < BODY_COLOUR_PALETTES[slot].length ? choice : 0;
  }

  player.seqStand = readAnimation(buf);
  player.seqTurn = readAnimation(buf);
  player.seqWalk = readAnimation(buf);
  player.seqTurnAround = readAnimation(buf);
  player.seqTurnLeft = readAnimation(buf);
  player.seqTurnRight = readAnimation(buf);
  player.seqRun = readAnimation(buf);
  player.varnMovementAnims = buf.readUByte() === 1;

  player.name = fixName(longToName(buf.readLong()));
  player.combatLevel = buf.readUByte();
  player.rights = buf.readUShort();
  player.title = buf.readStringLF();
  player.visible = true;
  if (player.npcId !== -1) disguise(player, context);

  const formerUid = player.modelUid;
  player.modelUid = computeModelUid(player);
  if (formerUid !== 0n && formerUid !== player.modelUid) context.evict?.(formerUid);
}

/** A disguise takes the place of the whole list, whose other slots keep what they had. */
function readEquipment(
  player: Player,
  buf: ByteBuf,
  into: Int32Array,
  { itemTeam, totalItems = Number.POSITIVE_INFINITY }: AppearanceContext,
): void {
  for (let slot = 0; slot < EQUIPMENT_SLOTS; slot++) {
    const value = buf.readInt();
    into[slot] = value;
    if (slot === 0 && value === DISGUISE) {
      player.npcId = buf.readInt();
      return;
    }
    const itemId = value - EQUIPMENT_ITEM_BASE;
    if (itemTeam === undefined || itemId < 0 || itemId >= totalItems) continue;
    player.team = itemTeam(itemId) || player.team;
  }
}

function readAnimation(buf: ByteBuf): number {
  const id = buf.readUShort();
  return id === 0xffff ? -1 : id;
}

function disguise(player: Player, context: AppearanceContext): void {
  const npc = context.disguise?.(player.npcId);
  if (!npc) return;
  player.seqStand = npc.idle;
  player.seqTurn = npc.idle;
  player.seqWalk = npc.walk;
  player.seqRun = npc.walk;
  player.seqTurnAround = npc.back;
  player.seqTurnLeft = npc.left;
  player.seqTurnRight = npc.right;
  player.combatLevel = npc.combatLevel;
  player.title = "";
  player.size = npc.size;
  player.turnSpeed = npc.turnSpeed;
}

/**
 * The key of a player's body, a signed 64-bit number. Equipment, colours and gender are folded into it
 * with overlapping shifts, so that each of them changes it.
 */
function computeModelUid({ equipment, colours, gender }: Player): bigint {
  let uid = 0n;
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    uid = (uid << 4n) + BigInt(modelOf(equipment[slot]));
  }
  uid += BigInt((modelOf(equipment[0]) >> 4) + (modelOf(equipment[1]) >> 8));
  for (const colour of colours) uid = (uid << 3n) + BigInt(colour);
  return BigInt.asIntN(64, (uid << 1n) + BigInt(gender));
}

const modelOf = (equipment: number): number => Math.max(0, equipment - EQUIPMENT_MODEL_BASE);

/** Gives a body its chosen colours: `recolour` swaps one colour of the model for another. */
export function applyBodyColours(
  colours: ArrayLike<number>,
  recolour: (from: number, to: number) => void,
): void {
  for (let slot = 0; slot < COLOUR_SLOTS; slot++) {
    const choice = colours[slot];
    const body = BODY_COLOUR_PALETTES[slot];
    const hair = HAIR_COLOUR_PALETTES[slot];
    if (choice < body.length) recolour(OLD_BODY_COLOURS[slot], body[choice]);
    if (choice < hair.length) recolour(OLD_HAIR_COLOURS[slot], hair[choice]);
  }
}
