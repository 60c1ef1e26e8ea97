// What the server is told of the player's actions on locs, NPCs, other players and items on the ground. The
// order of the bytes differs from packet to packet.
import type { PacketTable } from "./actionPacket";

/** The five options of a definition, in its order, then what else may be done with it. */
export const LocAction = {
  FIRST: 502,
  SECOND: 900,
  THIRD: 113,
  FOURTH: 872,
  FIFTH: 1062,
  USE_ITEM_ON: 62,
  CAST_ON: 956,
  EXAMINE: 1226,
} as const;

/**
 * These are menu opcodes, not packet numbers: NPC_PACKETS turns FIRST, 20, into packet 155.
 * EXAMINE and both familiar attacks lie above 1000, so `Menu.partition` moves their rows below
 * those of the other actions.
 */
export const NpcAction = {
  FIRST: 20,
  SECOND: 412,
  THIRD: 225,
  FOURTH: 965,
  ATTACK: 478,
  USE_ITEM_ON: 582,
  CAST_ON: 413,
  EXAMINE: 1025,
  FAMILIAR_ATTACK: 1202,
  FAMILIAR_ATTACK_AGAIN: 1203,
} as const;

/**
 * Keys of PLAYER_PACKETS. FAMILIAR_ATTACK alone is above 1000 and sinks when the rows are
 * partitioned; the rest keep their order among themselves.
 */
export const PlayerAction = {
  FIRST: 561,
  SECOND: 779,
  ATTACK: 27,
  FOURTH: 577,
  FIFTH: 729,
  USE_ITEM_ON: 491,
  CAST_ON: 365,
  FAMILIAR_ATTACK: 1201,
} as const;

/**
 * Keys of GROUND_ITEM_PACKETS. There is no EXAMINE among them, as `sendExamineItem` needs the
 * item's id and no tile.
 */
export const GroundAction = {
  FIRST: 652,
  SECOND: 567,
  THIRD: 234,
  FOURTH: 244,
  FIFTH: 213,
  USE_ITEM_ON: 511,
  CAST_ON: 94,
} as const;

/** The target, on its world tile, and what is used or cast on it. */
export interface EntityTarget {
  /**
   * Which id this is depends on the table: ground packets send the item that lies there, while NPC
   * packets keep the definition apart in `type`.
   */
  readonly id: number;
  /**
   * Read for locs and ground items; no NPC or player writer uses `x` or `y`.
   */
  readonly x: number;
  readonly y: number;
  /**
   * Read by the CAST_ON writers alone, so its value does not matter to other actions.
   */
  readonly spell: number;
  /**
   * The item being used, read with `slot` and `component` by the USE_ITEM_ON writers. In a ground
   * packet it goes out beside `id`, the item on the tile, and the two must not be mixed up.
   */
  readonly item: number;
  readonly slot: number;
  readonly component: number;
}

/**
 * USE_ITEM_ON and EXAMINE send `type`, so only NPC_PACKETS asks for this wider target.
 */
interface NpcTarget extends EntityTarget {
  /** The id of its definition. */
  readonly type: number;
}

type Packets = PacketTable<EntityTarget>;

/**
 * Each entry pairs a packet number with the function that writes its body. The kind of each write
 * is part of the format, just as the order is, and since all fields are numbers the compiler
 * accepts a swapped `x` and `y`. THIRD and FOURTH write the same body and differ by their packet
 * numbers, 70 and 234.
 */
export const LOC_PACKETS: Packets = {
  [LocAction.FIRST]: [
    132,
    (body, { id, x, y }) => body.writeShortLEAdd(x).writeShort(id).writeShortAdd(y),
  ],
  [LocAction.SECOND]: [
    252,
    (body, { id, x, y }) => body.writeShortLEAdd(id).writeShortLE(y).writeShortAdd(x),
  ],
  [LocAction.THIRD]: [
    70,
    (body, { id, x, y }) => body.writeShortAdd(x).writeShortAdd(y).writeShortAdd(id),
  ],
  [LocAction.FOURTH]: [
    234,
    (body, { id, x, y }) => body.writeShortAdd(x).writeShortAdd(y).writeShortAdd(id),
  ],
  [LocAction.FIFTH]: [
    228,
    (body, { id, x, y }) => body.writeShortAdd(id).writeShortAdd(y).writeShort(x),
  ],
  [LocAction.USE_ITEM_ON]: [
    192,
    (body, { id, x, y, item, slot, component }) =>
      body
        .writeShort(component)
        .writeShort(id)
        .writeShortLEAdd(y)
        .writeShortLE(slot)
        .writeShortLEAdd(x)
        .writeInt(item),
  ],
  [LocAction.CAST_ON]: [
    35,
    (body, { id, x, y, spell }) =>
      body.writeShortLE(x).writeShortAdd(spell).writeShortAdd(y).writeShortLE(id),
  ],
};

/**
 * Opcodes 1202 and 1203 both give packet 231 with the same body, so the packet does not show which
 * of the two rows was clicked.
 */
export const NPC_PACKETS: PacketTable<NpcTarget> = {
  [NpcAction.FIRST]: [155, (body, { id }) => body.writeShortLE(id)],
  [NpcAction.SECOND]: [72, (body, { id }) => body.writeShortAdd(id)],
  [NpcAction.THIRD]: [17, (body, { id }) => body.writeShortLEAdd(id)],
  [NpcAction.FOURTH]: [21, (body, { id }) => body.writeShort(id)],
  [NpcAction.ATTACK]: [18, (body, { id }) => body.writeShortLE(id)],
  [NpcAction.USE_ITEM_ON]: [
    57,
    (body, { type, item, slot, component }) =>
      body.writeInt(item).writeShortAdd(type).writeShortLE(slot).writeShortAdd(component),
  ],
  [NpcAction.CAST_ON]: [
    131,
    (body, { id, spell }) => body.writeShortLEAdd(id).writeShortAdd(spell),
  ],
  [NpcAction.EXAMINE]: [6, (body, { id, type }) => body.writeShort(type).writeShortLE(id)],
  [NpcAction.FAMILIAR_ATTACK]: [231, (body, { id }) => body.writeShortAdd(id)],
  [NpcAction.FAMILIAR_ATTACK_AGAIN]: [231, (body, { id }) => body.writeShortAdd(id)],
};

/**
 * The used item goes out as a short here but as an int for locs and NPCs, so the USE_ITEM_ON
 * writers cannot be shared.
 */
export const PLAYER_PACKETS: Packets = {
  [PlayerAction.FIRST]: [128, (body, { id }) => body.writeShort(id)],
  [PlayerAction.SECOND]: [153, (body, { id }) => body.writeShortLE(id)],
  [PlayerAction.ATTACK]: [73, (body, { id }) => body.writeShortLE(id)],
  [PlayerAction.FOURTH]: [139, (body, { id }) => body.writeShortLE(id)],
  [PlayerAction.FIFTH]: [39, (body, { id }) => body.writeShortLE(id)],
  [PlayerAction.USE_ITEM_ON]: [
    14,
    (body, { id, item, slot, component }) =>
      body.writeShortAdd(component).writeShort(id).writeShort(item).writeShortLE(slot),
  ],
  [PlayerAction.CAST_ON]: [
    249,
    (body, { id, spell }) => body.writeShortAdd(id).writeShortLE(spell),
  ],
  [PlayerAction.FAMILIAR_ATTACK]: [232, (body, { id }) => body.writeShortAdd(id)],
};

/**
 * THIRD writes the item's id as an int where the others write a short: its body takes eight bytes,
 * that of SECOND six.
 */
export const GROUND_ITEM_PACKETS: Packets = {
  [GroundAction.FIRST]: [
    156,
    (body, { id, x, y }) => body.writeShortAdd(x).writeShortLE(y).writeShortLEAdd(id),
  ],
  [GroundAction.SECOND]: [
    23,
    (body, { id, x, y }) => body.writeShortLE(y).writeShortLE(id).writeShortLE(x),
  ],
  [GroundAction.THIRD]: [
    236,
    (body, { id, x, y }) => body.writeShortLE(y).writeInt(id).writeShortLE(x),
  ],
  [GroundAction.FOURTH]: [
    253,
    (body, { id, x, y }) => body.writeShortLE(x).writeShortLEAdd(y).writeShortAdd(id),
  ],
  [GroundAction.FIFTH]: [
    79,
    (body, { id, x, y }) => body.writeShortLE(y).writeShort(id).writeShortAdd(x),
  ],
  [GroundAction.USE_ITEM_ON]: [
    25,
    (body, { id, x, y, item, slot, component }) =>
      body
        .writeShortLE(component)
        .writeShortAdd(item)
        .writeShort(id)
        .writeShortAdd(y)
        .writeShortLEAdd(slot)
        .writeShort(x),
  ],
  [GroundAction.CAST_ON]: [
    181,
    (body, { id, x, y, spell }) =>
      body.writeShortLE(y).writeShort(id).writeShortLE(x).writeShortAdd(spell),
  ],
};
