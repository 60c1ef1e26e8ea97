/*
 * Checks the height of the ground at a point given in 128ths of a tile. Heights grow more negative
 * as the land rises, and the sloped scene gives each corner a value that can be worked out by
 * hand.
 */
import { expect, test } from "vitest";
import { heightMapFor, tileFlagsFor, tileHeightAt } from "../../src/map/groundHeight";
import { RenderFlag } from "../../src/map/renderFlag";
import { Scene } from "../../src/map/Scene";
import { sceneIndex } from "../../src/map/sceneSize";

/** Rises by 8 to the east and by 16 to the north; plane 1 lies 240 above. */
function slope(): Scene {
  const scene = new Scene(3200, 3200);
  for (let plane = 0; plane < 4; plane++) {
    for (let x = 0; x < 104; x++) {
      for (let y = 0; y < 104; y++) {
        scene.heights[sceneIndex(plane, x, y)] = -240 * plane - 8 * x - 16 * y;
      }
    }
  }
  return scene;
}

/**
 * The function under test takes y before x; this helper swaps them so that the tests can say x
 * first.
 */
const heightOf = (scene: Scene, plane: number, x: number, y: number) =>
  tileHeightAt(plane, y, x, heightMapFor(scene), tileFlagsFor(scene));

test("the ground between corners is level with them, up to the scene's last tile", () => {
  const scene = slope();
  expect(heightOf(scene, 0, 10 * 128, 20 * 128)).toBe(-400);
  // Half a tile east adds -4 and a quarter of a tile north another -4, to the -400 of the corner.
  expect(heightOf(scene, 0, 10 * 128 + 64, 20 * 128 + 32)).toBe(-408);
  // The corners beyond the far edges have no height; the ground must not fall towards them.
  expect(heightOf(scene, 0, 13311, 13311)).toBe(-8 * 103 - 16 * 103);
  // Points outside the scene are pulled to its nearest edge: x to 0 and y to tile 103.
  expect(heightOf(scene, 0, -500, 99999)).toBe(-16 * 103);
});

test("on a bridge the ground is its deck", () => {
  const scene = slope();
  // The flag sits on plane 1, yet it is a query for plane 0 that then reads plane 1: -400 - 240 =
  // -640.
  scene.renderFlags[sceneIndex(1, 10, 20)] = RenderFlag.BRIDGE;
  expect(heightOf(scene, 0, 10 * 128, 20 * 128)).toBe(-640);
  expect(heightOf(scene, 0, 11 * 128, 20 * 128)).toBe(-408);
  expect(heightOf(scene, 3, 10 * 128, 20 * 128)).toBe(-400 - 3 * 240);
});
