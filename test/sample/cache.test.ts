/*
 * Encodes the sample cache and recomputes its checksums from the containers it hands out. The
 * master index must hold the CRC and Whirlpool digest of each table, and a table the CRC of each
 * of its groups, so a change to any container has to show in the levels above it.
 */
import { crc32, gunzipSync } from "node:zlib";
import { whirlpool } from "hash-wasm";
import { expect, test } from "vitest";
import { encodeSampleCache } from "../../sample/content/cache";
import { MASTER_INDEX, TABLES } from "../../sample/encode/cache";

test("the cache is the same every time, and its sums hold", async () => {
  const [first, second] = await Promise.all([encodeSampleCache(), encodeSampleCache()]);
  const master = Buffer.from(first.container(TABLES, MASTER_INDEX) ?? []);
  expect(master.equals(second.container(TABLES, MASTER_INDEX) ?? Buffer.of())).toBe(true);

  expect(master.subarray(0, 6).toString("hex")).toBe("00000008211c"); // plain, 2081 bytes, 28 tables
  // The digest covers neither the five bytes of container header nor itself, the last 64 bytes.
  const digest = await whirlpool(master.subarray(5, -64));
  expect(master.toString("hex", master.length - 64)).toBe(digest);
  for (let archive = 0; archive < 28; archive++) {
    const table = first.container(TABLES, archive) ?? Buffer.of();
    // An entry is 72 bytes: four of CRC, four not checked here, then 64 of digest.
    const entry = master.subarray(6 + 72 * archive);
    expect(entry.readUInt32BE(0)).toBe(crc32(table));
    expect(entry.toString("hex", 8, 72)).toBe(await whirlpool(table));
  }
});

test("a table lists its groups with the sums of what is sent", async () => {
  const cache = await encodeSampleCache();
  const table = gunzipSync((cache.container(TABLES, 10) ?? Buffer.of()).subarray(9));
  // Protocol, version, names, then twenty groups: the ground and the things of ten squares.
  expect(table.toString("hex", 0, 8)).toBe("0600000001010014");
  const groups = 20;
  // Two bytes of number and four of name hash per group come first, so the sums start at 8 + 40 +
  // 80 = 128.
  const sums = 8 + groups * 2 + groups * 4;
  for (let group = 0; group < groups; group++) {
    const container = cache.container(10, group) ?? Buffer.of();
    expect(table.readUInt32BE(sums + group * 4)).toBe(crc32(container));
  }
  expect(cache.container(10, groups)).toBeUndefined();
});
