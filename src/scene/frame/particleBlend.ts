// Moves the particles on by a frame and blends them into the finished picture of the scene: each is a
// disc of one colour, which shows through whatever stands before it.
import { toVmInt } from "../../core/vmMath";
import { type Particle, tick } from "../../rendering/models/drawing/particles";
import { newScreenPoint, projectScenePoint, type SceneProjection } from "./scenePoint";

const BASE_RADIUS = 5;
/** How much nearer than its particle a disc is taken to be. */
const DEPTH_SLACK = 15;

const RED_BLUE = 0xff00ff;
const GREEN = 0xff00;
const FULL_OPACITY = 256;

interface ParticleBlendState {
  /** Added to every radius. */
  readonly particleOffset: number;
  /** While both are false, time stands still for the particles. */
  readonly particlesEnabled: boolean;
  readonly hasRasterProvider: boolean;
}

interface ParticleTarget {
  readonly width: number;
  readonly height: number;
  readonly pixels: Int32Array;
  /** The depth of each pixel, smaller being nearer. */
  readonly depthBuffer: Float32Array;
}

interface ParticleProjection extends SceneProjection {
  readonly unitDrawDistance: number;
}

/** Those whose life ends with this frame leave the list, which may have gaps. */
export function blendParticles(
  particles: (Particle | null)[],
  { particleOffset, particlesEnabled, hasRasterProvider }: ParticleBlendState,
  target: ParticleTarget,
  projection: ParticleProjection,
): void {
  if (!particlesEnabled && !hasRasterProvider) return;
  let living = 0;
  for (const particle of particles) {
    if (particle !== null) {
      tick(particle);
      if (particle.dead) continue;
      if (writeParticlePos(particle, projection)) {
        blendDisc(particle, BASE_RADIUS + particleOffset, target);
      }
    }
    particles[living++] = particle;
  }
  particles.length = living;
}

/** The pixel of the particle at hand, and its depth. */
const point = newScreenPoint();

const writeParticlePos = ({ position }: Particle, projection: ParticleProjection): boolean =>
  projectScenePoint(position.x, position.y, position.z, projection, point) &&
  point.depth <= projection.unitDrawDistance;

/** Draws a disc around `point`. */
function blendDisc(
  { size, alpha, color }: Particle,
  fullRadius: number,
  { width, height, pixels, depthBuffer }: ParticleTarget,
): void {
  const radius = toVmInt(Math.fround(fullRadius * size));
  const opacity = toVmInt(Math.fround(alpha * 255));
  const rest = FULL_OPACITY - opacity;
  const redBlue = Math.imul(color & RED_BLUE, opacity);
  const green = Math.imul(color & GREEN, opacity);
  const near = point.depth - radius - DEPTH_SLACK;
  const bottom = Math.min(point.y + radius, height - 1);
  for (let y = Math.max(point.y - radius, 0); y <= bottom; y++) {
    const up = y - point.y;
    const half = toVmInt(Math.sqrt(radius * radius - up * up));
    const row = y * width;
    const end = Math.min(row + Math.min(point.x + half, width - 1), depthBuffer.length - 1);
    for (let at = row + Math.max(point.x - half, 0); at <= end; at++) {
      if (depthBuffer[at] > near) depthBuffer[at] = near;
      const old = pixels[at];
      pixels[at] =
        (((redBlue + Math.imul(old & RED_BLUE, rest)) >>> 8) & RED_BLUE) |
        (((green + Math.imul(old & GREEN, rest)) >>> 8) & GREEN);
    }
  }
}
