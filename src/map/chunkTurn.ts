// Where things come to lie in a chunk of 8 by 8 tiles that is turned by quarter turns.
import { CHUNK_TILES } from "./sceneSize";

const LAST = CHUNK_TILES - 1;

/** Of a tile. */
export const getXOffset = (x: number, y: number, rotation: number): number =>
  turnedX(x, y, rotation, 1, 1);
export const getYOffset = (x: number, y: number, rotation: number): number =>
  turnedY(x, y, rotation, 1, 1);

/** Of a loc's first tile; the sizes are those of the loc before its own rotation. */
export const getChunkX = (
  x: number,
  y: number,
  chunkRotation: number,
  sizeX: number,
  sizeY: number,
  locRotation: number,
): number =>
  (locRotation & 1) === 0
    ? turnedX(x, y, chunkRotation, sizeX, sizeY)
    : turnedX(x, y, chunkRotation, sizeY, sizeX);

export const getChunkY = (
  x: number,
  y: number,
  chunkRotation: number,
  sizeX: number,
  sizeY: number,
  locRotation: number,
): number =>
  (locRotation & 1) === 0
    ? turnedY(x, y, chunkRotation, sizeX, sizeY)
    : turnedY(x, y, chunkRotation, sizeY, sizeX);

// The turned footprint begins at another of its corners.

function turnedX(x: number, y: number, rotation: number, width: number, depth: number): number {
  switch (rotation & 3) {
    case 0:
      return x;
    case 1:
      return y;
    case 2:
      return LAST - x - (width - 1);
    default:
      return LAST - y - (depth - 1);
  }
}

function turnedY(x: number, y: number, rotation: number, width: number, depth: number): number {
  switch (rotation & 3) {
    case 0:
      return y;
    case 1:
      return LAST - x - (width - 1);
    case 2:
      return LAST - y - (depth - 1);
    default:
      return x;
  }
}
