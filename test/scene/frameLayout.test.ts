/*
 * Checks the canvas and viewport sizes worked out from the page's bounds, and the number chosen
 * for a given view size.
 */
import { expect, test } from "vitest";
import { frameLayout, frameLayoutForMode, viewportFieldOfView } from "../../src/scene/frameLayout";

const bounds = { width: 1024, height: 768 };

test("the fixed layout ignores the page's size, the others fill it", () => {
  expect(frameLayoutForMode("fixed", bounds)).toMatchObject({
    canvasWidth: 765,
    canvasHeight: 503,
    viewport: { x: 4, y: 4, width: 512, height: 334 },
  });
  const resized = frameLayout(true, bounds);
  expect(resized.viewport).toEqual({ x: 0, y: 0, ...bounds });
  // The mobile layout must differ from the resized one in its flag alone.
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
