// Where a point of the scene is in the picture that was drawn of it: for all that is laid over the
// finished picture.
import { mulAddShift16, mulSubShift16 } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import { TILE_UNITS } from "../../map/sceneSize";

/** Where in the scene a point must be to be seen, and how far from the camera at least. */
const MIN_PROJECTED = TILE_UNITS;
const MAX_PROJECTED = 102 * TILE_UNITS;
const NEAR_PLANE = 50;

/** The camera that the scene was drawn with. */
export interface SceneProjection {
  /** Across the ground, and its height. */
  readonly cameraX: number;
  readonly cameraY: number;
  readonly cameraAltitude: number;
  /** In 2048ths of a turn, for the two tables. */
  readonly cameraPitch: number;
  readonly cameraYaw: number;
  readonly sine: Int32Array;
  readonly cosine: Int32Array;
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
  const { cameraPitch, cameraYaw, sine, cosine, fieldOfView } = projection;
  const x = sceneX - projection.cameraX;
  const y = height - projection.cameraAltitude;
  const z = sceneY - projection.cameraY;
  const across = mulAddShift16(z, sine[cameraYaw], x, cosine[cameraYaw]);
  const ahead = mulSubShift16(z, cosine[cameraYaw], x, sine[cameraYaw]);
  const down = mulSubShift16(y, cosine[cameraPitch], ahead, sine[cameraPitch]);
  const depth = mulAddShift16(y, sine[cameraPitch], ahead, cosine[cameraPitch]);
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
