import * as depthPlane from "./depthPlane";
import * as outline from "./outline";
import { depthsFrom, firstLanes, LONG_SPAN, scale, single, UNEVEN } from "./pixels";

const FRACTION_BITS: i32 = 16;

/** The depth-tested fill of one colour. */
export function flat(
  depths: usize,
  width: i32,
  pixelCount: i32,
  clipRight: i32,
  clipBottom: i32,
  restrictEdges: bool,
  depthCheck: bool,
  alpha: i32,
  yA: i32,
  yB: i32,
  yC: i32,
  xA: i32,
  xB: i32,
  xC: i32,
  rgb: i32,
  zA: f64,
  zB: f64,
  zC: f64,
): void {
  if (!outline.trace(yA, yB, yC, xA, xB, xC, FRACTION_BITS, clipBottom)) return;
  depthPlane.trace(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  const slope = depthPlane.slope;
  const unchecked = i32x4.splat(depthCheck ? 0 : -1);
  const colour = i32x4.splat(rgb);
  const share = scale(colour, 256 - alpha);

  // Such a triangle replaces what is there without looking at it.
  const covers = !depthCheck && alpha === 0;

  const longIsLeft = outline.longIsLeft;
  let longColumn = outline.longColumn;
  let shortColumn = outline.upperColumn;
  let shortStep = outline.upperStep;
  let rows = outline.upperRows;
  let rowStart = outline.row * width;
  let rowDepth = depthPlane.start;
  for (let part = 0; part < 2; part++) {
    for (; rows > 0; rows--) {
      let start = (longIsLeft ? longColumn : shortColumn) >> FRACTION_BITS;
      let end = (longIsLeft ? shortColumn : longColumn) >> FRACTION_BITS;
      if (restrictEdges) {
        start = max(start, 0);
        end = min(end, clipRight);
      }
      if (start < end) {
        if (rowStart + start < 0) return;
        const stop = min(rowStart + end, pixelCount);
        const depth = rowDepth + slope * single(start);
        const depthStep =
          covers && end - start > LONG_SPAN ? depthPlane.evenStep(depth, end - start) : UNEVEN;
        let near = depthsFrom(depth, slope);
        let at = rowStart + start;
        if (depthStep !== UNEVEN) {
          // Whole vectors are stored, then what lies behind the span again as it was.
          const behind = (<usize>stop) << 2;
          const next = v128.load(behind);
          const nextDepths = v128.load(depths + behind);
          const stride = i32x4.splat(depthStep << 2);
          for (; at < stop; at += 4) {
            const pixel = (<usize>at) << 2;
            v128.store(depths + pixel, near);
            v128.store(pixel, colour);
            near = i32x4.add(near, stride);
          }
          v128.store(behind, next);
          v128.store(depths + behind, nextDepths);
        }
        for (; at < stop; at += 4) {
          const pixel = (<usize>at) << 2;
          const stored = v128.load(depths + pixel);
          const old = v128.load(pixel);
          const drawn = firstLanes(v128.or(f32x4.lt(near, stored), unchecked), stop - at);
          const painted = alpha === 0 ? colour : i32x4.add(share, scale(old, alpha));
          v128.store(depths + pixel, v128.bitselect(near, stored, drawn));
          v128.store(pixel, v128.bitselect(painted, old, drawn));
          near = depthsFrom(f32x4.extract_lane(near, 3) + slope, slope);
        }
        if (rowStart + end > pixelCount) return;
      }
      longColumn += outline.longStep;
      shortColumn += shortStep;
      rowStart += width;
      rowDepth += depthPlane.increment;
    }
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
  }
}
