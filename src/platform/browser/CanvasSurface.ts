// Shows the client's frame on the page's canvas.
import { type PixelMemory, SCRIPT_MEMORY, toRgbaOpaque } from "../Surface";

/** Elements past the last pixel: a drawing loop may touch one more; it is never shown. */
const BUFFER_SLACK = 1;

export class CanvasSurface {
  /** What the client draws into; `present` shows it. */
  readonly pixels: Int32Array;
  private readonly width: number;
  private readonly height: number;
  private readonly memory: PixelMemory;
  private readonly context: CanvasRenderingContext2D;
  /** What the canvas shows, as one word for each pixel. */
  private readonly image: Int32Array;
  private readonly imageData: ImageData;

  /** Gives the canvas that many pixels. */
  constructor(
    canvas: HTMLCanvasElement,
    width: number,
    height: number,
    memory: PixelMemory = SCRIPT_MEMORY,
  ) {
    const context = canvas.getContext("2d", { alpha: false, willReadFrequently: false });
    if (!context) throw new Error("the canvas has no 2d context");
    canvas.width = width;
    canvas.height = height;
    this.width = width;
    this.height = height;
    this.memory = memory;
    this.pixels = memory.allocate(width * height + BUFFER_SLACK);
    this.context = context;
    const image = memory.allocateImage(this.pixels, width * height);
    const bytes = new Uint8ClampedArray(image.buffer, image.byteOffset, image.byteLength);
    this.image = image;
    this.imageData = new ImageData(bytes, width, height);
  }

  present(): void {
    const { pixels, image, width, height } = this;
    if (!this.memory.toRgba(pixels, image)) toRgbaOpaque(pixels, image, width, height);
    this.context.putImageData(this.imageData, 0, 0);
  }
}
