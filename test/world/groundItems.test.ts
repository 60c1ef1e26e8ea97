/*
 * Covers the items lying on the ground: the stacks kept for each tile, and the choice of the up to
 * three that are drawn for a pile. The map is addressed by plane, x and y and is moved along when
 * the scene's origin changes. The choice works on a plain list and also reorders it, so the tests
 * look at both the result and the list.
 */
import { expect, it } from "vitest";
import { GroundItemMap } from "../../src/world/GroundItemMap";
import { selectGroundItemPile } from "../../src/world/groundItemPile";

it("changes and takes the first stack that matches", () => {
  const items = new GroundItemMap();
  for (const amount of [5, 7, 7]) items.add(1, 60, 3, { id: 9, amount });
  // Id and old amount must both match. The stacks 5, 7, 7 become 5, 8, 7; no stack of 6 exists,
  // and plane 0 has no pile.
  expect(items.changeAmount(1, 60, 3, 9, 7, 8)).toBe(true);
  expect(items.changeAmount(1, 60, 3, 9, 6, 8)).toBe(false);
  expect(items.changeAmount(0, 60, 3, 9, 7, 8)).toBe(false);
  // Removal goes by id alone, so it takes the 5 at the front, whatever its amount.
  expect(items.remove(1, 60, 3, 9)).toBe(true);
  expect(items.get(1, 60, 3)).toEqual([
    { id: 9, amount: 8 },
    { id: 9, amount: 7 },
  ]);
  expect(items.remove(1, 60, 3, 10)).toBe(false);
  items.remove(1, 60, 3, 9);
  items.remove(1, 60, 3, 9);
  // A tile whose last stack went gives null again, not an empty list.
  expect(items.get(1, 60, 3)).toBeNull();
});

it("follows the scene to another origin", () => {
  const items = new GroundItemMap();
  const places = [
    [0, 60, 3],
    [3, 103, 103],
    [2, 7, 50],
    [2, 8, 98],
  ] as const;
  // The old x serves as the id, so an item can be recognised after the move.
  for (const [plane, x, y] of places) items.add(plane, x, y, { id: x, amount: 1 });
  // The shift is subtracted: 60, 3 goes to 52, 8 and 8, 98 to 0, 103, both still inside. 103 + 5 =
  // 108 and 7 - 8 = -1 fall outside 0 to 103, and those items are dropped.
  items.rebase(8, -5);
  const kept: number[][] = [];
  for (let plane = 0; plane < 4; plane++) {
    items.forEachNonEmpty(plane, (x, y, pile) => kept.push([plane, x, y, pile[0].id]));
  }
  expect(kept).toEqual([
    [0, 52, 8, 60],
    [2, 0, 103, 8],
  ]);
  // Coordinates outside the scene must be accepted without an error.
  items.clearTile(2, 104, -1);
  items.clearTile(2, 0, 103);
  expect(items.get(2, 0, 103)).toBeNull();
});

/** Items by a letter: their value, and whether a stack counts by its size instead. */
const WORTH: Record<number, { value: number; stackable: boolean }> = {
  1: { value: 5, stackable: false },
  2: { value: 9, stackable: false },
  3: { value: 1, stackable: false },
  4: { value: 50, stackable: true },
  5: { value: -99999999, stackable: false },
};

// The most valuable item becomes the top and moves to the front of the list. Bottom is the next
// one with another id, and middle the next that differs from both: of 1, 2, 1, 3 that is 2, then
// 1, then 3. The value of item 5 is too low to be chosen at all, so nothing is drawn.
it.each([
  { pile: [1, 2, 1, 3], top: 2, bottom: 1, middle: 3, order: [2, 1, 1, 3] },
  { pile: [1, 1, 1], top: 1, bottom: null, middle: null, order: [1, 1, 1] },
  { pile: [2, 4], top: 4, bottom: 2, middle: null, order: [4, 2] },
  { pile: [5, 5], top: null, bottom: null, middle: null, order: [5, 5] },
  { pile: [], top: null, bottom: null, middle: null, order: [] },
])("draws $top over $middle and $bottom of pile $pile", ({ pile, order, ...drawn }) => {
  const items = pile.map((id) => ({ id, amount: 100 }));
  const shown = selectGroundItemPile(items, (id) => WORTH[id]);
  const ids = {
    top: shown?.top.id ?? null,
    bottom: shown?.bottom?.id ?? null,
    middle: shown?.middle?.id ?? null,
  };
  expect(ids).toEqual(drawn);
  expect(items.map(({ id }) => id)).toEqual(order);
});

it("takes the first of equal items for the top", () => {
  const first = { id: 2, amount: 1 };
  const pile = [{ id: 1, amount: 1 }, first, { id: 2, amount: 1 }];
  // The list has been reordered by now, so identity is what tells the two equal items apart.
  expect(selectGroundItemPile(pile, (id) => WORTH[id])?.top).toBe(first);
});
