// Fixed-point trigonometry. Angles are counted in 2048ths of a turn: index the tables with
// `angle & ANGLE_MASK`. Values are 16.16 fixed point, so 65536 is 1.0.
import { toVmInt } from "./vmMath";

const TRIG_TABLE_SIZE = 2048;
export const ANGLE_MASK = TRIG_TABLE_SIZE - 1;

/** Radians of one angle step. Slightly short of π/1024, so the plain tables never quite reach 1.0. */
const ANGLE_STEP = 0.0030679615;
const EXACT_ANGLE_STEP = Math.PI / 1024;

export const SINE = waveTable(Math.sin, ANGLE_STEP);
export const COSINE = waveTable(Math.cos, ANGLE_STEP);

/** For the projection of the scene camera alone; everything else turns by `SINE` and `COSINE`. */
export const EXACT_SINE = waveTable(Math.sin, EXACT_ANGLE_STEP);
export const EXACT_COSINE = waveTable(Math.cos, EXACT_ANGLE_STEP);

/** 65536 / k, to multiply by in place of dividing by k. */
export const RECIPROCAL_16 = reciprocalTable(2048, 65536);

/** 32768 / k: how much shade a pixel gains in a span of k groups of four pixels. */
export const SHADOW_DECAY = reciprocalTable(512, 32768);

/** (a·b + c·d) >> 16, wrapping to 32 bits: one half of a rotation by fixed-point sine and cosine. */
export function mulAddShift16(a: number, b: number, c: number, d: number): number {
  return (Math.imul(a, b) + Math.imul(c, d)) >> 16;
}

/** (a·b − c·d) >> 16, wrapping to 32 bits: the other half of the rotation. */
export function mulSubShift16(a: number, b: number, c: number, d: number): number {
  return (Math.imul(a, b) - Math.imul(c, d)) >> 16;
}

function waveTable(wave: (radians: number) => number, step: number): Int32Array {
  return Int32Array.from({ length: TRIG_TABLE_SIZE }, (_, k) => toVmInt(65536 * wave(k * step)));
}

function reciprocalTable(size: number, numerator: number): Int32Array {
  return Int32Array.from({ length: size }, (_, k) => (k === 0 ? 0 : toVmInt(numerator / k)));
}
