// Poses models by the bones of a skeletal animation, in place.
//
// The bones belong to the animation and are posed by whoever uses it last, so a posing runs to its end
// before another begins.
import { toVmInt } from "../../../core/vmMath";
import type { Model } from "../model";
import { Matrix4f } from "./matrix4f";
import type { Skeleton } from "./modelAnimate";
import { TRANSFORM_FADE } from "./seqFrame";
import type { BoneSet, SkeletalFrameSet, SkeletonBase } from "./skeleton";
import { SkeletonError } from "./skeleton";

const FULL_WEIGHT = 255;
const OPAQUE_TO_CLEAR = 255;

const f = Math.fround;

/** The weighted sum of the bones' matrices, for the vertex at hand. */
const accumulated = new Matrix4f();

/** Plays one animation. */
export function playSkeletal(
  model: Model,
  skeleton: Skeleton,
  frameSet: SkeletalFrameSet,
  tick: number,
): void {
  frameSet.step(tick);
  transformSkeletal(model, frameSet.base.boneSet, frameSet.frame);
  if (frameSet.hasAlpha) applyAlphaTransforms(model, skeleton, frameSet, tick);
}

/** Plays two: the secondary moves the bones that `mask` names, the primary the rest. */
export function playSkeletalDouble(
  model: Model,
  skeleton: Skeleton,
  primary: SkeletalFrameSet,
  secondary: SkeletalFrameSet,
  primaryTick: number,
  secondaryTick: number,
  mask: readonly boolean[] | null,
  secondaryIsSkeletal: boolean,
): void {
  const { base } = primary;
  // biome-ignore format: side by side
  transformSkeletalMultiple(model, skeleton, base, primary, primaryTick, mask, false, !secondaryIsSkeletal);
  transformSkeletalMultiple(model, skeleton, base, secondary, secondaryTick, mask, true, true);
}

/** Poses the bones whose entry in `mask` is `state`; then moves the vertices, unless that comes later. */
function transformSkeletalMultiple(
  model: Model,
  skeleton: Skeleton,
  base: SkeletonBase,
  frameSet: SkeletalFrameSet,
  tick: number,
  mask: readonly boolean[] | null,
  state: boolean,
  movesVertices: boolean,
): void {
  if (base.boneSet) {
    base.boneSet.step(frameSet, tick, mask, state);
    if (movesVertices) transformSkeletal(model, base.boneSet, frameSet.frame);
  }
  if (!state && frameSet.hasAlpha) applyAlphaTransforms(model, skeleton, frameSet, tick);
}

/** Moves every weighted vertex from its place at rest to that in the bones' pose. */
function transformSkeletal(model: Model, boneSet: BoneSet, frame: number): void {
  if (model.skeletal === null) return;
  const { offsets, bones, scales } = model.skeletal;
  const sum = accumulated.values;
  for (let vertex = 0; vertex < model.verticesCount; vertex++) {
    const end = offsets[vertex + 1];
    if (offsets[vertex] === end) continue;
    sum.fill(0);
    for (let i = offsets[vertex]; i < end; i++) {
      const bone = boneSet.at(bones[i]);
      if (!bone) throw new SkeletonError(`vertex ${vertex} is weighted to bone ${bones[i]}`);
      const matrix = bone.bindMatrix(frame).values;
      const weight = f(scales[i] / FULL_WEIGHT);
      // The last column isn't needed.
      for (let row = 0; row < 16; row += 4) {
        sum[row] += f(matrix[row] * weight);
        sum[row + 1] += f(matrix[row + 1] * weight);
        sum[row + 2] += f(matrix[row + 2] * weight);
      }
    }
    transformVertex(model, vertex, accumulated);
  }
}

/** Skeletons are built with y and z running the other way. */
export function transformVertex(model: Model, vertex: number, { values: m }: Matrix4f): void {
  const x = f(model.verticesX[vertex]);
  const y = f(-model.verticesY[vertex]);
  const z = f(-model.verticesZ[vertex]);
  model.verticesX[vertex] = toVmInt(f(f(f(f(m[0] * x) + f(m[4] * y)) + f(m[8] * z)) + m[12]));
  model.verticesY[vertex] = -toVmInt(f(f(f(f(m[1] * x) + f(m[5] * y)) + f(m[9] * z)) + m[13]));
  model.verticesZ[vertex] = -toVmInt(f(f(f(f(m[2] * x) + f(m[6] * y)) + f(m[10] * z)) + m[14]));
}

function applyAlphaTransforms(
  model: Model,
  { faceGroups }: Skeleton,
  { base, alphaCurves }: SkeletalFrameSet,
  tick: number,
): void {
  const { triangleAlpha } = model;
  if (faceGroups === null || triangleAlpha === null) return;
  for (let group = 0; group < base.length; group++) {
    const curve = alphaCurves[group]?.[0];
    if (!curve || base.types[group] !== TRANSFORM_FADE) continue;
    const change = f(curve.valueAt(tick) * OPAQUE_TO_CLEAR);
    for (const label of base.groupLabels[group]) {
      for (const face of faceGroups[label] ?? []) {
        const alpha = toVmInt(f((triangleAlpha[face] & 0xff) + change));
        triangleAlpha[face] = Math.min(Math.max(alpha, 0), 255);
      }
    }
  }
}
