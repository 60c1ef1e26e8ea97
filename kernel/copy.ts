import { firstLanes } from "./pixels";

/**
 * Copies the picture at `image`, or a part of it, over the pixels, its first one over pixel `target`;
 * in the picture a row has `columns` pixels. 0 and opaque white are left out.
 */
export function copy(
  image: usize,
  columns: i32,
  target: i32,
  width: i32,
  height: i32,
  stride: i32,
): void {
  for (let row = 0; row < height; row++) {
    const from = image + ((<usize>(row * columns)) << 2);
    const into = (<usize>(target + row * stride)) << 2;
    for (let column = 0; column < width; column += 4) {
      const at = (<usize>column) << 2;
      const over = v128.load(from + at);
      const left = v128.or(i32x4.eq(over, i32x4.splat(0)), i32x4.eq(over, i32x4.splat(-1)));
      const shown = firstLanes(v128.not(left), width - column);
      v128.store(into + at, v128.bitselect(over, v128.load(into + at), shown));
    }
  }
}
