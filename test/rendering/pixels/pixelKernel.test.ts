/*
 * Holds the compiled WebAssembly fills to the results of the loops in plain script. The comparing
 * tests build two rasters of one size, one over pixels from allocatePixels and one over an
 * ordinary array, feed both the same seeded random calls and expect no difference after each
 * round. The others cover the kernel's file, its start under a size limit, a useless field of
 * view, and which depths and textures lie in its memory.
 */
import { readFileSync } from "node:fs";
import { afterEach, expect, it, vi } from "vitest";
import { allocatePixels, kernelOf } from "../../../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import * as sprites from "../../../src/rendering/sprites/sprite";
import { rotateSprite } from "../../../src/rendering/sprites/spriteRotate";
import { DEPTH_FAR, Raster3D } from "../../../src/rendering/triangles/Raster3D";
import { compileKernel, KERNEL_MODULE } from "../../../tools/buildKernel";
import { firstDifference } from "../firstDifference";
import { seededRandom } from "../random";

it("is the one that its source compiles to", async () => {
  expect(readFileSync(KERNEL_MODULE, "utf8")).toBe(await compileKernel());
});

// Undone after every test, also a failed one, so that the stubbed WebAssembly doesn't reach the
// tests that follow.
afterEach(() => vi.unstubAllGlobals());

it("runs in browsers that compile no more than 4 KB while a page waits", async () => {
  // An Instance is given only a Module, which doesn't tell its size, so the length of the bytes is
  // noted here when the Module is built.
  const sizes = new WeakMap<WebAssembly.Module, number>();
  // A module that wasn't built through the class below has no noted size and counts as too large.
  const allow = (size = Number.POSITIVE_INFINITY) => {
    if (size > 4096) throw new RangeError("disallowed on the main thread");
  };
  class Module extends WebAssembly.Module {
    constructor(bytes: Uint8Array<ArrayBuffer>) {
      allow(bytes.length);
      super(bytes);
      sizes.set(this, bytes.length);
    }
  }
  class Instance extends WebAssembly.Instance {
    constructor(module: WebAssembly.Module, imports: WebAssembly.Imports) {
      allow(sizes.get(module));
      super(module, imports);
    }
  }
  vi.stubGlobal("WebAssembly", { Module, Instance, Memory: WebAssembly.Memory });
  // Without this the import would return the module loaded at the top, which may have made its
  // kernel before the stubs were in place.
  vi.resetModules();
  const fresh = await import("../../../src/rendering/pixels/PixelKernel");
  expect(fresh.kernelOf(fresh.allocatePixels(64))).not.toBeNull();
});

it("rounds, cuts and ends long spans as the fills in plain script do", () => {
  const { between, oneIn, word } = seededRandom(3);
  const three = (value: () => number): [number, number, number] => [value(), value(), value()];
  // The lowest bit is set, so that no texel is 0.
  const texels = Int32Array.from({ length: 128 * 128 }, () => (word() & 0xffffff) | 1);
  const source = {
    getTexturePixels: () => texels,
    isTransparent: () => false,
    revisionOf: () => 1,
  };
  const rasters = [allocatePixels(300 * 6), new Int32Array(300 * 6)].map(
    (pixels) => new Raster3D(new Raster2D(300, 6, pixels)),
  );
  const [compiled, plain] = rasters;
  for (let round = 0; round < 12000; round++) {
    // Steps over distances of powers of two fall halfway between two floats, and depths around such
    // a power change how fine the floats are. Some columns lie at the end of the fixed-point range.
    const reach = oneIn(8) ? 1024 : 1;
    // Depths lie within 2 of a power of two between 2 and 262144.
    const near = 2 ** between(1, 18);
    // Rows from -1 to 7 reach past a raster 6 high, so triangles are also cut at its top and
    // bottom.
    const y = three(() => between(-1, 7));
    const x = three(() => 32 * reach * between(-1, 10));
    const z = three(() => near + between(-2, 2));
    const corners = three(() => between(-500, 500));
    const restrictEdges = oneIn(2);
    const depthCheck = oneIn(2);
    for (const raster of rasters) {
      raster.textureLoader = source;
      raster.restrictEdges = restrictEdges;
      raster.depthCheck = depthCheck;
      raster.clearDepth();
      // The pixels carry over from round to round, while the depths start afresh. Of every four
      // rounds one is flat, one textured and two are Gouraud.
      if (round % 4 === 0) raster.drawFlatTriangle(...y, ...x, round, ...z);
      else if (round % 4 > 1) raster.drawGouraudTriangle(...y, ...x, 99, 9999, 64000, ...z);
      else raster.drawTexturedTriangle(...y, ...x, 9, 60, 120, ...corners, ...x, ...z, 7, ...z);
    }
    const { pixels } = compiled.target;
    expect(firstDifference(pixels, plain.target.pixels), `pixels, ${round}`).toBe("none");
    expect(firstDifference(compiled.depthBuffer, plain.depthBuffer), `depths, ${round}`).toBe(
      "none",
    );
  }
});

it("draws no texture, rather than end the frame, without a field of view", () => {
  const target = new Raster2D(8, 8, allocatePixels(64));
  const raster = new Raster3D(target);
  const texels = new Int32Array(128 * 128).fill(1);
  raster.textureLoader = { getTexturePixels: () => texels, isTransparent: () => false };
  // 500 comes last as the counter-check: the same triangle does reach pixel 0 once the field of
  // view is usable.
  for (const fieldOfView of [0, Number.NaN, Number.POSITIVE_INFINITY, 500]) {
    raster.fieldOfView = fieldOfView;
    raster.drawTexturedTriangle(
      ...([0, 0, 8, 0, 8, 0, 128, 128, 128] as const),
      ...([0, 9, 0, 0, 0, 9, 50, 50, 50] as const),
      ...([7, 50, 50, 50] as const),
    );
    expect(target.pixels[0]).toBe(fieldOfView === 500 ? 1 : 0);
  }
});

it("copies and blends pictures as the loops in plain script do, kept in its memory or not", () => {
  const { between, oneIn, word } = seededRandom(5);
  const [compiled, plain] = [allocatePixels(101 * 97), new Int32Array(101 * 97)].map(
    (pixels) => new Raster2D(101, 97, pixels),
  );
  // Words at the ends of the byte ranges: all bits clear, all set, only the top byte clear, only
  // the top byte set, and one ordinary colour with a top byte of 0.
  const telling = [0, -1, 0xffffff, -0x1000000, 0x123456];
  const blitters = [
    ...[sprites.drawSpriteBlended, sprites.drawSpriteWithOpacity],
    ...[sprites.drawSpritePaddedAlpha, sprites.blitGlow, sprites.drawSprite],
  ];
  for (let round = 0; round < 400; round++) {
    const [width, height] = [between(40, 101), between(50, 97)];
    const pixels = Int32Array.from({ length: width * height }, () =>
      oneIn(4) ? telling[between(0, 4)] : word(),
    );
    const picture = sprites.imageSprite({ width, height, pixels });
    const sprite = oneIn(2) ? sprites.keepSprite(picture) : picture;
    // The picture may stick out by up to 9 pixels on any side: at width 40, x goes from -9 to 70,
    // and 70 + 40 is 9 more than the raster's 101 columns.
    const place = [between(-9, 110 - width), between(-9, 106 - height)] as const;
    const opacity = [0, 128, 255, 256, 300][between(0, 4)];
    for (const raster of [compiled, plain]) {
      blitters[round % blitters.length](raster, sprite, ...place, opacity);
    }
    expect(firstDifference(compiled.pixels, plain.pixels), `round ${round}`).toBe("none");
  }
});

it("mixes a colour into rectangles as the loop in plain script does", () => {
  const { between, word } = seededRandom(6);
  const compiled = new Raster2D(61, 37, allocatePixels(61 * 37));
  const plain = new Raster2D(61, 37);
  for (let round = 0; round < 400; round++) {
    const box = [between(-5, 50), between(-5, 30), between(0, 60), between(0, 40)] as const;
    const [colour, opacity] = [word(), between(0, 256)];
    for (const raster of [compiled, plain]) raster.fillRect(...box, colour, opacity);
    expect(firstDifference(compiled.pixels, plain.pixels), `round ${round}`).toBe("none");
    // A fresh word in both rasters keeps giving later rectangles new colours to mix with.
    compiled.pixels[round] = plain.pixels[round] = word();
  }
});

it("turns a picture that it keeps as the loop in plain script does, up to the first sample outside", () => {
  const { between, oneIn, word } = seededRandom(7);
  const compiled = new Raster2D(60, 50, allocatePixels(60 * 50));
  const plain = new Raster2D(60, 50);
  for (let round = 0; round < 400; round++) {
    const [width, height] = [between(20, 60), between(20, 60)];
    let pixel = 0;
    // A new colour comes up about once in four pixels, so the picture consists of short runs of
    // equal pixels.
    const pixels = Int32Array.from({ length: width * height }, () => {
      if (oneIn(4)) pixel = word();
      return pixel;
    });
    const picture = sprites.imageSprite({ width, height, pixels });
    const starts = Array.from({ length: 40 }, () => between(0, 5));
    const lengths = Array.from({ length: 40 }, () => between(-1, 40));
    const [angle, zoom] = [between(0, 2047), between(60, 400)];
    const [x, y] = [between(0, width), between(0, height)];
    for (const raster of [compiled, plain]) {
      // Only the compiled raster gets the kept picture; the plain one turns the picture as it was
      // made.
      const sprite = raster === compiled ? sprites.keepSprite(picture) : picture;
      rotateSprite(raster, sprite, 40, angle, lengths, zoom, starts, y, 5, 9, 40, x);
    }
    expect(firstDifference(compiled.pixels, plain.pixels), `round ${round}`).toBe("none");
  }
});

it("gives each raster over the same pixels depths of its own, and those in use the compiled fills", () => {
  const target = new Raster2D(8, 8, allocatePixels(65));
  // Depths that share the memory of the pixels are within reach of the compiled fills.
  const isCompiled = ({ depthBuffer }: Raster3D) => depthBuffer.buffer === target.pixels.buffer;
  const rasters = Array.from({ length: 6 }, () => new Raster3D(target));
  const [first] = rasters;
  // The first raster is used again in each pass, so it keeps its place in the kernel's memory,
  // which here holds the depths of four rasters. At the end 0, 3, 4 and 5 lie there, while 1 and
  // 2, unused for longest, don't.
  for (const [depth, raster] of rasters.entries()) {
    first.clearDepth();
    expect(isCompiled(first)).toBe(true);
    raster.depthBuffer.fill(depth);
  }
  // The depths of 1 and 2 survive outside that memory. The first holds DEPTH_FAR because each
  // later pass clears what pass 0 wrote.
  expect(rasters.map(({ depthBuffer }) => depthBuffer[63])).toEqual([DEPTH_FAR, 1, 2, 3, 4, 5]);
  expect(rasters.map(isCompiled)).toEqual([true, false, false, true, true, true]);
  // Using 1 brings it back in, and 3, by now unused for longest, goes out.
  rasters[1].clearDepth();
  expect(rasters.map(isCompiled)).toEqual([true, true, false, false, true, true]);
});

it("draws a texture as it is now, copying it only when the source says that it changed", () => {
  const kernel = kernelOf(allocatePixels(64));
  const texels = new Int32Array(128 * 128).fill(1);
  let revision = 1;
  const source = {
    getTexturePixels: () => texels,
    isTransparent: () => false,
    revisionOf: () => revision,
  };
  const copied = (from = source) => {
    const address = kernel?.textures.addressOf(texels, 7, from) ?? 0;
    // Without a kernel the view would be laid over an empty buffer and throw, so the test can't
    // pass by mistake.
    return new Int32Array(kernel?.pixels.buffer ?? new ArrayBuffer(0), address, 1)[0];
  };
  expect(copied()).toBe(1);
  texels.fill(2);
  // The copy still holds 1, since the revision hasn't moved.
  expect(copied()).toBe(1);
  revision++;
  expect(copied()).toBe(2);
  texels.fill(3);
  // Another source object with the same functions and the same revision, 2, makes it copy again: a
  // revision counts only within one source.
  expect(copied({ ...source })).toBe(3);
});
