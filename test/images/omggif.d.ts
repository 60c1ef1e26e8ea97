declare module "omggif" {
  interface FrameOptions {
    /** 0xRRGGBB words; their number must be a power of 2. */
    palette?: number[];
    /** In hundredths of a second. */
    delay?: number;
    disposal?: number;
    transparent?: number;
  }
  export class GifWriter {
    constructor(
      buffer: Uint8Array,
      width: number,
      height: number,
      options?: { palette?: number[]; loop?: number },
    );
    addFrame(
      x: number,
      y: number,
      width: number,
      height: number,
      pixels: Uint8Array,
      options?: FrameOptions,
    ): number;
    end(): number;
  }
  export class GifReader {
    constructor(buffer: Uint8Array);
    numFrames(): number;
    decodeAndBlitFrameRGBA(frame: number, pixels: Uint8Array): void;
  }
}
