/*
 * Checks both sprite rotations against slow versions written out here, on random sprites, angles
 * and positions. Each round draws with the real function and fills an expected array by plain
 * arithmetic, then looks for the first differing pixel. The two differ in kind: rotateSprite
 * blends four source pixels and writes whatever comes out, whereas rotateArrow copies single
 * pixels and skips those that are 0. The generators have fixed seeds, so adding or reordering a
 * random call changes the cases that follow.
 */
import { describe, expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite } from "../../../src/rendering/sprites/spriteRecord";
import { rotateArrow, rotateSprite } from "../../../src/rendering/sprites/spriteRotate";
import { firstDifference } from "../firstDifference";
import { type Random, seededRandom } from "../random";

const noise = (random: Random, width: number, height: number) =>
  imageSprite({
    width,
    height,
    pixels: Int32Array.from({ length: width * height }, () =>
      random.oneIn(4) ? 0 : random.word(),
    ),
  });

/**
 * Wraps to a signed 32-bit number. BigInt throws on fractions, so the value must already be whole.
 */
const wrap = (value: number) => Number(BigInt.asIntN(32, BigInt(value)));

describe("rotateSprite", () => {
  test("samples between four pixels, as a slow version does channel by channel", () => {
    const random = seededRandom(2048);
    for (let round = 0; round < 300; round++) {
      const sprite = noise(random, random.between(20, 60), random.between(20, 60));
      const [width, height] = [random.between(1, 30), random.between(1, 30)];
      const [angle, zoom] = [random.between(0, 2500), random.between(100, 400)];
      const [sourceX, sourceY] = [random.between(5, 40), random.between(5, 40)];
      const starts = Array.from({ length: height }, () => random.between(0, 5));
      const lengths = Array.from({ length: height }, () => random.between(-1, width - 5));
      const raster = new Raster2D(40, 40);
      // The fill of 7 tells pixels left alone from pixels that were written as 0.
      raster.pixels.fill(7);
      const expected = raster.pixels.slice();

      // Gives 16.16 steps through the source, where a zoom of 256 moves one source pixel per
      // screen pixel and 128 half a pixel, which doubles the picture.
      const turn = (part: number) => Math.floor((Math.trunc(part * 65536) * zoom) / 256);
      // The angle is in units of which about 2049 make a full turn, not in radians as for
      // rotateArrow.
      const sine = turn(Math.sin(angle / 326.11));
      const cosine = turn(Math.cos(angle / 326.11));
      draw: for (let row = 0; row < height; row++) {
        for (let column = starts[row]; column < starts[row] + lengths[row]; column++) {
          // The middle of the box is the pivot, with halves cut toward zero: a width of 5 starts
          // at -2.
          const across = column + Math.trunc(-width / 2);
          const down = row + Math.trunc(-height / 2);
          const u = wrap(sourceX * 65536 + down * sine + across * cosine);
          const v = wrap(sourceY * 65536 + down * cosine - across * sine);
          const [left, top] = [Math.floor(u / 65536), Math.floor(v / 65536)];
          const isInside = left >= 0 && top >= 0 && left + 1 < sprite.width;
          // The first sample without a full 2 by 2 neighbourhood ends the whole drawing, not just
          // its row, so the order of rows and columns matters.
          if (!isInside || top + 1 >= sprite.height) break draw;
          // The fractions are cut to 8 bits, 0 to 255, so a source position of 3.5 gives 128.
          const [fu, fv] = [Math.floor(u / 256) - left * 256, Math.floor(v / 256) - top * 256];
          const channel = (shift: number) => {
            const value = (x: number, y: number) =>
              (sprite.pixels[y * sprite.width + x] >>> shift) & 255;
            const upper = value(left, top) * (256 - fu) + value(left + 1, top) * fu;
            const lower = value(left, top + 1) * (256 - fu) + value(left + 1, top + 1) * fu;
            // The four weights add up to 65536, so four equal values of 200 give 200 again.
            return Math.floor((upper * (256 - fv) + lower * fv) / 65536);
          };
          // Alpha is dropped and no pixel counts as transparent: a source of 0 blends in as black.
          expected[(row + 6) * 40 + column + 4] =
            channel(16) * 65536 + channel(8) * 256 + channel(0);
        }
      }
      // The argument order is easy to get wrong, and the type checker can't tell starts from
      // lengths or 6 from 4: here 6 is the top row and 4 the left column.
      rotateSprite(
        raster,
        sprite,
        height,
        angle,
        lengths,
        zoom,
        starts,
        sourceY,
        6,
        4,
        width,
        sourceX,
      );
      expect(firstDifference(raster.pixels, expected)).toBe("none");
    }
  });
});

describe("rotateArrow", () => {
  test("copies the nearest pixels, and ends at the first sample outside", () => {
    const random = seededRandom(20);
    for (let round = 0; round < 200; round++) {
      const sprite = noise(random, random.between(20, 32), random.between(20, 32));
      const angle = random.between(-700, 700) / 100;
      const raster = new Raster2D(30, 30);
      const expected = raster.pixels.slice();
      const sine = Math.trunc(Math.sin(angle) * 65536);
      const cosine = Math.trunc(Math.cos(angle) * 65536);
      for (let step = 0; step < 400; step++) {
        // The 400 steps walk a 20 by 20 box row by row around its pivot, sampling around source
        // pixel (15, 15).
        const [across, down] = [(step % 20) - 10, Math.floor(step / 20) - 10];
        const u = 15 + Math.floor((down * sine + across * cosine) / 65536);
        const v = 15 + Math.floor((down * cosine - across * sine) / 65536);
        const pixel = sprite.pixels[v * sprite.width + u];
        // Only an index outside the array ends the walk. A column past the sprite's edge reads on
        // into a neighbouring row and is still copied.
        if (pixel === undefined) break;
        if (pixel !== 0) expected[(down + 13) * 30 + across + 15] = pixel;
      }
      // 3 is the top and 5 the left edge of the box, which puts its pivot at (15, 13), as in the
      // index above.
      rotateArrow(raster, sprite, 3, angle, 5);
      expect(firstDifference(raster.pixels, expected)).toBe("none");
    }
  });
});
