/** Writes pixels as the bytes red, green, blue and 255, four at a time. */
export function present(pixelCount: i32, image: usize): void {
  const opaque = i32x4.splat(0xff000000);
  const end = (<usize>pixelCount) << 2;
  for (let pixel: usize = 0; pixel < end; pixel += 16) {
    const bgr = v128.load(pixel);
    const rgb = v128.shuffle<i8>(bgr, bgr, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
    v128.store(image + pixel, v128.or(rgb, opaque));
  }
}
