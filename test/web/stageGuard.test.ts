/*
 * Wraps a drawing function that narrows the clip and then throws, and checks that the guard
 * swallows the error, reports it under the given name and restores the clip.
 */
import { expect, test } from "vitest";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { stageGuard } from "../../web/stageGuard";

test("a part of the screen that fails is reported, and the next one finds the clip as it was", () => {
  const raster = new Raster2D(100, 50);
  const reports: string[] = [];
  const guard = stageGuard({
    raster,
    reportFrameError: (phase, error) => void reports.push(`${phase}: ${error}`),
  });
  const draw = guard("the panel", (width: number) => {
    raster.setClip(0, 0, width, width);
    throw new Error("no such interface");
  });

  // Set after the function was wrapped, so the guard has to remember the clip at each draw, not
  // when it is made.
  raster.setClip(10, 10, 90, 40);
  draw(5);
  expect(raster.getClip()).toEqual([10, 10, 90, 40]);
  expect(reports).toEqual(["the panel can't be drawn: Error: no such interface"]);
});
