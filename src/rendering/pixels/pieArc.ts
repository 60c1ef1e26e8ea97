// Pieces of a pie: what lies of an ellipse between two rays from its centre. Angles are in degrees,
// counter-clockwise from the right.
import type { Raster2D } from "./Raster2D";

const DEGREE = Math.PI / 180;
const WIDEST = 180;
/** A ray with less of a sine than this is level. */
const LEVEL = 1e-12;
const OPAQUE_ALPHA = 255;
const FULL_OPACITY = 256;

export interface PieSector {
  /** The box of the whole ellipse. */
  x: number;
  y: number;
  width: number;
  height: number;
  startDeg: number;
  sweepDeg: number;
}

/** An alpha of 255 is opaque. */
export function fillPieSector(
  raster: Raster2D,
  { x, y, width, height, startDeg, sweepDeg }: PieSector,
  colour: number,
  alpha: number,
): void {
  if (sweepDeg > WIDEST) {
    throw new RangeError(
      `fillPieSector needs sweep <= ${WIDEST} (got ${sweepDeg}); split the sector`,
    );
  }
  if (sweepDeg <= 0 || width <= 0 || height <= 0) return;
  const radiusX = width / 2;
  const radiusY = height / 2;
  const centreX = x + radiusX;
  const centreY = y + radiusY;
  const startSine = Math.sin(startDeg * DEGREE);
  const startCosine = Math.cos(startDeg * DEGREE);
  const endSine = Math.sin((startDeg + sweepDeg) * DEGREE);
  const endCosine = Math.cos((startDeg + sweepDeg) * DEGREE);
  const opacity = alpha >= OPAQUE_ALPHA ? FULL_OPACITY : alpha;

  const top = Math.max(Math.ceil(centreY - radiusY - 0.5), raster.clipTop);
  const bottom = Math.min(Math.floor(centreY + radiusY - 0.5), raster.clipBottom - 1);
  for (let row = top; row <= bottom; row++) {
    // Upwards from the centre, as the angles go.
    const up = centreY - (row + 0.5);
    const chord = 1 - (up / radiusY) ** 2;
    if (chord <= 0) continue;
    let right = radiusX * Math.sqrt(chord);
    let left = -right;

    // Each ray cuts the row, or it is level and has the whole row on one of its sides.
    if (startSine > LEVEL) right = Math.min(right, (startCosine * up) / startSine);
    else if (startSine < -LEVEL) left = Math.max(left, (startCosine * up) / startSine);
    else if (startCosine * up < 0) continue;
    if (endSine > LEVEL) left = Math.max(left, (endCosine * up) / endSine);
    else if (endSine < -LEVEL) right = Math.min(right, (endCosine * up) / endSine);
    else if (endCosine * up > 0) continue;

    const first = Math.ceil(centreX + left - 0.5);
    const last = Math.floor(centreX + right - 0.5);
    raster.fillRect(first, row, last - first + 1, 1, colour, opacity);
  }
}

/** Draws the two edges and the rim, `stroke` pixels thick. */
export function strokePieSector(
  raster: Raster2D,
  { x, y, width, height, startDeg, sweepDeg }: PieSector,
  stroke: number,
  colour: number,
): void {
  if (sweepDeg <= 0 || width <= 0 || height <= 0) return;
  const size = Math.max(1, Math.trunc(stroke));
  const radiusX = width / 2;
  const radiusY = height / 2;
  // From here on places are those of the corners of dots.
  const centreX = x + radiusX - size / 2;
  const centreY = y + radiusY - size / 2;
  const rimSteps = Math.max(2, 2 * Math.ceil(Math.max(radiusX, radiusY) * DEGREE * sweepDeg));
  for (let step = 0; step <= rimSteps; step++) {
    const angle = (startDeg + (step * sweepDeg) / rimSteps) * DEGREE;
    const right = radiusX * Math.cos(angle);
    const down = -radiusY * Math.sin(angle);
    const rimX = Math.round(centreX + right);
    const rimY = Math.round(centreY + down);
    raster.fillRect(rimX, rimY, size, size, colour);
    if (step > 0 && step < rimSteps) continue;
    // At both ends of the rim an edge leads to the centre.
    const edgeSteps = Math.ceil(2 * Math.max(Math.abs(right), Math.abs(down)));
    for (let dot = 0; dot < edgeSteps; dot++) {
      const edgeX = Math.round(centreX + (right * dot) / edgeSteps);
      const edgeY = Math.round(centreY + (down * dot) / edgeSteps);
      raster.fillRect(edgeX, edgeY, size, size, colour);
    }
  }
}
