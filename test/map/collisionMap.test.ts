/*
 * Checks the bit words by which a map records what closes each tile. The helper below runs a
 * change on a map cleared to zero and returns the words that are no longer zero, so a test sees
 * stray changes as well as the expected ones. Adding a wall and removing it with the same
 * arguments must leave nothing behind.
 */
import { expect, it } from "vitest";
import { CollisionMap } from "../../src/map/CollisionMap";
import { SCENE_SIZE } from "../../src/map/sceneSize";

/** The words of the tiles that `change` changed on a loaded map, by place. */
function changed(change: (map: CollisionMap) => void): Record<string, number> {
  const map = new CollisionMap();
  map.flags.fill(0);
  change(map);
  const words: Record<string, number> = {};
  map.flags.forEach((word, at) => {
    // Places are stored column by column: the index is x * SCENE_SIZE + y.
    if (word !== 0) words[`${Math.floor(at / SCENE_SIZE)},${at % SCENE_SIZE}`] = word;
  });
  return words;
}

it("starts closed on its border and unloaded inside", () => {
  const map = new CollisionMap();
  expect([map.at(0, 50), map.at(1, 50), map.at(50, 103)]).toEqual([0xffffff, 0x1000000, 0xffffff]);
});

// A solid wall sets each of its bits a second time, nine places higher: 0x80 becomes 0x10080, and
// 0x8 on the neighbour becomes 0x1008. Type 4 and face 4 change nothing.
it.each([
  { type: 0, face: 0, solid: true, words: { "10,10": 0x10080, "9,10": 0x1008 } },
  { type: 0, face: 3, solid: false, words: { "10,10": 0x20, "10,9": 0x2 } },
  { type: 1, face: 2, solid: false, words: { "10,10": 0x10, "11,9": 0x1 } },
  { type: 3, face: 1, solid: false, words: { "10,10": 0x4, "11,11": 0x40 } },
  {
    type: 2,
    face: 1,
    solid: true,
    words: { "10,10": 0x140a, "10,11": 0x4020, "11,10": 0x10080 },
  },
  { type: 4, face: 0, solid: true, words: {} },
  { type: 0, face: 4, solid: true, words: {} },
])("closes both sides of a wall of type $type facing $face", ({ type, face, solid, words }) => {
  expect(changed((map) => map.addWall(10, 10, type, face, solid))).toEqual(words);
  expect(
    changed((map) => {
      map.addWall(10, 10, type, face, solid);
      map.removeWall(10, 10, type, face, solid);
    }),
  ).toEqual({});
});

it("puts objects on their tiles inside the scene", () => {
  // Three tiles from x = 102 would reach 104, but the last column is 103, so that one is dropped.
  const words = changed((map) => map.addObject(102, 50, 3, 2, true));
  expect(words).toEqual({
    "102,50": 0x20100,
    "102,51": 0x20100,
    "103,50": 0x20100,
    "103,51": 0x20100,
  });
});

it("marks a tile as loaded when anything is taken off it", () => {
  const map = new CollisionMap();
  map.block(5, 5);
  expect(map.at(5, 5)).toBe(0x1200000);
  // No object was ever added here. Removing one still clears the unloaded bit 0x1000000, while the
  // 0x200000 set by block stays.
  map.removeObject(5, 5, 1, 1, true);
  expect(map.at(5, 5)).toBe(0x200000);
  map.markLoaded(6, 6);
  expect(map.at(6, 6)).toBe(0);
});
