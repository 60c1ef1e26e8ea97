/*
 * Compares hasPixels with what Raster3D really draws: it takes each front-facing triangle whose
 * corners lie on a 6 by 6 grid around a 3 by 3 raster, asks first and draws afterwards. A wrong no
 * fails at once, while a wrong yes only lowers the share of empty triangles that were recognised,
 * which has to stay above 0.4.
 */
import { expect, test } from "vitest";
import { isFrontFace } from "../../../src/rendering/models/drawing/projection";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { hasPixels } from "../../../src/rendering/triangles/hasPixels";
import { Raster3D } from "../../../src/rendering/triangles/Raster3D";

test("triangles said to have no pixels draw none, and many of those that draw none are known", () => {
  const raster = new Raster3D(new Raster2D(3, 3));
  const { pixels } = raster.target;
  raster.restrictEdges = true;
  raster.depthCheck = false;
  const places = Array.from({ length: 36 }, (_, at) => [(at % 6) - 1, Math.floor(at / 6) - 1]);
  let unseen = 0;
  let known = 0;
  for (const [xa, ya] of places) {
    for (const [xb, yb] of places) {
      for (const [xc, yc] of places) {
        if (!isFrontFace(xa, ya, xb, yb, xc, yc)) continue;
        const corners = [ya, yb, yc, xa, xb, xc] as const;
        const isKnown = !hasPixels(raster, ...corners);
        raster.drawFlatTriangle(...corners, 1, 50, 50, 50);
        const isSeen = pixels.includes(1);
        // Only a triangle that was seen leaves anything to wipe before the next one.
        if (isSeen) pixels.fill(0);
        else unseen++;
        if (isKnown) known++;
        if (isKnown && isSeen) expect.fail(`${corners} has pixels`);
      }
    }
  }
  expect(known / unseen).toBeGreaterThan(0.4);
});
