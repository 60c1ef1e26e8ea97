/*
 * Builds a Rectangle from four numbers, which keeps expected values on one line.
 */
import type { Rectangle } from "../../../src/core/geometry";

export const rect = (x: number, y: number, width: number, height: number): Rectangle => ({
  x,
  y,
  width,
  height,
});
