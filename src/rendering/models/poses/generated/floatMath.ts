// Written by tools/generateFloatMath.ts; change that and run it again.
//
// Matrices are rows of four for row vectors: the translation stands in elements 12 to 14.

const f = Math.fround;

/**
 * Structural, so a `Quaternionf` fits without an import back from the module that imports this
 * one. The fields are plain doubles and the functions below round only the results of arithmetic,
 * so the values put in must already be single precision; otherwise a product such as f(w * w) can
 * round differently.
 */
interface Quaternion {
  x: number;
  y: number;
  /**
   * The cosine of half the angle, while x, y and z hold the axis times the sine of that half. No
   * turn is therefore (0, 0, 0, 1); four zeros would give a rotation block of zeros.
   */
  z: number;
  w: number;
}

/** out = a × b, which does `a` first. `out` may be one of them. */
export function matrixMultiply(out: Float32Array, a: Float32Array, b: Float32Array): void {
  // Both inputs are copied out before the first write. `Matrix4f.multiply` passes the same array
  // as `out` and `a`, so reading `a` later would pick up elements of the product.
  const a0 = a[0];
  const a1 = a[1];
  const a2 = a[2];
  const a3 = a[3];
  const a4 = a[4];
  const a5 = a[5];
  const a6 = a[6];
  const a7 = a[7];
  const a8 = a[8];
  const a9 = a[9];
  const a10 = a[10];
  const a11 = a[11];
  const a12 = a[12];
  const a13 = a[13];
  const a14 = a[14];
  const a15 = a[15];
  const b0 = b[0];
  const b1 = b[1];
  const b2 = b[2];
  const b3 = b[3];
  const b4 = b[4];
  const b5 = b[5];
  const b6 = b[6];
  const b7 = b[7];
  const b8 = b[8];
  const b9 = b[9];
  const b10 = b[10];
  const b11 = b[11];
  const b12 = b[12];
  const b13 = b[13];
  const b14 = b[14];
  const b15 = b[15];
  // Element 4r + c is row r of `a` times column c of `b`. Each product and each partial sum is
  // rounded to single precision by itself, so the order of the terms, which differs from element
  // to element, decides the last bits. Rewriting this as a uniform loop can change results.
  out[0] = f(f(f(f(a2 * b8) + f(a1 * b4)) + f(a0 * b0)) + f(a3 * b12));
  out[1] = f(f(f(f(a3 * b13) + f(a2 * b9)) + f(a0 * b1)) + f(a1 * b5));
  out[2] = f(f(f(f(a2 * b10) + f(a1 * b6)) + f(a0 * b2)) + f(a3 * b14));
  out[3] = f(f(f(f(a3 * b15) + f(a2 * b11)) + f(a0 * b3)) + f(a1 * b7));
  out[4] = f(f(f(f(a7 * b12) + f(a4 * b0)) + f(a5 * b4)) + f(a6 * b8));
  out[5] = f(f(f(f(a7 * b13) + f(a4 * b1)) + f(a5 * b5)) + f(a6 * b9));
  out[6] = f(f(f(f(a7 * b14) + f(a5 * b6)) + f(a4 * b2)) + f(a6 * b10));
  out[7] = f(f(f(f(a7 * b15) + f(a6 * b11)) + f(a5 * b7)) + f(a4 * b3));
  out[8] = f(f(f(f(a9 * b4) + f(a8 * b0)) + f(a10 * b8)) + f(a11 * b12));
  out[9] = f(f(f(f(a10 * b9) + f(a8 * b1)) + f(a9 * b5)) + f(a11 * b13));
  out[10] = f(f(f(f(a8 * b2) + f(a9 * b6)) + f(a10 * b10)) + f(a11 * b14));
  out[11] = f(f(f(f(a11 * b15) + f(a10 * b11)) + f(a9 * b7)) + f(a8 * b3));
  // When both last columns are (0, 0, 0, 1), the translation of `a` is turned by `b` and that of
  // `b` is added: out[12] = a12·b0 + a13·b4 + a14·b8 + b12.
  out[12] = f(f(f(f(a15 * b12) + f(a13 * b4)) + f(a12 * b0)) + f(a14 * b8));
  out[13] = f(f(f(f(a12 * b1) + f(a13 * b5)) + f(a14 * b9)) + f(a15 * b13));
  out[14] = f(f(f(f(a14 * b10) + f(a13 * b6)) + f(a12 * b2)) + f(a15 * b14));
  out[15] = f(f(f(f(a15 * b15) + f(a12 * b3)) + f(a13 * b7)) + f(a14 * b11));
}

/** Writes the quaternion's rotation and leaves the other seven elements alone. */
export function matrixFromQuaternion(
  out: Float32Array,
  { x, y, z, w }: Readonly<Quaternion>,
): void {
  // Nothing is normalised here: a quaternion of length n gives a rotation scaled by n². With w = 2
  // and the rest 0, the diagonal becomes 4, 4, 4.
  const ww = f(w * w);
  const wx = f(w * x);
  const yw = f(y * w);
  const wz = f(w * z);
  const xx = f(x * x);
  const xy = f(x * y);
  const zx = f(z * x);
  const yy = f(y * y);
  const zy = f(z * y);
  const zz = f(z * z);
  out[0] = f(f(f(ww + xx) - zz) - yy);
  // Twice (xy + wz), summed singly in this order for the sake of rounding. A quarter turn about z
  // has z = w ≈ 0.7071, so this is about 1 and out[4] about -1: the row vector (1, 0, 0) goes to
  // (0, 1, 0).
  out[1] = f(f(f(wz + xy) + xy) + wz);
  out[2] = f(f(f(zx - yw) - yw) + zx);
  out[4] = f(xy + f(f(xy - wz) - wz));
  out[5] = f(f(f(ww + yy) - xx) - zz);
  out[6] = f(f(f(wx + wx) + zy) + zy);
  out[8] = f(f(f(zx + yw) + zx) + yw);
  out[9] = f(zy + f(f(zy - wx) - wx));
  out[10] = f(f(f(zz + ww) - yy) - xx);
}

/**
 * Expands along the first row: 24 products of four elements, six for each of a0 to a3, gathered in
 * `d`. The statements cut across those groups, because they follow the order of summation and not
 * the cofactors.
 */
export function matrixDeterminant(a: Float32Array): number {
  const a0 = a[0];
  const a1 = a[1];
  const a2 = a[2];
  const a3 = a[3];
  const a4 = a[4];
  const a5 = a[5];
  const a6 = a[6];
  const a7 = a[7];
  const a8 = a[8];
  const a9 = a[9];
  const a10 = a[10];
  const a11 = a[11];
  const a12 = a[12];
  const a13 = a[13];
  const a14 = a[14];
  const a15 = a[15];
  // The first product is the main diagonal. For a pure scale of 2, 3 and 4 it is 4 · 2 · 3 · 1 =
  // 24, and the other 23 products are 0.
  let d = f(
    f(f(f(f(a10 * a0) * a5) * a15) - f(f(f(a5 * a0) * a11) * a14)) - f(f(f(a15 * a9) * a0) * a6),
  );
  d = f(
    f(
      f(f(f(f(f(a13 * a6) * a0) * a11) + d) + f(f(f(a14 * a0) * a7) * a9)) -
        f(f(f(a13 * a7) * a0) * a10),
    ) - f(f(f(a15 * a4) * a1) * a10),
  );
  d = f(
    f(
      f(f(f(f(f(a14 * a1) * a4) * a11) + d) + f(f(f(a1 * a6) * a8) * a15)) -
        f(f(f(a12 * a11) * a1) * a6),
    ) - f(f(f(a14 * a8) * a1) * a7),
  );
  // The second product here still belongs to a1; the a2 group spans this statement and the next.
  d = f(
    f(
      f(f(f(f(f(a15 * a4) * a2) * a9) + f(f(f(a12 * a1) * a7) * a10)) + d) -
        f(f(f(a13 * a11) * a2) * a4),
    ) - f(f(f(a15 * a5) * a2) * a8),
  );
  d = f(
    f(
      f(f(f(f(f(a13 * a8) * a7) * a2) + f(f(f(a12 * a5) * a2) * a11)) + d) -
        f(f(f(a7 * a2) * a9) * a12),
    ) - f(f(f(a14 * a9) * a4) * a3),
  );
  // The last five products with a3. They vanish, like the one before them, when the last column is
  // (0, 0, 0, 1).
  d = f(
    f(
      f(
        f(f(f(f(f(a10 * a4) * a3) * a13) + d) + f(f(f(a14 * a3) * a5) * a8)) -
          f(f(f(a12 * a3) * a5) * a10),
      ) - f(f(f(a8 * a6) * a3) * a13),
    ) + f(f(f(a12 * a3) * a6) * a9),
  );
  return d;
}

/** Without a look at the determinant: a matrix of determinant 0 gives infinities and NaNs. */
export function matrixInvert(out: Float32Array, a: Float32Array): void {
  // Taken before anything is written, since `Matrix4f.invert` passes one array as both `out` and
  // `a`. The copies below are needed for the same reason.
  const scale = f(1 / matrixDeterminant(a));
  const a0 = a[0];
  const a1 = a[1];
  const a2 = a[2];
  const a3 = a[3];
  const a4 = a[4];
  const a5 = a[5];
  const a6 = a[6];
  const a7 = a[7];
  const a8 = a[8];
  const a9 = a[9];
  const a10 = a[10];
  const a11 = a[11];
  const a12 = a[12];
  const a13 = a[13];
  const a14 = a[14];
  const a15 = a[15];
  // Each element is a signed 3 × 3 minor of `a`, transposed, times `scale`: out[4r + c] leaves out
  // row c and column r. For a uniform scale of 2 the determinant is 8 and this is 2 · 2 · 1 / 8 =
  // 0.5.
  out[0] = f(
    f(
      f(
        f(
          f(f(f(f(a15 * a10) * a5) - f(f(a11 * a5) * a14)) - f(f(a9 * a6) * a15)) +
            f(f(a13 * a11) * a6),
        ) + f(f(a14 * a9) * a7),
      ) - f(f(a13 * a7) * a10),
    ) * scale,
  );
  out[1] = f(
    f(
      f(f(a13 * a3) * a10) +
        f(
          f(
            f(f(f(f(a14 * a1) * a11) - f(f(a1 * a10) * a15)) + f(f(a2 * a9) * a15)) -
              f(f(a13 * a2) * a11),
          ) - f(f(a14 * a9) * a3),
        ),
    ) * scale,
  );
  out[2] = f(
    f(
      f(
        f(
          f(f(a13 * a2) * a7) +
            f(f(f(f(a1 * a6) * a15) - f(f(a14 * a7) * a1)) - f(f(a5 * a2) * a15)),
        ) + f(f(a3 * a5) * a14),
      ) - f(f(a13 * a6) * a3),
    ) * scale,
  );
  // Each product here has a factor from a3, a7 or a11, as in out[7] and out[11]. A finite,
  // invertible matrix whose last column is (0, 0, 0, 1) therefore keeps zeros there.
  out[3] = f(
    f(
      f(
        f(
          f(f(f(f(a11 * a2) * a5) + f(f(a7 * a1) * a10)) - f(f(a1 * a6) * a11)) -
            f(f(a9 * a7) * a2),
        ) - f(f(a10 * a3) * a5),
      ) + f(f(a3 * a6) * a9),
    ) * scale,
  );
  out[4] = f(
    f(
      f(
        f(
          f(f(f(f(a15 * a6) * a8) - f(f(a4 * a10) * a15)) + f(f(a11 * a4) * a14)) -
            f(f(a11 * a6) * a12),
        ) - f(f(a14 * a8) * a7),
      ) + f(f(a12 * a10) * a7),
    ) * scale,
  );
  out[5] = f(
    f(
      f(
        f(
          f(f(f(f(a14 * a3) * a8) + f(f(a15 * a0) * a10)) - f(f(a14 * a11) * a0)) -
            f(f(a8 * a2) * a15),
        ) + f(f(a2 * a11) * a12),
      ) - f(f(a10 * a3) * a12),
    ) * scale,
  );
  out[6] = f(
    f(
      f(f(a6 * a3) * a12) +
        f(
          f(
            f(f(f(f(a15 * a2) * a4) + f(f(a14 * a7) * a0)) - f(f(a15 * a0) * a6)) -
              f(f(a2 * a7) * a12),
          ) - f(f(a3 * a4) * a14),
        ),
    ) * scale,
  );
  out[7] = f(
    f(
      f(
        f(
          f(f(f(f(a4 * a3) * a10) + f(f(a0 * a6) * a11)) - f(f(a0 * a7) * a10)) -
            f(f(a4 * a2) * a11),
        ) + f(f(a8 * a7) * a2),
      ) - f(f(a3 * a6) * a8),
    ) * scale,
  );
  out[8] = f(
    f(
      f(
        f(
          f(f(f(f(a15 * a9) * a4) - f(f(a4 * a11) * a13)) - f(f(a15 * a5) * a8)) +
            f(f(a5 * a11) * a12),
        ) + f(f(a13 * a8) * a7),
      ) - f(f(a12 * a7) * a9),
    ) * scale,
  );
  // The leading minus is exact, so this starts as a subtraction would, with the rounded product
  // taken away.
  out[9] = f(
    f(
      f(f(a9 * a3) * a12) +
        f(
          f(
            f(f(-f(f(a9 * a0) * a15) + f(f(a13 * a11) * a0)) + f(f(a1 * a8) * a15)) -
              f(f(a11 * a1) * a12),
          ) - f(f(a13 * a3) * a8),
        ),
    ) * scale,
  );
  out[10] = f(
    f(
      f(
        f(
          f(f(f(f(a5 * a0) * a15) - f(f(a7 * a0) * a13)) - f(f(a15 * a4) * a1)) +
            f(f(a12 * a1) * a7),
        ) + f(f(a3 * a4) * a13),
      ) - f(f(a12 * a5) * a3),
    ) * scale,
  );
  out[11] = f(
    f(
      f(f(a8 * a5) * a3) +
        f(
          f(
            f(f(f(f(a9 * a7) * a0) - f(f(a11 * a0) * a5)) + f(f(a11 * a1) * a4)) -
              f(f(a7 * a1) * a8),
          ) - f(f(a9 * a4) * a3),
        ),
    ) * scale,
  );
  // The translation that undoes that of `a`. For a mere shift by a12 only the product a10 · a5 ·
  // a12 is left, and the result is -a12.
  out[12] = f(
    f(
      f(f(a6 * a9) * a12) +
        f(
          f(
            f(f(f(f(a14 * a8) * a5) - f(f(a14 * a4) * a9)) + f(f(a13 * a10) * a4)) -
              f(f(a10 * a5) * a12),
          ) - f(f(a13 * a8) * a6),
        ),
    ) * scale,
  );
  out[13] = f(
    f(
      f(
        f(f(f(a2 * a8) * a13) + f(f(a12 * a10) * a1)) +
          f(f(f(f(a9 * a0) * a14) - f(f(a13 * a0) * a10)) - f(f(a8 * a1) * a14)),
      ) - f(f(a9 * a2) * a12),
    ) * scale,
  );
  out[14] = f(
    f(
      f(
        f(
          f(f(f(f(a13 * a0) * a6) - f(f(a0 * a5) * a14)) + f(f(a14 * a4) * a1)) -
            f(f(a12 * a6) * a1),
        ) - f(f(a13 * a4) * a2),
      ) + f(f(a2 * a5) * a12),
    ) * scale,
  );
  // The determinant of the upper left 3 × 3 block. With a last column of (0, 0, 0, 1) it equals
  // the whole determinant but for rounding, so this comes out at about 1.
  out[15] = f(
    f(
      f(
        f(
          f(f(f(f(a5 * a0) * a10) - f(f(a6 * a0) * a9)) - f(f(a4 * a1) * a10)) + f(f(a8 * a1) * a6),
        ) + f(f(a2 * a4) * a9),
      ) - f(f(a5 * a2) * a8),
    ) * scale,
  );
}

/** Turns `t` further by `o`: in the usual order of factors, t = o · t. */
export function quaternionMultiply(t: Quaternion, o: Readonly<Quaternion>): void {
  // Copied first because t.x is overwritten before the other three lines use it, and so that `o`
  // may be `t` itself.
  const { x: tx, y: ty, z: tz, w: tw } = t;
  const { x: ox, y: oy, z: oz, w: ow } = o;
  // Order matters. A quarter turn about x followed by one about z gives about (0.5, 0.5, 0.5,
  // 0.5); the other way round y is -0.5. Lengths multiply and are not brought back to 1.
  t.x = f(f(f(f(ox * tw) + f(ow * tx)) + f(oy * tz)) - f(oz * ty));
  // Adds two pairs, unlike its neighbours, which sum from left to right; regrouping can change the
  // last bit.
  t.y = f(f(f(oz * tx) + f(tw * oy)) + f(f(ty * ow) - f(tz * ox)));
  t.z = f(f(f(f(ox * ty) + f(ow * tz)) - f(tx * oy)) + f(oz * tw));
  t.w = f(f(f(f(ow * tw) - f(ox * tx)) - f(ty * oy)) - f(oz * tz));
}
