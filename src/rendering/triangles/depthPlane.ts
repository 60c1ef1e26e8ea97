// The view depths of the triangle being drawn, as a plane over the screen. Every step is rounded to
// single precision, the precision of the depth buffer.
import { ofVertex, outline } from "./triangleOutline";

const single = Math.fround;

/** The plane traced last, for the fill that traced it. */
export const depthPlane = {
  /** The depth at column 0 of the outline's first row. */
  start: 0.5,
  /** What the depth changes by for each column, and for each row. */
  slope: 0.5,
  increment: 0.5,
};

/** Lays the plane through the three vertices, from the first row of the `outline` traced before. */
export function traceDepthPlane(
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  zA: number,
  zB: number,
  zC: number,
): void {
  const xAB = single(xB - xA);
  const yAB = single(yB - yA);
  const zAB = single(zB - zA);
  const xAC = single(xC - xA);
  const yAC = single(yC - yA);
  const zAC = single(zC - zA);
  const area = single(single(xAB * yAC) - single(xAC * yAB));
  const slope = single(single(single(zAB * yAC) - single(zAC * yAB)) / area);
  const increment = single(single(single(zAC * xAB) - single(zAB * xAC)) / area);

  const xTop = ofVertex(outline.top, xA, xB, xC);
  const zTop = ofVertex(outline.top, zA, zB, zC);
  // The extra slope makes a pixel's depth that of the column to its right.
  let start = single(single(zTop - single(slope * xTop)) + slope);
  if (outline.topSkip > 0) start = single(start + single(increment * outline.topSkip));

  depthPlane.start = start;
  depthPlane.slope = slope;
  depthPlane.increment = increment;
}
