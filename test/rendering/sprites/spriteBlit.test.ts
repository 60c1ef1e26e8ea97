/*
 * Checks the sprite drawing functions against slow reference versions and small hand-worked
 * pictures. For the plain and scaled blitters, seeded random rasters, clips and sprites are drawn
 * by both sides, and the first differing pixel is reported. The reference result has to be
 * computed before the real draw, because drawing changes the raster in place. Tiling and outlines
 * are instead compared with short pictures written out in full.
 */
import { describe, expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import * as blit from "../../../src/rendering/sprites/spriteBlit";
import { imageSprite, type Sprite, SpriteError } from "../../../src/rendering/sprites/spriteRecord";
import { firstDifference } from "../firstDifference";
import { paint, pixelAt, plainBlit } from "../plainSprite";
import { type Random, seededRandom } from "../random";

/**
 * Values at which the blitters part ways: the holes 0, -1 and 0xffffff, and top bytes on both
 * sides of the sign bit. Purely random words would hardly ever hit a hole.
 */
const TELLING_PIXELS = [
  0, -1, 0xffffff, 0x00123456, 0x01abcdef, 0x7fff8040, 0x80ffffff, -0x1000000,
];

function randomRaster(random: Random): Raster2D {
  const raster = new Raster2D(random.between(1, 24), random.between(1, 24));
  for (let i = 0; i < raster.pixels.length; i++) raster.pixels[i] = random.word();
  // The clip can hang over the raster's edges, and as its start may reach 12 while its end may be
  // 4, it can also be empty.
  raster.setClip(
    random.between(-3, 12),
    random.between(-3, 12),
    random.between(4, 28),
    random.between(4, 28),
  );
  return raster;
}

function randomSprite(random: Random): Sprite {
  const width = random.between(1, 12);
  const height = random.between(1, 12);
  const offsetX = random.between(0, 4);
  const offsetY = random.between(0, 4);
  // The canvas is never smaller than offset plus image, so the image always fits inside it.
  return {
    width,
    height,
    offsetX,
    offsetY,
    canvasWidth: width + offsetX + random.between(0, 3),
    canvasHeight: height + offsetY + random.between(0, 3),
    pixels: Int32Array.from({ length: width * height }, () =>
      random.oneIn(2) ? TELLING_PIXELS[random.between(0, 7)] : random.word(),
    ),
  };
}

interface Blitter {
  draw(raster: Raster2D, sprite: Sprite, x: number, y: number, opacity: number): void;
  /**
   * True if the function itself adds the sprite's offsetX and offsetY to the place it is given.
   */
  addsOffsets: boolean;
  /**
   * Pixel values that are skipped, leaving the raster as it was.
   */
  holes: readonly number[];
  /** Null copies the pixel. */
  weight: ((pixel: number, opacity: number) => number) | null;
}

const ownAlpha = (pixel: number) => pixel >>> 24;
/**
 * Reads the top byte as -128 to 127, so 0xff becomes -1. The test for a negative pixel relies on
 * values taken from an Int32Array.
 */
const signedTopByte = (pixel: number) => (pixel >>> 24) - (pixel < 0 ? 256 : 0);
/**
 * With an opacity of 200, a top byte of 0x7f gives floor(127 / 4) = 31, and 31 & 200 = 8. A top
 * byte of 0xff gives floor(-1 / 4) = -1, whose bits are all set, so the full 200 comes through.
 */
const glow = (pixel: number, opacity: number) => Math.floor(signedTopByte(pixel) / 4) & opacity;

const BLITTERS: Record<string, Blitter> = {
  drawSprite: { draw: blit.drawSprite, addsOffsets: true, holes: [0, -1], weight: null },
  drawSpriteBlended: {
    draw: blit.drawSpriteBlended,
    addsOffsets: false,
    holes: [0],
    weight: ownAlpha,
  },
  drawSpriteBlendedPadded: {
    draw: blit.drawSpriteBlendedPadded,
    addsOffsets: true,
    holes: [0],
    weight: ownAlpha,
  },
  drawSpriteWithOpacity: {
    draw: blit.drawSpriteWithOpacity,
    addsOffsets: true,
    holes: [0],
    weight: (_, opacity) => opacity,
  },
  drawSpriteHalf: { draw: blit.drawSpriteHalf, addsOffsets: true, holes: [0], weight: () => 128 },
  drawSpritePaddedAlpha: {
    draw: blit.drawSpritePaddedAlpha,
    addsOffsets: true,
    holes: [0, 0xffffff],
    weight: ownAlpha,
  },
  blitGlow: { draw: blit.blitGlow, addsOffsets: false, holes: [0], weight: glow },
  drawSpritePaddedGlow: {
    draw: blit.drawSpritePaddedGlow,
    addsOffsets: true,
    holes: [0],
    weight: glow,
  },
};

describe("plain blitters against a slow one that asks for each raster pixel", () => {
  test.each(Object.entries(BLITTERS))("%s", (_, { draw, addsOffsets, holes, weight }) => {
    const random = seededRandom(3109);
    for (let round = 0; round < 400; round++) {
      const raster = randomRaster(random);
      const sprite = randomSprite(random);
      // The range lets a sprite lie wholly outside: one 12 wide at -14 ends before column 0, and
      // 26 is past the widest raster.
      const x = random.between(-14, 26);
      const y = random.between(-14, 26);
      // The full weight of 256 is an edge case that an even draw would seldom give, so it gets a
      // quarter of the rounds to itself.
      const opacity = random.oneIn(4) ? 256 : random.between(0, 256);
      const left = x + (addsOffsets ? sprite.offsetX : 0);
      const top = y + (addsOffsets ? sprite.offsetY : 0);
      const weigh = weight && ((pixel: number) => weight(pixel, opacity));
      const expected = plainBlit(raster, sprite, left, top, holes, weigh);
      draw(raster, sprite, x, y, opacity);
      expect(firstDifference(raster.pixels, expected)).toBe("none");
    }
  });

  test("the blend keeps a trace of what lies beneath", () => {
    const raster = new Raster2D(1, 1);
    const white = imageSprite({ width: 1, height: 1, pixels: Int32Array.of(-1) });
    blit.drawSpriteBlended(raster, white, 0, 0);
    // An alpha of 255 weighs 255 out of 256: 255 times 255 / 256, cut to a whole number, is 254,
    // or 0xfe, in each colour channel over black.
    expect(raster.pixels[0] >>> 0).toBe(0xfffefefe);
  });

  test("a fractional place is cut to the pixel", () => {
    const raster = new Raster2D(4, 1);
    const dot = imageSprite({ width: 1, height: 1, pixels: Int32Array.of(7) });
    blit.drawSprite(raster, dot, 2.7, 0.4);
    expect([...raster.pixels]).toEqual([0, 0, 7, 0]);
  });
});

describe("drawSpriteScaled", () => {
  test("maps the canvas onto the rectangle, image pixels only", () => {
    const random = seededRandom(65536);
    for (let round = 0; round < 600; round++) {
      const raster = randomRaster(random);
      const sprite = randomSprite(random);
      const [x, y] = [random.between(-20, 20), random.between(-20, 20)];
      const [width, height] = [random.between(0, 40), random.between(0, 40)];
      const imagePosition = (
        at: number,
        size: number,
        canvas: number,
        offset: number,
        image: number,
      ) => {
        // The far end is checked here just for an image that fills its canvas. Otherwise rounding
        // decides: with canvas 3, image 2, offset 1 and size 7, the step is 28086, and position 7
        // still gives floor(2.9999 - 1) = 1, an image column.
        if (at < 0 || size === 0 || (image >= canvas && at >= size)) return -1;
        // The step is cut to a whole number of 65536ths before it is multiplied. A canvas of 4
        // over 8 pixels steps by 32768, so position 3 falls on canvas column 1.
        return Math.floor((at * Math.floor((canvas * 65536) / size)) / 65536 - offset);
      };
      const expected = paint(raster, (column, row, under) => {
        const u = imagePosition(
          column - x,
          width,
          sprite.canvasWidth,
          sprite.offsetX,
          sprite.width,
        );
        const v = imagePosition(
          row - y,
          height,
          sprite.canvasHeight,
          sprite.offsetY,
          sprite.height,
        );
        // Both a pixel of 0 and a place outside the image leave what lies beneath.
        return pixelAt(sprite, u, v) || under;
      });
      blit.drawSpriteScaled(raster, sprite, x, y, width, height);
      expect(firstDifference(raster.pixels, expected)).toBe("none");
    }
  });

  test("a record that keeps a count in its canvas height draws nothing and reads nothing astray", () => {
    const raster = new Raster2D(8, 8);
    const icon = imageSprite({ width: 4, height: 4, pixels: new Int32Array(16).fill(9) });
    blit.drawSpriteScaled(raster, { ...icon, canvasHeight: -1 }, 0, 0, 8, 8);
    expect(raster.pixels.every((pixel) => pixel === 0)).toBe(true);
  });
});

describe("drawSpriteTiled", () => {
  const tile: Sprite = {
    width: 2,
    height: 1,
    canvasWidth: 3,
    canvasHeight: 2,
    offsetX: 1,
    offsetY: 0,
    pixels: Int32Array.of(0xff102030 | 0, 0xff405060 | 0),
  };

  test("repeats the canvas, cut at the right and bottom of the rectangle", () => {
    const raster = new Raster2D(9, 4);
    raster.setClip(0, 0, 9, 4);
    blit.drawSpriteTiled(raster, tile, 1, 0, 5, 3);
    const shape = Array.from({ length: 4 }, (_, row) =>
      Array.from(raster.pixels.subarray(row * 9, row * 9 + 9), (pixel) => (pixel ? "#" : ".")).join(
        "",
      ),
    );
    // Canvases start at columns 1 and 4, and with an offset of 1 their images cover 2, 3 and 5, 6.
    // The rectangle ends before column 6, which cuts the last pixel. Row 1 is the tile's empty
    // canvas row, and row 3 is below the rectangle.
    expect(shape).toEqual(["..##.#...", ".........", "..##.#...", "........."]);
    expect(raster.getClip()).toEqual([0, 0, 9, 4]);
  });

  test("a canvas without a size is refused before the clip is touched", () => {
    const raster = new Raster2D(9, 4);
    expect(() => blit.drawSpriteTiled(raster, { ...tile, canvasWidth: 0 }, 0, 0, 5, 3)).toThrow(
      new SpriteError("drawSpriteTiled: a 0x2 padded tile cannot fill anything"),
    );
    expect(raster.getClip()).toEqual([0, 0, 9, 4]);
  });
});

describe("outlines", () => {
  const O = 0xff000001 | 0; // opaque
  const P = 0x000002; // without an alpha byte
  const R = 0xffffff; // a ring that seeds neither form
  const S = 0xff0000; // a ring that seeds drawSpriteOutlined
  const W = 0xffffff;

  function drawn(draw: typeof blit.drawSpritePacked, pixels: number[], colour: number): number[] {
    const raster = new Raster2D(5, 4);
    const sprite = { ...imageSprite({ width: 2, height: 1, pixels: Int32Array.from(pixels) }) };
    // The offset of 1 puts the two pixels at columns 1 and 2 of row 1, which are positions 6 and 7
    // in the expected lists.
    draw(raster, { ...sprite, offsetX: 1 }, 0, 1, colour);
    return [...raster.pixels];
  }

  // A ring covers the four direct neighbours, not the diagonals. In the last case ring pixels seed
  // further ones: P's upper neighbour spreads right and its left neighbour spreads down. The flood
  // stops one pixel outside the image, so column 4 stays empty.
  test.each([
    [
      "packed rings opaque pixels",
      blit.drawSpritePacked,
      [O, 0],
      R,
      [0, R, 0, 0, 0, R, O, R, 0, 0, 0, R, 0, 0, 0],
    ],
    [
      "packed leaves plain pixels bare",
      blit.drawSpritePacked,
      [P, 0],
      R,
      [0, 0, 0, 0, 0, 0, P, 0, 0, 0, 0, 0, 0, 0, 0],
    ],
    [
      "outlined rings plain pixels",
      blit.drawSpriteOutlined,
      [P, 0],
      R,
      [0, R, 0, 0, 0, R, P, R, 0, 0, 0, R, 0, 0, 0],
    ],
    [
      "outlined leaves white bare",
      blit.drawSpriteOutlined,
      [W, 0],
      R,
      [0, 0, 0, 0, 0, 0, W, 0, 0, 0, 0, 0, 0, 0, 0],
    ],
    [
      "outlined leaves opaque pixels bare",
      blit.drawSpriteOutlined,
      [O, O],
      R,
      [0, 0, 0, 0, 0, 0, O, O, 0, 0, 0, 0, 0, 0, 0],
    ],
    [
      "a seeding colour floods right and down",
      blit.drawSpriteOutlined,
      [0, P],
      S,
      [0, 0, S, S, 0, 0, S, P, S, 0, 0, S, S, S, 0],
    ],
  ])("%s", (_, draw, pixels, colour, expected) => {
    // The lists above give three rows; the five zeros are the bottom row, which no outline may
    // reach.
    expect(drawn(draw, pixels, colour)).toEqual([...expected, 0, 0, 0, 0, 0]);
  });
});
