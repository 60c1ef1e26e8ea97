// Shapes as distance functions: how far a point lies outside, negative inside, in pixels. That one
// number gives the painter smooth edges, outlines, glows and bevels.

export interface Shape {
  /**
   * Painting.fill covers a pixel by 0.5 - distance / blur, so with a blur of 1 a distance of 0
   * gives half cover and -0.5 or less gives full cover.
   */
  distance(x: number, y: number): number;
  /** A box that holds the shape: left, top, right, bottom. */
  readonly box: readonly [number, number, number, number];
}

export type Point = readonly [number, number];

export const circle = (x: number, y: number, radius: number): Shape => ({
  distance: (px, py) => Math.hypot(px - x, py - y) - radius,
  box: [x - radius, y - radius, x + radius, y + radius],
});

export const ellipse = (x: number, y: number, rx: number, ry: number): Shape => ({
  distance(px, py) {
    const [dx, dy] = [(px - x) / rx, (py - y) / ry];
    const reach = Math.hypot(dx, dy);
    // Divides by how fast the reach grows at that point, which estimates pixels: with radii 4 and
    // 2, a point 6 to the right has reach 1.5 and gets 0.75 / 0.375 = 2. The centre would give 0 /
    // 0, so it is answered apart.
    return reach === 0 ? -Math.min(rx, ry) : (reach * (reach - 1)) / Math.hypot(dx / rx, dy / ry);
  },
  box: [x - rx, y - ry, x + rx, y + ry],
});

export function box(x: number, y: number, width: number, height: number, round = 0): Shape {
  const [cx, cy] = [x + width / 2, y + height / 2];
  return {
    distance(px, py) {
      // Measured from a box that is smaller by `round` on each side; taking `round` off again at
      // the end bends the corners.
      const dx = Math.abs(px - cx) - width / 2 + round;
      const dy = Math.abs(py - cy) - height / 2 + round;
      return Math.min(Math.max(dx, dy), 0) + Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) - round;
    },
    box: [x, y, x + width, y + height],
  };
}

export function polygon(...points: readonly Point[]): Shape {
  return {
    distance(px, py) {
      let nearest = Infinity;
      let inside = false;
      points.forEach(([ax, ay], at) => {
        const [bx, by] = points[(at + 1) % points.length];
        nearest = Math.min(nearest, toSegment(px, py, ax, ay, bx, by));
        // Each edge crossed to the right of the point flips `inside`. A level edge fails the first
        // test, so `by - ay` is never zero in the division.
        if (ay > py !== by > py && px < ((bx - ax) * (py - ay)) / (by - ay) + ax) inside = !inside;
      });
      return inside ? -nearest : nearest;
    },
    box: around(points, 0),
  };
}

/** A line through the points, with round ends. */
export function line(width: number, ...points: readonly Point[]): Shape {
  return {
    distance(px, py) {
      let nearest = Infinity;
      // A single point makes no segment, so the distance stays Infinity and nothing is painted;
      // the same point given twice makes a dot.
      for (let at = 1; at < points.length; at++) {
        nearest = Math.min(nearest, toSegment(px, py, ...points[at - 1], ...points[at]));
      }
      return nearest - width / 2;
    },
    box: around(points, width / 2),
  };
}

export const union = (...shapes: readonly Shape[]): Shape => ({
  distance: (x, y) =>
    shapes.reduce((least, shape) => Math.min(least, shape.distance(x, y)), Infinity),
  box: around(
    shapes.flatMap(({ box: [left, top, right, bottom] }) => [
      [left, top],
      [right, bottom],
    ]),
    0,
  ),
});

/** What lies in the first shape but not in the second. */
export const without = (shape: Shape, hole: Shape): Shape => ({
  // Negating the hole's distance swaps its inside and outside, and the larger value demands both
  // conditions.
  distance: (x, y) => Math.max(shape.distance(x, y), -hole.distance(x, y)),
  box: shape.box,
});

/** The shape grown on all sides, or shrunk when negative. */
export const grown = (shape: Shape, by: number): Shape => {
  const [left, top, right, bottom] = shape.box;
  return {
    distance: (x, y) => shape.distance(x, y) - by,
    box: [left - by, top - by, right + by, bottom + by],
  };
};

export const shifted = (shape: Shape, dx: number, dy: number): Shape => {
  const [left, top, right, bottom] = shape.box;
  return {
    // The point moves back by the shift, since the inner shape still measures from its old place.
    distance: (x, y) => shape.distance(x - dx, y - dy),
    box: [left + dx, top + dy, right + dx, bottom + dy],
  };
};

function toSegment(px: number, py: number, ax: number, ay: number, bx: number, by: number) {
  const [dx, dy] = [bx - ax, by - ay];
  // When both ends are the same, `|| 1` avoids 0 / 0 and the distance is to that one point.
  const along = ((px - ax) * dx + (py - ay) * dy) / (dx * dx + dy * dy || 1);
  // Keeps to the segment's ends: from (0, 0) to (10, 0), the point (13, 4) has `along` 1.3, so it
  // is measured from (10, 0) and gets 5.
  const t = Math.min(Math.max(along, 0), 1);
  return Math.hypot(px - ax - t * dx, py - ay - t * dy);
}

function around(points: readonly Point[], margin: number): Shape["box"] {
  const xs = points.map(([x]) => x);
  const ys = points.map(([, y]) => y);
  return [
    Math.min(...xs) - margin,
    Math.min(...ys) - margin,
    Math.max(...xs) + margin,
    Math.max(...ys) + margin,
  ];
}
