/*
 * Draws scrollbars from plain coloured pieces and finds each piece again by its colour, which
 * shows where the grip and the arrows land.
 */
import { expect, it } from "vitest";
import {
  drawScrollbar,
  SCROLL_PART_NEW,
  SCROLL_PART_ORDINARY,
} from "../../../src/ui/components/scrollbar";
import { drawingOf, solid } from "../widgetDrawing";

it("draws the grip where the content is, between the arrows of its kind", () => {
  const { raster, extent } = drawingOf([]);
  const [end, trough, top, middle, up, down] = [1, 2, 3, 4, 5, 6];
  // The new kind takes its pieces from places 4 to 7 and its arrows from 2 and 3. The earlier
  // places are left empty, so using them would show.
  const part = [...Array(4), ...[end, trough, top, middle].map((id) => solid(16, 5, id))];
  const bar = [null, null, solid(16, 16, up), solid(16, 16, down)];
  drawScrollbar(raster, { part, bar }, 100, 150, 0, 20, 400, SCROLL_PART_NEW);
  // The arrows leave 100 - 32 = 68. The grip is 68 * 100 / 400 = 17 high and starts at 16 + 51 *
  // 150 / 300 = 41, rounded down. The middle fills the 7 between two ends of 5.
  expect([top, middle, end].map((piece) => extent(piece))).toEqual([
    [20, 41, 36, 46],
    [20, 46, 36, 53],
    [20, 53, 36, 58],
  ]);
  expect([up, down].map((piece) => extent(piece))).toEqual([
    [20, 0, 36, 16],
    [20, 84, 36, 100],
  ]);
});

it("draws nothing without any height", () => {
  const { raster } = drawingOf([]);
  const sprites = { part: Array(4).fill(solid(16, 5, 1)), bar: Array(2).fill(solid(16, 16, 2)) };
  // The height is -500, though all sprites are there to be drawn.
  drawScrollbar(raster, sprites, -500, 0, 0, 20, 1, SCROLL_PART_ORDINARY);
  expect(raster.pixels.every((pixel) => pixel === 0)).toBe(true);
});
