import * as depthPlane from "./depthPlane";
import * as outline from "./outline";
import { depthsAfter, depthsFrom, evenStep, firstLanes, LANES } from "./pixels";

const COLUMN_BITS: i32 = 14;
const PLANE_BITS: i32 = 14;
const GROUP_BITS: i32 = 3;
const GROUP: i32 = 1 << GROUP_BITS;
/** The last texel of a row; positions have 7 fraction bits. */
const LAST_COLUMN: i32 = 127 << 7;

/** The depth-tested fill with a perspective texture, lit from vertex to vertex. */
export function textured(
  depths: usize,
  width: i32,
  pixelCount: i32,
  clipRight: i32,
  clipBottom: i32,
  restrictEdges: bool,
  depthCheck: bool,
  originX: i32,
  originY: i32,
  fieldOfView: i32,
  texels: usize,
  drawHoles: bool,
  yA: i32,
  yB: i32,
  yC: i32,
  xA: i32,
  xB: i32,
  xC: i32,
  shadeA: i32,
  shadeB: i32,
  shadeC: i32,
  xP: i32,
  xM: i32,
  xN: i32,
  yP: i32,
  yM: i32,
  yN: i32,
  zP: i32,
  zM: i32,
  zN: i32,
  zA: f64,
  zB: f64,
  zC: f64,
): void {
  const area = (xB - xA) * (yC - yA) - (xC - xA) * (yB - yA);
  if (area === 0) return;
  if (!outline.trace(yA, yB, yC, xA, xB, xC, COLUMN_BITS, clipBottom)) return;
  depthPlane.trace(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  const slope = depthPlane.slope;
  const unchecked = i32x4.splat(depthCheck ? 0 : -1);
  const holes = i32x4.splat(drawHoles ? -1 : 0);

  // The light, with 9 fraction bits.
  const shadeAB = shadeB - shadeA;
  const shadeAC = shadeC - shadeA;
  const shadeStep = outline.quotient((shadeAB * (yC - yA) - shadeAC * (yB - yA)) << 9, area);
  const shadeRowStep = outline.quotient((shadeAC * (xB - xA) - shadeAB * (xC - xA)) << 9, area);
  const xTop = outline.ofVertex(outline.top, xA, xB, xC);
  const shadeTop = outline.ofVertex(outline.top, shadeA, shadeB, shadeC) << 9;
  let rowShade = shadeStep + shadeTop - xTop * shadeStep + shadeRowStep * outline.topSkip;

  // Column and row of the texture are the quotients of the planes u and v by the plane w.
  const xU = xP - xM;
  const yU = yP - yM;
  const zU = zP - zM;
  const xV = xN - xP;
  const yV = yN - yP;
  const zV = zN - zP;
  const uStep = planeStep(yV, zP, zV, yP, PLANE_BITS + GROUP_BITS, fieldOfView);
  const vStep = planeStep(yU, zP, zU, yP, PLANE_BITS + GROUP_BITS, fieldOfView);
  const wStep = planeStep(zU, yV, yU, zV, PLANE_BITS + GROUP_BITS, fieldOfView);
  const uRowStep = planeStep(zV, xP, xV, zP, PLANE_BITS, fieldOfView);
  const vRowStep = planeStep(zU, xP, xU, zP, PLANE_BITS, fieldOfView);
  const wRowStep = planeStep(xU, zV, zU, xV, PLANE_BITS, fieldOfView);
  const fromOrigin = outline.row - originY;
  let rowU = ((xV * yP - xP * yV) << PLANE_BITS) + uRowStep * fromOrigin;
  let rowV = ((xU * yP - yU * xP) << PLANE_BITS) + vRowStep * fromOrigin;
  let rowW = ((yU * xV - xU * yV) << PLANE_BITS) + wRowStep * fromOrigin;

  const longIsLeft = outline.longIsLeft;
  let longColumn = outline.longColumn;
  let shortColumn = outline.upperColumn;
  let shortStep = outline.upperStep;
  let rows = outline.upperRows;
  let rowStart = outline.row * width;
  let rowDepth = depthPlane.start;
  for (let part = 0; part < 2; part++) {
    for (; rows > 0; rows--) {
      let start = (longIsLeft ? longColumn : shortColumn) >> COLUMN_BITS;
      let end = (longIsLeft ? shortColumn : longColumn) >> COLUMN_BITS;
      if (restrictEdges) {
        start = max(start, 0);
        end = min(end, clipRight);
      }
      if (start < end) {
        if (rowStart + start < 0) return;
        const stop = min(rowStart + end, pixelCount);
        const depth = rowDepth + slope * f32(start);
        const depthStep = evenStep(depth, slope, end - start);
        let near = depthsFrom(depth, slope);
        let shade = rowShade + start * shadeStep;
        let u = rowU + (start - originX) * (uStep >> GROUP_BITS);
        let v = rowV + (start - originX) * (vStep >> GROUP_BITS);
        let w = rowW + (start - originX) * (wStep >> GROUP_BITS);
        let nextU = textureColumn(u, w >> PLANE_BITS);
        let nextV = outline.edgeStep(v, w >> PLANE_BITS);
        for (let group = rowStart + start; group < stop; group += GROUP) {
          const leftU = nextU;
          const leftV = nextV;
          u += uStep;
          v += vStep;
          w += wStep;
          nextU = textureColumn(u, w >> PLANE_BITS);
          nextV = outline.edgeStep(v, w >> PLANE_BITS);
          // One word holds the column in its top 7 bits and the row in bits 7 to 13.
          const step = ((nextV - leftV) >> GROUP_BITS) + (((nextU - leftU) >> GROUP_BITS) << 18);
          let positions = i32x4.add(
            i32x4.splat((leftU << 18) + leftV),
            i32x4.mul(LANES, i32x4.splat(step)),
          );
          const level = i32x4.splat(shade >> 8);
          const groupEnd = min(group + GROUP, stop);
          let at = group;
          // Most of the ground: whole groups without holes, which replace what is there.
          if (!depthCheck && group + GROUP <= stop) {
            const first = fetch(texels, positions);
            const more = i32x4.add(positions, i32x4.splat(step << 2));
            const second = fetch(texels, more);
            if (i32x4.all_true(first) && i32x4.all_true(second)) {
              const pixel = (<usize>group) << 2;
              v128.store(depths + pixel, near);
              v128.store(pixel, lit(first, level));
              near = depthsAfter(near, slope, depthStep);
              v128.store(depths + pixel, near, 16);
              v128.store(pixel, lit(second, level), 16);
              near = depthsAfter(near, slope, depthStep);
              shade += shadeStep << GROUP_BITS;
              continue;
            }
          }
          for (; at < groupEnd; at += 4) {
            const pixel = (<usize>at) << 2;
            const colours = fetch(texels, positions);
            if (!depthCheck && at + 4 <= stop && i32x4.all_true(colours)) {
              // Nothing of what is there stays, so there is no need to look at it.
              v128.store(depths + pixel, near);
              v128.store(pixel, lit(colours, level));
            } else {
              const stored = v128.load(depths + pixel);
              const visible = v128.or(f32x4.lt(near, stored), unchecked);
              const solid = v128.or(i32x4.ne(colours, i32x4.splat(0)), holes);
              const drawn = firstLanes(v128.and(visible, solid), stop - at);
              v128.store(depths + pixel, v128.bitselect(near, stored, drawn));
              v128.store(pixel, v128.bitselect(lit(colours, level), v128.load(pixel), drawn));
            }
            near = depthsAfter(near, slope, depthStep);
            positions = i32x4.add(positions, i32x4.splat(step << 2));
          }
          shade += shadeStep << GROUP_BITS;
        }
        if (rowStart + end > pixelCount) return;
      }
      longColumn += outline.longStep;
      shortColumn += shortStep;
      rowStart += width;
      rowDepth += depthPlane.increment;
      rowShade += shadeRowStep;
      rowU += uRowStep;
      rowV += vRowStep;
      rowW += wRowStep;
    }
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
  }
}

/** (a x b - c x d) x 2^`bits` / `fov`, cut to its low 32 bits. */
function planeStep(a: i32, b: i32, c: i32, d: i32, bits: i32, fov: i32): i32 {
  return i32(((i64(a) * i64(b) - i64(c) * i64(d)) << i64(bits)) / i64(fov));
}

function textureColumn(u: i32, divisor: i32): i32 {
  return min(max(outline.edgeStep(u, divisor), 0), LAST_COLUMN);
}

/** The texels at four positions. */
function fetch(texels: usize, positions: v128): v128 {
  const row = v128.and(positions, i32x4.splat(0x3f80));
  const offsets = i32x4.shl(i32x4.add(row, i32x4.shr_u(positions, 25)), 2);
  let colours = v128.load32_zero(texels + i32x4.extract_lane(offsets, 0));
  colours = v128.load32_lane(texels + i32x4.extract_lane(offsets, 1), colours, 1);
  colours = v128.load32_lane(texels + i32x4.extract_lane(offsets, 2), colours, 2);
  return v128.load32_lane(texels + i32x4.extract_lane(offsets, 3), colours, 3);
}

/** Texels at a light level of 0 to 256. */
function lit(colours: v128, level: v128): v128 {
  const green = i32x4.mul(level, v128.and(colours, i32x4.splat(0xff00)));
  const redBlue = i32x4.mul(level, v128.and(colours, i32x4.splat(0xff00ff)));
  return i32x4.shr_s(
    i32x4.add(v128.and(green, i32x4.splat(0xff0000)), v128.and(redBlue, i32x4.splat(0xff00ff00))),
    8,
  );
}
