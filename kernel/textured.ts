import * as depthPlane from "./depthPlane";
import * as outline from "./outline";
import { depthsFrom, firstLanes, LANES, UNEVEN } from "./pixels";
import { fetch, lit, ROW_BITS } from "./texels";
import * as groups from "./textureGroups";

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

  // Column and row of the texture are the quotients of the planes u and v by the plane w, which
  // vectors hold in their first three lanes.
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
  const groupStep = i32x4(uStep, vStep, wStep, 0);
  const columnStep = i32x4.shr_s(groupStep, GROUP_BITS);
  const rowStep = i32x4(uRowStep, vRowStep, wRowStep, 0);
  let rowPlanes = i32x4(
    ((xV * yP - xP * yV) << PLANE_BITS) + uRowStep * fromOrigin,
    ((xU * yP - yU * xP) << PLANE_BITS) + vRowStep * fromOrigin,
    ((yU * xV - xU * yV) << PLANE_BITS) + wRowStep * fromOrigin,
    0,
  );

  // Such a triangle, as the ground has them, replaces what is there without looking at it.
  const covers = !depthCheck && drawHoles;
  let noted = groups.emptyList();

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
        if (rowStart + start < 0) break;
        const stop = min(rowStart + end, pixelCount);
        const depth = rowDepth + slope * f32(start);
        const depthStep = depthPlane.evenStep(depth, end - start);
        const near = depthsFrom(depth, slope);
        const shade = rowShade + start * shadeStep;
        const lastShade = i64(shade) + i64(shadeStep) * i64(end - start);
        const planes = i32x4.add(rowPlanes, i32x4.mul(columnStep, i32x4.splat(start - originX)));
        const first = rowStart + start;
        if (covers && depthStep !== UNEVEN && (i64(shade) | lastShade) >>> 16 === 0) {
          // biome-ignore format: where, how deep, how light, what
          noted = noteSpan(
            noted, first, stop, depths, near, depthStep, shade, shadeStep, texels, planes, groupStep,
          );
        } else {
          noted = groups.paint(noted, texels);
          // biome-ignore format: where, how deep, how light, what
          drawSpan(
            first, stop, depths, near, slope, unchecked, shade, shadeStep, texels, holes, planes,
            groupStep,
          );
        }
        if (rowStart + end > pixelCount) break;
      }
      longColumn += outline.longStep;
      shortColumn += shortStep;
      rowStart += width;
      rowDepth += depthPlane.increment;
      rowShade += shadeRowStep;
      rowPlanes = i32x4.add(rowPlanes, rowStep);
    }
    // A triangle that leaves the raster ends there.
    if (rows > 0) break;
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
  }
  groups.paint(noted, texels);
}

/** Stores the depths of a span that replaces what is there, and notes its groups down. */
function noteSpan(
  noted: usize,
  first: i32,
  stop: i32,
  depths: usize,
  near: v128,
  depthStep: i32,
  shade: i32,
  shadeStep: i32,
  texels: usize,
  planes: v128,
  groupStep: v128,
): usize {
  const stride = i32x4.splat(depthStep << 2);
  // Only whole groups are stored, then what lies behind the span again as it was: that is quicker
  // than to tell the last group from the others.
  const behind = depths + ((<usize>stop) << 2);
  const next = v128.load(behind);
  const afterNext = v128.load(behind, 16);
  let position = texturePosition(planes);
  for (let group = first; group < stop; group += GROUP) {
    const pixel = (<usize>group) << 2;
    v128.store(depths + pixel, near);
    near = i32x4.add(near, stride);
    v128.store(depths + pixel, near, 16);
    near = i32x4.add(near, stride);
    planes = i32x4.add(planes, groupStep);
    const nextPosition = texturePosition(planes);
    const path = pathBetween(position, nextPosition);
    position = nextPosition;
    noted = groups.add(noted, path, pixel, shade >> 8, min(stop - group, GROUP), texels);
    shade += shadeStep << GROUP_BITS;
  }
  v128.store(behind, next);
  v128.store(behind, afterNext, 16);
  return noted;
}

/** Draws any span, pixel by pixel where it shows. */
function drawSpan(
  first: i32,
  stop: i32,
  depths: usize,
  near: v128,
  slope: f32,
  unchecked: v128,
  shade: i32,
  shadeStep: i32,
  texels: usize,
  holes: v128,
  planes: v128,
  groupStep: v128,
): void {
  let position = texturePosition(planes);
  for (let group = first; group < stop; group += GROUP) {
    planes = i32x4.add(planes, groupStep);
    const nextPosition = texturePosition(planes);
    const path = pathBetween(position, nextPosition);
    position = nextPosition;
    const step = i32x4.shuffle(path, path, 2, 2, 2, 2);
    let positions = i32x4.add(i32x4.shuffle(path, path, 0, 0, 0, 0), i32x4.mul(LANES, step));
    const groupEnd = min(group + GROUP, stop);
    for (let at = group; at < groupEnd; at += 4) {
      const pixel = (<usize>at) << 2;
      const colours = fetch(i32x4.splat(texels), i32x4.splat(ROW_BITS), positions);
      const stored = v128.load(depths + pixel);
      const visible = v128.or(f32x4.lt(near, stored), unchecked);
      const solid = v128.or(i32x4.ne(colours, i32x4.splat(0)), holes);
      const drawn = firstLanes(v128.and(visible, solid), stop - at);
      v128.store(depths + pixel, v128.bitselect(near, stored, drawn));
      v128.store(pixel, v128.bitselect(lit(colours, shade >> 8), v128.load(pixel), drawn));
      near = depthsFrom(f32x4.extract_lane(near, 3) + slope, slope);
      positions = i32x4.add(positions, i32x4.shl(step, 2));
    }
    shade += shadeStep << GROUP_BITS;
  }
}

/** From a position to the next known one: the first in lane 0, the step for each pixel in lane 2. */
function pathBetween(position: v128, next: v128): v128 {
  const change = i32x4.shr_s(i32x4.sub(next, position), GROUP_BITS);
  const both = i64x2.shuffle(position, change, 0, 2);
  return i32x4.add(i32x4.shl(both, 18), i32x4.shuffle(both, both, 1, 1, 3, 3));
}

/** Column and row of the texture, with 7 fraction bits, in the first two lanes. */
function texturePosition(planes: v128): v128 {
  const divisor = i32x4.shr_s(i32x4.shuffle(planes, planes, 2, 2, 2, 2), PLANE_BITS);
  const quotients = i32x4.trunc_sat_f64x2_s_zero(
    f64x2.div(f64x2.convert_low_i32x4_s(planes), f64x2.convert_low_i32x4_s(divisor)),
  );
  return v128.andnot(
    i32x4.max_s(
      i32x4.min_s(quotients, i32x4(LAST_COLUMN, i32.MAX_VALUE, 0, 0)),
      i32x4(0, i32.MIN_VALUE, 0, 0),
    ),
    i32x4.eq(divisor, i32x4.splat(0)),
  );
}

/** (a x b - c x d) x 2^`bits` / `fov`, cut to its low 32 bits. */
function planeStep(a: i32, b: i32, c: i32, d: i32, bits: i32, fov: i32): i32 {
  return i32(((i64(a) * i64(b) - i64(c) * i64(d)) << i64(bits)) / i64(fov));
}
