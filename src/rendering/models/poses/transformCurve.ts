// Keyframe curves: how one part of a bone's pose, or the transparency of some faces, changes over time.
//
// A curve is sampled when a tick is first asked for, and then remembered. The arithmetic is in single
// precision, each step rounded.
import type { ByteBuf } from "../../../io/ByteBuf";
import { evaluatePolynomial, solveRoots } from "./polynomialRoots";

const f = Math.fround;
const THIRD = f(1 / 3);
const TWO_THIRDS = f(2 / 3);
const FLOAT_MAX = 3.4028234663852886e38;

// ── What a curve is for, as frame sets number it. ──

/** A bone's pose. */
export const TO_TYPE_TV = 1;
/** The transparency of a group of faces. */
export const TO_TYPE_TT = 4;
/** How many components each type has. */
export const TO_TYPE_DIMENSIONS = [0, 9, 3, 6, 1, 3];

/**
 * By a component's id: its place among those of its type. 1 to 9 are rotation, translation and scale
 * along each axis, 10 to 15 colours, 16 transparency.
 */
const TO_COMPONENTS = [-1, 0, 1, 2, 3, 4, 5, 6, 7, 8, 0, 1, 2, 3, 4, 5, 0];

export function toTypeOf(id: number): number {
  return TO_TYPE_DIMENSIONS[id] === undefined ? 0 : id;
}

export function toComponentOf(id: number): number {
  return TO_COMPONENTS[id] ?? -1;
}

// ── Keyframes. ──

interface Keyframe {
  readonly tick: number;
  readonly value: number;
  /** The slopes of the curve before and after the keyframe, each as a distance in time and in value. */
  readonly inRun: number;
  readonly inRise: number;
  readonly outRun: number;
  readonly outRise: number;
}

const KEYFRAME_BYTES = 22;

function decodeKeyframe(buffer: ByteBuf): Keyframe {
  return {
    tick: buffer.readShort(),
    value: buffer.readFloat(),
    inRun: buffer.readFloat(),
    inRise: buffer.readFloat(),
    outRun: buffer.readFloat(),
    outRise: buffer.readFloat(),
  };
}

export class TransformCurveError extends Error {
  override readonly name = "TransformCurveError";
}

/** The ways by which the values so far of a curve came about, for those who study a file. */
export const CURVE_BRANCH = {
  HOLD: 1,
  STEP: 2,
  TAIL: 4,
  HERMITE: 8,
  BEZIER: 16,
  BEZIER_UNIFORM: 32,
  BEZIER_SOLVED: 64,
  BEZIER_DEGENERATE: 128,
  BEZIER_CLAMPED: 256,
  RESEEK: 512,
  BEZIER_NO_ROOT: 1024,
} as const;

export class TransformCurve {
  start = 0;
  end = 0;
  /** One for each tick from `start` to `end`, NaN until it has been asked for. */
  private values = new Float32Array(0);
  /** Bezier segments, whose time is a cubic of its own; else Hermite ones. */
  bezier = false;
  branches = 0;

  private keyframes: readonly Keyframe[] = [];
  /** The keyframe whose segment was used last. */
  private cursor = 0;
  private stale = true;

  // The segment: its control points, and the polynomials that they give.
  private readonly times = new Float32Array(4);
  private readonly amounts = new Float32Array(4);
  private spanStart = 0;
  private spanEnd = 0;
  /** Time runs evenly, so it needs no solving. */
  private uniform = false;
  private readonly timeCoefficients = new Float32Array(4);
  private readonly valueCoefficients = new Float32Array(4);

  get keyframeCount(): number {
    return this.keyframes.length;
  }

  /** The value at a tick; 0 outside the keyframes. */
  valueAt(tick: number): number {
    const { start, values } = this;
    if (tick < start || tick > this.end) return 0;
    const value = values[tick - start];
    if (!Number.isNaN(value)) return value;
    values[tick - start] = this.sample(tick);
    return values[tick - start];
  }

  decode(buffer: ByteBuf): void {
    const count = buffer.readUShort();
    buffer.pos += 3;
    this.bezier = buffer.readUByte() !== 0;
    if (count === 0) throw new TransformCurveError("a transform curve with no keyframes");
    if (buffer.pos + count * KEYFRAME_BYTES > buffer.capacity) {
      throw new TransformCurveError(`${count} keyframes in a file that ends before the last`);
    }
    this.keyframes = Array.from({ length: count }, () => decodeKeyframe(buffer));
    this.start = this.keyframes[0].tick;
    this.end = this.keyframes[count - 1].tick;
    if (this.end < this.start) {
      throw new TransformCurveError(`keyframes out of order: ${this.start} to ${this.end}`);
    }
    this.values = new Float32Array(this.end - this.start + 1).fill(Number.NaN);
    if (!this.isInOrder()) this.sampleAll();
  }

  /** Whether each segment stands on its own, whichever is asked for first. */
  private isInOrder(): boolean {
    const { keyframes } = this;
    for (let i = 1; i < keyframes.length; i++) {
      if (keyframes[i].tick <= keyframes[i - 1].tick) return false;
    }
    return true;
  }

  /** What keyframes out of order give depends on the ticks before. */
  private sampleAll(): void {
    for (let tick = this.start; tick <= this.end; tick++) {
      this.values[tick - this.start] = this.sample(tick);
    }
    this.keyframes = [];
  }

  private sample(time: number): number {
    // All has been sampled, and this is what came of it.
    if (this.keyframes.length === 0) return Number.NaN;
    const current = this.keyframeAt(time);
    if (!current) return 0;
    const next = this.keyframes[this.cursor + 1];
    if (current.outRun === 0 && current.outRise === 0) {
      this.branches |= CURVE_BRANCH.HOLD;
      return current.value;
    }
    if (current.outRun === FLOAT_MAX && current.outRise === FLOAT_MAX) {
      this.branches |= CURVE_BRANCH.STEP;
      return next && time !== current.tick ? next.value : current.value;
    }
    if (!next) {
      this.branches |= CURVE_BRANCH.TAIL;
      return current.value;
    }
    if (this.stale) {
      this.buildSegment(current, next);
      this.stale = false;
    }
    return this.bezier ? this.bezierValue(time) : this.cubicValue(time);
  }

  /** The last keyframe that isn't after `time`. Those in between may stand in any order. */
  private keyframeAt(time: number): Keyframe | undefined {
    const { keyframes, cursor } = this;
    const isInSegment =
      keyframes[cursor].tick <= time &&
      (cursor === keyframes.length - 1 || keyframes[cursor + 1].tick > time);
    if (isInSegment) return keyframes[cursor];
    if (time < this.start || time > this.end) return undefined;

    let low = 0;
    let high = keyframes.length - 1;
    let found = cursor;
    while (low <= high) {
      const middle = (low + high) >> 1;
      if (time < keyframes[middle].tick) {
        if (time > keyframes[middle - 1].tick) {
          found = middle - 1;
          break;
        }
        high = middle - 1;
      } else {
        if (time === keyframes[middle].tick || time < keyframes[middle + 1].tick) {
          found = middle;
          break;
        }
        low = middle + 1;
      }
    }
    if (found !== cursor) {
      this.branches |= CURVE_BRANCH.RESEEK;
      this.cursor = found;
      this.stale = true;
    }
    return keyframes[found];
  }

  private buildSegment(current: Keyframe, next: Keyframe): void {
    const { times, amounts } = this;
    times[0] = current.tick;
    amounts[0] = current.value;
    times[1] = times[0] + f(current.outRun * THIRD);
    amounts[1] = f(THIRD * current.outRise) + amounts[0];
    times[3] = next.tick;
    amounts[3] = next.value;
    times[2] = times[3] - f(next.inRun * THIRD);
    amounts[2] = amounts[3] - f(THIRD * next.inRise);
    if (this.bezier) this.buildBezier();
    else this.buildHermite();
  }

  private buildHermite(): void {
    this.branches |= CURVE_BRANCH.HERMITE;
    const { times, amounts, valueCoefficients } = this;
    this.spanStart = times[0];
    const run = f(times[3] - times[0]);
    if (run === 0) {
      // Two keyframes at one tick leave no time for a curve.
      valueCoefficients.fill(0);
      valueCoefficients[0] = amounts[0];
      return;
    }
    const rise = f(amounts[3] - amounts[0]);
    const outSlope = slope(f(times[1] - times[0]), f(amounts[1] - amounts[0]));
    const inSlope = slope(f(times[3] - times[2]), f(amounts[3] - amounts[2]));
    const inverseSquare = f(1 / f(run * run));
    const outTerm = f(outSlope * run);
    const inTerm = f(run * inSlope);
    const bend = f(f(f(f(f(rise + rise) + rise) - outTerm) - outTerm) - inTerm);
    valueCoefficients[3] = f(inverseSquare * f(f(f(outTerm + inTerm) - rise) - rise)) / run;
    valueCoefficients[2] = bend * inverseSquare;
    valueCoefficients[1] = outSlope;
    valueCoefficients[0] = amounts[0];
  }

  private cubicValue(time: number): number {
    return evaluatePolynomial(this.valueCoefficients, 3, f(time - this.spanStart));
  }

  private buildBezier(): void {
    this.branches |= CURVE_BRANCH.BEZIER;
    const { times, amounts, timeCoefficients, valueCoefficients } = this;
    const run = f(times[3] - times[0]);
    if (run === 0) {
      this.branches |= CURVE_BRANCH.BEZIER_DEGENERATE;
      return;
    }
    let outFraction = f(f(times[1] - times[0]) / run);
    let inFraction = f(f(times[2] - times[0]) / run);
    this.uniform = outFraction === THIRD && inFraction === TWO_THIRDS;
    // A control point outside of the segment moves onto its end.
    if (outFraction < 0) {
      this.branches |= CURVE_BRANCH.BEZIER_CLAMPED;
      outFraction = 0;
      amounts[1] = amounts[0];
    }
    if (inFraction > 1) {
      this.branches |= CURVE_BRANCH.BEZIER_CLAMPED;
      inFraction = 1;
      amounts[2] = amounts[3];
    }
    this.spanStart = times[0];
    this.spanEnd = times[3];
    setBezier(timeCoefficients, 0, outFraction, inFraction, 1);
    setBezier(valueCoefficients, amounts[0], amounts[1], amounts[2], amounts[3]);
  }

  private bezierValue(time: number): number {
    const { spanStart, spanEnd } = this;
    const share = time === spanStart ? 0 : f(f(time - spanStart) / f(spanEnd - spanStart));
    if (this.uniform) this.branches |= CURVE_BRANCH.BEZIER_UNIFORM;
    const at = this.uniform ? share : this.solveTime(share);
    return evaluatePolynomial(this.valueCoefficients, 3, at);
  }

  /** Where on the curve a share of the segment's time has passed; its start when that isn't clear. */
  private solveTime(share: number): number {
    this.branches |= CURVE_BRANCH.BEZIER_SOLVED;
    this.timeCoefficients[0] = -share;
    if (solveRoots(this.timeCoefficients, 3, 0, true, 1, true, roots) === 1) return roots[0];
    this.branches |= CURVE_BRANCH.BEZIER_NO_ROOT;
    return 0;
  }
}

const roots = new Float32Array(5);

const slope = (run: number, rise: number): number => (run === 0 ? 0 : f(rise / run));

/** The cubic, in ascending order, of a curve over four control values. */
function setBezier(out: Float32Array, a: number, b: number, c: number, d: number): void {
  const first = f(b - a);
  const second = f(c - b);
  const third = f(d - c);
  const bend = f(second - first);
  out[3] = f(f(third - second) - bend);
  out[2] = f(f(bend + bend) + bend);
  out[1] = f(f(first + first) + first);
  out[0] = a;
}
