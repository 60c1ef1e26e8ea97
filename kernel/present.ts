/** Writes `count` pixels from `from` on as the bytes red, green, blue and 255, four at a time. */
export function present(from: i32, count: i32, image: usize): void {
  const opaque = i32x4.splat(0xff000000);
  const first = (<usize>from) << 2;
  const bytes = (<usize>count) << 2;
  for (let at: usize = 0; at < bytes; at += 16) {
    const bgr = v128.load(first + at);
    const rgb = v128.shuffle<i8>(bgr, bgr, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
    v128.store(image + at, v128.or(rgb, opaque));
  }
}
