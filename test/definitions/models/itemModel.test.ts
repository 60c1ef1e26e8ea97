/*
 * Checks how an item definition is turned into a model, and when the result is kept. The fetch
 * mock writes the model number into x, so the first vertex tells which model was used and how it
 * was scaled or moved. Each setup has a cache of its own, shared by the builds of one test, which
 * is why building twice can show what was kept. Pets take a different route, through the idle
 * sequence of an NPC and its first frame.
 */
import { describe, expect, test, vi } from "vitest";
import { ItemDefinition } from "../../../src/definitions/item";
import {
  buildItemModel,
  ItemModelCache,
  type ItemModelPorts,
} from "../../../src/definitions/models/itemModel";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import type { Model } from "../../../src/rendering/models/model";
import type { SeqFrame } from "../../../src/rendering/models/poses/seqFrame";
import { modelOf, verticesOf } from "../../rendering/modelOf";

const define = (fields: Partial<ItemDefinition>): ItemDefinition =>
  Object.assign(new ItemDefinition(), { id: 5, mesh: 60 }, fields);

function setUp(ports: Partial<ItemModelPorts> = {}) {
  const cache = new ItemModelCache();
  // Each call returns a new model, so identity between two builds can come from the cache alone.
  // The single label 0 lets a frame move all three vertices together.
  const fetch = vi.fn((mesh: number): Model | null =>
    modelOf(
      [
        [mesh, 0, 0],
        [mesh, -100, 0],
        [mesh, 0, 100],
      ],
      [[0, 1, 2]],
      {
        colours: Int16Array.of(100),
        vertexLabels: new Int32Array(3),
      },
    ),
  );
  const all: ItemModelPorts = { fetch, definition: () => null, ...ports };
  const build = (definition: ItemDefinition, amount = 1) =>
    buildItemModel(definition, amount, all, cache);
  return { cache, fetch, build };
}
const first = (model: Model | null) => model && verticesOf(model)[0];

test("an item is built once and picked as a whole", () => {
  const { build, fetch } = setUp();
  const item = define({ scaleX: 64, varn: true });
  const model = build(item);
  // A scale of 128 is full size, so 64 halves the x of 60 to 30.
  expect([first(model), model?.singleTile, model?.coloursX?.length]).toEqual([[30, 0, 0], true, 1]);
  expect(build(item)).toBe(model);
  // The edition flags go along with the mesh number, and the second build must not fetch again.
  expect(fetch.mock.calls).toEqual([[60, { varn: true, is718: false, custom: false, hm3: false }]]);
  // Unlike item 5 above, item 640 is built anew each time.
  expect(build(define({ id: 640 }))).not.toBe(build(define({ id: 640 })));
});

test.each([
  [1, 60],
  [2, 61],
  [4, 61],
  [7, 62],
])("%i of an item look like model %i", (amount, mesh) => {
  const definition = (id: number) => (id < 99 ? define({ id, mesh: id }) : null);
  const { build } = setUp({ definition });
  // The largest size reached decides: 4 is past 2 but short of 5, so model 61 is used. The entry
  // of size 0 doesn't count, or an amount of 1 would lead to item 99, which has no definition.
  const stacks = Int32Array.of(99, 61, 62, 99);
  const item = define({ stacks, stacksSize: Int32Array.of(0, 2, 5, 8) });
  expect(first(build(item, amount))?.[0]).toBe(mesh);
  // The build before may have left a model in the cache; an amount of 8 must still be resolved to
  // item 99 and fail.
  expect(build(item, 8)).toBeNull();
});

test.each<[string, Partial<ItemDefinition>, (model: Model) => unknown, unknown]>([
  [
    "new colours",
    { oldColors: Int32Array.of(100), newColors: Int32Array.of(9) },
    (m) => m.colours?.[0],
    9,
  ],
  ["no new colours", { oldColors: Int32Array.of(100) }, (m) => m.colours?.[0], 100],
  [
    "a texture",
    { oldTextures: Int16Array.of(100), newTextures: Int16Array.of(3) },
    (m) => m.materials?.[0],
    3,
  ],
  [
    "a texture of the game's own",
    { oldTextures: Int16Array.of(100), newTextures: Int16Array.of(3), customTexture: 2 },
    (m) => m.materials?.[0],
    63,
  ],
  ["a tint", { colorChange: [0, 0, 0] }, (m) => m.colours?.[0], 0],
])("%s", (_, fields, look, expected) => {
  const model = setUp().build(define(fields));
  // A failed build shows up as null in the comparison instead of throwing inside the look
  // function.
  expect(model && look(model)).toEqual(expected);
});

describe("pets", () => {
  const frame: SeqFrame = {
    base: { types: Int32Array.of(1), labels: [Int32Array.of(0)] },
    count: 1,
    bases: Int32Array.of(0),
    x: Int32Array.of(40),
    y: Int32Array.of(0),
    z: Int32Array.of(0),
  };

  test("stand like their NPC, at a quarter of its size; an unposed one isn't kept", () => {
    const onUnsupported = vi.fn();
    const idle = Object.assign(new SequenceDefinition(), { primaryFrameIds: Int32Array.of(12) });
    // The first request finds no frame, as if it were still loading; later ones get it.
    const frames = vi.fn((): SeqFrame | null => frame).mockReturnValueOnce(null);
    const { build, cache } = setUp({
      npcIdle: (npc) => npc + 1,
      sequence: (id) => (id === 31 ? idle : null),
      frame: frames,
      onUnsupported,
    });
    const pet = define({ bossPet: 30 });
    // The x of 60 at a quarter is 15. Had this unposed model been kept, the next build would
    // return it and the pet would never take its pose.
    expect([first(build(pet)), cache.size]).toEqual([[15, 0, 0], 0]);
    expect(onUnsupported).toHaveBeenCalledWith("bossPet", pet);
    const posed = build(pet);
    // The frame moves the model by 40 before it is shrunk: (60 + 40) / 4 = 25. The other order
    // would give 55.
    expect([first(posed), posed?.modelHeight, cache.get(5)]).toEqual([[25, 0, 0], 100, posed]);
    expect(frames).toHaveBeenLastCalledWith(12, false);
  });

  test("of an NPC that stands still are kept as they are", () => {
    // An idle animation of -1 means there is no pose to wait for, so the first result can be kept
    // at once.
    const { build } = setUp({ npcIdle: () => -1 });
    const pet = define({ bossPet: 30 });
    expect(build(pet)).toBe(build(pet));
  });
});
