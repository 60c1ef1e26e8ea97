// Four neighbouring pixels as one vector. The pixels begin at address 0 of the memory that is given.

/** The number of each lane. */
export const LANES: v128 = i32x4(0, 1, 2, 3);

const RED_BLUE: i32 = 0xff00ff;
const GREEN: i32 = 0xff00;

/** Red, green and blue scaled by `factor` / 256, each rounded down. */
export function scale(colours: v128, factor: i32): v128 {
  const factors = i32x4.splat(factor);
  const redBlue = i32x4.mul(v128.and(colours, i32x4.splat(RED_BLUE)), factors);
  const green = i32x4.mul(v128.and(colours, i32x4.splat(GREEN)), factors);
  return v128.or(
    v128.and(i32x4.shr_u(redBlue, 8), i32x4.splat(RED_BLUE)),
    v128.and(i32x4.shr_u(green, 8), i32x4.splat(GREEN)),
  );
}

/**
 * A whole number as a float. Converted by itself it would keep the rest of a register that the pixels
 * before were made in, and wait for them.
 */
export function single(value: i32): f32 {
  return f32x4.extract_lane(f32x4.convert_i32x4_s(i32x4.splat(value)), 0);
}

/** The depths of four pixels from the first one's, each rounded on its own way there. */
export function depthsFrom(first: f32, slope: f32): v128 {
  const second = first + slope;
  const third = second + slope;
  return f32x4(first, second, third, third + slope);
}

/** Clears the lanes from `count` on. */
export function firstLanes(mask: v128, count: i32): v128 {
  return v128.and(mask, i32x4.lt_s(LANES, i32x4.splat(count)));
}

/** In place of the step of depths that don't all differ alike. */
export const UNEVEN: i32 = i32.MIN_VALUE;
/** Shorter spans are drawn before the search for an even step of their depths would pay off. */
export const LONG_SPAN: i32 = 4;

/** The depths of the next four pixels of a span that steps by `step`, or by its slope alone. */
export function depthsAfter(near: v128, slope: f32, step: i32): v128 {
  return step === UNEVEN
    ? depthsFrom(f32x4.extract_lane(near, 3) + slope, slope)
    : i32x4.add(near, i32x4.splat(step << 2));
}
