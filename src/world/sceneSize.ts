// The measures of the scene: the part of the world around the player that is loaded at a time.

/** Tiles on each side of the scene. */
export const SCENE_SIZE = 104;
/** Chunks of 8 by 8 tiles on each side. */
export const SCENE_CHUNKS = 13;
export const PLANE_COUNT = 4;

export const isInScene = (x: number, y: number): boolean =>
  x >= 0 && x < SCENE_SIZE && y >= 0 && y < SCENE_SIZE;

/** Where a tile's entry lies in an array over all planes of the scene. */
export const sceneIndex = (plane: number, x: number, y: number): number =>
  (plane * SCENE_SIZE + x) * SCENE_SIZE + y;
