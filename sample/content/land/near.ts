// Shapes in a land where most of them are far away from most tiles.
import { line, type Point, type Shape } from "../../paint/shapes";

/** How far a shape is away, if it is nearer than `limit`. */
export function distance(shape: Shape, x: number, y: number, limit: number): number {
  const [left, bottom, right, top] = shape.box;
  const isFar = x < left - limit || x > right + limit || y < bottom - limit || y > top + limit;
  return isFar ? Infinity : shape.distance(x, y);
}

/** Distances beyond this don't matter to anything. */
const FAR = 12;

/** Many shapes as one. */
export function scattered(...shapes: readonly Shape[]): Shape {
  const bounds = (side: number, outermost: (...values: number[]) => number) =>
    outermost(...shapes.map(({ box }) => box[side]));
  return {
    distance: (x, y) =>
      shapes.reduce((least, shape) => Math.min(least, distance(shape, x, y, FAR)), Infinity),
    box: [bounds(0, Math.min), bounds(1, Math.min), bounds(2, Math.max), bounds(3, Math.max)],
  };
}

/** A line through the points, piece by piece. */
export const course = (width: number, ...points: readonly Point[]): Shape =>
  scattered(...points.slice(1).map((point, at) => line(width, points[at], point)));
