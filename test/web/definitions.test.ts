/*
 * Builds small config archives in memory and checks how definitions are found, decoded and
 * remembered. The wire helper puts a recording source behind the four archives, so a test can
 * count file reads as well as look at results. The configs object stays shared with the wired
 * definitions, which lets a test take the sizes away and give them back. Reads are noted as
 * code:group:file.
 */
import { describe, expect, test } from "vitest";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_ITEMS_HM3,
  CONFIG_VN,
  type ConfigSizes,
  GROUP_ITEM,
  GROUP_NPC,
  GROUP_OBJECT,
  GROUP_SEQUENCE,
  GROUP_SPOT_ANIM,
} from "../../src/definitions/ConfigSource";
import { type LoadedConfigs, wireDefinitions } from "../../web/wiring/definitions";
import {
  type Configs,
  configSource,
  field,
  olderCounts,
  open,
  record,
} from "../definitions/records";

/** Definitions over a loaded cache; `reads` lists the files that were asked for. */
function wire(files: Configs) {
  const source = configSource(files);
  const archive = (code: number) => ({
    getFile: (group: number, file: number) => source.file(code, group, file),
    groupFiles: (group: number) => {
      // A group that no test data names gives null, not an empty list.
      const ids = files[code]?.[group];
      return ids ? Int32Array.from(Object.keys(ids), Number) : null;
    },
  });
  const configs: { sizes: ConfigSizes | null; archives: LoadedConfigs["archives"] } = {
    sizes: olderCounts(100),
    archives: {
      config_vn: archive(CONFIG_VN),
      config_667: archive(CONFIG_667),
      config_742: archive(CONFIG_742),
      config_items_hm3: archive(CONFIG_ITEMS_HM3),
    },
  };
  // The list of reads is the live one of the source: it grows with later calls, and a test may
  // empty it in place.
  return { definitions: wireDefinitions(configs), configs, reads: source.asked };
}

const named = (name: string) => record(field(2).textNul(name));

test("each archive has its code", () => {
  const file = (byte: number) => ({ 1: { 1: Uint8Array.of(byte) } });
  const { definitions } = wire({ 13: file(3), 14: file(4), 15: file(5), 22: file(6) });
  // Code 99 belongs to no archive and gets the byte 6, the same as code 22, so an unknown code
  // ends at the last archive.
  const bytes = [13, 14, 15, 22, 99].map((code) => definitions.configSource.file(code, 1, 1)?.[0]);
  expect(bytes).toEqual([3, 4, 5, 6, 6]);
  expect(definitions.configSource.file(13, 1, 2)).toBeNull();
});

test("a definition is decoded once for each edition", () => {
  const { definitions, reads } = wire({
    [CONFIG_VN]: {
      [GROUP_OBJECT]: { 0: named("vintage") },
      [GROUP_SEQUENCE]: { 0: record(field(5).byte(1)), 7: record(field(5).byte(3)) },
      [GROUP_SPOT_ANIM]: { 0: record(field(2).short(7)) },
    },
    [CONFIG_667]: {
      [GROUP_OBJECT]: { 0: named("middle") },
      [GROUP_SEQUENCE]: { 0: record(field(5).byte(2)), 8: record(field(5).byte(4)) },
      [GROUP_SPOT_ANIM]: { 0: record(field(2).short(8)) },
      [GROUP_NPC]: { 0: named("Man") },
    },
  });
  // Graphic 0 names sequence 7 in one edition and 8 in the other, whose priorities are 3 and 4.
  // With sequence 0 giving 1 and 2, the four priorities run from 1 to 4. Varbit 0 and item 0 have
  // no record here and still get a definition.
  const all = () => [
    ...[0, 1, 2].map((dataType) => definitions.objectDefinition(0, dataType)),
    ...[true, false].map((varn) => definitions.sequence(0, varn)),
    ...[true, false].map((varn) => definitions.graphicSequence(0, varn)),
    definitions.npcDefinition(0),
    definitions.varbit(0, true),
    definitions.itemDefinition(0),
  ];
  const first = all();
  expect(first).toMatchObject([
    ...[{ name: "vintage", dataType: 0 }, { name: "middle", dataType: 1 }, { dataType: 2 }],
    ...[1, 2, 3, 4].map((forcedPriority) => ({ forcedPriority })),
    ...[{ name: "Man" }, { setting: 0 }, { id: 0 }],
  ]);
  // Emptied in place, since a new array would no longer be the one that the source writes to.
  reads.length = 0;
  // Compares by identity: an equal definition decoded a second time would fail here.
  for (const [i, definition] of all().entries()) expect(definition).toBe(first[i]);
  expect(reads).toEqual([]);
});

describe("what can't be decoded", () => {
  // A name of one letter whose string is never ended, so decoding runs off the record.
  const broken = open(field(2).byte(65));

  test("is null for good where null is an answer, and else thrown each time", () => {
    const { definitions, reads } = wire({
      [CONFIG_667]: { [GROUP_ITEM]: { 1: broken }, [GROUP_NPC]: { 1: broken } },
    });
    expect([1, 1].map(definitions.itemDefinition)).toEqual([null, null]);
    expect(() => definitions.npcDefinition(1)).toThrow("unterminated string");
    expect(() => definitions.npcDefinition(1)).toThrow("unterminated string");
    // The item is read once, because its null is remembered. The NPC is read at both calls,
    // because an error leaves nothing behind to return.
    expect(reads).toEqual(["14:10:1", "14:9:1", "14:9:1"]);
  });

  test("may be there once the configs have loaded", () => {
    const { definitions, configs } = wire({ [CONFIG_667]: { [GROUP_NPC]: { 1: named("Man") } } });
    const { sizes } = configs;
    // Changes the object that was wired, so the sizes have to be looked up at each call and not
    // copied at the start. The null that a sequence gives meanwhile must not be remembered.
    configs.sizes = null;
    expect(definitions.sequence(1, true)).toBeNull();
    expect(() => definitions.npcDefinition(1)).toThrow("the configs have not been loaded");
    configs.sizes = sizes;
    expect(definitions.sequence(1, true)).not.toBeNull();
    expect(definitions.npcDefinition(1).name).toBe("Man");
  });
});

test("groups are opened one by one, each by its first file", () => {
  const { definitions, reads } = wire({
    [CONFIG_VN]: { [GROUP_OBJECT]: { 3: record(), 4: record() } },
    [CONFIG_742]: { [GROUP_NPC]: { 5: record() }, 99: { 1: record() } },
  });
  let opened = 0;
  // Each call that returns true accounts for exactly one more read; the loop ends at the first
  // false.
  while (definitions.openNextGroup()) expect(reads).toHaveLength(++opened);
  // Object 4 isn't read, as file 3 has already opened its group, and group 99 is left alone.
  // Sorting keeps the order of opening out of the test.
  expect(reads.sort()).toEqual(["13:6:3", "15:9:5"]);
});
