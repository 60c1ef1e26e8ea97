// Moves the particles on by a frame and blends them into the finished picture of the scene: each is a
// disc of one colour, which shows through whatever stands before it.
import { mulAddShift16, mulSubShift16 } from "../core/trig";
import { toVmInt } from "../core/vmMath";
import { TILE_UNITS } from "../world/sceneSize";
import { type Particle, tick } from "./particles";

const BASE_RADIUS = 5;
/** How much nearer than its particle a disc is taken to be. */
const DEPTH_SLACK = 15;
/** Where in the scene a particle must be to be seen, and how far from the camera at least. */
const MIN_PROJECTED = TILE_UNITS;
const MAX_PROJECTED = 102 * TILE_UNITS;
const NEAR_PLANE = 50;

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

/** The camera that the scene was drawn with. */
export interface ParticleProjection {
  /** Across the ground, and its height. */
  readonly cameraX: number;
  readonly cameraY: number;
  readonly cameraAltitude: number;
  /** In 2048ths of a turn, for the two tables. */
  readonly cameraPitch: number;
  readonly cameraYaw: number;
  readonly sine: Int32Array;
  readonly cosine: Int32Array;
  /** The focal length in pixels, and the pixel on the view axis. */
  readonly fieldOfView: number;
  readonly originViewX: number;
  readonly originViewY: number;
  readonly unitDrawDistance: number;
}

const NOBODY: readonly Particle[] = [];

/** Answers those whose life ended with this frame. The list may have gaps. */
export function blendParticles(
  particles: readonly (Particle | null)[],
  { particleOffset, particlesEnabled, hasRasterProvider }: ParticleBlendState,
  target: ParticleTarget,
  projection: ParticleProjection,
): readonly Particle[] {
  if (!particlesEnabled && !hasRasterProvider) return NOBODY;
  let dead: Particle[] | null = null;
  for (const particle of particles) {
    if (particle === null) continue;
    tick(particle);
    if (particle.dead) {
      dead ??= [];
      dead.push(particle);
    } else if (writeParticlePos(particle, projection)) {
      blendDisc(particle, BASE_RADIUS + particleOffset, target);
    }
  }
  return dead ?? NOBODY;
}

export function removeDead<T extends Particle | null>(
  particles: readonly T[],
  dead: readonly Particle[],
): T[] {
  const gone = new Set<Particle | null>(dead);
  return particles.filter((particle) => !gone.has(particle));
}

/** The pixel of the particle at hand, and its depth. */
const point = { x: 0, y: 0, z: 0 };

/** Finds `point` as models find their vertices; answers false for a particle that is out of view. */
function writeParticlePos({ position }: Particle, projection: ParticleProjection): boolean {
  if (position.x < MIN_PROJECTED || position.x > MAX_PROJECTED) return false;
  if (position.z < MIN_PROJECTED || position.z > MAX_PROJECTED) return false;
  const { cameraPitch, cameraYaw, sine, cosine, fieldOfView } = projection;
  const x = position.x - projection.cameraX;
  const y = position.y - projection.cameraAltitude;
  const z = position.z - projection.cameraY;
  const across = mulAddShift16(z, sine[cameraYaw], x, cosine[cameraYaw]);
  const ahead = mulSubShift16(z, cosine[cameraYaw], x, sine[cameraYaw]);
  const down = mulSubShift16(y, cosine[cameraPitch], ahead, sine[cameraPitch]);
  const depth = mulAddShift16(y, sine[cameraPitch], ahead, cosine[cameraPitch]);
  if (depth < NEAR_PLANE || depth > projection.unitDrawDistance) return false;
  point.x = projection.originViewX + toVmInt((across * fieldOfView) / depth);
  point.y = projection.originViewY + toVmInt((down * fieldOfView) / depth);
  point.z = depth;
  return true;
}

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
  const near = point.z - radius - DEPTH_SLACK;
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
