/*
 * Checks lookups by name and id against a small archive of three groups, two with data and one
 * still to come. archiveOf builds the index and a provider that answers from memory; answers calls
 * ten operations at once, so a case can compare the whole row. table and hints are shared with
 * that provider: setting table to null takes the index away, and hints collects the group ids
 * passed to request.
 */
import { beforeEach, expect, it } from "vitest";
import { Ar5, STORE_PACKED } from "../../src/cache/Ar5";
import { Ar5Index, ar5NameHash } from "../../src/cache/Ar5Index";
import {
  crc,
  fileExistsAmbiguous,
  fileExistsByEitherShape,
  fileExistsByName,
  fileIdByName,
  getFileByName,
  groupExistsByName,
  groupIdForHash,
  groupProgressByName,
  loadFileAmbiguous,
  loadFileByName,
  loadGroupByName,
  requestGroupByName,
  resetNames,
} from "../../src/cache/archiveOperations";
import { int, type SampleGroup, tableBytes } from "./tableBytes";

/** Group 2 holds two files of three bytes, group 4 one. */
const CONTAINERS: Readonly<Record<number, Uint8Array>> = {
  2: Uint8Array.from([0, ...int(15), 1, 1, 1, 2, 2, 2, ...int(3), ...int(0), 1, 0, 1]),
  4: Uint8Array.from([0, ...int(3), 7, 7, 7, 0, 1]),
};

let table: Ar5Index | null;
let hints: number[];
let archive: Ar5;

function archiveOf(groups: readonly SampleGroup[]): Ar5 {
  table = new Ar5Index(tableBytes({ groups }));
  // Group 6 is in the index but has no container, so it exists and yet can't be loaded.
  const data = (group: number) => CONTAINERS[group] ?? null;
  return new Ar5(
    {
      start() {},
      process() {},
      fetch() {},
      // Read anew at each call, so a case can take the table away after the archive was made.
      getIndex: () => table,
      data,
      dataInTime: data,
      request: (group) => void hints.push(group),
      progress: () => 50,
    },
    STORE_PACKED,
    false,
  );
}

beforeEach(() => {
  hints = [];
  archive = archiveOf([
    { id: 2, name: "pair", files: { 0: "small", 3: "large" } },
    { id: 4, name: "single", files: { 0: "" } },
    { id: 6, name: "late", files: { 0: "x" } },
  ]);
});

/** What is answered about a group, a file in it, and an id for either. */
const answers = (group: string, file: string, id: number) => [
  groupExistsByName(archive, group),
  groupIdForHash(archive, ar5NameHash(group)),
  fileExistsByName(archive, group, file),
  fileIdByName(archive, group, file),
  getFileByName(archive, group, file)?.[0] ?? null,
  loadGroupByName(archive, group),
  loadFileByName(archive, group, file),
  groupProgressByName(archive, group),
  fileExistsAmbiguous(archive, id),
  loadFileAmbiguous(archive, id),
];
const NOTHING = [false, -1, false, -1, null, false, false, 0, false, false];

it("answers emptily until the table is there", () => {
  table = null;
  expect(answers("pair", "large", 4)).toEqual(NOTHING);
  resetNames(archive, true, true);
  requestGroupByName(archive, "pair");
  expect(hints).toEqual([]);
  expect(() => crc(archive)).toThrow("The ar5 index is not initialized yet!");
});

it("knows groups and files by their names", () => {
  // The last two answers are about group 4 itself, whose single file leaves no doubt about what
  // the id means.
  expect(answers("Pair", "LARGE", 4)).toEqual([true, 2, true, 3, 2, true, true, 100, true, true]);
  expect(answers("late", "x", 6)).toEqual([true, 6, true, 0, null, false, false, 50, true, false]);
  expect(answers("none", "large", 5)).toEqual(NOTHING);
  // Group 2 has two files, so its id alone doesn't say which is meant.
  expect(() => fileExistsAmbiguous(archive, 2)).toThrow("Unable to determine");
  requestGroupByName(archive, "late");
  requestGroupByName(archive, "none");
  // The unknown name is passed on as -1, not held back.
  expect([hints, crc(archive)]).toEqual([[6, -1], 0]);
  resetNames(archive, true, false);
  expect(() => groupExistsByName(archive, "pair")).toThrow("the group names were dropped");
});

it("finds a name alone, be it a group's or a file's", () => {
  const found = (...names: string[]) =>
    names.filter((name) => fileExistsByEitherShape(archive, name));
  // single is matched as a group. pair, a group of two named files, isn't, and large isn't looked
  // for inside it.
  expect(found("single", "pair", "large")).toEqual(["single"]);
  archive = archiveOf([{ id: 2, name: "", files: { 0: "small", 3: "large" } }]);
  expect(found("single", "pair", "large")).toEqual(["large"]);
});

it("keeps a group whose files were dropped", () => {
  const file = archive.getFile(4, 0);
  expect(archive.getFile(4, 0)).toBe(file);
  archive.uncacheFiles(4);
  // 100 comes from the group's own data, which is still held; the provider would say 50.
  expect(archive.groupProgress(4)).toBe(100);
  expect(archive.getFile(4, 0)).toEqual(file);
  expect(archive.getFile(4, 0)).not.toBe(file);
});
