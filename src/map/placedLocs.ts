// Where the locs of a map square come to stand in the scene, and what each blocks there.
import type { CollisionMap } from "./CollisionMap";
import type { Scene } from "./Scene";
import { SCENE_SIZE } from "./sceneSize";

/** The first and the last column and row that take locs: the scene's border stays empty. */
const FIRST_TILE = 1;
const LAST_TILE = SCENE_SIZE - 2;

const LAST_WALL_TYPE = 3;
const LAST_WALL_DECORATION_TYPE = 8;
const GROUND_DECORATION_TYPE = 22;

/** What a loc's definition says of the way it blocks. */
export interface LocClipping {
  /** The loc is never placed. */
  readonly disable: boolean;
  /** The footprint in tiles, before the loc is turned. */
  readonly sizeX: number;
  readonly sizeY: number;
  /** 0: blocks nothing; 1: blocks even as a ground decoration. */
  readonly clipType: number;
  /** Projectiles are stopped too. */
  readonly solid: boolean;
}

export const takesLocs = (x: number, y: number): boolean =>
  x >= FIRST_TILE && x <= LAST_TILE && y >= FIRST_TILE && y <= LAST_TILE;

/**
 * Visits the placements of a map square that lie in the scene, with their tile, the plane that they are
 * drawn on and the one that they collide on: one lower under a bridge, so -1 for none at all.
 */
export function forEachPlacedLoc<
  Placement extends { readonly x: number; readonly y: number; readonly plane: number },
>(
  placements: readonly Placement[],
  scene: Scene,
  /** The scene tile of the square's first tile. */
  square: { readonly offsetX: number; readonly offsetY: number },
  visit: (
    placement: Placement,
    x: number,
    y: number,
    renderPlane: number,
    collisionPlane: number,
  ) => void,
): void {
  for (const placement of placements) {
    const x = placement.x + square.offsetX;
    const y = placement.y + square.offsetY;
    if (!takesLocs(x, y)) continue;
    const { plane } = placement;
    visit(placement, x, y, plane, scene.isBridge(x, y) ? plane - 1 : plane);
  }
}

/** Writes what a loc blocks into the collision map of its plane. */
export function applyLocCollision(
  collision: CollisionMap,
  definition: LocClipping,
  placement: { readonly type: number; readonly rotation: number },
  x: number,
  y: number,
): void {
  const { clipType, solid } = definition;
  const { type, rotation } = placement;
  if (definition.disable) return;
  if (type === GROUND_DECORATION_TYPE) {
    if (clipType === 1) collision.block(x, y);
    return;
  }
  if (clipType === 0) return;
  if (type <= LAST_WALL_TYPE) {
    collision.addWall(x, y, type, rotation, solid);
  } else if (type > LAST_WALL_DECORATION_TYPE) {
    const [sizeX, sizeY] = turnedSize(definition, rotation);
    collision.addObject(x, y, sizeX, sizeY, solid);
  }
}

/** The footprint of a loc as it lies. */
export function turnedSize(definition: LocClipping, rotation: number): [number, number] {
  const { sizeX, sizeY } = definition;
  return (rotation & 1) === 0 ? [sizeX, sizeY] : [sizeY, sizeX];
}
