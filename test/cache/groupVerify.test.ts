/*
 * Checks stored and downloaded groups against the version, CRC and digest in an archive's index,
 * and then the disk cache that carries groups to and from a store. One body serves three groups
 * whose index entries differ: one matches, one has a wrong CRC and one a wrong digest. A fault
 * therefore comes from the entry or from the bytes a case changes.
 */
import { expect, it, vi } from "vitest";
import { Ar5DiskCache, diskRequestData } from "../../src/cache/Ar5DiskCache";
import { Ar5DiskStore } from "../../src/cache/Ar5DiskStore";
import { Ar5Index } from "../../src/cache/Ar5Index";
import {
  groupCrcMismatch,
  groupWhirlpoolMismatch,
  verifyDownloadedGroup,
  verifyStoredGroup,
  writeVersionTrailer,
} from "../../src/cache/groupVerify";
import { MemoryDataSink } from "../../src/cache/MemoryDataSink";
import { crc32 } from "../../src/io/crc32";
import { whirlpool } from "../../src/io/Whirlpool";
import { tableBytes } from "./tableBytes";

const BODY = Uint8Array.of(1, 2, 3, 4);
const [GOOD, WRONG_CRC, WRONG_DIGEST] = [0, 1, 2];
/**
 * The version is 65,536 + 5, and a stored group's trailer keeps its low 16 bits alone, which is
 * why the matching trailer is 0, 5.
 */
const expected = { version: 65_541, crc: crc32(BODY), whirlpool: whirlpool(BODY) };
const index = new Ar5Index(
  tableBytes({
    groups: [
      { id: GOOD, ...expected },
      { id: WRONG_CRC, ...expected, crc: 77 },
      { id: WRONG_DIGEST, ...expected, whirlpool: new Uint8Array(64) },
    ],
  }),
);

// Some cases have two faults, which fixes the order of the checks. The changed body breaks the CRC
// and the digest and reports the CRC; the last case has a wrong digest and a wrong version and
// reports the digest.
it.each([
  { group: GOOD, stored: [...BODY, 0, 5], fault: null },
  { group: GOOD, stored: [...BODY, 1, 5], fault: "version" },
  { group: GOOD, stored: [1, 2, 3, 5, 0, 5], fault: "crc" },
  { group: GOOD, stored: [0, 5], fault: "too-short" },
  { group: WRONG_CRC, stored: [...BODY, 0, 5], fault: "crc" },
  { group: WRONG_DIGEST, stored: [...BODY, 1, 5], fault: "whirlpool" },
])("finds $fault in the stored bytes $stored of group $group", ({ group, stored, fault }) => {
  expect(verifyStoredGroup(index, group, Uint8Array.from(stored))).toBe(fault);
});

it("takes a download whose CRC alone is wrong, but says so", () => {
  // The last two bytes are room for the trailer and not part of what is checked.
  // `writeVersionTrailer` later fills them in place, after which the same array passes as a stored
  // group.
  const data = Uint8Array.of(...BODY, 0, 0);
  const report = vi.fn();
  expect(verifyDownloadedGroup(index, WRONG_CRC, data, report)).toBeNull();
  // The report gets the CRC that was computed first and the one from the index second.
  expect(report.mock.calls).toEqual([[crc32(BODY), 77]]);
  expect(verifyDownloadedGroup(index, WRONG_DIGEST, data)).toBe("whirlpool");
  writeVersionTrailer(index, GOOD, data);
  expect(verifyStoredGroup(index, GOOD, data)).toBeNull();
});

it.each([
  [GOOD, [false, false]],
  [WRONG_CRC, [true, false]],
  [WRONG_DIGEST, [false, true]],
])("compares group %i with its CRC and its digest", (group, mismatches) => {
  const checks = [groupCrcMismatch, groupWhirlpoolMismatch];
  expect(checks.map((check) => check(index, group, BODY))).toEqual(mismatches);
});

it("answers an urgent load from a store that is still in the queue", () => {
  const store = new Ar5DiskStore(1, new MemoryDataSink(), new MemoryDataSink());
  const other = new Ar5DiskStore(2, new MemoryDataSink(), new MemoryDataSink());
  const cache = new Ar5DiskCache();
  cache.storeGroup(7, BODY, store);
  // The pending write answers with its own array and no request is added. The store must match as
  // well as the group: the same id in another store gives null.
  expect(diskRequestData(cache.loadUrgently(7, store))).toBe(BODY);
  expect(cache.numRequests).toBe(1);
  expect(diskRequestData(cache.loadUrgently(7, other))).toBeNull();
  const later = cache.load(7, store);
  expect(cache.numRequests).toBe(3);
  expect(() => diskRequestData(later)).toThrow("The request is still being downloaded.");
  // A limit of 0 handles nothing. The unlimited drain then works off the write and both loads, and
  // the later load finds what the write before it stored.
  expect([cache.drain(0), cache.drain(), cache.numRequests]).toEqual([0, 3, 0]);
  expect(diskRequestData(later)).toEqual(BODY);
});

it("survives a store that fails, and loses only that group", () => {
  // The last argument limits a group to 10 bytes, so the write of 11 fails. The drain still counts
  // it and goes on to the next.
  const store = new Ar5DiskStore(1, new MemoryDataSink(), new MemoryDataSink(), 10);
  const cache = new Ar5DiskCache();
  cache.storeGroup(1, new Uint8Array(11), store);
  cache.storeGroup(2, BODY, store);
  expect(cache.drain()).toBe(2);
  expect([store.load(1), store.load(2)]).toEqual([null, BODY]);
});
