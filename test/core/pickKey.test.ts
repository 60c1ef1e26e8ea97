/*
 * Checks the two 32-bit words of a pick key by packing values and reading them back. The low word
 * holds position, type, orientation, kind and item support; the high word holds the id, a data
 * type and whether the thing can be picked.
 */
import { expect, test } from "vitest";
import {
  groundItemPickKeyLow,
  locPickKeyHigh,
  locPickKeyLow,
  NPC_KIND_LOW,
  PickKind,
  pickable,
  pickDataType,
  pickKind,
  pickOrientation,
  pickSupportsItems,
  pickType,
  pickUid,
  pickX,
  pickY,
} from "../../src/core/pickKey";

/**
 * Each low word is read by all six, so a field that spills into its neighbour shows up.
 */
const fields = [pickX, pickY, pickType, pickOrientation, pickKind, pickSupportsItems];

test.each([
  [locPickKeyLow(5, 9, 10, 3, true), [5, 9, 10, 3, PickKind.LOC, true]],
  [locPickKeyLow(127, 0, 22, 0, false), [127, 0, 22, 0, PickKind.LOC, false]],
  [groundItemPickKeyLow(127, 127), [127, 127, 0, 0, PickKind.GROUND_ITEM, false]],
  [NPC_KIND_LOW, [0, 0, 0, 0, PickKind.NPC, false]],
])("the low word %i", (low, expected) => {
  expect(fields.map((field) => field(low))).toEqual(expected);
});

test("the high word of a loc keeps 29 bits of its id", () => {
  const high = locPickKeyHigh(0x1fffffff, 3, false);
  expect([pickUid(high), pickDataType(high), pickable(1, high)]).toEqual([0x1fffffff, 3, false]);
  // 0x20000007 has bit 29 set, one above the 29 that are kept, so only 7 remains.
  expect(pickUid(locPickKeyHigh(0x20000007, 0, true))).toBe(7);
});

test("only a key of two zeros is unpickable among the interactive ones", () => {
  expect([pickable(0, 0), pickable(1, 0), pickable(0, 1)]).toEqual([false, true, true]);
  expect(pickable(groundItemPickKeyLow(127, 127), 0)).toBe(true);
});
