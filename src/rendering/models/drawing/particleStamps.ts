// Marks the vertices that give off particles in the models of those worn items that glow.

import type { Model } from "../model";
import { PARTICLE_ENTRIES, PARTICLE_MODEL_MAP } from "./generated/particleTables";

/** In place of a vertex: the first, the second or the third corner of every face, or all of them. */
const ATTACH_ALL_A = -1;
export const ATTACH_ALL_B = -2;
const ATTACH_ALL_C = -3;
export const ATTACH_ALL_D = -4;

/** A vertex, or one of the constants above, and the definition of its particles. */
type ParticleAttachment = readonly [selector: number, particleId: number];

export const modelHasParticles = (file: number): boolean => PARTICLE_MODEL_MAP.has(file);

/** Does nothing for a model file without particles. */
export function stampParticleAttachments(model: Model, file: number): void {
  const ordinal = PARTICLE_MODEL_MAP.get(file);
  if (ordinal !== undefined) stampVertices(model, PARTICLE_ENTRIES[ordinal].vertices);
}

/** A later attachment replaces an earlier one of the same vertex. */
export function stampVertices(model: Model, attachments: readonly ParticleAttachment[]): void {
  const { verticesCount, trianglesCount, trianglesX, trianglesY, trianglesZ } = model;
  model.verticesParticle ??= new Int32Array(verticesCount);
  const stamps = model.verticesParticle.subarray(0, verticesCount);
  // Writes beyond the end of a typed array are lost, which is what should become of them.
  const stampCorners = (corners: Int32Array, stamp: number) => {
    for (let face = 0; face < trianglesCount; face++) stamps[corners[face]] = stamp;
  };
  for (const [selector, particleId] of attachments) {
    const stamp = particleId + 1;
    const isEvery = selector === ATTACH_ALL_D;
    if (selector === ATTACH_ALL_A || isEvery) stampCorners(trianglesX, stamp);
    if (selector === ATTACH_ALL_B || isEvery) stampCorners(trianglesY, stamp);
    if (selector === ATTACH_ALL_C || isEvery) stampCorners(trianglesZ, stamp);
    if (selector >= 0) stamps[selector] = stamp;
  }
}
