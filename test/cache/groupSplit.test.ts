/*
 * Splits group payloads back into files, starting from joined files and from payloads whose chunk
 * table is laid out by hand. The table is read from the end of the payload: the last byte gives
 * the rows, and a row has one length for each file.
 */
import { expect, test } from "vitest";
import { joinFiles } from "../../sample/encode/container";
import { GroupError, splitGroup } from "../../src/cache/groupSplit";
import { mixedData } from "./sampleData";

/** A group payload: the data, then the chunk table's entries, then the number of its rows. */
function group(data: number[], entries: number[], rows: number): Uint8Array {
  const table = Buffer.alloc(entries.length * 4);
  entries.forEach((entry, i) => {
    table.writeInt32BE(entry, i * 4);
  });
  return Buffer.concat([Buffer.from(data), table, Buffer.from([rows])]);
}

test("gives back the files that were joined", () => {
  const files = [0, 5, 1, 3000, 0, 77].map((size) => mixedData(size, size));
  expect(splitGroup(joinFiles(files), files.length)).toEqual(files);
});

test("a file's chunks are joined across the rows, and slack before the table is ignored", () => {
  // Entries in a row are differences from the entry before: 3, -1 gives lengths 3 and 2, and 2, 4
  // gives 2 and 6. The first file is thus 3 + 2 bytes, the second 2 + 6, and the 99 is left over.
  const data = [1, 2, 3, 101, 102, 4, 5, 103, 104, 105, 106, 107, 108, 99];
  const [first, second] = splitGroup(group(data, [3, -1, 2, 4], 2), 2);
  expect([...first]).toEqual([1, 2, 3, 4, 5]);
  expect([...second]).toEqual([101, 102, 103, 104, 105, 106, 107, 108]);
});

test("a group's only file is the payload itself, whatever its last byte", () => {
  // Read as a row count the final 0 would be an error, so a single file must be returned before
  // the table is looked at. It is the same array, not a copy.
  const payload = Uint8Array.of(1, 2, 0);
  expect(splitGroup(payload, 1)[0]).toBe(payload);
});

// In the last case both rows hold two lengths of 2 ** 30, together 2 ** 32. Summed in 32 bits that
// would wrap to 0 and seem to fit the empty payload.
test.each<[string, Uint8Array, number]>([
  ["invalid file count 0", group([1], [], 1), 0],
  ["empty group", new Uint8Array(0), 2],
  ["group declares zero chunks", group([1, 2], [1, 0], 0), 2],
  ["chunk table overruns the group", group([], [0], 1), 2],
  ["negative length for file 1", group([1, 2], [1, -2], 1), 2],
  ["file lengths (3) exceed the payload (2)", group([1, 2], [1, 1], 1), 2],
  // Sums to a fair length, but only by way of a chunk that runs backwards.
  ["negative length for file 0", group([1, 2, 3], [-1, 2, 2, 0], 2), 2],
  ["file lengths (4294967296) exceed the payload (0)", group([], [2 ** 30, 0, 2 ** 30, 0], 2), 2],
])("%s", (text, payload, fileCount) => {
  expect(() => splitGroup(payload, fileCount)).toThrow(new GroupError(text));
});
