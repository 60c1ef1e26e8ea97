/*
 * Pins down how Raster3D fills triangles, in two ways. Small scenes with known results come first,
 * for the palette, the fog and the rules of edges, depth and alpha. Then random triangles go both
 * to the raster and to the functions of plainRaster3D, each side with its own pixels and depths,
 * and the two must stay alike. The random numbers come from fixed seeds, so the order in which
 * they are taken is part of each case: one more or one fewer changes all that follow.
 */
import { describe, expect, it } from "vitest";
import { allocatePixels, kernelOf } from "../../../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { drawFog } from "../../../src/rendering/triangles/fog";
import { buildPalette } from "../../../src/rendering/triangles/palette";
import { DEPTH_FAR, Raster3D } from "../../../src/rendering/triangles/Raster3D";
import { firstDifference } from "../firstDifference";
import * as plain from "../plainRaster3D";
import { type Random, seededRandom } from "../random";

const WIDTH = 61;
const HEIGHT = 43;

describe("palette", () => {
  it.each([
    [0.8, 64, 0x9a8b8b],
    [0.8, 65535, 0xfffcfc],
    [0.6, 128, 1],
  ])("at exponent %f holds colour %i as it should", (intensity, index, rgb) => {
    expect(buildPalette(intensity)[index]).toBe(rgb);
  });

  it("is black, but never 0, exactly where the lightness is 0", () => {
    // Black is stored as 1, so looking for 1 finds the entries 0, 128, 256 and so on up to 65408,
    // the first of each row of 128.
    const black = [...buildPalette(0.9)].flatMap((rgb, index) => (rgb === 1 ? [index] : []));
    expect(black).toEqual(Array.from({ length: 512 }, (_, row) => row * 128));
  });
});

it("fogs between two depths and leaves nearer pixels alone", () => {
  const pixels = new Int32Array(5);
  const far = Float32Array.of(99, 100, 150, 200, DEPTH_FAR);
  // Depth 150 lies halfway from 100 to 200, so black goes half the way to white: 127, or 7f, in
  // each channel. From 200 on the fog hides the pixel.
  drawFog(pixels, far, 0xffffff, 100, 200);
  expect([...pixels]).toEqual([0, 0, 0x7f7f7f, 0xffffff, 0xffffff]);
});

describe("a triangle", () => {
  /** Draws over a 6 x 5 raster and shows each pixel's lowest digit. */
  function drawn(draw: (raster: Raster3D) => void): string[] {
    const target = new Raster2D(6, 5);
    draw(new Raster3D(target));
    return [0, 1, 2, 3, 4].map((row) =>
      Array.from(target.pixels.subarray(row * 6, row * 6 + 6), (p) => (p & 15).toString(16)).join(
        "",
      ),
    );
  }

  // The raster takes the three ys before the three xs. 0, 0, 4, 0, 4, 0 is thus the triangle
  // (0,0), (4,0), (0,4), whose rows hold 4, 3, 2 and 1 pixels, with column 4 and row 4 left empty.
  it.each<[string, string[], (raster: Raster3D) => void]>([
    [
      "leaves out its right column and bottom row",
      ["111100", "111000", "110000", "100000", "000000"],
      (r) => r.drawFlatTriangle(0, 0, 4, 0, 4, 0, 1, 9, 9, 9),
    ],
    [
      "goes on in the next row when its edges are not restricted",
      ["000011", "110011", "110000", "000000", "000000"],
      (r) => {
        // Row 0 runs from x = 4 to 8 on a raster 6 wide, so its last two pixels land at the start
        // of row 1. The second triangle covers 6 to 8 in row 1, wholly past the edge, and shows up
        // in row 2.
        r.drawFlatTriangle(0, 0, 2, 4, 8, 4, 1, 9, 9, 9);
        r.drawFlatTriangle(0, 2, 2, 8, 8, 4, 1, 9, 9, 9);
      },
    ],
    [
      "lets the nearer one win, and of two equally near flat ones the first",
      ["222200", "222000", "220000", "200000", "000000"],
      (r) => {
        // The smaller depth is the nearer one. Colour 3 comes at the same depth 9 and loses to the
        // 2 already there; colour 4 at depth 10 lies behind both.
        r.drawFlatTriangle(0, 0, 4, 0, 4, 0, 2, 9, 9, 9);
        r.drawFlatTriangle(0, 0, 4, 0, 4, 0, 3, 9, 9, 9);
        r.drawFlatTriangle(0, 0, 4, 0, 4, 0, 4, 10, 10, 10);
      },
    ],
    [
      "covers an equally near one when it is shaded",
      ["111100", "111000", "110000", "100000", "000000"],
      (r) => {
        r.drawFlatTriangle(0, 0, 4, 0, 4, 0, 2, 9, 9, 9);
        r.drawGouraudTriangle(0, 0, 4, 0, 4, 0, 0, 0, 0, 9, 9, 9);
      },
    ],
  ])("%s", (_, picture, draw) => {
    expect(drawn(draw)).toEqual(picture);
  });

  it("blends red over blue by its alpha", () => {
    const target = new Raster2D(4, 4);
    target.clear(0x0000ff);
    const raster = new Raster3D(target);
    // Half of 256, so both colours weigh the same: 255 * 128 / 256 is cut to 127, which gives 7f
    // in red and in blue.
    raster.alpha = 128;
    raster.drawFlatTriangle(0, 0, 4, 0, 4, 0, 0xff0000, 9, 9, 9);
    expect(target.pixels[0]).toBe(0x7f007f);
  });

  it("ends at a banded row of 2048 pixels, which has no step, and keeps the rows above", () => {
    const target = new Raster2D(4000, 3);
    const raster = new Raster3D(target);
    raster.skipDepthBuffering = true;
    raster.smoothShading = false;
    // The corners are (0,0), (0,3) and (3600,3), so each row is 1200 pixels wider than the one
    // above: row 1 has 1200 and is drawn, row 2 has 2400, more than 2048, and stays 0.
    raster.drawGouraudTriangle(0, 3, 3, 0, 0, 3600, 0, 0, 0, 9, 9, 9);
    expect([1, 2].map((row) => target.pixels[row * 4000])).toEqual([1, 0]);
  });

  it.each([
    ["plain", new Int32Array(64)],
    ["compiled", allocatePixels(64)],
  ])(
    "is not walked row by row from the smallest row of all: %s",
    { timeout: 3000 },
    (_, pixels) => {
      const raster = new Raster3D(new Raster2D(8, 8, pixels));
      // The triangle ends at y = -5, above the raster, but starts some two thousand million rows
      // higher. A fill that stepped through them one at a time would run into the timeout.
      raster.drawFlatTriangle(-(2 ** 31), -(2 ** 31), -5, 0, 8, 0, 1, 9, 9, 9);
      expect(pixels.every((pixel) => pixel === 0)).toBe(true);
    },
  );

  it("passes errors of the texture source on", () => {
    const raster = new Raster3D(new Raster2D(4, 4));
    raster.textureLoader = {
      getTexturePixels() {
        throw new TypeError("no texture today");
      },
      isTransparent: () => false,
    };
    expect(() => drawTextured(raster, randomTextured(seededRandom(1)))).toThrow("no texture today");
  });
});

// ── Against the plain version ──────────────────────────────────────────────────────────────────

interface TexturedTriangle {
  triangle: plain.Triangle;
  shades: plain.Three;
  corners: plain.TextureCorners;
}

function drawTextured(raster: Raster3D, { triangle, shades, corners }: TexturedTriangle): void {
  const { y, x, z } = triangle;
  // All arguments are plain numbers, so the compiler wouldn't notice ys and xs changing places
  // here.
  raster.drawTexturedTriangle(
    ...y,
    ...x,
    ...shades,
    ...corners.x,
    ...corners.y,
    ...corners.z,
    7,
    ...z,
  );
}

const three = (value: () => number): plain.Three => [value(), value(), value()];

/** Small, large, flat, distant, upside-down and partly outside. */
function randomTriangle({ between, oneIn }: Random): plain.Triangle {
  // In about one case of six the triangle may reach far beyond all sides of the raster, which is
  // only 61 by 43.
  const size = oneIn(6) ? 400 : between(1, 40);
  const left = between(-20, WIDTH);
  const top = between(-20, HEIGHT);
  const near = between(-5, 3000);
  const depth = oneIn(8) ? 0 : between(0, 900);
  const triangle = {
    x: three(() => left + between(-size, size)),
    y: three(() => top + between(-size, size)),
    z: three(() => near + between(0, depth)),
  };
  if (!oneIn(4)) return triangle;
  // All on one line, where only the rounding of the edges decides what is drawn.
  const steps = three(() => between(-3, 3));
  // Both axes share the same three steps, which keeps the corners on one line. With steps -3, 0
  // and 1, a start of 10 and a stride of 2 give 4, 10 and 12.
  const along = (start: number, stride: number): plain.Three => [
    start + steps[0] * stride,
    start + steps[1] * stride,
    start + steps[2] * stride,
  ];
  return { ...triangle, x: along(left, between(-9, 9)), y: along(top, between(-9, 9)) };
}

function randomTextured(random: Random): TexturedTriangle {
  const { between, oneIn } = random;
  const scale = oneIn(4) ? 2 ** between(1, 20) : 600;
  const point = () => between(-scale, scale);
  const z = three(() => between(50, 50 + scale));
  return {
    triangle: randomTriangle(random),
    shades: three(() => between(2, 126)),
    corners: { x: three(point), y: three(point), z },
  };
}

const ROUNDS = 150;

interface Variant {
  fill: "flat" | "gouraud" | "textured";
  /** Draw on pixels that the compiled fills can reach. */
  compiled?: boolean;
  skipDepthBuffering?: boolean;
  /**
   * When false, the plain version gets a field of view of 512 in place of the random one that the
   * raster holds.
   */
  drawTexturized?: boolean;
  smoothShading?: boolean;
}

it.each<Variant>([
  { fill: "flat" },
  { fill: "flat", compiled: true },
  { fill: "flat", skipDepthBuffering: true },
  { fill: "gouraud" },
  { fill: "gouraud", compiled: true },
  { fill: "gouraud", skipDepthBuffering: true },
  { fill: "gouraud", skipDepthBuffering: true, smoothShading: false },
  { fill: "gouraud", skipDepthBuffering: true, drawTexturized: false },
  { fill: "textured" },
  { fill: "textured", compiled: true },
  { fill: "textured", skipDepthBuffering: true, drawTexturized: false },
])(
  "random triangles are those of the plain version: %j",
  ({
    fill,
    compiled = false,
    skipDepthBuffering = false,
    drawTexturized = true,
    smoothShading = true,
  }) => {
    const random = seededRandom(4);
    const { between, oneIn, word } = random;
    const palette = Int32Array.from({ length: 65536 }, () => word() & 0xffffff);
    const pixels = compiled ? allocatePixels(WIDTH * HEIGHT) : new Int32Array(WIDTH * HEIGHT);
    // Without this check, a compiled variant whose pixels no kernel could reach would quietly test
    // the plain fill twice.
    expect(kernelOf(pixels) !== null).toBe(compiled);
    const target = new Raster2D(WIDTH, HEIGHT, pixels);
    const raster = new Raster3D(target);
    Object.assign(raster, { palette, skipDepthBuffering, drawTexturized, smoothShading });
    for (let round = 0; round < ROUNDS; round++) {
      target.resetClip();
      if (oneIn(3)) target.setClip(between(0, 9), between(0, 9), between(10, 60), between(10, 40));
      for (let at = 0; at < pixels.length; at++) pixels[at] = word() & 0xffffff;
      // Depths left from the round before would hide the new triangles.
      raster.clearDepth();
      raster.restrictEdges = !oneIn(3);
      raster.alpha = oneIn(2) ? 0 : between(1, 255);
      raster.depthCheck = !oneIn(3);
      raster.fieldOfView = between(200, 900);
      raster.originViewX = between(0, WIDTH);
      raster.originViewY = between(0, HEIGHT);
      const texels = Int32Array.from({ length: oneIn(9) ? 4096 : 16384 }, () =>
        oneIn(4) ? 0 : word() & 0xffffff,
      );
      const drawHoles = oneIn(4);
      raster.textureLoader = { getTexturePixels: () => texels, isTransparent: () => drawHoles };
      // Has to be taken after the settings above and before the first triangle. The slices are
      // copies, so that neither side draws into the other's pixels or depths.
      const scene: plain.Scene = {
        width: WIDTH,
        height: HEIGHT,
        pixels: target.pixels.slice(),
        depths: raster.depthBuffer.slice(),
        clipRight: target.clipRight,
        clipBottom: target.clipBottom,
        originX: raster.originViewX,
        originY: raster.originViewY,
        fieldOfView: drawTexturized ? raster.fieldOfView : 512,
        palette,
        restrictEdges: raster.restrictEdges,
        alpha: raster.alpha,
        depthCheck: raster.depthCheck,
        drawHoles,
        withDepth: !skipDepthBuffering,
      };

      // Nothing is cleared between the three, so later triangles meet the depths and colours of
      // earlier ones.
      for (let count = 0; count < 3; count++) {
        if (fill === "textured") {
          const textured = randomTextured(random);
          drawTextured(raster, textured);
          const { triangle, shades, corners } = textured;
          plain.textured(scene, triangle, shades, corners, texels);
        } else {
          const triangle = randomTriangle(random);
          const { y, x, z } = triangle;
          if (fill === "flat") {
            const rgb = word() & 0xffffff;
            raster.drawFlatTriangle(...y, ...x, rgb, ...z);
            plain.flat(scene, triangle, rgb);
          } else {
            const even = between(0, 65535);
            // In every third round the three corners share one colour, so that nothing changes
            // across the triangle.
            const hsl = three(() => (round % 3 === 0 ? even : between(0, 65535)));
            raster.drawGouraudTriangle(...y, ...x, ...hsl, ...z);
            // The other plain fill is the measure only without depth buffering and with at least
            // one of the two flags off; with smoothShading false, for example, it is hslGouraud,
            // and with both flags on it is gouraud.
            if (skipDepthBuffering && !(drawTexturized && smoothShading)) {
              plain.hslGouraud(scene, triangle, hsl, drawTexturized);
            } else {
              plain.gouraud(scene, triangle, hsl);
            }
          }
        }
      }
      // The depths are compared in the variants without depth buffering too, where a stray write
      // would otherwise go unseen.
      expect(firstDifference(target.pixels, scene.pixels), `pixels, round ${round}`).toBe("none");
      expect(firstDifference(raster.depthBuffer, scene.depths), `depths, ${round}`).toBe("none");
    }
  },
);
