// The colours of the 3D world: a table from packed HSL (hue, saturation and lightness in 6, 3 and 7
// bits) to packed RGB, at the brightness that the player has chosen.

/** The exponent of the standard brightness; a lower one is brighter. */
export const BRIGHTNESS_NORMAL = 0.8;
export const PALETTE_SIZE = 65536;
/** Every hue with every saturation. */
const ROWS = 512;
const LIGHTNESS_STEPS = 128;

const CHANNEL_STEPS = 256;

/** A new table for a brightness exponent. No entry is 0, the value that marks holes in textures. */
export function buildPalette(intensity = BRIGHTNESS_NORMAL): Int32Array {
  const brightness = brightnessCurve(intensity);
  const palette = new Int32Array(PALETTE_SIZE);
  for (let row = 0; row < ROWS; row++) {
    const hue = (row >> 3) / 64 + 1 / 128;
    const saturation = (row & 7) / 8 + 1 / 16;
    const redHue = hue + 1 / 3 > 1 ? hue + 1 / 3 - 1 : hue + 1 / 3;
    const blueHue = hue - 1 / 3 < 0 ? hue - 1 / 3 + 1 : hue - 1 / 3;
    for (let step = 0; step < LIGHTNESS_STEPS; step++) {
      const lightness = step / LIGHTNESS_STEPS;
      const high =
        lightness < 0.5
          ? lightness * (1 + saturation)
          : lightness + saturation - lightness * saturation;
      const low = 2 * lightness - high;
      const red = brightness[Math.trunc(hueToChannel(low, high, redHue) * CHANNEL_STEPS)];
      const green = brightness[Math.trunc(hueToChannel(low, high, hue) * CHANNEL_STEPS)];
      const blue = brightness[Math.trunc(hueToChannel(low, high, blueHue) * CHANNEL_STEPS)];
      palette[row * LIGHTNESS_STEPS + step] = (red << 16) + (green << 8) + blue || 1;
    }
  }
  return palette;
}

let normalPalette: Int32Array | undefined;

/** The one table at the standard brightness that new rasterisers start with. */
export function sharedNormalPalette(): Int32Array {
  normalPalette ??= buildPalette(BRIGHTNESS_NORMAL);
  return normalPalette;
}

/** Applies a brightness exponent to one packed RGB colour. */
export function adjustBrightness(rgb: number, intensity: number): number {
  const red = brighten((rgb >> 16) & 0xff, intensity);
  const green = brighten((rgb >> 8) & 0xff, intensity);
  return (red << 16) + (green << 8) + brighten(rgb & 0xff, intensity);
}

function brighten(channel: number, intensity: number): number {
  return Math.trunc((channel / CHANNEL_STEPS) ** intensity * CHANNEL_STEPS);
}

/** `brighten` for every channel value: a palette needs far more colours than there are values. */
function brightnessCurve(intensity: number): Int32Array {
  return Int32Array.from({ length: CHANNEL_STEPS }, (_, channel) => brighten(channel, intensity));
}

/** One channel of the conversion from HSL, with the hue turned to that channel. */
function hueToChannel(low: number, high: number, hue: number): number {
  if (6 * hue < 1) return low + (high - low) * 6 * hue;
  if (2 * hue < 1) return high;
  if (3 * hue < 2) return low + (high - low) * (2 / 3 - hue) * 6;
  return low;
}
