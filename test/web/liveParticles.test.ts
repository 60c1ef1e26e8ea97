/*
 * Draws one particle before and after the scene's origin moves and compares the pixels. Moving the
 * camera by the same distance should leave the picture as it was, provided that rebase moves the
 * particle too.
 */
import { expect, test } from "vitest";
import { definitionForParticleId, newParticle } from "../../src/rendering/models/drawing/particles";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../src/rendering/triangles/Raster3D";
import { LiveParticles } from "../../web/wiring/LiveParticles";

/** What shows of a particle once the scene begins so many tiles farther east and north, and the camera with it. */
function seenAfter(east: number, north: number): string {
  const definition = definitionForParticleId(0);
  if (!definition) throw new Error("no particles");
  const particles = new LiveParticles(() => true);
  particles.rebase(3200, 3200);
  const position = { x: 6000, y: -300, z: 6500 };
  // The fixed 0.5 takes the place of chance, so that each call makes the same particle.
  particles.addParticle(newParticle(definition, position, 0, () => 0.5));
  particles.rebase(3200 + east, 3200 + north);
  const raster = new Raster3D(new Raster2D(64, 48));
  // A tile is 128 units: 8 tiles east turn x from 6000 into 4976, and 16 tiles south turn y into
  // 8048.
  const [x, y] = [6000 - east * 128, 6000 - north * 128];
  particles.blend(raster, { x, y, z: -300, pitch: 0, yaw: 0 });
  return raster.target.pixels.join("");
}

test("particles stay where they are in the world when the scene begins at another tile", () => {
  const before = seenAfter(0, 0);
  // Without a pixel that isn't zero, two empty pictures would pass as equal.
  expect(before).toMatch(/[1-9]/);
  expect(seenAfter(8, -16)).toBe(before);
});
