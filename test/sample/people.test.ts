// The sample world's people as the client puts them together and moves them.
import { expect, test } from "vitest";
import { people } from "../../sample/content/people/records";
import { villagerKinds } from "../../sample/content/people/villagers";
import { world } from "../../sample/content/world";
import { encodeModel } from "../../sample/encode/model";
import { Neighbours } from "../../sample/server/world/Neighbours";
import { Scene } from "../../sample/server/world/Scene";
import { decodeModel } from "../../src/rendering/models/files/modelDecode";
import type { Model } from "../../src/rendering/models/model";
import { mergeModels } from "../../src/rendering/models/modelMerge";
import {
  applyFrame,
  createBones,
  newSkeleton,
} from "../../src/rendering/models/poses/modelAnimate";
import { decodeFrameGroup } from "../../src/rendering/models/poses/seqFrame";
import { verticesOf } from "../rendering/modelOf";

/** The length of each face's first side. */
function sidesOf(model: Model): number[] {
  const vertices = verticesOf(model);
  // One side per face is enough here: a part that comes away pulls the faces at the joint long.
  return Array.from({ length: model.trianglesCount }, (_, face) => {
    const [a, b] = [vertices[model.trianglesX[face]], vertices[model.trianglesY[face]]];
    return Math.hypot(...a.map((place, axis) => place - b[axis]));
  });
}

const MILA = 8;

/**
 * People made of a single model have no joints between parts that could open.
 */
const inParts = [...villagerKinds.values()].filter(({ models = [] }) => models.length > 1);

test.each(inParts)("$name stays in one piece", ({ models = [], gait = -1 }) => {
  const bodies = models.map((id) => {
    const mesh = people.models.get(id);
    if (!mesh) throw new Error(`there is no model ${id}`);
    return decodeModel(encodeModel(mesh), false);
  });
  // Merged from the same models in the same order as below, so that a face has the same index at
  // rest and in motion.
  const atRest = sidesOf(mergeModels(bodies));
  const { stands = -1, walks = -1 } = people.gaits.get(gait) ?? {};
  for (const motion of [stands, walks]) {
    const group = people.motions.get(motion)?.group ?? -1;
    const frames = decodeFrameGroup(group, people.frames.get(group) ?? new Uint8Array(), false);
    // Without frames the loop below would check nothing and the test would pass.
    expect(frames.size).toBeGreaterThan(1);
    for (const frame of frames.values()) {
      // Merged anew for every frame, because applyFrame moves the vertices of the model that it
      // gets. A reused model would pile one pose on top of another.
      const model = mergeModels(bodies);
      const skeleton = newSkeleton();
      createBones(model, skeleton);
      applyFrame(model, skeleton, frame);
      const stretched = sidesOf(model).map((side, face) => side - atRest[face]);
      // Skirts and elbows give a little.
      expect(Math.max(...stretched)).toBeLessThan(45);
    }
  }
});

test("a dog walks one step behind, and stands beside", () => {
  const [realm] = world.realms;
  const scene = new Scene(realm, world.arrival);
  // Picks whoever follows somebody and the one listed directly before, so an owner has to stand
  // right ahead of the dog in the world's list.
  const pair = world.villagers.filter(({ follows }, at, all) => follows || all[at + 1]?.follows);
  // Each has Neighbours of its own, so that their steps can be read separately.
  const [owner, dog] = pair.map((one) => new Neighbours([one], () => realm.map));
  const tilesOf = (neighbours: typeof owner) => {
    // Reading the steps is what moves time on, so this may be called just once per round for each
    // of the two.
    const { known, added } = neighbours.tick(world.arrival, scene);
    return { steps: known.flatMap((one) => (one === "left" ? [] : (one.steps ?? []))), added };
  };
  const ahead: number[] = [];
  const behind: number[] = [];
  for (let tick = 0; tick < 100; tick++) {
    ahead.push(...tilesOf(owner).steps);
    behind.push(...tilesOf(dog).steps);
    // After owner's steps 2, 2, 4 the dog has made 2, 2. Checked after every tick, this also shows
    // that the dog is never two steps behind, and that it stands while its owner does.
    expect(behind).toEqual(ahead.slice(0, -1));
  }
  // Two who never moved would fulfil the check above as well.
  expect(behind.length).toBeGreaterThan(20);
});

test("who speaks with a player stays until it is over, and her dog waits with her", () => {
  const [realm] = world.realms;
  const scene = new Scene(realm, world.arrival);
  const villagers = new Neighbours(world.villagers, () => realm.map);
  const mila = villagers.all.find(({ index }) => index === MILA);
  const dog = villagers.all.find(({ keepsTimeWith }) => keepsTimeWith === MILA);
  const live = (ticks: number) => {
    for (let tick = 0; tick < ticks; tick++) villagers.tick(world.arrival, scene);
  };
  const places = () => [mila?.spot, dog?.spot];
  live(6);
  const met = places();
  villagers.hold(MILA, true, { turnsTo: { player: 1 } });
  live(1);
  // The turn is news in the tick after hold, so it has to be read before time goes on.
  expect(mila?.news).toEqual({ turnsTo: { player: 1 } });
  live(40);
  // Forty ticks are far more than the twelve that are enough for a move once she is let go.
  expect(places()).toEqual(met);
  villagers.hold(MILA, false, { turnsTo: "nobody" });
  live(12);
  expect(places()).not.toEqual(met);
});
