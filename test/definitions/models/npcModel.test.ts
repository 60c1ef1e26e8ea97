/*
 * Checks how an NPC's body is assembled from parts, posed, scaled and tinted, and what is reported
 * when it can't be. The body is kept at rest in a cache by NPC type, and poses are applied to a
 * copy. The frame helper shifts vertices by the frame's number, so x shows which frames took part.
 * The callback for misses records a cause, which lets the tests tell apart reasons that all end in
 * null.
 */
import { expect, it, vi } from "vitest";
import {
  buildNpcHeadModel,
  buildNpcModel,
  NpcModelCache,
  type NpcModelPorts,
  type NpcPose,
  REST_POSE,
} from "../../../src/definitions/models/npcModel";
import { NpcDefinition } from "../../../src/definitions/npc";
import { changeColour } from "../../../src/rendering/models/modelLight";
import { partOf, SECOND_LABEL_MASK, shiftFrame } from "../../entities/bodyParts";

const define = (fields: Partial<NpcDefinition>): NpcDefinition =>
  Object.assign(new NpcDefinition(), { type: 1, bodyModels: Int32Array.of(100) }, fields);

function setUp(ports: Partial<NpcModelPorts> = {}) {
  const cache = new NpcModelCache();
  const onMiss = vi.fn();
  const all: NpcModelPorts = {
    fetch: partOf,
    definition: () => null,
    childSlot: () => -1,
    frame: shiftFrame,
    onMiss,
    ...ports,
  };
  // A test names just the parts of the pose it cares about; the rest comes from the pose at rest.
  const build = (definition: NpcDefinition, pose: Partial<NpcPose> = {}) =>
    buildNpcModel(definition, all, cache, { ...REST_POSE, ...pose });
  const causes = () => onMiss.mock.calls.map(([cause]) => cause);
  return { all, cache, build, causes };
}

it("poses a copy, and keeps the body at rest", () => {
  const { build, cache } = setUp();
  const npc = define({ size: 1 });
  const pose = { primaryFrame: 10, secondaryFrame: 50, interleave: SECOND_LABEL_MASK };
  const acting = build(npc, pose);
  // The first vertex follows the primary frame by 10. The second starts at 128 and belongs to the
  // masked label, so it follows the secondary frame: 128 + 50 = 178.
  expect(acting?.verticesX.slice(0, 3)).toEqual(Int32Array.of(10, 178, 0));
  expect(acting?.singleTile).toBe(true);
  // Two of four ticks have passed, so the shift lies midway between the frames: 10 + (30 - 10) * 2
  // / 4 = 20.
  const halfWay = build(npc, { primaryFrame: 10, nextFrame: 30, cycle1: 4, cycle2: 2 });
  expect(halfWay?.verticesX[0]).toBe(20);
  // Two poses have gone before; an x of 0 proves that neither was written into the kept body.
  expect(build(npc)?.verticesX[0]).toBe(0);
  expect(cache.get(1)?.model.triangleAlpha).toBeNull();
});

// With idle animations off, hm2 stands still just when the current animation is the idle one, 5.
// Another animation still plays, and so does the same one under varn.
it.each([
  { arm: "hm2", currentAnimation: 5, x: 0 },
  { arm: "hm2", currentAnimation: 6, x: 10 },
  { arm: "varn", currentAnimation: 5, x: 10 },
] as const)("without idle animations, $arm animation $currentAnimation moves by $x", (shown) => {
  const { build } = setUp({ idleAnimations: () => false });
  const { arm, currentAnimation, x } = shown;
  const model = build(define({ idle: 5 }), { arm, currentAnimation, primaryFrame: 10 });
  expect(model?.verticesX[0]).toBe(x);
});

// 128 is full size. A scaleZ of 128 lets depth follow scaleXZ, as the second row shows, and the
// 200 of the first has no effect while the other two are at 128.
it.each([
  { scale: [128, 128, 200], size: [128, 100, 128] },
  { scale: [256, 128, 128], size: [256, 100, 256] },
  { scale: [256, 64, 64], size: [256, 50, 64] },
])("a scale of $scale makes it $size", ({ scale: [scaleXZ, scaleY, scaleZ], size }) => {
  const model = setUp().build(define({ scaleXZ, scaleY, scaleZ }));
  expect([model?.verticesX[1], model?.modelHeight, model?.verticesZ[2]]).toEqual(size);
});

it("asks for all missing files at once, and builds when they are there", () => {
  let isThere = false;
  const cached = vi.fn((file: number) => file === 100 || isThere);
  const { build, causes } = setUp({ cached });
  const npc = define({ bodyModels: Int32Array.of(101, 100, 102) });
  expect(build(npc)).toBeNull();
  // The search doesn't stop at 101, the first one missing. Otherwise the files would be requested
  // one per attempt, and the NPC would appear later.
  expect(cached.mock.calls.map(([file]) => file)).toEqual([101, 100, 102]);
  expect(causes()).toEqual(["not-resident"]);
  isThere = true;
  expect(build(npc)?.trianglesCount).toBe(3);
});

it("an NPC with a damaged part isn't tried again in every frame", () => {
  const fetch = vi.fn((file: number) => (file === 101 ? null : partOf(file)));
  const { build, causes } = setUp({ fetch, cached: () => true });
  const npc = define({ bodyModels: Int32Array.of(100, 101) });
  expect([build(npc), build(npc)]).toEqual([null, null]);
  // The miss is reported for both builds, but the two fetches all belong to the first: the failure
  // itself is remembered.
  expect(causes()).toEqual(["fetch-null", "fetch-null"]);
  expect(fetch).toHaveBeenCalledTimes(2);
});

// A slot past the end or of -1 falls back to the last child, here 40. A slot of null shows nothing
// at all, so there is no height.
it.each([
  { slot: 0, height: 30 },
  { slot: 1, height: 40 },
  { slot: 2, height: 40 },
  { slot: -1, height: 40 },
  { slot: null, height: undefined },
])("child slot $slot shows the child $height high", ({ slot, height }) => {
  const definition = (id: number) => define({ type: id, bodyModels: Int32Array.of(id) });
  const { build } = setUp({ definition, childSlot: () => slot });
  expect(build(define({ children: Int32Array.of(30, 40) }))?.modelHeight).toBe(height);
});

it("an NPC that turns into itself isn't drawn", () => {
  const npc = define({ children: Int32Array.of(1) });
  // The default child slot of -1 picks the last child, which is this same NPC; following it
  // without a check would never end.
  const { build, causes } = setUp({ definition: () => npc });
  expect(build(npc)).toBeNull();
  expect(causes()).toEqual(["child"]);
});

it("tints the body before its colours are replaced, and the head after", () => {
  const { all, cache, build } = setUp();
  const [from, to] = [5000, 9000];
  const tinted = [0.5, 0.5, 0.5];
  const npc = define({
    bodyModels: Int32Array.of(from),
    headModels: Int32Array.of(from),
    oldColors: Int32Array.of(from),
    newColors: Int32Array.of(to),
    colorChange: tinted,
  });
  build(npc);
  // Once tinted, the colour no longer equals 5000, so the replacement finds nothing to change. In
  // the head the replacement comes first, and the tint then works on 9000.
  expect(cache.get(1)?.model.colours?.[0]).toBe(changeColour(from, tinted));
  expect(buildNpcHeadModel(npc, all)?.colours?.[0]).toBe(changeColour(to, tinted));
});
