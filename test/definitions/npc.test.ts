/*
 * Checks the decoding of NPC records in three editions, and the patches that are laid over the
 * result. A test writes the bytes of a record field by field, places them in the config of one
 * edition and loads them as one NPC. The shared tests run against each loader and allow for the
 * differences in ids and flags. Records mostly close with a field whose value is checked, which
 * proves that the fields before it were read at their right length. The patch tests load from an
 * empty source, so what they see comes from patches and defaults alone.
 */
import { describe, expect, test } from "vitest";
import { CONFIG_667, CONFIG_742, CONFIG_VN, GROUP_NPC } from "../../src/definitions/ConfigSource";
import { EntityDataDefinition } from "../../src/definitions/entityData";
import { loadNpc } from "../../src/definitions/loaders/npcLoader";
import { NPC_VARN_ID_BASE, NpcDefinition } from "../../src/definitions/npc";
import { type EntityDataResolver, NpcDecodeError } from "../../src/definitions/npcFormats";
import { NPC_PATCH_COUNTS, npcPatchFor } from "../../src/definitions/patches/npc";
import { patchTable } from "../../src/definitions/patches/patch";
import { VarbitDefinition } from "../../src/definitions/varbit";
import { configSource, field, olderCounts, open, record } from "./records";

const sizes = olderCounts(100);
const OWN = 50;

/** Loads a record as that of NPC 50 of an edition. */
const loaders = {
  // The NPC is asked for by an id above NPC_VARN_ID_BASE, but its record lies in the group under
  // the bare number.
  vintage: (bytes: Uint8Array) =>
    loadNpc(
      NPC_VARN_ID_BASE + OWN,
      configSource({ [CONFIG_VN]: { [GROUP_NPC]: { [OWN]: bytes } } }),
      sizes,
    ),
  older: (bytes: Uint8Array, resolve?: EntityDataResolver) =>
    loadNpc(OWN, configSource({ [CONFIG_667]: { [GROUP_NPC]: { [OWN]: bytes } } }), sizes, resolve),
  newer: (bytes: Uint8Array) =>
    loadNpc(OWN, configSource({ [CONFIG_742]: { [GROUP_NPC]: { [OWN]: bytes } } }), sizes),
};

/**
 * Sets the combat level to 1234. If an earlier field is read too short or too long, this one is no
 * longer found in its place and the level is wrong.
 */
const END_MARK = field(95).short(1234);

describe.each(Object.entries(loaders))("an NPC of the %s edition", (edition, load) => {
  test("has looks, options and movement", () => {
    // The fields 200 and 249 leave no trace in the expected definition, but their bytes have to be
    // passed over for the end mark to be read.
    const npc = load(
      record(
        field(1).byte(2).short(11).short(12),
        field(2).textNul("Guard"),
        field(12).byte(255),
        field(13).short(808),
        field(17).short(819).short(820).short(821).short(822),
        field(30).textNul("Talk-to"),
        field(31).textNul("HIDDEN"),
        field(40).byte(1).short(65535).short(7),
        field(60).byte(1).short(13),
        field(93),
        field(97).short(150),
        field(98).short(160),
        field(99),
        field(100).byte(-3),
        field(101).byte(-2),
        field(103).short(64),
        field(107),
        field(115).short(1).short(2).short(3).short(4),
        field(200),
        field(249).byte(1).byte(1).medium(1).textNul("x"),
        END_MARK,
      ),
    );
    const isVintage = edition === "vintage";
    const id = isVintage ? NPC_VARN_ID_BASE + OWN : OWN;
    // Several values change on the way in: the size byte 255 becomes -1, the contrast of -2
    // becomes -10, the colour 65535 becomes -1 and the option "HIDDEN" becomes null. Field 17
    // holds four sequences, yet running and the other directions all end up with the first, 819.
    expect(npc).toMatchObject({
      id,
      type: id,
      varnic: isVintage,
      isHm2: !isVintage,
      is718: edition === "newer",
      name: "Guard",
      size: -1,
      combatLevel: 1234,
      turnSpeed: 64,
      idle: 808,
      walk: 819,
      runAnim: 819,
      back: 819,
      left: 819,
      right: 819,
      scaleXZ: 150,
      scaleY: 160,
      ambient: -3,
      contrast: -10,
      miniMap: false,
      priority: true,
      interactable: false,
      field2006: 4,
      options: ["Talk-to", null, null, null, null],
      bodyModels: Int32Array.of(11, 12),
      headModels: Int32Array.of(13),
      oldColors: Int32Array.of(-1),
      newColors: Int32Array.of(7),
    });
  });

  test("appears as the child that a variable picks", () => {
    const shift = edition === "vintage" ? NPC_VARN_ID_BASE : 0;
    // No varbit, variable 3, then a count of 2 that is followed by three children, since the count
    // is one less than their number.
    const children = field(106).short(65535).short(3).byte(2).short(5).short(65535).short(7);
    const npc = load(record(children));
    // The last entry is the default, which this field can't name and which is therefore -1.
    // Vintage children are shifted like the NPC's own id, but -1 is left alone.
    expect(npc.children).toEqual(Int32Array.of(5 + shift, -1, 7 + shift, -1));
    const isSeen = (value: number) => npc.hasRenderableChild([0, 0, 0, value], () => null);
    // Value 1 picks the child that is -1 and value 3 the default, also -1, so neither shows.
    // Values of 4 and -1 lie outside the list and show nothing here.
    expect([0, 1, 2, 3, 4, -1].map(isSeen)).toEqual([true, false, true, false, false, false]);
    // A variable that isn't there counts as 0 and picks the first child.
    expect(npc.hasRenderableChild([], () => null)).toBe(true);

    // This field names a default, 4, which comes before the count in the bytes but ends the list
    // of children.
    const byVarbit = load(record(field(118).short(9).short(65535).short(4).byte(0).short(65535)));
    expect(byVarbit.children).toEqual(Int32Array.of(-1, 4 + shift));
    // The varbit is bit 2 of variable 1. A value of 4 sets it, which picks index 1, the default; a
    // value of 0 picks the first child, which is -1.
    const varbit = Object.assign(new VarbitDefinition(), { setting: 1, start: 2, end: 2 });
    const resolve = (id: number) => (id === 9 ? varbit : null);
    expect(byVarbit.hasRenderableChild([0, 0], resolve)).toBe(false);
    expect(byVarbit.hasRenderableChild([0, 4], resolve)).toBe(true);
  });

  test("must be whole", () => {
    const id = edition === "vintage" ? NPC_VARN_ID_BASE + OWN : OWN;
    // The level field needs two bytes and gets one, and the model list promises 200 ids and holds
    // one. A whole field without an end of record fails as well.
    const failures: [Uint8Array, string][] = [
      [open(), "missing terminator"],
      [open(END_MARK), "missing terminator"],
      [open(field(95).byte(1)), "read past end of file"],
      [open(field(1).byte(200).short(1)), "read past end of file"],
    ];
    for (const [bytes, cause] of failures) {
      expect(() => load(bytes)).toThrow(new NpcDecodeError(id, cause));
    }
    // The text starts at offset 1, right after the field's number, and has no closing zero byte.
    expect(() => load(open(field(2).byte(65)))).toThrow("unterminated string from offset 1");
  });
});

test("the newer build's models have wide ids", () => {
  // The top bit marks an id of four bytes, which is then cleared to leave 70000. Ids without it
  // take two bytes, and 32767 among those means no model.
  const models = field(1)
    .byte(3)
    .int(0x80000000 + 70000)
    .short(32767)
    .short(5);
  expect(loaders.newer(record(models, END_MARK))).toMatchObject({
    bodyModels: Int32Array.of(70000, -1, 5),
    combatLevel: 1234,
  });
});

test("some fields are those of one format", () => {
  // The older format reads the textures of field 41 but doesn't keep them. Field 154 sets the
  // fifth option, as 150 would set the first.
  const middle = [field(41).byte(1).int(1), field(102).short(4), field(154).textNul("Attack")];
  expect(loaders.older(record(...middle, END_MARK))).toMatchObject({
    combatLevel: 1234,
    headIcon: 4,
    oldTextures: null,
    options: [null, null, null, null, "Attack"],
  });
  // In field 102 the 5 has two bits set, so two pairs follow. The first is a short and a byte, the
  // second an int and a short whose top bits mark the longer form. They are read past, and
  // headIcon stays -1.
  const vintage = [
    field(41).byte(1).short(65535).short(6),
    field(61).byte(1).int(70000),
    field(62).byte(1).int(70001),
    field(102)
      .byte(5)
      .short(440)
      .byte(3)
      .int(0x80000000 + 40000)
      .short(0x8000 + 300),
  ];
  expect(loaders.vintage(record(...vintage, END_MARK))).toMatchObject({
    combatLevel: 1234,
    headIcon: -1,
    bodyModels: Int32Array.of(70000),
    headModels: Int32Array.of(70001),
    oldTextures: Int16Array.of(-1),
  });
});

test("a render animation gives the movements that it has", () => {
  // The shared definition replaces idle, 1 by 5, but has no walk to give, so the NPC keeps its 2.
  // Its left of 6 doesn't show either: left ends up as the walk. Without a resolved definition the
  // record's own idle stays.
  const shared = Object.assign(new EntityDataDefinition(), { idle: 5, left: 6 });
  const bytes = record(field(13).short(1), field(14).short(2), field(127).short(3));
  const npc = loaders.older(bytes, (id) => (id === 3 ? shared : null));
  expect(npc).toMatchObject({ idle: 5, walk: 2, left: 2 });
  expect(loaders.older(bytes, () => null).idle).toBe(1);
});

describe("patches", () => {
  const load = (id: number) => loadNpc(id, configSource(), sizes);

  test("come in the numbers that the game has", () => {
    expect(NPC_PATCH_COUNTS).toEqual({ varn: 88, new: 206 });
  });

  test("write what they name, be there a record or not", () => {
    expect(load(25000)).toMatchObject({
      name: "Fishing spot",
      idle: 7634,
      runAnim: 7634,
      miniMap: false,
      varnic: true,
      bodyModels: Int32Array.of(41238),
      oldColors: null,
    });
    expect(load(5092)).toMatchObject({ name: null, bodyModels: new Int32Array(0) });
    expect(load(56044)).toMatchObject({ varnic: false, isHm2: true, idle: 808, walk: 819 });
    expect(load(9002)).toMatchObject({ idle: 7047, walk: 1059, runAnim: 1059 });
    expect(load(19006)).toMatchObject({ walk: 12203, left: 12203, right: -1, varnic: false });
    expect([27145, 27146, 27147].map((id) => load(id).headIcon)).toEqual([1, 2, 0]);
    expect(load(18970).equipmentNpc?.equipment).toHaveLength(6);
    // The whole definition is compared, to show that an NPC without a record gets nothing beyond
    // these fields and the defaults.
    expect(load(11)).toEqual(
      Object.assign(new NpcDefinition(), {
        id: 11,
        type: 11,
        isHm2: true,
        is718: true,
        runAnim: -1,
      }),
    );
  });

  test("are refused for an id that their table doesn't list", () => {
    // The text "1-3" lists the ids that a table covers. An entry outside it must throw, so that a
    // mistyped id can't slip in unnoticed.
    expect(() => patchTable<NpcDefinition>("1-3", { 4: { name: "Lost" } })).toThrow(/lacks: 4/);
  });

  test("can't be changed through a definition", () => {
    const { options, bodyModels } = load(25000);
    // Overwriting the loaded array must not reach the patch, which is used again for the next
    // load. The options are protected by being frozen instead.
    bodyModels?.fill(0);
    expect(Object.isFrozen(options)).toBe(true);
    expect(npcPatchFor(25000, false)?.bodyModels).toEqual([41238]);
    expect(npcPatchFor(25000, true)).toBeUndefined();
  });
});
