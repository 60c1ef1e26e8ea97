/**
 * Draws a row of a turned picture, whose rows have `columns` pixels: each pixel mixed of the four around
 * (u, v), which are 16.16 numbers and move by (stepU, stepV). All of them must lie in the picture.
 */
export function turn(
  picture: usize,
  columns: i32,
  target: i32,
  count: i32,
  u: i32,
  v: i32,
  stepU: i32,
  stepV: i32,
): void {
  const stride = (<usize>columns) << 2;
  let pixel = (<usize>target) << 2;
  for (const end = pixel + ((<usize>count) << 2); pixel < end; pixel += 4) {
    const corner = picture + ((<usize>((v >> 16) * columns + (u >> 16))) << 2);
    const upper = load<u64>(corner);
    const lower = load<u64>(corner + stride);
    // Most of a map is plain ground, where there is nothing to mix.
    const isPlain = upper === lower && <u32>upper === <u32>(upper >> 32);
    store<u32>(pixel, isPlain ? <u32>upper & 0xffffff : mix(upper, lower, u, v));
    u += stepU;
    v += stepV;
  }
}

/** Mixes two pixels above two others, by how far (u, v) is to the right of the first and below it. */
function mix(upper: u64, lower: u64, u: i32, v: i32): u32 {
  const right = <i16>((u >> 8) & 0xff);
  const down = <i16>((v >> 8) & 0xff);
  // Four channels of the left pixels, and then those of the right ones.
  const columns = i16x8.add(
    i16x8.mul(i16x8.extend_low_i8x16_u(i64x2.splat(upper)), i16x8.splat(256 - down)),
    i16x8.mul(i16x8.extend_low_i8x16_u(i64x2.splat(lower)), i16x8.splat(down)),
  );
  const channels = i32x4.add(
    i32x4.extmul_low_i16x8_u(columns, i16x8.splat(256 - right)),
    i32x4.extmul_high_i16x8_u(columns, i16x8.splat(right)),
  );
  const bytes = i8x16.narrow_i16x8_u(
    i16x8.narrow_i32x4_u(i32x4.shr_u(channels, 16), channels),
    channels,
  );
  return i32x4.extract_lane(bytes, 0) & 0xffffff;
}
