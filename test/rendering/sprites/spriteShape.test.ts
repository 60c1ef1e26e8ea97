/*
 * Tests resizing, cutting and flipping of sprites on images small enough to check by hand, with
 * random ones for resizing. Resizing is compared with a brute-force average over a fine grid.
 * Resizing and cutting are checked through the sprite they return, flipping through the sprite
 * passed in, which it changes in place.
 */
import { describe, expect, test } from "vitest";
import { imageSprite, SpriteError } from "../../../src/rendering/sprites/spriteRecord";
import {
  cutSprite,
  flipSpriteHorizontally,
  flipSpriteVertically,
  resizeSprite,
} from "../../../src/rendering/sprites/spriteShape";
import { seededRandom } from "../random";

const sprite = (width: number, height: number, pixels: readonly number[]) =>
  imageSprite({ width, height, pixels: Int32Array.from(pixels) });

describe("resizeSprite", () => {
  test("averages every cell that a new pixel covers", () => {
    const random = seededRandom(255);
    for (let round = 0; round < 150; round++) {
      const [oldWidth, oldHeight] = [random.between(1, 6), random.between(1, 6)];
      const [width, height] = [random.between(1, 6), random.between(1, 6)];
      const source = sprite(
        oldWidth,
        oldHeight,
        Array.from({ length: oldWidth * oldHeight }, () =>
          random.oneIn(3) ? 0 : random.oneIn(3) ? 0xff00ff : random.word(),
        ),
      );
      const expected = new Int32Array(width * height);
      for (let at = 0; at < expected.length; at++) {
        const sums = [0, 0, 0, 0];
        // The grid has width * oldWidth by height * oldHeight cells, so old and new pixels both
        // cover whole cells. Going from 2 to 3 wide makes 6 columns: new pixel 1 covers columns 2
        // and 3, which belong to old pixels 0 and 1.
        for (let cell = 0; cell < oldWidth * oldHeight; cell++) {
          const fineX = (at % width) * oldWidth + (cell % oldWidth);
          const fineY = Math.floor(at / width) * oldHeight + Math.floor(cell / oldWidth);
          const pixel =
            source.pixels[Math.floor(fineY / height) * oldWidth + Math.floor(fineX / width)];
          const alpha = pixel >>> 24;
          sums[0] += alpha;
          for (const [i, shift] of [16, 8, 0].entries()) {
            // Weighting by alpha makes faint pixels count for less, and invisible ones for
            // nothing.
            sums[i + 1] += alpha * ((pixel >>> shift) & 255);
          }
        }
        const alpha = Math.round(sums[0] / (oldWidth * oldHeight));
        // Colours are divided by the unrounded alpha sum. If that is 0 the result is NaN, which
        // the shifts turn into 0.
        const [red, green, blue] = sums.slice(1).map((sum) => Math.round(sum / sums[0]));
        const rgb = (red << 16) | (green << 8) | blue;
        // An average that lands exactly on magenta or white becomes fully transparent, whatever
        // its alpha.
        const isKeyed = rgb === 0xff00ff || rgb === 0xffffff;
        expected[at] = alpha === 0 || isKeyed ? 0 : (alpha << 24) | rgb;
      }
      expect(resizeSprite(source, width, height).pixels).toEqual(expected);
    }
  });

  test("a size of 0 becomes 1", () => {
    const resized = resizeSprite(sprite(2, 2, [1, 2, 3, 4]), 0, 5);
    expect([resized.width, resized.height, resized.canvasWidth]).toEqual([1, 5, 1]);
  });
});

test("cutSprite crops, and extends with transparent pixels", () => {
  const source = sprite(3, 2, [1, 2, 3, 4, 5, 6]);
  // Cutting to 2 by 3 keeps 1, 2 and 4, 5 from the two old rows and adds an empty third.
  expect([...cutSprite(source, 2, 3).pixels]).toEqual([1, 2, 4, 5, 0, 0]);
  expect([...cutSprite(source, 4, 1).pixels]).toEqual([1, 2, 3, 0]);
  expect(() => cutSprite(source, -1, 2)).toThrow(new SpriteError("cannot cut a -1x2 sprite"));
});

test("flips mirror the image within its canvas", () => {
  const source = {
    ...sprite(3, 3, [1, 2, 3, 4, 5, 6, 7, 8, 9]),
    canvasWidth: 10,
    canvasHeight: 8,
    offsetX: 2,
    offsetY: 1,
  };
  flipSpriteHorizontally(source);
  expect([...source.pixels]).toEqual([3, 2, 1, 6, 5, 4, 9, 8, 7]);
  flipSpriteVertically(source);
  expect([...source.pixels]).toEqual([9, 8, 7, 6, 5, 4, 3, 2, 1]);
  // The offset becomes the margin from the other side: 10 - 3 - 2 = 5 across and 8 - 3 - 1 = 4
  // down.
  expect([source.offsetX, source.offsetY]).toEqual([5, 4]);
});
