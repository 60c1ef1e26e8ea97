// The bodies of a crowd: 100 posed by frames and 20 by bones, each from its model at rest, with the
// bounds that drawing needs.
import assert from "node:assert/strict";
import { measure } from "mitata";
import { emptyModel, type Model } from "../src/rendering/models/model";
import { buildSharedSequenceModel } from "../src/rendering/models/modelCopy";
import { calculateBoundingBox, calculateDiagonals } from "../src/rendering/models/modelTransform";
import { Matrix4f } from "../src/rendering/models/poses/matrix4f";
import { blendFrames, createBones, newSkeleton } from "../src/rendering/models/poses/modelAnimate";
import { playSkeletal, transformVertex } from "../src/rendering/models/poses/modelSkeletal";
import type { SeqFrame } from "../src/rendering/models/poses/seqFrame";
import { decodeSkeletonBase, SkeletalFrameSet } from "../src/rendering/models/poses/skeleton";
import { SkeletalWeightBuilder } from "../src/rendering/models/skeletalWeights";
import { constant, frameSetFile, skeletonFile } from "../test/definitions/skeletalFiles";
import type { Three } from "../test/rendering/modelFiles";
import { modelOf, verticesOf } from "../test/rendering/modelOf";
import { moved, realBetween, turn } from "../test/rendering/plainMatrix";
import { seededRandom } from "../test/rendering/random";

const FRAMED = 100;
const BONED = 20;
const VERTICES = 2000;
const BONES = 60;
/**
 * The weights add up to 255, the divisor in posedPlainly, so the shares of a vertex add up to 1.
 */
const WEIGHTS = [120, 90, 45];
/** Groups of vertices, each turned about a joint of its own and moved a little. */
const LIMBS = 20;

const random = seededRandom(9);
const { between } = random;

/**
 * Each vertex draws three bones, and the same bone may come up twice. The plain check below builds
 * the weights again from this builder, so nothing may be pushed after the body is made.
 */
const weights = new SkeletalWeightBuilder();
for (let vertex = 0; vertex < VERTICES; vertex++) {
  weights.push(
    WEIGHTS.map(() => between(0, BONES - 1)),
    WEIGHTS,
  );
}
const body = modelOf(
  Array.from(
    { length: VERTICES },
    (): Three => [between(-60, 60), between(-200, 0), between(-60, 60)],
  ),
  [],
  {
    vertexLabels: Int32Array.from({ length: VERTICES }, () => between(0, LIMBS - 1)),
    skeletal: weights.build(),
  },
);
const skeleton = newSkeleton();
createBones(body, skeleton);

/**
 * Three slots for each limb, 60 in all: slot 4 is the turn, type 2, of limb 1. The joint comes
 * first within a limb, since the turn goes about it.
 */
const slots = Array.from({ length: LIMBS }, (_, limb) => [0, 2, 1].map((type) => ({ type, limb })));
const base = {
  types: Int32Array.from(slots.flat(), ({ type }) => type),
  labels: slots.flat().map(({ limb }) => Int32Array.of(limb)),
};
function frame(): SeqFrame {
  const count = base.types.length;
  // Type 2 takes angles from a circle of 2048 steps, the others small distances. Each call draws
  // anew, so the axes differ.
  const values = () =>
    Int32Array.from(base.types, (type) => (type === 2 ? between(0, 2047) : between(-9, 9)));
  return {
    base,
    count,
    bases: Int32Array.from({ length: count }, (_, i) => i),
    x: values(),
    y: values(),
    z: values(),
  };
}
/**
 * Sixteen, because poseByFrames wraps its index with a mask of 15; another count needs another
 * mask.
 */
const frames = Array.from({ length: 16 }, frame);

/**
 * A parent is one of the four bones before, so it always has a lower index than its child and no
 * cycle can arise. Bone 10 picks from 6 to 9, bone 1 can only pick 0, and bone 0 is the root.
 */
const bones = Array.from({ length: BONES }, (_, bone) => ({
  parent: bone === 0 ? -1 : between(Math.max(0, bone - 4), bone - 1),
  rest: [moved(turn(bone % 3, realBetween(random, 1)), [between(-9, 9), between(0, 9), 0])],
}));
/**
 * Three constant curves for each bone. The pose is thus the same at any time, which lets the plain
 * check do without one.
 */
const swing = bones.flatMap((_, target) =>
  [1, 2, 3].map((component) => ({
    type: 1,
    target,
    component,
    curve: constant(realBetween(random, 1)),
  })),
);
const animation = new SkeletalFrameSet(
  decodeSkeletonBase(skeletonFile({ bones })),
  frameSetFile(swing),
  3,
);

/**
 * One model receives every body in turn, and only the last remains after a pass. Both passes
 * refill it from the body at rest before posing; otherwise each pose would build on the one
 * before.
 */
const posed = emptyModel();
function measureBounds(model: Model): void {
  calculateDiagonals(model);
  calculateBoundingBox(model, 300);
}
function poseByFrames(): void {
  for (let at = 0; at < FRAMED; at++) {
    buildSharedSequenceModel(posed, body, false);
    // Blends neighbouring frames, and the mask leads from frame 15 back to frame 0. The last
    // argument runs from 0 to 5, below the 6 before it.
    blendFrames(posed, skeleton, frames[at & 15], frames[(at + 1) & 15], 6, at % 6);
    measureBounds(posed);
  }
}
function poseByBones(): void {
  for (let at = 0; at < BONED; at++) {
    buildSharedSequenceModel(posed, body, false);
    playSkeletal(posed, skeleton, animation, at);
    measureBounds(posed);
  }
}

/** Each vertex by whole matrix products. */
function posedPlainly(): Three[] {
  const expected = modelOf(verticesOf(body), []);
  const { offsets, bones: boneOf, scales } = weights.build();
  for (let vertex = 0; vertex < VERTICES; vertex++) {
    // Starts at zero rather than identity, as the weighted matrices are added up.
    const sum = new Matrix4f().zero();
    // The bones of a vertex lie between its own offset and the next one, so there is one more
    // offset than vertices.
    for (let i = offsets[vertex]; i < offsets[vertex + 1]; i++) {
      // Rounded to single precision, because the comparison with the posed vertices is exact.
      const weight = new Matrix4f().setUniformScale(Math.fround(scales[i] / 255));
      const bind = animation.base.boneSet.bones[boneOf[i]].bindMatrix(0);
      // The bind matrix is copied first, so that multiplying doesn't alter the bone that other
      // vertices use too.
      sum.add(new Matrix4f().setFrom(bind).multiply(weight));
    }
    transformVertex(expected, vertex, sum);
  }
  return verticesOf(expected);
}
// Leaves the last body by bones in posed, which the comparison then reads; a pass by frames in
// between would replace it.
poseByBones();
assert.deepEqual(verticesOf(posed), posedPlainly());

async function time(name: string, work: () => void): Promise<void> {
  const { samples } = await measure(work, { min_samples: 200 });
  const sorted = samples.toSorted((a, b) => a - b);
  // With 200 samples these are the sorted entries 100 and 190. A share below 1 keeps the index
  // inside the array.
  const [median, p95] = [0.5, 0.95].map((share) => sorted[Math.floor(sorted.length * share)] / 1e6);
  console.log(`  ${name}: median ${median.toFixed(3)} ms, 95th percentile ${p95.toFixed(3)} ms`);
}
console.log(`bodies of ${VERTICES} vertices`);
await time(`${FRAMED} by frames`, poseByFrames);
await time(`${BONED} by ${BONES} bones`, poseByBones);

globalThis.gc?.();
const before = process.memoryUsage().heapUsed;
// These are 12,000 bodies, so the limit of 256 KB leaves about 21 bytes for each; even one small
// object per body would exceed it. The timed passes ran before, so one-time allocations are mostly
// over.
for (let count = 0; count < 100; count++) {
  poseByFrames();
  poseByBones();
}
const growth = process.memoryUsage().heapUsed - before;
console.log(`  heap after 100 crowds, uncollected: ${(growth / 1024).toFixed(0)} KB more`);
assert.ok(growth < 256 * 1024, "posing allocates");
