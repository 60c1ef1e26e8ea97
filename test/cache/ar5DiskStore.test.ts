/*
 * Tests the files in which groups are stored, from the chunked memory behind them up to the
 * opening of a whole cache. A store writes a group as a chain of 520-byte sectors in a data file
 * that archives share, and notes its size and first sector in an index file of its own. Many tests
 * change bytes or lengths directly and then go through the store, so the offsets they use follow
 * from that layout. The last ones cover size caps, failures on opening and restoring.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { Ar5DiskStore } from "../../src/cache/Ar5DiskStore";
import {
  type CacheFileSystem,
  CacheFilesError,
  cappedSink,
  DiskFileOverflow,
  diskStoreFor,
  openCacheFiles,
  openCappedFile,
} from "../../src/cache/cacheFiles";
import { CACHE_CHUNK_BYTES, MemoryDataSink } from "../../src/cache/MemoryDataSink";
import { MemoryFile } from "../../src/cache/MemoryFile";
import { memoryCacheFiles } from "../../src/cache/persistence";

let dataFile: MemoryDataSink;
let indexFile: MemoryDataSink;
let store: Ar5DiskStore;

beforeEach(() => {
  dataFile = new MemoryDataSink();
  indexFile = new MemoryDataSink();
  store = new Ar5DiskStore(7, dataFile, indexFile);
});

const filled = (length: number, value: number) => new Uint8Array(length).fill(value);
const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString("hex");

it("keeps a file in chunks that a reader doesn't notice, gaps and all", () => {
  const file = new MemoryDataSink(filled(5, 1), true);
  // These four bytes straddle the border between two chunks, and the next write leaves a whole
  // chunk untouched in between.
  file.write(CACHE_CHUNK_BYTES - 2, filled(4, 2), 0, 4);
  file.write(3 * CACHE_CHUNK_BYTES, filled(1, 3), 0, 1);
  const window = filled(8, 9);
  // The read begins two bytes ahead of the written ones and lands from position 1 on, so the 9 in
  // front must survive.
  expect(file.read(CACHE_CHUNK_BYTES - 4, window, 1, 7)).toBe(7);
  expect(window).toEqual(Uint8Array.of(9, 0, 0, 2, 2, 2, 2, 0));
  // One byte of the gap and the last byte are left, so the read is cut to two and the rest of the
  // window keeps its values.
  expect(file.read(3 * CACHE_CHUNK_BYTES - 1, window, 0, 8)).toBe(2);
  expect(window.subarray(0, 3)).toEqual(Uint8Array.of(0, 3, 0));
  expect([file.read(-1, window, 0, 1), file.read(file.size, window, 0, 1)]).toEqual([0, 0]);
  // Nothing was ever written in this chunk, yet it has its full length.
  expect(file.chunk(2)).toHaveLength(CACHE_CHUNK_BYTES);
  expect(file.contents().subarray(0, 6)).toEqual(Uint8Array.of(1, 1, 1, 1, 1, 0));
});

describe("the files' bytes", () => {
  // A header is group, part number, next sector in three bytes, and archive. Up to 65,535 the
  // group takes two bytes, which leaves 512 of the 520 for data; above that it takes four and
  // leaves 510.
  it.each([
    { group: 65_535, data: 512, header: "ffff 0000 000002 07", second: "ffff 0001 000000 07" },
    {
      group: 65_536,
      data: 510,
      header: "00010000 0000 000002 07",
      second: "00010000 0001 000000 07",
    },
  ])("chains group $group through sectors of $data bytes", ({ group, data, header, second }) => {
    // One byte more than a sector holds, so a second sector is needed for that byte.
    store.store(group, filled(data + 1, 0xee));
    const file = dataFile.contents();
    const plain = (text: string) => text.replaceAll(" ", "");
    // Sector 0 is never used, because a link of 0 marks the end of a chain.
    expect(hex(file.subarray(0, 520))).toBe("00".repeat(520));
    expect(hex(file.subarray(520, 1040))).toBe(plain(header) + "ee".repeat(data));
    expect(hex(file.subarray(1040))).toBe(`${plain(second)}ee`);
    // An index record is six bytes, three for the size and three for the first sector: 513 bytes
    // give 000201 and 000001.
    expect(hex(indexFile.contents().subarray(group * 6))).toBe(
      `000${(data + 1).toString(16)}000001`,
    );

    // The shorter group now fits one sector: it takes its old place, its link becomes 0, and the
    // data file does not grow.
    store.store(group, filled(data, 0xdd));
    expect(hex(dataFile.contents().subarray(520, 1040))).toBe(
      plain(header).replace("000002", "000000") + "dd".repeat(data),
    );
    expect(dataFile.size).toBe(file.length);
  });
});

it("gives back what was last stored, whatever was stored, grown or shrunk in between", () => {
  const other = new Ar5DiskStore(8, dataFile, new MemoryDataSink());
  const expected = new Map<string, Uint8Array>();
  let seed = 1;
  const random = (below: number) => {
    // The unsigned shift keeps the seed from being negative, so the remainder is a valid index. A
    // fixed start makes each run the same.
    seed = (Math.imul(seed, 1_103_515_245) + 12_345) >>> 1;
    return seed % below;
  };
  for (let step = 0; step < 600; step++) {
    const owner = random(2) ? store : other;
    // Half of the groups lie between 65,530 and 65,541, so both header sizes meet in one data
    // file.
    const group = random(2) ? random(12) : 65_530 + random(12);
    const bytes = filled(random(3000), random(256));
    owner.store(group, bytes);
    // A later store replaces the entry, so the map ends with what was stored last under each key.
    expected.set(`${owner.archiveId}:${group}`, bytes);
  }
  for (const [key, bytes] of expected) {
    const [archive, group] = key.split(":").map(Number);
    expect((archive === 7 ? store : other).load(group)).toEqual(bytes);
  }
});

describe("damaged files", () => {
  beforeEach(() => {
    // The 1,200 bytes fill sectors 1 to 3 with 512, 512 and 176, and the next group gets sector 4.
    // Sector 1 starts at byte 520: its group is at 520, its link at 524 to 526 and its archive at
    // 527.
    store.store(3, filled(1200, 3));
    store.store(4, filled(100, 4));
  });

  it.each([
    { damage: "no record", group: 9, miss: "absent", change: () => {} },
    { damage: "an empty record", group: 0, miss: "absent", change: () => {} },
    {
      damage: "another group's sector",
      group: 3,
      miss: "header-mismatch",
      change: () => poke(521, 9),
    },
    {
      damage: "another archive's sector",
      group: 3,
      miss: "header-mismatch",
      change: () => poke(527, 9),
    },
    { damage: "a link past the end", group: 3, miss: "bad-block", change: () => poke(524, 1) },
    { damage: "a chain that ends early", group: 3, miss: "truncated", change: () => poke(526, 0) },
    { damage: "a first sector past the end", group: 3, miss: "bad-block", change: () => cut(519) },
    { damage: "a file cut inside the chain", group: 3, miss: "truncated", change: () => cut(1100) },
    { damage: "a file cut inside a header", group: 3, miss: "truncated", change: () => cut(1043) },
  ])("finds $damage, and stores the group afresh", ({ group, miss, change }) => {
    change();
    expect(store.load(group)).toBeNull();
    expect(store.lastMiss).toBe(miss);

    const fresh = filled(1300, 5);
    store.store(group, fresh);
    expect(store.load(group)).toEqual(fresh);
    expect(store.lastMiss).toBeNull();
    // A sector that bears another owner's mark must not be written over, and the neighbour's bytes
    // prove that.
    if (miss === "header-mismatch") expect(store.load(4)).toEqual(filled(100, 4));
  });

  // The table above may name these helpers before they are set, because its rows call them when a
  // test runs.
  const poke = (offset: number, value: number) =>
    dataFile.write(offset, Uint8Array.of(value), 0, 1);
  const cut = (length: number) => {
    dataFile = new MemoryDataSink(dataFile.contents().subarray(0, length));
    // The store holds on to the sink it was given, so a shortened file needs a new store; the
    // index stays and still promises the old length.
    store = new Ar5DiskStore(7, dataFile, indexFile);
  };
});

it("refuses a size that the index cannot record before it touches the old group", () => {
  store.store(1, filled(10, 1));
  // This is one more than three bytes can record, whose limit is 16,777,215.
  expect(() => store.store(1, new Uint8Array(2 ** 24))).toThrow(
    "group size limit exceeded: 16777216",
  );
  expect(store.load(1)).toEqual(filled(10, 1));
});

describe("caps", () => {
  it("lets a write end at the cap, and marks the file for a reset one byte further", () => {
    const file = new MemoryFile();
    const { source } = openCappedFile(file, 100);
    source.write(90, filled(10, 9), 0, 10);
    expect(openCappedFile(file, 100).deleted).toBe(false);
    // A write from 90 would end at 101. Its data is refused, and a single 1 is put at offset 100
    // so that the file is too long when it is next opened.
    expect(() => source.write(90, filled(11, 8), 0, 11)).toThrow(DiskFileOverflow);
    expect(file.size()).toBe(101);
    expect(file.contents().at(-1)).toBe(1);
    expect(openCappedFile(file, 100).deleted).toBe(true);
    expect(file.size()).toBe(0);
    // Putting a cap on a sink does not shorten what it already holds.
    expect(cappedSink(new MemoryDataSink(filled(3, 1)), 2).size).toBe(3);
  });
});

describe("opening", () => {
  it("resets what has outgrown its cap and gives each archive its own index", () => {
    const system = memoryCacheFiles();
    // One byte above the cap of this index file is enough to have it reset.
    system.restore(new Map([["cache_index.20", new Uint8Array(2 ** 20 + 1)]]));
    const files = openCacheFiles(system);
    expect(files.deleted).toEqual(["cache_index.20"]);
    diskStoreFor(files, 20).store(2, filled(10, 20));
    diskStoreFor(files, 27).store(2, filled(10, 27));
    expect(diskStoreFor(files, 20).load(2)).toEqual(filled(10, 20));
    // The record of group 2 ends at three times six bytes, so archive 27 has written nothing here.
    expect(system.hostFor("cache_index.20").size()).toBe(18);
    expect(() => diskStoreFor(files, 28)).toThrow(
      "archive 28 has no index file; the cache holds 0..27",
    );
  });

  it("wraps a file system that fails", () => {
    const reason = new Error("no space");
    const broken: CacheFileSystem = {
      ensureDirectory: () => {},
      hostFor: () => {
        throw reason;
      },
    };
    // The original error is kept as the reason, so the cause is not lost in the wrapping.
    expect(() => openCacheFiles(broken)).toThrow(
      expect.objectContaining({ name: "CacheFilesError", message: "diskfile", reason }),
    );
    expect(new CacheFilesError("diskfile")).toBeInstanceOf(Error);
  });
});

it("does not restore over a file that is already open", () => {
  const system = memoryCacheFiles();
  system.hostFor("data").open().write(0, filled(1, 1), 0, 1);
  expect(() => system.restore(new Map([["data", filled(2, 2)]]))).toThrow(
    "restore: data is already open, so restoring it would lose writes",
  );
  // The refused restore has left the written byte in place.
  expect(system.snapshot()).toEqual(new Map([["data", filled(1, 1)]]));
});
