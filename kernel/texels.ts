// Texels of a texture, which has 128 rows of 128. A position in it is one word: the column in its top
// 7 bits, the row in bits 7 to 13, and fractions below both.

export const ROW_BITS: i32 = 0x3f80;

/** The texels at four positions; `texture` and `rowBits` hold the same in all lanes. */
export function fetch(texture: v128, rowBits: v128, positions: v128): v128 {
  const texel = i32x4.add(v128.and(positions, rowBits), i32x4.shr_u(positions, 25));
  const addresses = i32x4.add(texture, i32x4.shl(texel, 2));
  // Two at a time leave the vector sooner than each for itself.
  const firstTwo = i64x2.extract_lane(addresses, 0);
  const lastTwo = i64x2.extract_lane(addresses, 1);
  let colours = v128.load32_zero(u32(firstTwo));
  colours = v128.load32_lane(u32(firstTwo >>> 32), colours, 1);
  colours = v128.load32_lane(u32(lastTwo), colours, 2);
  return v128.load32_lane(u32(lastTwo >>> 32), colours, 3);
}

/** Four texels at a light level that may leave the range of 0 to 255, as on a triangle's edge. */
export function lit(colours: v128, level: i32): v128 {
  const levels = i32x4.splat(level);
  const green = i32x4.mul(levels, v128.and(colours, i32x4.splat(0xff00)));
  const redBlue = i32x4.mul(levels, v128.and(colours, i32x4.splat(0xff00ff)));
  return i32x4.shr_u(
    i32x4.add(v128.and(green, i32x4.splat(0xff0000)), v128.and(redBlue, i32x4.splat(0xff00ff00))),
    8,
  );
}

/** The same for levels from 0 to 255, which eight lanes hold. */
export function dimmed(colours: v128, levels: v128): v128 {
  const firstTwo = i16x8.mul(i16x8.extend_low_i8x16_u(colours), levels);
  const lastTwo = i16x8.mul(i16x8.extend_high_i8x16_u(colours), levels);
  return i8x16.narrow_i16x8_u(i16x8.shr_u(firstTwo, 8), i16x8.shr_u(lastTwo, 8));
}
