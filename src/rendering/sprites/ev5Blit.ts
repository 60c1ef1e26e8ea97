// The two kinds of engine-generation sprites, with the straight and the scaled blits.

import { scaleAxis } from "../pixels/scaleAxis";
import { affineBlit } from "./ev5Affine";
import { type Ev5DrawTarget, Ev5Sprite } from "./ev5Sprite";
import { SpriteKind, writerFor } from "./ev5Writers";

/**
 * Both kinds blit alike: choose a span writer once, clip to the target, then give the writer one
 * row at a time with a walk through the source. Subclasses supply only `kind`, which decides
 * between keyed and alpha writers.
 */
abstract class PixelSprite extends Ev5Sprite {
  protected abstract readonly kind: SpriteKind;
  readonly sourcePixels: Int32Array;

  constructor(sourcePixels: Int32Array, width: number, height: number) {
    super(width, height);
    this.sourcePixels = sourcePixels;
  }

  drawWith(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    blend: number,
    colour: number,
    coverage: number,
  ): void {
    // Chosen before any clipping, so an unsupported mode throws even when the sprite lies wholly
    // outside the clip.
    const write = writerFor(this.kind, blend, colour, coverage);
    const { pixels, width: stride } = target;
    const left = x + this.padLeft;
    const top = y + this.padTop;
    // Columns cut off on the left must be skipped in the source too. With x = -3, padLeft = 1 and
    // leftX = 0, `left` is -2, drawing starts at column 0 and `u` at 2.
    const firstColumn = Math.max(left, target.leftX);
    const endColumn = Math.min(left + this.width, target.bottomX);
    const firstRow = Math.max(top, target.topY);
    const endRow = Math.min(top + this.height, target.bottomY);
    const walk = {
      u: firstColumn - left,
      v: firstRow - top,
      uStep: 1,
      vStep: 0,
      bits: 0,
      width: this.width,
    };
    // The writers unpack the walk into their own variables, so `walk.u` still holds the first
    // column on the next row and only `v` has to move. If clipping leaves no columns, the span's
    // end is not after its start and nothing is written.
    for (let row = firstRow; row < endRow; row++, walk.v++) {
      const at = row * stride;
      write(pixels, at + firstColumn, at + endColumn, this.sourcePixels, walk);
    }
  }

  drawScaledWith(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    width: number,
    height: number,
    blend: number,
    colour: number,
    coverage: number,
  ): void {
    const write = writerFor(this.kind, blend, colour, coverage);
    const { pixels, width: stride } = target;
    const { paddedWidth, paddedHeight } = this;
    // An empty target or padded size draws nothing and never reaches `scaleAxis`.
    if (width <= 0 || height <= 0 || paddedWidth <= 0 || paddedHeight <= 0) return;
    const across = scaleAxis(paddedWidth, this.padLeft, this.width, width);
    const down = scaleAxis(paddedHeight, this.padTop, this.height, height);
    const left = x + across.skipped;
    const top = y + down.skipped;
    const firstColumn = Math.max(left, target.leftX);
    const firstRow = Math.max(top, target.topY);
    const endColumn = Math.min(left + across.length, target.bottomX);
    const endRow = Math.min(top + down.length, target.bottomY);
    // Positions carry 16 fractional bits. At double size the step is about 32768, half a source
    // pixel, so three clipped columns move `u` on by 1.5 source pixels.
    const walk = {
      u: across.start + across.step * (firstColumn - left),
      v: down.start + down.step * (firstRow - top),
      uStep: across.step,
      vStep: 0,
      bits: 16,
      width: this.width,
    };
    for (let row = firstRow; row < endRow; row++, walk.v += down.step) {
      const at = row * stride;
      write(pixels, at + firstColumn, at + endColumn, this.sourcePixels, walk);
    }
  }

  protected blitAffine(
    target: Ev5DrawTarget,
    blend: number,
    colour: number,
    coverage: number,
  ): void {
    // Runs only after `setupAffine` has returned true. The quad sits in a record shared by all
    // sprites, so no other setup may come between that call and `affineBlit`.
    const write = writerFor(this.kind, blend, colour, coverage);
    affineBlit(target, this.sourcePixels, this.width, this.height, write);
  }
}

/** A pixel of 0 is transparent, every other one is drawn. */
export class Ev5KeyedSprite extends PixelSprite {
  protected readonly kind = SpriteKind.Keyed;
}

/** Each pixel is blended by its own alpha. */
export class Ev5AlphaSprite extends PixelSprite {
  protected readonly kind = SpriteKind.Alpha;
}

/** What a sprite is made of: its pixels without the margins, which it keeps. */
export interface Ev5SpriteSource {
  readonly pixels: Int32Array;
  readonly width: number;
  readonly height: number;
  readonly hasAlpha: boolean;
  readonly padLeft: number;
  readonly padTop: number;
  readonly padRight: number;
  readonly padBottom: number;
}

/**
 * The pixel array is handed on without copying, so later changes to it show in the sprite. Margins
 * start at 0 and are set after construction, because the constructor takes only the inner size.
 */
export function createEv5Sprite(source: Ev5SpriteSource): Ev5Sprite {
  const Kind = source.hasAlpha ? Ev5AlphaSprite : Ev5KeyedSprite;
  const sprite = new Kind(source.pixels, source.width, source.height);
  sprite.setPadding(source.padLeft, source.padTop, source.padRight, source.padBottom);
  return sprite;
}
