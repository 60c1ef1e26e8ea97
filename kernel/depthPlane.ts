// The view depths of a triangle as a plane over the screen, in the depth buffer's single precision.
import * as outline from "./outline";

/** The depth at column 0 of the outline's first row. */
export let start: f32 = 0;
/** What the depth changes by for each column, and for each row. */
export let slope: f32 = 0;
export let increment: f32 = 0;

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

  const xTop = f32(outline.ofVertex(outline.top, xA, xB, xC));
  const zTop = outline.top === 0 ? zA : outline.top === 1 ? zB : zC;
  // The extra slope makes a pixel's depth that of the column to its right.
  start = f32(zTop - f64(slope * xTop)) + slope;
  if (outline.topSkip > 0) start += increment * f32(outline.topSkip);
}
