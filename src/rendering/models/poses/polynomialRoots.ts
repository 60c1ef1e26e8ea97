// The real roots of polynomials in single precision. Coefficients stand in ascending order.
//
// Animation curves were drawn with this arithmetic, so every step is rounded and none may change place.

const f = Math.fround;

/** The last place of 1. */
const ULP1 = 2 ** -23;
const RELATIVE_TOLERANCE = 2 * ULP1;

export function evaluatePolynomial(
  coefficients: ArrayLike<number>,
  degree: number,
  at: number,
): number {
  let value = coefficients[degree];
  for (let i = degree - 1; i >= 0; i--) value = f(f(at * value) + coefficients[i]);
  return value;
}

/** What one call needs besides the result; each degree has its own, as calls nest by degree. */
interface Workspace {
  readonly scaled: Float32Array;
  readonly derivative: Float32Array;
  readonly turns: Float32Array;
}
const workspaces: Workspace[] = [];

function workspaceFor(degree: number): Workspace {
  workspaces[degree] ??= {
    scaled: new Float32Array(degree + 1),
    derivative: new Float32Array(degree),
    turns: new Float32Array(degree + 2),
  };
  return workspaces[degree];
}

/**
 * Writes the roots within a range in ascending order, and answers their number, or -1 for a polynomial
 * that is zero all over. `out` must have room for two more roots than the degree.
 */
export function solveRoots(
  polynomial: ArrayLike<number>,
  degree: number,
  rangeStart: number,
  includeStart: boolean,
  rangeEnd: number,
  includeEnd: boolean,
  out: Float32Array,
): number {
  let magnitude = 0;
  for (let i = 0; i <= degree; i++) magnitude = f(magnitude + Math.abs(polynomial[i]));
  const epsilon = f(f(f(Math.abs(rangeStart) + Math.abs(rangeEnd)) * (degree + 1)) * ULP1);
  if (magnitude <= epsilon) return -1;

  const { scaled, derivative, turns } = workspaceFor(degree);
  const scale = f(1 / magnitude);
  for (let i = 0; i <= degree; i++) scaled[i] = polynomial[i] * scale;
  let order = degree;
  while (order > 0 && Math.abs(scaled[order]) < epsilon) order--;
  if (order === 0) return 0;
  if (order === 1) {
    const root = f(-scaled[0] / scaled[1]);
    const isPastStart = includeStart
      ? rangeStart < f(epsilon + root)
      : rangeStart < f(root - epsilon);
    const isBeforeEnd = includeEnd ? rangeEnd > f(root - epsilon) : rangeEnd > f(epsilon + root);
    if (!isPastStart || !isBeforeEnd) return 0;
    out[0] = root;
    if (includeStart && root < rangeStart) out[0] = rangeStart;
    else if (includeEnd && root > rangeEnd) out[0] = rangeEnd;
    return 1;
  }

  // Between two turning points there is one root at most.
  for (let i = 1; i <= order; i++) derivative[i - 1] = scaled[i] * i;
  const turnCount = solveRoots(derivative, order - 1, rangeStart, false, rangeEnd, false, turns);
  if (turnCount === -1) return 0;

  let count = 0;
  let left = rangeStart;
  let leftValue = evaluatePolynomial(scaled, order, rangeStart);
  if (Math.abs(leftValue) <= epsilon && includeStart) out[count++] = rangeStart;
  /** The root at the interval's left end was found from the other side. */
  let isRootAtLeft = false;
  for (let interval = 0; interval <= turnCount && count <= order; interval++) {
    const isLast = interval === turnCount;
    if (isLast) isRootAtLeft = false;
    const right = isLast ? rangeEnd : turns[interval];
    const rightValue = evaluatePolynomial(scaled, order, right);
    if (isRootAtLeft) {
      isRootAtLeft = false;
    } else if (Math.abs(rightValue) < epsilon) {
      if (!isLast || includeEnd) {
        out[count++] = right;
        isRootAtLeft = true;
      }
    } else if ((leftValue < 0 && rightValue > 0) || (leftValue > 0 && rightValue < 0)) {
      const root = findRoot(scaled, order, left, right, 0);
      if (count > 0 && out[count - 1] >= f(root - epsilon)) {
        out[count - 1] = f(out[count - 1] + root) * 0.5;
      } else {
        out[count++] = root;
      }
    }
    left = right;
    leftValue = rightValue;
  }
  return count;
}

/** Brent's method: closes in on the root between two points at which the signs differ. */
function findRoot(
  polynomial: ArrayLike<number>,
  degree: number,
  start: number,
  end: number,
  tolerance: number,
): number {
  let a = start;
  let fa = evaluatePolynomial(polynomial, degree, a);
  if (Math.abs(fa) < ULP1) return a;
  let b = end;
  let fb = evaluatePolynomial(polynomial, degree, b);
  if (Math.abs(fb) < ULP1) return b;
  // b is the best guess, a the one before it; the root lies between b and c.
  let c = a;
  let fc = fa;
  let step = f(b - a);
  let lastStep = step;
  for (;;) {
    if (Math.abs(fc) < Math.abs(fb)) {
      a = b;
      b = c;
      c = a;
      fa = fb;
      fb = fc;
      fc = fa;
    }
    const bound = f(f(RELATIVE_TOLERANCE * Math.abs(b)) + f(tolerance * 0.5));
    const half = f(f(c - b) * 0.5);
    if (!(Math.abs(half) > bound) || fb === 0) return b;

    const stepBefore = lastStep;
    lastStep = step;
    step = half;
    if (Math.abs(stepBefore) < bound || Math.abs(fa) <= Math.abs(fb)) {
      lastStep = half;
    } else {
      const s = f(fb / fa);
      let p: number;
      let q: number;
      if (a === c) {
        p = f(f(2 * half) * s);
        q = f(1 - s);
      } else {
        const u = f(fa / fc);
        const v = f(fb / fc);
        const far = f(f(f(2 * half) * u) * f(u - v));
        p = f(f(far - f(f(v - 1) * f(b - a))) * s);
        q = f(f(f(u - 1) * f(v - 1)) * f(s - 1));
      }
      if (p > 0) q = -q;
      else p = -p;
      const isInside = f(2 * p) < f(f(f(half * 3) * q) - Math.abs(f(q * bound)));
      if (isInside && p < Math.abs(f(f(q * 0.5) * stepBefore))) step = f(p / q);
      else lastStep = half;
    }

    a = b;
    fa = fb;
    if (Math.abs(step) > bound) b = f(b + step);
    else b = half > 0 ? f(b + bound) : f(b - bound);
    fb = evaluatePolynomial(polynomial, degree, b);
    if (f(fb * f(fc / Math.abs(fc))) > 0) {
      c = a;
      fc = fa;
      step = f(b - a);
      lastStep = step;
    }
  }
}
