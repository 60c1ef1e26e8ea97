import { clampByte } from "../core/vmMath";

// The colours of floors in the form in which the terrain blends and lights them.

/** As fractions; the hue of a red that leans to blue is negative. */
interface Hsl {
  readonly h: number;
  readonly s: number;
  readonly l: number;
}

function toHsl(rgb: number): Hsl {
  const r = ((rgb >> 16) & 255) / 256;
  const g = ((rgb >> 8) & 255) / 256;
  const b = (rgb & 255) / 256;
  const min = Math.min(r, g, b);
  const max = Math.max(r, g, b);
  const l = (max + min) / 2;
  const range = max - min;
  if (range === 0) return { h: 0, s: 0, l };
  const s = l < 0.5 ? range / (max + min) : range / (2 - max - min);
  let sixths: number;
  if (max === r) sixths = (g - b) / range;
  else if (max === g) sixths = 2 + (b - r) / range;
  else sixths = 4 + (r - g) / range;
  return { h: sixths / 6, s, l };
}

interface OverlayHsl {
  readonly hue: number;
  readonly saturation: number;
  readonly lightness: number;
}

interface UnderlayHsl extends OverlayHsl {
  /** The weight that `hue` has been multiplied with, so that a blend of hues can be divided by it. */
  readonly chroma: number;
}

export function rgbToUnderlayHsl(rgb: number): UnderlayHsl {
  const { h, s, l } = toHsl(rgb);
  const chroma = Math.max(1, ((l > 0.5 ? s * (1 - l) : l * s) * 512) | 0);
  return {
    hue: (chroma * h) | 0,
    saturation: clampByte((s * 256) | 0),
    lightness: clampByte((l * 256) | 0),
    chroma,
  };
}

export function rgbToOverlayHsl(rgb: number): OverlayHsl {
  const { h, s, l } = toHsl(rgb);
  return {
    hue: (h * 256) | 0,
    saturation: clampByte((s * 256) | 0),
    lightness: clampByte((l * 256) | 0),
  };
}
