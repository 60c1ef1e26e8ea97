/** The size of a sprite that is the inner part of a padded rectangle. */
export abstract class PaddedSprite {
  readonly width: number;
  readonly height: number;
  padLeft = 0;
  padTop = 0;
  padRight = 0;
  padBottom = 0;

  constructor(width: number, height: number) {
    this.width = width;
    this.height = height;
  }

  get paddedWidth(): number {
    return this.padLeft + this.width + this.padRight;
  }

  get paddedHeight(): number {
    return this.padTop + this.height + this.padBottom;
  }
}
