/*
 * These tests cover what a `World` does when its scene moves or is replaced. `rebase` takes the
 * new origin, not a distance, and shifts entities, ground items, the destination and loc requests
 * by the difference to the old one. Requests that fall outside the scene are dropped, while
 * entities may stand outside it.
 */
import { expect, it } from "vitest";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { Scene } from "../../src/map/Scene";
import { createLocSpawnRequest } from "../../src/world/locSpawnRequests";
import { World } from "../../src/world/World";

function stand<T extends Npc | Player>(entity: T, x: number, y: number): T {
  entity.pathX.fill(x);
  entity.pathY.fill(y);
  entity.x = x * 128;
  entity.y = y * 128;
  return entity;
}

/**
 * The sets fold a path of equal steps into one number, so a step that wasn't moved along would
 * show up as an extra entry.
 */
const place = ({ pathX, pathY, x, y }: Npc | Player) => [
  ...new Set(pathX),
  ...new Set(pathY),
  x / 128,
  y / 128,
];

const requestAt = (world: World, x: number, y: number) => {
  const loc = { id: 1, type: 0, face: 0, dataType: 0, spawnTime: 0, removeTime: -1 };
  createLocSpawnRequest(world, { plane: 0, layer: 0, x, y, ...loc });
};

it("moves everything with the scene's origin", () => {
  const world = new World();
  const npc = stand(new Npc(), 60, 20);
  const player = stand(new Player(), 3, 20);
  world.npcs[16383] = npc;
  world.players[1] = player;
  world.groundItems.add(2, 60, 20, { id: 5, amount: 1 });
  world.destination = { x: 2, y: 2 };
  // The origin moves by (8, -4): x 7 becomes -1 and is dropped, while 8 and 103 become 0 and 95.
  // The request at y 100 lands on 104, just outside.
  for (const x of [7, 8, 103]) requestAt(world, x, 20);
  requestAt(world, 20, 100);
  world.rebase(8, -4);

  expect(place(npc)).toEqual([52, 24, 52, 24]);
  expect(place(player)).toEqual([-5, 24, -5, 24]);
  expect(world.groundItems.get(2, 52, 24)).toEqual([{ id: 5, amount: 1 }]);
  expect(world.destination).toEqual({ x: -6, y: 6 });
  expect(world.requests.map(({ x, y }) => [x, y])).toEqual([
    [0, 24],
    [95, 24],
  ]);
});

it("moves the local player once, with an index and without", () => {
  const world = new World();
  stand(world.localPlayer, 50, 50);
  world.rebase(8, 0);
  expect(place(world.localPlayer)).toEqual([42, 50, 42, 50]);
  world.localPlayerIndex = 3;
  // The local player is now in the list as well, and under another index than its own. It must
  // still move by 8 once, from 42 to 34.
  world.players[2047] = world.localPlayer;
  world.rebase(16, 0);
  expect(place(world.localPlayer)).toEqual([34, 50, 34, 50]);
});

it("keeps even what is outside the scene when its origin stays", () => {
  const world = new World();
  world.rebase(8, 8);
  // Column 104 is outside the scene, so a move would drop this request; the same origin again
  // leaves it alone.
  requestAt(world, 104, 0);
  world.rebase(8, 8);
  expect(world.requests).toHaveLength(1);
});

it("begins a new scene without the locs and blocks of the old one", () => {
  const world = new World();
  world.locs.set(0, 0, 5, 5, { id: 1, type: 0, rotation: 0, dataType: 0 });
  world.collision[3].markLoaded(5, 5);
  const scene = new Scene(8, 8);
  world.resetScene(scene);
  expect(world.scene).toBe(scene);
  expect(world.locs.get(0, 0, 5, 5)).toBeNull();
  expect(world.collision[3].at(5, 5)).toBe(0x1000000);
});
