import { type PixelMemory, SCRIPT_MEMORY } from "./Surface";

/** Elements past the last pixel: a drawing loop may touch one more; it is never shown. */
const BUFFER_SLACK = 1;

/** A rectangle of a surface, in pixels. */
export interface Region {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** The pixels that the client draws into, whatever shows them. The page's keep their size. */
export class PixelSurface {
  width: number;
  height: number;
  pixels: Int32Array;
  /** For a host that draws with depths of its own: the client's 3D drawing keeps others. */
  depth: Float32Array | null;
  protected readonly memory: PixelMemory;

  constructor(
    width: number,
    height: number,
    withDepth = true,
    memory: PixelMemory = SCRIPT_MEMORY,
  ) {
    this.width = width;
    this.height = height;
    this.memory = memory;
    this.pixels = memory.allocate(width * height + BUFFER_SLACK);
    this.depth = withDepth ? new Float32Array(this.pixels.length) : null;
  }

  /** Replaces the arrays: whatever draws into the old ones has to be built again. */
  resize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    this.pixels = this.memory.allocate(width * height + BUFFER_SLACK);
    if (this.depth) this.depth = new Float32Array(this.pixels.length);
  }

  /** The part of a region that lies on the surface; without a region, all of it. */
  clampRegion(region?: Region): Region {
    if (!region) return { x: 0, y: 0, width: this.width, height: this.height };
    const x = Math.max(0, region.x);
    const y = Math.max(0, region.y);
    const right = Math.min(this.width, region.x + region.width);
    const bottom = Math.min(this.height, region.y + region.height);
    return { x, y, width: Math.max(0, right - x), height: Math.max(0, bottom - y) };
  }
}
