/*
 * Draws a 512 by 334 picture smaller onto a canvas and checks which pixels it covers, where the
 * world shows through and how the two mix. The helper fills the canvas with one world colour
 * first, so a pixel counts as covered once its colour differs. The last test goes the other way
 * and turns a canvas point into a place in the picture.
 */
import { describe, expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import {
  drawScaled,
  placeInPicture,
  SCALED_INTERFACE_SENTINEL,
} from "../../../src/ui/drawing/scaledInterface";

const WORLD = 0x406080;

function shrink(paint: (picture: Raster2D) => void, x: number, y: number, scale: number) {
  const canvas = new Raster2D(400, 300);
  canvas.clear(WORLD);
  const picture = new Raster2D(512, 334);
  picture.clear(SCALED_INTERFACE_SENTINEL);
  paint(picture);
  drawScaled(canvas, picture, x, y, scale);
  const changed = Array.from(canvas.pixels.keys()).filter((at) => canvas.pixels[at] !== WORLD);
  const columns = changed.map((at) => at % 400);
  const rows = changed.map((at) => Math.trunc(at / 400));
  return { canvas, columns, rows, count: changed.length };
}

describe("a scaled interface", () => {
  it("covers its scaled size, cut at the canvas", () => {
    const fill = (picture: Raster2D) => picture.clear(0xffffff);
    expect(shrink(fill, 0, 0, 0.5).count).toBe(256 * 167);
    // 512 * 0.75 gives 384 columns, 10 of them left of the canvas; from row 200 down, 100 of the
    // 300 rows remain.
    const { columns, rows, count } = shrink(fill, -10, 200, 0.75);
    // 999 entries span more than two rows of 374, enough to find the last column without passing
    // every entry to Math.max.
    expect([count, Math.max(...columns.slice(0, 999)), rows[0]]).toEqual([374 * 100, 373, 200]);
  });

  it("lets the world through where it is free, and mixes with it at its edges", () => {
    expect(shrink(() => {}, 0, 0, 0.5).count).toBe(0);
    const { canvas, count } = shrink(
      (picture) => picture.fillRect(1, 0, 2, 2, 0xffffff),
      0,
      0,
      0.5,
    );
    expect(count).toBe(2);
    // Picture columns 0 and 1 share this pixel, one free and one white: halfway between 0x40 and
    // 0xff is 0xa0, rounded up.
    expect(canvas.pixels[0]).toBe(0xa0b0c0);
  });

  it("knows where the pointer is in it", () => {
    const picture = new Raster2D(512, 334);
    picture.clear(0x808080);
    const canvas = new Raster2D(400, 300);
    const { x, y } = placeInPicture({ x: 130, y: 77 }, 10, 20, 0.5);
    // The point becomes (240, 114). At half size, this block of 2 by 2 fills exactly one canvas
    // pixel, so a shifted place would mix in grey.
    picture.fillRect(x, y, 2, 2, 0xff0000);
    drawScaled(canvas, picture, 10, 20, 0.5);
    expect(canvas.pixels[77 * 400 + 130]).toBe(0xff0000);
  });
});
