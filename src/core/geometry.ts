// Places and sizes on a screen, in pixels.

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Rectangle extends Size, Point {}

/** Whether a point lies in a box, whose right and bottom edges belong to it. */
export const inBox = (
  x: number,
  y: number,
  left: number,
  top: number,
  width: number,
  height: number,
): boolean => x >= left && x <= left + width && y >= top && y <= top + height;

/** Whether a point lies in a rectangle, whose right and bottom edges don't belong to it. */
export const rectContains = (rect: Rectangle, x: number, y: number): boolean =>
  x >= rect.x && x < rect.x + rect.width && y >= rect.y && y < rect.y + rect.height;

/** How many pixels two rectangles share. */
export function sharedArea(a: Rectangle, b: Rectangle): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return Math.max(width, 0) * Math.max(height, 0);
}
