/*
 * Checks entity ticks in two ways. One test sends the same random events to two equal entities,
 * updates one with the real code and the other with the plain rules, and compares their fields
 * after each tick. The others build a small world and look at positions, frames and chat text
 * after whole ticks. Movement runs before animation throughout, because it picks the movement
 * sequence that animation then advances.
 */
import { expect, it } from "vitest";
import { entityTickContext } from "../../src/app/entityTick";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { AnimationAbandoned, updateEntityAnimation } from "../../src/entities/animation";
import type { Entity } from "../../src/entities/Entity";
import { processTextCycles, updateEntities } from "../../src/entities/entityDriver";
import { updateEntityMovement } from "../../src/entities/movement";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { World } from "../../src/world/World";
import { type Random, seededRandom } from "../rendering/random";
import { plainAnimation, plainMovement } from "./plainEntityTick";

type Sequences = Readonly<Record<number, SequenceDefinition>>;

const framesOf = (delays: number[], fields: Partial<SequenceDefinition> = {}) =>
  Object.assign(new SequenceDefinition(), {
    frameCount: delays.length,
    delays: Int32Array.from(delays),
    ...fields,
  });

/** A world with a local player and an NPC on tile (50, 50); `tick` runs its ticks. */
function newWorld(sequences: Sequences = {}) {
  const world = new World();
  const npc = new Npc();
  world.npcs[1] = npc;
  world.npcIndices.push(1);
  for (const entity of [npc, world.localPlayer]) entity.setPosition(50, 50, true);
  // An id without a sequence gives null, which is how the tests make an animation that can't be
  // played.
  const find = (id: number) => sequences[id] ?? null;
  const definitions = { sequence: find, graphicSequence: find };
  const context = entityTickContext(world, () => world.tick, definitions);
  const tick = (times = 1) => {
    for (let i = 0; i < times; i++) {
      // Raised before the updates, so that they work with the new tick.
      world.tick++;
      updateEntities(context.tables(), context.movement(), context.animation());
      processTextCycles(context.tables());
    }
  };
  return { world, npc, context, tick };
}

// ── Random lives. ──

function randomSequence({ between, oneIn }: Random): SequenceDefinition {
  const frameCount = between(1, 6);
  const delays = Array.from({ length: frameCount }, () => between(0, 5));
  // The ranges reach the edges. A frameStep of -1 leads beyond the last frame and ends an action
  // after one round, a step above the frame count leads below 0, and a rangeEnd of 0 leaves a
  // skeletal sequence without frames.
  return framesOf(delays, {
    frameStep: oneIn(2) ? -1 : between(1, 3),
    loopCount: between(1, 5),
    moveStyle: between(-1, 2),
    idleStyle: between(-1, 2),
    stretches: oneIn(2),
    skeletalId: oneIn(4) ? 1 : -1,
    rangeEnd: between(0, 12),
  });
}

/** Some of the ids have no sequence. */
const SEQUENCES = 30;
/**
 * -1 stands for none, and 30 is one past the last index, so it can be asked for but not found.
 */
const randomId = ({ between }: Random) => between(-1, SEQUENCES);

/**
 * Draws its values in a fixed order, so two entities dressed from generators with the same seed
 * come out equal.
 */
function dress(entity: Entity, random: Random): void {
  const { between, oneIn } = random;
  entity.size = between(1, 3);
  entity.turnSpeed = oneIn(5) ? 0 : between(1, 1100);
  // Most stand and walk in a way that can be found.
  entity.seqStand = between(0, SEQUENCES - 1);
  entity.seqWalk = between(0, SEQUENCES - 1);
  entity.seqRun = randomId(random);
  entity.seqTurn = randomId(random);
  entity.seqTurnAround = randomId(random);
  // 65535 counts as no animation here, just as -1 does, and the walk takes its place.
  entity.seqTurnLeft = oneIn(4) ? 65535 : randomId(random);
  entity.seqTurnRight = randomId(random);
  entity.setPosition(between(20, 80), between(20, 80), true);
}

/**
 * Answers a function instead of changing an entity itself, so that one event can be applied to
 * both entities with the same values.
 */
function randomEvent(random: Random, tick: number): (entity: Entity) => void {
  const { between, oneIn } = random;
  const [id, direction, delay, far] = [
    randomId(random),
    between(0, 7),
    between(0, 6),
    between(3, 9),
  ];
  const [x, y, running] = [between(0, 103), between(0, 103), oneIn(2)];
  switch (between(0, 60)) {
    case 0:
      return (entity) => entity.setPosition(x, y, running);
    case 1:
      // At least three tiles on is 384 fine units, above the 256 that can still be walked, so this
      // step makes the entity jump.
      return (entity) => entity.pushStep(entity.pathX[0] + far, entity.pathY[0], running);
    case 2:
    case 3:
      return (entity) => {
        entity.primarySeqId = id;
        entity.primarySeqFrame = entity.primarySeqCycle = entity.animationLoops = 0;
        entity.primarySeqDelay = delay;
        entity.remainingSteps = entity.pathLength;
      };
    case 4:
      return (entity) => {
        entity.graphicId = id;
        entity.graphicCycle = tick + delay;
        entity.graphicFrame = delay === 0 ? 0 : -1;
        entity.graphicFrameCycle = 0;
      };
    case 5:
      return (entity) => {
        entity.forcedStartX = entity.pathX[0];
        entity.forcedStartY = entity.pathY[0];
        entity.forcedEndX = entity.pathX[0] + far;
        entity.forcedEndY = entity.pathY[0] - delay;
        entity.forcedStartTick = tick + delay;
        // When `running` is true the movement starts and ends in the same tick, which tests the
        // division by its length.
        entity.forcedEndTick = tick + delay + (running ? 0 : far * 2);
        entity.forcedDirection = direction;
      };
    case 6:
      return (entity) => {
        // None, an NPC that exists, one that doesn't, the local player by its index 7, and player
        // 2047. Players start at 32768.
        entity.interactingEntity = [-1, 1, 2, 32768 + 7, 32768 + 2047][direction % 5];
      };
    case 7:
      return (entity) => {
        // Points to face count half tiles: 2 * y + 1 is the middle of tile y.
        entity.faceX = 2 * x;
        entity.faceY = 2 * y + 1;
      };
    // 53 of the 61 values end up here, and only one in seven of those makes a step, so most ticks
    // pass without an event.
    default:
      return (entity) => {
        if (far === 3) entity.moveInDirection(running, direction);
      };
  }
}

/** All fields, by name. */
const stateOf = (entity: Entity): string => Object.entries(entity).join("\n");

function abandonedBy(step: () => void): string | null {
  try {
    step();
    return null;
  } catch (error) {
    // Only this error is an expected outcome; anything else must fail the test.
    if (error instanceof AnimationAbandoned) return error.message;
    throw error;
  }
}

it("a tick follows the rules, whatever happens to the entity", () => {
  const random = seededRandom(10);
  const sequences = Array.from({ length: SEQUENCES }, () => randomSequence(random));
  for (let life = 0; life < 100; life++) {
    const { world, context } = newWorld(sequences);
    world.localPlayerIndex = 7;
    // The local player has narrower bounds.
    const isLocal = life % 3 === 0;
    const entity = isLocal ? world.localPlayer : new Npc();
    const plain = isLocal ? new Player() : new Npc();
    for (const each of [entity, plain]) dress(each, seededRandom(life));
    for (world.tick = 1; world.tick < 400; world.tick++) {
      const event = randomEvent(random, world.tick);
      event(entity);
      event(plain);
      const movement = context.movement();
      updateEntityMovement(entity, movement);
      plainMovement(plain, movement, isLocal);
      const abandoned = abandonedBy(() => updateEntityAnimation(entity, context.animation()));
      expect(abandoned).toBe(plainAnimation(plain, context.animation()));
      // Arrays become lists of their values in this text, so paths are compared too, and a
      // difference shows up beside its field's name.
      expect(stateOf(entity)).toBe(stateOf(plain));
    }
  }
});

// ── What players see. ──

it("walks a tile in 32 ticks, and shows the action's frames for their lengths", () => {
  const { npc, tick } = newWorld({ 7: framesOf([2, 2, 2]) });
  // Already faces the way it will walk. Otherwise turning could slow it from 4 units a tick to 2,
  // and 128 units would take longer than 32 ticks.
  npc.orientation = 1536;
  npc.moveInDirection(false, 4);
  tick(31);
  expect([npc.x, npc.pathLength]).toEqual([51 * 128 + 60, 1]);
  tick();
  expect([npc.x, npc.pathLength]).toEqual([51 * 128 + 64, 0]);

  npc.primarySeqId = 7;
  const frames = Array.from({ length: 7 }, () => {
    tick();
    return npc.primarySeqId === -1 ? "over" : npc.primarySeqFrame;
  });
  expect(frames).toEqual([0, 0, 1, 1, 2, 2, "over"]);
});

it("walks on by bones without standing still for a moment at the end of each round", () => {
  const walk = framesOf([1], { skeletalId: 3, rangeEnd: 10 });
  const { npc, tick } = newWorld({ 7: walk });
  npc.seqWalk = 7;
  npc.moveInDirection(false, 4);
  // 25 ticks cover two full rounds of ten frames and are fewer than the 32 that a tile takes, so
  // the entity is still walking at the end.
  const shown = Array.from({ length: 25 }, () => {
    tick();
    return [npc.secondarySeqId, npc.secondarySeqFrame];
  });
  expect(shown).toEqual(shown.map((_, at) => [7, (at + 1) % 10]));
});

it("an animation that can't be played holds up neither the walk nor the others", () => {
  const { world, npc, tick } = newWorld({ 7: framesOf([2, 2], { moveStyle: 0, idleStyle: 0 }) });
  const { localPlayer } = world;
  localPlayer.graphicId = 99;
  npc.seqStand = npc.seqWalk = 99;
  // Sequence 7 holds the walk for as long as it plays. If a missing animation kept it from
  // advancing, it would never end and neither entity would reach the next tile.
  for (const entity of [localPlayer, npc]) {
    entity.primarySeqId = 7;
    entity.moveInDirection(false, 4);
  }
  tick(100);
  expect([localPlayer.x, npc.x]).toEqual([51 * 128 + 64, 51 * 128 + 64]);
});

it("a forced movement goes on under a skeletal action and with a new scene origin", () => {
  const { world, npc, tick } = newWorld({ 7: framesOf([1], { skeletalId: 3, rangeEnd: 50 }) });
  npc.primarySeqId = 7;
  npc.forcedStartX = npc.forcedEndX = npc.forcedStartY = 50;
  npc.forcedEndY = 54;
  npc.forcedEndTick = 8;
  // Half of the 8 ticks have passed, so y is halfway from tile 50 to 54. A skeletal action doesn't
  // make the movement wait for its frames.
  tick(4);
  expect([npc.x, npc.y]).toEqual([50 * 128 + 64, 52 * 128 + 64]);
  // Moves the origin 8 tiles along x in the middle of the movement: x goes from tile 50 to 42,
  // while y still reaches 54.
  world.rebase(8, 0);
  tick(4);
  expect([npc.x, npc.y]).toEqual([42 * 128 + 64, 54 * 128 + 64]);
});

it("overhead chat lasts for its ticks", () => {
  const { npc, tick } = newWorld();
  npc.chatText = "hello";
  npc.chatTicks = 100;
  tick(99);
  expect(npc.chatText).toBe("hello");
  tick();
  expect(npc.chatText).toBeNull();
});
