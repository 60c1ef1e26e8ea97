/*
 * Checks how a model's vertices are shifted to suit sloping ground. A small post is placed on a
 * corner in the middle of an evenly sloping scene, fitted in one of several ways, and its heights
 * are compared with hand-worked values. Height grows towards negative y, so ground that rises
 * eastward has falling numbers. The model is changed in place, which is why each test makes a new
 * post.
 */
import { describe, expect, it } from "vitest";
import { contourModel } from "../../../src/definitions/models/modelContour";
import { modelOf, verticesOf } from "../../rendering/modelOf";

/** The ground rises by half a unit for each unit eastward; the scene's last corners are at 0. */
const slope = (height: number) =>
  Array.from({ length: 105 }, (_, x) =>
    Int32Array.from({ length: 105 }, (_, y) => (x > 103 || y > 103 ? 0 : height - x * 64)),
  );
const GROUND = slope(0);
const ABOVE = slope(-240);
const CENTRE = 50 * 128;
/**
 * This is the ground's own height at CENTRE, so a vertex straight above that point isn't shifted.
 */
const HEIGHT = -50 * 64;

/** A post 100 high on a foot, and a vertex halfway up. */
const post = (changes = {}) =>
  modelOf(
    [
      [64, 0, 0],
      [-64, 0, 0],
      [0, -50, 0],
      [64, -100, 0],
    ],
    [],
    { highest: 4, ...changes },
  );
const MIDDLE = true;
const HALF = 0x8000;

describe("fitting models to the ground", () => {
  // At x = 64 the ground is 32 higher, hence -32 for the foot. Hanging brings the top to the plane
  // above: -100 - 240 - 32 + 100 = -272. Stretching spreads the 240 between the planes over the
  // height, so the vertex halfway up gets 120.
  it.each([
    { how: "follow", type: 0, middle: false, heights: [-32, 32, -50, -132] },
    { how: "follow below half", type: HALF, middle: false, heights: [-32, 32, -50, -100] },
    { how: "follow", type: 1, middle: MIDDLE, heights: [-32, 32, -50, -132] },
    { how: "follow below half", type: 2, middle: MIDDLE, heights: [-32, 32, -50, -100] },
    { how: "hang", type: 4, middle: MIDDLE, heights: [-172, -108, -190, -272] },
    { how: "stretch", type: 5, middle: MIDDLE, heights: [-32, 32, -120, -272] },
    { how: "stay", type: 6, middle: MIDDLE, heights: [0, 0, -50, -100] },
  ])("vertices $how (type $type)", ({ type, middle, heights }) => {
    const model = post();
    // With type 2 the threshold comes in the angle, while the vintage form carries it in the type
    // itself.
    const options = { contourAngle: type === 2 ? HALF : 0, otherTiles: ABOVE };
    const fitted = contourModel(model, GROUND, CENTRE, HEIGHT, CENTRE, type, middle, options);
    expect(fitted).toBe(model);
    expect([...model.verticesY]).toEqual(heights);
  });

  it("measures a merged model, of which the used vertices aren't known", () => {
    // With highest at 0 the height must be found from the vertices; the outcome has to equal that
    // of the "stretch" row above.
    const model = post({ highest: 0 });
    const options = { otherTiles: ABOVE };
    contourModel(model, GROUND, CENTRE, HEIGHT, CENTRE, 5, MIDDLE, options);
    expect([...model.verticesY]).toEqual([-32, 32, -120, -272]);
  });

  it("tilts a model as a whole and sets it on the lower corners", () => {
    const model = post();
    const side = 32;
    const contourAngle = side | (side << 8);
    contourModel(model, GROUND, CENTRE, HEIGHT, CENTRE, 3, MIDDLE, { contourAngle });
    const [east, west, , top] = verticesOf(model);
    // A slope of 1 in 2: 64 along it are 57 across and 29 up, give or take the rounding.
    expect(Math.abs(east[0] - 57) + Math.abs(east[1] + 29)).toBeLessThanOrEqual(2);
    expect(Math.abs(west[0] + 57) + Math.abs(west[1] - 29)).toBeLessThanOrEqual(2);
    // Foot and top share the same x, so their distance must stay 100 if the post is turned rather
    // than sheared. A precision of -0.5 allows a difference of about 1.6.
    expect(Math.hypot(top[0] - east[0], top[1] - east[1])).toBeCloseTo(100, -0.5);
  });

  // The post reaches 64 to each side: from x = 60 that is -4, outside the scene, and from the far
  // spot it touches corner 104. A height of 7 doesn't match the ground, so any fitting would show.
  it.each([
    { why: "on flat ground", x: CENTRE, height: 0, tiles: slope(0).map((row) => row.fill(0)) },
    { why: "over the scene's edge", x: 60, height: 7, tiles: GROUND },
    { why: "over the far edge", x: 103 * 128 + 64, height: 7, tiles: GROUND },
    { why: "without a plane above", x: CENTRE, height: 7, tiles: GROUND, type: 4 },
  ])("leaves a model level $why", ({ x, height, tiles, type = 1 }) => {
    const model = post();
    contourModel(model, tiles, x, height, CENTRE, type, MIDDLE);
    expect(verticesOf(model)).toEqual(verticesOf(post()));
  });

  it("leaves a vintage model level that has no height to take a share of", () => {
    // The vertex stands where the ground is 32 higher, so plain following would give -32. With a
    // model height of 0 there is nothing to divide by, and it stays put.
    const model = modelOf([[64, 0, 0]], []);
    contourModel(model, GROUND, CENTRE, HEIGHT, CENTRE, HALF, !MIDDLE);
    expect([...model.verticesY]).toEqual([0]);
  });
});
