// Shows the client's frame on the page's canvas, whole or only the rectangle that has changed.
import { convertRun, PixelSurface, type Region, toRgbaOpaque } from "../Surface";

export class CanvasSurface extends PixelSurface {
  readonly canvas: HTMLCanvasElement;
  readonly context: CanvasRenderingContext2D;
  image: ImageData;
  /** The image's own memory, one word for each pixel. */
  view: Int32Array;

  constructor(
    canvas: HTMLCanvasElement,
    width = canvas.width,
    height = canvas.height,
    withDepth = true,
  ) {
    super(width, height, withDepth);
    const context = canvas.getContext("2d", { alpha: false, willReadFrequently: false });
    if (!context) throw new Error("the canvas has no 2d context");
    canvas.width = width;
    canvas.height = height;
    this.canvas = canvas;
    this.context = context;
    this.image = context.createImageData(width, height);
    this.view = new Int32Array(this.image.data.buffer);
  }

  override resize(width: number, height: number): void {
    super.resize(width, height);
    this.canvas.width = width;
    this.canvas.height = height;
    this.image = this.context.createImageData(width, height);
    this.view = new Int32Array(this.image.data.buffer);
  }

  /** Puts the region, or the whole surface, on the canvas. */
  present(region?: Region): void {
    if (!region) {
      this.presentAll();
      return;
    }
    const { x, y, width, height } = this.clampRegion(region);
    if (width === 0 || height === 0) return;
    if (width === this.width && height === this.height) {
      this.presentAll();
      return;
    }
    // The region keeps its place in the image, so that the put can name it as the changed part.
    for (let row = y; row < y + height; row++) {
      const start = row * this.width + x;
      convertRun(this.pixels, start, this.view, start, width);
    }
    this.context.putImageData(this.image, 0, 0, x, y, width, height);
  }

  /** The size at which the page shows the canvas; its pixels stay as they are. */
  setDisplaySize(cssWidth: number, cssHeight: number): void {
    this.canvas.style.width = `${cssWidth}px`;
    this.canvas.style.height = `${cssHeight}px`;
  }

  private presentAll(): void {
    toRgbaOpaque(this.pixels, this.view, this.width, this.height);
    this.context.putImageData(this.image, 0, 0);
  }
}
