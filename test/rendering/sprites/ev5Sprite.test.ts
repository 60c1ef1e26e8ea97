/*
 * Checks sprite drawing against a slow model that decides for each raster pixel which texel covers
 * it. Random sprites, rasters, modes and colours go through `compare`, which computes the expected
 * picture from a texel lookup and `shade`, then draws and looks for the first difference.
 * Straight, scaled and turned blits each bring their own lookup. Small numbered sprites with
 * hand-written results, tiling and refused modes follow. The random tests share one seeded
 * generator, so what a round gets depends on all the draws before it.
 */
import { describe, expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { createEv5Sprite, type Ev5SpriteSource } from "../../../src/rendering/sprites/ev5Blit";
import type { Ev5Sprite } from "../../../src/rendering/sprites/ev5Sprite";
import {
  Blend,
  ColourMode,
  Coverage,
  Ev5ModeUnsupported,
} from "../../../src/rendering/sprites/ev5Writers";
import { RasterDrawTarget } from "../../../src/rendering/sprites/rasterTarget";
import { firstDifference } from "../firstDifference";
import { blend, paint } from "../plainSprite";
import { type Random, seededRandom } from "../random";

const KEYED = Coverage.Keyed;

/**
 * Zeros are frequent because they are the holes of sprites without alpha. The small negative
 * numbers have a top byte of 255, so they bring in fully opaque, nearly white pixels that random
 * words would seldom give.
 */
function randomSource(random: Random): Ev5SpriteSource {
  const [width, height] = [random.between(1, 9), random.between(1, 9)];
  // No padding at all is a case of its own in scaled and turned drawing, so at least half of the
  // pads are 0.
  const pad = () => (random.oneIn(2) ? 0 : random.between(0, 4));
  return {
    pixels: Int32Array.from({ length: width * height }, () =>
      random.oneIn(4) ? 0 : random.oneIn(3) ? -random.between(1, 9) : random.word(),
    ),
    width,
    height,
    hasAlpha: random.oneIn(2),
    padLeft: pad(),
    padTop: pad(),
    padRight: pad(),
    padBottom: pad(),
  };
}

/**
 * The left and top of the clip are at most 5 and the right at least 8, so it is never empty as
 * asked for. It may reach past the raster, which is why the expectations read it back with
 * `getClip`.
 */
function randomRaster(random: Random): Raster2D {
  const raster = new Raster2D(random.between(10, 30), random.between(10, 30));
  for (let i = 0; i < raster.pixels.length; i++) raster.pixels[i] = random.word() & 0xffffff;
  raster.setClip(random.between(0, 5), random.between(0, 5), random.between(8, 30), 28);
  return raster;
}

/** What a sprite's pixel makes of the one beneath it, without the top byte, which nobody sees. */
function shade(hasAlpha: boolean, mode: number, colour: number, pixel: number, under: number) {
  // Only without alpha does a zero pixel mean a hole. With alpha, its top byte of 0 gives it no
  // weight, which leaves the pixel beneath as well.
  if (!hasAlpha && pixel === 0) return under;
  const isWhite = (colour & 0xffffff) === 0xffffff;
  // 256 replaces the pixel beneath completely, whereas an alpha of 255 still leaves it one part in
  // 256.
  const alpha = hasAlpha ? pixel >>> 24 : 256;
  if (mode === Blend.Plain) return blend(pixel, under, alpha) & 0xffffff;
  // Dividing by 256 darkens even a full channel: 255 by 255 gives 254. White therefore skips the
  // tint instead of passing through it.
  const tinted = (shift: number) =>
    Math.floor((((pixel >>> shift) & 255) * ((colour >>> shift) & 255)) / 256) * 2 ** shift;
  const source = isWhite ? pixel : tinted(16) + tinted(8) + tinted(0);
  const strength = colour >>> 24;
  if (hasAlpha) return blend(source, under, Math.floor((alpha * strength) / 256)) & 0xffffff;
  // Full strength counts as 256 for a tint but stays 255 for white, where white 255 over black
  // gives 254.
  return blend(source, under, strength === 255 && !isWhite ? 256 : strength) & 0xffffff;
}

/**
 * An index into the source's pixels, or null where the sprite leaves the raster alone.
 */
type Texel = (x: number, y: number) => number | null;

/** Draws with the sprite and with a version that looks up the texel under each raster pixel. */
function compare(
  random: Random,
  source: Ev5SpriteSource,
  draw: (sprite: Ev5Sprite, target: RasterDrawTarget, mode: number, colour: number) => void,
  texelOf: (raster: Raster2D) => Texel,
) {
  const raster = randomRaster(random);
  const mode = random.oneIn(2) ? Blend.Plain : Blend.Colourise;
  // Opaque white, any tint at full strength, white at any strength, and anything. The whole list
  // is built before one is picked, so each call uses up the same number of random words.
  const colour = [-1, random.word() | 0xff000000, random.word() | 0xffffff, random.word()][
    random.between(0, 3)
  ];
  const texel = texelOf(raster);
  // This has to come before the draw, since it reads the raster's untouched pixels; `paint`
  // returns a new array that the draw can't change.
  const expected = paint(raster, (x, y, under) => {
    const at = texel(x, y);
    return at === null ? under : shade(source.hasAlpha, mode, colour, source.pixels[at], under);
  });
  draw(createEv5Sprite(source), new RasterDrawTarget(raster), mode, colour);
  expect(
    firstDifference(
      raster.pixels.map((pixel) => pixel & 0xffffff),
      expected,
    ),
  ).toBe("none");
}

/**
 * Leaving out or reordering a test, or adding a random call, changes the input of the tests that
 * run later.
 */
const random = seededRandom(3111);

test("straight blits", () => {
  for (let round = 0; round < 400; round++) {
    const source = randomSource(random);
    // The range reaches past every side of a raster of 10 to 30 pixels, so sprites are cut off on
    // each side or missed altogether.
    const [x, y] = [random.between(-8, 25), random.between(-8, 25)];
    compare(
      random,
      source,
      (sprite, target, mode, colour) => sprite.drawWith(target, x, y, mode, colour, KEYED),
      () => (column, row) => {
        // The padding moves the image inside its box: at x 5 with a left pad of 2, raster column 8
        // shows texel column 1.
        const [u, v] = [column - x - source.padLeft, row - y - source.padTop];
        const isInside = u >= 0 && v >= 0 && u < source.width && v < source.height;
        return isInside ? v * source.width + u : null;
      },
    );
  }
});

test("scaled blits", () => {
  for (let round = 0; round < 400; round++) {
    const source = randomSource(random);
    const [x, y] = [random.between(-20, 20), random.between(-20, 20)];
    const [width, height] = [random.between(1, 40), random.between(1, 40)];
    // Finds the texel for one axis, or a negative number for none. A place in the leading padding
    // comes out negative by itself, so the caller tests for that as well.
    const position = (at: number, scaled: number, before: number, image: number, after: number) => {
      const padded = before + image + after;
      if (at < 0 || (image === padded && at >= scaled)) return -1;
      // Steps in 16-bit fractions, rounded down once: 3 texels over 7 pixels is a step of 28086,
      // so pixel 4 lies at 112344 / 65536 and shows texel 1.
      const found = Math.floor((at * Math.floor((padded * 65536) / scaled)) / 65536) - before;
      return found < image ? found : -1;
    };
    compare(
      random,
      source,
      (sprite, target, mode, colour) =>
        sprite.drawScaledColoured(target, x, y, width, height, mode, colour, KEYED),
      () => (column, row) => {
        const { padLeft, padRight, padTop, padBottom } = source;
        const u = position(column - x, width, padLeft, source.width, padRight);
        const v = position(row - y, height, padTop, source.height, padBottom);
        return u >= 0 && v >= 0 ? v * source.width + u : null;
      },
    );
  }
});

describe("turned sprites", () => {
  const f = Math.fround;
  const wrap = (value: number) => Number(BigInt.asIntN(32, BigInt(value)));

  /** The texel under each pixel of a turned sprite: single precision corners, then 12-bit steps. */
  function turnedTexel(
    raster: Raster2D,
    source: Ev5SpriteSource,
    [x, y, centreX, centreY, zoomX, zoomY, angle]: readonly number[],
  ): Texel {
    const { width, height, padLeft, padTop, padRight, padBottom } = source;
    const [paddedWidth, paddedHeight] = [padLeft + width + padRight, padTop + height + padBottom];
    // A full turn is 65536, so the mask makes 65536 the same as 0, and 16384 a quarter turn.
    const radians = (angle & 0xffff) * 9.587379924285257e-5;
    const [sine, cosine] = [f(Math.sin(radians)), f(Math.cos(radians))];
    // Turns a point about the centre, scales it and moves it to (x, y); a zoom of 4096 is life
    // size. Unturned at zoom 8192, a corner 2 left of the centre lands 4 left of x.
    const corner = (px: number, py: number) => {
      const [dx, dy] = [f(px - centreX), f(py - centreY)];
      return {
        x: f(f(f(f(dx * f(cosine * zoomX)) + f(dy * f(sine * zoomY))) / 4096) + x),
        y: f(f(f(f(-dx * f(sine * zoomX)) + f(dy * f(cosine * zoomY))) / 4096) + y),
      };
    };
    const padded = [corner(0, 0), corner(paddedWidth, 0), corner(0, paddedHeight)];
    // Moves the corners of the padded box in to those of the image, as edges per texel times the
    // pads. Without padding they are returned as they are, so no further rounding touches them.
    const inner = (axis: "x" | "y") => {
      const [o, t, l] = padded.map((point) => point[axis]);
      if (paddedWidth === width && paddedHeight === height) return [o, t, l];
      const [a, b] = [f(f(t - o) / paddedWidth), f(f(l - o) / paddedHeight)];
      return [
        f(o + f(f(a * padLeft) + f(b * padTop))),
        f(t + f(f(-a * padRight) + f(b * padTop))),
        f(l + f(f(a * padLeft) + f(-b * padBottom))),
      ];
    };
    const [ox, tx, lx] = inner("x");
    const [oy, ty, ly] = inner("y");
    // The sprite stays a parallelogram, so its fourth corner follows from the other three.
    const [fx, fy] = [f(lx + f(tx - ox)), f(ty + f(ly - oy))];
    const [clipLeft, clipTop, clipRight, clipBottom] = raster.getClip();
    const minX = Math.max(clipLeft, Math.min(ox, tx, lx, fx));
    const maxX = Math.min(clipRight, Math.max(ox, tx, lx, fx));
    const minY = Math.max(clipTop, Math.min(oy, ty, ly, fy));
    const maxY = Math.min(clipBottom, Math.max(oy, ty, ly, fy));
    if (minX >= maxX || minY >= maxY) return () => null;

    // The same determinant with opposite signs; each step below needs the one that matches its
    // edge.
    const areaTop = f(f(f(tx - ox) * f(ly - oy)) - f(f(ty - oy) * f(lx - ox)));
    const areaLeft = f(f(f(lx - ox) * f(ty - oy)) - f(f(ly - oy) * f(tx - ox)));
    // Texels per raster pixel with 12 fraction bits, cut towards zero: 4096 for an unturned sprite
    // at life size, 2048 at double size.
    const step = (edge: number, size: number, area: number) =>
      Math.trunc(f(f(f(f(edge) * 4096) * size) / area));
    const columnU = step(ly - oy, width, areaTop);
    const columnV = step(ty - oy, height, areaLeft);
    const rowU = step(lx - ox, width, areaLeft);
    const rowV = step(tx - ox, height, areaTop);
    // The way from the sprite's middle to a pixel's centre, in sixteenths. With the middle at 8,
    // pixel 6 gives 96 + 8 - 128 = -24, or one and a half pixels before it.
    const sixteenths = (from: number, corners: number[]) => {
      const middle = f(corners.reduce((sum, at) => f(sum + at)) / 4);
      return Math.trunc(f(f(f(from * 16) + 8) - f(middle * 16)));
    };
    const startX = sixteenths(minX, [ox, tx, lx, fx]);
    const startY = sixteenths(minY, [oy, ty, ly, fy]);
    const part = (at: number, by: number) => Math.floor(wrap(at * by) / 16);
    // Starts from the middle texel: for a width of 4 and the -24 above, 8192 - 6144 = 2048, half a
    // texel in, so texel 0.
    const startU = Math.floor(width / 2) * 4096 + part(startY, rowU) + part(startX, columnU);
    const startV = Math.floor(height / 2) * 4096 + part(startY, rowV) + part(startX, columnV);
    // The step from row to row is left out for u when `columnV` is 0 and `columnU` isn't positive,
    // and for v when `columnU` is 0.
    const rowsMoveU = columnV !== 0 || columnU > 0;
    const rowsMoveV = columnU !== 0;
    return (column, row) => {
      const across = column - Math.trunc(minX);
      const down = row - Math.trunc(minY);
      if (across < 0 || across >= Math.trunc(f(maxX - minX))) return null;
      if (down < 0 || down >= Math.trunc(f(maxY - minY))) return null;
      const u = Math.floor((startU + across * columnU + (rowsMoveU ? down * rowU : 0)) / 4096);
      const v = Math.floor((startV + across * columnV + (rowsMoveV ? down * rowV : 0)) / 4096);
      return u >= 0 && v >= 0 && u < width && v < height ? v * width + u : null;
    };
  }

  test("at any angle, zoom and centre", () => {
    for (let round = 0; round < 2000; round++) {
      const source = randomSource(random);
      const quarter = 16384 * random.between(0, 4);
      const zoom = random.oneIn(3) ? 4096 : random.between(300, 20000);
      // The order is that of the arguments of `drawScaledRotated` and of the list that
      // `turnedTexel` takes apart; all three must agree.
      const place = [
        random.between(-5, 25),
        random.between(-5, 25),
        random.between(0, 12) / 2,
        random.between(0, 12) / 2,
        zoom,
        random.oneIn(2) ? zoom : random.between(300, 20000),
        random.oneIn(3) ? quarter : random.between(0, 70000),
      ] as const;
      compare(
        random,
        source,
        (sprite, target, mode, colour) =>
          sprite.drawScaledRotated(target, ...place, mode, colour, KEYED),
        (raster) => turnedTexel(raster, source, place),
      );
    }
  });

  const picture = (draw: (target: RasterDrawTarget) => void) => {
    const raster = new Raster2D(16, 16);
    draw(new RasterDrawTarget(raster));
    return raster.pixels;
  };
  // Pixels count up from 1, so 0 in a picture means nothing was drawn there.
  const numbered = (width: number, height: number, pads: Partial<Ev5SpriteSource> = {}) =>
    createEv5Sprite({
      pixels: Int32Array.from({ length: width * height }, (_, at) => at + 1),
      width,
      height,
      hasAlpha: false,
      padLeft: 0,
      padTop: 0,
      padRight: 0,
      padBottom: 0,
      ...pads,
    });

  test("no turn at all is the plain sprite, half a turn its mirror image", () => {
    for (const [width, height, padLeft] of [
      [4, 4, 0],
      [5, 3, 0],
      [4, 5, 2],
      [3, 4, 1],
    ]) {
      const sprite = numbered(width, height, { padLeft });
      // Rounding up matches where a turned sprite of odd size begins: a width of 5 about 8 spans
      // 5.5 to 10.5 and starts in column 5.
      const x = 8 - Math.ceil(sprite.paddedWidth / 2);
      const y = 8 - Math.ceil(sprite.paddedHeight / 2);
      const plain = picture((target) => sprite.draw(target, x, y));
      expect(picture((target) => sprite.drawRotated(target, 8, 8, 4096, 0))).toEqual(plain);
      expect(picture((target) => sprite.drawRotated(target, 8, 8, 4096, 65536))).toEqual(plain);
    }
    const sprite = numbered(4, 4);
    const turned = picture((target) => sprite.drawRotated(target, 8, 8, 4096, 32768));
    expect([...turned.subarray(6 * 16 + 6, 6 * 16 + 10)]).toEqual([16, 15, 14, 13]);
    // A quarter turn runs against the clock: the top row 1, 2, 3, 4 stands in the left column and
    // reads upwards.
    const quarter = picture((target) => sprite.drawRotated(target, 8, 8, 4096, 16384));
    expect([6, 7, 8, 9].map((row) => quarter[row * 16 + 6])).toEqual([4, 3, 2, 1]);
  });

  test("a zoomed sprite keeps its middle texel in the middle", () => {
    const zoomed = picture((target) => numbered(4, 3).drawRotated(target, 8, 8, 8192, 0));
    const column = Array.from({ length: 8 }, (_, row) => zoomed[(row + 4) * 16 + 4]);
    // The middle of three rows begins with 5, and it fills rows 8 and 9, right below the turning
    // point.
    expect(column).toEqual([0, 0, 1, 1, 5, 5, 9, 0]);
  });
});

describe("tiles", () => {
  // The pad below makes the tile two rows high, so every second row of a tiled box stays empty.
  const tile = createEv5Sprite({
    pixels: Int32Array.of(1, 2, 3),
    width: 3,
    height: 1,
    hasAlpha: false,
    padLeft: 0,
    padTop: 0,
    padRight: 0,
    padBottom: 1,
  });

  test("cover the box and no more", () => {
    const raster = new Raster2D(8, 4);
    // A clip narrower than the raster shows whether tiling puts back the clip it found, not merely
    // the full raster.
    raster.setClip(0, 0, 7, 4);
    tile.drawTiled(new RasterDrawTarget(raster), 1, 0, 4, 3);
    const empty = [0, 0, 0, 0, 0, 0, 0, 0];
    const full = [0, 1, 2, 3, 1, 0, 0, 0];
    expect([...raster.pixels]).toEqual([...full, ...empty, ...full, ...empty]);
    expect(raster.getClip()).toEqual([0, 0, 7, 4]);
  });

  test("a refused mode leaves the clip as it was", () => {
    const raster = new Raster2D(8, 4);
    const target = new RasterDrawTarget(raster);
    expect(() => tile.drawTiled(target, 0, 0, 2, 2, ColourMode.Tint, 0, KEYED)).toThrow(
      Ev5ModeUnsupported,
    );
    expect(raster.getClip()).toEqual([0, 0, 8, 4]);
  });

  // Nothing is compared: with a width of 0 the tiling can't advance, so returning at all is the
  // check.
  test("a sprite without a size ends at once", () => {
    const nothing = createEv5Sprite({
      ...tile,
      pixels: new Int32Array(),
      width: 0,
      hasAlpha: false,
    });
    nothing.drawTiled(new RasterDrawTarget(new Raster2D(4, 4)), 0, 0, 4, 4);
  });
});

test("a mode without a writer is refused, by turned sprites only where they show", () => {
  const raster = new Raster2D(8, 8);
  const target = new RasterDrawTarget(raster);
  const sprite = createEv5Sprite({ ...randomSource(random), hasAlpha: true });
  const refusal = expect.objectContaining({ name: "Ev5ModeUnsupported", coverage: 0, blend: 0 });
  // The width is 0, so there is nothing to draw, and the mode must be refused all the same.
  expect(() => sprite.drawScaledColoured(target, 0, 0, 0, 5, 0, -1, 0)).toThrow(refusal);
  const turn = (x: number) => () =>
    sprite.drawRotatedColoured(target, x, 4, 8192, 0, ColourMode.Tint, -1, KEYED);
  expect(turn(4)).toThrow(Ev5ModeUnsupported);
  // At double size the sprite is at most 34 pixels wide, so around column 90 it can't reach a
  // raster of 8.
  expect(turn(90)).not.toThrow();
});
