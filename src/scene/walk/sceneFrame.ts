// What one frame of the scene is drawn from, and what it is drawn through.
import type { PickKeyPair } from "../../core/pickKey";
import type { Renderable, SceneTile } from "../graph/sceneTile";
import type { VisibilityMap } from "./visibility";

export interface SceneWalkInput {
  /** Across the ground in fine units, and a height, which grows downward. */
  cameraX: number;
  cameraY: number;
  cameraZ: number;
  /** In 2048ths of a turn. */
  pitch: number;
  yaw: number;
  /** The top plane to draw. */
  plane: number;
  /** The scene graph's number for this frame. */
  cycle: number;
  /** How many tiles the visibility map reaches to each side. */
  tileDrawDistance: number;
  visibilityMap: Pick<VisibilityMap, "renderArea">;
}

/**
 * A frame as it is drawn: the camera is kept within the scene, and its pitch within limits. Whatever is
 * drawn with the frame takes its camera from here.
 */
export interface ResolvedSceneFrame {
  cameraX: number;
  cameraY: number;
  cameraZ: number;
  /** The camera's tile, by x and y. */
  screenCenterX: number;
  screenCenterZ: number;
  tileDrawDistance: number;
  cycle: number;
  plane: number;
  /** The tiles around the camera's, by x, then y; not 0 where one can be on the screen. */
  renderArea: Uint8Array;
  pitchSin: number;
  pitchCos: number;
  yawSin: number;
  yawCos: number;
}

export interface SceneDrawSink {
  /** Draws a tile's ground at tile (x, y), with the heights of the plane. */
  drawTile(tile: SceneTile, plane: number, x: number, y: number): void;
  /**
   * Draws what the renderable yields, at an offset from the camera. The key comes as a pair: its words are
   * large numbers, which calls would put on the heap one by one.
   */
  draw(
    renderable: Renderable,
    orientation: number,
    x: number,
    height: number,
    y: number,
    key: PickKeyPair,
  ): void;
  /** How tall the yielded model is; 1000 when there is none. */
  modelHeight(renderable: Renderable): number;
}
