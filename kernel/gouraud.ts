import * as depthPlane from "./depthPlane";
import { flat } from "./fills";
import * as outline from "./outline";
import {
  depthsAfter,
  depthsFrom,
  firstLanes,
  LANES,
  LONG_SPAN,
  scale,
  single,
  UNEVEN,
} from "./pixels";

const FRACTION_BITS: i32 = 16;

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
  // Such a triangle, as the ground has them, replaces what is there without looking at it.
  const covers = !depthCheck && alpha === 0;
  // Even ground is lit alike everywhere.
  if (covers && rgbA === rgbB && rgbA === rgbC) {
    // biome-ignore format: the raster, then the triangle
    flat(
      depths, width, pixelCount, clipRight, clipBottom, restrictEdges, depthCheck, alpha,
      yA, yB, yC, xA, xB, xC, rgbA, zA, zB, zC,
    );
    return;
  }
  if (!outline.trace(yA, yB, yC, xA, xB, xC, FRACTION_BITS, clipBottom)) return;
  depthPlane.trace(yA, yB, yC, xA, xB, xC, zA, zB, zC);
  const slope = depthPlane.slope;
  const unchecked = i32x4.splat(depthCheck ? 0 : -1);

  const rgbTop = outline.ofVertex(outline.top, rgbA, rgbB, rgbC);
  const rgbMiddle = outline.ofVertex(outline.middle, rgbA, rgbB, rgbC);
  const rgbLast = outline.ofVertex(outline.last, rgbA, rgbB, rgbC);
  const longIsLeft = outline.longIsLeft;
  const longHeight = outline.longHeight;
  const longColourStep = colourStep(rgbTop, rgbLast, longHeight);
  let longColumn = outline.longColumn;
  let longColour = i32x4.add(
    channelsOf(rgbTop),
    i32x4.mul(longColourStep, i32x4.splat(outline.topSkip)),
  );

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
    const shortColourStep = colourStep(from, to, height);
    let shortColour = i32x4.add(channelsOf(from), i32x4.mul(shortColourStep, i32x4.splat(skip)));
    for (; rows > 0; rows--) {
      const long = longColumn >> FRACTION_BITS;
      const short = shortColumn >> FRACTION_BITS;
      let start = longIsLeft ? long : short;
      let end = longIsLeft ? short : long;
      if (start < end) {
        // The steps are the same whichever edge is the left one.
        const step = quotients(i32x4.sub(longColour, shortColour), long - short);
        let colour = longIsLeft ? longColour : shortColour;
        if (restrictEdges) {
          const hidden = max(0, -start);
          colour = i32x4.add(colour, i32x4.mul(step, i32x4.splat(hidden)));
          start += hidden;
          end = min(end, clipRight);
        }
        if (start < end) {
          if (rowStart + start < 0) return;
          const stop = min(rowStart + end, pixelCount);
          const depth = rowDepth + slope * single(start);
          const depthStep =
            end - start > LONG_SPAN ? depthPlane.evenStep(depth, end - start) : UNEVEN;
          let near = depthsFrom(depth, slope);
          const stride = i32x4.shl(step, 2);
          let reds = across(redOf(colour), redOf(step));
          let greens = across(greenOf(colour), greenOf(step));
          let blues = across(blueOf(colour), blueOf(step));
          let at = rowStart + start;
          if (covers && depthStep !== UNEVEN) {
            // Whole vectors are stored, then what lies behind the span again as it was.
            const behind = (<usize>stop) << 2;
            const next = v128.load(behind);
            const nextDepths = v128.load(depths + behind);
            const depthStride = i32x4.splat(depthStep << 2);
            for (; at < stop; at += 4) {
              const pixel = (<usize>at) << 2;
              v128.store(depths + pixel, near);
              v128.store(pixel, packed(reds, greens, blues));
              near = i32x4.add(near, depthStride);
              reds = i32x4.add(reds, redOf(stride));
              greens = i32x4.add(greens, greenOf(stride));
              blues = i32x4.add(blues, blueOf(stride));
            }
            v128.store(behind, next);
            v128.store(depths + behind, nextDepths);
          }
          while (at < stop) {
            const pixel = (<usize>at) << 2;
            const stored = v128.load(depths + pixel);
            const old = v128.load(pixel);
            let drawn = firstLanes(v128.or(f32x4.le(near, stored), unchecked), stop - at);
            let painted = packed(reds, greens, blues);
            if (alpha !== 0) {
              const share = scale(painted, 256 - alpha);
              drawn = v128.and(drawn, i32x4.ne(share, i32x4.splat(0)));
              painted = i32x4.add(share, scale(old, alpha));
            }
            v128.store(depths + pixel, v128.bitselect(near, stored, drawn));
            v128.store(pixel, v128.bitselect(painted, old, drawn));
            at += 4;
            if (at >= stop) break; // most spans are that short
            near = depthsAfter(near, slope, depthStep);
            reds = i32x4.add(reds, redOf(stride));
            greens = i32x4.add(greens, greenOf(stride));
            blues = i32x4.add(blues, blueOf(stride));
          }
          if (rowStart + end > pixelCount) return;
        }
      }
      longColumn += outline.longStep;
      longColour = i32x4.add(longColour, longColourStep);
      shortColumn += shortStep;
      shortColour = i32x4.add(shortColour, shortColourStep);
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

/** Red, green and blue in a lane each, with 16 fraction bits. */
function channelsOf(rgb: i32): v128 {
  return i32x4(rgb & 0xff0000, (rgb & 0xff00) << 8, (rgb & 0xff) << 16, 0);
}

/** What the channels change by on each of `rows` rows, and 0 on an edge without any. */
function colourStep(from: i32, to: i32, rows: i32): v128 {
  const difference = i32x4.sub(channelsOf(to), channelsOf(from));
  return rows === 0 ? i32x4.splat(0) : quotients(difference, rows);
}

/**
 * Rounds towards zero, as whole numbers are divided. Channels differ by less than 2^24, where single
 * precision is fine enough: no quotient is rounded up to a whole number.
 */
function quotients(channels: v128, by: i32): v128 {
  const divisors = f32x4.convert_i32x4_s(i32x4.splat(by));
  return i32x4.trunc_sat_f32x4_s(f32x4.div(f32x4.convert_i32x4_s(channels), divisors));
}

// One channel in all lanes.
function redOf(channels: v128): v128 {
  return i32x4.shuffle(channels, channels, 0, 0, 0, 0);
}

function greenOf(channels: v128): v128 {
  return i32x4.shuffle(channels, channels, 1, 1, 1, 1);
}

function blueOf(channels: v128): v128 {
  return i32x4.shuffle(channels, channels, 2, 2, 2, 2);
}

/** A channel at four neighbouring pixels. */
function across(first: v128, step: v128): v128 {
  return i32x4.add(first, i32x4.mul(LANES, step));
}

/** The channels of four pixels as colours. */
function packed(reds: v128, greens: v128, blues: v128): v128 {
  return v128.or(
    v128.or(
      v128.and(reds, i32x4.splat(0xff0000)),
      v128.and(i32x4.shr_u(greens, 8), i32x4.splat(0xff00)),
    ),
    i32x4.shr_u(blues, 16),
  );
}
