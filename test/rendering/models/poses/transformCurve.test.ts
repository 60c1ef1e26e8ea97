/*
 * Compares decoded curves with formulas worked out independently, and the root solver beneath them
 * with polynomials of known roots. Keyframes are written to a file, decoded and sampled tick by
 * tick. Random rounds cover ordinary segments, while small tables fix the edges: holds, steps,
 * equal ticks, control points outside of a segment and broken files. The last test feeds in noise,
 * which must end in values or in the curve's own error.
 */
import { describe, expect, test } from "vitest";
import { ByteBuf } from "../../../../src/io/ByteBuf";
import { solveRoots } from "../../../../src/rendering/models/poses/polynomialRoots";
import {
  CURVE_BRANCH,
  TransformCurve,
  TransformCurveError,
} from "../../../../src/rendering/models/poses/transformCurve";
import { type CurveKeyframe, curveFile, HOLD, STEP } from "../../../definitions/skeletalFiles";
import { realBetween } from "../../plainMatrix";
import { seededRandom } from "../../random";

/**
 * A fixed seed, so that a failing round can be run again. All tests draw from this one sequence,
 * so adding a draw changes the numbers of those after it.
 */
const random = seededRandom(107);
const { between } = random;
const real = (range: number) => realBetween(random, range);

/**
 * The marker behind the curve must be the next thing read, which proves that `decode` takes
 * exactly its own bytes.
 */
function decoded(keyframes: readonly CurveKeyframe[], bezier = false): TransformCurve {
  const curve = new TransformCurve();
  const file = curveFile(keyframes, bezier);
  const buffer = ByteBuf.wrap(file.short(0xbeef).toBytes());
  curve.decode(buffer);
  expect(buffer.readUShort()).toBe(0xbeef);
  return curve;
}

/**
 * Both ends are included, so ticks 2 to 6 give five values.
 */
const valuesOf = (curve: TransformCurve, from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, k) => curve.valueAt(from + k));

/** The point at `u` of a Bezier curve over four control values. */
const bezierAt = ([a, b, c, d]: readonly number[], u: number) =>
  a * (1 - u) ** 3 + 3 * b * u * (1 - u) ** 2 + 3 * c * u ** 2 * (1 - u) + d * u ** 3;

describe("segments follow the curve through their keyframes", () => {
  test("by Hermite's formula", () => {
    for (let round = 0; round < 50; round++) {
      // The ranges leave at least 10 ticks between the ends, so `run` is never 0.
      const [start, end] = [between(-50, 50), between(60, 150)];
      const [from, to, out, into] = [real(3), real(3), real(0.2), real(0.2)];
      const run = end - start;
      // A tangent is a run and a rise, and only their ratio counts here: 6 with 6 * out and 9 with
      // 9 * into are the slopes `out` and `into`. The formula below needs them per segment, hence
      // its factor `run`.
      const curve = decoded([
        { tick: start, value: from, out: [6, 6 * out] },
        { tick: end, value: to, in: [9, 9 * into] },
      ]);
      for (let tick = start; tick <= end; tick++) {
        const s = (tick - start) / run;
        const expected =
          (2 * s ** 3 - 3 * s ** 2 + 1) * from +
          (s ** 3 - 2 * s ** 2 + s) * run * out +
          (3 * s ** 2 - 2 * s ** 3) * to +
          (s ** 3 - s ** 2) * run * into;
        expect(curve.valueAt(tick)).toBeCloseTo(expected, 4);
      }
    }
  });

  test("by Bezier's, at the point that each tick has reached", () => {
    for (let round = 0; round < 50; round++) {
      const [start, run] = [between(-50, 50), between(10, 90)];
      // A third of each tangent is the way to the control point.
      const [outRun, inRun] = [between(1, 3 * run), between(1, 3 * run)];
      const [from, to, outRise, inRise] = [real(3), real(3), real(4), real(4)];
      const times = [0, outRun / 3, run - inRun / 3, run];
      const values = [from, from + outRise / 3, to - inRise / 3, to];
      const curve = decoded(
        [
          { tick: start, value: from, out: [outRun, outRise] },
          { tick: start + run, value: to, in: [inRun, inRise] },
        ],
        true,
      );
      for (let tick = 0; tick <= run; tick++) {
        // Finds by halving the point at which the curve reaches the tick. This works only because
        // time never falls as the point moves on.
        let [low, high] = [0, 1];
        for (let halving = 0; halving < 50; halving++) {
          const middle = (low + high) / 2;
          if (bezierAt(times, middle) < tick) low = middle;
          else high = middle;
        }
        // Where time all but stands still, a little of it is a long way on the curve.
        const slack = 2e-3;
        expect(Math.abs(curve.valueAt(start + tick) - bezierAt(values, low))).toBeLessThan(slack);
      }
    }
  });
});

// The expected values are those at ticks 2 to 6. Ticks before the first or after the last keyframe
// give 0, and of two keyframes at tick 4 the earlier one, 6, is seen.
test.each<[string, CurveKeyframe[], number[]]>([
  ["one keyframe", [{ tick: 3, value: 5, out: [1, 1] }], [0, 5, 0, 0, 0]],
  [
    "a held value",
    [
      { tick: 3, value: 5, out: HOLD },
      { tick: 5, value: 8, out: [1, 1] },
    ],
    [0, 5, 5, 8, 0],
  ],
  [
    "a step, which shows what comes next",
    [
      { tick: 3, value: 5, out: STEP },
      { tick: 6, value: 8, out: STEP },
    ],
    [0, 5, 8, 8, 8],
  ],
  [
    "two keyframes at one tick",
    [
      { tick: 3, value: 5, out: [1, 1] },
      { tick: 4, value: 6, out: [1, 1] },
      { tick: 4, value: 7, in: [1, 1], out: [1, 1] },
    ],
    [0, 5, 6, 0, 0],
  ],
])("%s", (_, keyframes, expected) => {
  expect(valuesOf(decoded(keyframes), 2, 6)).toEqual(expected);
});

test("control points outside of a segment move onto its ends", () => {
  // A run of -30 puts the control points at ticks -10 and 20, outside of 0 to 10. They become the
  // keyframes themselves, so the rise of 90 is lost too.
  const outside = decoded(
    [
      { tick: 0, value: 1, out: [-30, 90] },
      { tick: 10, value: 2, in: [-30, 90] },
    ],
    true,
  );
  const onEnds = decoded(
    [
      { tick: 0, value: 1, out: [1e-30, 1e-30] },
      { tick: 10, value: 2, in: [0, 0] },
    ],
    true,
  );
  valuesOf(outside, 0, 10).forEach((value, tick) => {
    expect(value).toBeCloseTo(onEnds.valueAt(tick), 5);
  });
  expect(outside.branches & CURVE_BRANCH.BEZIER_CLAMPED).toBeTruthy();
});

test("where time runs back and forth, the segment's start value stands", () => {
  // Runs of 90 put the control points at ticks 30 and -20, so time overshoots the segment and
  // turns back.
  const curve = decoded(
    [
      { tick: 0, value: 1, out: [90, 3] },
      { tick: 10, value: 2, in: [90, 3] },
    ],
    true,
  );
  expect(curve.valueAt(5)).toBe(1);
  // Read after `valueAt`, since sampling is what sets this flag.
  expect(curve.branches & CURVE_BRANCH.BEZIER_NO_ROOT).toBeTruthy();
});

// The second message names the first and last ticks, 30 and 12, though the order breaks between 50
// and 12.
test.each([
  ["a transform curve with no keyframes", curveFile([])],
  ["keyframes out of order: 30 to 12", curveFile([30, 50, 12].map((tick) => ({ tick, value: 0 })))],
  ["65535 keyframes in a file that ends before the last", curveFile([]).bytes([0])],
])("%s", (message, file) => {
  const bytes = file.toBytes();
  // The first two bytes are the keyframe count; filled with 255 they promise 65535.
  if (message.startsWith("65535")) bytes.fill(255, 0, 2);
  expect(() => new TransformCurve().decode(ByteBuf.wrap(bytes))).toThrow(
    new TransformCurveError(message),
  );
});

test("roots are found wherever they lie in the range", () => {
  const out = new Float32Array(5);
  for (let round = 0; round < 500; round++) {
    const roots = [real(2), real(2), real(2)].sort((a, b) => a - b);
    const [p, q, r] = roots;
    // Skips roots that lie close together or near 0 and 1, where rounding could change how many
    // are found.
    if (q - p < 0.05 || r - q < 0.05 || roots.some((x) => Math.abs(x * (1 - x)) < 0.01)) continue;
    // Multiplies out (x - p)(x - q)(x - r), constant first. The factor 7 moves no root but makes
    // the leading coefficient differ from 1. Roots -1, 0.2 and 0.5 give 0.1, -0.6, 0.3 and 1
    // before scaling, and two of them count.
    const cubic = [-p * q * r, p * q + p * r + q * r, -p - q - r, 1].map((c) => 7 * c);
    const within = roots.filter((root) => root > 0 && root < 1);
    expect(solveRoots(cubic, 3, 0, true, 1, true, out)).toBe(within.length);
    within.forEach((root, at) => {
      expect(out[at]).toBeCloseTo(root, 3);
    });
  }
  // -1 means that every number is a root. The next two lines solve x = 0, whose root on the lower
  // bound counts only if the flag after that bound is true.
  expect(solveRoots([0, 0, 0, 0], 3, 0, true, 1, true, out)).toBe(-1);
  expect(solveRoots([0, 1, 0, 0], 3, 0, true, 1, true, out)).toBe(1);
  expect(solveRoots([0, 1, 0, 0], 3, 0, false, 1, true, out)).toBe(0);
});

test("a tick is sampled when it is asked for, to the same value in any order", () => {
  for (let round = 0; round < 200; round++) {
    const isBezier = round % 2 === 0;
    // In every fourth round the ticks ascend strictly. In others the fourth may fall behind the
    // third, such as 7 after 15, which the decoder accepts as long as the first and last are in
    // order.
    const ticks = [0, between(1, 9), between(10, 19), round % 4 === 0 ? 20 : between(5, 30), 31];
    const keyframes = ticks.map((tick, i): CurveKeyframe => {
      const out = [HOLD, STEP, [9 + real(9), real(5)], [3, 1]][between(0, 3)] as [number, number];
      return { tick, value: i + real(1), in: [9 + real(9), real(5)], out };
    });
    const [onward, backward] = [decoded(keyframes, isBezier), decoded(keyframes, isBezier)];
    // Has to come before `valuesOf`: the flags are still 0 because decoding alone samples nothing.
    if (round % 4 === 0) expect(onward.branches).toBe(0);
    const expected = valuesOf(onward, -1, 32);
    // The list starts at tick -1, hence the index `tick + 1`. The second curve is sampled
    // backwards and must match exactly, not just closely.
    for (let tick = 32; tick >= -1; tick--) expect(backward.valueAt(tick)).toBe(expected[tick + 1]);
  }
});

test("no keyframes keep the decoder busy for ever", () => {
  for (let round = 0; round < 2000; round++) {
    const keyframes = Array.from({ length: between(1, 5) }, () => ({
      tick: between(0, 40),
      value: 0,
    }));
    const bytes = curveFile(keyframes, round % 2 === 0).toBytes();
    // Leaves the first eight bytes alone, the keyframe count among them, so the file stays as long
    // as it promises while much of the rest turns to noise.
    for (let at = 8; at < bytes.length; at++) if (at % 22 > 7) bytes[at] = between(0, 255);
    try {
      const curve = new TransformCurve();
      curve.decode(ByteBuf.wrap(bytes));
      // Decoding alone would not do, since ticks are worked out only when asked for. An endless
      // loop here would show as a test that doesn't finish.
      valuesOf(curve, curve.start, curve.end);
    } catch (error) {
      expect(error).toBeInstanceOf(TransformCurveError);
    }
  }
});
