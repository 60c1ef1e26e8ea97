// The server's side of player and NPC updates: writes what happened to a crowd, with every kind of
// change, and tells what has to show on the client's side.
import { encodeAppearance } from "../../sample/encode/appearance";
import { BitWriter } from "../../sample/encode/BitWriter";
import { ByteWriter } from "../../sample/encode/ByteWriter";

/** One kind of change: its bit in the mask, its fields, and what they do to an entity. */
export interface Change {
  /**
   * For players, a bit above 0xff makes the mask two bytes long; 0x40 is taken there as the mark
   * of the second byte.
   */
  readonly bit: number;
  readonly write: (body: ByteWriter) => ByteWriter;
  /**
   * Takes the tick of the update because the client keeps ends and starts as absolute ticks.
   */
  readonly shows: (tick: number) => object;
}

/** What happened to one that was in sight: up to two steps, or it left. */
export interface Listed {
  /**
   * One that leaves must have no changes: the bits would not announce them, yet their block would
   * still be written.
   */
  readonly leaves?: boolean;
  /**
   * Directions from 0 to 7. Their number goes into two bits in which 3 means leaving, so two is
   * the limit.
   */
  readonly steps?: readonly number[];
  readonly changes?: readonly Change[];
}

/** One that came into sight, so many tiles from the local player. */
export interface Arrival {
  /**
   * Must stay below the end mark, which is 2047 for players and 16383 for NPCs.
   */
  readonly index: number;
  /**
   * Counted from where the local player stands after the steps of the same update. In 5 bits the
   * range is -16 to 15.
   */
  readonly x: number;
  readonly y: number;
  readonly teleport?: boolean;
  /** Of an NPC alone. */
  readonly type?: number;
  readonly changes?: readonly Change[];
}

export interface LocalPlayer extends Omit<Listed, "leaves"> {
  /**
   * Takes the place of steps: if both are given, the steps are not written.
   */
  readonly placed?: {
    readonly x: number;
    readonly y: number;
    readonly plane: number;
    readonly teleport?: boolean;
  };
}

/**
 * Two's complement in the given width: in 5 bits, -1 becomes 31 and -16 becomes 16. The range is
 * not checked.
 */
const unsigned = (value: number, bits: number) => (value < 0 ? value + 2 ** bits : value);

/**
 * Entries follow the order of the client's own list and carry no index. The count has 8 bits, so
 * at most 255 fit; clients drop those beyond a shorter count.
 */
function writeListed(bits: BitWriter, listed: readonly Listed[]): void {
  bits.write(8, listed.length);
  for (const { leaves = false, steps = [], changes = [] } of listed) {
    bits.flag(leaves || steps.length + changes.length > 0);
    // Kind 3 ends the entry; no steps or change flag follow.
    if (leaves) bits.write(2, 3);
    else if (steps.length + changes.length > 0) writeSteps(bits, steps, changes);
  }
}

/**
 * The number of steps doubles as the kind of entry. Only after steps does a flag tell whether
 * changes follow, since an entry without steps exists just because of its changes. One step in
 * direction 1 without changes gives 01, 001, 0.
 */
function writeSteps(bits: BitWriter, steps: readonly number[], changes: readonly Change[]): void {
  bits.write(2, steps.length);
  for (const step of steps) bits.write(3, step);
  if (steps.length > 0) bits.flag(changes.length > 0);
}

/**
 * A kind given twice would set its bit once but be written twice, so each kind may appear once in
 * a list.
 */
const maskOf = (changes: readonly Change[]) => changes.reduce((mask, { bit }) => mask | bit, 0);

/**
 * The mask does not tell the order, so the list must already be in the order of PLAYER_CHANGES or
 * NPC_CHANGES.
 */
function writeChanges(body: ByteWriter, changes: readonly Change[]): void {
  for (const { write } of changes) write(body);
}

// ── Players ──

export function playerUpdate(
  { placed, steps = [], changes = [] }: LocalPlayer = {},
  listed: readonly Listed[] = [],
  arrivals: readonly Arrival[] = [],
): Uint8Array {
  const bits = new BitWriter().flag(placed !== undefined || steps.length + changes.length > 0);
  if (placed !== undefined) {
    // For the local player kind 3 means being placed, not leaving.
    bits
      .write(2, 3)
      .write(2, placed.plane)
      .flag(placed.teleport ?? true);
    // The y comes before the x, here and for arrivals. Both are 7 bits wide, so 0 to 127.
    bits
      .flag(changes.length > 0)
      .write(7, placed.y)
      .write(7, placed.x);
  } else if (steps.length + changes.length > 0) writeSteps(bits, steps, changes);
  writeListed(bits, listed);
  for (const { index, x, y, teleport = true, changes = [] } of arrivals) {
    bits
      .write(11, index)
      .flag(changes.length > 0)
      .flag(teleport);
    bits.write(5, unsigned(y, 5)).write(5, unsigned(x, 5));
  }
  // The end mark closes the arrivals, and the bits are filled up to a whole byte, where the blocks
  // of changes begin.
  const body = new ByteWriter().bytes(bits.write(11, 2047).toBytes());
  // Blocks carry no index either: their order must be that of the flags above, with the local
  // player first.
  for (const flagged of [{ changes }, ...listed, ...arrivals]) {
    if (!flagged.changes?.length) continue;
    const mask = maskOf(flagged.changes);
    // Bit 64 announces a second mask byte. Animation with forced movement is 0x408, written as
    // 0x48 and 0x04.
    if (mask > 255) body.byte((mask & 255) | 64).byte(mask >> 8);
    else body.byte(mask);
    writeChanges(body, flagged.changes);
  }
  return body.toBytes();
}

const looks = encodeAppearance({ name: "ann", combatLevel: 99, kits: new Map([[4, 20]]) });

/**
 * Type 3, icon 1 and soak 200, with health at 700 of 990. The splat lasts 70 ticks and the bar
 * 300. The key holds the damage, so two hits on one entity need different damages to stay apart.
 */
const playerHit = (bit: number, damage: number): Change => ({
  bit,
  write: (body) => body.shortAdd(damage).byte(3).byte(1).shortAdd(200).shortAdd(700).shortAdd(990),
  shows: (tick) => ({
    [`splat of ${damage}`]: [damage, 3, 1, 200, tick + 70],
    currentHealth: 700,
    maxHealth: 990,
    healthBarUntil: tick + 300,
  }),
});

/** In the order in which they follow each other. */
export const PLAYER_CHANGES = {
  forcedMovement: {
    bit: 0x400,
    write: (body) =>
      body
        .byteSub(50)
        .byteSub(51)
        .byteSub(52)
        .byteSub(53)
        .shortLEAdd(300)
        .shortAdd(1000)
        .shortLEAdd(65535)
        .byteSub(2),
    // Both times are sent relative to the tick. The animation stays 65535 here and is not turned
    // into -1, and the path is emptied.
    shows: (tick) => ({
      forced: [50, 51, 52, 53, tick + 300, tick + 1000, 2],
      primarySeqId: 65535,
      primarySeqDelay: 0,
      pathLength: 0,
    }),
  },
  graphic: {
    bit: 0x100,
    write: (body) => body.shortLE(1500).short(-20).short(7).byte(1),
    // With a delay of 7 the graphic starts in the future, so its frame is still -1; the NPC's
    // graphic without delay stands at frame 0.
    shows: (tick) => ({ graphic: [1500, -20, tick + 7, -1, true] }),
  },
  animation: {
    bit: 0x8,
    write: (body) => body.shortLE(808).byteNeg(5).byte(1),
    shows: () => ({ primarySeqId: 808, primarySeqDelay: 5, varnSeq: true }),
  },
  forcedChat: {
    bit: 0x4,
    write: (body) => body.text("Übung!"),
    shows: () => ({ chat: ["Übung!", 0, 0, 150] }),
  },
  publicChat: {
    bit: 0x80,
    // The short holds the colour 2 in its high byte and the effect 3 in its low byte; the next
    // byte is the rights.
    write: (body) => body.short(0x0203).byte(1).byte(4).text("Hello"),
    shows: () => ({ chat: ["Hello", 2, 3, 150], rights: 1 }),
  },
  interacting: {
    bit: 0x1,
    write: (body) => body.shortLE(32768 + 12),
    shows: () => ({ interactingEntity: 32780 }),
  },
  appearance: {
    bit: 0x10,
    write: (body) => body.byteNeg(looks.length).bytes(looks),
    // The appearance follows the public chat, so its rights of 0 replace the 1 from there.
    shows: () => ({ name: "Ann", combatLevel: 99, visible: true, rights: 0 }),
  },
  face: {
    bit: 0x2,
    write: (body) => body.shortLEAdd(6401).shortLE(6403),
    shows: () => ({ faceX: 6401, faceY: 6403 }),
  },
  hit1: playerHit(0x20, 300),
  hit2: playerHit(0x200, 0),
} satisfies Record<string, Change>;

// ── NPCs ──

export function npcUpdate(
  listed: readonly Listed[] = [],
  arrivals: readonly Arrival[] = [],
  viewBits = 5,
): Uint8Array {
  const bits = new BitWriter();
  writeListed(bits, listed);
  for (const { index, x, y, teleport = true, type = 1, changes = [] } of arrivals) {
    // Unlike for players, the tile comes before the flags and the width of a distance varies;
    // viewBits has to equal the client's npcViewBits or all later bits are misread.
    bits
      .write(14, index)
      .write(viewBits, unsigned(y, viewBits))
      .write(viewBits, unsigned(x, viewBits))
      .flag(teleport)
      .write(18, type)
      .flag(changes.length > 0)
      .write(8, 0);
  }
  const body = new ByteWriter().bytes(bits.write(14, 16383).toBytes());
  for (const { changes = [] } of [...listed, ...arrivals]) {
    // An NPC's mask is always two bytes, so it needs no mark for a second one.
    if (changes.length > 0) writeChanges(body.short(maskOf(changes)), changes);
  }
  return body.toBytes();
}

/** What the definition of each type gives to an NPC. */
export const npcOfType = (type: number) => ({
  id: type,
  name: `NPC ${type}`,
  combatLevel: type % 100,
});

/**
 * The two hits differ in how the type byte is written, hence writeType. Health goes as an int
 * because 70,000 does not fit a short, and no soak is sent, so it shows as 0.
 */
const npcHit = (
  bit: number,
  damage: number,
  writeType: (body: ByteWriter) => ByteWriter,
  hidesBar: boolean,
): Change => ({
  bit,
  write: (body) =>
    writeType(body.shortAdd(damage))
      .byte(1)
      .int(70_000)
      .int(99_000)
      .byte(hidesBar ? 1 : 0),
  shows: (tick) => ({
    [`splat of ${damage}`]: [damage, 3, 1, 0, tick + 70],
    currentHealth: 70_000,
    maxHealth: 99_000,
    healthBarUntil: hidesBar ? 0 : tick + 300,
  }),
});

/** In the order in which they follow each other. */
export const NPC_CHANGES = {
  combatLevel: {
    bit: 0x800,
    write: (body) => body.short(1234),
    shows: () => ({ combatLevel: 1234 }),
  },
  name: {
    bit: 0x2000,
    write: (body) => body.text("Old Bob"),
    shows: () => ({ name: "Old Bob" }),
  },
  forcedMovement: {
    bit: 0x400,
    write: (body) =>
      body.byte(50).byte(51).byte(52).byte(53).short(300).short(1000).short(820).byte(3),
    shows: (tick) => ({
      forced: [50, 51, 52, 53, tick + 300, tick + 1000, 3],
      primarySeqId: 820,
      primarySeqDelay: 0,
      pathLength: 0,
    }),
  },
  animation: {
    bit: 0x10,
    write: (body) => body.shortLE(808).byte(5),
    shows: () => ({ primarySeqId: 808, primarySeqDelay: 5 }),
  },
  hit1: npcHit(0x8, 300, (body) => body.byteNeg(3), false),
  graphic: {
    bit: 0x80,
    write: (body) => body.short(1500).short(100).short(0).byte(0),
    shows: (tick) => ({ graphic: [1500, 100, tick, 0, false] }),
  },
  interacting: {
    bit: 0x20,
    write: (body) => body.short(65535),
    // Here 65535 means nobody and becomes -1.
    shows: () => ({ interactingEntity: -1 }),
  },
  chat: {
    bit: 0x1,
    write: (body) => body.text("Buy my fish"),
    shows: () => ({ chat: ["Buy my fish", 0, 0, 100] }),
  },
  hit2: npcHit(0x40, 0, (body) => body.byteSub(3), true),
  transform: {
    bit: 0x2,
    write: (body) => body.shortLEAdd(4040),
    // Comes after the level and the name, so those of the new type win over both.
    shows: () => npcOfType(4040),
  },
  face: {
    bit: 0x4,
    write: (body) => body.shortLE(6401).shortLE(6403),
    shows: () => ({ faceX: 6401, faceY: 6403 }),
  },
  overheadPrayer: {
    bit: 0x4000,
    write: (body) => body.byte(3),
    // The client keeps one less than was sent, so a 0 means none and becomes -1.
    shows: () => ({ overheadPrayer: 2 }),
  },
  progressBars: {
    bit: 0x8000,
    write: (body) =>
      body.byte(1).int(0xff0000).int(0x00ff00).int(0).short(60).short(8).short(45).byte(1),
    shows: () => ({
      overheadProgressBars: [
        {
          backColour: 0xff0000,
          progressColour: 0x00ff00,
          borderColour: 0,
          width: 60,
          height: 8,
          currentWidth: 45,
          render: true,
        },
      ],
    }),
  },
} satisfies Record<string, Change>;
