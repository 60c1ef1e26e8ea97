/*
 * Writes item records field by field, decodes them in the four formats and compares the results.
 * The helper decode picks the decoder for a format, and changes keeps only what a record altered,
 * so the expectations also prove that no other property moved. What the formats have in common is
 * tested for each in turn; after that come their differences, the fields they refuse and the rules
 * applied once decoding is done.
 */
import { isDeepStrictEqual } from "node:util";
import { describe, expect, test } from "vitest";
import type { ByteWriter } from "../../sample/encode/ByteWriter";
import { applyPostRules, ItemDecodeError, ItemDefinition } from "../../src/definitions/item";
import { decodeItem, decodeItem876 } from "../../src/definitions/itemFormats";
import { field, open, record } from "./records";

type Format = "vintage" | "older" | "newer" | "newest";

function decode(format: Format, bytes: Uint8Array): ItemDefinition {
  const item = new ItemDefinition();
  // The id shows up in the messages of decoding errors, which the tests below compare.
  item.id = 7;
  item.is718 = format === "newer";
  if (format === "newest") return decodeItem876(item, bytes);
  return decodeItem(item, bytes, format !== "vintage");
}

/** What a record changes about an item. */
function changes(format: Format, ...fields: ByteWriter[]): Record<string, unknown> {
  const defaults = Object.entries(decode(format, record()));
  const item: Record<string, unknown> = { ...decode(format, record(...fields)) };
  // The defaults come from an empty record of the same format. Comparing deeply matters because
  // arrays are made anew for each item.
  for (const [name, value] of defaults) {
    if (isDeepStrictEqual(item[name], value)) delete item[name];
  }
  return item;
}

const FORMATS: readonly Format[] = ["vintage", "older", "newer", "newest"];

describe.each(FORMATS)("a %s record", (format) => {
  const isWide = format === "newer" || format === "newest";
  // The wide formats take a model id as four bytes with the top bit set, the others as a short.
  // The tests expect the plain id back, so the decoder has to take that bit off.
  const model = (number: number, id: number) =>
    isWide ? field(number).int(id + 0x8000_0000) : field(number).short(id);

  test("tells looks and worth", () => {
    // Field 103 fills the fourth of ten places, index 3, with item 900; its amount of 25 goes to
    // the same index of stacksSize.
    const stack = [0, 0, 0, 900, 0, 0, 0, 0, 0, 0];
    // One record sets nearly everything and so pins the widths and signs: 40000 and 65535 stay
    // positive, while the offsets -3 and -4 are signed. The contrast is stored times five, -2
    // becoming -10, and an item action called Hidden is kept as text.
    expect(
      changes(
        format,
        ...[model(1, 5000), field(2).textNul("Helm"), field(4).short(40000), field(5).short(1)],
        ...[
          field(6).short(2),
          field(7).short(-3),
          field(8).short(-4),
          field(11),
          field(12).int(-5),
        ],
        ...[field(16), model(24, 6), model(26, 7), field(36).textNul("Hidden")],
        ...[field(40).byte(2).short(1).short(65535).short(2).short(4), field(65)],
        ...[model(78, 8), model(79, 9), model(90, 10), model(91, 11), model(92, 12), model(93, 13)],
        ...[field(95).short(14), field(97).short(15), field(98).short(65535)],
        ...[field(103).short(900).short(25), field(110).short(16), field(111).short(17)],
        ...[field(112).short(18), field(113).byte(-19), field(114).byte(-2), field(115).byte(200)],
        field(249).byte(2).byte(1).medium(1).textNul("x").byte(0).medium(2).int(3),
      ),
    ).toEqual({
      mesh: 5000,
      name: "Helm",
      zoom: 40000,
      rotationX: 1,
      rotationY: 2,
      offsetX: -3,
      offsetY: -4,
      stackable: true,
      value: -5,
      members: true,
      maleModel2: 6,
      femaleModel2: 7,
      actions: [null, "Hidden", null, null, "Drop"],
      oldColors: Int32Array.of(1, 2),
      newColors: Int32Array.of(65535, 4),
      tradeable: true,
      maleEmblem: 8,
      femaleEmblem: 9,
      maleHead: 10,
      femaleHead: 11,
      maleHat: 12,
      femaleHat: 13,
      rotationZ: 14,
      noteTemplate: 15,
      note: 65535,
      stacks: Int32Array.from(stack),
      stacksSize: Int32Array.from(stack, (id) => id && 25),
      scaleX: 16,
      scaleY: 17,
      scaleZ: 18,
      ambient: -19,
      contrast: -10,
      team: 200,
    });
  });

  test("must have an end", () => {
    const cut = open(field(11), field(12).short(1));
    // No bytes at all, a record that stops after a whole field and one cut inside a number all
    // give the same error. Only a string without its end has a message of its own.
    for (const bytes of [new Uint8Array(), open(field(11)), cut]) {
      expect(() => decode(format, bytes)).toThrow(new ItemDecodeError(7, "missing terminator"));
    }
    expect(() => decode(format, open(field(2).byte(65)))).toThrow("unterminated string");
  });
});

test("vintage records have offsets next to worn models, and wide models in fields of their own", () => {
  expect(
    changes(
      "vintage",
      ...[field(23).short(1).byte(-1), field(25).short(2).byte(-2), field(44).int(70000)],
      ...[field(46).int(3), field(47).int(4), field(49).int(5), field(50).int(6)],
      ...[field(51).int(7), field(52).int(8), field(53).int(9), field(54).int(10)],
    ),
  ).toEqual({
    maleModel1: 1,
    maleOffsetY: -1,
    femaleModel1: 2,
    femaleOffsetY: -2,
    mesh: 70000,
    maleModel2: 3,
    maleEmblem: 4,
    femaleModel2: 5,
    femaleEmblem: 6,
    maleHead: 7,
    maleHat: 8,
    femaleHead: 9,
    femaleHat: 10,
  });
  // These two fields carry the model as an int with the offset byte behind it, where fields 23 and
  // 25 have a short.
  expect(changes("vintage", field(45).int(1).byte(3), field(48).int(2).byte(4))).toEqual({
    maleModel1: 1,
    maleOffsetY: 3,
    femaleModel1: 2,
    femaleOffsetY: 4,
  });
});

test("the formats differ in what they do with the same field", () => {
  // The newest format stores worn offsets times four, so 1 and -2 turn into 4 and -8 there, and
  // the other three keep them as they are.
  const offsets = [field(125).byte(1).byte(-1).byte(0), field(126).byte(2).byte(0).byte(-2)];
  // Hidden in any spelling blanks a ground option in the first three formats; the newest keeps the
  // text.
  const options = [field(30).textNul("HIDDEN"), field(32).textNul("hidden")];
  // The middle formats read past textures without storing them. Where they are stored they are
  // signed shorts: 40000 - 65536 = -25536.
  const textures = field(41).byte(1).short(50).short(40000);
  const byFormat = (...fields: ByteWriter[]) =>
    FORMATS.map((format) => {
      const item = decode(format, record(...fields));
      const { maleOffsetX, maleOffsetY, femaleOffsetX, femaleOffsetZ } = item;
      return {
        offsets: [maleOffsetX, maleOffsetY, femaleOffsetX, femaleOffsetZ],
        options: item.groundOptions,
        textures: item.oldTextures &&
          item.newTextures && [...item.oldTextures, ...item.newTextures],
      };
    });
  const none = new Array(5).fill(null);
  const middle = { offsets: [1, -1, 2, -2], options: none, textures: null };
  expect(byFormat(...offsets, ...options, textures)).toEqual([
    { ...middle, textures: [50, -25536] },
    middle,
    middle,
    {
      offsets: [4, -4, 8, -8],
      options: ["HIDDEN", null, "hidden", null, null],
      textures: [50, -25536],
    },
  ]);
  // The newest format reads field 13 as the slot, and steps over field 164 without changing the
  // item.
  expect(changes("newest", field(13).byte(5), field(164).textNul("x"))).toEqual({ slot: 5 });
  // The largest short is a model only where ids have one width.
  const mesh = FORMATS.map((format) => decode(format, record(field(1).short(0x7fff))).mesh);
  // With one width, 0x7fff is an ordinary id. Where ids have two widths it stands for no model,
  // -1.
  expect(mesh).toEqual([0x7fff, 0x7fff, -1, -1]);
});

test("all but the newest edition refuse fields that they don't know", () => {
  const refused = (format: Format) =>
    Array.from({ length: 255 }, (_, i) => i + 1).filter((number) => {
      try {
        // The 40 zeros give a known field bytes to read, so that it isn't cut short.
        decode(format, record(field(number).bytes(new Array(40).fill(0))));
        return false;
      } catch (error) {
        // Only this message counts as a refusal; a field that fails in another way was at least
        // known.
        return String(error).endsWith(`item 7: unrecognized opcode ${number}`);
      }
    });
  const neither = [10, 17, 18, 19, 20, 21, 22, 28, 29, 116, 141, 147, 155, 203, 248, 250, 252, 255];
  const vintageOnly = [15, 46, 47, 48, 49, 50, 51, 52, 53, 54, 99, 160, 161, 200, 201, 202, 251];
  expect(refused("vintage")).toEqual(expect.arrayContaining(neither));
  expect(refused("older")).toEqual(expect.arrayContaining([...neither, ...vintageOnly]));
  // The checks above allow extra refusals. The lengths limit them: the older format refuses
  // exactly 17 numbers more than vintage.
  expect(refused("older")).toHaveLength(refused("vintage").length + vintageOnly.length);
  expect(refused("newest")).toEqual([]);
});

test("options open up further ones", () => {
  // Writes an option, then pairs of a number and a text, closed by a zero.
  const suboptions = (option: number, ...texts: [number, string][]) =>
    texts
      .reduce((all, [number, text]) => all.byte(number).textNul(text), field(43).byte(option))
      .byte(0);
  const { subops } = decode(
    "older",
    record(suboptions(1, [1, "North"], [20, "South"], [21, "Up"]), suboptions(1, [2, "East"])),
  );
  // Keeps only the places that hold a text, each with its index. Options without further ones are
  // null and come out as undefined.
  expect(subops?.map((texts) => texts?.flatMap((text, i) => (text ? [[i, text]] : [])))).toEqual([
    undefined,
    [
      [0, "North"],
      [1, "East"],
      [19, "South"],
    ],
    ...[undefined, undefined, undefined],
  ]);
  // There are only five options, so the texts of option 7 are read and thrown away.
  expect(decode("vintage", record(suboptions(7, [1, "x"]))).subops).toEqual(
    new Array(5).fill(null),
  );
});

// Unpack depends on the name being a set, not on the letters: Sunset and Settler's don't count.
// Destroy depends on the id, as 7933 has it and 7934, also a set, keeps Drop.
test.each([
  [7928, "Egg", ["Open", null, null, null, "Destroy"]],
  [7933, "Egg set", ["Unpack", null, null, null, "Destroy"]],
  [7934, "Dhorrin's armour set", ["Unpack", null, null, null, "Drop"]],
  [1, "Sunset staff", [null, null, null, null, "Drop"]],
  [1, "Old Settler's kit", [null, null, null, null, "Drop"]],
])("item %i, %s, has its options", (id, name, actions) => {
  const item = Object.assign(new ItemDefinition(), { id, name });
  applyPostRules(item);
  expect(item.actions).toEqual(actions);
});
