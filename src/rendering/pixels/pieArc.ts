// Pieces of a pie: what lies of an ellipse between two rays from its centre. Angles are in degrees,
// counter-clockwise from the right.
import type { Raster2D } from "./Raster2D";

const DEGREE = Math.PI / 180;
const WIDEST = 180;
/** A ray with less of a sine than this is level. */
const LEVEL = 1e-12;
const OPAQUE_ALPHA = 255;
const FULL_OPACITY = 256;

/** Fills a sector of the ellipse in the box at (x, y). An alpha of 255 is opaque. */
export function fillPieSector(
  raster: Raster2D,
  x: number,
  y: number,
  width: number,
  height: number,
  startDeg: number,
  sweepDeg: number,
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

/** Draws the two edges and the rim of such a sector, `stroke` pixels thick. */
export function strokePieSector(
  raster: Raster2D,
  x: number,
  y: number,
  width: number,
  height: number,
  stroke: number,
  startDeg: number,
  sweepDeg: number,
  colour: number,
): void {
  if (sweepDeg <= 0 || width <= 0 || height <= 0) return;
  const size = Math.max(1, Math.trunc(stroke));
  const radiusX = width / 2;
  const radiusY = height / 2;
  const centreX = x + radiusX;
  const centreY = y + radiusY;
  const rimSteps = 2 * Math.ceil(Math.max(radiusX, radiusY) * DEGREE * sweepDeg);
  const steps = Math.max(2, rimSteps);
  for (let step = 0; step <= steps; step++) {
    const angle = (startDeg + (step * sweepDeg) / steps) * DEGREE;
    const rimX = centreX + radiusX * Math.cos(angle);
    const rimY = centreY - radiusY * Math.sin(angle);
    plotDot(raster, rimX, rimY, size, colour);
    if (step === 0 || step === steps) {
      strokeEdge(raster, centreX, centreY, rimX, rimY, size, colour);
    }
  }
}

function strokeEdge(
  raster: Raster2D,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  size: number,
  colour: number,
): void {
  const steps = Math.max(1, Math.ceil(2 * Math.max(Math.abs(x1 - x0), Math.abs(y1 - y0))));
  for (let step = 0; step <= steps; step++) {
    const atX = x0 + ((x1 - x0) * step) / steps;
    const atY = y0 + ((y1 - y0) * step) / steps;
    plotDot(raster, atX, atY, size, colour);
  }
}

function plotDot(raster: Raster2D, atX: number, atY: number, size: number, colour: number): void {
  const left = Math.round(atX - size / 2);
  const top = Math.round(atY - size / 2);
  raster.fillRect(left, top, size, size, colour);
}
