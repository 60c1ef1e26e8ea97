/*
 * Turns the insets of a phone's page into canvas pixels, by way of the rectangle in which
 * mobileCanvasFit places the canvas. Insets that fall on the bars beside the canvas must count as
 * nothing.
 */
import { expect, test } from "vitest";
import { mobileCanvasFit } from "../../src/ui/phone/canvasFit";
import { NO_SAFE_AREA } from "../../src/ui/phone/mobileLayout";
import { coveredArea } from "../../web/phone/safeArea";

test.each([
  [
    "held wide",
    { width: 844, height: 390 },
    { left: 47, right: 47, top: 0, bottom: 21 },
    { width: 1038, height: 480 },
    { left: 58, right: 58, top: 0, bottom: 26 },
  ],
  [
    "held upright, whose bars are beside the canvas",
    { width: 390, height: 844 },
    { left: 0, right: 0, top: 47, bottom: 34 },
    { width: 640, height: 480 },
    NO_SAFE_AREA,
  ],
])("what a phone covers of the canvas, %s", (_, page, insets, canvas, covered) => {
  // Held wide, a canvas of 1038 pixels is shown on a page of 844, a scale of about 1.23: the inset
  // of 47 becomes 58, and that of 21 becomes 26.
  const { height, left, top, width } = mobileCanvasFit(
    page.width,
    page.height,
    canvas.width,
    canvas.height,
  );
  expect(coveredArea(insets, page, { x: left, y: top, width, height }, canvas)).toEqual(covered);
});
