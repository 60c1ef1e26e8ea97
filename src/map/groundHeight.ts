// The ground's heights as drawing and the camera read them: by plane, then x, then y.
import { RenderFlag } from "./renderFlag";
import type { Scene } from "./Scene";
import { PLANE_COUNT, SCENE_SIZE, sceneIndex, TILE_SHIFT, TILE_UNITS } from "./sceneSize";

/** A plane's corner heights by x, then y. A smaller height is higher. */
export type HeightGrid = readonly Int32Array[];
/** A plane's render flags by x, then y. */
export type FlagGrid = readonly Int8Array[];

/** Beyond this the ground has no farther corner to lean on. */
const LAST_FINE = (SCENE_SIZE - 1) * TILE_UNITS;

const heightMaps = new WeakMap<Scene, readonly HeightGrid[]>();
const flagMaps = new WeakMap<Scene, readonly FlagGrid[]>();

/**
 * The corners of every tile; those beyond the scene's far edges are at height 0. The heights are copied
 * when they are first asked for, so ask only once the terrain is there.
 */
export const heightMapFor = (scene: Scene): readonly HeightGrid[] =>
  heightMaps.get(scene) ?? copyHeights(scene);

export const tileFlagsFor = (scene: Scene): readonly FlagGrid[] =>
  flagMaps.get(scene) ?? viewFlags(scene);

// Apart from the question, which is asked many times a frame: a function with functions in it allocates.

function copyHeights(scene: Scene): readonly HeightGrid[] {
  const map = perPlane((plane) => [
    ...columns((x) => {
      const column = new Int32Array(SCENE_SIZE + 1);
      column.set(scene.heights.subarray(sceneIndex(plane, x, 0), sceneIndex(plane, x + 1, 0)));
      return column;
    }),
    new Int32Array(SCENE_SIZE + 1),
  ]);
  heightMaps.set(scene, map);
  return map;
}

function viewFlags(scene: Scene): readonly FlagGrid[] {
  const map = perPlane((plane) =>
    columns((x) =>
      scene.renderFlags.subarray(sceneIndex(plane, x, 0), sceneIndex(plane, x + 1, 0)),
    ),
  );
  flagMaps.set(scene, map);
  return map;
}

const perPlane = <T>(make: (plane: number) => T): T[] =>
  Array.from({ length: PLANE_COUNT }, (_, plane) => make(plane));
const columns = <T>(make: (x: number) => T): T[] =>
  Array.from({ length: SCENE_SIZE }, (_, x) => make(x));

/** The plane whose ground is walked on: on a bridge it is the one above. */
export function groundPlane(
  plane: number,
  x: number,
  y: number,
  flags: readonly FlagGrid[],
): number {
  return plane < PLANE_COUNT - 1 && (flags[1][x][y] & RenderFlag.BRIDGE) !== 0 ? plane + 1 : plane;
}

/** The ground's height under a point of a plane; outside the scene, that of the nearest edge. */
export function tileHeightAt(
  plane: number,
  fineY: number,
  fineX: number,
  heights: readonly HeightGrid[],
  flags: readonly FlagGrid[],
): number {
  const x = Math.min(Math.max(fineX | 0, 0), LAST_FINE);
  const y = Math.min(Math.max(fineY | 0, 0), LAST_FINE);
  return heightAt(heights[groundPlane(plane, x >> TILE_SHIFT, y >> TILE_SHIFT, flags)], x, y);
}

/** The same for whoever has the scene at hand. */
export const sceneHeightAt = (scene: Scene, plane: number, fineX: number, fineY: number): number =>
  tileHeightAt(plane, fineY, fineX, heightMapFor(scene), tileFlagsFor(scene));

/** The height at a point that has four corners around it in the grid. */
export function heightAt(grid: HeightGrid, fineX: number, fineY: number): number {
  const near = grid[fineX >> TILE_SHIFT];
  const far = grid[(fineX >> TILE_SHIFT) + 1];
  const y = fineY >> TILE_SHIFT;
  const east = fineX & (TILE_UNITS - 1);
  return between(
    between(near[y], far[y], east),
    between(near[y + 1], far[y + 1], east),
    fineY & (TILE_UNITS - 1),
  );
}

const between = (from: number, to: number, share: number): number =>
  (from * (TILE_UNITS - share) + to * share) >> TILE_SHIFT;
