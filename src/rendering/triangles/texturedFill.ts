// Triangles with a perspective texture, lit from vertex to vertex. The position in the texture is
// worked out at every eighth column and moves linearly in between. The depth-tested
// fill has a compiled twin: see kernel/README.md.
import { depthPlane, traceDepthPlane } from "./depthPlane";
import type { Raster3D } from "./Raster3D";
import { RasterAborted } from "./RasterAborted";
import { doubledArea, ofVertex, outline, traceOutline } from "./triangleOutline";

/**
 * Draws a triangle row by row from the shared outline, with light, depth and texture position each
 * following a plane across the screen. Setup turns the corners into a start value and steps per
 * column and row; the row loop then only adds. Within a row, groups of up to eight pixels share
 * one light level and one texture step. When depths are used, traceDepthPlane must run before
 * depthPlane is read. RasterAborted ends the fill at an index outside a buffer or the texture, and
 * pixels already drawn stay.
 */
const single = Math.fround;
const COLUMN_BITS = 14;
const PLANE_BITS = 14;
const GROUP_BITS = 3;
const GROUP = 1 << GROUP_BITS;
/** The last texel of a row; positions have 7 fraction bits. */
const LAST_COLUMN = 127 << 7;

export function texturedTriangle(
  raster: Raster3D,
  texels: Int32Array,
  fov: number,
  withDepth: boolean,
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  shadeA: number,
  shadeB: number,
  shadeC: number,
  xP: number,
  xM: number,
  xN: number,
  yP: number,
  yM: number,
  yN: number,
  zP: number,
  zM: number,
  zN: number,
  zA: number,
  zB: number,
  zC: number,
): void {
  const { target, depthBuffer, restrictEdges, originViewX } = raster;
  const area = doubledArea(yA, yB, yC, xA, xB, xC);
  if (area === 0) return;
  if (!traceOutline(yA, yB, yC, xA, xB, xC, COLUMN_BITS, target.clipBottom)) return;
  if (withDepth) traceDepthPlane(yA, yB, yC, xA, xB, xC, zA, zB, zC);

  // The light, with 9 fraction bits.
  const shadeAB = shadeB - shadeA;
  const shadeAC = shadeC - shadeA;
  // Solves the plane through the three shades for its change per column. Corners (0,0), (8,0) and
  // (0,8) with shades 10, 18 and 10 have a doubled area of 64, which gives (8 * 8 << 9) / 64 =
  // 512, one shade per column.
  const shadeStep = (((Math.imul(shadeAB, yC - yA) - Math.imul(shadeAC, yB - yA)) << 9) / area) | 0;
  const shadeRowStep =
    (((Math.imul(shadeAC, xB - xA) - Math.imul(shadeAB, xC - xA)) << 9) / area) | 0;
  const xTop = ofVertex(outline.top, xA, xB, xC);
  const shadeTop = ofVertex(outline.top, shadeA, shadeB, shadeC) << 9;
  // The light at column 0 of the first row drawn, one column's step ahead; each row adds its start
  // column times the step to it.
  let rowShade =
    (shadeStep + shadeTop - Math.imul(xTop, shadeStep) + Math.imul(shadeRowStep, outline.topSkip)) |
    0;

  // Column and row of the texture are the quotients of the planes u and v by the plane w. U runs
  // against the texture's columns, V along its rows.
  const xU = xP - xM;
  const yU = yP - yM;
  const zU = zP - zM;
  const xV = xN - xP;
  const yV = yN - yP;
  const zV = zN - zP;
  // These three steps carry GROUP_BITS more than the row steps, so each covers eight columns. The
  // products stay plain numbers, not Math.imul, because planeStep needs them whole.
  const uStep = planeStep(yV * zP - zV * yP, PLANE_BITS + GROUP_BITS, fov);
  const vStep = planeStep(yU * zP - zU * yP, PLANE_BITS + GROUP_BITS, fov);
  const wStep = planeStep(zU * yV - yU * zV, PLANE_BITS + GROUP_BITS, fov);
  const uRowStep = planeStep(zV * xP - xV * zP, PLANE_BITS, fov);
  const vRowStep = planeStep(zU * xP - xU * zP, PLANE_BITS, fov);
  const wRowStep = planeStep(xU * zV - zU * xV, PLANE_BITS, fov);
  // The texture planes are measured from the view's origin, so rows and columns count from there
  // and not from the buffer's corner.
  const fromOrigin = outline.row - raster.originViewY;
  let rowU =
    ((Math.imul(xV, yP) - Math.imul(xP, yV)) << PLANE_BITS) + Math.imul(uRowStep, fromOrigin);
  let rowV =
    ((Math.imul(xU, yP) - Math.imul(yU, xP)) << PLANE_BITS) + Math.imul(vRowStep, fromOrigin);
  let rowW =
    ((Math.imul(yU, xV) - Math.imul(xU, yV)) << PLANE_BITS) + Math.imul(wRowStep, fromOrigin);

  const { pixels, width, clipRight } = target;
  // With depths, one index serves both buffers, so the shorter one sets the limit.
  const limit = withDepth ? Math.min(pixels.length, depthBuffer.length) : pixels.length;
  const drawHoles = raster.transparentTexture;
  // With depthCheck off, a triangle with depths covers whatever is there but still records its own
  // depth.
  const alwaysVisible = !withDepth || !raster.depthCheck;

  const { longStep, longIsLeft } = outline;
  let { longColumn, upperColumn: shortColumn, upperStep: shortStep, upperRows: rows } = outline;
  let rowStart = raster.scanOffsets[outline.row];
  // Without depths these values may belong to an earlier triangle. That does no harm, since depth
  // is then neither compared nor stored.
  const { slope, increment } = depthPlane;
  let rowDepth = depthPlane.start;

  for (let upper = true; ; upper = false) {
    for (; rows > 0; rows--) {
      let start = (longIsLeft ? longColumn : shortColumn) >> COLUMN_BITS;
      let end = (longIsLeft ? shortColumn : longColumn) >> COLUMN_BITS;
      if (restrictEdges) {
        start = Math.max(start, 0);
        end = Math.min(end, clipRight);
      }
      if (start < end) {
        let at = rowStart + start;
        if (at < 0 || at >= limit) throw new RasterAborted(at);
        const stop = Math.min(rowStart + end, limit);
        let depth = single(rowDepth + single(slope * start));
        let shade = (rowShade + Math.imul(start, shadeStep)) | 0;
        const columns = start - originViewX;
        // The step covers eight columns, so it is shifted back to one column to reach the row's
        // start.
        let u = (rowU + Math.imul(columns, uStep >> GROUP_BITS)) | 0;
        let v = (rowV + Math.imul(columns, vStep >> GROUP_BITS)) | 0;
        let w = (rowW + Math.imul(columns, wStep >> GROUP_BITS)) | 0;
        let divisor = w >> PLANE_BITS;
        // Dividing by w without its 14 fraction bits leaves them in the quotient: a ratio of one
        // half gives 8192, which is texel 64 with 7 fraction bits. The column is clamped to 0 to
        // 127; the row is not, and the mask below wraps it.
        let nextU = divisor === 0 ? 0 : Math.min(Math.max((u / divisor) | 0, 0), LAST_COLUMN);
        let nextV = divisor === 0 ? 0 : (v / divisor) | 0;
        while (at < stop) {
          const leftU = nextU;
          const leftV = nextV;
          u = (u + uStep) | 0;
          v = (v + vStep) | 0;
          w = (w + wStep) | 0;
          divisor = w >> PLANE_BITS;
          nextU = divisor === 0 ? 0 : Math.min(Math.max((u / divisor) | 0, 0), LAST_COLUMN);
          nextV = divisor === 0 ? 0 : (v / divisor) | 0;

          // One word holds the column in its top 7 bits and the row in bits 7 to 13.
          let position = ((leftU << 18) + leftV) | 0;
          // A last group of fewer than eight pixels still uses an eighth of the difference,
          // because the next position was worked out a full eight columns on.
          const step =
            (((nextV - leftV) >> GROUP_BITS) + (((nextU - leftU) >> GROUP_BITS) << 18)) | 0;
          // The light has 9 fraction bits but only 8 go, which doubles it: shade 64 becomes level
          // 128, half brightness.
          const level = shade >> 8;
          const groupEnd = Math.min(at + GROUP, stop);
          for (; at < groupEnd; at++) {
            // Column 64 and row 3 give 3 * 128 + 64 = 448. Neither part can be negative, so only
            // the upper end is checked.
            const index = (position & 0x3f80) + (position >>> 25);
            if (index >= texels.length) throw new RasterAborted(index);
            const texel = texels[index];
            if (texel !== 0 || drawHoles) {
              // Smaller depths are nearer, and at equal depth the pixel drawn first stays.
              if (alwaysVisible || depth < depthBuffer[at]) {
                if (withDepth) depthBuffer[at] = depth;
                pixels[at] = shadeTexel(texel, level);
              }
            }
            // Depth and position move on for skipped pixels too, or the rest of the group would
            // shift.
            depth = single(depth + slope);
            position = (position + step) | 0;
          }
          shade = (shade + (shadeStep << GROUP_BITS)) | 0;
        }
        // The part of the row that fits has been drawn by now; only then does the overrun end the
        // fill.
        if (rowStart + end > limit) throw new RasterAborted(limit);
      }
      longColumn = (longColumn + longStep) | 0;
      shortColumn = (shortColumn + shortStep) | 0;
      rowStart += width;
      rowDepth = single(rowDepth + increment);
      rowShade = (rowShade + shadeRowStep) | 0;
      rowU = (rowU + uRowStep) | 0;
      rowV = (rowV + vRowStep) | 0;
      rowW = (rowW + wRowStep) | 0;
    }
    if (!upper) return;
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
  }
}

/** `difference` x 2^`bits` / `fov` to its low 32 bits, exact although the product may need 64. */
function planeStep(difference: number, bits: number, fov: number): number {
  // Splits off the whole quotient so that only the rest, smaller than fov, is scaled up. For 1000,
  // 14 bits and a fov of 512, that is 1 << 14 plus 488 * 16384 / 512, or 16384 + 15616 = 32000.
  const whole = Math.trunc(difference / fov);
  const rest = difference - whole * fov;
  return ((whole << bits) + Math.trunc((rest * 2 ** bits) / fov)) | 0;
}

/** A texel at a light level of 0 to 256. */
function shadeTexel(texel: number, level: number): number {
  // Green is scaled apart from red and blue so that no product runs into its neighbour. Level 128
  // turns 0x804020 into 0x402010, and 256 leaves a texel as it is. The shift is unsigned because
  // red reaches the top bit.
  return (
    ((Math.imul(level, texel & 0xff00) & 0xff0000) +
      (Math.imul(texel & 0xff00ff, level) & 0xff00ff00)) >>>
    8
  );
}
