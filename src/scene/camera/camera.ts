// The camera that follows somebody: where it looks, how far the land around makes it look down, and how
// the player's input turns it.
//
// Positions are in fine units, 128 to a tile; heights grow downward; angles are 2048ths of a turn.
// Whoever plays sees each of these values, so every division truncates.
import { clamp } from "../../core/clamp";
import type { Point } from "../../core/geometry";
import { ANGLE_MASK } from "../../core/trig";
import { idiv } from "../../core/vmMath";
import { type FlagGrid, groundPlane, type HeightGrid, tileHeightAt } from "../../map/groundHeight";
import { SCENE_SIZE, TILE_SHIFT } from "../../map/sceneSize";

const MIN_PITCH = 128;
export const MAX_PITCH = 383;
/** The camera looks at a point so far above the ground. */
const FOLLOW_HEIGHT = 50;

/** From farther away than this the camera jumps instead of gliding. */
const SNAP_DISTANCE = 500;
const GLIDE_SHARE = 16;

/** How many tiles around the focus raise the camera, and how much for each unit that they rise. */
const TERRAIN_REACH = 4;
const TERRAIN_GAIN = 192;
/** The adjustment is a pitch times this. */
const ADJUSTMENT_SCALE = 256;
const MIN_ADJUSTMENT = MIN_PITCH * ADJUSTMENT_SCALE;
const MAX_ADJUSTMENT = MAX_PITCH * ADJUSTMENT_SCALE;
const RISING_SHARE = 24;
const FALLING_SHARE = 80;

const YAW_KEY_SPEED = 24;
const PITCH_KEY_SPEED = 12;

export interface FollowCamera {
  /** What the camera looks at: it glides after the one whom it follows. */
  readonly focal: Point;
  /** The least pitch that lets the camera see over the land around, times 256. */
  readonly altitudeAdjustment: number;
  /** The height of the focal point. */
  readonly altitude: number;
}

export const newFollowCamera = (): FollowCamera => ({
  focal: { x: 0, y: 0 },
  altitudeAdjustment: 0,
  altitude: 0,
});

/** One tick of following somebody who stands at a point. */
export function updateFollowCamera(
  camera: FollowCamera,
  focusX: number,
  focusY: number,
  plane: number,
  heights: readonly HeightGrid[],
  flags: readonly FlagGrid[],
): FollowCamera {
  const focal = easeFocalPoint(camera.focal, focusX, focusY);
  return {
    focal,
    altitudeAdjustment: easeAltitudeAdjustment(
      camera.altitudeAdjustment,
      terrainAltitudeAdjustment(plane, focal, heights, flags),
    ),
    altitude: followAltitude(plane, focusX, focusY, heights, flags),
  };
}

export function easeFocalPoint(focal: Point, targetX: number, targetY: number): Point {
  const awayX = targetX - focal.x;
  const awayY = targetY - focal.y;
  if (Math.abs(awayX) > SNAP_DISTANCE || Math.abs(awayY) > SNAP_DISTANCE) {
    return { x: targetX, y: targetY };
  }
  return { x: focal.x + idiv(awayX, GLIDE_SHARE), y: focal.y + idiv(awayY, GLIDE_SHARE) };
}

export function terrainAltitudeAdjustment(
  plane: number,
  focal: Point,
  heights: readonly HeightGrid[],
  flags: readonly FlagGrid[],
): number {
  const tileX = focal.x >> TILE_SHIFT;
  const tileY = focal.y >> TILE_SHIFT;
  let rise = 0;
  if (hasSurroundings(tileX) && hasSurroundings(tileY)) {
    const ground = tileHeightAt(plane, focal.y, focal.x, heights, flags);
    for (let x = tileX - TERRAIN_REACH; x <= tileX + TERRAIN_REACH; x++) {
      for (let y = tileY - TERRAIN_REACH; y <= tileY + TERRAIN_REACH; y++) {
        rise = Math.max(rise, ground - heights[groundPlane(plane, x, y, flags)][x][y]);
      }
    }
  }
  return clamp(Math.imul(rise, TERRAIN_GAIN), MIN_ADJUSTMENT, MAX_ADJUSTMENT);
}

const hasSurroundings = (tile: number): boolean =>
  tile >= TERRAIN_REACH && tile < SCENE_SIZE - TERRAIN_REACH;

/** The camera rises quickly behind a hill and comes down slowly. */
function easeAltitudeAdjustment(current: number, target: number): number {
  return current + idiv(target - current, target > current ? RISING_SHARE : FALLING_SHARE);
}

function followAltitude(
  plane: number,
  focusX: number,
  focusY: number,
  heights: readonly HeightGrid[],
  flags: readonly FlagGrid[],
): number {
  return tileHeightAt(plane, focusY, focusX, heights, flags) - FOLLOW_HEIGHT;
}

/** The pitch of a frame: the player's, unless the land or a shake asks for a greater one. */
export function effectivePitch(
  pitch: number,
  altitudeAdjustment: number,
  shakeAmplitude: number | null,
): number {
  const floor = Math.max(pitch, idiv(altitudeAdjustment, ADJUSTMENT_SCALE));
  return shakeAmplitude === null ? floor : Math.max(floor, shakeAmplitude + MIN_PITCH);
}

// ── The player turns the camera. ──

export interface CameraAngles {
  readonly pitch: number;
  readonly yaw: number;
  readonly pitchVelocity: number;
  readonly yawVelocity: number;
}

export function keyboardAngleVelocities(
  angles: CameraAngles,
  left: boolean,
  right: boolean,
  up: boolean,
  down: boolean,
): CameraAngles {
  const yawSpeed = left ? -YAW_KEY_SPEED : right ? YAW_KEY_SPEED : 0;
  const pitchSpeed = up ? PITCH_KEY_SPEED : down ? -PITCH_KEY_SPEED : 0;
  return {
    ...angles,
    yawVelocity: halfWay(angles.yawVelocity, yawSpeed),
    pitchVelocity: halfWay(angles.pitchVelocity, pitchSpeed),
  };
}

/** At rest half of the speed goes, so that it ends at 0 from either side. */
const halfWay = (speed: number, target: number): number =>
  target === 0 ? idiv(speed, 2) : speed + idiv(target - speed, 2);

/** A drag turns the camera by how far the pointer is ahead of an anchor that trails behind it. */
export function mouseAngleVelocities(
  angles: CameraAngles,
  anchor: Point,
  pointerX: number,
  pointerY: number,
): { angles: CameraAngles; anchor: Point } {
  return {
    angles: {
      ...angles,
      pitchVelocity: 2 * (pointerY - anchor.y),
      yawVelocity: 2 * (anchor.x - pointerX),
    },
    anchor: { x: trail(anchor.x, pointerX), y: trail(anchor.y, pointerY) },
  };
}

const trail = (anchor: number, pointer: number): number =>
  Math.abs(pointer - anchor) === 1 ? pointer : idiv(pointer + anchor, 2);

export function applyAngleDeltas(angles: CameraAngles): CameraAngles {
  return {
    ...angles,
    yaw: (angles.yaw + idiv(angles.yawVelocity, 2)) & ANGLE_MASK,
    pitch: clampPitch(angles.pitch + idiv(angles.pitchVelocity, 2)),
  };
}

export const clampPitch = (pitch: number): number => clamp(pitch, MIN_PITCH, MAX_PITCH);
