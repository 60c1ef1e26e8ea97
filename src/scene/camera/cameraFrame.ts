// Where the camera stands in one frame, from the player's controls, the server's lock and its shakes.
import type { Point } from "../../core/geometry";
import { ANGLE_MASK, COSINE, SINE } from "../../core/trig";
import type { FlagGrid, HeightGrid } from "../../map/groundHeight";
import { isInScene, TILE_SHIFT } from "../../map/sceneSize";
import { effectivePitch } from "./camera";
import type { CameraPose } from "./cameraPose";
import { cameraRoofPlane, determineRoofPlane } from "./cameraRoof";
import { applyQuake, QUAKE_PITCH, type QuakeState, relaxPitch } from "./cameraShake";

/** The steeper the camera looks down, the farther away it is. */
const ORBIT_DISTANCE = 600;
const ORBIT_PITCH_GAIN = 3;

export interface CameraFrameInputs {
  /** The player's controls: pitch and yaw. */
  readonly camAngleX: number;
  readonly camAngleY: number;
  /** Of the camera that follows somebody. */
  readonly altitudeAdjustment: number;
  readonly focal: Point;
  readonly focalAltitude: number;
  /** The server holds the camera in its last pose. */
  readonly locked: boolean;
  /** The pose of the last frame, before it was shaken. */
  readonly camera: Readonly<CameraPose>;
  readonly quake: QuakeState;
  readonly plane: number;
  readonly heights: readonly HeightGrid[];
  readonly flags: readonly FlagGrid[];
  /** Where the one stands whom the camera follows. */
  readonly focusX: number;
  readonly focusY: number;
  readonly roofsEnabled: boolean;
  readonly pitchRelaxed: boolean;
  readonly lastPitch: number;
  /** Uniform in [0, 1). */
  readonly random: () => number;
}

export interface CameraFrame {
  /** The pose to draw from. */
  readonly camera: CameraPose;
  /** While the camera is locked: where it would be without the lock. */
  readonly target: CameraPose | null;
  /** The pose before the shake, from which the next frame starts. */
  readonly restore: CameraPose;
  /** The top plane to draw. */
  readonly roofPlane: number;
  readonly lastPitch: number;
}

export function deriveCameraFrame(inputs: CameraFrameInputs): CameraFrame {
  const { quake, pitchRelaxed, random } = inputs;
  const locked = inputs.locked && showsScene(inputs.camera);
  const shakeAmplitude = quake.active[QUAKE_PITCH] ? quake.amplitude[QUAKE_PITCH] : null;
  const pose = orbit(
    inputs.focal,
    inputs.focalAltitude,
    effectivePitch(inputs.camAngleX, inputs.altitudeAdjustment, shakeAmplitude),
    inputs.camAngleY & ANGLE_MASK,
  );
  const camera = { ...(locked ? inputs.camera : pose) };
  let { lastPitch } = inputs;
  if (!locked) {
    const relaxed = relaxPitch(camera.pitch, lastPitch, pitchRelaxed);
    camera.pitch = relaxed.pitch;
    lastPitch = relaxed.lastPitch;
  }
  // A shake must not blink roofs in and out, so it comes after them.
  const roofPlane = topPlane(inputs, camera, locked);
  const restore = { ...camera };
  lastPitch = applyQuake(camera, quake, random, pitchRelaxed, lastPitch);
  return { camera, target: locked ? pose : null, restore, roofPlane, lastPitch };
}

/**
 * A lock may come before the first frame of all, or with a journey to another region. There is no pose to hold
 * then, and the first frame finds one.
 */
const showsScene = ({ x, y, pitch }: Readonly<CameraPose>): boolean =>
  pitch !== 0 && isInScene(x >> TILE_SHIFT, y >> TILE_SHIFT);

function topPlane(
  inputs: CameraFrameInputs,
  { x, y, z, pitch }: CameraPose,
  locked: boolean,
): number {
  const { plane, heights, flags, roofsEnabled } = inputs;
  return locked
    ? cameraRoofPlane(plane, x, y, z, heights, flags, roofsEnabled)
    : determineRoofPlane(plane, x, y, pitch, inputs.focusX, inputs.focusY, flags, roofsEnabled);
}

/** The pose from which the focal point is seen in the middle of the view. */
export function orbit(focal: Point, focalAltitude: number, pitch: number, yaw: number): CameraPose {
  const distance = ORBIT_DISTANCE + ORBIT_PITCH_GAIN * pitch;
  const away = Math.imul(distance, COSINE[pitch]) >> 16;
  return {
    x: focal.x + (Math.imul(away, SINE[yaw]) >> 16),
    y: focal.y - (Math.imul(away, COSINE[yaw]) >> 16),
    z: focalAltitude - (Math.imul(distance, SINE[pitch]) >> 16),
    pitch,
    yaw,
  };
}
