/*
 * Packs named files into an archive and reads them back by name, through the hashes that stand for
 * the names in the archive's table. The same expectations run over both ways of packing, so a
 * reader must not let the difference show.
 */
import { expect, test } from "vitest";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import { encodeNamedArchive } from "../../sample/encode/namedArchive";
import { FileArchive, mrvNameHash } from "../../src/cache/FileArchive";
import { mixedData } from "./sampleData";

const files = {
  "index.dat": mixedData(500),
  "mapback.dat": mixedData(40_000),
  empty: new Uint8Array(0),
};

test.each(["together", "one by one"] as const)("reads files packed %s", (packed) => {
  const archive = new FileArchive(encodeNamedArchive(files, packed));
  expect(archive.fileCount).toBe(3);
  // The hashes come in the order in which the files were packed, which here is the key order of
  // `files`.
  expect(archive.nameHashes()).toEqual(Object.keys(files).map(mrvNameHash));
  for (const [name, bytes] of Object.entries(files)) {
    // Looking up the upper-case name finds the same file, so case plays no part in the hash.
    expect(archive.getFile(name.toUpperCase()), name).toEqual(bytes);
    expect(archive.has(name)).toBe(true);
  }
  expect(archive.getFile("compass.dat")).toBeNull();
  expect(archive.has("compass.dat")).toBe(false);
  // Files are handed out as copies: wiping one must not change what the next call returns.
  archive.getFile("index.dat")?.fill(0);
  expect(archive.getFile("index.dat")).toEqual(files["index.dat"]);
});

test("of two files with one name hash the first counts", () => {
  // "b" then a space hashes like "a" then "]": 61 more in front, 61 less behind.
  expect(mrvNameHash("b ")).toBe(mrvNameHash("a]"));
  const archive = new FileArchive(
    encodeNamedArchive({ "b ": mixedData(9), "a]": mixedData(5) }, "one by one"),
  );
  expect(archive.getFile("a]")).toEqual(mixedData(9));
});

test("a truncated table reads as empty files, not past the archive", () => {
  // The table announces one file but ends before its entry, so the hash reads as 0 instead of
  // failing.
  const archive = new FileArchive(new ByteWriter().medium(2).medium(2).short(1).toBytes());
  expect(archive.nameHashes()).toEqual([0]);
});

test("hashes names as the archives do", () => {
  expect(mrvNameHash("title.dat")).toBe(-566_502_255);
  expect(mrvNameHash("")).toBe(0);
});
