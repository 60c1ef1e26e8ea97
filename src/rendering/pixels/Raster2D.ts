// The software framebuffer that all 2D and 3D drawing writes into: a row-major array of pixel
// words (unused top byte, red, green, blue) with a clip rectangle and the primitive fills.
import { kernelOf } from "./PixelKernel";

/** How a span, rectangle or line combines its colour with the pixels already there. */
export const BlendMode = {
  /** Write the colour word as it is. */
  OPAQUE: 0,
  /** Blend by the colour's own top byte. */
  ALPHA: 1,
  /** Add each channel, saturating at 255. */
  ADD: 2,
} as const;
export type BlendMode = (typeof BlendMode)[keyof typeof BlendMode];

const RED_BLUE = 0xff00ff;
const GREEN = 0xff00;
const ALPHA_GREEN = 0xff00ff00;
const OPAQUE_ALPHA = 0xff;

// Opacities run from 0 to 256, so that a blend divides by a shift and 256 is fully the colour.
const FULL_OPACITY = 256;
/** Translucent rectangles from this size on are quicker by compiled code. */
const COMPILED_FILL_SIZE = 64;
/** The `alpha` of `roundedRect` that draws without blending. */
const UNBLENDED = -1;

export class Raster2D {
  readonly width: number;
  readonly height: number;
  readonly pixels: Int32Array;
  /** The clip rectangle: left and top inclusive, right and bottom exclusive. */
  clipLeft = 0;
  clipTop = 0;
  clipRight: number;
  clipBottom: number;

  /** Draws into `pixels` when they are given (they stay shared with their owner), else its own. */
  constructor(width: number, height: number, pixels: Int32Array = new Int32Array(width * height)) {
    this.width = width;
    this.height = height;
    this.pixels = pixels;
    this.clipRight = width;
    this.clipBottom = height;
  }

  setClip(left: number, top: number, right: number, bottom: number): void {
    this.clipLeft = Math.max(left, 0);
    this.clipTop = Math.max(top, 0);
    this.clipRight = Math.min(right, this.width);
    this.clipBottom = Math.min(bottom, this.height);
  }

  resetClip(): void {
    this.setClip(0, 0, this.width, this.height);
  }

  /** Narrows the clip rectangle; it never grows. */
  intersectClip(left: number, top: number, right: number, bottom: number): void {
    this.clipLeft = Math.max(this.clipLeft, left);
    this.clipTop = Math.max(this.clipTop, top);
    this.clipRight = Math.min(this.clipRight, right);
    this.clipBottom = Math.min(this.clipBottom, bottom);
  }

  /** The four edges in the order that `setClip` takes them back. */
  getClip(): [left: number, top: number, right: number, bottom: number] {
    return [this.clipLeft, this.clipTop, this.clipRight, this.clipBottom];
  }

  /** Fills the whole array, whatever the clip rectangle. */
  clear(rgb = 0): void {
    this.pixels.fill(rgb);
  }

  horizontalLine(
    x: number,
    y: number,
    length: number,
    colour: number,
    mode: BlendMode = BlendMode.OPAQUE,
  ): void {
    if (y < this.clipTop || y >= this.clipBottom) return;
    const left = Math.max(x, this.clipLeft);
    const right = Math.min(x + length, this.clipRight);
    this.drawRun(y * this.width + left, 1, right - left, colour, mode);
  }

  verticalLine(
    x: number,
    y: number,
    length: number,
    colour: number,
    mode: BlendMode = BlendMode.OPAQUE,
  ): void {
    if (x < this.clipLeft || x >= this.clipRight) return;
    const top = Math.max(y, this.clipTop);
    const bottom = Math.min(y + length, this.clipBottom);
    this.drawRun(top * this.width + x, this.width, bottom - top, colour, mode);
  }

  alphaHorizontalLine(x: number, y: number, length: number, colour: number, alpha: number): void {
    if (y < this.clipTop || y >= this.clipBottom) return;
    const left = Math.max(x, this.clipLeft);
    const right = Math.min(x + length, this.clipRight);
    mixRun(this.pixels, y * this.width + left, 1, right - left, colour, alpha);
  }

  alphaVerticalLine(x: number, y: number, length: number, colour: number, alpha: number): void {
    if (x < this.clipLeft || x >= this.clipRight) return;
    const top = Math.max(y, this.clipTop);
    const bottom = Math.min(y + length, this.clipBottom);
    mixRun(this.pixels, top * this.width + x, this.width, bottom - top, colour, alpha);
  }

  fillRect(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    opacity = FULL_OPACITY,
  ): void {
    const left = Math.max(x, this.clipLeft);
    const top = Math.max(y, this.clipTop);
    const count = Math.min(x + width, this.clipRight) - left;
    const bottom = Math.min(y + height, this.clipBottom);
    if (count <= 0) return;
    const isLarge = count * (bottom - top) >= COMPILED_FILL_SIZE;
    const kernel = isLarge && opacity >= 0 && opacity < FULL_OPACITY ? kernelOf(this.pixels) : null;
    if (kernel) {
      const start = top * this.width + left;
      kernel.run.fill(start, count, bottom - top, this.width, colour, opacity);
      return;
    }
    if (count === this.width) {
      // The rows follow each other, as those of the view do, which each frame fills.
      mixRun(this.pixels, top * count, 1, (bottom - top) * count, colour, opacity);
      return;
    }
    for (let row = top; row < bottom; row++) {
      mixRun(this.pixels, row * this.width + left, 1, count, colour, opacity);
    }
  }

  opacityFillRect(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    opacity: number,
  ): void {
    this.fillRect(x, y, width, height, colour, opacity);
  }

  /** Like `fillRect`, but rounds the colour's and the pixel's share down each on its own. */
  alphaFillRect(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    alpha: number,
  ): void {
    const { pixels } = this;
    const left = Math.max(x, this.clipLeft);
    const right = Math.min(x + width, this.clipRight);
    const bottom = Math.min(y + height, this.clipBottom);
    const share = scaleRgb(colour, alpha);
    for (let row = Math.max(y, this.clipTop); row < bottom; row++) {
      const end = row * this.width + right;
      for (let at = row * this.width + left; at < end; at++) {
        pixels[at] = share + scaleRgb(pixels[at], 256 - alpha);
      }
    }
  }

  rectFill(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    mode: BlendMode = BlendMode.OPAQUE,
  ): void {
    const { pixels } = this;
    const left = Math.max(x, this.clipLeft);
    const right = Math.min(x + width, this.clipRight);
    const top = Math.max(y, this.clipTop);
    const bottom = Math.min(y + height, this.clipBottom);
    if (left >= right || top >= bottom) return;

    const alpha = colour >>> 24;
    const opaque =
      mode === BlendMode.OPAQUE || (mode === BlendMode.ALPHA && alpha === OPAQUE_ALPHA);
    if (!opaque && mode !== BlendMode.ALPHA && mode !== BlendMode.ADD) {
      throw new RangeError(`unknown blend function ${mode}`);
    }
    const share = scaleArgb(colour, alpha);
    for (let row = top; row < bottom; row++) {
      const start = row * this.width + left;
      const end = row * this.width + right;
      if (opaque) {
        fillRun(pixels, start, 1, end, colour);
      } else if (mode === BlendMode.ALPHA) {
        for (let at = start; at < end; at++)
          pixels[at] = share + scaleArgb(pixels[at], 256 - alpha);
      } else {
        for (let at = start; at < end; at++) pixels[at] = saturatingAdd(pixels[at], colour);
      }
    }
  }

  /** An outline that blends each pixel once: the sides leave the corners to the top and bottom. */
  drawRect(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    opacity = FULL_OPACITY,
  ): void {
    this.fillRect(x, y, width, 1, colour, opacity);
    this.fillRect(x, y + height - 1, width, 1, colour, opacity);
    if (height < 3) return;
    this.fillRect(x, y + 1, 1, height - 2, colour, opacity);
    this.fillRect(x + width - 1, y + 1, 1, height - 2, colour, opacity);
  }

  outlineRect(x: number, y: number, width: number, height: number, colour: number): void {
    this.horizontalLine(x, y, width, colour);
    this.horizontalLine(x, y + height - 1, width, colour);
    this.verticalLine(x, y, height, colour);
    this.verticalLine(x + width - 1, y, height, colour);
  }

  /** An outline in a blend mode, each pixel written once. */
  rectOutline(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    mode: BlendMode = BlendMode.OPAQUE,
  ): void {
    this.horizontalLine(x, y, width, colour, mode);
    this.horizontalLine(x, y + height - 1, width, colour, mode);
    this.verticalLine(x, y + 1, height - 2, colour, mode);
    this.verticalLine(x + width - 1, y + 1, height - 2, colour, mode);
  }

  /**
   * A rectangle whose corner pixels sit one pixel further in. `alpha` is an opacity, or -1 to draw
   * unblended; `shadowed` puts a black copy one pixel down and right beneath it.
   */
  roundedRect(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    alpha: number,
    filled: boolean,
    shadowed: boolean,
  ): void {
    if (shadowed) this.roundedRect(x + 1, y + 1, width, height, 0, alpha, filled, false);

    const right = x + width - 1;
    const bottom = y + height - 1;
    const opacity = alpha === UNBLENDED ? FULL_OPACITY : alpha;
    if (filled) {
      this.roundedRectRow(x + 2, y + 1, width - 4, colour, alpha);
      this.roundedRectRow(x + 2, bottom - 1, width - 4, colour, alpha);
      this.fillRect(x + 1, y + 2, width - 2, height - 4, colour, opacity);
    }
    this.roundedRectRow(x + 2, y, width - 4, colour, alpha);
    this.roundedRectRow(x + 2, bottom, width - 4, colour, alpha);
    if (alpha === UNBLENDED) {
      this.verticalLine(x, y + 2, height - 4, colour);
      this.verticalLine(right, y + 2, height - 4, colour);
    } else {
      this.alphaVerticalLine(x, y + 2, height - 4, colour, alpha);
      this.alphaVerticalLine(right, y + 2, height - 4, colour, alpha);
    }
    this.fillRect(x + 1, y + 1, 1, 1, colour, opacity);
    this.fillRect(right - 1, y + 1, 1, 1, colour, opacity);
    this.fillRect(x + 1, bottom - 1, 1, 1, colour, opacity);
    this.fillRect(right - 1, bottom - 1, 1, 1, colour, opacity);
  }

  /** A line that includes both of its end points. */
  line(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    colour: number,
    mode: BlendMode = BlendMode.OPAQUE,
  ): void {
    let dx = x2 - x1;
    let dy = y2 - y1;
    if (dy === 0) {
      this.horizontalLine(Math.min(x1, x2), y1, Math.abs(dx) + 1, colour, mode);
      return;
    }
    if (dx === 0) {
      this.verticalLine(x1, Math.min(y1, y2), Math.abs(dy) + 1, colour, mode);
      return;
    }

    // The longer axis is always walked upwards, so that a line and its reverse draw the same.
    let startX = x1;
    let startY = y1;
    if (dx + dy < 0) {
      startX = x2;
      startY = y2;
      dx = -dx;
      dy = -dy;
    }

    // 16.16 fixed point; the half pixel in the seed makes each step land on the nearest pixel.
    const half = 1 << 15;
    if (dx > dy) {
      const slope = Math.floor(0.5 + (dy << 16) / dx);
      const first = Math.max(startX, this.clipLeft);
      const last = Math.min(startX + dx, this.clipRight - 1);
      let row = ((startY << 16) + half + Math.imul(slope, first - startX)) | 0;
      for (let x = first; x <= last; x++) {
        const y = row >> 16;
        if (y >= this.clipTop && y < this.clipBottom) {
          this.blendPixel(y * this.width + x, colour, mode);
        }
        row = (row + slope) | 0;
      }
    } else {
      const slope = Math.floor((dx << 16) / dy + 0.5);
      const first = Math.max(startY, this.clipTop);
      const last = Math.min(startY + dy, this.clipBottom - 1);
      let column = ((startX << 16) + half + Math.imul(slope, first - startY)) | 0;
      for (let y = first; y <= last; y++) {
        const x = column >> 16;
        if (x >= this.clipLeft && x < this.clipRight) {
          this.blendPixel(y * this.width + x, colour, mode);
        }
        column = (column + slope) | 0;
      }
    }
  }

  /** The only shape that is bounded by the raster and not by the clip rectangle. */
  fillCircle(
    centreX: number,
    centreY: number,
    radius: number,
    colour: number,
    opacity = FULL_OPACITY,
  ): void {
    const bottom = Math.min(this.height - 1, centreY + radius);
    for (let y = Math.max(0, centreY - radius); y <= bottom; y++) {
      const half = Math.trunc(Math.sqrt(radius * radius - (y - centreY) * (y - centreY)));
      const left = Math.max(0, centreX - half);
      const right = Math.min(this.width - 1, centreX + half);
      mixRun(this.pixels, y * this.width + left, 1, right - left + 1, colour, opacity);
    }
  }

  /** Draws one element of the pixel array, unclipped. */
  blendPixel(offset: number, colour: number, mode: BlendMode): void {
    this.drawRun(offset, 1, 1, colour, mode);
  }

  /** Draws `count` pixels from `start`, `step` elements apart; the caller has clipped them. */
  private drawRun(
    start: number,
    step: number,
    count: number,
    colour: number,
    mode: BlendMode,
  ): void {
    const { pixels } = this;
    const end = start + count * step;
    const alpha = colour >>> 24;
    if (mode === BlendMode.OPAQUE || (mode === BlendMode.ALPHA && alpha === OPAQUE_ALPHA)) {
      fillRun(pixels, start, step, end, colour);
    } else if (mode === BlendMode.ALPHA) {
      const share = premultiply(colour, alpha);
      for (let at = start; at < end; at += step) {
        pixels[at] = share + scaleRgb(pixels[at], 256 - alpha);
      }
    } else if (mode === BlendMode.ADD) {
      for (let at = start; at < end; at += step) pixels[at] = saturatingAdd(pixels[at], colour);
    } else {
      throw new RangeError(`unrecognised blend mode ${mode}`);
    }
  }

  private roundedRectRow(
    x: number,
    y: number,
    length: number,
    colour: number,
    alpha: number,
  ): void {
    if (alpha === UNBLENDED) this.horizontalLine(x, y, length, colour);
    else this.alphaHorizontalLine(x, y, length, colour, alpha);
  }
}

/** Rows from this length on are quicker by the array's own `fill` than by a loop. */
const NATIVE_FILL_LENGTH = 16;

function fillRun(pixels: Int32Array, start: number, step: number, end: number, word: number): void {
  if (step === 1 && end - start >= NATIVE_FILL_LENGTH) pixels.fill(word, start, end);
  else for (let at = start; at < end; at += step) pixels[at] = word;
}

/**
 * Mixes a colour into `count` pixels from `start`, `step` elements apart. Both shares are summed
 * before the division, so a mix of equal colours is that colour; the top byte becomes 0.
 */
function mixRun(
  pixels: Int32Array,
  start: number,
  step: number,
  count: number,
  colour: number,
  opacity: number,
): void {
  if (count <= 0) return;
  const end = start + count * step;
  if (opacity === FULL_OPACITY) {
    fillRun(pixels, start, step, end, colour & 0xffffff);
    return;
  }
  const rest = FULL_OPACITY - opacity;
  const redBlue = Math.imul(colour & RED_BLUE, opacity);
  const green = Math.imul(colour & GREEN, opacity);
  for (let at = start; at < end; at += step) {
    const old = pixels[at];
    pixels[at] =
      (((redBlue + Math.imul(old & RED_BLUE, rest)) >>> 8) & RED_BLUE) |
      (((green + Math.imul(old & GREEN, rest)) >>> 8) & GREEN);
  }
}

/** Red, green and blue scaled by `factor` / 256, each rounded down; the top byte is dropped. */
export function scaleRgb(colour: number, factor: number): number {
  return (
    ((Math.imul(colour & GREEN, factor) >>> 8) & GREEN) +
    ((Math.imul(colour & RED_BLUE, factor) >>> 8) & RED_BLUE)
  );
}

/** As `scaleRgb`, with the top byte scaled along. */
function scaleArgb(colour: number, factor: number): number {
  return (
    (Math.imul((colour & ALPHA_GREEN) >>> 8, factor) & ALPHA_GREEN) |
    ((Math.imul(colour & RED_BLUE, factor) >>> 8) & RED_BLUE)
  );
}

function premultiply(colour: number, alpha: number): number {
  return (alpha << 24) + scaleRgb(colour, alpha);
}

/** Adds all channels at once: carries out of a channel are taken back and saturate it instead. */
function saturatingAdd(destination: number, source: number): number {
  const sum = (destination + source) | 0;
  const redBlue = (destination & RED_BLUE) + (source & RED_BLUE);
  const carry = ((sum - redBlue) & 0x10000) + (redBlue & 0x1000100);
  return (sum - carry) | (carry - (carry >>> 8));
}
