/*
 * Forwards a draw target's pixels, width and clip bounds to one raster and keeps no copy, so a
 * bound set here also clips whatever else draws into that raster until it is set back.
 */
import type { Raster2D } from "../pixels/Raster2D";
import type { Ev5DrawTarget } from "./ev5Sprite";

/** Lets engine-generation sprites draw into a raster, under whatever clip rectangle that has. */
export class RasterDrawTarget implements Ev5DrawTarget {
  private readonly raster: Raster2D;

  constructor(raster: Raster2D) {
    this.raster = raster;
  }

  get pixels(): Int32Array {
    return this.raster.pixels;
  }

  get width(): number {
    return this.raster.width;
  }

  get leftX(): number {
    return this.raster.clipLeft;
  }

  set leftX(column: number) {
    this.raster.clipLeft = column;
  }

  get topY(): number {
    return this.raster.clipTop;
  }

  set topY(row: number) {
    this.raster.clipTop = row;
  }

  /**
   * Exclusive, as the blitters read it: with leftX 2 and bottomX 5, columns 2 to 4 are drawn.
   */
  get bottomX(): number {
    return this.raster.clipRight;
  }

  set bottomX(column: number) {
    this.raster.clipRight = column;
  }

  /**
   * Exclusive too: the row of this number is already outside the clip.
   */
  get bottomY(): number {
    return this.raster.clipBottom;
  }

  set bottomY(row: number) {
    this.raster.clipBottom = row;
  }
}
