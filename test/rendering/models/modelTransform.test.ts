/*
 * Checks the in-place changes to a model's vertices, measurements, face attributes and colours.
 * Most tests build a tiny model, call one or two functions and compare whole arrays, so rounding
 * and integer overflow are pinned down along with the plain result. Measurements are kept on the
 * model once taken, which makes the order of changing, resetting and measuring part of what is
 * tested. Hidden faces are compared with a slower search over random models.
 */
import { describe, expect, test } from "vitest";
import type { Model } from "../../../src/rendering/models/model";
import {
  calculateBoundingBox,
  calculateBounds,
  calculateDiagonals,
  filter,
  mirror,
  move,
  normalise,
  recolour,
  recolourPairs,
  resetBounds,
  rotate90,
  rotate180,
  rotate270,
  rotateAnimatedHue,
  rotateLitHue,
  rotateX,
  rotateY,
  rotateZ,
  scale,
  scaleT,
  setAlpha,
  shiftHue,
  updatePriorities,
} from "../../../src/rendering/models/modelTransform";
import type { Three } from "../modelFiles";
import { facesOf, modelOf, randomModel, verticesOf } from "../modelOf";

describe("geometry", () => {
  const quarter: Three = [0, 0, 100];
  // The rows fix how each function rounds. Scaling by 64 of 128 takes -101 to -50, toward zero,
  // but rotateZ takes -707.1 down to -708. An angle of 2048 is a full turn, so 256 + 2048 acts as
  // 256, an eighth.
  test.each<[string, (model: Model) => void, Three, Three]>([
    ["rotate90", rotate90, quarter, [100, 0, 0]],
    ["rotate180", rotate180, [1, 2, 3], [-1, 2, -3]],
    ["rotate270", rotate270, [1, 2, 3], [-3, 2, 1]],
    ["a quarter by the tables falls short", (m) => rotateY(m, 512), quarter, [99, 0, 0]],
    ["rotateX by an eighth", (m) => rotateX(m, 256 + 2048), [5, 1000, 0], [5, 707, 707]],
    ["rotateZ backwards", (m) => rotateZ(m, -256), [0, 1000, 5], [-708, 707, 5]],
    ["scaling truncates toward zero", (m) => scale(m, 64, 64, 128), [-101, 101, 7], [-50, 50, 7]],
    ["scaleT has the height last", (m) => scaleT(m, 128, 256, 384), [1, 1, 1], [1, 3, 2]],
    ["moving wraps", (m) => move(m, 1, 2, 3), [2 ** 31 - 1, 0, 0], [-(2 ** 31), 2, 3]],
  ])("%s", (_, change, from, to) => {
    // Starting with measurements that look taken shows that each change discards them: the type
    // must return to 0 and the extreme to -1.
    const model = modelOf([from], [], { boundsType: 1, extremeX: 5 });
    change(model);
    expect(verticesOf(model)).toEqual([to]);
    expect([model.boundsType, model.extremeX]).toEqual([0, -1]);
  });

  test("a mirrored model still shows the fronts of its faces", () => {
    const model = modelOf([[1, 2, 3]], [[0, 1, 2]]);
    // Negating z alone would turn every face inside out, so the first and last corners trade
    // places as well.
    mirror(model);
    expect([verticesOf(model), facesOf(model)]).toEqual([[[1, 2, -3]], [[2, 1, 0]]]);
  });

  test("only the vertices in use move", () => {
    const model = modelOf(
      [
        [1, 1, 1],
        [1, 1, 1],
      ],
      [],
      { verticesCount: 1 },
    );
    // The arrays hold two vertices but the count is 1. The first x goes from 1 to 2 and then to
    // -2, and the spare one keeps its 1.
    move(model, 1, 1, 1);
    rotate180(model);
    expect([...model.verticesX]).toEqual([-2, 1]);
  });
});

describe("bounds", () => {
  const diagonals = (model: Model) => [
    model.modelHeight,
    model.maxY,
    model.diagonal2DAboveOrigin,
    model.diagonal3DAboveOrigin,
    model.diagonal3D,
  ];
  const box = (model: Model) => [
    [model.centerX, model.centerY, model.centerZ],
    [model.extremeX, model.extremeY, model.extremeZ],
  ];
  const two: Three[] = [
    [30, -40, 0],
    [0, 10, 40],
  ];

  test("heights and radii are measured once for each change", () => {
    const model = modelOf(two, []);
    calculateDiagonals(model);
    // The radius on the ground is 40, from z. The root of 40² + 40² rounds up to 57, that of 40² +
    // 10² to 42, and the two add up to 99.
    expect(diagonals(model)).toEqual([40, 10, 40, 57, 99]);
    // Writing to a vertex directly doesn't mark the measurements as stale, so the next call still
    // reports a height of 40. Whoever edits coordinates by hand has to reset or normalise.
    model.verticesY[0] = -100;
    calculateDiagonals(model);
    expect(model.modelHeight).toBe(40);
    normalise(model);
    expect(diagonals(model)).toEqual([100, 10, 40, 108, 150]);
    resetBounds(model);
    model.verticesX[0] = 51;
    model.verticesZ[0] = 1;
    calculateDiagonals(model);
    // The root of 2602 is less than a hundredth above 51.
    expect(model.diagonal2DAboveOrigin).toBe(51);
  });

  test("a model so large that its squares wrap", () => {
    // 40000² + 40000² is 3,200,000,000, which wraps to a negative 32-bit number and never beats
    // the starting 0. The height involves no square and stays right.
    const model = modelOf([[40000, -60000, 40000]], []);
    calculateDiagonals(model);
    expect(diagonals(model)).toEqual([60000, 0, 0, 0, 0]);
  });

  // Half sizes below 32 are raised to 32 in x and z but not in y. The smallest x and z half sizes
  // grow from 32 to 40 for a model picked as a whole.
  test.each<[string, Three[], boolean, number[][]]>([
    [
      "two vertices",
      two,
      false,
      [
        [15, -15, 20],
        [32, 25, 32],
      ],
    ],
    [
      "picked as a whole",
      two,
      true,
      [
        [15, -15, 20],
        [40, 25, 40],
      ],
    ],
    [
      "nothing",
      [],
      false,
      [
        [0, 0, 0],
        [32, 0, 32],
      ],
    ],
    [
      "far from the origin, which is always inside",
      [
        [100, 0, 0],
        [200, 0, 0],
      ],
      false,
      [
        [100, 0, 0],
        [100, 0, 32],
      ],
    ],
  ])("the picking box of %s", (_, vertices, singleTile, expected) => {
    const model = modelOf(vertices, [], { singleTile });
    calculateBoundingBox(model, 0);
    expect(box(model)).toEqual(expected);
  });

  test("the picking box is turned with the model", () => {
    const model = modelOf([[0, 0, 1000]], []);
    // An eighth of a turn puts the vertex at 707, 707. With the origin included, the centre is 707
    // / 2 cut to 353, and the half size is rounded up to 354 so that the box still reaches the
    // vertex.
    calculateBoundingBox(model, 256);
    expect(box(model)).toEqual([
      [353, 0, 353],
      [354, 0, 354],
    ]);
  });

  test("extremes leave out what no face uses", () => {
    const model = modelOf(
      [
        [5, 1, 40000],
        [-7, 2, 3],
        [99, 99, 99],
      ],
      [],
      { highest: 2 },
    );
    // The fields named max receive the smallest values and those named min the largest. 40000 is
    // compared at full size and wraps to 16 bits only when stored; wrapped earlier, it would have
    // come out as the smallest z.
    calculateBounds(model);
    const { maxX667, minX667, maxY667, minY667, maxZ667, minZ667 } = model;
    expect([maxX667, minX667, maxY667, minY667, maxZ667, minZ667]).toEqual([
      -7,
      5,
      1,
      2,
      3,
      40000 - 65536,
    ]);
  });
});

describe("faces", () => {
  test("isolated faces are hidden: as comparing each face with each other finds them", () => {
    const hidden = (model: Model) => {
      const faces = facesOf(model);
      // A corner counts as shared only at the same position in both faces. Comparing the arrays by
      // identity keeps a face from touching itself.
      const touches = (a: Three, b: Three) => a !== b && a.some((corner, i) => corner === b[i]);
      return faces.map((face) => (faces.some((other) => touches(face, other)) ? 0 : -1));
    };
    for (const facesCount of [1, 5, 40, 80]) {
      const drawType = new Int32Array(facesCount);
      const model = { ...randomModel(facesCount, 100, facesCount), drawType };
      const expected = hidden(model);
      // Without a hidden face in the sample, the comparison would prove nothing about hiding.
      expect(expected).toContain(-1);
      filter(model);
      expect([...(model.triangleAlpha ?? [])]).toEqual(expected);
    }
  });

  test("isolated faces stay in models without draw types", () => {
    const shared = modelOf(
      [],
      [
        [0, 1, 2],
        [3, 1, 4],
      ],
      { drawType: new Int32Array(2) },
    );
    // Both faces have vertex 1 as their second corner, so neither is isolated and no alpha array
    // is created.
    filter(shared);
    expect(shared.triangleAlpha).toBeNull();
    const otherPositions = modelOf(
      [],
      [
        [0, 1, 2],
        [1, 2, 0],
      ],
    );
    // These faces share all their vertices, but none at the same position. The alpha array is
    // created, yet stays 0 because there are no draw types.
    filter(otherPositions);
    expect(otherPositions.triangleAlpha).toEqual(new Int8Array(2));
  });

  test("priorities and transparency", () => {
    const model = modelOf(
      [],
      [
        [0, 0, 0],
        [0, 0, 0],
      ],
    );
    updatePriorities(model);
    expect(model.renderPriorities).toEqual(new Int8Array([10, 10]));
    expect(() => setAlpha(model, 200)).toThrow(TypeError);
    model.triangleAlpha = new Int8Array(2);
    // 200 doesn't fit a signed byte and is stored as 200 - 256 = -56.
    setAlpha(model, 200);
    expect(model.triangleAlpha).toEqual(new Int8Array([-56, -56]));
  });

  test("colours are the same signed and unsigned", () => {
    const model = modelOf(
      [],
      [
        [0, 0, 0],
        [0, 0, 0],
      ],
      { colours: new Int16Array([-1, 5]) },
    );
    // The stored -1 matches 65535. The 40000 written in its place is found again by no pair below,
    // since the second list ends after one entry.
    recolour(model, 65535, 40000);
    recolourPairs(model, [5, 40000], [6]);
    expect(model.colours).toEqual(new Int16Array([40000, 6]));
  });
});

describe("hues", () => {
  // The hue takes the six bits above the lowest ten, so it runs from 0 to 63.
  const hsl = (hue: number, rest: number) => (hue << 10) | rest;
  const colours = () => Int16Array.of(hsl(10, 900), hsl(60, 5), -1, hsl(10, 900));
  const materials = Int16Array.of(-1, -1, -1, 7);
  const faces = Array.from({ length: 4 }, (): Three => [0, 0, 0]);

  test("shiftHue leaves textured faces and the colour 65535 alone", () => {
    const model = modelOf([], faces, { colours: colours(), materials });
    // Hues wrap at 64: 10 + 60 gives 6, and 60 + 60 gives 56.
    shiftHue(model, 60);
    expect(model.colours).toEqual(Int16Array.of(hsl(6, 900), hsl(56, 5), -1, hsl(10, 900)));
  });

  test("cycling faces keep up with the hue, lit colours included", () => {
    const model = modelOf([], faces, {
      colours: Int16Array.of(hsl(10, 900), hsl(10, 900), hsl(10, 900), hsl(10, 900)),
      coloursX: Int32Array.of(hsl(10, 1), hsl(10, 1), hsl(10, 1), hsl(10, 1)),
      coloursY: Int32Array.of(hsl(10, 2), 0, 0, hsl(10, 2)),
      coloursZ: Int32Array.of(hsl(10, 0), -1, -2, hsl(10, 3)),
    });
    const state = { faces: [0, 3, 9], base: 5 };
    // Only the difference from the last base is applied, 3 - 5 = -2, so hue 10 becomes 8. The
    // second call finds a difference of 0 and must change nothing.
    rotateAnimatedHue(model, state, 3);
    rotateAnimatedHue(model, state, 3);
    expect(state.base).toBe(3);
    expect(model.colours).toEqual(
      Int16Array.of(hsl(8, 900), hsl(8, 900), hsl(8, 900), hsl(10, 900)),
    );
    // The third lit colour decides what turns: with -1 only the first colour does, as on face 1,
    // and with -2 none does, as on face 2.
    expect(model.coloursX).toEqual(Int32Array.of(hsl(8, 1), hsl(8, 1), hsl(10, 1), hsl(10, 1)));
    expect(model.coloursY).toEqual(Int32Array.of(hsl(8, 2), 0, 0, hsl(10, 2)));
    // Black has no hue to turn.
    expect(model.coloursZ).toEqual(Int32Array.of(hsl(10, 0), -1, -2, hsl(10, 3)));
    // With a base of -1 and a range reaching past the four faces, the lit colour stays at hue 8.
    rotateAnimatedHue(model, { faces: [0, 99], base: -1 }, 9);
    expect(model.coloursX?.[0]).toBe(hsl(8, 1));
    expect(rotateLitHue(hsl(63, 128 + 1), 2)).toBe(hsl(1, 128 + 1));
  });
});
