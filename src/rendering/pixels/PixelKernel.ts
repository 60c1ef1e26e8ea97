// The client's compiled drawing, which handles several pixels at a time. It works in a memory of its
// own, so a surface that wants it takes its pixels from there; on any other pixels, and where a
// platform has no such code, the same is drawn by the fills in plain script: see kernel/README.md.
import { KERNEL_MODULES } from "./generated/pixelKernel";
import { KernelTextures, TEXTURE_BYTES } from "./KernelTextures";

type Three = [number, number, number];
type Four = [number, number, number, number];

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

/** Each function is a compiled module of its own. */
interface KernelFunctions {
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
    columns: number,
    target: number,
    width: number,
    height: number,
    stride: number,
    shift: number,
    mask: number,
    base: number,
    hole: number,
  ): void;
  copy(
    image: number,
    columns: number,
    target: number,
    width: number,
    height: number,
    stride: number,
  ): void;
  fill(
    target: number,
    width: number,
    height: number,
    stride: number,
    colour: number,
    opacity: number,
  ): void;
  turn(
    picture: number,
    columns: number,
    target: number,
    count: number,
    u: number,
    v: number,
    stepU: number,
    stepV: number,
  ): void;
  present(from: number, count: number, image: number): void;
  project(
    model: number,
    view: number,
    stride: number,
    count: number,
    isTurned: number,
    sine: number,
    cosine: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
    originDepth: number,
    pitchSin: number,
    pitchCos: number,
    yawSin: number,
    yawCos: number,
    fieldOfView: number,
    originViewX: number,
    originViewY: number,
  ): number;
  order(
    faces: number,
    count: number,
    view: number,
    stride: number,
    lastX: number,
    rowLimit: number,
    originRow: number,
    reduce: number,
    restrictEdges: number,
    rowCounts: number,
    pushed: number,
    drawOrder: number,
    drawRows: number,
  ): number;
  paint(
    depths: number,
    width: number,
    pixelCount: number,
    clipRight: number,
    clipBottom: number,
    depthCheck: number,
    drawOrder: number,
    from: number,
    count: number,
    faces: number,
    colours: number,
    alphas: number,
    reduce: number,
    restrictEdges: number,
    view: number,
    stride: number,
  ): number;
  /** Begins a frame of the scene. */
  view(
    depths: number,
    width: number,
    pixelCount: number,
    clipRight: number,
    clipBottom: number,
    viewRight: number,
    originX: number,
    originY: number,
    fieldOfView: number,
    pitchSin: number,
    pitchCos: number,
    yawSin: number,
    yawCos: number,
    clickX: number,
    clickY: number,
    mouseX: number,
    mouseY: number,
  ): void;
  /** Draws the ground of a tile. Answers 1 if the click is on it, plus 2 if the pointer is. */
  plain(
    ...call: [
      west: number,
      south: number,
      ...heights: Four,
      ...shades: Four,
      texels: number,
      drawHoles: number,
      flat: number,
    ]
  ): number;
}

const PAGE = 65536;
/** Whole vectors are read and written: what lies behind the last pixel is put back unchanged. */
const SLACK = 16;
/** The world and the interface models keep a depth buffer each over the same pixels. */
const DEPTH_BUFFERS = 4;
/** The textured fill notes down its groups of pixels at the end of the memory. */
const GROUP_LIST = 4096;
const FULL_WEIGHT = 256;
/** Room for pictures that stay. */
const PICTURE_BYTES = 4 << 20;
/** For the model that is being drawn, and for the faces of those drawn before. */
const MODEL_BYTES = 8 << 20;

const kernels = new WeakMap<Int32Array, PixelKernel>();
let latest: PixelKernel | null = null;
let compiled: readonly WebAssembly.Module[] | undefined;

/** Pixels for a surface, where possible in the memory of a kernel. */
export function allocatePixels(count: number): Int32Array {
  try {
    compiled ??= KERNEL_MODULES.map(compile);
    const kernel = new PixelKernel(compiled, count);
    kernels.set(kernel.pixels, kernel);
    latest = kernel;
    return kernel.pixels;
  } catch {
    // No vector code here, or no memory for it.
    return new Int32Array(count);
  }
}

const compile = (code: string): WebAssembly.Module =>
  new WebAssembly.Module(Uint8Array.from(atob(code), (character) => character.charCodeAt(0)));

/** The kernel in whose memory these pixels lie. */
export function kernelOf(pixels: Int32Array): PixelKernel | null {
  return kernels.get(pixels) ?? null;
}

/**
 * Moves a picture that stays into the memory of the latest kernel, while there is room: otherwise it is
 * copied there for each drawing. Use what is answered.
 */
export const keepPicture = (pixels: Int32Array): Int32Array => latest?.keep(pixels) ?? pixels;

/** One depth for each pixel. Those outside of a kernel's memory can only be drawn by plain script. */
export interface DepthBuffer {
  depths: Float32Array;
  kernel: PixelKernel | null;
}

export class PixelKernel {
  readonly pixels: Int32Array;
  readonly run: KernelFunctions;
  readonly textures: KernelTextures;
  /** The converted frame; between frames, a picture to draw. */
  readonly image: Int32Array<ArrayBuffer>;
  /** What `KernelModels` lays out. */
  readonly modelMemory: Uint8Array<ArrayBuffer>;
  private readonly memory: ArrayBuffer;
  /** The size of each buffer with a value for every pixel: the pixels, the depths, the image. */
  private readonly bufferSize: number;
  /** The one that was used last comes last. */
  private readonly depthBuffers: DepthBuffer[] = [];
  /** The place for pictures that stay, and where the next one goes. */
  private readonly picturesAt: number;
  private nextPicture: number;

  constructor(modules: readonly WebAssembly.Module[], pixelCount: number) {
    this.bufferSize = Math.ceil((pixelCount * 4 + SLACK) / SLACK) * SLACK;
    const imageAt = this.bufferSize * (1 + DEPTH_BUFFERS);
    const texelsAt = imageAt + this.bufferSize;
    this.picturesAt = texelsAt + TEXTURE_BYTES;
    this.nextPicture = this.picturesAt;
    const modelsAt = this.picturesAt + PICTURE_BYTES;
    const pages = Math.ceil((modelsAt + MODEL_BYTES + GROUP_LIST) / PAGE);
    // The size is final, since growing would cut every array off from the memory. What is never
    // touched costs nothing.
    const memory = new WebAssembly.Memory({ initial: pages, maximum: pages });
    const functions = {};
    for (const module of modules) {
      const imports = { env: { memory }, fills: functions };
      Object.assign(functions, new WebAssembly.Instance(module, imports).exports);
    }
    this.run = functions as KernelFunctions;
    this.memory = memory.buffer;
    this.pixels = new Int32Array(this.memory, 0, pixelCount);
    this.image = new Int32Array(this.memory, imageAt, pixelCount);
    this.textures = new KernelTextures(this.memory, texelsAt);
    this.modelMemory = new Uint8Array(this.memory, modelsAt, MODEL_BYTES);
  }

  /**
   * A depth buffer beside the pixels. When there is no place left, it gets that of the one which has
   * gone unused for longest, whose depths move out.
   */
  takeDepths(count: number): DepthBuffer {
    const { depthBuffers } = this;
    let address = (1 + depthBuffers.length) * this.bufferSize;
    if (depthBuffers.length === DEPTH_BUFFERS) {
      const [oldest] = depthBuffers.splice(0, 1);
      address = oldest.depths.byteOffset;
      oldest.depths = oldest.depths.slice();
      oldest.kernel = null;
    }
    const taken = { depths: new Float32Array(this.memory, address, count), kernel: this };
    depthBuffers.push(taken);
    return taken;
  }

  /** Notes that a depth buffer is in use. */
  keepDepths(buffer: DepthBuffer): void {
    const { depthBuffers } = this;
    const last = depthBuffers.length - 1;
    for (let i = depthBuffers.indexOf(buffer); i < last; i++) depthBuffers[i] = depthBuffers[i + 1];
    depthBuffers[last] = buffer;
  }

  /** A copy of the picture that stays in this memory; null when there is no more room. */
  keep(picture: Int32Array): Int32Array | null {
    const address = this.nextPicture;
    const end = address + picture.byteLength + SLACK;
    if (end > this.picturesAt + PICTURE_BYTES) return null;
    this.nextPicture = Math.ceil(end / SLACK) * SLACK;
    const kept = new Int32Array(this.memory, address, picture.length);
    kept.set(picture);
    return kept;
  }

  /**
   * Where compiled code can read `count` pixels of a picture from `source` on, or 0. A picture that
   * doesn't stay here is copied over, if it isn't too large and all of it is wanted.
   */
  private addressOf(picture: Int32Array, source: number, count: number): number {
    if (this.keeps(picture)) return picture.byteOffset + source * 4;
    if (picture.length > this.image.length || count < picture.length) return 0;
    this.image.set(picture);
    return this.image.byteOffset;
  }

  /** Whether a picture lies in this memory to stay. */
  keeps(picture: Int32Array): boolean {
    return picture.byteOffset >= this.picturesAt && picture.buffer === this.memory;
  }

  /**
   * Blends a picture, of `columns` pixels a row, from pixel `source` on over the pixels from `target`
   * on. Each pixel weighs `((pixel >> shift) & mask) + base`; 0 and `hole` are left out. Answers false,
   * and draws nothing, where plain script does better and for weights that may pass 256.
   */
  blend(
    picture: Int32Array,
    source: number,
    columns: number,
    target: number,
    width: number,
    height: number,
    stride: number,
    shift: number,
    mask: number,
    base: number,
    hole: number,
  ): boolean {
    if ((mask | base) >>> 0 > FULL_WEIGHT) return false;
    const address = this.addressOf(picture, source, width * height);
    if (address === 0) return false;
    this.run.blend(address, columns, target, width, height, stride, shift, mask, base, hole);
    return true;
  }

  /**
   * Copies a picture in the same way, but for 0 and opaque white. Answers false, and draws nothing, where
   * plain script does better.
   */
  copy(
    picture: Int32Array,
    source: number,
    columns: number,
    target: number,
    width: number,
    height: number,
    stride: number,
  ): boolean {
    const address = this.addressOf(picture, source, width * height);
    if (address === 0) return false;
    this.run.copy(address, columns, target, width, height, stride);
    return true;
  }

  /** Converts pixels to the start of the image, as the bytes red, green, blue and 255. */
  present(from: number, count: number): void {
    this.run.present(from, count, this.image.byteOffset);
  }
}
