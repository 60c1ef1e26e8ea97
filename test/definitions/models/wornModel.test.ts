/*
 * Checks how the models of worn items and of body parts are fetched, merged, moved and recoloured.
 * The mocked fetch gives each file a model whose colour and height equal its number, so the
 * colours of a result tell which files went into it and in what order, and its first corner tells
 * how it was shifted, scaled or turned. Reports of unusable palettes are read from a second mock.
 * The last group also reads identity kits from bytes before it builds bodies from them.
 */
import { describe, expect, test, vi } from "vitest";
import { CONFIG_667, GROUP_IDENTITY_KIT } from "../../../src/definitions/ConfigSource";
import { IdentityKitDefinition, loadIdentityKit } from "../../../src/definitions/identityKit";
import { ItemDefinition } from "../../../src/definitions/item";
import {
  buildItemBody,
  buildKitBody,
  FEMALE,
  MALE,
  type WornModelPorts,
} from "../../../src/definitions/models/wornModel";
import type { Model } from "../../../src/rendering/models/model";
import { partOf } from "../../entities/bodyParts";
import { verticesOf } from "../../rendering/modelOf";
import { configSource, field, open, record } from "../records";

const MISSING = 404;
const define = (fields: Partial<ItemDefinition>): ItemDefinition =>
  Object.assign(new ItemDefinition(), { maleModel1: 10 }, fields);

/**
 * Built anew for each call, so reports never add up between cases. With satisfies the mocks keep
 * their own types, which lets a test read mock.calls.
 */
function ports() {
  const onUnsupported = vi.fn();
  const fetch = vi.fn((file: number) => (file === MISSING ? null : partOf(file)));
  return { fetch, onUnsupported } satisfies WornModelPorts;
}
const coloursOf = (model: Model | null) => model?.colours && [...model.colours];
const cornerOf = (model: Model | null) => model && verticesOf(model)[0];

describe("worn items", () => {
  // A third model counts only if a second is named. In the third case the second is named but its
  // file is missing, so 12 still joins 10. A missing first file leaves nothing at all, even with a
  // second one present.
  test.each<[string, Partial<ItemDefinition>, number, number[] | undefined]>([
    ["all three models", { maleModel2: 11, maleEmblem: 12 }, MALE, [10, 11, 12]],
    ["no third without a second", { maleEmblem: 12 }, MALE, [10]],
    ["what is there", { maleModel2: MISSING, maleEmblem: 12 }, MALE, [10, 12]],
    ["nothing without the first", { maleModel1: MISSING, maleModel2: 11 }, MALE, undefined],
    ["nothing for a gender without models", {}, FEMALE, undefined],
    ["the man's for a third gender", {}, 2, [10]],
  ])("show %s", (_, fields, gender, expected) => {
    expect(coloursOf(buildItemBody(define(fields), gender, ports())) ?? undefined).toEqual(
      expected,
    );
  });

  // The corner that is looked at is as high as the model's number.
  test.each<[string, Partial<ItemDefinition>, number, readonly number[]]>([
    ["moved", { maleOffsetX: 1, maleOffsetY: 2, maleOffsetZ: 3 }, MALE, [1, -128, 3]],
    ["not moved", { maleOffsetX: 1 }, 2, [0, -10, 0]],
    ["nudged", { maleModel1: 64000, maleOffsetX: 1 }, MALE, [1, -64000 - 118 + 3, 3]],
    ["turned", { switchHands: true, maleOffsetX: 9 }, MALE, [-9, -128, 0]],
    [
      "made for the other hand",
      { custom: true, maleModel1: 98646, maleOffsetX: 9 },
      MALE,
      [-9, -98646 - 118, 0],
    ],
    ["of another edition", { maleModel1: 98646, maleOffsetX: 9 }, MALE, [9, -98646 - 118, 0]],
    ["tall", { id: 14991, scaleX: 64, scaleY: 64, maleOffsetX: 8 }, MALE, [4, -133, 0]],
    ["tall by its slot", { id: 60000, slot: 7 }, MALE, [0, -133, 0]],
    ["as tall as it is", { id: 60000, slot: 4, scaleY: 64 }, MALE, [0, -128, 0]],
  ])("can be %s", (_, fields, gender, expected) => {
    // A man's model 10 is lowered from -10 by 118 to -128, and the item's own maleOffsetY of 2
    // doesn't show. Model 64000 gets 3 more on y and z. Turning comes after the offset, so 9
    // becomes -9, and model 98646 is turned only with custom set. In the tall case x is 8 * 64 /
    // 128 = 4, but y is -133 and not the -64 that scaleY would give. The third gender wears the
    // man's model without his offsets.
    const options = { offsets: gender === MALE ? { maleY: -118 } : {} };
    expect(cornerOf(buildItemBody(define(fields), gender, ports(), options))).toEqual(expected);
  });

  test("take the colours that they are given, and tell of those that lack", () => {
    const item = define({ oldColors: Int32Array.of(5, 10), newColors: Int32Array.of(6, 7) });
    // Leaving the argument out and passing null differ: the first uses the item's own new colours,
    // the second counts as a palette that is lacking.
    const paint = (newColours?: readonly number[] | null) => {
      const all = ports();
      const options = newColours === undefined ? {} : { newColours };
      const [colour] = coloursOf(buildItemBody(item, MALE, all, options)) ?? [];
      return [colour, ...all.onUnsupported.mock.calls.flat()];
    };
    expect(paint()).toEqual([7]);
    // The model's colour 10 is the second entry of oldColors, so it takes the second new colour: 7
    // from the item, or 9 from the given list.
    expect(paint([8, 9])).toEqual([9]);
    expect(paint(null)).toEqual([10, "nullPalette"]);
    // A list of one has nothing for the second entry, so the model keeps its 10 and the shortage
    // is reported.
    expect(paint([8])).toEqual([10, "shortPalette"]);
  });
});

describe("parts of the body", () => {
  const kitFrom = (bytes: Uint8Array) =>
    loadIdentityKit(3, configSource({ [CONFIG_667]: { [GROUP_IDENTITY_KIT]: { 3: bytes } } }));

  test("are read from the cache", () => {
    const kit = kitFrom(
      record(
        field(1).byte(4),
        field(2).byte(2).short(70).short(65535),
        field(3),
        field(40).byte(1).short(65535).short(9),
        field(41).byte(1).short(65535).short(3),
        field(50),
        field(64).short(12),
      ),
    );
    // The number 65535 stays as it is among models and colours, but becomes -1 among textures,
    // which are kept as signed 16-bit numbers. Field 64 fills the last of the five head models,
    // and those without a field stay -1.
    expect(kit).toEqual(
      Object.assign(new IdentityKitDefinition(), {
        part: 4,
        shown: true,
        bodyModels: Int32Array.of(70, 65535),
        oldColors: Int32Array.of(65535),
        newColors: Int32Array.of(9),
        oldTextures: Int16Array.of(-1),
        newTextures: Int16Array.of(3),
        headModels: Int32Array.of(-1, -1, -1, -1, 12),
      }),
    );
    // Field 65 would be head model 5, one past the last index of 4, so it is refused. A kit
    // without a record comes out with the defaults.
    expect(() => kitFrom(open(field(65)))).toThrow("head model 5");
    expect(loadIdentityKit(3, configSource())).toEqual(new IdentityKitDefinition());
  });

  test("are made of the models that are there", () => {
    const build = (...files: readonly number[]) => {
      const kit = Object.assign(new IdentityKitDefinition(), {
        bodyModels: Int32Array.from(files),
        oldColors: Int32Array.of(10),
        newColors: Int32Array.of(7),
      });
      return coloursOf(buildKitBody(kit, ports())) ?? null;
    };
    // Missing files are left out and the recolouring still applies, so 10 and 12 give 7 and 12.
    // With no file found or none listed there is no body.
    expect([build(10, MISSING, 12), build(MISSING), build()]).toEqual([[7, 12], null, null]);
  });
});
