// Where a point of the scene is in the picture that was drawn of it: for all that is laid over the
// finished picture.
import { COSINE, mulAddShift16, mulSubShift16, SINE } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import { TILE_UNITS } from "../../map/sceneSize";
import type { CameraPose } from "../camera/cameraPose";

/** Where in the scene a point must be to be seen, and how far from the camera at least. */
const MIN_PROJECTED = TILE_UNITS;
const MAX_PROJECTED = 102 * TILE_UNITS;
const NEAR_PLANE = 50;

export interface SceneProjection {
  /** From where the scene was drawn. */
  readonly camera: Readonly<CameraPose>;
  /** The focal length in pixels, and the pixel on the view axis. */
  readonly fieldOfView: number;
  readonly originViewX: number;
  readonly originViewY: number;
}

export interface ScreenPoint {
  x: number;
  y: number;
  depth: number;
}

export const newScreenPoint = (): ScreenPoint => ({ x: 0, y: 0, depth: 0 });

/** Finds a point as models find their vertices; answers false for one that is out of view. */
export function projectScenePoint(
  sceneX: number,
  height: number,
  sceneY: number,
  projection: SceneProjection,
  into: ScreenPoint,
): boolean {
  if (sceneX < MIN_PROJECTED || sceneX > MAX_PROJECTED) return false;
  if (sceneY < MIN_PROJECTED || sceneY > MAX_PROJECTED) return false;
  const { camera, fieldOfView } = projection;
  const { pitch, yaw } = camera;
  const x = sceneX - camera.x;
  const y = height - camera.z;
  const z = sceneY - camera.y;
  const across = mulAddShift16(z, SINE[yaw], x, COSINE[yaw]);
  const ahead = mulSubShift16(z, COSINE[yaw], x, SINE[yaw]);
  const down = mulSubShift16(y, COSINE[pitch], ahead, SINE[pitch]);
  const depth = mulAddShift16(y, SINE[pitch], ahead, COSINE[pitch]);
  if (depth < NEAR_PLANE) return false;
  into.x = projection.originViewX + toVmInt((across * fieldOfView) / depth);
  into.y = projection.originViewY + toVmInt((down * fieldOfView) / depth);
  into.depth = depth;
  return true;
}

/** Heights of its points count from the ground. */
export interface OverheadProjection extends SceneProjection {
  /** The height of the ground that the player sees. */
  tileHeight(sceneX: number, sceneY: number): number;
}

/** Finds what is so high above the ground. */
export const entityScreenPos = (
  sceneX: number,
  height: number,
  sceneY: number,
  projection: OverheadProjection,
  into: ScreenPoint,
): boolean =>
  projectScenePoint(
    sceneX,
    projection.tileHeight(sceneX, sceneY) - height,
    sceneY,
    projection,
    into,
  );
