/*
 * Fills and strokes pie sectors on small rasters and checks the pixels. The fill is compared with
 * a reference that decides each pixel from the angle and distance of its centre, the stroke with a
 * drawing in text, and the limit on the sweep with the error it raises.
 */
import { expect, it } from "vitest";
import { fillPieSector, strokePieSector } from "../../../src/rendering/pixels/pieArc";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";

/** The angles at which four sectors end. */
const ENDS = [170, 230, 266, 360];
const INK = 7;

const disc = (width: number, height: number) => ({ x: 0, y: 0, width, height });

it.each([0, 13.7, -91, -725, 180])("fills an ellipse from %d degrees on", (from) => {
  const width = 41;
  const height = 30;
  const raster = new Raster2D(width, height);
  raster.setClip(3, 2, 39, 29);
  for (const [i, end] of ENDS.entries()) {
    const start = ENDS[i - 1] ?? 0;
    // The sweeps are 170, 60, 36 and 94 degrees: together a full turn, each within the 180 that
    // one call accepts.
    const sector = { ...disc(width, height), startDeg: from + start, sweepDeg: end - start };
    fillPieSector(raster, sector, i + 1, 255);
  }
  const expected = Array.from(raster.pixels, (_, at) => {
    const column = at % width;
    const row = Math.floor(at / width);
    const right = column + 0.5 - width / 2;
    const up = height / 2 - row - 0.5;
    const isClipped = column < 3 || column >= 39 || row < 2 || row >= 29;
    // Divided by width and height, the ellipse becomes a circle of radius 0.5 around the centre.
    if (isClipped || Math.hypot(right / width, up / height) >= 0.5) return 0;
    const angle = (Math.atan2(up, right) * 180) / Math.PI;
    // Adding 20 turns keeps the remainder from going negative for each start. The first end beyond
    // the angle gives the colour, so 200 degrees past the start yields 2.
    return 1 + ENDS.findIndex((end) => (angle - from + 7200) % 360 < end);
  });
  expect(Array.from(raster.pixels)).toEqual(expected);
});

it("draws the borders of a sector, as far as they are inside the clip", () => {
  const raster = new Raster2D(20, 20);
  raster.setClip(0, 0, 20, 10);
  strokePieSector(raster, { ...disc(20, 20), startDeg: 0, sweepDeg: 90 }, 2, INK);
  const inked = (row: number) =>
    Array.from(raster.pixels.subarray(20 * row, 20 * row + 20), (pixel) => (pixel ? "#" : "."));
  expect([0, 5, 9, 10].map((row) => inked(row).join(""))).toEqual([
    ".........#######....",
    ".........##.......##",
    ".........###########",
    "....................",
  ]);
});

it("refuses what is wider than half a pie", () => {
  const raster = new Raster2D(9, 9);
  const fill = (sweepDeg: number) =>
    fillPieSector(raster, { ...disc(9, 9), startDeg: 0, sweepDeg }, INK, 255);
  expect(() => fill(181)).toThrow("fillPieSector needs sweep <= 180 (got 181); split the sector");
  fill(0);
  expect(raster.pixels).not.toContain(INK);
});
