// What definitions cost, decoded anew and looked up while the game runs. The archives hold as many records
// as the game's, with gaps between their ids.
import assert from "node:assert/strict";
import { bench, do_not_optimize, run, summary } from "mitata";
import {
  CONFIG_667,
  CONFIG_VN,
  GROUP_ITEM,
  GROUP_NPC,
  GROUP_OBJECT,
  GROUP_SEQUENCE,
} from "../src/definitions/ConfigSource";
import { ITEM_VARN_ID_BASE } from "../src/definitions/itemIds";
import { loadItem } from "../src/definitions/loaders/itemLoader";
import { loadNpc } from "../src/definitions/loaders/npcLoader";
import { loadObject } from "../src/definitions/loaders/objectLoader";
import { loadSequence } from "../src/definitions/loaders/sequenceLoader";
import { NPC_VARN_ID_BASE } from "../src/definitions/npc";
import { field, olderCounts, record } from "../test/definitions/records";
import { wireDefinitions } from "../web/wiring/definitions";

/** Every so many ids, one has no record. */
const GAP = 20;

/**
 * Ids 0, 20, 40 and so on become null, so 60,000 ids give 57,000 records and 3,000 gaps.
 */
const records = (count: number, encode: (id: number) => Uint8Array): (Uint8Array | null)[] =>
  Array.from({ length: count }, (_, id) => (id % GAP === 0 ? null : encode(id)));

/**
 * Built once and put into the record of each loc and item.
 */
const recolours = field(40).byte(3).int(1).int(2).int(3);
const view = [field(4).short(1500), field(5).short(400), field(6).short(90)];

/**
 * The id goes into the name and into a number, so the records differ from one another.
 */
const locs = records(60_000, (id) =>
  record(
    ...[field(1).byte(2).short(id).byte(10).short(5).byte(11), field(2).textNul(`Chair ${id}`)],
    ...[field(14).byte(2), field(23), field(29).byte(5), field(30).textNul("Sit-on"), recolours],
  ),
);
const items = records(30_000, (id) =>
  record(
    ...[field(1).short(id), field(2).textNul(`Sword ${id}`), ...view, field(12).int(id)],
    ...[field(36).textNul("Wield"), recolours],
  ),
);
const npcs = records(20_000, (id) =>
  record(
    ...[field(1).byte(3).short(id).short(2).short(3), field(2).textNul(`Goblin ${id}`)],
    ...[field(13).short(1), field(14).short(2), field(31).textNul("Attack"), field(95).short(5)],
  ),
);
/**
 * The builder is extended in place, so the results of these calls can be dropped. After the count
 * of 12 come three runs of 12 shorts: 4 each time, then 0 to 11, then the id's low byte, which for
 * id 300 is 44.
 */
const sequences = records(15_000, (id) => {
  const frames = field(1).short(12);
  for (let frame = 0; frame < 12; frame++) frames.short(4);
  for (let frame = 0; frame < 12; frame++) frames.short(frame);
  for (let frame = 0; frame < 12; frame++) frames.short(id & 255);
  return record(frames, field(3).byte(4).int(0x0102_0304), field(5).byte(6));
});

const groups: Readonly<Record<number, readonly (Uint8Array | null)[]>> = {
  [GROUP_OBJECT]: locs,
  [GROUP_ITEM]: items,
  [GROUP_NPC]: npcs,
  [GROUP_SEQUENCE]: sequences,
};
/**
 * An unknown group, an id past the end and a gap all answer null.
 */
const archive = {
  getFile: (group: number, file: number) => groups[group]?.[file] ?? null,
  groupFiles: () => null,
};
const none = { getFile: () => null, groupFiles: () => null };
/**
 * Both codes lead to the same records, and other codes find nothing.
 */
const source = {
  file: (code: number, group: number, file: number) =>
    code === CONFIG_VN || code === CONFIG_667 ? archive.getFile(group, file) : null,
};
/**
 * Taken from the locs, the longest of the four tables.
 */
const sizes = olderCounts(locs.length);

// ── Whole editions, decoded anew ──

function forEach(count: number, load: (id: number) => unknown): void {
  // Handing over the result keeps the engine from dropping a load whose value nobody uses.
  for (let id = 0; id < count; id++) do_not_optimize(load(id));
}

// Id 21 has a record, while 20 is a gap. Items and NPCs are asked for with their base added, yet
// must find record 21, which shows that the loaders take the base off again.
assert.equal(loadObject(21, 0, source, sizes).name, "Chair 21");
assert.equal(loadItem(ITEM_VARN_ID_BASE + 21, source, sizes).name, "Sword 21");
assert.equal(loadNpc(NPC_VARN_ID_BASE + 21, source, sizes).name, "Goblin 21");
assert.equal(loadSequence(21, true, source, sizes).frameCount, 12);
// The gaps are loaded too, so the time covers ids without a record. Nothing is timed until the run
// call at the end.
bench(`all ${locs.length} locs`, () =>
  forEach(locs.length, (id) => loadObject(id, 0, source, sizes)),
);
bench(`all ${items.length} items`, () =>
  forEach(items.length, (id) => loadItem(id + ITEM_VARN_ID_BASE, source, sizes)),
);
bench(`all ${npcs.length} NPCs`, () =>
  forEach(npcs.length, (id) => loadNpc(id + NPC_VARN_ID_BASE, source, sizes)),
);
bench(`all ${sequences.length} sequences`, () =>
  forEach(sequences.length, (id) => loadSequence(id, true, source, sizes)),
);

// ── While a region loads, every tick asks for each of its locs ──

const definitions = wireDefinitions({
  sizes,
  archives: { config_vn: archive, config_667: archive, config_742: none, config_items_hm3: none },
});
/**
 * Ids 0 to 4999, of which 250 are gaps.
 */
const REGION_LOCS = 5000;

// Both cases ask for the same ids in the same order. The definitions of the first are wired once,
// outside the timed work, so what they keep lasts from tick to tick. The second goes straight to
// the loader each time.
summary(() => {
  bench("a tick of a loading region, looked up", () =>
    forEach(REGION_LOCS, (id) => definitions.objectDefinition(id, 0)),
  ).baseline(true);
  bench("a tick of a loading region, decoded anew", () =>
    forEach(REGION_LOCS, (id) => loadObject(id, 0, source, sizes)),
  );
});

await run();
