import { expect, test } from "vitest";
import {
  cursorPickWindow,
  FIXED_VIEWPORT,
  frameLayout,
  frameLayoutForMode,
  skyboxSamplePoint,
  viewportClip,
  viewportFieldOfView,
} from "../../src/scene/frameLayout";

const bounds = { width: 1024, height: 768 };
const { x: xOffset, y: yOffset, width, height } = FIXED_VIEWPORT;
const fixedView = { xOffset, yOffset, width, height };

test("the fixed layout ignores the page's size, the others fill it", () => {
  expect(frameLayoutForMode("fixed", bounds)).toMatchObject({
    canvasWidth: 765,
    canvasHeight: 503,
    viewport: { x: 4, y: 4, width: 512, height: 334 },
  });
  const resized = frameLayout(true, bounds);
  expect(resized.viewport).toEqual({ x: 0, y: 0, ...bounds });
  expect(frameLayoutForMode("mobile", bounds)).toEqual({ ...resized, mobile: true });
});

test.each([
  [512, 334, 4],
  [765, 503, 8],
  [800, 600, 10],
  [1024, 768, 18],
])("a view of %i x %i has the game area %i", (width, height, area) => {
  expect(viewportFieldOfView(width, height)).toBe(area);
});

test("a frame draws and picks inside its view, whose right edge is outside", () => {
  expect(viewportClip(false, fixedView)).toEqual({ left: 4, top: 4, right: 516, bottom: 338 });
  expect(viewportClip(true, fixedView)).toBeNull();
  expect(cursorPickWindow(4, 4, fixedView)).toEqual({ x: 0, y: 0 });
  expect(cursorPickWindow(516, 100, fixedView)).toBeNull();
});

test("the sky is sampled beyond the player, away from the camera", () => {
  const [playerX, playerY] = [6400 + 64, 640];
  const camera = { x: playerX - 256, y: playerY };
  expect(skyboxSamplePoint(camera, playerX, playerY, 3200, 3100)).toEqual({
    x: 3200 + (playerX + 128) / 128,
    y: 3105,
    playerTileX: 3250,
    playerTileY: 3105,
  });
});
