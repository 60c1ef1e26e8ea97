// Triangles of one colour. The depth-tested fill has a compiled twin: see kernel/README.md.
import { scaleRgb } from "../pixels/Raster2D";
import { depthPlane, traceDepthPlane } from "./depthPlane";
import type { Raster3D } from "./Raster3D";
import { RasterAborted } from "./RasterAborted";
import { doubledArea, outline, traceOutline } from "./triangleOutline";

/**
 * Fills one triangle with a single colour, row by row, either against the depth buffer or straight
 * over the pixels. Both entry points first trace the triangle into the shared `outline`, and the
 * depth-tested one then lays `depthPlane` over it; `fillRows` reads what they left there, so no
 * other triangle may be traced in between. A span that leaves the buffers throws `RasterAborted`,
 * which `Raster3D` catches, keeping the pixels drawn so far.
 */
const single = Math.fround;
const FRACTION_BITS = 16;

export function flatTriangle(
  raster: Raster3D,
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  rgb: number,
  zA: number,
  zB: number,
  zC: number,
): void {
  if (!traceOutline(yA, yB, yC, xA, xB, xC, FRACTION_BITS, raster.target.clipBottom)) return;
  traceDepthPlane(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  fillRows(raster, rgb, true);
}

/** The fill without depths: later triangles cover earlier ones. */
export function flatTriangleOld(
  raster: Raster3D,
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  rgb: number,
): void {
  if (doubledArea(yA, yB, yC, xA, xB, xC) === 0) return;
  if (!traceOutline(yA, yB, yC, xA, xB, xC, FRACTION_BITS, raster.target.clipBottom)) return;
  fillRows(raster, rgb, false);
}

function fillRows(raster: Raster3D, rgb: number, withDepth: boolean): void {
  const { target, depthBuffer, restrictEdges, alpha, depthCheck } = raster;
  const { pixels, width, clipRight } = target;
  const limit = withDepth ? Math.min(pixels.length, depthBuffer.length) : pixels.length;
  // At an alpha of 64 the new colour is scaled by 192 and the old pixel by 64, together 256.
  const share = alpha === 0 ? rgb : scaleRgb(rgb, 256 - alpha);

  const { longStep, longIsLeft } = outline;
  let { longColumn, upperColumn: shortColumn, upperStep: shortStep, upperRows: rows } = outline;
  let rowStart = raster.scanOffsets[outline.row];
  const { slope, increment } = depthPlane;
  let rowDepth = depthPlane.start;

  for (let upper = true; ; upper = false) {
    for (; rows > 0; rows--) {
      let start = (longIsLeft ? longColumn : shortColumn) >> FRACTION_BITS;
      let end = (longIsLeft ? shortColumn : longColumn) >> FRACTION_BITS;
      if (restrictEdges) {
        start = Math.max(start, 0);
        end = Math.min(end, clipRight);
      }
      if (start < end) {
        let at = rowStart + start;
        if (at < 0 || at >= limit) throw new RasterAborted(at);
        // With a limit of 100, a row starting at 90 and a span from 5 to 15, pixels 95 to 99 are
        // painted before the throw below.
        const stop = Math.min(rowStart + end, limit);
        if (!withDepth) {
          if (alpha === 0) for (; at < stop; at++) pixels[at] = rgb;
          else for (; at < stop; at++) pixels[at] = share + scaleRgb(pixels[at], alpha);
        } else {
          let depth = single(rowDepth + single(slope * start));
          for (; at < stop; at++) {
            // At equal depth the earlier pixel stays, whereas the gouraud fill lets the later one
            // win.
            if (!depthCheck || depth < depthBuffer[at]) {
              depthBuffer[at] = depth;
              pixels[at] = alpha === 0 ? rgb : share + scaleRgb(pixels[at], alpha);
            }
            depth = single(depth + slope);
          }
        }
        if (rowStart + end > limit) throw new RasterAborted(limit);
      }
      longColumn = (longColumn + longStep) | 0;
      shortColumn = (shortColumn + shortStep) | 0;
      rowStart += width;
      rowDepth = single(rowDepth + increment);
    }
    if (!upper) return;
    // Only the short edge changes at the middle vertex; the long edge, the row and its depth run
    // on.
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
  }
}
