/*
 * Checks the frame layout for each mode, which panels may be hidden, and the measure that follows
 * from a view's size.
 */
import { expect, test } from "vitest";
import { frameLayout, frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { panelVisibility, viewportFieldOfView } from "../../../src/ui/state/layoutChoices";

const bounds = { width: 1024, height: 768 };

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

test("only a resized layout hides what the player has closed", () => {
  const closed = { showChat: false, showTab: false };
  expect(panelVisibility(true, closed)).toEqual(closed);
  // The fixed layout shows both panels even when both flags are off.
  expect(panelVisibility(false, closed)).toEqual({ showChat: true, showTab: true });
});

// The first two rows are the sizes of the fixed layout's viewport and of its whole canvas.
test.each([
  [512, 334, 4],
  [765, 503, 8],
  [800, 600, 10],
  [1024, 768, 18],
])("a view of %i x %i measures %i", (width, height, measure) => {
  expect(viewportFieldOfView(width, height)).toBe(measure);
});
