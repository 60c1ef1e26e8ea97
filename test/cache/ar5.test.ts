/*
 * Runs an archive against a provider made of two variables, the index table and the containers
 * held by group number. Both are read at the moment of the call, so a test can take data away or
 * bring it back midway. How often the data mock was called shows whether a file came from the
 * archive's own memory. The containers are built byte by byte here, and one of them is enciphered
 * to test the keys.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { Ar5, STORE_PACKED, STORE_RELEASE_FILE, STORE_RELEASE_GROUP } from "../../src/cache/Ar5";
import { Ar5Index } from "../../src/cache/Ar5Index";
import type { ResourceProvider } from "../../src/cache/ResourceProvider";
import { int, type SampleGroup, tableBytes } from "./tableBytes";

const filled = (length: number, value: number) => new Uint8Array(length).fill(value);

/** An uncompressed container of files in one chunk, with its version trailer. */
function container(...files: Uint8Array[]): Uint8Array {
  // The size table holds differences: files of 100 and 200 bytes give 100 and 100. The 1 after
  // them is the number of chunks, and a single file has no table at all.
  const deltas = files.map((file, i) => file.length - (files[i - 1]?.length ?? 0));
  const table = files.length > 1 ? [...deltas.flatMap(int), 1] : [];
  const payload = [...files.flatMap((file) => [...file]), ...table];
  return Uint8Array.from([0, ...int(payload.length), ...payload, 0, 1]);
}

const SMALL = filled(100, 1);
const LARGE = filled(200, 2);

/**
 * Files 1 and 2 of the first group are missing on purpose, and the last group has no files.
 */
const GROUPS: SampleGroup[] = [
  { id: 2, name: "pair", files: { 0: "small", 3: "large" } },
  { id: 4, name: "single", files: [0] },
  { id: 5, name: "empty", files: [] },
];

let held: Record<number, Uint8Array>;
let table: Ar5Index | null;
/**
 * One mock serves both ways to ask for data, so its count covers them together.
 */
const data = vi.fn((group: number) => held[group] ?? null);
const provider: ResourceProvider = {
  start: () => {},
  process: () => {},
  fetch: () => {},
  getIndex: () => table,
  data,
  dataInTime: data,
  request: () => {},
  progress: () => 50,
};

beforeEach(() => {
  data.mockClear();
  table = new Ar5Index(tableBytes({ groups: GROUPS }));
  held = { 2: container(SMALL, LARGE), 4: container(filled(3, 7)) };
});

it("answers emptily until the table is there", () => {
  table = null;
  const archive = new Ar5(provider, STORE_PACKED, false);
  expect([archive.getFile(2, 0), archive.groupId("pair"), archive.groupCapacity()]).toEqual([
    null,
    -1,
    -1,
  ]);
  expect([archive.isComplete(), archive.archiveProgress(), archive.groupSize(2)]).toEqual([
    false,
    0,
    0,
  ]);
  // Without a table the archive cannot know which groups exist, so it must not ask for any.
  expect(data).not.toHaveBeenCalled();
});

it("finds groups and files by id and by name", () => {
  const archive = new Ar5(provider, STORE_PACKED, false);
  // Names match whatever their case, but a group without files is not found even by its right
  // name.
  expect([archive.groupId("PAIR"), archive.groupId("empty"), archive.groupId("none")]).toEqual([
    2, -1, -1,
  ]);
  expect(archive.getFileFromNamedGroup("single", 0)).toEqual(filled(3, 7));
  expect(archive.groupFiles(2)).toEqual(Int32Array.of(0, 3));
  // The check goes by range: 1 lies in the gap below file 3 and passes, 4 is past the end. Reading
  // file 1 still gives null.
  expect([archive.fileExists(2, 1), archive.fileExists(2, 4)]).toEqual([true, false]);
  expect(archive.getFile(2, 1)).toBeNull();
});

describe("one id for group or file", () => {
  it("is a file of the only group, or the only file of a group", () => {
    const archive = new Ar5(provider, STORE_PACKED, false);
    // Group 4 has a single file, so its number is enough. Group 2 has two, so the number cannot
    // tell which is meant.
    expect(archive.getFileAmbiguous(4)).toEqual(filled(3, 7));
    expect(archive.getFileAmbiguous(3)).toBeNull();
    expect(() => archive.getFileAmbiguous(2)).toThrow(
      "Unable to determine if id is groupid or fileid",
    );
    // With one group in the table, the number is taken for a file of that group.
    table = new Ar5Index(tableBytes({ groups: [{ id: 0, files: [0, 7] }] }));
    held = { 0: container(SMALL, LARGE) };
    expect(new Ar5(provider, STORE_PACKED, false).getFileAmbiguous(7)).toEqual(LARGE);
  });
});

describe("what is kept", () => {
  it("packed: every file, the larger ones safe from their readers", () => {
    const archive = new Ar5(provider, STORE_PACKED, true);
    // Wiping the 200 bytes handed out must not reach the kept file; the 100-byte file is handed
    // out as the same array each time.
    archive.getFile(2, 3)?.fill(0);
    expect(archive.getFile(2, 3)).toEqual(LARGE);
    expect(archive.getFile(2, 0)).toBe(archive.getFile(2, 0));
    // A gap between the files must not bring the dropped container back.
    expect([archive.getFile(2, 1), archive.loadFile(2, 1)]).toEqual([null, false]);
    expect(data).toHaveBeenCalledTimes(1);
  });

  it.each([
    ["file", STORE_RELEASE_FILE],
    ["group", STORE_RELEASE_GROUP],
  ] as const)("released by %s: the container, unless that goes too", (_policy, store) => {
    const keeps = new Ar5(provider, store, false);
    // The second round is served without the provider, so the container must have been held.
    for (const _ of [1, 2])
      expect([keeps.getFile(2, 0), keeps.getFile(2, 3)]).toEqual([SMALL, LARGE]);
    expect(data).toHaveBeenCalledTimes(1);

    const drops = new Ar5(provider, store, true);
    expect(drops.getFile(4, 0)).toEqual(filled(3, 7));
    // The provider can no longer help, so whatever came back now would have been kept by the
    // archive.
    held = {};
    expect(drops.getFile(4, 0)).toBeNull();
    expect(drops.loadFile(4, 0)).toBe(false);
  });
});

it("deciphers with four words, survives wrong ones and takes four zeros for none", () => {
  // Of the 16 bytes after the head, 14 are the payload.
  const plain = container(filled(14, 9));
  const archive = new Ar5(provider, STORE_RELEASE_FILE, false);
  held = { 4: encipher(plain, [1, 2, 3, -4]) };
  // The head of five bytes stays plain, so even wrong words leave a readable length and spoil the
  // payload alone. That result must not stick, as the same archive then reads the group with the
  // right words.
  expect(archive.getFile(4, 0, [1, 2, 3, 4])).not.toEqual(filled(14, 9));
  expect(archive.getFile(4, 0, [1, 2, 3, -4])).toEqual(filled(14, 9));
  held = { 4: plain };
  expect(new Ar5(provider, STORE_PACKED, false).getFile(4, 0, [0, 0, 0, 0])).toEqual(filled(14, 9));
});

it("is complete once it holds every group, and asks for all that it lacks", () => {
  const archive = new Ar5(provider, STORE_PACKED, false);
  const all = held;
  held = { 2: all[2] };
  expect([archive.isComplete(), archive.archiveProgress()]).toEqual([false, 0]);
  // Group 5 holds no files, so it is never asked for and does not stand in the way of completion
  // either.
  expect(data.mock.calls).toEqual([[2], [4]]);
  // A held group is at 100, and the 50 for the lacking one is the provider's own figure.
  expect([archive.groupProgress(2), archive.groupProgress(4), archive.groupProgress(5)]).toEqual([
    100, 50, 0,
  ]);
  held = all;
  expect([archive.isComplete(), archive.archiveProgress()]).toEqual([true, 100]);
});

/** XTEA from the sixth byte on, as the published routine has it. */
function encipher(bytes: Uint8Array, keys: number[]): Uint8Array {
  // Works on a copy, since the test goes on to use the plain container.
  const view = new DataView(bytes.slice().buffer);
  // A rest of fewer than eight bytes would stay as it is; here 21 bytes make exactly two blocks.
  for (let at = 5; at + 8 <= view.byteLength; at += 8) {
    let [left, right, sum] = [view.getInt32(at), view.getInt32(at + 4), 0];
    for (let cycle = 0; cycle < 32; cycle++) {
      // The final cut to 32 bits keeps each half a signed integer, as setInt32 and the next cycle
      // expect. The right shift must be the unsigned one, or negative halves would drag their sign
      // in.
      left = (left + ((((right << 4) ^ (right >>> 5)) + right) ^ (sum + keys[sum & 3]))) | 0;
      sum = (sum + 0x9e3779b9) | 0;
      right =
        (right + ((((left << 4) ^ (left >>> 5)) + left) ^ (sum + keys[(sum >>> 11) & 3]))) | 0;
    }
    view.setInt32(at, left);
    view.setInt32(at + 4, right);
  }
  return new Uint8Array(view.buffer);
}
