// Composes a bordered panel background of any size from nine pieces of the interface art.
import type { DecodedImage } from "../../images/image";
import type { Sprite } from "./spriteRecord";

/** Picture name and frame of each piece, in the order that `buildBackground` takes them. */
export const BACKGROUND_PIECES = [
  ["tradebacking", 0],
  ["steelborder", 0],
  ["steelborder", 1],
  ["steelborder", 2],
  ["steelborder", 3],
  ["steelborder2", 0],
  ["steelborder2", 1],
  ["miscgraphics", 2],
  ["miscgraphics", 3],
] as const satisfies readonly (readonly [name: string, frame: number])[];

const CORNER_WIDTH = 25;
const CORNER_HEIGHT = 30;
const EDGE = 6;
const DIVIDER_TOP = 29;

export class BackgroundTooSmall extends Error {
  override readonly name = "BackgroundTooSmall";

  constructor(width: number, height: number) {
    super(`a ${width}x${height} background is too small for its own borders`);
  }
}

/** Only the pieces' images count; `divider` draws a second edge under the panel's title. */
export function buildBackground(
  pieces: readonly Sprite[],
  width: number,
  height: number,
  divider: boolean,
): DecodedImage {
  if (pieces.length !== BACKGROUND_PIECES.length) {
    throw new RangeError(`buildBackground wants ${BACKGROUND_PIECES.length} pieces`);
  }
  const [
    backing,
    topLeft,
    topRight,
    bottomLeft,
    bottomRight,
    topEdge,
    rightEdge,
    leftEdge,
    bottomEdge,
  ] = pieces;
  if (width < CORNER_WIDTH + topLeft.width || height < CORNER_HEIGHT + topLeft.height) {
    throw new BackgroundTooSmall(width, height);
  }
  const pixels = new Int32Array(width * height);
  const right = width - CORNER_WIDTH;
  const bottom = height - CORNER_HEIGHT;
  tilePiece(pixels, width, backing, 0, 0, width, height);
  tilePiece(pixels, width, topEdge, CORNER_WIDTH, 0, right, EDGE);
  tilePiece(pixels, width, leftEdge, 0, CORNER_HEIGHT, EDGE, bottom);
  tilePiece(pixels, width, rightEdge, width - EDGE, CORNER_HEIGHT, width, bottom);
  tilePiece(pixels, width, bottomEdge, CORNER_WIDTH, height - EDGE, right, height);
  insert(pixels, width, topLeft, 0, 0);
  insert(pixels, width, topRight, right, 0);
  insert(pixels, width, bottomLeft, 0, bottom);
  insert(pixels, width, bottomRight, right, bottom);
  if (divider) {
    tilePiece(pixels, width, topEdge, EDGE, DIVIDER_TOP, width - EDGE, DIVIDER_TOP + EDGE);
  }
  return { width, height, pixels };
}

/** Tiles a piece over a rectangle, its transparent pixels included. */
function tilePiece(
  into: Int32Array,
  stride: number,
  piece: Sprite,
  startX: number,
  startY: number,
  endX: number,
  endY: number,
): void {
  for (let y = startY; y < endY; y++) {
    const from = ((y - startY) % piece.height) * piece.width;
    for (let x = startX; x < endX; x++) {
      into[y * stride + x] = piece.pixels[from + ((x - startX) % piece.width)];
    }
  }
}

/** Lays the visible pixels of a piece at (x, y). */
function insert(into: Int32Array, stride: number, piece: Sprite, x: number, y: number): void {
  for (let at = 0; at < piece.pixels.length; at++) {
    const row = Math.floor(at / piece.width);
    const pixel = piece.pixels[at];
    if (pixel !== 0) into[(y + row) * stride + x + (at % piece.width)] = pixel;
  }
}
