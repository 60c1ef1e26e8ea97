/** One side of an image within a canvas that is scaled: source positions are 16.16 numbers. */
interface ScaledAxis {
  /** How the source position moves for each pixel drawn. */
  readonly step: number;
  /** The pixels before the image, the source position at its first one, and how many it covers. */
  readonly skipped: number;
  readonly start: number;
  readonly length: number;
}

/** Scales a canvas to `scaled` pixels, by nearest neighbour. */
export function scaleAxis(
  canvas: number,
  offset: number,
  image: number,
  scaled: number,
): ScaledAxis {
  const step = Math.trunc((canvas << 16) / scaled);
  const skipped = offset > 0 ? Math.trunc(((offset << 16) + step - 1) / step) : 0;
  const start = offset > 0 ? skipped * step - (offset << 16) : 0;
  const covered = Math.trunc(((image << 16) - start + step - 1) / step);
  return { step, skipped, start, length: image < canvas ? covered : Math.min(covered, scaled) };
}
