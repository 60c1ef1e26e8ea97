// Which parts of the scene lie hidden behind large flat faces: walls and floors between them and the
// camera. Each face casts a shadow away from the camera, and what lies in it as a whole needn't be drawn.
// The page gives it no such faces, so nothing is left out.
import type { HeightGrid } from "../../map/groundHeight";
import { PLANE_COUNT, SCENE_SIZE, TILE_UNITS } from "../../map/sceneSize";
import {
  castShadow,
  isInShadow,
  newCluster,
  type OccluderCluster,
  type OccluderFace,
} from "./occluderShadow";
import type { ResolvedSceneFrame } from "./sceneFrame";
import { TileSide } from "./tileSides";

const MAX_CLUSTERS_PER_PLANE = 500;

/** How far above its tile's first corner a wall is tried. */
const WALL_FOOT = 1;
const WALL_MIDDLE = 121;
const WALL_TOP = 231;
const CORNER_MIDDLE = 239;

export class Occluder {
  /** What hides something in this frame. */
  readonly processed: OccluderCluster[] = [];

  private readonly heights: readonly HeightGrid[];
  private readonly length: number;
  private readonly clusters: readonly OccluderCluster[][];
  /** For each tile the last frame that asked for it, negative if it was seen there. */
  private readonly tileCache: readonly Int32Array[];

  constructor(heights: readonly HeightGrid[], width = SCENE_SIZE, length = SCENE_SIZE) {
    this.heights = heights;
    this.length = length;
    this.clusters = Array.from({ length: PLANE_COUNT }, () => []);
    this.tileCache = Array.from(
      { length: PLANE_COUNT },
      () => new Int32Array((width + 1) * (length + 1)),
    );
  }

  /** A plane that has its fill of faces takes no more. */
  addCluster(plane: number, face: OccluderFace): void {
    const clusters = this.clusters[plane];
    if (clusters.length < MAX_CLUSTERS_PER_PLANE) clusters.push(newCluster(face));
  }

  clearClusters(): void {
    for (const clusters of this.clusters) clusters.length = 0;
    this.processed.length = 0;
  }

  cacheFor(plane: number): Int32Array {
    return this.tileCache[plane];
  }

  /** Finds the faces of a plane that can hide something in this frame. */
  processCulling(plane: number, frame: ResolvedSceneFrame): void {
    this.processed.length = 0;
    for (const cluster of this.clusters[plane]) {
      if (castShadow(cluster, frame)) this.processed.push(cluster);
    }
  }

  pointOccluded(x: number, height: number, y: number): boolean {
    for (const cluster of this.processed) {
      if (isInShadow(cluster, x, height, y)) return true;
    }
    return false;
  }

  tileOccluded(plane: number, x: number, y: number, cycle: number): boolean {
    const cache = this.tileCache[plane];
    const at = x * (this.length + 1) + y;
    if (cache[at] === -cycle) return false;
    if (cache[at] === cycle) return true;
    const isHidden = this.cornersOccluded(plane, x, y, 0);
    cache[at] = isHidden ? cycle : -cycle;
    return isHidden;
  }

  /** `orientation` is one of the wall's edges or corners. */
  wallOccluded(
    plane: number,
    x: number,
    y: number,
    orientation: number,
    frame: ResolvedSceneFrame,
  ): boolean {
    if (!this.tileOccluded(plane, x, y, frame.cycle)) return false;
    const ground = this.heights[plane][x][y];
    const west = x * TILE_UNITS;
    const south = y * TILE_UNITS;
    const east = west + TILE_UNITS;
    const north = south + TILE_UNITS;
    const { cameraX, cameraY } = frame;
    switch (orientation) {
      case TileSide.WEST:
        return this.edgeOccluded(plane, ground, west, south, west, north, west > cameraX);
      case TileSide.NORTH:
        return this.edgeOccluded(plane, ground, west, north, east, north, south < cameraY);
      case TileSide.EAST:
        return this.edgeOccluded(plane, ground, east, south, east, north, west < cameraX);
      case TileSide.SOUTH:
        return this.edgeOccluded(plane, ground, west, south, east, south, south > cameraY);
    }
    const half = TILE_UNITS / 2;
    if (!this.pointOccluded(west + half, ground - CORNER_MIDDLE, south + half)) return false;
    const top = ground - WALL_TOP;
    switch (orientation) {
      case TileSide.NORTH_WEST:
        return this.pointOccluded(west, top, north);
      case TileSide.NORTH_EAST:
        return this.pointOccluded(east, top, north);
      case TileSide.SOUTH_EAST:
        return this.pointOccluded(east, top, south);
      case TileSide.SOUTH_WEST:
        return this.pointOccluded(west, top, south);
    }
    return true;
  }

  decorationOccluded(
    plane: number,
    x: number,
    y: number,
    modelHeight: number,
    frame: ResolvedSceneFrame,
  ): boolean {
    return (
      this.tileOccluded(plane, x, y, frame.cycle) && this.cornersOccluded(plane, x, y, modelHeight)
    );
  }

  /** Whether a thing that covers these tiles, the last ones included, is hidden. */
  footprintOccluded(
    plane: number,
    xLow: number,
    xHigh: number,
    yLow: number,
    yHigh: number,
    modelHeight: number,
    frame: ResolvedSceneFrame,
  ): boolean {
    if (xLow === xHigh && yLow === yHigh) {
      return this.decorationOccluded(plane, xLow, yLow, modelHeight, frame);
    }
    const cache = this.tileCache[plane];
    for (let x = xLow; x <= xHigh; x++) {
      for (let y = yLow; y <= yHigh; y++) {
        if (cache[x * (this.length + 1) + y] === -frame.cycle) return false;
      }
    }
    const top = this.heights[plane][xLow][yLow] - modelHeight;
    const west = xLow * TILE_UNITS + 1;
    const south = yLow * TILE_UNITS + 2;
    const east = xHigh * TILE_UNITS - 1;
    const north = yHigh * TILE_UNITS - 1;
    return (
      this.pointOccluded(west, top, south) &&
      this.pointOccluded(east, top, south) &&
      this.pointOccluded(west, top, north) &&
      this.pointOccluded(east, top, north)
    );
  }

  /** Tries the corners of a tile, a little within it and so far above the ground. */
  private cornersOccluded(plane: number, x: number, y: number, above: number): boolean {
    const heights = this.heights[plane];
    const west = x * TILE_UNITS + 1;
    const south = y * TILE_UNITS + 1;
    const east = west + TILE_UNITS - 2;
    const north = south + TILE_UNITS - 2;
    return (
      this.pointOccluded(west, heights[x][y] - above, south) &&
      this.pointOccluded(east, heights[x + 1][y] - above, south) &&
      this.pointOccluded(east, heights[x + 1][y + 1] - above, north) &&
      this.pointOccluded(west, heights[x][y + 1] - above, north)
    );
  }

  /** Tries both ends of a wall: at its foot if the camera may see that, and on upper floors halfway up. */
  private edgeOccluded(
    plane: number,
    ground: number,
    xA: number,
    yA: number,
    xB: number,
    yB: number,
    showsFoot: boolean,
  ): boolean {
    return (
      (!showsFoot || this.pairOccluded(ground - WALL_FOOT, xA, yA, xB, yB)) &&
      (plane === 0 || this.pairOccluded(ground - WALL_MIDDLE, xA, yA, xB, yB)) &&
      this.pairOccluded(ground - WALL_TOP, xA, yA, xB, yB)
    );
  }

  private pairOccluded(height: number, xA: number, yA: number, xB: number, yB: number): boolean {
    return this.pointOccluded(xA, height, yA) && this.pointOccluded(xB, height, yB);
  }
}
