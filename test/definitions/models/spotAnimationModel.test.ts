/*
 * Checks how spot animation definitions become models: the base model that is built and cached,
 * its merging onto a body, and its use in projectiles, thrown items and graphics on tiles. The
 * setup hands out a fresh cache and mocked ports, whose one sequence moves a model along x by a
 * different amount in each frame. The expected vertices therefore show which frame was applied and
 * which lifts, scales and turns came with it. The mocks also count fetches and reports of
 * unsupported animation, so tests that pass one cache to several builds see what is kept between
 * them.
 */
import { describe, expect, test, vi } from "vitest";
import { ItemDefinition } from "../../../src/definitions/item";
import {
  mergeSpotAnimation,
  SpotAnimationModelCache,
  type SpotMergeOptions,
  type SpotModelPorts,
  spotAnimationModel,
} from "../../../src/definitions/models/spotAnimationModel";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import { SpotAnimationDefinition } from "../../../src/definitions/spotAnimation";
import type { Model } from "../../../src/rendering/models/model";
import { light } from "../../../src/rendering/models/modelLight";
import { decodeSkeletonBase, SkeletalFrameSet } from "../../../src/rendering/models/poses/skeleton";
import {
  buildAreaGraphicModel,
  buildItemProjectileModel,
  buildProjectileModel,
} from "../../../src/scene/graph/effectModel";
import { partOf, shiftFrame } from "../../entities/bodyParts";
import { verticesOf } from "../../rendering/modelOf";
import { identity } from "../../rendering/plainMatrix";
import { constant, frameSetFile, skeletonFile } from "../skeletalFiles";

const MESH = 10;
const SEQUENCE = 7;

/**
 * The given fields are assigned last, so a case can replace the id or the mesh that is set here.
 */
const define = (fields: Partial<SpotAnimationDefinition> = {}): SpotAnimationDefinition =>
  Object.assign(new SpotAnimationDefinition(), { id: 5, mesh: MESH }, fields);

/** The animation's frames move the model by 40 and by 70. */
function setUp(changes: Partial<SequenceDefinition> = {}) {
  const cache = new SpotAnimationModelCache();
  const frames = { primaryFrameIds: Int32Array.of(40, 70) };
  // The changes come after the frames, so a test can put another frame list in their place.
  const sequence = Object.assign(new SequenceDefinition(), frames, changes);
  const fetch = vi.fn((file: number): Model | null => partOf(file));
  const onUnsupported = vi.fn();
  const ports: SpotModelPorts = {
    fetch,
    sequence: (id) => (id === SEQUENCE ? sequence : null),
    frame: shiftFrame,
    onUnsupported,
  };
  return { cache, fetch, onUnsupported, ports };
}
const firstOf = (model: Model | null) => model && verticesOf(model)[0];
const animated = { sequences: { id: SEQUENCE } };
const skeletal = { skeletalId: 3 };

test("a base model is built once for each edition, when its file is there", () => {
  const { cache, fetch, ports } = setUp();
  // The file is missing for one call only. If that null were cached, the second call below would
  // still get it.
  fetch.mockReturnValueOnce(null);
  const red = define({ oldColors: Int32Array.of(MESH), newColors: Int32Array.of(99) });
  expect(spotAnimationModel(red, false, ports, cache)).toBeNull();
  const model = spotAnimationModel(red, false, ports, cache);
  expect(model?.colours?.[0]).toBe(99);
  expect(spotAnimationModel(red, false, ports, cache)).toBe(model);
  expect(spotAnimationModel(red, true, ports, cache)).not.toBe(model);
  // The failed try, the first edition and the second edition fetch once each, which makes 3, while
  // the repeated call is served from the cache. The null took no entry, so 2 models are held.
  expect([fetch.mock.calls.length, cache.size]).toEqual([3, 2]);
});

describe("a graphic on a body", () => {
  const onBody: SpotMergeOptions = {
    cursor: 1,
    graphicHeight: 100,
    shareColours: true,
    shareAlpha: false,
    shareMaterials: true,
    fixedLift: true,
    allowSkeletal: true,
  };
  const body = partOf(1);
  // One body, lit once, serves all cases of this group. Their counts and vertex positions hold
  // only as long as a merge leaves it unchanged.
  light(body, 64, 768, -50, -10, -50);
  // A call without a scene gets a setup of its own, so it can't be served a base model that
  // another case built. Passing a scene lets a test share the cache and read the mocks afterwards.
  const merge = (
    fields: Partial<SpotAnimationDefinition>,
    options: Partial<SpotMergeOptions> = {},
    { cache, ports } = setUp(),
  ) => mergeSpotAnimation(body, define(fields), { ...onBody, ...options }, ports, cache);

  // In the first case cursor 1 picks the frame of 70 and a scale of 128 is full size, so x is 70 *
  // 64 / 128 = 35 and y is (-10 - 100) * 256 / 128 = -220. Scaling before the lift would give a y
  // of -120 instead. With two frames, cursor 2 is past the end and just the lift remains. Id 1228
  // stands 400 above its rest at -10, but only while fixedLift is set.
  test.each<[string, Partial<SpotAnimationDefinition>, Partial<SpotMergeOptions>, number[]]>([
    ["lifted, posed and then scaled", { ...animated, scaleX: 64, scaleY: 256 }, {}, [35, -220, 0]],
    ["at rest beyond its last frame", animated, { cursor: 2 }, [0, -110, 0]],
    ["at a height of its own", { id: 1228 }, {}, [0, -410, 0]],
    ["no higher than others on NPCs", { id: 1228 }, { fixedLift: false }, [0, -110, 0]],
  ])("is %s", (_, fields, options, expected) => {
    const model = merge(fields, options);
    expect(model.trianglesCount).toBe(2);
    // The vertices of the body come first.
    expect(verticesOf(model)[3]).toEqual(expected);
  });

  test("isn't there without its model", () => {
    const scene = setUp();
    scene.fetch.mockReturnValue(null);
    // The very same body has to come back, not a copy of it.
    expect(merge({}, {}, scene)).toBe(body);
  });

  test("that moves by bones rests, which players' are reported for", () => {
    // The scene has no skeletalFrameSet port, so the bones can't be posed. Both merges fall back
    // to the lifted rest position, and the two together give a single report.
    const scene = setUp({ ...skeletal, primaryFrameIds: Int32Array.of(-1) });
    const places = [false, true].map(
      (allowSkeletal) => verticesOf(merge(animated, { allowSkeletal }, scene))[3],
    );
    expect(places).toEqual([
      [0, -110, 0],
      [0, -110, 0],
    ]);
    expect(scene.onUnsupported.mock.calls).toEqual([["skeletal"]]);
  });
});

describe("effects", () => {
  const flying = { frame: 0, recolour: -1, rotationX: 0 };
  const playing = { flow: 0, expired: false, scale: 128, rotation: 0 };

  test("one in flight is pitched, and may have another colour than the next", () => {
    const { cache, ports } = setUp();
    const build = (changes: Partial<typeof flying>) =>
      buildProjectileModel({ ...flying, ...changes }, define(animated), ports, cache);
    // The frame of 40 puts the first vertex at [40, -10, 0]. A pitch of 512 is a quarter turn
    // about the x axis, so the height of -10 moves into z and x stays.
    const white = build({ recolour: 127, rotationX: 512 });
    expect([firstOf(white), white?.colours?.[0]]).toEqual([[40, 0, -10], 127]);
    // Built from the same cache as the one before. A recolour of -1 keeps the mesh's own colour,
    // which would already be 127 if the first build had painted the cached model.
    const plain = build({ frame: 1 });
    expect([firstOf(plain), plain?.colours?.[0]]).toEqual([[70, -10, 0], MESH]);
    expect(plain?.coloursX).not.toEqual(white?.coloursX);
  });

  test("a thrown item has a size of its own, and the item stays as it is", () => {
    const item = partOf(MESH);
    // A scale of 256 doubles the height from -10 to -20. The source item must keep its vertices
    // and colour and stay unlit, hence the null coloursX below.
    const thrown = { ...flying, recolour: 127, scale: 256 };
    const model = buildItemProjectileModel(thrown, new ItemDefinition(), item);
    expect([firstOf(model), model.colours?.[0]]).toEqual([[0, -20, 0], 127]);
    expect([firstOf(item), item.colours?.[0], item.coloursX]).toEqual([[0, -10, 0], MESH, null]);
  });

  // Frame 40 gives [40, -10, 0] before any change, and 256 doubles both numbers. A scale of 0
  // counts as full size, and a definition's rotation of 45 turns nothing. In the last case the two
  // rotations together carry the 40 from x to z.
  test.each<[string, Partial<typeof playing>, Partial<SpotAnimationDefinition>, number[]]>([
    ["as it is", {}, { rotation: 45 }, [40, -10, 0]],
    ["at rest once it has expired", { expired: true }, {}, [0, -10, 0]],
    ["twice as large", { scale: 256 }, {}, [80, -20, 0]],
    ["no smaller for a scale of 0", { scale: 0 }, {}, [40, -10, 0]],
    ["turned by both its turns", { rotation: 2 }, { rotation: 90 }, [0, -10, 40]],
  ])("one on a tile is %s", (_, changes, fields, expected) => {
    const { cache, ports } = setUp();
    const definition = define({ ...animated, ...fields });
    const model = buildAreaGraphicModel({ ...playing, ...changes }, definition, ports, cache);
    expect(firstOf(model)).toEqual(expected);
  });

  test("bones move them where the frames are there", () => {
    const { cache, fetch, ports, onUnsupported } = setUp(skeletal);
    // Vertex n is bound to the entries from offsets[n] up to offsets[n + 1], so just the first
    // vertex follows bone 0. That is the vertex which firstOf reads.
    const weights = {
      offsets: Int32Array.of(0, 1, 1, 1),
      bones: Int32Array.of(0),
      scales: Int32Array.of(255),
    };
    fetch.mockReturnValue({ ...partOf(MESH), skeletal: weights });
    const shift = { type: 1, target: 0, component: 4, curve: constant(30) };
    const base = decodeSkeletonBase(skeletonFile({ bones: [{ parent: -1, rest: [identity] }] }));
    const frames = new SkeletalFrameSet(base, frameSetFile([shift]), 3);
    const build = (more: Partial<SpotModelPorts>) =>
      firstOf(buildAreaGraphicModel(playing, define(animated), { ...ports, ...more }, cache));
    // The sequence still lists the frames 40 and 70, yet neither build moves by them, because its
    // skeletal id comes first. Without a frame set the model rests and is reported; with one, the
    // constant curve of 30 moves it along x and adds no report.
    expect(build({})).toEqual([0, -10, 0]);
    expect(build({ skeletalFrameSet: (id) => (id === 3 ? frames : null) })).toEqual([30, -10, 0]);
    expect(onUnsupported.mock.calls).toEqual([["skeletal"]]);
  });
});
