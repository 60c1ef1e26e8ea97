// Shows the client's frame on the page's canvas.
import { PixelSurface, type Region } from "../PixelSurface";
import { type PixelMemory, toRgbaOpaque } from "../Surface";

export class CanvasSurface extends PixelSurface {
  readonly canvas: HTMLCanvasElement;
  private readonly context: CanvasRenderingContext2D;
  private image: ImageData;
  /** The image's own memory, as one word for each pixel. */
  private view: Int32Array<ArrayBuffer>;

  /** Gives the canvas that many pixels. */
  constructor(
    canvas: HTMLCanvasElement,
    width = canvas.width,
    height = canvas.height,
    withDepth = true,
    memory?: PixelMemory,
  ) {
    const context = canvas.getContext("2d", { alpha: false, willReadFrequently: false });
    if (!context) throw new Error("the canvas has no 2d context");
    super(width, height, withDepth, memory);
    canvas.width = width;
    canvas.height = height;
    this.canvas = canvas;
    this.context = context;
    this.view = this.memory.allocateImage(this.pixels, width * height);
    this.image = imageOver(this.view, width, height);
  }

  override resize(width: number, height: number): void {
    super.resize(width, height);
    this.canvas.width = width;
    this.canvas.height = height;
    this.view = this.memory.allocateImage(this.pixels, width * height);
    this.image = imageOver(this.view, width, height);
  }

  /** The size at which the page shows the canvas; its pixels stay as they are. */
  setDisplaySize(cssWidth: number, cssHeight: number): void {
    this.canvas.style.width = `${cssWidth}px`;
    this.canvas.style.height = `${cssHeight}px`;
  }

  /** Shows the whole picture, or only what lies in a region. */
  present(region?: Region): void {
    if (region) {
      this.presentRegion(this.clampRegion(region));
      return;
    }
    const { pixels, view, width, height } = this;
    if (!this.memory.toRgba(pixels, view)) toRgbaOpaque(pixels, view, width, height);
    this.context.putImageData(this.image, 0, 0);
  }

  private presentRegion({ x, y, width, height }: Region): void {
    if (width === 0 || height === 0) return;
    if (width === this.width && height === this.height) {
      this.present();
      return;
    }
    // The region keeps its place in the image, so that the put can name it as what has changed.
    for (let row = y; row < y + height; row++) {
      const start = row * this.width + x;
      toRgbaOpaque(this.pixels.subarray(start), this.view.subarray(start), width, 1);
    }
    this.context.putImageData(this.image, 0, 0, x, y, width, height);
  }
}

function imageOver(view: Int32Array<ArrayBuffer>, width: number, height: number): ImageData {
  const bytes = new Uint8ClampedArray(view.buffer, view.byteOffset, view.byteLength);
  return new ImageData(bytes, width, height);
}
