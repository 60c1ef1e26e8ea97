/*
 * Builds the models of dressed NPCs, of mini-me pets and of pets in human shape from made-up
 * parts, and checks which parts are used and when. Each part is painted with its file's number and
 * a frame shifts it by the frame's id, so the colours tell what a model is made of and an x tells
 * how it moves. `wardrobe` records what the builders ask for, and the tests take files away or
 * give them back between builds that share a cache.
 */
import { expect, it } from "vitest";
import { IdentityKitDefinition } from "../../src/definitions/identityKit";
import { ItemDefinition } from "../../src/definitions/item";
import { buildEquipmentNpcModel } from "../../src/definitions/models/equipmentNpc";
import { type NpcModelMiss, REST_POSE } from "../../src/definitions/models/npcModel";
import { NpcDefinition } from "../../src/definitions/npc";
import { updateSlot } from "../../src/entities/humanPet";
import { Npc } from "../../src/entities/Npc";
import { buildHumanPetModel, buildMiniMePetModel } from "../../src/entities/pets";
import type { Model } from "../../src/rendering/models/model";
import { partOf, shiftFrame } from "./bodyParts";

/** Item and part of the body `n` have the models 1000 + n and 2000 + n, which are painted so. */
function wardrobe(away: readonly number[] = []) {
  // `cached` looks here at each call, so a test can change the set between two builds.
  const files = new Set(away);
  const asked: number[] = [];
  const misses: NpcModelMiss[] = [];
  const ports = {
    fetch: partOf,
    cached(file: number) {
      asked.push(file);
      return !files.has(file);
    },
    frame: shiftFrame,
    item: (id: number) => Object.assign(new ItemDefinition(), { id, maleModel1: 1000 + id }),
    identityKit: (id: number) =>
      id === 99
        ? null
        : Object.assign(new IdentityKitDefinition(), { bodyModels: Int32Array.of(2000 + id) }),
    idleAnimations: () => false,
    onMiss: (cause: NpcModelMiss) => misses.push(cause),
  };
  return { asked, files, misses, ports };
}

/**
 * One number for each part, since a part is a single face. The colours are cut to the triangle
 * count, so spare room in the array doesn't matter.
 */
const painted = (model: Model | null) =>
  model && [...(model.colours ?? [])].slice(0, model.trianglesCount);
/**
 * The first corner rests at x = 0, so this is the id of the frame, or 0 without movement.
 */
const moved = (model: Model | null) => model?.verticesX[0];

const definition = Object.assign(new NpcDefinition(), { id: 5, idle: 7 });
const standing = { ...REST_POSE, primaryFrame: 30, currentAnimation: 7 };
const walking = { ...standing, currentAnimation: 8 };

it("an NPC waits for its clothes, and is built once", () => {
  const { asked, files, misses, ports } = wardrobe([1003, 2010]);
  const cache = new Map();
  const clothes = { gender: 0, equipment: [3], kits: [10, 99] };
  const build = (pose: typeof walking, type = definition) =>
    buildEquipmentNpcModel(clothes, type, pose, 7, ports, cache);
  expect([build(walking), misses]).toEqual([null, ["not-resident"]]);
  // Both are asked for, although the first is away already.
  expect(asked).toEqual([2010, 1003]);
  files.clear();
  expect(painted(build(walking))).toEqual([2010, 1003]);
  expect([moved(build(walking)), moved(build(standing))]).toEqual([30, 0]);
  const restless = Object.assign(new NpcDefinition(), definition, { alwaysAnimateIdle: true });
  expect(moved(build(standing, restless))).toBe(30);
  expect(moved(build({ ...walking, arm: "varn" }))).toBe(0);
  // Two come from the build that failed and two from the first that succeeded; the four builds
  // after it ask for nothing.
  expect(asked).toHaveLength(4);
});

it("a mini-me wears what its owner does, anew with each appearance", () => {
  const { files, ports } = wardrobe([1088]);
  const cache = new WeakMap();
  const appearance = {
    gender: 0,
    equipment: Int32Array.of(300, 600, 100, 0, 0, 0, 0, 0, 0, 0, 0, 0),
    colours: new Int32Array(5),
    standAnimation: 7,
    walkAnimation: 8,
    runAnimation: 8,
    localOwner: true,
  };
  const build = (looks = appearance) =>
    buildMiniMePetModel(looks, definition, walking, 7, 8, ports, cache);
  expect(build()).toBeNull();
  files.clear();
  // 300 - 256 is part 44 and 600 - 512 is item 88, while 100 is below both ranges and adds
  // nothing.
  expect(painted(build())).toEqual([2044, 1088]);
  const small = Object.assign(new NpcDefinition(), { scaleXZ: 64, scaleY: 32 });
  const hat = { ...appearance, equipment: Int32Array.of(600) };
  const pet = buildMiniMePetModel(hat, small, REST_POSE, 7, 7, ports, cache);
  expect(painted(pet)).toEqual([1088]);
  // A scale of 128 is full size: 128 * 64 / 128 = 64 across, and -1088 * 32 / 128 = -272 in
  // height.
  expect([pet?.verticesX[1], pet?.verticesY[0], pet?.verticesZ[2]]).toEqual([64, -272, 64]);
});

it("a pet in human shape keeps its clothes on until the new ones are there", () => {
  const { asked, files, ports } = wardrobe();
  const npc = new Npc();
  npc.setDefinition(Object.assign(new NpcDefinition(), { bodyModels: Int32Array.of(10, 11) }));
  const cache = new WeakMap();
  const build = () => painted(buildHumanPetModel(npc, definition, walking, ports, cache));
  const wear = (itemId: number) => {
    updateSlot(npc, itemId, 1, { item: ports.item });
    npc.recalculateAppearanceOffset();
  };
  wear(3);
  expect(build()).toEqual([10, 1003]);
  files.add(10);
  wear(4);
  asked.length = 0;
  expect(build()).toEqual([10, 1003]);
  // Here the search stops at the first file that is away; 1004 isn't asked for.
  expect(asked).toEqual([10]);
  files.clear();
  expect(build()).toEqual([10, 1004]);
  build();
  // The last build asks for nothing, as the new clothes are on by then.
  expect(asked).toEqual([10, 10, 1004]);
  // File 1005 counts as cached but can't be fetched. The part is then left out, and the old
  // clothes aren't kept.
  const torn = { ...ports, fetch: (file: number) => (file === 1005 ? null : partOf(file)) };
  wear(5);
  expect(painted(buildHumanPetModel(npc, definition, walking, torn, cache))).toEqual([10]);
});
