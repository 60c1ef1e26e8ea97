/*
 * Follows locs from their placements to the tiles they close. The type picks a layer of the grid,
 * the walk turns square coordinates into scene tiles and planes, and the collision step writes the
 * footprint into a map. The tests take each stage by itself, with small maps of expected results.
 */
import { expect, it } from "vitest";
import { CollisionMap } from "../../src/map/CollisionMap";
import { LocGrid, layerForLocType } from "../../src/map/LocGrid";
import { applyLocCollision, forEachPlacedLoc } from "../../src/map/placedLocs";
import { RenderFlag } from "../../src/map/renderFlag";
import { Scene } from "../../src/map/Scene";
import { sceneIndex } from "../../src/map/sceneSize";

it("tells the layer of each loc type", () => {
  // The values stand at both sides of each change of layer: 0 to 3, 4 to 8, 9 to 21, and 22 alone.
  // Types outside 0 to 22 give -1.
  const types = [-1, 0, 3, 4, 8, 9, 21, 22, 23];
  expect(types.map(layerForLocType)).toEqual([-1, 0, 0, 1, 1, 2, 2, 3, -1]);
});

it("keeps the layers, planes and tiles of the grid apart", () => {
  const grid = new LocGrid();
  // The id needs more than 16 bits, so a grid that packed it into a short would lose part of it.
  const slot = { id: 70000, type: 22, rotation: 3, dataType: 2 };
  grid.set(3, 3, 103, 103, slot);
  // Id 0 is a real loc and must not be taken for an empty slot.
  grid.set(0, 0, 0, 0, { ...slot, id: 0 });
  // A 7 in second place reaches the slot that was stored under 3.
  expect(grid.get(3, 7, 103, 103)).toEqual(slot);
  expect([grid.get(0, 0, 0, 0)?.id, grid.get(0, 0, 0, 1), grid.get(1, 0, 0, 0)]).toEqual([
    ...[0, null, null],
  ]);
  grid.remove(3, 3, 103, 103);
  expect(grid.get(3, 3, 103, 103)).toBeNull();
});

it("finds each loc's tile and planes, but for the scene's border", () => {
  const scene = new Scene(0, 0);
  // The flag is on plane 1 but lowers the whole column by one for collision: plane 1 closes tiles
  // on plane 0, and plane 0 gets -1, which is no plane.
  scene.renderFlags[sceneIndex(1, 102, 1)] = RenderFlag.BRIDGE;
  const placements = [
    { x: 0, y: 1, plane: 0 },
    { x: 1, y: 1, plane: 2 },
    { x: 62, y: 1, plane: 1 },
    { x: 62, y: 1, plane: 0 },
    { x: 63, y: 1, plane: 0 },
  ];
  const visited: number[][] = [];
  // With offset 40, the last placement lands on x = 103 and is passed over. In the second walk x =
  // 0 is passed over in the same way.
  forEachPlacedLoc(placements, scene, { offsetX: 40, offsetY: 0 }, (_, ...place) => {
    visited.push(place);
  });
  forEachPlacedLoc(placements.slice(0, 2), scene, { offsetX: 0, offsetY: 0 }, (_, ...place) => {
    visited.push(place);
  });
  expect(visited).toEqual([
    [40, 1, 0, 0],
    [41, 1, 2, 2],
    [102, 1, 1, 0],
    [102, 1, 0, -1],
    [1, 1, 2, 2],
  ]);
});

const PLAIN = { sizeX: 2, sizeY: 3, clipType: 2, solid: false, disable: false };

it.each([
  { name: "scenery as it lies", type: 10, changes: {}, words: { 256: 6 } },
  { name: "solid scenery", type: 10, changes: { solid: true }, words: { 131328: 6 } },
  { name: "walls", type: 0, changes: {}, words: { 8: 1, 128: 1 } },
  { name: "no wall decoration", type: 5, changes: {}, words: {} },
  { name: "no ordinary ground decoration", type: 22, changes: {}, words: {} },
  { name: "a closed ground decoration", type: 22, changes: { clipType: 1 }, words: { 2097152: 1 } },
  { name: "nothing open", type: 10, changes: { clipType: 0 }, words: {} },
  { name: "nothing disabled", type: 10, changes: { disable: true }, words: {} },
])("blocks $name", ({ type, changes, words }) => {
  const map = new CollisionMap();
  map.flags.fill(0);
  applyLocCollision(map, { ...PLAIN, ...changes }, { type, rotation: 0 }, 50, 50);
  const found: Record<number, number> = {};
  // Counts the tiles that hold each word, so the 2 by 3 footprint shows as six tiles of 256. The
  // solid form is 131328, or 0x20100.
  for (const word of map.flags) if (word !== 0) found[word] = (found[word] ?? 0) + 1;
  expect(found).toEqual(words);
});

it("turns a footprint with its loc", () => {
  const map = new CollisionMap();
  map.flags.fill(0);
  applyLocCollision(map, PLAIN, { type: 10, rotation: 1 }, 50, 50);
  // A quarter turn makes the 2 by 3 footprint 3 by 2, so (52, 51) is covered and (51, 52) is free.
  // Unturned, it would be the other way round.
  expect([map.at(52, 51), map.at(51, 52)]).toEqual([0x100, 0]);
});
