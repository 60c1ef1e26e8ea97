// The small glowing particles that some worn items give off: how one begins and how it lives.
import { toVmInt } from "../../../core/vmMath";
import { PARTICLE_DEFINITIONS } from "./generated/particleTables";

/** Whole numbers in the world's units; x and z go across the ground, y down. */
export interface Vector {
  x: number;
  y: number;
  z: number;
}

export interface ParticleDefinition {
  /** Packed RGB. */
  readonly startColor: number;
  readonly endColor: number;
  readonly colorStep: number;
  readonly startSize: number;
  readonly endSize: number;
  readonly sizeStep: number;
  /** From 0 to 1. */
  readonly startAlpha: number;
  readonly endAlpha: number;
  readonly alphaStep: number;
  /** In drawn frames, as are all steps. */
  readonly lifeSpan: number;
  /** One in so many frames gives off a particle. */
  readonly spawnRate: number;
  readonly particleDepth: number;
  readonly startVelocity: Readonly<Vector>;
  readonly endVelocity: Readonly<Vector>;
  readonly velocityStep: Readonly<Vector>;
  readonly gravity: Readonly<Vector> | null;
  readonly spawnShape: Readonly<Vector>;
}

export interface Particle {
  age: number;
  color: number;
  size: number;
  velocity: Vector;
  position: Vector;
  alpha: number;
  readonly oldAlpha: number;
  dead: boolean;
  readonly particleDepth: number;
  readonly definition: ParticleDefinition;
}

const SPAWN_JITTER_MIN = -1;
const SPAWN_JITTER_MAX = 1;
const ALPHA_FLOOR = Math.fround(0.025);

export function definitionForParticleId(particleId: number): ParticleDefinition | null {
  return PARTICLE_DEFINITIONS[particleId] ?? null;
}

export function newParticle(
  definition: ParticleDefinition,
  position: Readonly<Vector>,
  particleDepth: number,
  random: () => number,
): Particle {
  return {
    age: 0,
    color: definition.startColor,
    size: definition.startSize,
    velocity: spawnVelocity(definition, random),
    position: addLocalVector({ ...definition.spawnShape }, position),
    alpha: definition.startAlpha,
    oldAlpha: definition.startAlpha,
    dead: false,
    particleDepth,
    definition,
  };
}

function spawnVelocity({ startVelocity }: ParticleDefinition, random: () => number): Vector {
  return {
    x: startVelocity.x + randomWithRange(SPAWN_JITTER_MIN, SPAWN_JITTER_MAX, random),
    y: startVelocity.y + randomWithRange(0, 0, random),
    z: startVelocity.z + randomWithRange(SPAWN_JITTER_MIN, SPAWN_JITTER_MAX, random),
  };
}

/** A whole number, both ends included. */
function randomWithRange(min: number, max: number, random: () => number): number {
  return toVmInt(random() * (max - min + 1)) + min;
}

/** One frame of a particle's life. */
export function tick(particle: Particle): void {
  const { definition, position, velocity } = particle;
  particle.age++;
  if (particle.age >= definition.lifeSpan) {
    particle.dead = true;
    return;
  }
  particle.color = (particle.color + definition.colorStep) | 0;
  particle.size = Math.fround(particle.size + definition.sizeStep);
  addLocalVector(position, velocity);
  addLocalVector(velocity, definition.velocityStep);
  particle.alpha = Math.fround(particle.alpha + definition.alphaStep);
  if (definition.gravity) addLocalVector(position, definition.gravity);
  if (particle.alpha <= 0) particle.alpha = ALPHA_FLOOR;
}

function addLocalVector(target: Vector, other: Readonly<Vector>): Vector {
  target.x = (target.x + other.x) | 0;
  target.y = (target.y + other.y) | 0;
  target.z = (target.z + other.z) | 0;
  return target;
}
