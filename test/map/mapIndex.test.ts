/*
 * Checks how a map square's region id leads to its terrain and loc files. Data type 0 looks the
 * files up by name, and other types use a table of ids. Either way a file that the archive lacks
 * becomes -1, which leaves the other file of the pair usable.
 */
import { describe, expect, it } from "vitest";
import { ByteBuf } from "../../src/io/ByteBuf";
import {
  decodeMapIndex,
  isLegacyRegion,
  type MapArchives,
  regionId,
  resolveSquare,
  resolveSquares,
} from "../../src/map/mapIndex";

/**
 * Writes each number as two bytes, high byte first.
 */
const buf = (...shorts: number[]) =>
  ByteBuf.wrap(Uint8Array.from(shorts.flatMap((value) => [value >> 8, value & 0xff])));

const SQUARE = regionId(50, 50);
/**
 * A table is a row count and then rows of region, map file and loc file. The square appears twice
 * in the second buffer, and the first row, 10 and 11, must win.
 */
const index = decodeMapIndex(
  buf(9),
  buf(3, 1, 2, 3, SQUARE, 10, 11, SQUARE, 12, 13),
  buf(1, SQUARE, 20, 21),
);
/** Vintage files by name; of the middle era, group 21 is missing. */
const archives: MapArchives = {
  varnGroupId: (name) => ({ m50_50: 7, l50_50: 8, m49_48: 9 })[name] ?? -1,
  groupExists: (varn, group) => group >= 0 && (varn || group !== 21),
};

describe("finding a square's files", () => {
  it.each([
    { why: "by name", region: SQUARE, dataType: 0, files: [7, 8, true] },
    {
      why: "by name, the locs missing",
      region: regionId(49, 48),
      dataType: 0,
      files: [9, -1, true],
    },
    { why: "in the first row of its table", region: SQUARE, dataType: 1, files: [10, 11, false] },
    {
      why: "in the 667 table for any other type",
      region: SQUARE,
      dataType: 9,
      files: [10, 11, false],
    },
    {
      why: "only as far as the archive has them",
      region: SQUARE,
      dataType: 2,
      files: [20, -1, false],
    },
    { why: "not at all", region: regionId(1, 1), dataType: 1, files: [-1, -1, false] },
  ])("$why", ({ region, dataType, files: [mapFileId, locFileId, varn] }) => {
    const square = resolveSquare(index, archives, region, dataType);
    expect(square).toEqual({ region, mapFileId, locFileId, varn });
  });

  it("leaves out part of the start area", () => {
    // The last argument makes the difference: without it, square (50, 50) is found by name and its
    // varn is true.
    const inStartArea = (x: number, y: number) =>
      resolveSquare(index, archives, regionId(x, y), 0, true).varn;
    expect([inStartArea(49, 47), inStartArea(50, 50), inStartArea(3, 149)]).toEqual([
      false,
      false,
      false,
    ]);
    expect(inStartArea(49, 48)).toBe(true);
  });

  it("refuses lists that don't match, and a cut table", () => {
    expect(resolveSquares(index, archives, [], [])).toEqual([]);
    // The two lists run in parallel, one data type for each region, so their lengths must agree
    // before anything is resolved.
    expect(() => resolveSquares(index, archives, [SQUARE, SQUARE], [0])).toThrow(
      "the packet described 1 squares and the grid walked 2",
    );
    // Two rows of three shorts take 12 bytes, but one row follows the count.
    expect(() => decodeMapIndex(buf(0), buf(2, 1, 2, 3), buf(0))).toThrow("need 12 bytes, not 6");
  });
});

it("knows which squares have the older terrain form", () => {
  // These ids include both ends of a range: 286 and 343 belong to it, while 285 and 344 below do
  // not.
  expect([286, 343, 5190, 12374, 3663, 23629].every(isLegacyRegion)).toBe(true);
  expect([285, 344, 12850, 23630].some(isLegacyRegion)).toBe(false);
});
