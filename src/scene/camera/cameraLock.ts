// The server turns the camera to a point of the scene.
import { ANGLE_MASK } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import { TILE_UNITS } from "../../map/sceneSize";
import {
  CAMERA_LOCK_MAX_PITCH,
  CAMERA_LOCK_MIN_PITCH,
  type CameraControl,
} from "../../world/cameraControl";

const STATIC_CAMERA_TILE_SCALE = TILE_UNITS;
const STATIC_CAMERA_TILE_CENTRE = TILE_UNITS / 2;

/** Radians to 2048ths of a turn. */
const ANGLE_SCALE = Math.fround(325.949);

interface Point3d {
  readonly x: number;
  readonly y: number;
  /** The height. */
  readonly z: number;
}

/** The angles of a camera at one point that looks at another. */
export function lookAt(from: Point3d, to: Point3d): { pitch: number; yaw: number } {
  // Whole numbers have no negative 0, which would turn the camera by half a turn.
  const dx = (to.x - from.x) | 0;
  const dy = (to.y - from.y) | 0;
  const dz = (to.z - from.z) | 0;
  const distance = toVmInt(Math.sqrt((Math.imul(dx, dx) + Math.imul(dy, dy)) | 0));
  return {
    pitch: toVmInt(Math.atan2(dz, distance) * ANGLE_SCALE) & ANGLE_MASK,
    yaw: toVmInt(Math.atan2(dx, dy) * -ANGLE_SCALE) & ANGLE_MASK,
  };
}

interface CameraLockContext {
  readonly cameraX: number;
  readonly cameraY: number;
  readonly cameraZ: number;
  readonly plane: number;
  tileHeight(plane: number, fineX: number, fineY: number): number;
}

/** The angles that bring the point of a camera lock into view, and that point's height. */
export function cameraLockAngles(
  camera: CameraControl,
  context: CameraLockContext,
): { pitch: number; yaw: number; altitude: number } {
  const x = camera.staticX * STATIC_CAMERA_TILE_SCALE + STATIC_CAMERA_TILE_CENTRE;
  const y = camera.staticY * STATIC_CAMERA_TILE_SCALE + STATIC_CAMERA_TILE_CENTRE;
  const altitude = context.tileHeight(context.plane, x, y) - camera.staticAltitudeOffset;
  const from = { x: context.cameraX, y: context.cameraY, z: context.cameraZ };
  const { pitch, yaw } = lookAt(from, { x, y, z: altitude });
  return {
    pitch: Math.min(Math.max(pitch, CAMERA_LOCK_MIN_PITCH), CAMERA_LOCK_MAX_PITCH),
    yaw,
    altitude,
  };
}
