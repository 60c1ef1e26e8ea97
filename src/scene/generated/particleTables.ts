// What the particles look like that worn items give off.
import type { ParticleDefinition, Vector } from "../particles";

const f = Math.fround;
const STILL: Vector = { x: 0, y: 0, z: 0 };
const RISING: Vector = { x: 0, y: -1, z: 0 };

/** Most particles are small, rise slowly and differ in their colour only. */
const COMMON = {
  startColor: 0,
  endColor: -1,
  colorStep: 0,
  startSize: 0.65,
  endSize: 0,
  startAlpha: 0.095,
  endAlpha: 0.05,
  lifeSpan: 19,
  spawnRate: 6,
  particleDepth: 0,
  startVelocity: RISING,
  endVelocity: RISING,
  velocityStep: STILL,
  gravity: null as Vector | null,
  spawnShape: STILL,
};

/** Sizes and opacities are in single precision. */
function define(changes: Partial<typeof COMMON>): ParticleDefinition {
  const row = { ...COMMON, ...changes };
  const [startSize, endSize] = [f(row.startSize), f(row.endSize)];
  const [startAlpha, endAlpha] = [f(row.startAlpha), f(row.endAlpha)];
  return Object.freeze({
    ...row,
    startSize,
    endSize,
    sizeStep: f(f(endSize - startSize) / row.lifeSpan),
    startAlpha,
    endAlpha,
    alphaStep: f(f(endAlpha - startAlpha) / row.lifeSpan),
  });
}

// biome-ignore format: by their ids, nine a row
const COLORS = [
  0xffffff, 0xffd900, 0x000000, 0xff0000, 0x834f00, 0xab0000, 0xb8a808, 0xf4eeee, 0x3d8b00,
  0xffe700, 0xddc800, 0xffc100, 0xf0ff00, 0x920000, 0x181212, 0x00339f, 0x00b9e1, 0xffff00,
  0xcc5200, 0xffff00, 0x7c0000, 0xffe700, 0xc11717, 0xffdb00, 0x0b0b0b, 0x176000,
];
const FAINT = 9;

export const PARTICLE_DEFINITIONS: readonly ParticleDefinition[] = [
  ...COLORS.map((startColor, id) =>
    define(id === FAINT ? { startColor, startAlpha: 0.04 } : { startColor }),
  ),
  define({
    startColor: 0xff0800,
    colorStep: 0x000900,
    startSize: 4,
    endSize: 0.7,
    endAlpha: 0.065,
    lifeSpan: 15,
    spawnRate: 3,
    startVelocity: { x: 0, y: 9, z: 0 },
    endVelocity: { x: 0, y: 2, z: 0 },
    gravity: { x: 0, y: 1, z: 0 },
  }),
  define({ startSize: 1.5, startAlpha: 0.15, lifeSpan: 40 }),
];
