/*
 * Runs NPCs and the local player from the world into a scene graph and reads back the models they
 * would be drawn with. `newScene` places the NPCs side by side and wires up ports with made-up
 * parts and poses; its `frame` inserts, asks for the models and clears the graph again. Because a
 * pose moves a model along x by its frame's number, the first vertex tells which pose was applied.
 */
import { expect, it, vi } from "vitest";
import { type EntitySceneOptions, entityScene } from "../../src/app/entitySceneRoot";
import { NpcDefinition } from "../../src/definitions/npc";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { Npc } from "../../src/entities/Npc";
import type { Player } from "../../src/entities/Player";
import type { Model } from "../../src/rendering/models/model";
import { SceneGraph } from "../../src/scene/graph/SceneGraph";
import { World } from "../../src/world/World";
import { partOf, shiftFrame } from "../entities/bodyParts";

const DAMAGED = 66;

/**
 * The type is also the number of the body model, so the type DAMAGED leads straight to the file
 * that throws.
 */
const define = (type: number) =>
  Object.assign(new NpcDefinition(), { type, bodyModels: Int32Array.of(type) });

/** Each frame of the standing animation moves its entity by its number. */
const stand = Object.assign(new SequenceDefinition(), { primaryFrameIds: Int32Array.of(10, 20) });

function newScene(npcTypes: readonly number[], options: Partial<EntitySceneOptions> = {}) {
  const world = new World();
  const graph = new SceneGraph();
  for (const [index, type] of npcTypes.entries()) {
    const npc = new Npc();
    npc.setDefinition(define(type));
    // One tile further for each NPC, so that `frame` can find them again by index.
    npc.setPosition(50 + index, 50, true);
    npc.secondarySeqId = 1;
    npc.nextSecondaryFrame = -1;
    world.npcs[index] = npc;
    world.npcIndices.push(index);
  }
  const onDamaged = vi.fn();
  const entities = entityScene({
    world,
    scene: () => graph,
    tileHeight: () => 0,
    model: {
      fetch(file) {
        if (file === DAMAGED) throw new Error("a corner without a vertex");
        return partOf(file);
      },
      definition: define,
      childSlot: () => -1,
      frame: shiftFrame,
    },
    pose: { sequence: () => stand },
    drawable: () => true,
    loopCycle: () => 0,
    onDamaged,
    ...options,
  });
  /** Asks twice for each model, as the scene does, and answers where each begins. */
  const frame = () => {
    entities.insert();
    const models = npcTypes.map((_, index) => {
      // Takes the first entity of the tile and leaves others that share it unasked.
      const [placed] = graph.tile(0, 50 + index, 50)?.entities ?? [];
      // The first answer is dropped on purpose: a second request within the frame must neither
      // pose the model twice nor report its damage again.
      placed?.renderable();
      return (placed?.renderable() as Model | null)?.verticesX[0] ?? null;
    });
    // Runs once the models have been read, before the next `frame` inserts its entities.
    graph.clearMultiTileLocs();
    return models;
  };
  return { world, entities, onDamaged, frame };
}

it("a damaged model costs its NPC the picture, and is reported once", () => {
  const { frame, onDamaged } = newScene([100, DAMAGED, 102]);
  // NPC 66 is asked for four times, twice in each of two frames, and its neighbours keep their
  // pictures throughout.
  expect([frame(), frame()]).toEqual([
    [10, null, 10],
    [10, null, 10],
  ]);
  expect(onDamaged.mock.calls.map(([subject]) => subject)).toEqual(["NPC 66"]);
});

it("a model is posed once in a frame and anew in the next", () => {
  const sequence = vi.fn(() => stand);
  const { world, frame, entities } = newScene([100], { pose: { sequence } });
  expect(frame()).toEqual([10]);
  expect(sequence).toHaveBeenCalledTimes(1);
  // The statistics count requests, so one inserted NPC comes to two models although the sequence
  // was looked up once.
  expect([entities.stats.npcsInserted, entities.stats.npcModels]).toEqual([1, 2]);
  const [npc] = world.npcs;
  // Moves the animation on from frame id 10 to 20, which the next frame has to pick up rather than
  // reuse the old pose.
  if (npc) npc.secondarySeqFrame = 1;
  expect(frame()).toEqual([20]);
});

it("players in disguise share the models of NPCs; without poses they are counted as missing", () => {
  const playerModel = { fetch: partOf, item: () => null, identityKit: () => null };
  // 6464 is 50 * 128 + 64, the middle of tile 50, where the first NPC stands too.
  const disguised: Partial<Player> = { visible: true, npcId: 100, x: 6464, y: 6464 };
  const draw = (options: Partial<EntitySceneOptions>) => {
    const { world, entities, frame } = newScene([100, 100], { playerModel, ...options });
    Object.assign(world.localPlayer, disguised);
    frame();
    return entities;
  };
  const { stats, models } = draw({ playerPose: { sequence: () => stand } });
  // Two requests were for the player and two for the NPC on the next tile; both look like NPC 100
  // in the same pose, so a single model is kept.
  expect([stats.playerModels, models.size]).toEqual([2, 1]);
  // Without `playerPose` both requests for the player are misses, counted under their cause.
  expect(draw({}).stats.totals.playerMissCauses["no-pose-ports"]).toBe(2);
});
