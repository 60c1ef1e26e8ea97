import { firstLanes } from "./pixels";

const RED_BLUE: i32 = 0xff00ff;
const GREEN: i32 = 0xff00;

/** Mixes a colour into a rectangle whose first pixel is `target`, at an opacity of 0 to 256. */
export function fill(
  target: i32,
  width: i32,
  height: i32,
  stride: i32,
  colour: i32,
  opacity: i32,
): void {
  // Two channels at a time, each in 16 bits.
  const share = i16x8.splat(<i16>opacity);
  const rest = i16x8.splat(<i16>(256 - opacity));
  const redBlueShare = i16x8.mul(i32x4.splat(colour & RED_BLUE), share);
  const greenShare = i16x8.mul(i32x4.splat((colour & GREEN) >> 8), share);
  const redBlues = i32x4.splat(RED_BLUE);
  for (let row = 0; row < height; row++) {
    const start = (<usize>(target + row * stride)) << 2;
    for (let column = 0; column < width; column += 4) {
      const pixel = start + ((<usize>column) << 2);
      const old = v128.load(pixel);
      const redBlue = i16x8.add(i16x8.mul(v128.and(old, redBlues), rest), redBlueShare);
      const green = i16x8.add(i16x8.mul(i16x8.shr_u(old, 8), rest), greenShare);
      let mixed = v128.or(i16x8.shr_u(redBlue, 8), v128.and(green, i32x4.splat(GREEN)));
      if (column + 4 > width) {
        mixed = v128.bitselect(mixed, old, firstLanes(i32x4.splat(-1), width - column));
      }
      v128.store(pixel, mixed);
    }
  }
}
