// Lets the marked vertices of a model in the scene give off particles.
import { ANGLE_MASK, COSINE, mulAddShift16, mulSubShift16, SINE } from "../../../core/trig";
import type { Model } from "../model";
import { definitionForParticleId, newParticle } from "./particles";
import type { ParticleSink } from "./projection";

/** Where the model stands; x and y lie across the ground. */
interface Placement {
  readonly lastWorldX: number;
  readonly lastWorldY: number;
  readonly lastWorldZ: number;
  readonly lastOrientation: number;
}

/**
 * Meant to run once for each drawn frame, as `spawnRate` counts frames. The vertices are turned by
 * the orientation but not written back.
 */
export function renderParticles(model: Model, placement: Placement, sink: ParticleSink): void {
  const { verticesCount, verticesParticle, verticesX, verticesY, verticesZ } = model;
  if (verticesParticle === null) return;
  const sine = SINE[placement.lastOrientation & ANGLE_MASK];
  const cosine = COSINE[placement.lastOrientation & ANGLE_MASK];
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    if (verticesParticle[vertex] <= 0) continue;
    // Ids are stored one too high, so that 0 can mean no particle: a stored 1 looks up definition
    // 0.
    const definition = definitionForParticleId(verticesParticle[vertex] - 1);
    // With a `spawnRate` of 4 a draw passes below 0.25, so in one frame of four; a rate of 1
    // passes each time.
    if (definition === null || sink.random() * definition.spawnRate >= 1) continue;
    const x = verticesX[vertex];
    const z = verticesZ[vertex];
    // The placement has its height in `lastWorldZ`, a particle in `y`, hence the swap.
    const position = {
      x: placement.lastWorldX + mulAddShift16(z, sine, x, cosine),
      y: placement.lastWorldZ + verticesY[vertex],
      z: placement.lastWorldY + mulSubShift16(z, cosine, x, sine),
    };
    sink.addParticle(newParticle(definition, position, definition.particleDepth, sink.random));
  }
}
