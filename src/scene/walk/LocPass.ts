// Draws the locs of a tile: scenery, players, NPCs, and whatever else may cover several tiles. A loc is
// drawn once, by the first of its tiles that finds the ground drawn under all of it.
import type { SceneGraph } from "../graph/SceneGraph";
import { type InteractableObject, MAX_ENTITIES_PER_TILE, type SceneTile } from "../graph/sceneTile";
import type { ScenePainter } from "./ScenePainter";
import type { ResolvedSceneFrame } from "./sceneFrame";
import type { TileQueue } from "./tileQueue";
import { TileSide } from "./tileSides";
import { frontSides, GROUND_DUE, heldSides, THINGS_DUE, UNFINISHED } from "./tileState";
import type { WalkWindow } from "./WalkWindow";

/** Whether a loc, or one of a tile's, has to wait. Over a missing tile the whole fill is abandoned. */
type Progress = "clear" | "waiting" | "abandoned";

export class LocPass {
  private readonly scene: SceneGraph;
  private readonly frame: ResolvedSceneFrame;
  private readonly painter: ScenePainter;
  private readonly queue: TileQueue;
  private readonly window: WalkWindow;
  /** The locs of one tile that are ready, in the tile's order. */
  private readonly ready: (InteractableObject | null)[] = Array(MAX_ENTITIES_PER_TILE).fill(null);

  constructor(
    scene: SceneGraph,
    frame: ResolvedSceneFrame,
    painter: ScenePainter,
    queue: TileQueue,
    window: WalkWindow,
  ) {
    this.scene = scene;
    this.frame = frame;
    this.painter = painter;
    this.queue = queue;
    this.window = window;
  }

  /** Draws what is ready, the farthest first, and queues the tiles that may have waited for it. */
  drawEntities(tile: SceneTile, slot: number): Progress {
    const { ready } = this;
    const { states } = this.window;
    const { cycle } = this.frame;
    let count = 0;
    states[slot] &= ~THINGS_DUE;
    for (let i = 0; i < tile.entityCount; i++) {
      const loc = tile.entities[i];
      if (loc === null || loc.drawnOnCycle === cycle) continue;
      const progress = this.footprintProgress(loc, tile, slot);
      if (progress === "abandoned") return progress;
      if (progress === "waiting") states[slot] |= THINGS_DUE;
      else ready[count++] = loc;
    }
    for (let drawn = 0; drawn < count; drawn++) {
      const loc = this.takeFarthest(count);
      if (loc === null) break;
      loc.drawnOnCycle = cycle;
      this.painter.drawLoc(loc, tile.plane);
      this.queueFootprint(loc, tile, slot);
    }
    return (states[slot] & THINGS_DUE) !== 0 ? "waiting" : "clear";
  }

  private footprintProgress(loc: InteractableObject, tile: SceneTile, slot: number): Progress {
    const { scene } = this;
    const { states } = this.window;
    const { minTileX, maxTileX, minTileY, maxTileY } = loc;
    for (let x = minTileX; x <= maxTileX; x++) {
      for (let y = minTileY; y <= maxTileY; y++) {
        const covered = slot + (x - tile.x) * scene.columnStride + y - tile.y;
        if (scene.tileIn(covered) === null) return "abandoned";
        const state = states[covered];
        if ((state & GROUND_DUE) !== 0) return "waiting";
        if (heldSides(state) === 0) continue;
        // A held wall comes first if the loc is before it.
        const mask =
          (x > minTileX ? TileSide.WEST : 0) |
          (x < maxTileX ? TileSide.EAST : 0) |
          (y > minTileY ? TileSide.SOUTH : 0) |
          (y < maxTileY ? TileSide.NORTH : 0);
        if ((mask & heldSides(state)) === frontSides(states[slot])) return "waiting";
      }
    }
    return "clear";
  }

  private takeFarthest(count: number): InteractableObject | null {
    const { ready } = this;
    let farthest: InteractableObject | null = null;
    let slot = 0;
    for (let i = 0; i < count; i++) {
      const loc = ready[i];
      if (loc === null) continue;
      loc.sortKey = this.reach(loc);
      if (farthest === null || this.isFarther(loc, farthest)) {
        farthest = loc;
        slot = i;
      }
    }
    ready[slot] = null;
    return farthest;
  }

  /** How many tiles it is to the far edges of a loc. */
  private reach({ minTileX, maxTileX, minTileY, maxTileY }: InteractableObject): number {
    const { screenCenterX, screenCenterZ } = this.frame;
    return (
      Math.max(screenCenterX - minTileX, maxTileX - screenCenterX) +
      Math.max(screenCenterZ - minTileY, maxTileY - screenCenterZ)
    );
  }

  private isFarther(loc: InteractableObject, other: InteractableObject): boolean {
    if (loc.sortKey !== other.sortKey) return loc.sortKey > other.sortKey;
    return this.squaredDistance(loc) > this.squaredDistance(other);
  }

  private squaredDistance({ x, y }: InteractableObject): number {
    const east = x - this.frame.cameraX;
    const north = y - this.frame.cameraY;
    return (Math.imul(east, east) + Math.imul(north, north)) | 0;
  }

  private queueFootprint(loc: InteractableObject, tile: SceneTile, slot: number): void {
    const { columnStride } = this.scene;
    const { states } = this.window;
    for (let x = loc.minTileX; x <= loc.maxTileX; x++) {
      for (let y = loc.minTileY; y <= loc.maxTileY; y++) {
        const covered = slot + (x - tile.x) * columnStride + y - tile.y;
        const mayGoOn = (states[covered] & UNFINISHED) !== 0 && covered !== slot;
        if (mayGoOn || heldSides(states[covered]) !== 0) this.queue.insertHead(covered);
      }
    }
  }
}
