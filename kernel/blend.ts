import { firstLanes } from "./pixels";

const RED_BLUE: i32 = 0xff00ff;
const GREEN: i32 = 0xff00;

/**
 * Blends the picture at `image`, or a part of it, over the pixels, its first one over pixel `target`;
 * in the picture a row has `columns` pixels. Each weighs `((pixel >> shift) & mask) + base`, which must
 * lie between 0 and 256; 0 and `hole` are left out.
 */
export function blend(
  image: usize,
  columns: i32,
  target: i32,
  width: i32,
  height: i32,
  stride: i32,
  shift: i32,
  mask: i32,
  base: i32,
  hole: i32,
): void {
  const masks = i32x4.splat(mask);
  const bases = i32x4.splat(base);
  const holes = i32x4.splat(hole);
  const redBlues = i32x4.splat(RED_BLUE);
  for (let row = 0; row < height; row++) {
    const from = image + ((<usize>(row * columns)) << 2);
    const into = (<usize>(target + row * stride)) << 2;
    for (let column = 0; column < width; column += 4) {
      const at = (<usize>column) << 2;
      const over = v128.load(from + at);
      // Much of a frame or an icon is empty.
      if (!v128.any_true(over)) continue;
      const under = v128.load(into + at);
      const weight = i32x4.add(v128.and(i32x4.shr_s(over, shift), masks), bases);
      // Two channels at a time, each in 16 bits, so the weight stands in both halves.
      const share = v128.or(weight, i32x4.shl(weight, 16));
      const redBlue = mix(v128.and(over, redBlues), v128.and(under, redBlues), share);
      const green = mix(i16x8.shr_u(over, 8), i16x8.shr_u(under, 8), share);
      const mixed = v128.bitselect(green, i32x4.shr_s(redBlue, 8), i32x4.splat(GREEN));
      let left = v128.or(i32x4.eq(over, i32x4.splat(0)), i32x4.eq(over, holes));
      if (column + 4 > width) left = v128.not(firstLanes(v128.not(left), width - column));
      v128.store(into + at, v128.bitselect(under, mixed, left));
    }
  }
}

/** The mixed channels, times 256. */
function mix(over: v128, under: v128, weight: v128): v128 {
  return i16x8.add(i16x8.shl(under, 8), i16x8.mul(i16x8.sub(over, under), weight));
}
