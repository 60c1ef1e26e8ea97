// The entities' part of a game tick: 255 players and 255 NPCs, of whom half walk and a third act.
import assert from "node:assert/strict";
import { bench, run } from "mitata";
import { entityTickContext } from "../src/app/entityTick";
import { SequenceDefinition } from "../src/definitions/sequence";
import type { Entity } from "../src/entities/Entity";
import { processTextCycles, updateEntities } from "../src/entities/entityDriver";
import { Npc } from "../src/entities/Npc";
import { Player } from "../src/entities/Player";
import { World } from "../src/world/World";
import { seededRandom } from "../test/rendering/random";

/**
 * Moves a crowd through the entities' share of the game tick, using the context the client builds.
 * Each run first tops up the walkers' paths, then advances the clock and updates everybody 100
 * times. One run before the timing shows that the walkers really move.
 */
const OF_EACH = 255;
/** Few enough that their garbage is still there to be counted at the end. */
const TICKS = 100;
const SEQUENCES = 40;
const STEPS = 8;

const { between } = seededRandom(3);
/**
 * The delay is drawn once for each sequence and fills all 12 frames. The huge loop count keeps an
 * action from running out during the benchmark.
 */
const sequences = Array.from({ length: SEQUENCES }, () =>
  Object.assign(new SequenceDefinition(), {
    frameCount: 12,
    delays: new Int32Array(12).fill(between(2, 6)),
    frameStep: 12,
    loopCount: 1e9,
  }),
);
/**
 * Ids outside 0 to 39 have no sequence.
 */
const sequence = (id: number) => sequences[id] ?? null;

const world = new World();
const walkers: Entity[] = [];

function newcomer<T extends Entity>(entity: T, number: number): T {
  const anySequence = () => between(0, SEQUENCES - 1);
  entity.setPosition(between(20, 80), between(20, 80), true);
  entity.seqStand = anySequence();
  entity.seqWalk = anySequence();
  // Of the numbers 1 to 255, 127 are even and 85 are multiples of 3, for players and NPCs alike.
  if (number % 2 === 0) walkers.push(entity);
  if (number % 3 === 0) entity.primarySeqId = anySequence();
  return entity;
}

world.localPlayer.setPosition(50, 50, true);
for (let index = 1; index <= OF_EACH; index++) {
  world.players[index] = newcomer(new Player(), index);
  world.playerIndices.push(index);
  world.npcs[index] = newcomer(new Npc(), index);
  world.npcIndices.push(index);
}
const context = entityTickContext(world, () => world.tick, { sequence, graphicSequence: sequence });

function ticks(): void {
  for (const walker of walkers) {
    // There and back again.
    const direction = walker.pathX[0] < 50 ? 4 : 3;
    // Ends because each step lengthens the path. Steps left over from the last run count towards
    // the 8.
    while (walker.pathLength < STEPS) walker.moveInDirection(false, direction);
  }
  for (let i = 0; i < TICKS; i++) {
    world.tick++;
    const tables = context.tables();
    updateEntities(tables, context.movement(), context.animation());
    processTextCycles(tables);
  }
}

const before = walkers.map(({ x }) => x);
ticks();
// A walker that ends where it began would fail here.
assert(walkers.every(({ x }, i) => x !== before[i]));

// The time shown is for 100 ticks, so a single tick takes a hundredth of it.
bench(`${TICKS} ticks of ${2 * OF_EACH} entities`, ticks);
await run();
