// Shows the client's frame on the page's canvas.
import { PixelSurface, type Region } from "../PixelSurface";
import type { PixelMemory } from "../Surface";

/** So many rows are converted and shown at a time: they are still in the processor's cache. */
const BAND_ROWS = 64;

export class CanvasSurface extends PixelSurface {
  readonly canvas: HTMLCanvasElement;
  private readonly context: CanvasRenderingContext2D;
  /** The rows that are being shown, as one word for each pixel. */
  private band: Int32Array<ArrayBuffer>;
  /** The same memory, as the canvas takes it. */
  private image: ImageData;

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
    this.band = this.memory.allocateImage(this.pixels, width * Math.min(height, BAND_ROWS));
    this.image = imageOver(this.band, width);
  }

  override resize(width: number, height: number): void {
    super.resize(width, height);
    this.canvas.width = width;
    this.canvas.height = height;
    this.band = this.memory.allocateImage(this.pixels, width * Math.min(height, BAND_ROWS));
    this.image = imageOver(this.band, width);
  }

  /** The size at which the page shows the canvas; its pixels stay as they are. */
  setDisplaySize(cssWidth: number, cssHeight: number): void {
    this.canvas.style.width = `${cssWidth}px`;
    this.canvas.style.height = `${cssHeight}px`;
  }

  /** Shows the whole picture, or only what lies in a region. */
  present(region?: Region): void {
    const { x, y, width, height } = this.clampRegion(region);
    const stride = this.width;
    for (let row = y; row < y + height; row += BAND_ROWS) {
      const rows = Math.min(BAND_ROWS, y + height - row);
      this.memory.toRgba(this.pixels, row * stride, rows * stride, this.band);
      this.context.putImageData(this.image, 0, row, x, 0, width, rows);
    }
  }
}

function imageOver(band: Int32Array<ArrayBuffer>, width: number): ImageData {
  const bytes = new Uint8ClampedArray(band.buffer, band.byteOffset, band.byteLength);
  return new ImageData(bytes, width);
}
