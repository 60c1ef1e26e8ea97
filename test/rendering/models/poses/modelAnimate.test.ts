import { describe, expect, test } from "vitest";
import {
  applyFrame,
  blendFrames,
  createBones,
  invert,
  mixFrames,
  newSkeleton,
} from "../../../../src/rendering/models/poses/modelAnimate";
import type { SeqBase, SeqFrame } from "../../../../src/rendering/models/poses/seqFrame";
import type { Three } from "../../modelFiles";
import { modelOf, verticesOf } from "../../modelOf";
import { product, turn } from "../../plainMatrix";
import { seededRandom } from "../../random";

const ORIGIN = 0;
const TRANSLATE = 1;
const ROTATE = 2;
const SCALE = 3;
const FADE = 5;

/** Slots of these kinds; each moves the group of its label. */
const baseOf = (...slots: readonly (readonly [type: number, ...labels: number[]])[]): SeqBase => ({
  types: Int32Array.from(slots, ([type]) => type),
  labels: slots.map(([, ...labels]) => Int32Array.from(labels)),
});

type Step = readonly [slot: number, x: number, y: number, z: number];

const frameOf = (base: SeqBase, ...steps: readonly Step[]): SeqFrame => {
  const column = (at: 0 | 1 | 2 | 3) => Int32Array.from(steps, (step) => step[at]);
  return { base, count: steps.length, bases: column(0), x: column(1), y: column(2), z: column(3) };
};

/** A model whose vertices carry these labels, with its skeleton. */
function labelled(vertices: readonly Three[], labels: readonly number[], alpha: number[] = []) {
  const model = modelOf(
    vertices,
    alpha.map(() => [0, 0, 0]),
    {
      vertexLabels: Int32Array.from(labels),
      faceLabels: Int32Array.from(alpha.keys()),
      triangleAlpha: Int8Array.from(alpha),
    },
  );
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  return { model, skeleton };
}

/** What a frame makes of vertices with the labels 0, 1, 2… */
function posed(vertices: readonly Three[], frame: SeqFrame): Three[] {
  const { model, skeleton } = labelled(vertices, [...vertices.keys()]);
  applyFrame(model, skeleton, frame);
  return verticesOf(model);
}

test("labels turned round give a group for each, in order", () => {
  const groups = invert([2, -1, 0, 2, 5], 4);
  expect(groups.map((group) => [...group])).toEqual([[2], [], [0, 3]]);
});

describe("transforms", () => {
  test("move the vertices of their labels only", () => {
    const base = baseOf([TRANSLATE, 0, 2, 9], [7, 1]);
    const frame = frameOf(base, [0, 1, 2, 3], [1, 50, 50, 50]);
    expect(
      posed(
        [
          [0, 0, 0],
          [0, 0, 0],
          [5, 5, 5],
        ],
        frame,
      ),
    ).toEqual([
      [1, 2, 3],
      [0, 0, 0],
      [6, 7, 8],
    ]);
  });

  test("scale about the middle of the origin's vertices, moved by its own values", () => {
    const base = baseOf([ORIGIN, 0, 1], [SCALE, 2]);
    const frame = frameOf(base, [0, 10, 0, 0], [1, 64, 256, 128]);
    // The middle lies at (15, 1, 0), so the origin at (25, 1, 0).
    expect(
      posed(
        [
          [10, 0, 0],
          [20, 3, 0],
          [0, 11, 7],
        ],
        frame,
      )[2],
    ).toEqual([13, 21, 7]);
    const nowhere = frameOf(baseOf([ORIGIN, 9], [SCALE, 0]), [0, 10, 20, 30], [1, 0, 0, 0]);
    expect(posed([[1, 2, 3]], nowhere)).toEqual([[10, 20, 30]]);
  });

  test("turn about the origin: z first, then x, then y", () => {
    const { between } = seededRandom(111);
    const radians = (angle: number) => (angle * Math.PI) / 1024;
    for (let round = 0; round < 100; round++) {
      const [x, y, z] = [between(0, 2047), between(0, 2047), between(0, 2047)];
      const vertex: Three = [between(-200, 200), between(-200, 200), between(-200, 200)];
      const origin: Three = [between(-50, 50), between(-50, 50), between(-50, 50)];
      const frame = frameOf(baseOf([ORIGIN, 9], [ROTATE, 0]), [0, ...origin], [1, x, y, z]);
      const [turned] = posed([vertex], frame);
      const rotation = product(
        product(turn(2, -radians(z)), turn(0, radians(x))),
        turn(1, radians(y)),
      );
      const [expected] = product([[...vertex.map((v, k) => v - origin[k]), 1]], rotation);
      turned.forEach((place, axis) => {
        expect(Math.abs(place - origin[axis] - expected[axis])).toBeLessThan(3);
      });
    }
  });

  test("fade faces between opaque and gone", () => {
    const base = baseOf([FADE, 0, 1], [FADE, 2]);
    const { model, skeleton } = labelled([[0, 0, 0]], [0], [0, 100, 100]);
    applyFrame(model, skeleton, frameOf(base, [0, 40, 0, 0], [1, -40, 0, 0]));
    expect([...(model.triangleAlpha ?? [])]).toEqual([-1, -1, 0]);
  });
});

describe("a frame on its way to the next", () => {
  const base = baseOf([TRANSLATE, 0], [ROTATE, 1], [SCALE, 2]);
  const vertices: Three[] = [
    [0, 0, 0],
    [0, 0, 1000],
    [100, 100, 100],
  ];

  function blended(frame: SeqFrame, next: SeqFrame | null, end: number, cycle: number) {
    const { model, skeleton } = labelled(vertices, [0, 1, 2]);
    const errors: unknown[] = [];
    blendFrames(model, skeleton, frame, next, end, cycle, (error) => errors.push(error));
    return { places: verticesOf(model), errors };
  }
  const now = frameOf(base, [0, 10, -10, 0], [1, 0, 100, 0], [2, 64, 128, 256]);

  test.each<[string, SeqFrame, Step[]]>([
    [
      "goes the short way round",
      frameOf(base, [0, 20, -21, 0], [1, 0, 2000, 0], [2, 128, 128, 128]),
      [
        [0, 15, -15, 0],
        [1, 0, 26, 0],
        [2, 96, 128, 192],
      ],
    ],
    [
      "goes back to rest where the next has nothing",
      frameOf(base),
      [
        [0, 5, -5, 0],
        [1, 0, 50, 0],
        [2, 96, 128, 192],
      ],
    ],
  ])("%s", (_, next, steps) => {
    expect(blended(now, next, 2, 1).places).toEqual(posed(vertices, frameOf(base, ...steps)));
  });

  test("stays as it is beside a frame of another base, and when there is no time", () => {
    const other = frameOf(baseOf([TRANSLATE, 0]), [0, 90, 90, 90]);
    const plain = posed(vertices, now);
    expect(blended(now, other, 2, 1)).toEqual({ places: plain, errors: [] });
    expect(blended(now, null, 2, 1)).toEqual({ places: plain, errors: [] });
    const noTime = blended(now, frameOf(base), 0, 0);
    expect(noTime).toEqual({ places: plain, errors: [new RangeError("/ by zero")] });
  });
});

describe("two animations mixed", () => {
  const base = baseOf([ORIGIN, 0], [TRANSLATE, 0], [TRANSLATE, 1], [SCALE, 1]);
  const all = (value: number) =>
    frameOf(base, [0, 0, 0, 0], [1, value, 0, 0], [2, value, 0, 0], [3, 128, 128, 128]);

  function mixed(interleave: number[] | null, secondary: SeqFrame | null, primary = all(10)) {
    const { model, skeleton } = labelled(
      [
        [0, 0, 0],
        [0, 0, 0],
      ],
      [0, 1],
    );
    const errors: unknown[] = [];
    mixFrames(model, skeleton, interleave, secondary, primary, (error) => errors.push(error));
    return { places: [...model.verticesX], errors };
  }

  test("each moves its own slots", () => {
    expect(mixed([2, 9999999], all(500))).toEqual({ places: [10, 500], errors: [] });
    expect(mixed([9999999], all(500)).places).toEqual([10, 10]);
    expect(mixed(null, all(500)).places).toEqual([10, 10]);
    expect(mixed([2, 9999999], null).places).toEqual([10, 10]);
  });

  test("a fault is told, and ends the mix where it is", () => {
    expect(mixed([1], all(500))).toEqual({
      places: [0, 0],
      errors: [new RangeError("interleave exhausted at 1 of 1")],
    });
    const beyond = frameOf(base, [1, 10, 0, 0], [4, 0, 0, 0]);
    expect(mixed([9999999], all(500), beyond)).toEqual({
      places: [10, 0],
      errors: [new RangeError("bone 4 out of bounds for a base of 4")],
    });
  });
});
