// A slow second version of the raster's drawing, to check the fast one against: every operation is
// a list of single pixels, each clipped on its own and blended channel by channel.

export interface Picture {
  width: number;
  height: number;
  pixels: Int32Array;
  /**
   * Right and bottom are the first column and row outside. The rectangle must lie inside the
   * picture, since plot checks nothing else before it writes.
   */
  clip: readonly [left: number, top: number, right: number, bottom: number];
}

type Channels = [alpha: number, red: number, green: number, blue: number];
type Blend = (colour: Channels, old: Channels) => Channels;

/**
 * The unsigned shift by 0 makes a negative pixel positive before it is divided: 0x7f123456 gives
 * 127, 18, 52 and 86.
 */
const split = (word: number): Channels => [
  Math.floor((word >>> 0) / 2 ** 24),
  Math.floor((word >>> 0) / 2 ** 16) % 256,
  Math.floor((word >>> 0) / 2 ** 8) % 256,
  (word >>> 0) % 256,
];
/**
 * Can exceed the signed range; the Int32Array that takes it wraps it to the same 32 bits.
 */
const join = ([alpha, red, green, blue]: Channels) =>
  alpha * 2 ** 24 + red * 2 ** 16 + green * 2 ** 8 + blue;

const part = (channel: number, weight: number) => Math.floor((channel * weight) / 256);

/**
 * Both products are added before the one rounding: 255 over 255 at opacity 255 stays (65025 + 255)
 * / 256 = 255.
 */
export const mixed =
  (opacity: number): Blend =>
  (colour, old) => {
    const mix = (i: number) => Math.floor((colour[i] * opacity + old[i] * (256 - opacity)) / 256);
    return [0, mix(1), mix(2), mix(3)];
  };

/**
 * Rounds each product on its own, so the same white over white drops to 254 + 0.
 */
export const paired =
  (alpha: number): Blend =>
  (colour, old) => {
    const mix = (i: number) => part(colour[i], alpha) + part(old[i], 256 - alpha);
    return [0, mix(1), mix(2), mix(3)];
  };

const copied: Blend = (colour) => colour;
const premultiplied: Blend = (colour, old) => {
  const [, red, green, blue] = paired(colour[0])(colour, old);
  return colour[0] === 255 ? colour : [colour[0], red, green, blue];
};
/**
 * The alpha is weighted like the colours: 128 over 0 stores 128 * 128 / 256 = 64, where
 * premultiplied stores 128.
 */
const fourLane: Blend = (colour, old) => {
  const mix = (i: number) => part(colour[i], colour[0]) + part(old[i], 256 - colour[0]);
  return colour[0] === 255 ? colour : [mix(0), mix(1), mix(2), mix(3)];
};
const added: Blend = (colour, old) => {
  const add = (i: number) => Math.min(255, colour[i] + old[i]);
  return [(colour[0] + old[0]) % 256, add(1), add(2), add(3)];
};

/**
 * Indexed by the number of the blend mode, so the order matters.
 */
export const lineModes = [copied, premultiplied, added];
export const rectangleModes = [copied, fourLane, added];

function plot({ width, pixels, clip }: Picture, x: number, y: number, colour: number, by: Blend) {
  if (x < clip[0] || x >= clip[2] || y < clip[1] || y >= clip[3]) return;
  pixels[y * width + x] = join(by(split(colour), split(pixels[y * width + x])));
}

export function rectangle(
  picture: Picture,
  x: number,
  y: number,
  width: number,
  height: number,
  colour: number,
  by: Blend,
): void {
  for (let column = 0; column < width; column++) {
    for (let row = 0; row < height; row++) plot(picture, x + column, y + row, colour, by);
  }
}

/** Both ends included; the position across the line's longer axis is worked out anew each time. */
export function line(
  picture: Picture,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  colour: number,
  by: Blend,
): void {
  // After this dx + dy isn't negative, so once both differ from 0 the larger one, by which the
  // slope is divided, is positive.
  const backwards = x2 - x1 + (y2 - y1) < 0;
  const [fromX, fromY, toX, toY] = backwards ? [x2, y2, x1, y1] : [x1, y1, x2, y2];
  const dx = toX - fromX;
  const dy = toY - fromY;
  if (dx === 0 || dy === 0) {
    const [left, top] = [Math.min(x1, x2), Math.min(y1, y2)];
    rectangle(picture, left, top, Math.abs(dx) + 1, Math.abs(dy) + 1, colour, by);
    return;
  }
  // Positions have 16 fraction bits, start at half a pixel and wrap at 32 bits. From (0, 0) to (3,
  // 1) the slope is 21845, and 32768 + 2 * 21845 = 76458 is the first past 65536, so the row
  // changes at the third pixel.
  const across = (start: number, slope: number, steps: number) =>
    Number(BigInt.asIntN(32, BigInt(start * 65536 + 32768) + BigInt(slope) * BigInt(steps)) >> 16n);
  if (dx > dy) {
    const slope = Math.floor((dy * 65536) / dx + 0.5);
    for (let i = 0; i <= dx; i++) plot(picture, fromX + i, across(fromY, slope, i), colour, by);
  } else {
    const slope = Math.floor((dx * 65536) / dy + 0.5);
    for (let i = 0; i <= dy; i++) plot(picture, across(fromX, slope, i), fromY + i, colour, by);
  }
}

/** Reaches beyond the clip rectangle, up to the picture's own edges. */
export function circle(
  picture: Picture,
  centreX: number,
  centreY: number,
  radius: number,
  colour: number,
  opacity: number,
): void {
  // Only the clip is replaced; the pixels are the same array, so the circle lands in the given
  // picture.
  const whole: Picture = { ...picture, clip: [0, 0, picture.width, picture.height] };
  for (let y = -radius; y <= radius; y++) {
    for (let x = -radius; x <= radius; x++) {
      if (x * x + y * y <= radius * radius) {
        plot(whole, centreX + x, centreY + y, colour, mixed(opacity));
      }
    }
  }
}
