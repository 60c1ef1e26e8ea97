/*
 * Compares the visibility tables with a projection worked out here from first principles, and
 * checks how tables are kept and looked up. A table answers for a pitch, a yaw and a tile relative
 * to the camera's own.
 */
import { expect, test } from "vitest";
import { EXACT_COSINE, EXACT_SINE } from "../../../src/core/trig";
import { orbit } from "../../../src/scene/camera/cameraFrame";
import {
  buildVisibilityMap,
  cameraHeightSamples,
  visibilityMapFor,
} from "../../../src/scene/walk/visibility";
import { seededRandom } from "../../rendering/random";

test("every tile that shows on the screen is in the table, whatever the zoom", () => {
  const [width, height] = [512, 334];
  const map = visibilityMapFor(width, height);
  const { between } = seededRandom(2);
  let seen = 0;
  for (let tries = 0; tries < 50000; tries++) {
    const [pitch, yaw, zoom] = [between(128, 383), between(0, 2047), between(195, 800)];
    const focal = { x: 6656 + between(0, 127), y: 6656 + between(0, 127) };
    const camera = orbit(focal, 0, pitch, yaw);
    const [x, y] = [between(-24, 23), between(-24, 23)];
    // Takes a random point in the tile that lies x, y from the camera's tile, relative to the
    // camera itself.
    const east = ((camera.x >> 7) + x) * 128 + between(0, 127) - camera.x;
    const north = ((camera.y >> 7) + y) * 128 + between(0, 127) - camera.y;
    const down = between(-200, 200) - camera.z;

    // The tables hold sines scaled by 65536, so dividing gives plain fractions.
    const [sin, cos] = [EXACT_SINE[yaw] / 65536, EXACT_COSINE[yaw] / 65536];
    const [pitchSin, pitchCos] = [EXACT_SINE[pitch] / 65536, EXACT_COSINE[pitch] / 65536];
    // Turns by the yaw first and by the pitch next; dividing by the depth then gives the place on
    // the screen from its centre.
    const ahead = north * cos - east * sin;
    const depth = down * pitchSin + ahead * pitchCos;
    const column = ((north * sin + east * cos) * zoom) / depth;
    const row = ((down * pitchCos - ahead * pitchSin) * zoom) / depth;
    // Points nearer than 50 or outside the screen prove nothing, since the table may hold more
    // than is visible.
    if (depth < 50 || Math.abs(column) > width / 2 || Math.abs(row) > height / 2) continue;
    seen++;
    const at = (x + map.tileDrawDistance) * map.span + y + map.tileDrawDistance;
    expect(map.renderArea(pitch, yaw)[at], `${x}, ${y} at ${pitch}, ${yaw}`).toBe(1);
  }
  // Guards against a test that passes because nearly all points were skipped.
  expect(seen).toBeGreaterThan(1000);
});

test("a table is kept for the size that it was made for, and pitches beyond it count as its last", () => {
  const map = visibilityMapFor(300, 200);
  expect(visibilityMapFor(300, 200)).toBe(map);
  // A pitch of 100 falls back to slice 0 and one of 400 to slice 7. Yaw goes in steps of 64, so
  // 2047 is step 31.
  expect(map.renderArea(100, 2047)).toBe(map.slice(0, 31));
  expect(map.renderArea(400, 64)).toBe(map.slice(7, 1));
  expect(cameraHeightSamples()).toEqual([437, 575, 724, 881, 1044, 1209, 1374, 1535, 1690]);
});

test("a host chooses how far its table reaches, and the last row and column stay empty", () => {
  // A reach of 5 gives a span of 2 * 5 + 1 = 11, with the camera at index 5 and the empty edge at
  // index 10.
  const map = buildVisibilityMap(0, 0, { width: 512, height: 334 }, cameraHeightSamples(), 5);
  const row = (x: number) => Array.from({ length: map.span }, (_, y) => map.visible(0, 0, x, y));
  expect(map.span).toBe(11);
  expect(row(5)).toContain(true);
  expect(row(5).at(-1)).toBe(false);
  expect(row(10)).not.toContain(true);
});
