// How the pixels of an engine-generation sprite enter a raster: the modes, and a writer for each.
import { mix } from "../pixels/mix";

/** The mode of the coloured draws: shaded by a colour and blended by its alpha, or as the sprite is. */
export const ColourMode = { Colourise: 0, Plain: 1, Tint: 2 } as const;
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

/** A straight way through a sprite: positions in fixed point, of which `bits` are the fraction. */
interface TexelWalk {
  u: number;
  v: number;
  readonly uStep: number;
  readonly vStep: number;
  readonly bits: number;
  /** The sprite's width. */
  readonly width: number;
}

/** Draws the elements `at` to `end` of a row, taking the sprite's pixels along the walk. */
export type SpanWriter = (
  into: Int32Array,
  at: number,
  end: number,
  source: Int32Array,
  walk: TexelWalk,
) => void;

/** Chosen once per blit, so that the pixel loops hold no decisions. */
export function writerFor(
  kind: SpriteKind,
  blend: number,
  colour: number,
  coverage: number,
): SpanWriter {
  if (coverage !== Coverage.Keyed || (blend !== Blend.Plain && blend !== Blend.Colourise)) {
    throw new Ev5ModeUnsupported(coverage, blend);
  }
  if (blend === Blend.Colourise) return colourisedWriter(kind, colour);
  return kind === SpriteKind.Keyed ? copySpan : blendSpan;
}

const copySpan: SpanWriter = (into, at, end, source, { u, v, uStep, vStep, bits, width }) => {
  for (let i = at; i < end; i++, u += uStep, v += vStep) {
    const pixel = source[Math.imul(v >> bits, width) + (u >> bits)];
    if (pixel !== 0) into[i] = pixel;
  }
};

const blendSpan: SpanWriter = (into, at, end, source, { u, v, uStep, vStep, bits, width }) => {
  for (let i = at; i < end; i++, u += uStep, v += vStep) {
    const pixel = source[Math.imul(v >> bits, width) + (u >> bits)];
    if (pixel !== 0) into[i] = mix(pixel, into[i], pixel >>> 24);
  }
};

/** Shades the sprite by the colour and blends it by the colour's alpha; white shades nothing. */
function colourisedWriter(kind: SpriteKind, colour: number): SpanWriter {
  const isWhite = (colour & 0xffffff) === 0xffffff;
  const isKeyed = kind === SpriteKind.Keyed;
  const red = isWhite ? 256 : (colour >> 16) & 0xff;
  const green = isWhite ? 256 : (colour >> 8) & 0xff;
  const blue = isWhite ? 256 : colour & 0xff;
  const alpha = colour >>> 24;
  // A shaded keyed sprite covers fully at 255, a white one leaves a trace of what lies beneath.
  const strength = isKeyed && alpha === 255 && !isWhite ? 256 : alpha;
  return (into, at, end, source, { u, v, uStep, vStep, bits, width }) => {
    for (let i = at; i < end; i++, u += uStep, v += vStep) {
      const pixel = source[Math.imul(v >> bits, width) + (u >> bits)];
      if (pixel === 0) continue;
      const shaded =
        (((((pixel >> 16) & 0xff) * red) >> 8) << 16) |
        (((((pixel >> 8) & 0xff) * green) >> 8) << 8) |
        (((pixel & 0xff) * blue) >> 8);
      const own = isKeyed ? 256 : pixel >>> 24;
      into[i] = mix(shaded, into[i], (own * strength) >> 8);
    }
  };
}
