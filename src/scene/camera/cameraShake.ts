// The server shakes the camera: on each of its five axes it can swing it in a slow wave and jolt it at
// random.
import { ANGLE_MASK } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import { clampPitch, MAX_PITCH } from "./camera";
import type { CameraPose } from "./cameraPose";

const QUAKE_X = 0;
export const QUAKE_ALTITUDE = 1;
const QUAKE_Y = 2;
export const QUAKE_YAW = 3;
export const QUAKE_PITCH = 4;
export const QUAKE_AXES = 5;

/** A relaxed camera may look down even more steeply than the player can turn it. */
const RELAXED_MAX_PITCH = 512;
/** The period counts hundredths of a radian for each tick. */
const PERIOD_SCALE = 100;

/** One entry for each axis. */
export interface QuakeState {
  readonly active: boolean[];
  /** How far the jolts go, and the wave. */
  readonly magnitude: number[];
  readonly amplitude: number[];
  readonly period: number[];
  /** Ticks since the shake began. */
  readonly counter: number[];
}

export const newQuakeState = (): QuakeState => ({
  active: new Array(QUAKE_AXES).fill(false),
  magnitude: new Array(QUAKE_AXES).fill(0),
  amplitude: new Array(QUAKE_AXES).fill(0),
  period: new Array(QUAKE_AXES).fill(0),
  counter: new Array(QUAKE_AXES).fill(0),
});

export function beginQuake(
  quake: QuakeState,
  axis: number,
  magnitude: number,
  amplitude: number,
  period: number,
): void {
  quake.active[axis] = true;
  quake.magnitude[axis] = magnitude;
  quake.amplitude[axis] = amplitude;
  quake.period[axis] = period;
  quake.counter[axis] = 0;
}

export function clearQuakes(quake: QuakeState): void {
  quake.active.fill(false);
}

/** One tick: the waves go on. */
export function advanceQuakes({ active, counter }: QuakeState): void {
  for (let axis = 0; axis < QUAKE_AXES; axis++) {
    if (active[axis]) counter[axis] = (counter[axis] + 1) | 0;
  }
}

/** How far an axis is from its rest in this frame. */
export function quakeOffset(quake: QuakeState, axis: number, random: () => number): number {
  const magnitude = quake.magnitude[axis];
  const phase = quake.counter[axis] * (quake.period[axis] / PERIOD_SCALE);
  const jolt = random() * (2 * magnitude + 1) - magnitude;
  return toVmInt(jolt + Math.sin(phase) * quake.amplitude[axis]);
}

/** Shakes the pose, and answers the next frame's last pitch. */
export function applyQuake(
  pose: CameraPose,
  quake: QuakeState,
  random: () => number,
  relaxed: boolean,
  lastPitch: number,
): number {
  let last = lastPitch;
  for (let axis = 0; axis < QUAKE_AXES; axis++) {
    if (!quake.active[axis]) continue;
    const offset = quakeOffset(quake, axis, random);
    switch (axis) {
      case QUAKE_X:
        pose.x = (pose.x + offset) | 0;
        break;
      case QUAKE_ALTITUDE:
        pose.z = (pose.z + offset) | 0;
        break;
      case QUAKE_Y:
        pose.y = (pose.y + offset) | 0;
        break;
      case QUAKE_YAW:
        pose.yaw = (pose.yaw + offset) & ANGLE_MASK;
        break;
      case QUAKE_PITCH: {
        const shaken = (pose.pitch + offset) | 0;
        pose.pitch = shaken;
        if (clampPitch(shaken) === shaken) break;
        const held = relaxPitch(clampPitch(shaken), last, relaxed);
        pose.pitch = held.pitch;
        last = held.lastPitch;
        break;
      }
    }
  }
  return last;
}

/** With `relaxed`, a camera at its steepest stays as steep as it has been before. */
export function relaxPitch(
  pitch: number,
  lastPitch: number,
  relaxed: boolean,
): { pitch: number; lastPitch: number } {
  const kept =
    relaxed && lastPitch > MAX_PITCH && pitch === MAX_PITCH
      ? Math.min(lastPitch, RELAXED_MAX_PITCH)
      : pitch;
  return { pitch: kept, lastPitch: kept };
}
