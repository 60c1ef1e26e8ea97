// The sprites of the script-driven interface components. A sprite fills a padded rectangle, of which
// its pixels are the inner part, and can be drawn plain, scaled, tiled, or turned and zoomed; each
// way also shaded by a colour. x and y are the padded rectangle's top-left corner if nothing else is
// said.
import { setupAffine } from "./ev5Affine";
import { Blend, ColourMode, Coverage } from "./ev5Writers";
import { PaddedSprite } from "./paddedSprite";

/** A pixel buffer with its clip rectangle, whose right and bottom edges lie outside. */
export interface Ev5DrawTarget {
  readonly pixels: Int32Array;
  /** Pixels to a row of the buffer. */
  readonly width: number;
  leftX: number;
  topY: number;
  bottomX: number;
  bottomY: number;
}

/** The zoom that keeps the size. */
const ZOOM_ONE = 4096;
/** Angles count 65536ths of a turn, anticlockwise. */
const ANGLE_TO_RADIANS = (2 * Math.PI) / 65536;
const NO_COLOUR = -1;

const single = Math.fround;

export abstract class Ev5Sprite extends PaddedSprite {
  setPadding(left: number, top: number, right: number, bottom: number): void {
    this.padLeft = left;
    this.padTop = top;
    this.padRight = right;
    this.padBottom = bottom;
  }

  /** Writes the paddings in the order in which `setPadding` takes them. */
  readPadding(into: number[] | Int32Array): void {
    into[0] = this.padLeft;
    into[1] = this.padTop;
    into[2] = this.padRight;
    into[3] = this.padBottom;
  }

  abstract drawWith(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    blend: number,
    colour: number,
    coverage: number,
  ): void;

  abstract drawScaledWith(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    width: number,
    height: number,
    blend: number,
    colour: number,
    coverage: number,
  ): void;

  /** Draws the quad that was set up last. */
  protected abstract blitAffine(
    target: Ev5DrawTarget,
    blend: number,
    colour: number,
    coverage: number,
  ): void;

  draw(target: Ev5DrawTarget, x: number, y: number): void {
    this.drawWith(target, x, y, Blend.Plain, NO_COLOUR, Coverage.Keyed);
  }

  drawScaled(target: Ev5DrawTarget, x: number, y: number, width: number, height: number): void {
    this.drawScaledWith(target, x, y, width, height, Blend.Plain, NO_COLOUR, Coverage.Keyed);
  }

  drawScaledColoured(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    width: number,
    height: number,
    mode: number,
    colour: number,
    coverage: number,
  ): void {
    this.drawScaledWith(target, x, y, width, height, mode, colour, coverage);
  }

  /** Repeats the sprite over a box, which cuts the last column and row. */
  drawTiled(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    boxWidth: number,
    boxHeight: number,
    mode: number = ColourMode.Plain,
    colour = NO_COLOUR,
    coverage: number = Coverage.Keyed,
  ): void {
    const { paddedWidth, paddedHeight } = this;
    if (paddedWidth <= 0 || paddedHeight <= 0) return;
    const { bottomX, bottomY } = target;
    target.bottomX = Math.min(bottomX, x + boxWidth);
    target.bottomY = Math.min(bottomY, y + boxHeight);
    try {
      for (let tileY = 0; tileY < boxHeight; tileY += paddedHeight) {
        for (let tileX = 0; tileX < boxWidth; tileX += paddedWidth) {
          this.drawWith(target, x + tileX, y + tileY, mode, colour, coverage);
        }
      }
    } finally {
      target.bottomX = bottomX;
      target.bottomY = bottomY;
    }
  }

  /** Turns and zooms the sprite about its centre, which is placed at (x, y). */
  drawRotated(target: Ev5DrawTarget, x: number, y: number, zoom: number, angle: number): void {
    this.drawRotatedColoured(
      target,
      x,
      y,
      zoom,
      angle,
      ColourMode.Plain,
      NO_COLOUR,
      Coverage.Keyed,
    );
  }

  drawRotatedColoured(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    zoom: number,
    angle: number,
    mode: number,
    colour: number,
    coverage: number,
  ): void {
    const centreX = this.paddedWidth / 2;
    const centreY = this.paddedHeight / 2;
    this.drawRotatedAbout(target, x, y, centreX, centreY, zoom, angle, mode, colour, coverage);
  }

  /** Turns and zooms about the padded rectangle's point (centreX, centreY), placed at (x, y). */
  drawRotatedAbout(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    centreX: number,
    centreY: number,
    zoom: number,
    angle: number,
    mode: number,
    colour: number,
    coverage: number,
  ): void {
    this.drawScaledRotated(
      target,
      x,
      y,
      centreX,
      centreY,
      zoom,
      zoom,
      angle,
      mode,
      colour,
      coverage,
    );
  }

  /** `drawRotatedAbout` with a zoom for the sprite's width and another for its height. */
  drawScaledRotated(
    target: Ev5DrawTarget,
    x: number,
    y: number,
    centreX: number,
    centreY: number,
    zoomX: number,
    zoomY: number,
    angle: number,
    mode: number,
    colour: number,
    coverage: number,
  ): void {
    if (zoomX === 0 || zoomY === 0) return;
    const radians = (angle & 0xffff) * ANGLE_TO_RADIANS;
    const sine = single(Math.sin(radians));
    const cosine = single(Math.cos(radians));
    const sineX = single(sine * zoomX);
    const cosineX = single(cosine * zoomX);
    const sineY = single(sine * zoomY);
    const cosineY = single(cosine * zoomY);
    // The padded rectangle's edges, from the centre.
    const left = single(-centreX);
    const top = single(-centreY);
    const right = single(this.paddedWidth - centreX);
    const bottom = single(this.paddedHeight - centreY);
    this.renderAffine(
      target,
      turned(left, cosineX, top, sineY, x),
      turned(-left, sineX, top, cosineY, y),
      turned(right, cosineX, top, sineY, x),
      turned(-right, sineX, top, cosineY, y),
      turned(left, cosineX, bottom, sineY, x),
      turned(-left, sineX, bottom, cosineY, y),
      mode,
      colour,
      coverage,
    );
  }

  /** Draws the sprite into the quad of which three corners are given, as `setupAffine` takes them. */
  renderAffine(
    target: Ev5DrawTarget,
    originX: number,
    originY: number,
    topX: number,
    topY: number,
    leftX: number,
    leftY: number,
    mode: number,
    colour: number,
    coverage: number,
  ): void {
    if (setupAffine(this, target, originX, originY, topX, topY, leftX, leftY)) {
      this.blitAffine(target, mode, colour, coverage);
    }
  }
}

/** One coordinate of a corner, in single precision throughout. */
function turned(
  across: number,
  byAcross: number,
  down: number,
  byDown: number,
  centre: number,
): number {
  const offset = single(single(across * byAcross) + single(down * byDown));
  return single(single(offset / ZOOM_ONE) + centre);
}
