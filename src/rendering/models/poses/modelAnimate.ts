// Poses models by frames, in place. A frame is a list of transforms, and each of them moves the
// vertices (or fades the faces) that carry certain labels.
//
// Coordinates are 32-bit integers that wrap. Angles are in 2048ths of a turn.
import { ANGLE_MASK, COSINE, mulAddShift16, mulSubShift16, SINE } from "../../../core/trig";
import { idiv } from "../../../core/vmMath";
import type { Model } from "../model";
import { resetBounds } from "../modelTransform";
import {
  type SeqBase,
  type SeqFrame,
  TRANSFORM_FADE,
  TRANSFORM_MOVE,
  TRANSFORM_ORIGIN,
  TRANSFORM_ROTATE,
  TRANSFORM_SCALE,
} from "./seqFrame";

/** The factor that leaves the size alone. */
const FULL_SIZE = 128;
const NONE = -1;

/** The labels of one model turned round, and the point that its transforms turn and scale about. */
export interface Skeleton {
  /** By label: the vertices that carry it, in ascending order. */
  vertexGroups: readonly Int32Array[] | null;
  faceGroups: readonly Int32Array[] | null;
  originX: number;
  originY: number;
  originZ: number;
}

export function newSkeleton(): Skeleton {
  return { vertexGroups: null, faceGroups: null, originX: 0, originY: 0, originZ: 0 };
}

/** Fills in the groups that the skeleton lacks. */
export function createBones(model: Model, skeleton: Skeleton): void {
  const { vertexLabels, faceLabels, verticesCount, trianglesCount } = model;
  if (vertexLabels !== null) skeleton.vertexGroups ??= invert(vertexLabels, verticesCount);
  if (faceLabels !== null) skeleton.faceGroups ??= invert(faceLabels, trianglesCount);
}

/** For each label the indices at which it stands. Negative labels have no group. */
export function invert(labels: ArrayLike<number>, count: number): Int32Array[] {
  let greatest = 0;
  for (let i = 0; i < count; i++) greatest = Math.max(greatest, labels[i]);
  const sizes = new Int32Array(greatest + 1);
  for (let i = 0; i < count; i++) if (labels[i] >= 0) sizes[labels[i]]++;
  const groups = Array.from(sizes, (size) => new Int32Array(size));
  const filled = new Int32Array(greatest + 1);
  for (let i = 0; i < count; i++) {
    const label = labels[i];
    if (label >= 0) groups[label][filled[label]++] = i;
  }
  return groups;
}

// ── Frames. ──

export function applyFrame(model: Model, skeleton: Skeleton, frame: SeqFrame): void {
  if (skeleton.vertexGroups === null) return;
  const { types, labels } = frame.base;
  clearOrigin(skeleton);
  for (let i = 0; i < frame.count; i++) {
    const slot = frame.bases[i];
    transform(model, skeleton, types[slot], labels[slot], frame.x[i], frame.y[i], frame.z[i]);
  }
  resetBounds(model);
}

/** Applies a frame on its way to the next, when `cycle` of the `end` ticks between them have passed. */
export function blendFrames(
  model: Model,
  skeleton: Skeleton,
  frame: SeqFrame,
  next: SeqFrame | null,
  end: number,
  cycle: number,
  onError?: (error: unknown) => void,
): void {
  if (skeleton.vertexGroups === null) {
    resetBounds(model);
  } else if (next === null || next.base !== frame.base) {
    applyFrame(model, skeleton, frame);
  } else {
    try {
      applyBetween(model, skeleton, frame, next, end, cycle);
    } catch (error) {
      onError?.(error);
      applyFrame(model, skeleton, frame);
    }
  }
}

function applyBetween(
  model: Model,
  skeleton: Skeleton,
  frame: SeqFrame,
  next: SeqFrame,
  end: number,
  cycle: number,
): void {
  const { types, labels } = frame.base;
  clearOrigin(skeleton);
  let at = 0;
  for (let i = 0; i < frame.count; i++) {
    const slot = frame.bases[i];
    const type = types[slot];
    // Both frames list their slots in ascending order. What `next` leaves alone goes back to rest.
    while (at < next.count && next.bases[at] < slot) at++;
    const target = at < next.count && next.bases[at] === slot ? at : NONE;
    const x = between(type, frame.x[i], next.x, target, end, cycle);
    const y = between(type, frame.y[i], next.y, target, end, cycle);
    const z = between(type, frame.z[i], next.z, target, end, cycle);
    transform(model, skeleton, type, labels[slot], x, y, z);
  }
  resetBounds(model);
}

/** A value on its way to the one at `target`, or to rest. */
function between(
  type: number,
  value: number,
  targets: Int32Array,
  target: number,
  end: number,
  cycle: number,
): number {
  if (type === TRANSFORM_ROTATE) {
    const next = target === NONE ? 0 : targets[target];
    // The short way round: the difference as a signed number of 11 bits.
    const turn = ((next - value) << 21) >> 21;
    return (value + idiv(Math.imul(turn, cycle), end)) & ANGLE_MASK;
  }
  if (target === NONE) {
    const rest = type === TRANSFORM_SCALE ? FULL_SIZE : 0;
    return idiv((Math.imul(value, end - cycle) + Math.imul(rest, cycle)) | 0, end);
  }
  return value + idiv(Math.imul(targets[target] - value, cycle), end);
}

/**
 * Mixes two animations: the secondary frame moves the slots in `interleave`, the primary the others.
 * The list ends with a number beyond all slots. What fails is left as far as it got.
 */
export function mixFrames(
  model: Model,
  skeleton: Skeleton,
  interleave: ArrayLike<number> | null,
  secondary: SeqFrame | null,
  primary: SeqFrame | null,
  onError?: (error: unknown) => void,
): void {
  if (primary === null) return;
  if (interleave === null || secondary === null) {
    applyFrame(model, skeleton, primary);
    return;
  }
  if (skeleton.vertexGroups === null) return;
  try {
    applySlots(model, skeleton, primary.base, primary, interleave, false);
    applySlots(model, skeleton, primary.base, secondary, interleave, true);
    resetBounds(model);
  } catch (error) {
    onError?.(error);
  }
}

/** Applies the transforms whose slots are listed, or those whose are not, and all that set an origin. */
function applySlots(
  model: Model,
  skeleton: Skeleton,
  { types, labels }: SeqBase,
  frame: SeqFrame,
  interleave: ArrayLike<number>,
  listed: boolean,
): void {
  clearOrigin(skeleton);
  let at = 0;
  for (let i = 0; i < frame.count; i++) {
    const slot = frame.bases[i];
    while (at < interleave.length && slot > interleave[at]) at++;
    if (at >= interleave.length) {
      throw new RangeError(`interleave exhausted at ${at} of ${interleave.length}`);
    }
    if (slot >= types.length) {
      throw new RangeError(`bone ${slot} out of bounds for a base of ${types.length}`);
    }
    if ((slot === interleave[at]) !== listed && types[slot] !== TRANSFORM_ORIGIN) continue;
    transform(model, skeleton, types[slot], labels[slot], frame.x[i], frame.y[i], frame.z[i]);
  }
}

// ── Transforms. ──

function transform(
  model: Model,
  skeleton: Skeleton,
  type: number,
  labels: ArrayLike<number>,
  x: number,
  y: number,
  z: number,
): void {
  if (type === TRANSFORM_FADE) {
    fade(model, skeleton, labels, x);
    return;
  }
  const groups = skeleton.vertexGroups;
  if (groups === null) return;
  if (type === TRANSFORM_ORIGIN) {
    setOrigin(model, skeleton, groups, labels, x, y, z);
    return;
  }
  for (let i = 0; i < labels.length; i++) {
    if (labels[i] >= groups.length) continue;
    const group = groups[labels[i]];
    if (type === TRANSFORM_MOVE) translate(model, group, x, y, z);
    else if (type === TRANSFORM_ROTATE) rotate(model, skeleton, group, x, y, z);
    else if (type === TRANSFORM_SCALE) scale(model, skeleton, group, x, y, z);
  }
}

function clearOrigin(skeleton: Skeleton): void {
  skeleton.originX = 0;
  skeleton.originY = 0;
  skeleton.originZ = 0;
}

/** Puts the origin in the middle of the vertices, or where (x, y, z) says if there are none. */
function setOrigin(
  { verticesX, verticesY, verticesZ }: Model,
  skeleton: Skeleton,
  groups: readonly Int32Array[],
  labels: ArrayLike<number>,
  x: number,
  y: number,
  z: number,
): void {
  let count = 0;
  let sumX = 0;
  let sumY = 0;
  let sumZ = 0;
  for (let i = 0; i < labels.length; i++) {
    if (labels[i] >= groups.length) continue;
    const group = groups[labels[i]];
    count += group.length;
    for (let j = 0; j < group.length; j++) {
      sumX = (sumX + verticesX[group[j]]) | 0;
      sumY = (sumY + verticesY[group[j]]) | 0;
      sumZ = (sumZ + verticesZ[group[j]]) | 0;
    }
  }
  skeleton.originX = count === 0 ? x : (idiv(sumX, count) + x) | 0;
  skeleton.originY = count === 0 ? y : (idiv(sumY, count) + y) | 0;
  skeleton.originZ = count === 0 ? z : (idiv(sumZ, count) + z) | 0;
}

function translate(
  { verticesX, verticesY, verticesZ }: Model,
  group: Int32Array,
  x: number,
  y: number,
  z: number,
): void {
  for (let i = 0; i < group.length; i++) {
    const vertex = group[i];
    verticesX[vertex] += x;
    verticesY[vertex] += y;
    verticesZ[vertex] += z;
  }
}

/** Turns about the z axis first, then x, then y. */
function rotate(
  { verticesX, verticesY, verticesZ }: Model,
  { originX, originY, originZ }: Skeleton,
  group: Int32Array,
  angleX: number,
  angleY: number,
  angleZ: number,
): void {
  const sineX = SINE[angleX];
  const cosineX = COSINE[angleX];
  const sineY = SINE[angleY];
  const cosineY = COSINE[angleY];
  const sineZ = SINE[angleZ];
  const cosineZ = COSINE[angleZ];
  for (let i = 0; i < group.length; i++) {
    const vertex = group[i];
    let x = verticesX[vertex] - originX;
    let y = verticesY[vertex] - originY;
    let z = verticesZ[vertex] - originZ;
    if (angleZ !== 0) {
      const turned = mulAddShift16(y, sineZ, x, cosineZ);
      y = mulSubShift16(y, cosineZ, x, sineZ);
      x = turned;
    }
    if (angleX !== 0) {
      const turned = mulSubShift16(y, cosineX, z, sineX);
      z = mulAddShift16(y, sineX, z, cosineX);
      y = turned;
    }
    if (angleY !== 0) {
      const turned = mulAddShift16(z, sineY, x, cosineY);
      z = mulSubShift16(z, cosineY, x, sineY);
      x = turned;
    }
    verticesX[vertex] = x + originX;
    verticesY[vertex] = y + originY;
    verticesZ[vertex] = z + originZ;
  }
}

function scale(
  { verticesX, verticesY, verticesZ }: Model,
  { originX, originY, originZ }: Skeleton,
  group: Int32Array,
  x: number,
  y: number,
  z: number,
): void {
  for (let i = 0; i < group.length; i++) {
    const vertex = group[i];
    verticesX[vertex] = scaled(verticesX[vertex], originX, x);
    verticesY[vertex] = scaled(verticesY[vertex], originY, y);
    verticesZ[vertex] = scaled(verticesZ[vertex], originZ, z);
  }
}

const scaled = (place: number, origin: number, factor: number): number =>
  idiv(Math.imul(place - origin, factor), FULL_SIZE) + origin;

function fade(
  { triangleAlpha }: Model,
  { faceGroups }: Skeleton,
  labels: ArrayLike<number>,
  change: number,
): void {
  if (triangleAlpha === null || faceGroups === null) return;
  for (let i = 0; i < labels.length; i++) {
    if (labels[i] >= faceGroups.length) continue;
    const group = faceGroups[labels[i]];
    for (let j = 0; j < group.length; j++) {
      const alpha = (triangleAlpha[group[j]] & 0xff) + 8 * change;
      triangleAlpha[group[j]] = Math.min(Math.max(alpha, 0), 255);
    }
  }
}
