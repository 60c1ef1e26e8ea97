/*
 * Decodes index tables and master indexes that are put together in the tests, and reads back what
 * they say about groups, files and names. Much of it deals with input that must be refused: tables
 * cut short, with absurd ids or counts, or with a checksum or digest that does not match.
 * Verification comes before decoding on the way in, and the master index supplies the values that
 * a table is measured against.
 */
import { describe, expect, it } from "vitest";
import { Ar5Index, ar5NameHash, decodeVerifiedIndex } from "../../src/cache/Ar5Index";
import { Ar5MasterIndex } from "../../src/cache/Ar5MasterIndex";
import { crc32 } from "../../src/io/crc32";
import { whirlpool } from "../../src/io/Whirlpool";
import { type SampleGroup, tableBytes } from "./tableBytes";

/**
 * Groups 0 and 5 share a name and the latter has no files, which settles what duplicates and empty
 * groups do. The version is above 65,535, so it needs more than two bytes.
 */
const GROUPS: SampleGroup[] = [
  { id: 0, crc: -5, version: 65_541, name: "m50_50", files: { 0: "a", 1: "b", 2: "c" } },
  { id: 3, crc: 7, name: "headicons_prayer", files: { 1: "x", 3: "y" } },
  { id: 5, name: "m50_50", files: [] },
];

describe("a table", () => {
  it.each([5, 6, 7] as const)("of protocol %i lists its groups and files", (protocol) => {
    // 40,000 fits two bytes only if they are read as unsigned; 100,000 does not fit them at all.
    const far = protocol === 7 ? 100_000 : 40_000;
    const index = new Ar5Index(
      tableBytes({ protocol, version: 9, groups: [...GROUPS, { id: far, files: [2] }] }),
    );
    expect([...index.groupIds, index.groupCapacity]).toEqual([0, 3, 5, far, far + 1]);
    // Group 5 is listed among the ids but has no files, so it does not count as there.
    expect([-1, 0, 1, 3, 5, far, far + 1].filter((id) => index.hasGroup(id))).toEqual([0, 3, far]);
    // The arrays are indexed by group id and not by position in the list, so the absent group 1
    // reads as 0.
    expect([index.groupCrcs[0], index.groupCrcs[1], index.groupVersions[0]]).toEqual([
      -5, 0, 65_541,
    ]);
    // A capacity is the highest file id plus one, so files 1 and 3 need four places.
    expect([...index.fileCapacities.subarray(0, 6)]).toEqual([3, 0, 0, 4, 0, 0]);
    // Ids that run from 0 without a gap need no list, hence the null for group 0.
    expect([index.fileIds[0], index.fileIds[3]]).toEqual([null, Int32Array.of(1, 3)]);
    expect([-1, 0, 1, 2, 3, 4].filter((file) => index.hasFile(3, file))).toEqual([1, 3]);
  });

  it("finds a group by its name, whatever the case", () => {
    const index = new Ar5Index(tableBytes({ groups: GROUPS }));
    expect(index.groupIdForName("HeadIcons_Prayer")).toBe(3);
    // Of two groups with one name the later wins, even though it is empty.
    expect(index.groupIdForName("m50_50")).toBe(5);
    expect(index.groupIdForName("nothing")).toBe(-1);
    expect(new Ar5Index(tableBytes({ groups: [{ id: 1 }] })).groupIdForName("m50_50")).toBe(-1);
    expect(["", "a", "M50_50"].map(ar5NameHash)).toEqual([0, 97, -1_123_920_270]);
  });

  it("finds a file by its name, until the names are dropped", () => {
    const twins: SampleGroup = { id: 7, files: { 2: "twin", 6: "twin", 9: "" } };
    const index = new Ar5Index(tableBytes({ groups: [...GROUPS, twins] }));
    // Group 6 is a gap and 8 is past the end; both answer -1 like a group without such a file.
    const found = [0, 3, 5, 6, 7, 8].map((group) => index.fileIdForName(group, "Y"));
    expect(found).toEqual([-1, 3, -1, -1, -1, -1]);
    expect([index.fileIdForName(7, "twin"), index.fileIdForName(7, "")]).toEqual([6, 9]);
    // The two flags drop group names and file names apart from each other. A lookup after that
    // throws, because -1 would wrongly say that the name does not exist.
    index.dropNames(true, false);
    expect(() => index.groupIdForName("m50_50")).toThrow("the group names were dropped");
    expect(index.fileIdForName(0, "b")).toBe(1);
    index.dropNames(false, true);
    expect(() => index.fileIdForName(0, "b")).toThrow("the file names were dropped");
  });

  it("is refused when its ids would take all memory", () => {
    // Storage is laid out by id, so a table of a few bytes could demand billions of places. The
    // limit holds for group ids and file ids alike.
    for (const group of [{ id: 0x7fff_ffff }, { id: 1, files: [0, 0x7fff_fffe] }]) {
      const bytes = tableBytes({ protocol: 7, groups: [group] });
      expect(() => new Ar5Index(bytes)).toThrow(/ar5 index: id \d+ is above/);
    }
  });

  it("is refused when its groups promise more files than it has room for", () => {
    const groups = Array.from({ length: 100 }, (_, id) => ({ id }));
    const bytes = tableBytes({ groups });
    // The file counts stand ahead of the file ids, two bytes each. Any one of them could be true.
    bytes.fill(3, bytes.length - 400, bytes.length - 200);
    expect(0x303).toBeLessThan(bytes.length);
    expect(() => new Ar5Index(bytes)).toThrow("ar5 index: the table has no room for 77100 files");
  });

  it("is refused when it is cut short or of another protocol", () => {
    const bytes = tableBytes({ groups: GROUPS });
    // The cuts go from the protocol byte alone to a table that lacks just its last byte.
    for (const length of [1, 8, 20, bytes.length - 1]) {
      expect(() => new Ar5Index(bytes.subarray(0, length))).toThrow(
        "ar5 index: the table ends early",
      );
    }
    expect(() => new Ar5Index(Uint8Array.of(8))).toThrow("ar5 index: protocol must be 5..7, got 8");
  });

  it("must have the checksum and the digest that the master index promises", () => {
    const bytes = tableBytes({ groups: GROUPS });
    // Takes the place of unpacking, so the container and the table are the same bytes.
    const same = (container: Uint8Array) => container;
    expect(decodeVerifiedIndex(bytes, crc32(bytes), whirlpool(bytes), same)).toMatchObject({
      groupCapacity: 6,
      containerCrc: crc32(bytes),
    });
    // No digest is given here, so the checksum alone decides.
    expect(() => decodeVerifiedIndex(bytes, 5, null, same)).toThrow(
      `ar5 index: Invalid CRC - expected:5, got:${crc32(bytes)}`,
    );
    // The checksum is right in both cases, which lets the check get as far as the digest: one has
    // the wrong content, the other the wrong length.
    for (const [digest, message] of [
      [new Uint8Array(64), "ar5 index: Invalid Whirlpool"],
      [new Uint8Array(63), "whirlpool length must be 64 bytes long, but received: 63"],
    ] as const) {
      expect(() => decodeVerifiedIndex(bytes, crc32(bytes), digest, same)).toThrow(message);
    }
  });
});

describe("the master index", () => {
  // Checksum and version are four bytes each, then come 64 of digest. The version is signed: 255,
  // 255, 255, 2 reads as -254.
  const entry = (value: number) => [0, 0, 0, value, 255, 255, 255, value, ...Array(64).fill(value)];
  const body = Uint8Array.from([2, ...entry(1), ...entry(2)]);
  const container = (...trailer: ArrayLike<number>[]) =>
    Uint8Array.from([0, 0, 0, 0, 0, ...body, ...trailer.flatMap((bytes) => Array.from(bytes))]);

  // The digest covers the body alone, so a stray byte between the two does not spoil it.
  it.each([[[]], [[77]]])("tells what each table must be, with %j ahead of the digest", (extra) => {
    const index = Ar5MasterIndex.decode(container(extra, whirlpool(body)));
    expect(index.archiveCount).toBe(2);
    expect(index.entry(1)).toEqual({
      archive: 1,
      crc: 2,
      version: -254,
      whirlpool: new Uint8Array(64).fill(2),
    });
    expect(() => index.entry(2)).toThrow("archive 2 is outside the master index (2 archives)");
  });

  // The complaints follow the order of the bytes: nothing behind the head, fewer entries than the
  // count of 2 claims, a trailer one byte short, and a trailer of the right length that does not
  // match.
  it.each([
    { bytes: new Uint8Array(5), message: "master index is only 5 bytes" },
    { bytes: container().subarray(0, 50), message: "claims 2 archives but is only 50 bytes" },
    { bytes: container(new Uint8Array(63)), message: "trailer is 63 bytes, expected 64" },
    { bytes: container(new Uint8Array(64)), message: "master index whirlpool mismatch" },
  ])("is refused: $message", ({ bytes, message }) => {
    expect(() => Ar5MasterIndex.decode(bytes)).toThrow(message);
  });
});
