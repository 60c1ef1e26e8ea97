import { expect, test } from "vitest";
import { frameLayout, frameLayoutForMode } from "../../../src/ui/state/frameLayout";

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
