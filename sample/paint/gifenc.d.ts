/**
 * Types for the parts of gifenc used here: quantize picks a palette from RGBA bytes, applyPalette
 * turns pixels into indexes into it, and an encoder collects indexed frames until finish, before
 * bytes is read.
 */
declare module "gifenc" {
  export type Palette = number[][];
  export interface Encoder {
    writeFrame(
      indexes: Uint8Array,
      width: number,
      height: number,
      options?: {
        palette?: Palette;
        delay?: number;
        transparent?: boolean;
        transparentIndex?: number;
      },
    ): void;
    finish(): void;
    bytes(): Uint8Array;
  }
  export function GIFEncoder(): Encoder;
  export function quantize(pixels: Uint8Array | Uint8ClampedArray, colours: number): Palette;
  export function applyPalette(
    pixels: Uint8Array | Uint8ClampedArray,
    palette: Palette,
  ): Uint8Array;
}
