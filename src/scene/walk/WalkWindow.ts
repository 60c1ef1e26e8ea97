// The tiles around the camera that a frame may show, and which of them have yet to be drawn.
import type { HeightGrid } from "../../map/groundHeight";
import type { SceneGraph } from "../graph/SceneGraph";
import type { SceneTile } from "../graph/sceneTile";
import type { ResolvedSceneFrame } from "./sceneFrame";
import { TileSide } from "./tileSides";
import {
  BARE,
  fartherSides,
  GROUND_DUE,
  newTileState,
  sharedSides,
  THINGS_DUE,
  UNFINISHED,
} from "./tileState";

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

  /** How far each tile is, by its slot; 0 for one that is finished or takes no part. */
  readonly states: Int32Array;

  private readonly scene: SceneGraph;
  private readonly heightMap: readonly HeightGrid[];
  private readonly frame: ResolvedSceneFrame;

  constructor(scene: SceneGraph, heightMap: readonly HeightGrid[], frame: ResolvedSceneFrame) {
    this.scene = scene;
    this.heightMap = heightMap;
    this.frame = frame;
    this.states = new Int32Array(scene.slotCount);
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
      for (let x = this.minTileX; x < this.maxTileX; x++) this.beginColumn(plane, x);
    }
  }

  private beginColumn(plane: number, x: number): void {
    const { scene, states, minTileY, maxTileY } = this;
    const { cameraZ, renderArea, tileDrawDistance, screenCenterX, screenCenterZ } = this.frame;
    const { WEST, EAST, SOUTH, NORTH } = TileSide;
    const heights = this.heightMap[plane][x];
    const span = 2 * tileDrawDistance + 1;
    const inArea = (x - screenCenterX + tileDrawDistance) * span - screenCenterZ + tileDrawDistance;
    const slots = scene.slotOf(plane, x, 0);
    const across = (x <= screenCenterX ? WEST : 0) | (x >= screenCenterX ? EAST : 0);
    for (let y = minTileY; y < maxTileY; y++) {
      if (renderArea[inArea + y] === 0 && heights[y] - cameraZ < DEPTH_ALLOWANCE) continue;
      const tile = scene.tileIn(slots + y);
      if (tile === null || tile.logicHeight > this.frame.plane) continue;
      const along = (y <= screenCenterZ ? SOUTH : 0) | (y >= screenCenterZ ? NORTH : 0);
      states[slots + y] = newTileState(across | along, tile.combinedEntityMask, dueOn(tile));
      this.tileUpdateCount++;
    }
  }

  /** Gives up what is unfinished, or a later frame would come upon it. */
  end(): void {
    if (this.tileUpdateCount > 0) this.states.fill(0);
  }

  /** Whether the ground of a tile has to wait for a tile below it or farther away. */
  mustWait(slot: number): boolean {
    const { states } = this;
    const isOverUnfinished = (states[slot - this.scene.planeStride] & UNFINISHED) !== 0;
    return isOverUnfinished || this.isFartherPending(slot, sharedSides(states[slot]));
  }

  /**
   * Whether a tile next to this one, but farther away, is unfinished. On the shared sides things stand on
   * both, so there only its ground counts: neither tile could be finished before the other.
   */
  isFartherPending(slot: number, shared: number): boolean {
    const { states } = this;
    const { columnStride } = this.scene;
    const { WEST, EAST, SOUTH, NORTH } = TileSide;
    const farther = fartherSides(states[slot]);
    return (
      ((farther & WEST) !== 0 && isPending(states[slot - columnStride], shared & WEST)) ||
      ((farther & EAST) !== 0 && isPending(states[slot + columnStride], shared & EAST)) ||
      ((farther & SOUTH) !== 0 && isPending(states[slot - 1], shared & SOUTH)) ||
      ((farther & NORTH) !== 0 && isPending(states[slot + 1], shared & NORTH))
    );
  }
}

function dueOn(tile: SceneTile): number {
  if (tile.entityCount > 0) return THINGS_DUE;
  const { wall, wallDecoration, groundDecoration, groundItem, bridgeUnder } = tile;
  const hasMore = wall ?? wallDecoration ?? groundDecoration ?? groundItem ?? bridgeUnder;
  return hasMore === null ? BARE : 0;
}

const isPending = (state: number, shared: number): boolean =>
  (state & (shared === 0 ? UNFINISHED : GROUND_DUE)) !== 0;
