// The sides of a tile, as bits: where its walls stand, and where things on it go on to the next tile.

/** A wall piece on a corner stands diagonally across it. */
export const TileSide = {
  WEST: 1,
  NORTH: 2,
  EAST: 4,
  SOUTH: 8,
  NORTH_WEST: 16,
  NORTH_EAST: 32,
  SOUTH_EAST: 64,
  SOUTH_WEST: 128,
} as const;
