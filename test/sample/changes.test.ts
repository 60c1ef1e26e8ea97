import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { world } from "../../sample/content/world";
import { Changes } from "../../sample/server/world/Changes";

test("a tree is picked once, however often it is clicked, and doors open and close", () => {
  const changes = new Changes(world.changes);
  const [tree, door] = [inWorld({ x: 104, y: 92 }), inWorld({ x: 87, y: 101 })];
  expect([changes.alter(tree), changes.alter(tree)]).toEqual([true, false]);
  const moves = [changes.alter(door), changes.restore(door), changes.restore(door)];
  expect([...moves, changes.alter(door)]).toEqual([true, true, false, true]);
});
