// A frame's effects: 100 things that fly and 2000 graphics of five kinds, each of 300 faces and animated.
// Then what they cost without their models, and the particles of a crowd.

import assert from "node:assert/strict";
import { EffectModels } from "../src/app/EffectModels";
import { SpotAnimationModelCache } from "../src/definitions/models/spotAnimationModel";
import { SequenceDefinition } from "../src/definitions/sequence";
import { SpotAnimationDefinition } from "../src/definitions/spotAnimation";
import { Npc } from "../src/entities/Npc";
import {
  definitionForParticleId,
  newParticle,
  type Particle,
} from "../src/rendering/models/drawing/particles";
import type { SeqFrame } from "../src/rendering/models/poses/seqFrame";
import { blendParticles } from "../src/scene/frame/particleBlend";
import {
  type EffectContext,
  processAreaGraphics,
  processProjectiles,
} from "../src/scene/graph/effectInsertion";
import { buildAreaGraphicModel } from "../src/scene/graph/effectModel";
import type { Renderable } from "../src/scene/graph/sceneTile";
import { type AreaGraphic, NEW_PROJECTILE_MOTION, type Projectile } from "../src/world/effects";
import { trackProjectile } from "../src/world/projectileMotion";
import { World } from "../src/world/World";
import { randomModel } from "../test/rendering/modelOf";
import { seededRandom } from "../test/rendering/random";
import { checkHeap, time } from "./drawing";

const PROJECTILES = 100;
const GRAPHICS = 2000;
const KINDS = 5;
const VERTICES = 170;
const FACES = 300;
const LABELS = 8;
const FRAMES = 12;
/**
 * Ticks from launch to arrival. The projectile list is refilled with the clock at 0, and the loop
 * without models wraps its clock at this number.
 */
const FLIGHT = 400;
const CROWD = 200;
const PARTICLES = 2000;
const [WIDTH, HEIGHT] = [765, 503];

/**
 * A fixed seed gives the same effects in every run, so that times can be compared.
 */
const { between } = seededRandom(13);

// ── The effects. ──

const base = {
  types: Int32Array.from({ length: LABELS }, () => 1),
  labels: Array.from({ length: LABELS }, (_, label) => Int32Array.of(label)),
};
/**
 * The frames share one base and move each of its 8 labels by its own random amount on each axis.
 */
const frames = Array.from({ length: FRAMES }, (): SeqFrame => {
  const values = () => Int32Array.from({ length: LABELS }, () => between(-9, 9));
  const bases = Int32Array.from({ length: LABELS }, (_, i) => i);
  return { base, count: LABELS, bases, x: values(), y: values(), z: values() };
});
/**
 * The frame ids are 0 to 11, which are also the indices by which the ports find the frames.
 */
const sequence = Object.assign(new SequenceDefinition(), {
  id: 1,
  frameCount: FRAMES,
  primaryFrameIds: Int32Array.from(frames.keys()),
  delays: new Int32Array(FRAMES).fill(4),
});
/**
 * The random model's labels are replaced, so that each vertex belongs to one of the 8 labels the
 * frames move.
 */
const models = Array.from({ length: KINDS }, (_, kind) => ({
  ...randomModel(kind, VERTICES, FACES),
  vertexLabels: Int32Array.from({ length: VERTICES }, () => between(0, LABELS - 1)),
}));
/**
 * A graphic's id serves as its mesh number and so as an index into the models. The effects take
 * theirs modulo KINDS to stay within them.
 */
const spots = {
  definition: (id: number) =>
    Object.assign(new SpotAnimationDefinition(), { id, mesh: id, sequences: { id: 1 } }),
  ports: {
    fetch: (file: number) => models[file],
    sequence: () => sequence,
    frame: (id: number) => frames[id],
  },
  cache: new SpotAnimationModelCache(),
};

function launch(kind: number): Projectile {
  const [x, y, targetX, targetY] = [0, 0, 0, 0].map(() => between(2000, 10_000));
  const projectile: Projectile = {
    ...NEW_PROJECTILE_MOTION,
    plane: 0,
    x,
    y,
    height: -200,
    targetX,
    targetY,
    targetHeight: -100,
    lockOn: 1,
    spotAnimId: kind % KINDS,
    itemId: -1,
    varn: true,
    startTick: 0,
    arriveTick: FLIGHT,
    slopeHeight: between(0, 40),
    radius: 64,
    endHeight: 100,
    recolour: -1,
    scale: 128,
    rotationSpeedX: 0,
    rotationSpeedY: 0,
    rotationSpeedZ: 0,
  };
  // The order here is tick, target y, target height, target x.
  trackProjectile(projectile, 0, targetY, -100, targetX);
  return projectile;
}
const play = (number: number): AreaGraphic => ({
  plane: 0,
  x: between(2000, 10_000),
  y: between(2000, 10_000),
  height: 0,
  spotAnimId: number % KINDS,
  startTick: 0,
  varn: true,
  scale: 128,
  rotation: 0,
  startFrame: 0,
  flow: 0,
  duration: 0,
  expired: false,
});
const started = <T>(count: number, start: (number: number) => T): T[] =>
  Array.from({ length: count }, (_, number) => start(number));

const effectModels = new EffectModels({
  spots,
  item: () => null,
  itemModel: () => null,
  report: assert.ifError,
});
/**
 * What the last frame placed, projectiles first and graphics after them. The comparison below
 * relies on that order.
 */
const placed: (Renderable | null)[] = [];
type Graph = EffectContext["maps"]["graph"];
const graph: Graph = {
  // Only the sixth argument matters here, so the five before it are skipped.
  addForFrame(...[, , , , , renderable]: Parameters<Graph["addForFrame"]>) {
    placed.push(renderable);
    return true;
  },
};
const worldWithTarget = () => {
  const world = new World();
  const target = Object.assign(new Npc(), { x: 6000, y: 6000 });
  // Every slot holds the same NPC, so whichever index a projectile follows, it finds a target.
  world.npcs.fill(target);
  return world;
};
const context = {
  world: worldWithTarget(),
  maps: { graph },
  sequence: () => sequence,
  renderable: (effect) => effectModels.renderable(effect),
  tileHeight: () => 0,
} satisfies EffectContext;

let projectiles: Projectile[] = [];
let graphics: AreaGraphic[] = [];
function frame(): void {
  if (projectiles.length === 0) {
    // A new volley starts at tick 0 and arrives at 400, so the clock has to go back before it is
    // launched.
    context.world.tick = 0;
    projectiles = started(PROJECTILES, launch);
  }
  if (graphics.length === 0) graphics = started(GRAPHICS, play);
  context.world.tick++;
  placed.length = 0;
  effectModels.nextFrame();
  processProjectiles(projectiles, context, 1);
  processAreaGraphics(graphics, context, 1);
  // Placing an effect only hands over a function. Without these calls the models would be left out
  // of the time.
  for (const renderable of placed) renderable?.();
}
frame();
// Graphic 0 is at index 100, behind the projectiles, and must equal a model built without
// EffectModels.
graphics.forEach((graphic, at) => {
  const { definition, ports, cache } = spots;
  const plain = buildAreaGraphicModel(graphic, definition(graphic.spotAnimId), ports, cache);
  assert.deepEqual(placed[PROJECTILES + at]?.(), plain);
});

// ── What flies, without its models. ──

const flying = started(CROWD, launch);
/**
 * It has a world of its own, so its clock doesn't disturb that of the full frame.
 */
const still = {
  ...context,
  world: worldWithTarget(),
  maps: { graph: { addForFrame: () => true } },
  renderable: () => null,
};
function fly(): void {
  // After 399 comes 0, so the clock never shows the arrival tick of 400 and the same 200
  // projectiles can be used throughout.
  still.world.tick = (still.world.tick + 1) % FLIGHT;
  processProjectiles(flying, still, 1);
}

// ── Particles. ──

const definition = definitionForParticleId(0);
assert.ok(definition);
/**
 * With a huge life span and no steps in size or alpha, the particles stay as they are and each run
 * has the same work.
 */
const immortal = { ...definition, lifeSpan: 2 ** 30, sizeStep: 0, alphaStep: 0 };
const spread = (count: number): Particle[] =>
  started(count, () => {
    const at = { x: 6000 + between(-300, 300), y: between(-200, 200), z: 6000 + between(-99, 99) };
    // A constant in place of chance makes the particles differ only in where they start.
    const particle = newParticle(immortal, at, 0, () => 0.5);
    particle.velocity.y = 0;
    return particle;
  });
const canvas = {
  width: WIDTH,
  height: HEIGHT,
  pixels: new Int32Array(WIDTH * HEIGHT).fill(0x406080),
  depthBuffer: new Float32Array(WIDTH * HEIGHT).fill(5000),
};
const view = {
  camera: { x: 6000, y: 5300, z: 0, pitch: 0, yaw: 0 },
  fieldOfView: 600,
  unitDrawDistance: 4224,
  originViewX: WIDTH >> 1,
  originViewY: HEIGHT >> 1,
};
const state = { particleOffset: 0, particlesEnabled: false, hasRasterProvider: true };
const many = spread(PARTICLES);
/**
 * The first 500 of the same particles, shared and not copied.
 */
const some = many.slice(0, PARTICLES / 4);
const blend = (particles: Particle[]) => () => blendParticles(particles, state, canvas, view);

await time(`${PROJECTILES} projectiles and ${GRAPHICS} graphics`, frame);
await time(`${CROWD} projectiles without their models`, fly);
await time(`${PARTICLES} particles`, blend(many));
await time(`${some.length} particles`, blend(some));

/**
 * Made once, outside the loop, so that the closure doesn't count as the frame's litter.
 */
const blendSome = blend(some);
const both = () => {
  fly();
  blendSome();
};
// The engine litters the heap itself until it has seen enough of them.
for (let i = 0; i < 3000; i++) both();
// With false, nothing is collected before the second reading, so garbage counts as well. The limit
// of 256 KB over 300 frames leaves about 870 bytes for each.
checkHeap(300, both, false);
