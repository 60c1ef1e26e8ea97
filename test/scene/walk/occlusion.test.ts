/*
 * Feeds walls and floors to an Occluder and checks which tiles and things it then counts as
 * hidden. A cluster has an effect only after processCulling has picked it for the frame, so the
 * tests add, process and then ask. Answers for tiles are kept for each cycle.
 */
import { expect, test } from "vitest";
import { Occluder } from "../../../src/scene/walk/occlusion";
import type { ResolvedSceneFrame } from "../../../src/scene/walk/sceneFrame";

/**
 * The ground is flat at 0, so just the height of the face and that of the camera matter. Heights
 * above the ground are negative.
 */
const heights = Array.from({ length: 4 }, () =>
  Array.from({ length: 105 }, () => new Int32Array(105)),
);
/** Stands on tile (50, 50), at eye level. */
const frame: ResolvedSceneFrame = {
  cameraX: 50 * 128,
  cameraY: 50 * 128 + 64,
  cameraZ: -200,
  screenCenterX: 50,
  screenCenterZ: 50,
  tileDrawDistance: 30,
  cycle: 1,
  plane: 0,
  renderArea: new Uint8Array(61 * 61).fill(1),
  pitchSin: 0,
  pitchCos: 65536,
  yawSin: 0,
  yawCos: 65536,
};

/** A wall along the western side of the tiles (x, 45) to (x, 55), or a floor over them. */
const face = (searchMask: number, worldStartX: number, height: number) => ({
  searchMask,
  tileStartX: worldStartX >> 7,
  tileEndX: (worldStartX >> 7) + 5,
  tileStartY: 45,
  tileEndY: 55,
  worldStartX,
  worldEndX: searchMask === 4 ? worldStartX + 6 * 128 : worldStartX,
  worldStartY: 45 * 128,
  worldEndY: 56 * 128,
  worldStartZ: height,
  worldEndZ: 0,
});

test("a wall hides the tiles behind it, with the walls and things there that are lower", () => {
  const occluder = new Occluder(heights);
  occluder.addCluster(0, face(1, 53 * 128, -1000));
  occluder.processCulling(0, frame);
  // The wall stands on the western edge of tile 53 and the camera on tile 50, so 52 is in front of
  // it and 53 already behind.
  const hidden = [52, 53, 60].map((x) => occluder.tileOccluded(0, x, 50, 1));
  expect(hidden).toEqual([false, true, true]);
  // The line of sight to row 20 passes x 53 near row 41, beyond the end of the wall at row 45.
  expect(occluder.tileOccluded(0, 60, 20, 1)).toBe(false);
  expect(occluder.wallOccluded(0, 60, 50, 1, frame)).toBe(true);
  expect(occluder.decorationOccluded(0, 60, 50, 240, frame)).toBe(true);
  // The wall top is 800 above the eye at 3 tiles, so at 10 tiles it covers heights up to about
  // 2,870. A thing of 5000 shows over it.
  expect(occluder.footprintOccluded(0, 60, 61, 50, 51, 5000, frame)).toBe(false);
});

// The limits are exclusive: 32 units for a wall and 128 for a floor, where -72 is 128 below the
// eye at -200. The last wall is 40 tiles away, past the draw distance of 30.
test.each([
  { name: "a wall 32 units away", searchMask: 1, x: frame.cameraX + 32, height: -1000, hides: 0 },
  { name: "a wall 33 units away", searchMask: 1, x: frame.cameraX + 33, height: -1000, hides: 1 },
  { name: "a floor 128 units below", searchMask: 4, x: 6400, height: -72, hides: 0 },
  { name: "a floor 129 units below", searchMask: 4, x: 6400, height: -71, hides: 1 },
  { name: "a wall out of sight", searchMask: 1, x: 90 * 128, height: -1000, hides: 0 },
])("$name hides $hides", ({ searchMask, x, height, hides }) => {
  const occluder = new Occluder(heights);
  occluder.addCluster(0, face(searchMask, x, height));
  occluder.processCulling(0, frame);
  expect(occluder.processed).toHaveLength(hides);
});

test("a tile is tested once in a frame, and again in the next", () => {
  const occluder = new Occluder(heights);
  expect(occluder.tileOccluded(0, 60, 50, 1)).toBe(false);
  // The cache is indexed by x * 105 + y, and a visible tile is stored as the negated cycle.
  expect(occluder.cacheFor(0)[60 * 105 + 50]).toBe(-1);
  occluder.addCluster(0, face(1, 53 * 128, -1000));
  occluder.processCulling(0, frame);
  // Cycle 1 still gives the stored answer although a wall was added since; cycle 2 tests again and
  // finds it.
  expect([1, 2].map((cycle) => occluder.tileOccluded(0, 60, 50, cycle))).toEqual([false, true]);
});
