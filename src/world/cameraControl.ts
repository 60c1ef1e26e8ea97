// How the server takes the camera over: locks it on a point, lets it follow somebody, or shakes it.
import type { ByteBuf } from "../io/ByteBuf";

/** From this speed on, a locked camera turns at once. */
const CAMERA_LOOK_AT_YAW_SPEED = 100;
/** How far a locked camera looks down, in 2048ths of a turn. */
export const CAMERA_LOCK_MIN_PITCH = 128;
export const CAMERA_LOCK_MAX_PITCH = 383;

const FollowKind = { NPC: 0, PLAYER: 1 } as const;

export interface CameraControl {
  locked: boolean;
  /** The tile that a locked camera looks at, and how far below its ground. */
  staticX: number;
  staticY: number;
  staticAltitudeOffset: number;
  yawSpeed: number;
  /** Whom the camera is to follow, 0 for nobody. */
  followNpc: number;
  followPlayer: number;
  /** Whom the camera follows; -1 and -1 for the local player. */
  focusNpcIndex: number;
  focusPlayerIndex: number;
  /** While the camera follows somebody else, the local player is left out. */
  hidingEntities: boolean;

  // What the server says beyond that, for a camera that glides. Nobody reads it here: the page's either
  // follows or looks at its point at once.
  hideLocalPlayer: boolean;
  hideLocalPlayer2D: boolean;
  followDistance: number;
  updating: boolean;
  followMode: boolean;
  staticMode: boolean;
  fixed: boolean;
  pitchStep: number;
  interpolationSpeed: number;
  minimumStep: number;
  targetX: number;
  targetY: number;
  altitudeOffset: number;
}

/** One of the camera's movements that a shake swings. */
export interface CameraShake {
  readonly axis: number;
  readonly magnitude: number;
  readonly amplitude: number;
  readonly period: number;
}

export const newCameraControl = (): CameraControl => ({
  locked: false,
  updating: false,
  followMode: false,
  staticMode: false,
  fixed: false,
  staticX: 0,
  staticY: 0,
  staticAltitudeOffset: 0,
  pitchStep: 0,
  yawSpeed: 0,
  interpolationSpeed: 0,
  minimumStep: 0,
  targetX: 0,
  targetY: 0,
  altitudeOffset: 0,
  followNpc: 0,
  followPlayer: 0,
  followDistance: 0,
  focusNpcIndex: -1,
  focusPlayerIndex: -1,
  hidingEntities: false,
  hideLocalPlayer: false,
  hideLocalPlayer2D: false,
});

export const decodeCameraShake = (buf: ByteBuf): CameraShake => ({
  axis: buf.readUByte(),
  magnitude: buf.readUByte(),
  amplitude: buf.readUByte(),
  period: buf.readUByte(),
});

/** Ends a lock. The camera goes on following whom it follows. */
export function releaseCamera(camera: CameraControl): void {
  camera.locked = false;
  camera.updating = false;
  camera.followMode = false;
  camera.staticMode = false;
  camera.fixed = false;
  camera.staticX = 0;
  camera.staticY = 0;
  camera.staticAltitudeOffset = 0;
  camera.pitchStep = 0;
  camera.yawSpeed = 0;
  camera.interpolationSpeed = 0;
  camera.minimumStep = 0;
  camera.targetX = 0;
  camera.targetY = 0;
  camera.altitudeOffset = 0;
}

export function decodeCameraFollow(buf: ByteBuf, camera: CameraControl): void {
  const index = buf.readUShort();
  const kind = buf.readUByte();
  camera.followDistance = buf.readUShort();
  camera.followNpc = kind === FollowKind.NPC ? index : 0;
  camera.followPlayer = kind === FollowKind.PLAYER ? index : 0;
  camera.focusNpcIndex = camera.followNpc || -1;
  camera.focusPlayerIndex = camera.followPlayer || -1;

  const followsOther = camera.focusNpcIndex > 0 || camera.focusPlayerIndex > 0;
  camera.hidingEntities = followsOther;
  camera.hideLocalPlayer = followsOther;
  camera.hideLocalPlayer2D = followsOther;
}

/** Answers whether the camera must look at its new point at once. */
export function decodeCameraLock(buf: ByteBuf, camera: CameraControl): boolean {
  camera.locked = true;
  camera.updating = false;
  camera.staticMode = false;
  camera.staticX = buf.readUByte();
  camera.staticY = buf.readUByte();
  camera.staticAltitudeOffset = buf.readUShort();
  camera.pitchStep = buf.readUByte();
  camera.yawSpeed = buf.readUByte();
  return camera.yawSpeed >= CAMERA_LOOK_AT_YAW_SPEED;
}
