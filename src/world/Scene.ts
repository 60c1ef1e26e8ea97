import { MapDataType } from "./mapIndex";
import { RenderFlag } from "./renderFlag";
import { PLANE_COUNT, SCENE_SIZE, sceneIndex } from "./sceneSize";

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
export class Scene {
  /** The world tile of scene tile (0, 0). */
  readonly baseX: number;
  readonly baseY: number;

  // Over tiles, by `sceneIndex`.
  /** Of the tile's south-west corner; heights grow downward. */
  readonly heights = new Int32Array(TILES);
  /** Floor ids plus 1; 0 is none. */
  readonly underlays = new Int16Array(TILES);
  readonly overlays = new Int16Array(TILES);
  readonly overlayShapes = new Int8Array(TILES);
  /** Quarter turns. */
  readonly overlayRotations = new Int8Array(TILES);
  readonly renderFlags = new Int8Array(TILES);
  readonly seaBlocked = new Uint8Array(TILES);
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
