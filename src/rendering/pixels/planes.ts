/** Moves pixels about in row-major arrays, be they colours, palette indexes or alphas. */
type Plane = Int32Array | Int8Array | Uint8Array;

/** Turns every row end to end. */
export function reverseRows(plane: Plane, width: number): void {
  if (width === 0) return;
  for (let row = 0; row < plane.length; row += width) plane.subarray(row, row + width).reverse();
}

/** Turns the plane upside down. */
export function reverseColumns(plane: Plane, width: number): void {
  for (let top = 0, bottom = plane.length - width; top < bottom; top += width, bottom -= width) {
    const row = plane.slice(top, top + width);
    plane.copyWithin(top, bottom, bottom + width);
    plane.set(row, bottom);
  }
}

/** Copies a plane into another at (left, top); what lies outside is cut off. */
export function placePlane<T extends Plane>(
  from: T,
  fromWidth: number,
  into: T,
  intoWidth: number,
  left: number,
  top: number,
): T {
  const start = Math.max(0, -left);
  const end = Math.min(fromWidth, intoWidth - left);
  if (start >= end) return into;
  const intoHeight = into.length / intoWidth;
  const rows = Math.min(from.length / fromWidth, intoHeight - top);
  for (let row = Math.max(0, -top); row < rows; row++) {
    const at = row * fromWidth;
    into.set(from.subarray(at + start, at + end), (row + top) * intoWidth + left + start);
  }
  return into;
}
