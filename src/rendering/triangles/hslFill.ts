// Triangles shaded from vertex to vertex in packed HSL, without depths. Each colour is looked up in
// the palette: for every pixel, or once for a band of four.
import { SHADOW_DECAY } from "../../core/trig";
import { scaleRgb } from "../pixels/Raster2D";
import type { Raster3D } from "./Raster3D";
import { RasterAborted } from "./RasterAborted";
import { doubledArea, edgeStep, ofVertex, outline, traceOutline } from "./triangleOutline";

/**
 * Fills a triangle row by row, with columns and colours as fixed-point integers. The traced
 * outline gives one long edge and two short ones; gouraudTriangleLD steps a column and a colour
 * down both sides and hands each row to gouraudScanLD. That clips the row if asked, cuts it into
 * runs of one colour, looks each colour up and has paintRun write or blend it. An index outside
 * the palette or the pixels throws RasterAborted, and what was painted before stays.
 */
const COLUMN_BITS = 16;
// Edges carry a colour with 15 fraction bits, of which a row keeps 8.
const EDGE_COLOUR_BITS = 15;
const ROW_COLOUR_BITS = 8;
const BAND_BITS = 2;

export function gouraudTriangleLD(
  raster: Raster3D,
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  hslA: number,
  hslB: number,
  hslC: number,
): void {
  if (doubledArea(yA, yB, yC, xA, xB, xC) === 0) return;
  if (!traceOutline(yA, yB, yC, xA, xB, xC, COLUMN_BITS, raster.target.clipBottom)) return;

  const { longIsLeft, longStep, topSkip, middleSkip } = outline;
  // A 16-bit colour shifted by 15 stays below 2^31, so the difference of two such values fits in
  // 32 bits as well.
  const top = ofVertex(outline.top, hslA, hslB, hslC) << EDGE_COLOUR_BITS;
  const middle = ofVertex(outline.middle, hslA, hslB, hslC) << EDGE_COLOUR_BITS;
  const last = ofVertex(outline.last, hslA, hslB, hslC) << EDGE_COLOUR_BITS;

  const longColourStep = edgeStep((last - top) | 0, outline.longHeight);
  let { longColumn } = outline;
  // Rows cut off above the buffer still count for the colour: with a top at row -3 it starts three
  // steps down the edge.
  let longColour = (top + Math.imul(longColourStep, topSkip)) | 0;

  let { upperColumn: shortColumn, upperStep: shortStep, upperRows: rows } = outline;
  let shortColourStep = edgeStep((middle - top) | 0, outline.upperHeight);
  let shortColour = (top + Math.imul(shortColourStep, topSkip)) | 0;

  let rowStart = raster.scanOffsets[outline.row];
  for (let upper = true; ; upper = false) {
    for (; rows > 0; rows--) {
      const long = longColumn >> COLUMN_BITS;
      const short = shortColumn >> COLUMN_BITS;
      const longRow = longColour >> (EDGE_COLOUR_BITS - ROW_COLOUR_BITS);
      const shortRow = shortColour >> (EDGE_COLOUR_BITS - ROW_COLOUR_BITS);
      // Colours change sides together with their columns, since the scan expects the left end
      // first.
      if (longIsLeft) gouraudScanLD(raster, rowStart, long, short, longRow, shortRow);
      else gouraudScanLD(raster, rowStart, short, long, shortRow, longRow);
      longColumn = (longColumn + longStep) | 0;
      longColour = (longColour + longColourStep) | 0;
      shortColumn = (shortColumn + shortStep) | 0;
      shortColour = (shortColour + shortColourStep) | 0;
      rowStart += raster.target.width;
    }
    if (!upper) return;
    // The long edge runs on past the middle vertex; only the short side starts afresh, from the
    // middle vertex's own column and colour.
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
    shortColourStep = edgeStep((last - middle) | 0, outline.lowerHeight);
    shortColour = (middle + Math.imul(shortColourStep, middleSkip)) | 0;
  }
}

/** One row from column `start` to `end`, its colour running from `from` to `to`. */
function gouraudScanLD(
  raster: Raster3D,
  rowStart: number,
  start: number,
  end: number,
  from: number,
  to: number,
): void {
  if (start >= end) return;
  const { restrictEdges, drawTexturized: banded } = raster;
  const span = end - start;
  // The step comes from the whole span, before clipping, so that a cut row keeps the colours of an
  // uncut one.
  let step = banded && restrictEdges && span <= 3 ? 0 : ((to - from) / span) | 0;
  let value = from;
  if (restrictEdges) {
    if (start < 0) {
      value = (value - Math.imul(start, step)) | 0;
      start = 0;
    }
    end = Math.min(end, raster.target.clipRight);
    if (start >= end) return;
  }

  if (banded) {
    // A span of 10 has two whole bands but is painted as runs of 4, 4 and 2. With restrictEdges, a
    // step of 256 per column becomes 1024 per band.
    const bands = (end - start) >> BAND_BITS;
    if (restrictEdges) {
      step <<= BAND_BITS;
    } else {
      if (bands >= SHADOW_DECAY.length) throw new RasterAborted(rowStart + end);
      // No whole band: the reciprocal is 0 and so is the step.
      step = Math.imul(to - from, SHADOW_DECAY[bands]) >> 15;
    }
  }
  const bandLength = banded ? 1 << BAND_BITS : 1;
  for (let at = rowStart + start; at < rowStart + end; at += bandLength) {
    const stop = Math.min(at + bandLength, rowStart + end);
    paintRun(raster, at, stop, resolveHsl(raster.palette, value));
    value = (value + step) | 0;
  }
}

/** The palette colour of a row's value. */
function resolveHsl(palette: Int32Array, value: number): number {
  const index = value >> ROW_COLOUR_BITS;
  if (index < 0 || index >= palette.length) throw new RasterAborted(index);
  return palette[index];
}

function paintRun({ target, alpha }: Raster3D, start: number, end: number, rgb: number): void {
  const { pixels } = target;
  // The weights add up to 256: alpha 0 replaces the pixel, and a higher alpha keeps more of what
  // was there.
  const share = scaleRgb(rgb, 256 - alpha);
  for (let at = start; at < end; at++) {
    if (at < 0 || at >= pixels.length) throw new RasterAborted(at);
    pixels[at] = alpha === 0 ? rgb : share + scaleRgb(pixels[at], alpha);
  }
}
