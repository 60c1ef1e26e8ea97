import * as depthPlane from "./depthPlane";
import * as outline from "./outline";
import { depthsFrom, evenStep, firstLanes, LANES, scale, UNEVEN } from "./pixels";

const FRACTION_BITS: i32 = 16;
/** Shorter spans are drawn before the search for an even step of their depths would pay off. */
const LONG_SPAN: i32 = 16;

/** The depth-tested fill that is shaded from vertex to vertex in red, green and blue. */
export function gouraud(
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
  rgbA: i32,
  rgbB: i32,
  rgbC: i32,
  zA: f64,
  zB: f64,
  zC: f64,
): void {
  if (!outline.trace(yA, yB, yC, xA, xB, xC, FRACTION_BITS, clipBottom)) return;
  depthPlane.trace(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  const slope = depthPlane.slope;
  const unchecked = i32x4.splat(depthCheck ? 0 : -1);

  const rgbTop = outline.ofVertex(outline.top, rgbA, rgbB, rgbC);
  const rgbMiddle = outline.ofVertex(outline.middle, rgbA, rgbB, rgbC);
  const rgbLast = outline.ofVertex(outline.last, rgbA, rgbB, rgbC);
  const longIsLeft = outline.longIsLeft;
  const longHeight = outline.longHeight;
  const longRedStep = outline.edgeStep(redOf(rgbLast) - redOf(rgbTop), longHeight);
  const longGreenStep = outline.edgeStep(greenOf(rgbLast) - greenOf(rgbTop), longHeight);
  const longBlueStep = outline.edgeStep(blueOf(rgbLast) - blueOf(rgbTop), longHeight);
  let longColumn = outline.longColumn;
  let longRed = redOf(rgbTop) + longRedStep * outline.topSkip;
  let longGreen = greenOf(rgbTop) + longGreenStep * outline.topSkip;
  let longBlue = blueOf(rgbTop) + longBlueStep * outline.topSkip;

  // The short edge above the middle vertex, then the one below.
  let shortColumn = outline.upperColumn;
  let shortStep = outline.upperStep;
  let rows = outline.upperRows;
  let from = rgbTop;
  let to = rgbMiddle;
  let height = outline.upperHeight;
  let skip = outline.topSkip;

  let rowStart = outline.row * width;
  let rowDepth = depthPlane.start;
  for (let part = 0; part < 2; part++) {
    const shortRedStep = outline.edgeStep(redOf(to) - redOf(from), height);
    const shortGreenStep = outline.edgeStep(greenOf(to) - greenOf(from), height);
    const shortBlueStep = outline.edgeStep(blueOf(to) - blueOf(from), height);
    let shortRed = redOf(from) + shortRedStep * skip;
    let shortGreen = greenOf(from) + shortGreenStep * skip;
    let shortBlue = blueOf(from) + shortBlueStep * skip;
    for (; rows > 0; rows--) {
      const long = longColumn >> FRACTION_BITS;
      const short = shortColumn >> FRACTION_BITS;
      let start = longIsLeft ? long : short;
      let end = longIsLeft ? short : long;
      if (start < end) {
        // The steps are the same whichever edge is the left one.
        const redStep = (longRed - shortRed) / (long - short);
        const greenStep = (longGreen - shortGreen) / (long - short);
        const blueStep = (longBlue - shortBlue) / (long - short);
        let red = longIsLeft ? longRed : shortRed;
        let green = longIsLeft ? longGreen : shortGreen;
        let blue = longIsLeft ? longBlue : shortBlue;
        if (restrictEdges) {
          const hidden = max(0, -start);
          red += redStep * hidden;
          green += greenStep * hidden;
          blue += blueStep * hidden;
          start += hidden;
          end = min(end, clipRight);
        }
        if (start < end) {
          if (rowStart + start < 0) return;
          const stop = min(rowStart + end, pixelCount);
          const depth = rowDepth + slope * f32(start);
          const depthStep = end - start > LONG_SPAN ? evenStep(depth, slope, end - start) : UNEVEN;
          const depthStride = i32x4.splat(depthStep << 2);
          let near = depthsFrom(depth, slope);
          let reds = across(red, redStep);
          let greens = across(green, greenStep);
          let blues = across(blue, blueStep);
          const redStride = i32x4.splat(redStep << 2);
          const greenStride = i32x4.splat(greenStep << 2);
          const blueStride = i32x4.splat(blueStep << 2);
          for (let at = rowStart + start; at < stop; at += 4) {
            const pixel = (<usize>at) << 2;
            const stored = v128.load(depths + pixel);
            const old = v128.load(pixel);
            let drawn = firstLanes(v128.or(f32x4.le(near, stored), unchecked), stop - at);
            let painted = v128.or(
              v128.or(
                v128.and(reds, i32x4.splat(0xff0000)),
                v128.and(i32x4.shr_u(greens, 8), i32x4.splat(0xff00)),
              ),
              i32x4.shr_u(blues, 16),
            );
            if (alpha !== 0) {
              const share = scale(painted, 256 - alpha);
              drawn = v128.and(drawn, i32x4.ne(share, i32x4.splat(0)));
              painted = i32x4.add(share, scale(old, alpha));
            }
            v128.store(depths + pixel, v128.bitselect(near, stored, drawn));
            v128.store(pixel, v128.bitselect(painted, old, drawn));
            near =
              depthStep === UNEVEN
                ? depthsFrom(f32x4.extract_lane(near, 3) + slope, slope)
                : i32x4.add(near, depthStride);
            reds = i32x4.add(reds, redStride);
            greens = i32x4.add(greens, greenStride);
            blues = i32x4.add(blues, blueStride);
          }
          if (rowStart + end > pixelCount) return;
        }
      }
      longColumn += outline.longStep;
      longRed += longRedStep;
      longGreen += longGreenStep;
      longBlue += longBlueStep;
      shortColumn += shortStep;
      shortRed += shortRedStep;
      shortGreen += shortGreenStep;
      shortBlue += shortBlueStep;
      rowStart += width;
      rowDepth += depthPlane.increment;
    }
    rows = outline.lowerRows;
    shortColumn = outline.lowerColumn;
    shortStep = outline.lowerStep;
    from = rgbMiddle;
    to = rgbLast;
    height = outline.lowerHeight;
    skip = outline.middleSkip;
  }
}

// Channels have 16 fraction bits.
function redOf(rgb: i32): i32 {
  return rgb & 0xff0000;
}

function greenOf(rgb: i32): i32 {
  return (rgb & 0xff00) << 8;
}

function blueOf(rgb: i32): i32 {
  return (rgb & 0xff) << 16;
}

/** A channel at four neighbouring pixels. */
function across(first: i32, step: i32): v128 {
  return i32x4.add(i32x4.splat(first), i32x4.mul(LANES, i32x4.splat(step)));
}
