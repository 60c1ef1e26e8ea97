/*
 * Checks how item definitions are found, decoded and combined. The tests build small in-memory
 * archives from field records, load an item by its id, and look at the resulting definition and,
 * where reading matters, at the list of records asked for. An id selects both an edition and a
 * place in its archive, so links written inside a record are local numbers that come out shifted
 * into the range of that edition. The later tests deal with refused ids, with patches laid over
 * the decoded data, and with the tables behind both.
 */
import { expect, test } from "vitest";
import type { ByteWriter } from "../../sample/encode/ByteWriter";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_ITEMS_HM3,
  CONFIG_VN,
  GROUP_ITEM,
} from "../../src/definitions/ConfigSource";
import { ItemDecodeError } from "../../src/definitions/item";
import { loadItem, loadItemHm3 } from "../../src/definitions/loaders/itemLoader";
import {
  ITEM_HM3_OVERRIDE_TABLE,
  ITEM_HM3_PATCH_TABLE,
  ITEM_NEW_PATCH_TABLE,
  ITEM_UNDECODABLE_IDS,
  ITEM_VARN_PATCH_TABLE,
} from "../../src/definitions/patches/generated/itemPatches";
import { configSource, field, olderCounts, record } from "./records";

const sizes = olderCounts(15_000);

/** Items by their id in the archive; those of the newest edition lie 256 to a group. */
function cache(archive: number, items: Record<number, ByteWriter[]>) {
  const groups: Record<number, Record<number, Uint8Array>> = {};
  for (const [key, fields] of Object.entries(items)) {
    const id = Number(key);
    const isNewest = archive === CONFIG_ITEMS_HM3;
    // The split has to match what the loader asks for: 28609 becomes group 111, file 193, as 111 *
    // 256 + 193 = 28609. In the older archives the id itself is the file number within one shared
    // group.
    const [group, file] = isNewest ? [id >> 8, id & 255] : [GROUP_ITEM, id];
    // Several items can fall into one group, so the files gathered so far are carried over; a
    // plain assignment would keep just the last.
    groups[group] = { ...groups[group], [file]: record(...fields) };
  }
  return configSource({ [archive]: groups });
}

const named = (name: string) => field(2).textNul(name);
/**
 * Of a note's two links, field 98 names the item that lends its looks, and field 97 the one that
 * lends its name and value.
 */
const note = (paper: number) => field(98).short(paper);
const noteOf = (item: number) => field(97).short(item);
const stack = (item: number, size = 2) => field(100).short(item).short(size);

// Rows hold the id, the records asked for as archive:group:file, and the flag expected. 60494 is
// 30000 + 30494, 140495 is 110000 + 30495, and 61001 is 60000 + 1001, which makes group 3, file
// 233.
test.each([
  [29999, ["15:10:29999"], { is718: true }],
  [15000, ["14:10:15000", "15:10:15000"], { is718: true }],
  [301, ["15:10:301"], { is718: true }],
  [-1, ["14:10:-1", "15:10:-1"], { is718: true }],
  [30000, ["13:10:0"], { varn: true }],
  [60494, ["13:10:30494"], { varn: true }],
  [60495, [], { varn: true }],
  [61000, [], { varn: true }],
  [61001, ["22:3:233"], { hm3: true }],
  [140494, ["22:314:110"], { hm3: true }],
  [140495, ["13:10:30495"], { varn: true }],
  [149999, ["13:10:39999"], { varn: true }],
  [150000, ["22:351:144"], { hm3: true }],
])("item %i is looked for in its edition", (id, asked, flags) => {
  // Nothing is stored in this source, so the item comes back with its defaults and the requests
  // alone show where it was sought. Their order counts too: 15000 is asked of archive 14 before
  // 15.
  const source = configSource();
  const { varn, hm3, is718, ...item } = loadItem(id, source, sizes);
  expect(item).toMatchObject({ id, name: null, mesh: 0 });
  // All three flags start out false here, so a row that names one also proves the other two unset.
  expect({ varn, hm3, is718 }).toEqual({ varn: false, hm3: false, is718: false, ...flags });
  expect(source.asked).toEqual(asked);
});

test.each([
  [CONFIG_VN, 30000],
  [CONFIG_667, 0],
  [CONFIG_742, 0],
  [CONFIG_ITEMS_HM3, 60000],
])("notes of archive %i combine two items of the same archive", (archive, base) => {
  // 2003 is the note, 1799 its paper and 2002 the item it stands for. Both lenders have a name and
  // a value, so the result shows which one wins: "Prayer set" and 100, not "Paper" and 9. The
  // stack of 2002 must not replace the note's own.
  const source = cache(archive, {
    1799: [field(1).short(5), field(4).short(760), named("Paper"), field(12).int(9)],
    2002: [field(1).short(6), named("Prayer set"), field(12).int(100), field(16), stack(2000)],
    2003: [note(1799), noteOf(2002), field(35).textNul("Read"), stack(2002)],
  });
  const options = ["Read", null, null, null, "Drop"];
  const item = loadItem(base + 2003, source, sizes);
  expect(item).toMatchObject({
    mesh: 5,
    zoom: 760,
    name: "Prayer set",
    value: 100,
    members: true,
    stackable: true,
    note: base + 1799,
    noteTemplate: base + 2002,
    actions: options,
    // Unused entries count as items as well, but their size tells.
    stacks: Int32Array.from({ length: 10 }, (_, i) => base + (i === 0 ? 2002 : 0)),
    stacksSize: Int32Array.of(2, 0, 0, 0, 0, 0, 0, 0, 0, 0),
  });
});

test("some notes keep their own name", () => {
  const items = { 1: [field(1).short(5)], 2: [named("Scroll")] };
  // A fresh archive for each id puts the same note at a different number, so a difference in name
  // can come from the id alone.
  const name = (id: number) =>
    loadItem(id, cache(CONFIG_742, { ...items, [id]: [named("Own"), note(1), noteOf(2)] }), sizes)
      .name;
  // The ids sit on both sides of each end: 20661 and 20689 keep "Own", while their outer
  // neighbours 20660 and 20693 take the name of the linked item.
  expect([20660, 20661, 20689, 20693].map(name)).toEqual(["Scroll", "Own", "Own", "Scroll"]);
});

test("vintage items lose their links out of the window", () => {
  const links = (id: number, paper: number, original: number) => {
    const item = loadItem(
      id < 30495 ? id + 30000 : id + 110000,
      cache(CONFIG_VN, { [id]: [note(paper), noteOf(original)] }),
      sizes,
    );
    return [item.note, item.noteTemplate];
  };
  const none = [-1, -1];
  expect(links(5, 30494, 6)).toEqual([60494, 30006]);
  // One link outside the window drops both, even though the other would have been fine.
  expect(links(5, 30495, 6)).toEqual(none);
  expect(links(5, 6, 30495)).toEqual(none);
  // The window of the original is wider for this item than for item 5: 39999 is accepted here and
  // becomes 149999, while the paper still has to stay below 30495.
  expect(links(31000, 30494, 39999)).toEqual([60494, 149999]);
  expect(links(31000, 31001, 30494)).toEqual(none);
  expect(links(31000, 40000, 31001)).toEqual(none);

  const source = cache(CONFIG_VN, { 5: [stack(30495), field(101).short(30494).short(3)] });
  const { stacks, stacksSize } = loadItem(30005, source, sizes);
  // The stack entry for 30495 ends up like an unused one, local item 0 with size 0. The next
  // entry, 30494, is still inside the window and keeps its size of 3.
  expect([stacks?.slice(0, 3), stacksSize?.slice(0, 3)]).toEqual([
    Int32Array.of(30000, 60494, 30000),
    Int32Array.of(0, 3, 0),
  ]);
});

test("an item that many notes lead to is read once", () => {
  // Both links of a note lead to the next item, so the paths double at each step. Without
  // remembering what was read, twelve notes and the coin would cost 1 + 2 + 4 + ... + 4096 = 8191
  // reads instead of 13.
  const notes = Array.from({ length: 12 }, (_, id) => [id, [note(id + 1), noteOf(id + 1)]]);
  const source = cache(CONFIG_667, { ...Object.fromEntries(notes), 12: [named("Coin")] });
  expect(loadItem(0, source, sizes).name).toBe("Coin");
  expect(source.asked).toHaveLength(13);
});

test("notes that lead back to themselves end in an error, and only they do", () => {
  // Items 1, 2 and 4 form a ring through their paper, and 5 points to itself. Item 3 isn't stored,
  // so it loads with defaults and ends a chain harmlessly.
  const source = cache(CONFIG_667, {
    1: [note(2), noteOf(3)],
    2: [note(4), noteOf(3)],
    4: [note(1), noteOf(3)],
    5: [note(5)],
    6: [note(3)],
    7: [note(22446), noteOf(3)],
    // Both links may name the same item, which is no circle.
    8: [note(3), noteOf(3)],
  });
  // The error names the item at which the ring closes, which is the one the load began with. For 7
  // it names the linked 22446, an id from the table of undecodable items, and not 7 itself.
  for (const [id, culprit] of [
    [1, 1],
    [2, 2],
    [5, 5],
    [7, 22446],
  ]) {
    const error = new ItemDecodeError(culprit, "cyclic note/lend/bound chain");
    expect(() => loadItem(id, source, sizes)).toThrow(error);
  }
  expect(loadItem(6, source, sizes)).toMatchObject({ name: null, stackable: true });
  expect(loadItem(8, source, sizes).stackable).toBe(true);
});

test("items known to be undecodable are refused unread", () => {
  const source = configSource();
  for (const id of [22446, 60837, 104932, 140554, 143112]) {
    expect(() => loadItem(id, source, sizes)).toThrow(`item ${id}: cyclic note/lend/bound chain`);
  }
  // This has to come before the loop below, whose neighbouring ids are really looked up and would
  // add requests.
  expect(source.asked).toEqual([]);
  for (const id of [22447, 104931, 143113]) expect(loadItem(id, source, sizes).id).toBe(id);
});

test("the game's patches have the last word", () => {
  // The stored values are chosen to clash with the patches, so that a field shows whether it was
  // replaced or left alone.
  const middle = cache(CONFIG_742, {
    18201: [named("Coins"), field(1).short(9), stack(5, 7), field(40).byte(2).int(1).int(1)],
    20180: [stack(5, 7)],
    25305: [field(11), note(1), noteOf(2)],
  });
  // Patches work field by field: the name, colours and stack items are replaced, but mesh 9 and
  // the stack size of 7 survive from the archive.
  expect(loadItem(18201, middle, sizes)).toMatchObject({
    name: "Rusty Coins",
    mesh: 9,
    oldColors: Int32Array.of(8128),
    stacks: Int32Array.of(3913, 3915, 3917, 3919, 3921, 3923, 3925, 3927, 3929, 0),
    stacksSize: Int32Array.of(7, 0, 0, 0, 0, 0, 0, 0, 0, 0),
  });
  expect(loadItem(20180, middle, sizes)).toMatchObject({ stacks: null, stacksSize: null });
  // The archive calls this item a stackable note; the patch has to undo the links as well as the
  // flag, or it would still be treated as one.
  expect(loadItem(25305, middle, sizes)).toMatchObject({
    note: -1,
    noteTemplate: -1,
    stackable: false,
    is718: false,
    custom: true,
    oldTextures: Int16Array.of(127),
    newTextures: Int16Array.of(91),
    customTexture: 4,
  });

  const newest = cache(CONFIG_ITEMS_HM3, { 28609: [named("Helm"), field(1).short(9), field(11)] });
  // 88609 is local item 28609. Its mesh of 9 gives way to 2429, while the name "Helm" is still the
  // stored one.
  expect(loadItem(88609, newest, sizes)).toMatchObject({
    mesh: 2429,
    zoom: 760,
    rotationX: 552,
    rotationY: 28,
    offsetX: 0,
    offsetY: 2,
    maleModel1: -1,
    femaleModel2: -1,
    maleHead: 0,
    femaleHead: 0,
    name: "Helm",
  });
  // One id, two items: the client's own, and the one that notes of the newest edition refer to.
  expect(loadItem(60626, newest, sizes)).toMatchObject({ mesh: 2837, varn: false, zoom: 770 });
  // Local item 626 isn't in this archive, so this way of loading yields the defaults, mesh 0 and
  // zoom 2000, and none of the values that loadItem gives for the same number.
  expect(loadItemHm3(60626, newest, sizes)).toMatchObject({ mesh: 0, hm3: false, zoom: 2000 });
});

test.each([
  ["vintage patches", ITEM_VARN_PATCH_TABLE.map(([id]) => id), 94, 31842, 60626],
  ["middle patches", ITEM_NEW_PATCH_TABLE.map(([id]) => id), 405, 32, 28000],
  ["newest patches", ITEM_HM3_PATCH_TABLE.map(([id]) => id), 202, 60088, 97735],
  ["overrides", ITEM_HM3_OVERRIDE_TABLE.map(([id]) => id), 11, 88608, 93353],
  ["undecodable items", ITEM_UNDECODABLE_IDS, 716, 22446, 143112],
])("the table of %s is whole", (_, ids, count, first, last) => {
  expect([ids.length, ids[0], ids.at(-1)]).toEqual([count, first, last]);
  // Going through a set removes duplicates and sorting a copy leaves the table alone, so equality
  // means strictly ascending ids. The comparison by number matters, as the default sort would put
  // 100000 before 32.
  expect(ids).toEqual([...new Set(ids)].sort((a, b) => a - b));
});
