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
