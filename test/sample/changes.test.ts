/*
 * Checks how changed things in the world are altered, restored and forgotten. Changes decides
 * whether a click has an effect, and Whereabouts uses the same instance when the player moves to
 * another scene, which is why the second test hands it over.
 */
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { world } from "../../sample/content/world";
import type { GamePacket } from "../../sample/server/packets/packet";
import { changePlane } from "../../sample/server/packets/region";
import { forgetLocs } from "../../sample/server/packets/zone";
import { Changes } from "../../sample/server/world/Changes";
import { Whereabouts } from "../../sample/server/world/Whereabouts";

test("a tree is picked once, however often it is clicked, and doors open and close", () => {
  const changes = new Changes(world.changes);
  const [tree, door] = [inWorld({ x: 104, y: 92 }), inWorld({ x: 87, y: 101 })];
  expect([changes.alter(tree), changes.alter(tree)]).toEqual([true, false]);
  // The second restore finds the door already back in place and returns false; after that it can
  // be altered again.
  const moves = [changes.alter(door), changes.restore(door), changes.restore(door)];
  expect([...moves, changes.alter(door)]).toEqual([true, true, false, true]);
});

test("who goes on a journey forgets the picked tree before the next land is built", () => {
  const tree = inWorld({ x: 104, y: 92 });
  const changes = new Changes(world.changes);
  const sent: GamePacket[] = [];
  const whereabouts = new Whereabouts(world, changes, (packet) => sent.push(packet));
  const { scene } = whereabouts;
  changes.alter(tree);
  changes.tick(scene, 0);
  whereabouts.teleport(inWorld({ x: 140, y: 140 }));
  whereabouts.tick();

  // This is the scene from before the journey, since the tree's zone must be given in the land the
  // client still shows. Zones are 8 tiles wide.
  const { x, y } = scene.tile(tree);
  const forgets = forgetLocs({ x: Math.floor(x / 8), y: Math.floor(y / 8) }, 0);
  expect(sent).toEqual([forgets, changePlane(0), whereabouts.scene.load()]);
});
