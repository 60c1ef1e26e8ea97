// Vintage items were made for another body, so on this one they are worn a little aside.
import type { ItemDefinition } from "../definitions/item";

/** Null keeps the item's own offset. */
type Offsets = readonly [x: number | null, y: number | null, z: number | null];

const OWN: Offsets = [null, null, null];

/** Slot, items (null for all others), and the offsets for men and women. The first row that fits counts. */
const ROWS: readonly (readonly [number, readonly number[] | null, Offsets, Offsets])[] = [
  [0, [51_214], [0, -8, 4], [0, -9, 4]],
  [0, [52_326], [0, 0, 0], [0, 0, 0]],
  [0, null, [0, -5, 4], [0, -9, 4]],
  [1, null, [0, -3, 4], [0, -10, 6]],
  [2, null, [0, -5, -3], [0, -10, 6]],
  [3, [51_006, 51_009, 51_028], [-3, 7, null], [3, -5, 2]],
  [3, [50_997], OWN, OWN],
  [3, null, [-6, 7, null], [2, -5, 2]],
  [4, [50_517, 50_520], [0, -3, 0], [0, -10, 0]],
  [5, null, [2, 7, 0], [2, -10, 0]],
  [7, [50_517, 50_520], OWN, [null, -5, null]],
  [10, null, [0, -3, 0], [0, -3, 0]],
];

/** Where to put the worn item in place of where its definition says; null leaves it there. */
export function wornOffsets(item: ItemDefinition, slot: number) {
  const row = item.varn && ROWS.find(([of, ids]) => of === slot && (!ids || ids.includes(item.id)));
  if (!row) return null;
  const [, , male, female] = row;
  return {
    maleX: male[0] ?? item.maleOffsetX,
    maleY: male[1] ?? item.maleOffsetY,
    maleZ: male[2] ?? item.maleOffsetZ,
    femaleX: female[0] ?? item.femaleOffsetX,
    femaleY: female[1] ?? item.femaleOffsetY,
    femaleZ: female[2] ?? item.femaleOffsetZ,
  };
}
