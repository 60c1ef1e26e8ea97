// The client's compiled drawing, which handles several pixels at a time. It works in a memory of its
// own, so a surface that wants it takes its pixels from there; on any other pixels, and where a
// platform has no such code, the same is drawn by the fills in plain script: see kernel/README.md.
import { PIXEL_KERNEL } from "./generated/pixelKernel";
import type { TextureSource } from "./Raster3D";

type Three = [number, number, number];

/** What a fill needs to know of its raster; flags are 0 or 1. */
type RasterArguments = [
  depths: number,
  width: number,
  pixelCount: number,
  clipRight: number,
  clipBottom: number,
  restrictEdges: number,
  depthCheck: number,
];
type TextureArguments = [
  originX: number,
  originY: number,
  fieldOfView: number,
  texels: number,
  drawHoles: number,
];

interface Exports {
  flat(
    ...call: [...RasterArguments, alpha: number, ...y: Three, ...x: Three, rgb: number, ...z: Three]
  ): void;
  gouraud(
    ...call: [
      ...RasterArguments,
      alpha: number,
      ...y: Three,
      ...x: Three,
      ...rgb: Three,
      ...z: Three,
    ]
  ): void;
  textured(
    ...call: [
      ...RasterArguments,
      ...TextureArguments,
      ...y: Three,
      ...x: Three,
      ...shades: Three,
      ...cornerX: Three,
      ...cornerY: Three,
      ...cornerZ: Three,
      ...z: Three,
    ]
  ): void;
  blend(
    image: number,
    target: number,
    width: number,
    height: number,
    stride: number,
    shift: number,
    mask: number,
    base: number,
    hole: number,
  ): void;
  present(pixelCount: number, image: number): void;
}

const PAGE = 65536;
/** Whole vectors are read and written: what lies behind the last pixel is put back unchanged. */
const SLACK = 16;
/** The world and the interface models keep a depth buffer each over the same pixels. */
const DEPTH_BUFFERS = 4;
const FULL_WEIGHT = 256;
const TEXTURES = 256;
const TEXELS = 128 * 128;

const kernels = new WeakMap<Int32Array, PixelKernel>();
let compiled: WebAssembly.Module | undefined;

/** Pixels for a surface, where possible in the memory of a kernel. */
export function allocatePixels(count: number): Int32Array {
  try {
    compiled ??= new WebAssembly.Module(
      Uint8Array.from(atob(PIXEL_KERNEL), (character) => character.charCodeAt(0)),
    );
    const kernel = new PixelKernel(compiled, count);
    kernels.set(kernel.pixels, kernel);
    return kernel.pixels;
  } catch {
    // No vector code here, or no memory for it.
    return new Int32Array(count);
  }
}

/** The kernel in whose memory these pixels lie. */
export function kernelOf(pixels: Int32Array): PixelKernel | null {
  return kernels.get(pixels) ?? null;
}

export class PixelKernel {
  readonly pixels: Int32Array;
  readonly run: Exports;
  private readonly memory: ArrayBuffer;
  /** The size of each buffer with a value for every pixel: the pixels, the depths, the image. */
  private readonly bufferSize: number;
  private readonly depths: (WeakRef<Float32Array> | undefined)[] = new Array(DEPTH_BUFFERS);
  /** The converted frame, as long as it was last asked for; between frames, a picture to blend. */
  private image: Int32Array;
  /** Copies of the textures in use, whose they are, and the revision at which each was copied. */
  private readonly texels: Int32Array;
  private readonly revisions = new Float64Array(TEXTURES);
  private textureSource: TextureSource | null = null;

  constructor(module: WebAssembly.Module, pixelCount: number) {
    this.bufferSize = Math.ceil((pixelCount * 4 + SLACK) / SLACK) * SLACK;
    const imageAt = this.bufferSize * (1 + DEPTH_BUFFERS);
    const texelsAt = imageAt + this.bufferSize;
    const pages = Math.ceil((texelsAt + TEXTURES * TEXELS * 4) / PAGE);
    // The size is final, since growing would cut every array off from the memory. What is never
    // touched costs nothing.
    const memory = new WebAssembly.Memory({ initial: pages, maximum: pages });
    const instance = new WebAssembly.Instance(module, { env: { memory } });
    this.run = instance.exports as unknown as Exports;
    this.memory = memory.buffer;
    this.pixels = new Int32Array(this.memory, 0, pixelCount);
    this.image = new Int32Array(this.memory, imageAt, pixelCount);
    this.texels = new Int32Array(this.memory, texelsAt, TEXTURES * TEXELS);
  }

  /** A depth buffer beside the pixels, or null while all are in use. */
  allocateDepths(count: number): Float32Array | null {
    const free = this.depths.findIndex((taken) => !taken?.deref());
    if (free < 0) return null;
    const depths = new Float32Array(this.memory, (1 + free) * this.bufferSize, count);
    this.depths[free] = new WeakRef(depths);
    return depths;
  }

  /**
   * Blends a whole picture over the pixels, from pixel `target` on. Each of its pixels weighs
   * `((pixel >> shift) & mask) + base`; 0 and `hole` are left out. Answers false, and draws nothing,
   * for a picture that is too large or weights that may pass 256.
   */
  blend(
    picture: Int32Array,
    target: number,
    width: number,
    height: number,
    stride: number,
    shift: number,
    mask: number,
    base: number,
    hole: number,
  ): boolean {
    if (picture.length > this.image.length || (mask | base) >>> 0 > FULL_WEIGHT) return false;
    this.image.set(picture);
    const address = this.image.byteOffset;
    this.run.blend(address, target, width, height, stride, shift, mask, base, hole);
    return true;
  }

  /** Copies the first pixels into `image` as the bytes red, green, blue and 255. */
  present(image: Int32Array, count: number): void {
    if (this.image.length !== count) {
      this.image = new Int32Array(this.memory, this.image.byteOffset, count);
    }
    this.run.present(count, this.image.byteOffset);
    image.set(this.image);
  }

  /**
   * The address of a texture's texels, or 0 when there is no place for them. They are copied here,
   * and again only after the source has changed.
   */
  addressOf(texels: Int32Array, id: number, source: TextureSource): number {
    if (texels.length !== TEXELS || id < 0 || id >= TEXTURES) return 0;
    if (this.textureSource !== source) {
      this.textureSource = source;
      this.revisions.fill(-1);
    }
    const { revision = -1 } = source;
    const start = id * TEXELS;
    if (revision === -1 || this.revisions[id] !== revision) {
      this.texels.set(texels, start);
      this.revisions[id] = revision;
    }
    return this.texels.byteOffset + start * 4;
  }
}
