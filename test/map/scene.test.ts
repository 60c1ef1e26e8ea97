/*
 * Checks how a scene is filled from map squares and then turned into collision words. Placing a
 * square copies the part that overlaps the scene, areas without terrain take their edge heights
 * from the neighbours, and the collision step reads the flags left by both terrain and sea. That
 * step has to come after the squares are placed, since tiles that no square covered stay marked as
 * unloaded.
 */
import { expect, it } from "vitest";
import { CollisionFlag } from "../../src/map/CollisionMap";
import { MapDataType } from "../../src/map/mapIndex";
import { RenderFlag } from "../../src/map/renderFlag";
import { buildCollisionFlags, placeSquare, Scene, setupMissingHeights } from "../../src/map/Scene";
import { SCENE_SIZE, sceneIndex } from "../../src/map/sceneSize";
import { TerrainSquare } from "../../src/map/terrain";

/** Its ground tells of each tile where it came from. */
function numberedSquare(): TerrainSquare {
  const square = new TerrainSquare(0, MapDataType.HM667);
  square.heights.forEach((_, tile) => {
    // Counting from 1 keeps the square's first tile apart from the zeros of tiles that were never
    // written.
    square.heights[tile] = tile + 1;
  });
  return square;
}

it.each([
  { offset: [-64, 0], filled: null, loaded: 0 },
  { offset: [-32, 0], filled: [0, 31, 0, 63], loaded: 31 * 63 },
  { offset: [96, 96], filled: [96, 103, 96, 103], loaded: 7 * 7 },
])("copies what the scene covers of a square at $offset", ({ offset, filled, loaded }) => {
  const scene = new Scene(0, 0);
  const square = numberedSquare();
  const [offsetX, offsetY] = offset;
  placeSquare(scene, square, offsetX, offsetY);
  // With nothing filled, the range from 1 to 0 is empty, so the loops below expect no heights at
  // all.
  const [west, east, south, north] = filled ?? [1, 0, 1, 0];
  const expected = new Int32Array(scene.heights.length);
  for (let plane = 0; plane < 4; plane++) {
    for (let x = west; x <= east; x++) {
      for (let y = south; y <= north; y++) {
        expected[sceneIndex(plane, x, y)] =
          square.heights[TerrainSquare.at(plane, x - offsetX, y - offsetY)];
      }
    }
  }
  expect(scene.heights).toEqual(expected);
  expect(scene.loaded.reduce((sum, is) => sum + is, 0)).toBe(loaded);
  expect(scene.isHm2(3, 103, 103)).toBe(filled?.[1] === 103);
});

it("joins an area without terrain to the ground around it", () => {
  const scene = new Scene(0, 0);
  // A height of -1 marks tiles that nobody set, so the middle tile (44, 44) can be seen to stay as
  // it was.
  scene.heights.fill(-1);
  const set = (x: number, y: number, height: number) => {
    scene.heights[sceneIndex(0, x, y)] = height;
  };
  // Each height lies one tile outside the area. The area's edges run from 40 to 48 inclusive, so
  // (49, 45) is copied to (48, 45). At the corner (40, 40), the -50 to the south is taken rather
  // than the -1 to the west.
  for (const [x, y, height] of [
    [39, 44, -10],
    [49, 45, -20],
    [44, 39, -30],
    [45, 49, -40],
    [40, 39, -50],
  ]) {
    set(x, y, height);
  }
  setupMissingHeights(scene, 40, 40, 8, 8);
  const heights = [
    scene.height(0, 40, 44),
    scene.height(0, 48, 45),
    scene.height(0, 44, 40),
    scene.height(0, 45, 48),
    scene.height(0, 40, 40),
    scene.height(0, 44, 44),
  ];
  expect(heights).toEqual([-10, -20, -30, -40, -50, -1]);
});

it("leaves heights at the scene's edge, which have no neighbour", () => {
  const scene = new Scene(0, 0);
  scene.heights.fill(-1);
  // At x = 0 there is no tile further west to copy from, so the height must survive.
  scene.heights[sceneIndex(0, 0, 50)] = -7;
  setupMissingHeights(scene, 0, 40);
  setupMissingHeights(scene, 40, 40);
  expect(scene.height(0, 0, 50)).toBe(-7);
});

it("blocks terrain one plane lower under a bridge", () => {
  const scene = new Scene(0, 0);
  placeSquare(scene, new TerrainSquare(0, MapDataType.VARN), 0, 0);
  const flag = (plane: number, x: number, flags: number) => {
    scene.renderFlags[sceneIndex(plane, x, 5)] = flags;
  };
  flag(0, 4, RenderFlag.BLOCKED);
  flag(0, 5, RenderFlag.BLOCKED);
  // The bridge at x = 5 moves its column down: the block on plane 2 closes plane 1, and the one on
  // plane 0 drops out altogether. At x = 4, without a bridge, the block stays on plane 0.
  flag(1, 5, RenderFlag.BRIDGE);
  flag(2, 5, RenderFlag.BLOCKED);
  scene.seaBlocked[sceneIndex(0, 6, 5)] = 1;
  const words = buildCollisionFlags(scene).map((plane) =>
    [0, 4, 5, 6, 7, 80].map((x) => plane[x * SCENE_SIZE + 5]),
  );
  const { BLOCKED, OUTSIDE, UNLOADED } = CollisionFlag;
  expect(words).toEqual([
    [OUTSIDE, BLOCKED, 0, BLOCKED, 0, UNLOADED],
    [OUTSIDE, 0, BLOCKED, 0, 0, UNLOADED],
    [OUTSIDE, 0, 0, 0, 0, UNLOADED],
    [OUTSIDE, 0, 0, 0, 0, UNLOADED],
  ]);
});
