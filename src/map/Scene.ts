import { CollisionFlag } from "./CollisionMap";
import { MapDataType } from "./mapIndex";
import { RenderFlag } from "./renderFlag";
import { isInScene, PLANE_COUNT, SCENE_SIZE, sceneIndex } from "./sceneSize";
import { TerrainTiles } from "./TerrainTiles";
import { SQUARE_SIZE, TerrainSquare } from "./terrain";

const TILES = PLANE_COUNT * SCENE_SIZE * SCENE_SIZE;
/** A corner more than tiles on each axis: the far edge of the last tile has corners too. */
const CORNERS_PER_SIDE = SCENE_SIZE + 1;
const CORNERS = PLANE_COUNT * CORNERS_PER_SIDE * CORNERS_PER_SIDE;

/** Where a corner's entry lies in the arrays over corners. */
export const cornerIndex = (plane: number, x: number, y: number): number =>
  (plane * CORNERS_PER_SIDE + x) * CORNERS_PER_SIDE + y;

/**
 * What the map files say of each tile of the loaded region, and the shade and the cover that its locs
 * give. Every region load fills a new one.
 */
export class Scene extends TerrainTiles {
  /** The world tile of scene tile (0, 0). */
  readonly baseX: number;
  readonly baseY: number;

  // Over tiles, by `sceneIndex`.
  /** The edition of each tile, as squares of several meet in one scene. */
  readonly dataTypes = new Int8Array(TILES);

  // Over corners, by `cornerIndex`.
  /** How dark placed locs make the ground. */
  readonly shading = new Uint8Array(CORNERS);
  /** The edges that placed locs hide things behind, as bits. */
  readonly culling = new Int32Array(CORNERS);

  /** Whether map data lies over the tile, for all planes at once: by x, then y. */
  readonly loaded = new Uint8Array(SCENE_SIZE * SCENE_SIZE);

  constructor(baseX: number, baseY: number) {
    super(TILES);
    this.baseX = baseX;
    this.baseY = baseY;
  }

  /** Whether the tile's floors are looked up among those of the middle era. */
  isHm2(plane: number, x: number, y: number): boolean {
    return this.dataTypes[sceneIndex(plane, x, y)] === MapDataType.HM667;
  }

  height(plane: number, x: number, y: number): number {
    return this.heights[sceneIndex(plane, x, y)];
  }

  isBridge(x: number, y: number): boolean {
    return (this.renderFlags[sceneIndex(1, x, y)] & RenderFlag.BRIDGE) !== 0;
  }

  /** The plane whose collision map holds what stands on the tile. */
  collisionPlane(plane: number, x: number, y: number): number {
    const flags = this.renderFlags[sceneIndex(plane, x, y)];
    if ((flags & RenderFlag.FORCE_LOGIC_HEIGHT_0) !== 0) return 0;
    return plane > 0 && this.isBridge(x, y) ? plane - 1 : plane;
  }
}

const LAST_TILE = SCENE_SIZE - 1;

/** The border ring of the scene, which counts as outside whatever lies there. */
const isOnBorder = (x: number, y: number): boolean =>
  x === 0 || y === 0 || x === LAST_TILE || y === LAST_TILE;

/** Copies what the scene covers of a square whose south-west tile lies at (`offsetX`, `offsetY`). */
export function placeSquare(
  scene: Scene,
  square: TerrainSquare,
  offsetX: number,
  offsetY: number,
): void {
  const firstX = Math.max(offsetX, 0);
  const firstY = Math.max(offsetY, 0);
  const endX = Math.min(offsetX + SQUARE_SIZE, SCENE_SIZE);
  const endY = Math.min(offsetY + SQUARE_SIZE, SCENE_SIZE);
  markLoaded(scene, firstX, firstY, endX, endY);
  for (let x = firstX; x < endX; x++) {
    for (let plane = 0; plane < PLANE_COUNT; plane++) {
      for (let y = firstY; y < endY; y++) {
        const from = TerrainSquare.at(plane, x - offsetX, y - offsetY);
        copyTile(scene, sceneIndex(plane, x, y), square, from);
      }
    }
  }
}

/** Says of an area that map data lie over it, save for the scene's border. */
export function markLoaded(
  scene: Scene,
  firstX: number,
  firstY: number,
  endX: number,
  endY: number,
): void {
  for (let x = firstX; x < endX; x++) {
    for (let y = firstY; y < endY; y++) {
      if (!isOnBorder(x, y)) scene.loaded[x * SCENE_SIZE + y] = 1;
    }
  }
}

/** Copies all that a square says of one tile. */
export function copyTile(scene: Scene, to: number, square: TerrainSquare, from: number): void {
  scene.heights[to] = square.heights[from];
  scene.underlays[to] = square.underlays[from];
  scene.overlays[to] = square.overlays[from];
  scene.overlayShapes[to] = square.overlayShapes[from];
  scene.overlayRotations[to] = square.overlayRotations[from];
  scene.renderFlags[to] = square.renderFlags[from];
  scene.seaBlocked[to] = square.seaBlocked[from];
  scene.dataTypes[to] = square.dataType;
}

/**
 * Brings the edges of an area without terrain to the height of the ground around it, so that no cliff
 * stands there. The far edges lie on the first tiles past the area, whose corners both sides share.
 */
export function setupMissingHeights(
  scene: Scene,
  mapX: number,
  mapY: number,
  sizeX = SQUARE_SIZE,
  sizeY = SQUARE_SIZE,
): void {
  const { heights } = scene;
  const endX = mapX + sizeX;
  const endY = mapY + sizeY;
  for (let y = mapY; y <= endY; y++) {
    for (let x = mapX; x <= endX; x++) {
      if (!isInScene(x, y)) continue;
      const tile = sceneIndex(0, x, y);
      if (x === mapX && x > 0) heights[tile] = heights[sceneIndex(0, x - 1, y)];
      if (x === endX && x < LAST_TILE) heights[tile] = heights[sceneIndex(0, x + 1, y)];
      if (y === mapY && y > 0) heights[tile] = heights[sceneIndex(0, x, y - 1)];
      if (y === endY && y < LAST_TILE) heights[tile] = heights[sceneIndex(0, x, y + 1)];
    }
  }
}

/** For each plane the collision words that the terrain alone asks for, by x, then y. */
export function buildCollisionFlags(scene: Scene): Int32Array[] {
  const planes = Array.from({ length: PLANE_COUNT }, () =>
    Int32Array.from(scene.loaded, (loaded, tile) => {
      if (isOnBorder((tile / SCENE_SIZE) | 0, tile % SCENE_SIZE)) return CollisionFlag.OUTSIDE;
      return loaded === 1 ? 0 : CollisionFlag.UNLOADED;
    }),
  );
  for (let plane = 0; plane < PLANE_COUNT; plane++) {
    for (let x = 0; x < SCENE_SIZE; x++) {
      for (let y = 0; y < SCENE_SIZE; y++) {
        const tile = sceneIndex(plane, x, y);
        const isBlocked =
          (scene.renderFlags[tile] & RenderFlag.BLOCKED) !== 0 || scene.seaBlocked[tile] === 1;
        const target = scene.isBridge(x, y) ? plane - 1 : plane;
        // What is blocked under a bridge is blocked nowhere.
        if (isBlocked && target >= 0) {
          planes[target][x * SCENE_SIZE + y] |= CollisionFlag.BLOCKED;
        }
      }
    }
  }
  return planes;
}
