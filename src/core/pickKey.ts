// Pick keys: two 32-bit words that say what a thing in the scene is and where. The low word holds the
// kind and, for locs and ground items, the tile; the high word holds the id or the table index.
//
//   low, loc      bits 0-6 x, 7-13 y, 14-18 type, 20-21 rotation, 22 supports items, 29-30 kind
//   high, loc     bits 0-28 id, 29-30 data type, 31 not interactive
//   high, others  the index of the player or NPC; 0 for a pile of items

/** The two words of the key under which a placed thing is picked. */
export interface PickKeyPair {
  readonly keyLow: number;
  readonly keyHigh: number;
}

export const PickKind = { PLAYER: 0, NPC: 1, LOC: 2, GROUND_ITEM: 3 } as const;
export type PickKind = (typeof PickKind)[keyof typeof PickKind];

const KIND_BITS = 29;
export const NPC_KIND_LOW = PickKind.NPC << KIND_BITS;
const LOC_KIND_LOW = PickKind.LOC << KIND_BITS;
const GROUND_ITEM_KIND_LOW = PickKind.GROUND_ITEM << KIND_BITS;
const SUPPORTS_ITEMS = 1 << 22;

const UID_MASK = (1 << 29) - 1;
const NOT_INTERACTIVE = 1 << 31;

export const playerPickKeyHigh = (index: number): number => index;

export const npcPickKeyHigh = (index: number, interactive = true): number =>
  interactive ? index : index | NOT_INTERACTIVE;

export function locPickKeyLow(
  x: number,
  y: number,
  type: number,
  rotation: number,
  supportsItems: boolean,
): number {
  const place = (rotation << 20) | (type << 14) | (y << 7) | x;
  return place | LOC_KIND_LOW | (supportsItems ? SUPPORTS_ITEMS : 0);
}

export function locPickKeyHigh(id: number, dataType: number, interactive: boolean): number {
  return (id & UID_MASK) | (dataType << 29) | (interactive ? 0 : NOT_INTERACTIVE);
}

export function groundItemPickKeyLow(x: number, y: number): number {
  return (x + (y << 7) + GROUND_ITEM_KIND_LOW) | 0;
}

export function pickX(low: number): number {
  return low & 0x7f;
}

export function pickY(low: number): number {
  return (low >> 7) & 0x7f;
}

export function pickType(low: number): number {
  return (low >> 14) & 0x1f;
}

export function pickOrientation(low: number): number {
  return (low >> 20) & 3;
}

export function pickKind(low: number): PickKind {
  return ((low >>> KIND_BITS) & 3) as PickKind;
}

export const isLocKey = (low: number): boolean => pickKind(low) === PickKind.LOC;

export function pickSupportsItems(low: number): boolean {
  return (low & SUPPORTS_ITEMS) !== 0;
}

export function pickUid(high: number): number {
  return high & UID_MASK;
}

export function pickDataType(high: number): number {
  return (high >>> 29) & 3;
}

/** Whether the pointer may pick the thing; a key of two zeros stands for nothing. */
export function pickable(low: number, high: number): boolean {
  return high === 0 ? low !== 0 : high > 0;
}
