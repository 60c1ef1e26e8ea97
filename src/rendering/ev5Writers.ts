/** How the pixels of an engine-generation sprite enter a raster: the modes, and a writer for each. */
import { mix } from "./mix";

/** The mode of the coloured draws: shaded by a colour and blended by its alpha, or as the sprite is. */
export const BlendMode2 = { Colourise: 0, Plain: 1, Tint: 2 } as const;
/** The same for the blits below them; `Two` and `Three` have no writer. */
export const Blend = { Colourise: 0, Plain: 1, Two: 2, Three: 3 } as const;
/** Which pixels are drawn. Only `Keyed` has writers: zero, or the alpha, makes a pixel transparent. */
export const Coverage = { Opaque: 0, Keyed: 1, Third: 2 } as const;
export const SpriteKind = { Keyed: 0, Alpha: 1 } as const;
export type SpriteKind = (typeof SpriteKind)[keyof typeof SpriteKind];

export class Ev5ModeUnsupported extends Error {
  override readonly name = "Ev5ModeUnsupported";
  readonly coverage: number;
  readonly blend: number;

  constructor(coverage: number, blend: number) {
    super(
      `Ev5Sprite blit coverage ${coverage} blend ${blend}: no call site reaches this combination`,
    );
    this.coverage = coverage;
    this.blend = blend;
  }
}

/** Puts one source pixel into the array. */
export type PixelWriter = (into: Int32Array, at: number, pixel: number) => void;

/** Chosen once per blit, so that the pixel loops hold no decisions. */
export function writerFor(
  kind: SpriteKind,
  blend: number,
  colour: number,
  coverage: number,
): PixelWriter {
  const isColourised = blend === Blend.Colourise;
  if (coverage !== Coverage.Keyed || !(isColourised || blend === Blend.Plain)) {
    throw new Ev5ModeUnsupported(coverage, blend);
  }
  if (kind === SpriteKind.Keyed) return isColourised ? shadedKeyedWriter(colour) : copyVisible;
  return isColourised ? shadedAlphaWriter(colour) : blendByAlpha;
}

const copyVisible: PixelWriter = (into, at, pixel) => {
  if (pixel !== 0) into[at] = pixel;
};

const blendByAlpha: PixelWriter = (into, at, pixel) => {
  into[at] = mix(pixel, into[at], pixel >>> 24);
};

function shadedKeyedWriter(colour: number): PixelWriter {
  const alpha = colour >>> 24;
  if (isWhite(colour)) {
    return (into, at, pixel) => {
      if (pixel !== 0) into[at] = mix(pixel, into[at], alpha);
    };
  }
  if (alpha === 255) {
    return (into, at, pixel) => {
      if (pixel !== 0) into[at] = modulate(pixel, colour);
    };
  }
  return (into, at, pixel) => {
    if (pixel !== 0) into[at] = mix(modulate(pixel, colour), into[at], alpha);
  };
}

function shadedAlphaWriter(colour: number): PixelWriter {
  const alpha = colour >>> 24;
  if (isWhite(colour)) {
    return (into, at, pixel) => {
      into[at] = mix(pixel, into[at], ((pixel >>> 24) * alpha) >> 8);
    };
  }
  return (into, at, pixel) => {
    into[at] = mix(modulate(pixel, colour), into[at], ((pixel >>> 24) * alpha) >> 8);
  };
}

function isWhite(colour: number): boolean {
  return (colour & 0xffffff) === 0xffffff;
}

/** Each channel times the colour's, over 256. */
function modulate(pixel: number, colour: number): number {
  const red = (((pixel >> 16) & 0xff) * ((colour >> 16) & 0xff)) >> 8;
  const green = (((pixel >> 8) & 0xff) * ((colour >> 8) & 0xff)) >> 8;
  const blue = ((pixel & 0xff) * (colour & 0xff)) >> 8;
  return (red << 16) | (green << 8) | blue;
}
