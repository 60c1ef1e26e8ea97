// The measures of the scene: the part of the world around the player that is loaded at a time.

/** Tiles on each side of the scene. */
export const SCENE_SIZE = 104;
/** Tiles on each side of a chunk, the piece in which the server changes the scene and copies it. */
export const CHUNK_TILES = 8;
export const SCENE_CHUNKS = SCENE_SIZE / CHUNK_TILES;
export const PLANE_COUNT = 4;

/** Positions inside a tile are counted in fine units, so many to each side. */
export const TILE_SHIFT = 7;
export const TILE_UNITS = 1 << TILE_SHIFT;
export const TILE_CENTRE = TILE_UNITS / 2;

export const isInScene = (x: number, y: number): boolean =>
  x >= 0 && x < SCENE_SIZE && y >= 0 && y < SCENE_SIZE;

/** Where a tile's entry lies in an array over all planes of the scene. */
export const sceneIndex = (plane: number, x: number, y: number): number =>
  (plane * SCENE_SIZE + x) * SCENE_SIZE + y;
