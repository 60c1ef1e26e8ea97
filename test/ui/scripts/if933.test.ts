/*
 * Checks that the 332 ids are 76001 to 76332 without gap or double, and that five numbers lead to
 * theirs.
 */
import { expect, test } from "vitest";
import { IF_933 } from "../../../src/ui/scripts/floorEnd/generated/if933";

test("every component of the floor's end has one number", () => {
  const ids = IF_933.toSorted((a, b) => a - b);
  expect(ids).toEqual(Array.from({ length: 332 }, (_, i) => 76001 + i));
  expect([2, 13, 240, 251, 331].map((number) => IF_933[number])).toEqual([
    76004, 76024, 76053, 76002, 76332,
  ]);
});
