// The tiles around the camera that a frame may show, and which of them have yet to be drawn.
import type { HeightGrid } from "../../map/groundHeight";
import type { SceneGraph } from "../graph/SceneGraph";
import type { SceneTile } from "../graph/sceneTile";
import type { ResolvedSceneFrame } from "./sceneFrame";
import { TileSide } from "./tileSides";

/** How many tiles it reaches to the west and south of the camera's; to the others, one less. */
export const WALK_DISTANCE = 25;
/** Ground this far below the camera may be seen where the visibility map, made for less, has none. */
const DEPTH_ALLOWANCE = 2000;

export class WalkWindow {
  /** The maxima are the first tiles beyond it. */
  minTileX = 0;
  maxTileX = 0;
  minTileY = 0;
  maxTileY = 0;
  /** How many tiles have yet to be finished. */
  tileUpdateCount = 0;

  private readonly scene: SceneGraph;
  private readonly heightMap: readonly HeightGrid[];
  private readonly frame: ResolvedSceneFrame;

  constructor(scene: SceneGraph, heightMap: readonly HeightGrid[], frame: ResolvedSceneFrame) {
    this.scene = scene;
    this.heightMap = heightMap;
    this.frame = frame;
  }

  /** Moves on to a frame, and marks the tiles that it may show. */
  begin(): void {
    const { scene } = this;
    const { screenCenterX, screenCenterZ } = this.frame;
    this.minTileX = Math.max(screenCenterX - WALK_DISTANCE, 0);
    this.maxTileX = Math.min(screenCenterX + WALK_DISTANCE, scene.width);
    this.minTileY = Math.max(screenCenterZ - WALK_DISTANCE, 0);
    this.maxTileY = Math.min(screenCenterZ + WALK_DISTANCE, scene.length);
    this.tileUpdateCount = 0;
    for (let plane = scene.minPlane; plane < scene.planes; plane++) {
      for (let x = this.minTileX; x < this.maxTileX; x++) {
        for (let y = this.minTileY; y < this.maxTileY; y++) {
          const tile = scene.tile(plane, x, y);
          if (tile === null) continue;
          const takesPart = tile.logicHeight <= this.frame.plane && this.canBeSeen(plane, x, y);
          tile.draw = takesPart;
          tile.visible = takesPart;
          tile.drawEntities = takesPart;
          tile.wallCullDirection = 0;
          tile.wallCullOppositeDirection = 0;
          if (takesPart) this.tileUpdateCount++;
        }
      }
    }
  }

  /** Gives up what is unfinished, or a later frame would come upon it outside its own window. */
  end(): void {
    if (this.tileUpdateCount === 0) return;
    for (let plane = this.scene.minPlane; plane < this.scene.planes; plane++) {
      for (let x = this.minTileX; x < this.maxTileX; x++) {
        for (let y = this.minTileY; y < this.maxTileY; y++) {
          const tile = this.scene.tile(plane, x, y);
          if (tile === null) continue;
          tile.draw = false;
          tile.visible = false;
        }
      }
    }
  }

  /** Whether the ground of a tile has to wait for a tile below it or farther away. */
  mustWait(tile: SceneTile): boolean {
    const below = this.scene.tile(tile.renderPlane - 1, tile.x, tile.y);
    return below?.visible === true || this.isFartherPending(tile, tile.combinedEntityMask);
  }

  /**
   * Whether a tile next to this one, but farther away, is unfinished. On the shared sides things stand on
   * both, so there only its ground counts: neither tile could be finished before the other.
   */
  isFartherPending(tile: SceneTile, sharedSides: number): boolean {
    const { x, y, renderPlane } = tile;
    const { screenCenterX, screenCenterZ } = this.frame;
    const { WEST, EAST, SOUTH, NORTH } = TileSide;
    return (
      (x <= screenCenterX && this.isPending(renderPlane, x - 1, y, sharedSides & WEST)) ||
      (x >= screenCenterX && this.isPending(renderPlane, x + 1, y, sharedSides & EAST)) ||
      (y <= screenCenterZ && this.isPending(renderPlane, x, y - 1, sharedSides & SOUTH)) ||
      (y >= screenCenterZ && this.isPending(renderPlane, x, y + 1, sharedSides & NORTH))
    );
  }

  private isPending(plane: number, x: number, y: number, shared: number): boolean {
    const isInside =
      x >= this.minTileX && x < this.maxTileX && y >= this.minTileY && y < this.maxTileY;
    const tile = isInside ? this.scene.tile(plane, x, y) : null;
    return tile?.visible === true && (tile.draw || shared === 0);
  }

  private canBeSeen(plane: number, x: number, y: number): boolean {
    const { cameraZ, renderArea, tileDrawDistance, screenCenterX, screenCenterZ } = this.frame;
    const column = x - screenCenterX + tileDrawDistance;
    const row = y - screenCenterZ + tileDrawDistance;
    const span = 2 * tileDrawDistance + 1;
    const isInArea = column >= 0 && column < span && row >= 0 && row < span;
    return (
      (isInArea && renderArea[column * span + row] !== 0) ||
      this.heightMap[plane][x][y] - cameraZ >= DEPTH_ALLOWANCE
    );
  }
}
