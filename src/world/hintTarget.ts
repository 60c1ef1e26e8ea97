// The arrow with which the server points at an NPC, a player or a tile, in the world and on the minimap.
import type { ByteBuf } from "../io/ByteBuf";

export const HINT_NONE = 0;
export const HINT_NPC = 1;
export const HINT_TILE = 2;
export const HINT_PLAYER = 10;

export interface HintTarget {
  /** Any other value than the four above points at nothing. */
  type: number;
  /** Indices into the world's tables. */
  npc: number;
  player: number;
  /** A tile of the world. */
  x: number;
  y: number;
  /** Half of the arrow's height above the ground. */
  height: number;
  /** The place inside the tile, in 128ths. */
  offsetX: number;
  offsetY: number;
}

/** The centre and the four edges of a tile, by the kind that the packet names. */
const TILE_OFFSETS: Readonly<Record<number, { readonly x: number; readonly y: number }>> = {
  2: { x: 64, y: 64 },
  3: { x: 0, y: 64 },
  4: { x: 128, y: 64 },
  5: { x: 64, y: 0 },
  6: { x: 64, y: 128 },
};

export const newHintTarget = (): HintTarget => ({
  type: HINT_NONE,
  npc: 0,
  player: 0,
  x: 0,
  y: 0,
  height: 0,
  offsetX: 0,
  offsetY: 0,
});

/** Reads another target; fields that its kind doesn't use stay. Answers the number of bytes read. */
export function decodeHintArrow(buf: ByteBuf, hint: HintTarget): number {
  const start = buf.pos;
  const kind = buf.readUByte();
  const offset = TILE_OFFSETS[kind];
  if (offset !== undefined) {
    hint.type = HINT_TILE;
    hint.offsetX = offset.x;
    hint.offsetY = offset.y;
    hint.x = buf.readUShort();
    hint.y = buf.readUShort();
    hint.height = buf.readUByte();
    return buf.pos - start;
  }
  hint.type = kind;
  if (kind === HINT_NPC) hint.npc = readIndex(buf);
  else if (kind === HINT_PLAYER) hint.player = readIndex(buf);
  return buf.pos - start;
}

/** An index in the place of a tile, which leaves three bytes unused. */
function readIndex(buf: ByteBuf): number {
  const index = buf.readUShort();
  buf.readUMedium();
  return index;
}
