// Triangles shaded from vertex to vertex in red, green and blue. The depth-tested fill has a
// compiled twin: see kernel/README.md.
import { scaleRgb } from "../pixels/Raster2D";
import { depthPlane, traceDepthPlane } from "./depthPlane";
import type { Raster3D } from "./Raster3D";
import { RasterAborted } from "./RasterAborted";
import { doubledArea, edgeStep, ofVertex, outline, traceOutline } from "./triangleOutline";

/**
 * Fills one triangle with colours that change evenly between its vertices, with or without the
 * depth buffer. The vertices' packed HSL goes through the raster's palette first, so it is red,
 * green and blue that are stepped, down both edges and then across each row. The entry points
 * trace the shared `outline`, and for the depth-tested fill `depthPlane` after it, before
 * `fillRows` reads them. A span that leaves the buffers ends the triangle with `RasterAborted`,
 * which `Raster3D` catches.
 */
const single = Math.fround;
const FRACTION_BITS = 16;

export function gouraudTriangle(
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
  zA: number,
  zB: number,
  zC: number,
): void {
  // One vertex with a negative depth drops the whole triangle. `Raster3D` makes the same test
  // before it calls the compiled fill, so the two have to change together.
  if (zA < 0 || zB < 0 || zC < 0) return;
  if (!traceOutline(yA, yB, yC, xA, xB, xC, FRACTION_BITS, raster.target.clipBottom)) return;
  traceDepthPlane(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  fillRows(raster, hslA, hslB, hslC, true);
}

/** The fill without depths: later triangles cover earlier ones. */
export function gouraudTriangleHD(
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
  if (!traceOutline(yA, yB, yC, xA, xB, xC, FRACTION_BITS, raster.target.clipBottom)) return;
  fillRows(raster, hslA, hslB, hslC, false);
}

/**
 * Each channel is moved to bits 16 to 23, which leaves 16 bits of fraction below it for the steps.
 * 0x204060 gives 0x200000, 0x400000 and 0x600000; the fills shift them back when they pack a
 * pixel.
 */
const redOf = (rgb: number) => rgb & 0xff0000;
const greenOf = (rgb: number) => (rgb & 0xff00) << 8;
const blueOf = (rgb: number) => (rgb & 0xff) << 16;

function fillRows(
  raster: Raster3D,
  hslA: number,
  hslB: number,
  hslC: number,
  withDepth: boolean,
): void {
  const { target, depthBuffer, palette, restrictEdges, alpha, depthCheck } = raster;
  const { pixels, width, clipRight } = target;
  const limit = withDepth ? Math.min(pixels.length, depthBuffer.length) : pixels.length;

  const { longIsLeft, longStep, longHeight, upperHeight, lowerHeight } = outline;
  // An index outside the palette reads as undefined, which the `| 0` turns into black.
  const rgbTop = palette[ofVertex(outline.top, hslA, hslB, hslC)] | 0;
  const rgbMiddle = palette[ofVertex(outline.middle, hslA, hslB, hslC)] | 0;
  const rgbLast = palette[ofVertex(outline.last, hslA, hslB, hslC)] | 0;

  const longRedStep = edgeStep(redOf(rgbLast) - redOf(rgbTop), longHeight);
  const longGreenStep = edgeStep(greenOf(rgbLast) - greenOf(rgbTop), longHeight);
  const longBlueStep = edgeStep(blueOf(rgbLast) - blueOf(rgbTop), longHeight);
  let { longColumn } = outline;
  // The first row drawn may lie below the top vertex, so the colours are moved on by the skipped
  // rows, as the depth plane is. A step of 0x20000 over 5 skipped rows adds 10 levels.
  let longRed = redOf(rgbTop) + Math.imul(longRedStep, outline.topSkip);
  let longGreen = greenOf(rgbTop) + Math.imul(longGreenStep, outline.topSkip);
  let longBlue = blueOf(rgbTop) + Math.imul(longBlueStep, outline.topSkip);

  let { upperColumn: shortColumn, upperStep: shortStep, upperRows: rows } = outline;
  let shortRedStep = edgeStep(redOf(rgbMiddle) - redOf(rgbTop), upperHeight);
  let shortGreenStep = edgeStep(greenOf(rgbMiddle) - greenOf(rgbTop), upperHeight);
  let shortBlueStep = edgeStep(blueOf(rgbMiddle) - blueOf(rgbTop), upperHeight);
  let shortRed = redOf(rgbTop) + Math.imul(shortRedStep, outline.topSkip);
  let shortGreen = greenOf(rgbTop) + Math.imul(shortGreenStep, outline.topSkip);
  let shortBlue = blueOf(rgbTop) + Math.imul(shortBlueStep, outline.topSkip);

  let rowStart = raster.scanOffsets[outline.row];
  // Without depths these values are left from an earlier triangle; they are stepped along but
  // decide nothing.
  const { slope, increment } = depthPlane;
  let rowDepth = depthPlane.start;

  for (let upper = true; ; upper = false) {
    for (; rows > 0; rows--) {
      let start = (longIsLeft ? longColumn : shortColumn) >> FRACTION_BITS;
      let end = (longIsLeft ? shortColumn : longColumn) >> FRACTION_BITS;
      if (start < end) {
        // The steps are the same whichever edge is the left one.
        const span = (longColumn >> FRACTION_BITS) - (shortColumn >> FRACTION_BITS);
        // The span can't be 0 here, since start and end differ, and it is measured before any
        // clamping, so the slope of the colours stays that of the full row. With the long edge at
        // column 4 and red 10, and the short one at column 10 and red 40, -30 over -6 gives 5
        // levels for each column.
        const redStep = ((longRed - shortRed) / span) | 0;
        const greenStep = ((longGreen - shortGreen) / span) | 0;
        const blueStep = ((longBlue - shortBlue) / span) | 0;
        let red = longIsLeft ? longRed : shortRed;
        let green = longIsLeft ? longGreen : shortGreen;
        let blue = longIsLeft ? longBlue : shortBlue;
        if (restrictEdges) {
          if (start < 0) {
            // Start is negative, so this adds the steps of the columns cut off: from column -3,
            // three steps. Cutting the right end needs no such correction.
            red -= Math.imul(start, redStep);
            green -= Math.imul(start, greenStep);
            blue -= Math.imul(start, blueStep);
            start = 0;
          }
          end = Math.min(end, clipRight);
        }
        // Clamping can empty a span: one from -8 to -2 now runs from 0 to -2.
        if (start < end) {
          let at = rowStart + start;
          if (at < 0 || at >= limit) throw new RasterAborted(at);
          const stop = Math.min(rowStart + end, limit);
          // Start is already clamped here, so the depth needs no correction of its own.
          let depth = single(rowDepth + single(slope * start));
          if (withDepth && alpha === 0) {
            for (; at < stop; at++) {
              // A pixel at equal depth is drawn over. Hidden pixels still step depth and colour
              // below, or the rest of the row would be shaded wrongly.
              if (depth <= depthBuffer[at] || !depthCheck) {
                depthBuffer[at] = depth;
                pixels[at] = (red & 0xff0000) | ((green >> 8) & 0xff00) | (blue >> 16);
              }
              depth = single(depth + slope);
              red += redStep;
              green += greenStep;
              blue += blueStep;
            }
          } else {
            for (; at < stop; at++) {
              const rgb = (red & 0xff0000) | ((green >> 8) & 0xff00) | (blue >> 16);
              // The fill without depths comes through here even at an alpha of 0, with weights of
              // 256 and 0. With depths, a share that scales down to 0 leaves both the pixel and
              // its depth untouched.
              const share = scaleRgb(rgb, 256 - alpha);
              if (!withDepth) {
                pixels[at] = share + scaleRgb(pixels[at], alpha);
              } else if (share !== 0 && (depth <= depthBuffer[at] || !depthCheck)) {
                depthBuffer[at] = depth;
                pixels[at] = share + scaleRgb(pixels[at], alpha);
              }
              depth = single(depth + slope);
              red += redStep;
              green += greenStep;
              blue += blueStep;
            }
          }
          if (rowStart + end > limit) throw new RasterAborted(limit);
        }
      }
      // The edges move on even when a row had nothing to paint, as the next row builds on them.
      longColumn = (longColumn + longStep) | 0;
      longRed += longRedStep;
      longGreen += longGreenStep;
      longBlue += longBlueStep;
      shortColumn = (shortColumn + shortStep) | 0;
      shortRed += shortRedStep;
      shortGreen += shortGreenStep;
      shortBlue += shortBlueStep;
      rowStart += width;
      rowDepth = single(rowDepth + increment);
    }
    if (!upper) return;
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
    // The short edge now runs from the middle vertex to the last, so its colours start afresh from
    // the middle one instead of carrying on, which also drops the rounding gathered above. The
    // long edge keeps its values.
    shortRedStep = edgeStep(redOf(rgbLast) - redOf(rgbMiddle), lowerHeight);
    shortGreenStep = edgeStep(greenOf(rgbLast) - greenOf(rgbMiddle), lowerHeight);
    shortBlueStep = edgeStep(blueOf(rgbLast) - blueOf(rgbMiddle), lowerHeight);
    shortRed = redOf(rgbMiddle) + Math.imul(shortRedStep, outline.middleSkip);
    shortGreen = greenOf(rgbMiddle) + Math.imul(shortGreenStep, outline.middleSkip);
    shortBlue = blueOf(rgbMiddle) + Math.imul(shortBlueStep, outline.middleSkip);
  }
}
