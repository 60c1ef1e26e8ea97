// A frame's players and NPCs: each is placed, asked for its height and then for its model. 200 players
// in 40 looks and 200 NPCs of 30 types, all of them animated, with 10 auras and 20 graphics.
import assert from "node:assert/strict";
import { bench, run } from "mitata";
import { entityScene } from "../src/app/entitySceneRoot";
import { ItemDefinition } from "../src/definitions/item";
import { SpotAnimationModelCache } from "../src/definitions/models/spotAnimationModel";
import { NpcDefinition } from "../src/definitions/npc";
import { SequenceDefinition } from "../src/definitions/sequence";
import { SpotAnimationDefinition } from "../src/definitions/spotAnimation";
import type { Entity } from "../src/entities/Entity";
import { Npc } from "../src/entities/Npc";
import { Player } from "../src/entities/Player";
import { composeBody } from "../src/entities/playerBody";
import type { Model } from "../src/rendering/models/model";
import type { SeqFrame } from "../src/rendering/models/poses/seqFrame";
import type { SceneGraph } from "../src/scene/graph/SceneGraph";
import type { Renderable } from "../src/scene/graph/sceneTile";
import { World } from "../src/world/World";
import type { Three } from "../test/rendering/modelFiles";
import { modelOf } from "../test/rendering/modelOf";
import { seededRandom } from "../test/rendering/random";

/**
 * Fills a world with dressed players and NPCs and runs the entity scene over them, with random
 * parts in place of the game's models. Inserting the entities fills a list of renderables, and the
 * frame calls each of them twice, as a scene does for height and then for the model. One frame is
 * run and its counts are checked before the harness starts, because the counters go on rising with
 * later frames. Composing a single body is timed apart.
 */
const PLAYERS = 200;
const LOOKS = 40;
const NPCS = 200;
const NPC_TYPES = 30;
const AURAS = 10;
const GRAPHICS = 20;

const ITEM = 512;
/**
 * Far enough up to meet no part of a look: those end at 512 + 3900 + 11 = 4423, and the aura is
 * item 5512.
 */
const AURA = 5000;
/**
 * The slot right after the parts, which fill 0 to 11.
 */
const AURA_SLOT = 12;
/** The parts of a player's body. */
const PARTS = 12;
const LABELS = 20;

const { between } = seededRandom(4);

// ── What everybody is made of. ──

function part(vertices: number): Model {
  const place = (): Three => [between(-60, 60), between(-200, 0), between(-60, 60)];
  // Any vertex will do, so a face may name the same one twice.
  const corner = () => between(0, vertices - 1);
  return modelOf(
    Array.from({ length: vertices }, place),
    Array.from({ length: vertices }, (): Three => [corner(), corner(), corner()]),
    {
      colours: Int16Array.from({ length: vertices }, () => between(0, 65535)),
      vertexLabels: Int32Array.from({ length: vertices }, () => between(0, LABELS - 1)),
    },
  );
}
const playerPart = part(170);
const npcPart = part(1000);
const graphicPart = part(100);
/**
 * Each fetch gets its own colours, so a recolour can't reach the shared part. The other arrays are
 * shared and must not be written to.
 */
const fresh = (model: Model): Model => ({ ...model, colours: model.colours?.slice() ?? null });

/**
 * Each label gets three entries, of types 0, 2 and 1 in that order, which makes 60 for the 20
 * labels.
 */
const slots = Array.from({ length: LABELS }, (_, label) =>
  [0, 2, 1].map((type) => ({ type, label })),
);
const base = {
  types: Int32Array.from(slots.flat(), ({ type }) => type),
  labels: slots.flat().map(({ label }) => Int32Array.of(label)),
};
const count = base.types.length;
const values = () => Int32Array.from({ length: count }, () => between(-9, 9));
/**
 * Each of the 16 frames uses all 60 entries, so posing has the most to do.
 */
const frames = Array.from({ length: 16 }, (): SeqFrame => {
  const bases = Int32Array.from({ length: count }, (_, i) => i);
  return { base, count, bases, x: values(), y: values(), z: values() };
});
const sequence = Object.assign(new SequenceDefinition(), {
  id: 1,
  frameCount: frames.length,
  primaryFrameIds: Int32Array.from(frames.keys()),
  delays: new Int32Array(frames.length).fill(5),
});

/**
 * The item's id is its model number too, so different items ask for different models although the
 * same part comes back.
 */
const item = (id: number) => Object.assign(new ItemDefinition(), { id, maleModel1: id });
const playerModel = {
  fetch: () => fresh(playerPart),
  cached: () => true,
  item,
  identityKit: () => null,
  frame: (id: number) => frames[id],
};
const graphic = Object.assign(new SpotAnimationDefinition(), { id: 3, sequences: sequence });

// ── The crowd. ──

const world = new World();
function newcomer<T extends Entity>(entity: T, number: number): T {
  entity.setPosition(between(20, 80), between(20, 80), true);
  // Off the tile's centre, so that all are drawn.
  entity.x++;
  Object.assign(entity, { seqStand: 0, secondarySeqId: 1, nextSecondaryFrame: 1 });
  // Spreads the entities over the 16 frames, so that they aren't all in the same pose.
  entity.secondarySeqFrame = number % frames.length;
  // The first 10 players and the first 10 NPCs, 20 graphics together.
  entity.graphicId = number < GRAPHICS / 2 ? 3 : -1;
  return entity;
}
function dress(player: Player, number: number): Player {
  player.visible = true;
  const look = number % LOOKS;
  // Players 0, 40, 80 and so on share uid 1, and with it the same 12 parts. The uids run from 1 to
  // 40.
  player.modelUid = BigInt(look + 1);
  for (let slot = 0; slot < PARTS; slot++) player.equipment[slot] = ITEM + 100 * look + slot;
  if (number < AURAS) player.equipment[AURA_SLOT] = ITEM + AURA;
  return player;
}
for (let index = 0; index < PLAYERS; index++) {
  world.players[index] = dress(newcomer(new Player(), index), index);
  world.playerIndices.push(index);
}
for (let index = 0; index < NPCS; index++) {
  const npc = new Npc();
  const type = index % NPC_TYPES;
  // The type is the only model number, so 200 NPCs need 30 different models.
  npc.setDefinition(Object.assign(new NpcDefinition(), { type, bodyModels: Int32Array.of(type) }));
  world.npcs[index] = newcomer(npc, index);
  world.npcIndices.push(index);
}

// ── The frame. ──

const placed: Renderable[] = [];
/**
 * Entities placed without a renderable aren't collected, and the count after the first frame would
 * show it.
 */
const scene = {
  addForFrame(...[, , , , , renderable]: Parameters<SceneGraph["addForFrame"]>): boolean {
    if (renderable) placed.push(renderable);
    return true;
  },
};
const entities = entityScene({
  world,
  scene: () => scene,
  tileHeight: () => 0,
  onDamaged: () => {},
  model: {
    fetch: () => fresh(npcPart),
    definition: () => null,
    childSlot: () => -1,
    frame: playerModel.frame,
  },
  pose: { sequence: () => sequence },
  playerModel,
  playerPose: { sequence: () => sequence },
  spot: {
    definition: () => graphic,
    ports: { fetch: () => fresh(graphicPart), sequence: () => sequence, frame: playerModel.frame },
    cache: new SpotAnimationModelCache(),
  },
  drawable: () => true,
  loopCycle: () => 0,
});

function frame(): void {
  placed.length = 0;
  entities.insert();
  for (const renderable of placed) {
    // The first call stands for the question about height, the second for the drawing.
    renderable();
    renderable();
  }
}
frame();
// One renderable for each entity: none may be hidden or left out, or the benchmark would measure
// less than it says.
assert.equal(placed.length, PLAYERS + NPCS);
// As many models are kept as there are looks and types, not one for each entity.
assert.equal(entities.playerModels.size, LOOKS);
assert.equal(entities.models.size, NPC_TYPES);
const { stats } = entities;
// Two calls for each entity make 400 and 400. This holds only after exactly one frame.
assert.deepEqual([stats.playerModels, stats.npcModels], [2 * PLAYERS, 2 * NPCS]);

const dressed = dress(new Player(), 0);
const compose = () => composeBody(dressed, { leftHandItem: -1, rightHandItem: -1 }, playerModel);

bench("a frame of 400 entities", frame);
bench(`a body of ${PARTS} parts`, compose);
await run();
