/*
 * Checks where a frame is clipped, which cursor positions pick something, and where the sky is
 * sampled. The three helpers are independent of each other.
 */
import { expect, test } from "vitest";
import {
  cursorPickWindow,
  skyboxSamplePoint,
  viewportClip,
} from "../../../src/scene/frame/frameSetup";

const fixedView = { xOffset: 4, yOffset: 4, width: 512, height: 334 };

test("a frame draws and picks inside its view, whose right edge is outside", () => {
  expect(viewportClip(false, fixedView)).toEqual({ left: 4, top: 4, right: 516, bottom: 338 });
  expect(viewportClip(true, fixedView)).toBeNull();
  expect(cursorPickWindow(4, 4, fixedView)).toEqual({ x: 0, y: 0 });
  expect(cursorPickWindow(516, 100, fixedView)).toBeNull();
});

test("the sky is sampled beyond the player, away from the camera", () => {
  // The player is at tile 50, 5 of the scene.
  const [playerX, playerY] = [6400 + 64, 640];
  const camera = { x: playerX - 256, y: playerY };
  // The point is 128 units past the player on the line from the camera: (6464 + 128) / 128 is
  // 51.5, so x is 3251.5.
  expect(skyboxSamplePoint(camera, playerX, playerY, 3200, 3100)).toEqual({
    x: 3200 + (playerX + 128) / 128,
    y: 3105,
    playerTileX: 3250,
    playerTileY: 3105,
  });
});
