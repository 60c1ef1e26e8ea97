/*
 * Builds preview models for NPCs and for a player design from stub parts, and checks when they are
 * ready and how they are posed. The ports note which files are asked for and in which edition, and
 * a shared set says which are still away. Frames shift the vertices by their own id, so the first
 * x coordinate tells which frame was applied. Tests first build with parts away, then clear the
 * set and build again.
 */
import { expect, test } from "vitest";
import { IdentityKitDefinition } from "../../../src/definitions/identityKit";
import { ItemDefinition } from "../../../src/definitions/item";
import { NpcDefinition } from "../../../src/definitions/npc";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import type { ModelSourceFlags } from "../../../src/rendering/models/model";
import {
  buildDesignPreviewModel,
  buildNpcPreviewModel,
} from "../../../src/ui/drawing/interfacePreviewModel";
import { partOf, shiftFrame } from "../../entities/bodyParts";

/** Models that are on their way, and what was asked for. */
function files(...away: number[]) {
  const missing = new Set(away);
  const asked: number[] = [];
  const flags: ModelSourceFlags[] = [];
  const ports = {
    fetch(file: number, edition: ModelSourceFlags) {
      flags.push(edition);
      return partOf(file);
    },
    cached(file: number) {
      asked.push(file);
      return !missing.has(file);
    },
    frame: (id: number) => (id === -1 ? null : shiftFrame(id)),
  };
  // The set itself is handed out, not a copy, so a test can let files arrive or go away between
  // two builds.
  return { asked, flags, missing, ports };
}

const sequence = (frames: readonly number[], firstDelay: number) =>
  Object.assign(new SequenceDefinition(), {
    primaryFrameIds: Int32Array.from(frames),
    delays: Int32Array.from(frames, () => firstDelay),
  });

test("an NPC stands as its idle animation has it now, in the models of its own edition", () => {
  const { flags, missing, ports } = files(11);
  const clock = { now: 0 };
  const idle = new Map([
    [7, sequence([10, 20, 30, 40], 5)],
    [-1, sequence([-1], -1)],
  ]);
  const npc = (id: number, fields: Partial<NpcDefinition>) =>
    Object.assign(new NpcDefinition(), { id, bodyModels: Int32Array.of(10, 11) }, fields);
  // One cache serves all the builds below, so definitions with different bodies need different
  // ids.
  const cache = new Map();
  const all = {
    ...ports,
    item: (id: number) => Object.assign(new ItemDefinition(), { maleModel1: id }),
    sequence: (id: number) => idle.get(id) ?? null,
    now: () => clock.now,
  };
  const shift = (definition: NpcDefinition) =>
    buildNpcPreviewModel(definition, all, cache)?.verticesX[0];
  const newest = npc(1, { idle: 7, isHm3: true });
  expect(shift(newest)).toBeUndefined();
  missing.clear();
  // A delay of 5 lasts 150 on this clock. At 899 five frames have passed, and 5 modulo 4 is index
  // 1, frame 20; at 1050 it is 7 modulo 4, index 3, frame 40.
  clock.now = 150 * 5 + 149;
  expect(shift(newest)).toBe(20);
  clock.now = 150 * 7;
  expect(shift(newest)).toBe(40);
  // Two entries for two parts: the failed build fetched nothing, and the second pose reused the
  // cached body.
  expect(flags).toMatchObject([{ hm3: true }, { hm3: true }]);
  // The sequence under -1 has a negative delay and a frame that resolves to null, and the body
  // must simply stay unshifted.
  expect(shift(npc(2, { idle: -1 }))).toBe(0);
  // An NPC that changes its shape has no body of its own.
  const shapes = npc(4, { bodyModels: null, children: Int32Array.of(2, -1) });
  const ofShape = { ...all, shape: () => npc(2, { idle: -1 }) };
  expect(buildNpcPreviewModel(shapes, ofShape, cache)).not.toBeNull();
  missing.add(12);
  const equipmentNpc = { gender: 1, equipment: [10, 12], kits: [] };
  // Stub items use their id as model number, so the missing 12 holds back the whole NPC instead of
  // leaving a gap.
  expect(shift(npc(3, { idle: 7, equipmentNpc }))).toBeUndefined();
});

test("a design waits for all of its parts, which are asked for at once", () => {
  const { asked, missing, ports } = files(1, 2);
  const identityKit = (id: number) =>
    Object.assign(new IdentityKitDefinition(), { bodyModels: Int32Array.of(id) });
  const build = () =>
    buildDesignPreviewModel([1, -1, 2], [0, 0, 0, 0, 0], { ...ports, identityKit }, 10, false);
  // Part 1 is already missing, yet 2 is asked for in the same build; stopping at the first would
  // load the parts one after another. The -1 is no part and is skipped.
  expect([build(), asked]).toEqual([null, [1, 2]]);
  missing.clear();
  const model = build();
  // Both parts bring one triangle, and the 10 is the shift of the frame passed to the build.
  expect([model?.trianglesCount, model?.verticesX[0]]).toEqual([2, 10]);
});
