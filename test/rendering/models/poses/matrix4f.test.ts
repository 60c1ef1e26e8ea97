/*
 * Compares single-precision matrices and quaternions with a plain implementation of the same
 * algebra on random input, then pins down the exact rounding, the file order and the reuse of
 * pooled objects. Matrix operations change their receiver and return it, so the plain rows are
 * taken before each call. Tolerances allow for rounding where the two calculations differ, while
 * tests of order and rounding demand equality.
 */
import { afterEach, describe, expect, test } from "vitest";
import { ByteWriter } from "../../../../sample/encode/ByteWriter";
import { ByteBuf } from "../../../../src/io/ByteBuf";
import { Matrix4f, POOL_LIMIT, Quaternionf } from "../../../../src/rendering/models/poses/matrix4f";
import {
  determinant,
  deviation,
  identity,
  moved,
  product,
  realBetween,
  rowsOf,
  stretch,
  turn,
} from "../../plainMatrix";
import { seededRandom } from "../../random";

/** What single precision leaves of a few dozen operations. */
const CLOSE = 2e-6;

const random = seededRandom(106);
const real = (range = 1) => realBetween(random, range);

function matrix(values: ArrayLike<number>): Matrix4f {
  const made = new Matrix4f();
  made.values.set(values);
  return made;
}
const randomMatrix = () => matrix(Array.from({ length: 16 }, () => real(4)));

describe("matrices agree with plain linear algebra", () => {
  test("in products, also with themselves", () => {
    for (let round = 0; round < 200; round++) {
      const [a, b] = [randomMatrix(), randomMatrix()];
      const [plainA, plainB] = [rowsOf(a.values), rowsOf(b.values)];
      // Here the receiver is also the argument, so a product that overwrote elements it still had
      // to read would fail.
      expect(deviation(b.multiply(b).values, product(plainB, plainB))).toBeLessThan(CLOSE);
      // b now holds its rounded square, so its rows are read again for the next product to start
      // from the same numbers on both sides.
      const squared = rowsOf(b.values);
      expect(deviation(a.multiply(b).values, product(plainA, squared))).toBeLessThan(CLOSE);
    }
  });

  test("in determinants and inverses", () => {
    for (let round = 0; round < 200; round++) {
      const original = randomMatrix();
      const rows = rowsOf(original.values);
      const size = determinant(rows);
      expect(Math.abs(original.determinant() - size)).toBeLessThan(1e-3);
      if (Math.abs(size) < 10) continue; // too close to having no inverse
      // Inverting a copy leaves the original's values alone, and the product with the plain rows
      // must come back to the identity.
      const inverse = matrix(original.values).invert();
      expect(deviation(product(rows, rowsOf(inverse.values)).flat(), identity)).toBeLessThan(2e-5);
    }
    // A matrix without an inverse raises no error; callers get NaN in all sixteen elements.
    expect([...new Matrix4f().zero().invert().values]).toEqual(Array(16).fill(Number.NaN));
  });

  test("in turns, one after the other", () => {
    for (let round = 0; round < 200; round++) {
      const [x, y, z] = [real(3), real(3), real(3)];
      const quaternion = new Quaternionf()
        .multiply(new Quaternionf().fromAxisAngle(0, 0, 1, z))
        .multiply(new Quaternionf().fromAxisAngle(1, 0, 0, x))
        .multiply(new Quaternionf().fromAxisAngle(0, 1, 0, y));
      const turned = new Matrix4f();
      // Elements 12 to 14 hold the place. Setting a rotation must leave them as they are, which
      // the 7, 8, 9 show.
      turned.values.set([7, 8, 9], 12);
      turned.setFromQuaternion(quaternion);
      const expected = product(product(turn(2, z), turn(0, x)), turn(1, y));
      expect(deviation(turned.values, moved(expected, [7, 8, 9]))).toBeLessThan(CLOSE);
    }
  });
});

test("a matrix comes apart into the factors, and its inverse into the angles, that it was made of", () => {
  for (let round = 0; round < 200; round++) {
    // The first angle stays under a quarter turn, about 1.571, because beyond it another set of
    // angles describes the same rotation. The other two stay under a half turn for the same
    // reason.
    const angles = [real(1.5), real(3), real(3)];
    const factors = [1, 1, 1].map(() => 1.5 + real());
    const rotation = product(product(turn(2, angles[2]), turn(0, angles[0])), turn(1, angles[1]));
    const found = matrix(rotation.flat()).invert().eulerAngles(new Float32Array(3));
    for (const k of [0, 1, 2]) expect(found[k]).toBeCloseTo(angles[k], 4);

    // Stretching comes first, so it multiplies whole rows. Rows of a rotation have length 1, which
    // leaves each row's length equal to its factor.
    const scaled = product(stretch(factors[0], factors[1], factors[2]), rotation);
    const scales = matrix(scaled.flat()).scales(new Float32Array(3));
    for (const k of [0, 1, 2]) expect(scales[k]).toBeCloseTo(factors[k], 5);
  }
});

test("looking straight up leaves one angle for two axes", () => {
  // biome-ignore format: a matrix
  const up = matrix([
    0.8, 0.6, 0, 0,
    0, 0, -1, 0,
    0, 1, 0, 0,
    0, 0, 0, 1,
  ]);
  // At a quarter turn the other two axes coincide and only their combined turn is known. The
  // second angle takes all of it, atan2(0.6, 0.8) or about 0.64, and the third is set to 0.
  const angles = up.eulerAngles(new Float32Array(3));
  expect(angles[0]).toBe(Math.fround(Math.PI / 2));
  expect(angles[1]).toBe(Math.fround(Math.atan2(Math.fround(0.6), Math.fround(0.8))));
  expect(angles[2]).toBe(0);
});

test("every step is rounded to single precision, in its own order", () => {
  // Elements of the first row that a shorter way to write the same sums would change.
  const f = Math.fround;
  const single = new Float32Array(4);
  let differs = 0;
  for (let round = 0; round < 200; round++) {
    single.set([real(), real(), real(), real()]);
    const [x, y, z, w] = single;
    const turned = new Matrix4f().setFromQuaternion(
      Object.assign(new Quaternionf(), { x, y, z, w }),
    );
    const [wz, xy] = [f(w * z), f(x * y)];
    expect(turned.values[1]).toBe(f(f(f(wz + xy) + xy) + wz));
    // Counts the rounds in which doubling the sum would give another last bit. If there were none,
    // the equality above couldn't tell the two orders apart.
    if (turned.values[1] !== f(2 * f(wz + xy))) differs++;
  }
  expect(differs).toBeGreaterThan(0);
});

test("elements are read in order, bit for bit", () => {
  const file = new ByteWriter();
  // Rounding before writing makes every value exactly representable, so the comparison can be
  // exact.
  const values = Array.from({ length: 16 }, () => Math.fround(real(100)));
  for (const value of values) file.float(value);
  expect([...new Matrix4f().readFloats(ByteBuf.wrap(file.toBytes())).values]).toEqual(values);
});

describe.each([
  ["matrices", Matrix4f],
  ["quaternions", Quaternionf],
] as const)("the pool of %s", (_, kind) => {
  // The pool belongs to the class and outlives a test, so it is emptied for the next one.
  afterEach(() => {
    kind.pool.length = 0;
  });

  test("hands objects out as new, and keeps only so many", () => {
    const fresh = JSON.stringify(new kind());
    const used = kind.take();
    // The object is dirtied before its release, to show that the next taker gets the same object
    // with its starting values.
    if (used instanceof Matrix4f) used.zero();
    else used.x = 5;
    used.release();
    expect(kind.take()).toBe(used);
    expect(JSON.stringify(used)).toBe(fresh);
    // Taking the object back left the pool empty. Of the objects released here it keeps one fewer
    // than the limit and drops the rest.
    for (let i = 0; i < POOL_LIMIT + 5; i++) new kind().release();
    expect(kind.pool).toHaveLength(POOL_LIMIT - 1);
  });
});
