// The view that models are projected into, and the arithmetic that projecting and painting share.
import type { Particle } from "./particles";

/** Nothing is projected that lies nearer than this. */
export const NEAR_PLANE = 50;

/** Where models leave the particles that they give off. */
export interface ParticleSink {
  addParticle(particle: Particle): void;
  /** Uniform in [0, 1). */
  readonly random: () => number;
}

export const DISCARDING_PARTICLES: ParticleSink = {
  addParticle() {},
  random: Math.random,
};

/** The camera and the view, for the projector and the renderer alike. */
export interface ProjectionContext {
  /** The focal length in pixels. */
  fieldOfView: number;
  /** The screen position of the view axis. */
  originViewX: number;
  originViewY: number;
  /** Half the view's size. */
  viewportCenterX: number;
  viewportCenterY: number;
  /** The right edge; faces beyond it are clamped by the rasteriser. */
  lastX: number;
  /** Across the ground, and `cameraZ` above it. */
  cameraX: number;
  cameraY: number;
  cameraZ: number;
  unitDrawDistance: number;
  /** Whether vertices have a depth. */
  depthBuffer: boolean;
  cursorX: number;
  cursorY: number;
  /** Whether the pointer picks. */
  renderObjects: boolean;
  particles: ParticleSink;
  /** Cosine and sine of the camera's pitch, then of its yaw. */
  pitchCos: number;
  pitchSin: number;
  yawCos: number;
  yawSin: number;
}

/** How icons and interfaces see their models; each sets where on the screen the view axis lies. */
export const ICON_PROJECTION: Readonly<ProjectionContext> = Object.freeze({
  fieldOfView: 512,
  originViewX: 0,
  originViewY: 0,
  viewportCenterX: 0,
  viewportCenterY: 0,
  lastX: 0,
  cameraX: 0,
  cameraY: 0,
  cameraZ: 0,
  unitDrawDistance: 0,
  depthBuffer: false,
  cursorX: 0,
  cursorY: 0,
  renderObjects: false,
  particles: DISCARDING_PARTICLES,
  pitchCos: 0,
  pitchSin: 0,
  yawCos: 0,
  yawSin: 0,
});

/** A view-space offset in pixels. */
export const onScreen = (offset: number, fieldOfView: number, depth: number): number =>
  (Math.imul(offset, fieldOfView) / depth) | 0;

/** Whether the corners on the screen stand in the order in which a face shows its front. */
export const isFrontFace = (
  xa: number,
  ya: number,
  xb: number,
  yb: number,
  xc: number,
  yc: number,
): boolean => ((Math.imul(xa - xb, yc - yb) - Math.imul(ya - yb, xc - xb)) | 0) > 0;
