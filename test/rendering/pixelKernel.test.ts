/*
 * Checks that the built kernel matches its source and that its memory is shared out correctly.
 * Rasters over the same pixels must not overwrite each other's depths, and textures copied into
 * that memory must be renewed when their source says so.
 */
import { readFileSync } from "node:fs";
import { expect, it } from "vitest";
import { allocatePixels, kernelOf } from "../../src/rendering/PixelKernel";
import { Raster2D } from "../../src/rendering/Raster2D";
import { Raster3D } from "../../src/rendering/Raster3D";
import { compileKernel, KERNEL_MODULE } from "../../tools/buildKernel";

it("is the one that its source compiles to", async () => {
  expect(readFileSync(KERNEL_MODULE, "utf8")).toBe(await compileKernel());
});

it("gives each raster over the same pixels depths of its own, while there is room", () => {
  const target = new Raster2D(8, 8, allocatePixels(65));
  const rasters = Array.from({ length: 6 }, () => new Raster3D(target));
  // All buffers are filled before one is read, so any overlap would show a later raster's number.
  for (const [depth, raster] of rasters.entries()) raster.depthBuffer.fill(depth);
  expect(rasters.map(({ depthBuffer }) => depthBuffer[63])).toEqual([0, 1, 2, 3, 4, 5]);
  expect(rasters.map(({ depthBuffer }) => depthBuffer.buffer === target.pixels.buffer)).toEqual([
    ...[true, true, true, true],
    ...[false, false],
  ]);
});

it("draws a texture as it is now, copying it only when the source says that it changed", () => {
  const kernel = kernelOf(allocatePixels(64));
  const texels = new Int32Array(128 * 128).fill(1);
  const source = { getTexturePixels: () => texels, isTransparent: () => false, revision: 1 };
  const copied = (from = source) => {
    const address = kernel?.addressOf(texels, 7, from) ?? 0;
    // Without a kernel this throws, as an empty buffer has no room for one number.
    return new Int32Array(kernel?.pixels.buffer ?? new ArrayBuffer(0), address, 1)[0];
  };
  expect(copied()).toBe(1);
  texels.fill(2);
  expect(copied()).toBe(1);
  source.revision++;
  expect(copied()).toBe(2);
  texels.fill(3);
  // The spread makes a new source with the same revision, so a copy is tied to the source object
  // too.
  expect(copied({ ...source })).toBe(3);
});
