// What the particles look like that worn items give off, and where on which models they come from.
import type { ParticleDefinition, Vector } from "../particles";

/**
 * Rounds to the nearest single-precision value. Used after each operation rather than once at the
 * end, it gives the results of 32-bit float arithmetic.
 */
const f = Math.fround;
/**
 * Definitions hold this object and `RISING` by reference, and freezing a definition does not
 * freeze its vectors, so a write to either would show up in every definition that uses it.
 */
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
  // Rounded before the steps are worked out, so that the steps fit the very values the definition
  // keeps.
  const [startSize, endSize] = [f(row.startSize), f(row.endSize)];
  const [startAlpha, endAlpha] = [f(row.startAlpha), f(row.endAlpha)];
  // The row is spread first so that the rounded values replace its raw ones. A step is the whole
  // change divided by `lifeSpan`, which must not be zero: 0.65 to 0 over 19 gives about -0.0342.
  // `colorStep` is not derived but taken as given.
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
/**
 * A position in `COLORS`. The same colour stands again at 21 and keeps the common opacity there.
 * Starting at 0.04 and ending at 0.05, this one has a positive `alphaStep`.
 */
const FAINT = 9;

/**
 * The position is the id that `EFFECTS` refers to. The 26 colours take 0 to 25 and the two
 * definitions after them 26 and 27, so another colour would shift both.
 */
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

// ── Where they come from. ──

/** The seams of the three shapes of cape that glow. */
const COMPLETION = [494, 488, 485, 476, 482, 479, 491];
// biome-ignore format: all in one row
const DELVING = [120, 121, 122, 388, 386, 385, 390, 377, 376, 380, 384, 152, 382, 383, 379, 378];
/**
 * The order is free, as all of these vertices get the same particle.
 */
const MASTERY = [170, 169, 149, 148, 151, 146, 147, 168, 121, 167, 218];

/**
 * `particleId` is a position in `PARTICLE_DEFINITIONS`. `stampVertices` stores it plus one, which
 * keeps definition 0 distinct from the zero of an unmarked vertex.
 */
type Effect = readonly [
  name: string,
  item: number,
  vertices: readonly number[],
  particleId: number,
  modelFiles: readonly number[],
];

/**
 * A row's position links the two exports below: file 65328 maps to 1, and entry 1 holds the
 * `COMPLETION` vertices with particle 1. If two rows named the same file, the later would win. A
 * row without files still gets an entry, but no file leads to it.
 */
const EFFECTS: readonly Effect[] = [
  ["COMP_CAPE", 20769, COMPLETION, 0, [65297, 65316]],
  ["COMP_CAPE_TRIMMED", 20771, COMPLETION, 1, [65295, 65328]],
  ["DELVING_MASTER_CAPE", 19709, DELVING, 2, [59885, 59887]],
  ["AGILITY_MASTER_CAPE", 14912, MASTERY, 3, [64001]],
  ["CONSTRUCTION_MASTER_CAPE", 14913, MASTERY, 4, [64005]],
  ["COOKING_MASTER_CAPE", 14914, MASTERY, 5, [64007]],
  ["CRAFTING_MASTER_CAPE", 14915, MASTERY, 6, [64009]],
  ["DEFENCE_MASTER_CAPE", 14916, MASTERY, 7, [64011]],
  ["FARMING_MASTER_CAPE", 14917, MASTERY, 8, [64013]],
  ["FIREMAKING_MASTER_CAPE", 14918, MASTERY, 9, [64015]],
  ["FISHING_MASTER_CAPE", 14919, MASTERY, 10, [64017]],
  ["FLETCHING_MASTER_CAPE", 14920, MASTERY, 11, [64019]],
  ["HERBCRAFT_MASTER_CAPE", 14921, MASTERY, 12, [64021]],
  ["CONSTITUTION_MASTER_CAPE", 14922, MASTERY, 13, [64003]],
  ["HUNTER_MASTER_CAPE", 14923, MASTERY, 14, [64023]],
  ["MAGIC_MASTER_CAPE", 14924, MASTERY, 15, [64025]],
  ["PRAYER_MASTER_CAPE", 14926, MASTERY, 17, [64029]],
  ["RUNEFORGING_MASTER_CAPE", 14928, MASTERY, 19, [64033]],
  ["SLAYER_MASTER_CAPE", 14929, MASTERY, 20, [64035]],
  ["SMITHING_MASTER_CAPE", 14930, MASTERY, 21, [64037]],
  ["STRENGTH_MASTER_CAPE", 14931, MASTERY, 22, [64039]],
  ["SUMMONING_MASTER_CAPE", 14932, MASTERY, 23, [64041]],
  ["THIEVING_MASTER_CAPE", 14933, MASTERY, 24, [64043]],
  ["WOODCUTTING_MASTER_CAPE", 14934, MASTERY, 19, [64045]],
  ["RED_SKULL", 24437, [52], 26, [70951, 70956]],
  ["ATTACK_MASTER_CAPE", 14911, MASTERY, 9, [63999]],
  ["MAX_CAPE_VESTREL", 11067, [0], 0, [29026]],
  ["IMBUED_SARA_MAX_CAPE", 51776, [0], 0, []],
  ["IMBUED_ZAM_MAX_CAPE", 51780, [0], 0, []],
  ["IMBUED_GELTHAR_MAX_CAPE", 51784, [0], 0, [29616, 29624]],
];

/** By the numbers that `PARTICLE_MODEL_MAP` holds: the vertices, each with its definition. */
export const PARTICLE_ENTRIES = EFFECTS.map(([name, id, vertices, particleId]) => ({
  name,
  id,
  vertices: vertices.map((vertex) => [vertex, particleId] as const),
}));

/** The entry of each model file that has particles. */
export const PARTICLE_MODEL_MAP: ReadonlyMap<number, number> = new Map(
  EFFECTS.flatMap(([, , , , files], ordinal) => files.map((file) => [file, ordinal] as const)),
);
