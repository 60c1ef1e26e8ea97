/*
 * Checks the decoding of loc records in the vintage, older and newer editions, together with the
 * steps that follow it: map sprites, patches, copied looks and the choice of a child. Records are
 * written field by field and loaded through one helper, which feeds the same config source to the
 * loader and to the sprite resolvers. Where two formats share a field number, the same bytes go
 * through both loaders and the results are compared side by side. A closing field with a known
 * value shows that the reader was still in step at the end of a record.
 */
import { describe, expect, test } from "vitest";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import { loc } from "../../sample/encode/configs";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_VN,
  GROUP_OBJECT,
} from "../../src/definitions/ConfigSource";
import { loadObject } from "../../src/definitions/loaders/objectLoader";
import {
  GROUP_MAP_FUNCTION_VARN,
  GROUP_MAP_SCENE,
  mapSpriteResolvers,
} from "../../src/definitions/mapSprites";
import { getObjectChild, ObjectDefinition } from "../../src/definitions/object";
import { OBJECT_PATCH_COUNTS, objectPatchFor } from "../../src/definitions/patches/object";
import { VarbitDefinition } from "../../src/definitions/varbit";
import { type Configs, configSource, field, olderCounts, open, record } from "./records";

const VINTAGE = 0;
const MIDDLE = 1;
const sizes = olderCounts(50_000);

/**
 * Without configs the source is empty, so the result comes from the defaults and the patches
 * alone.
 */
const load = (id: number, dataType: number, configs: Configs = {}): ObjectDefinition => {
  const source = configSource(configs);
  return loadObject(id, dataType, source, sizes, mapSpriteResolvers(source));
};

/** Loads a record as that of loc 5 of an edition. */
const loaders = {
  vintage: (bytes: Uint8Array) =>
    load(5, VINTAGE, { [CONFIG_VN]: { [GROUP_OBJECT]: { 5: bytes } } }),
  // The older and the newer loader ask for the same data type. What tells them apart is the config
  // in which the record lies.
  older: (bytes: Uint8Array) => load(5, MIDDLE, { [CONFIG_667]: { [GROUP_OBJECT]: { 5: bytes } } }),
  newer: (bytes: Uint8Array) => load(5, MIDDLE, { [CONFIG_742]: { [GROUP_OBJECT]: { 5: bytes } } }),
};

/**
 * Sets face to 77. The tests look for it to prove that the fields before it were read at their
 * full length.
 */
const LAST = field(69).byte(77);

describe.each(Object.entries(loaders))("a loc of the %s edition", (edition, read) => {
  const isVintage = edition === "vintage";

  test("has a place, looks and options", () => {
    const definition = read(
      record(
        field(2).textNul("Door"),
        field(14).byte(2),
        field(15).byte(3),
        field(23),
        field(24).short(500),
        field(27),
        field(28).byte(8),
        field(29).byte(-5),
        field(30).textNul("Open"),
        field(34).textNul("Hidden"),
        field(61).short(1),
        field(62),
        field(64),
        field(65).short(100),
        field(66).short(101),
        field(67).short(102),
        field(70).short(-1),
        field(71).short(-2),
        field(72).short(-3),
        field(73),
        field(200),
        field(249).byte(0),
        LAST,
      ),
    );
    // The fifth option, "Hidden", becomes null like those that were never set. Moves are signed,
    // so they may be negative, while the 200 and 249 fields are only passed over.
    expect(definition).toMatchObject({
      file: 5,
      dataType: isVintage ? VINTAGE : MIDDLE,
      varnic: isVintage,
      is718: edition === "newer",
      name: "Door",
      sizeX: 2,
      sizeY: 3,
      culling: true,
      sequence: 500,
      clipType: 1,
      decorationDisplacement: 8,
      ambient: -5,
      face: 77,
      mirrored: true,
      shading: false,
      scaleX: 100,
      scaleY: 101,
      scaleZ: 102,
      moveX: -1,
      moveY: -2,
      moveZ: -3,
      obstructs: true,
      interactive: 1,
      supportsItems: 1,
      options: ["Open", null, null, null, null],
    });
  });

  test("has the defaults of its edition, with or without a record", () => {
    const plain = Object.assign(new ObjectDefinition(), {
      file: 5,
      interactive: 0,
      supportsItems: 1,
      varnic: isVintage,
      contourType: isVintage ? -1 : 0,
      is718: edition === "newer",
      dataType: isVintage ? VINTAGE : MIDDLE,
    });
    expect(read(record())).toEqual(plain);
    // A loc's record may stop without an end mark, and even an empty one gives the defaults.
    expect(read(open())).toEqual(plain);
    // The older edition is left out because a loc of its data type that has no record counts as
    // one of the newer build, with is718 set.
    if (edition !== "older") expect(load(5, plain.dataType)).toEqual(plain);
  });

  test("loses its collision when it is hollow, but still holds items", () => {
    // Both fields clear the clip type and solid, but 17 also takes away the support for items,
    // which 74 leaves at 1.
    expect(read(record(field(74)))).toMatchObject({ clipType: 0, solid: false, supportsItems: 1 });
    expect(read(record(field(17)))).toMatchObject({ clipType: 0, solid: false, supportsItems: 0 });
  });
});

test("the first list of models of a vintage record stays", () => {
  // Fields 1 and 6 give each model a type and 5 and 7 don't. In field 1 an entry is a two-byte id
  // and a type byte, so the medium 1 is model 0 of type 1.
  const lists = [
    field(1).byte(3).medium(1).medium(2).medium(3),
    field(5).byte(2).short(8).short(9),
    field(6).byte(1).int(70000).byte(22),
    field(7).byte(1).int(70001),
  ];
  // The empty list in front must not count as the first. After the chosen list all of them follow
  // again, and they must be read to their end without replacing it.
  const first = (index: number) => {
    const { models, modelsType, interactive, face } = loaders.vintage(
      record(field(5).byte(0), lists[index], ...lists, LAST),
    );
    expect(face).toBe(77);
    return { ids: models?.map((group) => [...group]), types: modelsType, interactive };
  };
  // With no options given, the models decide whether the loc is interactive: the typed lists here,
  // of types 1 to 3 and 22, give 0 and the lists without types give 1.
  const typed = { ids: [[0], [0], [0]], types: Int32Array.of(1, 2, 3), interactive: 0 };
  expect(first(0)).toEqual(typed);
  expect(first(1)).toEqual({ ids: [[8], [9]], types: null, interactive: 1 });
  expect(first(2)).toEqual({ ids: [[70000]], types: Int32Array.of(22), interactive: 0 });
  expect(first(3)).toEqual({ ids: [[70001]], types: null, interactive: 1 });
});

test("the last list of models of the middle editions counts", () => {
  // Here models are grouped: a number of groups, then for each its type, its number of ids and the
  // ids. Type 4 holds model 5, and below it type 10 holds 7 and 8.
  const others = field(1).byte(1).byte(4).byte(1).short(5);
  const models = field(5).byte(1).byte(10).byte(2).short(7).short(8);
  // In the older edition a second list of the same shape follows field 5 directly, without a field
  // number of its own. It is read and dropped, so it must stand right behind the models. The newer
  // edition has no such list.
  const lowDetail = new ByteWriter().byte(1).byte(4).byte(1).short(5);
  const older = loaders.older(record(others, models, lowDetail, LAST));
  const newer = loaders.newer(record(others, models, LAST));
  for (const definition of [older, newer]) {
    expect(definition).toMatchObject({ interactive: 1, face: 77 });
    expect(definition.models).toEqual([Int32Array.of(7, 8)]);
    expect(definition.modelsType).toEqual(Int32Array.of(10));
  }
  // An id with its top bit set takes four bytes and gives 70000; the two-byte 32767 means no model
  // and becomes -1.
  const wide = field(1)
    .byte(1)
    .byte(10)
    .byte(2)
    .int(0x80000000 + 70000)
    .short(32767);
  expect(loaders.newer(record(wide)).models).toEqual([Int32Array.of(70000, -1)]);
});

test("the same field may mean something else in the other format", () => {
  // Gives the value of one property as the vintage and then as the older format reads it, and
  // makes sure that both got to the end of the record.
  const read = (key: keyof ObjectDefinition, data: ByteWriter) =>
    [loaders.vintage, loaders.older].map((load) => {
      const definition = load(record(data, LAST));
      expect(definition.face).toBe(77);
      return definition[key];
    });
  expect(read("contourType", field(21))).toEqual([0, 1]);
  // Both multiply the byte, 3 * 256 = 768, but vintage keeps the result as the contour type, while
  // the older format sets type 2 and keeps it as the angle.
  expect(read("contourType", field(81).byte(3))).toEqual([768, 2]);
  expect(read("contourAngle", field(81).byte(3))).toEqual([-1, 768]);
  expect(read("sequence", field(24).short(65535))).toEqual([-1, 65535]);
  // Vintage multiplies by 25 and keeps a signed byte: 4 gives 100, but 6 gives 150, which wraps to
  // 150 - 256 = -106. The older format takes the byte as it is.
  expect(read("contrast", field(39).byte(6))).toEqual([-106, 6]);
  expect(read("contrast", field(39).byte(4))).toEqual([100, 4]);
  // The older format reads colours as signed shorts, so 43072 becomes 43072 - 65536 = -22464.
  const colours = field(40).byte(1).short(43072).short(1);
  expect(read("oldColors", colours)).toEqual([Int32Array.of(43072), Int32Array.of(-22464)]);
  // Both formats read the textures to stay in step, and neither keeps them.
  expect(read("oldTextures", field(41).byte(1).short(1).short(2))).toEqual([null, null]);
  // A varbit, a variable, the default, a count of 1 and then two children. The default goes to the
  // end of the list. Vintage turns 65535 into -1, and the older format keeps the number.
  const children = field(92).short(1).short(65535).short(65535).byte(1).short(4).short(65535);
  expect(read("children", children)).toEqual([
    Int32Array.of(4, -1, -1),
    Int32Array.of(4, 65535, 65535),
  ]);
});

test("some fields are those of one format", () => {
  // Field 79 comes after 78 and replaces the range of 4 by its 6. The id 3 from field 78 stays
  // beside the list of effects.
  const vintage = [
    field(42).short(9),
    field(78).short(3).byte(4).byte(5),
    field(79).short(1).short(2).byte(6).byte(5).byte(1).short(8),
  ];
  expect(loaders.vintage(record(...vintage, LAST))).toMatchObject({
    face: 77,
    fullModelRecolor: 9,
    soundId: 3,
    soundRange: 6,
    soundMax: 2,
    soundEffectIds: Int32Array.of(8),
  });
  // The value of field 171 has its top bit set and takes two bytes, where that of field 170 takes
  // one. Field 162 sets contour type 3 and carries its angle as a full int, so 70000 fits.
  const middle = [
    field(82),
    field(170).byte(5),
    field(171).short(0x8005),
    field(150).textNul("Use"),
    field(162).int(70000),
  ];
  expect(loaders.older(record(...middle, LAST))).toMatchObject({
    face: 77,
    disable: true,
    contourType: 3,
    contourAngle: 70000,
    options: ["Use", null, null, null, null],
  });
});

test("the middle editions name minimap sprites by way of definitions", () => {
  // Scene definitions lie in the config of the older edition, those of map functions in the
  // vintage one. Field 15 of the first function has parts whose length depends on its counts, and
  // must be passed over exactly for field 1 to be found behind it.
  const configs = (bytes: Uint8Array): Configs => ({
    [CONFIG_667]: {
      [GROUP_OBJECT]: { 5: bytes },
      [GROUP_MAP_SCENE]: {
        1: record(field(2).medium(1), field(1).short(40)),
        2: record(field(1).short(41), field(4)),
      },
    },
    [CONFIG_VN]: {
      [GROUP_MAP_FUNCTION_VARN]: {
        1: record(
          field(15).byte(2).long(1n).int(1).byte(1).int(1).short(1),
          field(3).textNul("Bank"),
          field(1).int(0x80000000 + 70000),
        ),
        2: record(field(1).short(32767)),
      },
    },
  });
  // Each record names scene 1 and function 1 first and then the pair under test, so the result
  // shows whether a second field without a sprite clears the first.
  const sprites = (scene: number, icon: number) => {
    const bytes = record(
      ...[field(102).short(1), field(107).short(1)],
      ...[field(102).short(scene), field(107).short(icon)],
    );
    const { mapScene, mapFunction } = load(5, MIDDLE, configs(bytes));
    return [mapScene, mapFunction];
  };
  expect(sprites(1, 1)).toEqual([40, 70000]);
  // Scene 2 has a sprite, 41, but also field 4, and so leaves the earlier 40 in place, just as the
  // unknown scene 9 does. A function without a sprite does replace the earlier one, with -1.
  expect(sprites(2, 2)).toEqual([40, -1]);
  expect(sprites(9, 9)).toEqual([40, -1]);
  // The vintage format holds the sprite numbers in the loc's own record, with no definition in
  // between.
  expect(loaders.vintage(record(field(68).short(3), field(82).short(4)))).toMatchObject({
    mapScene: 3,
    mapFunction: 4,
  });
});

describe("what the client knows better", () => {
  test("is patched, be there a record or not", () => {
    expect(OBJECT_PATCH_COUNTS).toEqual({ varn: 117, new: 12 });
    expect(load(172, VINTAGE)).toMatchObject({ name: "Crystal chest", interactive: 1 });
    // The data type picks the patch table, so the same id is untouched here and has the default
    // name, which is the text "null".
    expect(load(172, MIDDLE).name).toBe("null");
    expect(load(32306, MIDDLE)).toMatchObject({ models: [Int32Array.of(13861)], moveY: -225 });
    expect(load(54000, VINTAGE)).toMatchObject({ clipType: 0, supportsItems: 0, rotateX: 1024 });
    expect(load(26756, VINTAGE)).toMatchObject({ options: null, interactive: 0 });
    expect(load(25017, VINTAGE)).toMatchObject({
      interactive: 1,
      options: ["Push-through", null, null, null, null],
    });
    expect([VINTAGE, MIDDLE].map((type) => load(1727, type).disable)).toEqual([true, false]);
  });

  test("can't be changed through a definition", () => {
    // The loaded colours are a copy, so clearing them must leave the patch as it was for the next
    // load.
    load(54008, VINTAGE).oldColors?.fill(0);
    expect(objectPatchFor(54008, false)?.oldColors?.[0]).toBe(-22464);
    expect(Object.isFrozen(load(172, VINTAGE).options)).toBe(true);
  });

  test("lets some locs come from the newer build on every square", () => {
    const named = record(field(2).textNul("Hole"));
    const configs = {
      [CONFIG_VN]: { [GROUP_OBJECT]: { 10441: record() } },
      [CONFIG_742]: { [GROUP_OBJECT]: { 9295: named, 10441: named } },
    };
    // These locs are asked for as vintage and keep that data type, but their record comes from the
    // newer build, even for 10441, which has a vintage record too. The patch still goes on top and
    // renames 9295.
    const expected = { dataType: VINTAGE, varnic: false, is718: true };
    expect(load(9295, VINTAGE, configs)).toMatchObject({ ...expected, name: "Sinkhole" });
    expect(load(10441, VINTAGE, configs)).toMatchObject({ ...expected, name: "Hole" });
  });

  test("lets some copy the looks of others", () => {
    // Loc 41435 takes its looks from 11435, which is 30000 lower: the name and the width of 3. It
    // keeps its own ambient of 4, and its displacement is 16, not the 1 of the loc that it copies.
    const objects = {
      11435: record(field(2).textNul("Altar"), field(14).byte(3), field(28).byte(1)),
      14838: record(field(2).textNul("Altar")),
      41435: record(field(2).textNul("Copy"), field(29).byte(4)),
    };
    const configs = { [CONFIG_667]: { [GROUP_OBJECT]: objects } };
    expect(load(41435, MIDDLE, configs)).toMatchObject({
      file: 41435,
      name: "Altar",
      sizeX: 3,
      ambient: 4,
      decorationDisplacement: 16,
    });
    // Loc 44838 has no record itself, and gets no name although 14838 exists.
    expect(load(44838, MIDDLE, configs).name).toBe("null");
  });
});

test("a loc appears as the child that a variable picks", () => {
  const parent = Object.assign(new ObjectDefinition(), {
    dataType: 2,
    varnic: true,
    setting: 1,
    children: Int32Array.of(4, 5, -1, 7),
  });
  const varbit = Object.assign(new VarbitDefinition(), { setting: 0, start: 0, end: 3 });
  // The varbit is found only for id 3 of a varnic loc. The child carries the file and data type it
  // was asked for, so a test can tell which one was picked.
  const shown = (definition: ObjectDefinition, ...varps: number[]) =>
    getObjectChild(definition, {
      varps: () => varps,
      varbit: (id, varnic) => (id === 3 && varnic ? varbit : null),
      definition: (file, dataType) => Object.assign(new ObjectDefinition(), { file, dataType }),
    });
  // The last child, 7, is the default. Value 3 lands on it, and 9 and -1, which are outside the
  // list, fall back to it. Value 2 picks -1, which shows nothing.
  const byVarp = [0, 1, 2, 3, 9, -1].map((value) => shown(parent, 0, value)?.file);
  expect(byVarp).toEqual([4, 5, undefined, 7, 7, 7]);
  // A variable that isn't there gives the default, not the first child as it does for an NPC.
  expect(shown(parent)).toMatchObject({ file: 7, dataType: 2 });
  // The varbit reads the lowest four bits of variable 0, which give 1 and so child 5. Variable 1
  // is 0 and would have picked 4. The assignment changes the parent for good, so the checks by
  // variable alone have to come before it.
  expect(shown(Object.assign(parent, { bit: 3 }), 1, 0)?.file).toBe(5);
  // An unknown varbit leaves the default: the varp only counts where no varbit is named.
  expect(shown(Object.assign(parent, { bit: 4 }), 1, 0)?.file).toBe(7);
  // A loc without children stands for itself, and the same object comes back.
  const plain = new ObjectDefinition();
  expect(shown(plain)).toBe(plain);
});

test("the sample world's locs are read as they were written", () => {
  // This ties the sample world's encoder to the loader: a slope given as a flag must come back as
  // contour type 0, and the one option must fill the first of five places.
  const options = ["Chop down"];
  expect(
    loaders.vintage(loc({ name: "Tree", model: 3, size: [2, 1], options, onSlope: true })),
  ).toMatchObject({
    name: "Tree",
    sizeX: 2,
    sizeY: 1,
    interactive: 1,
    contourType: 0,
    clipType: 2,
    models: [Int32Array.of(3)],
    options: ["Chop down", null, null, null, null],
  });
});
