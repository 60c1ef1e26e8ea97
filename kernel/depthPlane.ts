// The view depths of a triangle as a plane over the screen, in the depth buffer's single precision.
import * as outline from "./outline";
import { UNEVEN } from "./pixels";

/** The depth at column 0 of the outline's first row. */
export let start: f32 = 0;
/** What the depth changes by for each column, and for each row. */
export let slope: f32 = 0;
export let increment: f32 = 0;
/** For which exponent, sign included, `binadeStep` is the step of the depths' bits. */
let binade: i32 = 0;
let binadeStep: i32 = UNEVEN;

export function trace(
  yA: i32,
  yB: i32,
  yC: i32,
  xA: i32,
  xB: i32,
  xC: i32,
  zA: f64,
  zB: f64,
  zC: f64,
): void {
  const xAB = f32(xB - xA);
  const yAB = f32(yB - yA);
  const zAB = f32(zB - zA);
  const xAC = f32(xC - xA);
  const yAC = f32(yC - yA);
  const zAC = f32(zC - zA);
  const area = xAB * yAC - xAC * yAB;
  slope = (zAB * yAC - zAC * yAB) / area;
  increment = (zAC * xAB - zAB * xAC) / area;
  binade = 0;
  binadeStep = UNEVEN;

  const xTop = f32(outline.ofVertex(outline.top, xA, xB, xC));
  const zTop = outline.top === 0 ? zA : outline.top === 1 ? zB : zC;
  // The extra slope makes a pixel's depth that of the column to its right.
  start = f32(zTop - f64(slope * xTop)) + slope;
  if (outline.topSkip > 0) start += increment * f32(outline.topSkip);
}

/**
 * The depths of a span, read as whole numbers, mostly differ by the same step: neighbouring floats
 * of one binade have neighbouring bits, so each addition is rounded alike. Stepping on the bits is
 * quicker, since no pixel waits for the depth before it. Answers that step, or UNEVEN.
 */
export function evenStep(first: f32, count: i32): i32 {
  const bits = reinterpret<i32>(first);
  if (bits >> 23 !== binade) {
    binade = bits >> 23;
    binadeStep = stepWithin(binade);
  }
  // Rounding changes next to the binade's ends, so one more step must fit in.
  const beyond = i64(bits) + i64(binadeStep) * i64(count) - 1;
  return beyond >> 23 === i64(binade) ? binadeStep : UNEVEN;
}

/** By how much the slope moves the bits of any float that has this exponent. */
function stepWithin(exponent: i32): i32 {
  const even = (exponent << 23) | 0x400000;
  const afterEven = reinterpret<i32>(reinterpret<f32>(even) + slope);
  const afterOdd = reinterpret<i32>(reinterpret<f32>(even + 1) + slope);
  // A slope halfway between two floats is rounded up for some and down for others.
  const isEven = afterOdd - afterEven === 1 && afterEven >> 23 === exponent;
  return isEven ? afterEven - even : UNEVEN;
}
