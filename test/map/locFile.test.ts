/*
 * Checks the loc file format and the turning of locs inside a chunk. A file lists object ids as
 * steps from the one before, starting at -1; under each id come steps between places, each
 * followed by a settings byte, and a zero ends either list. Places pack plane, x and y into one
 * number.
 */
import { describe, expect, it } from "vitest";
import { encodePlacements } from "../../sample/encode/mapSquare";
import { getChunkX, getChunkY, getXOffset, getYOffset } from "../../src/map/chunkTurn";
import { decodeInstancedLocs, decodeLocs } from "../../src/map/locFile";

const bytes = (...values: number[]) => Uint8Array.from(values);

describe("loc files", () => {
  it("holds all that was placed on the square", () => {
    const placed = [
      { loc: 0, x: 63, y: 0, plane: 3, type: 22, turned: 3 },
      { loc: 30000, x: 0, y: 0, plane: 0, type: 0, turned: 0 },
      { loc: 30000, x: 0, y: 0, plane: 0, type: 10, turned: 1 },
      { loc: 30000, x: 5, y: 63, plane: 2, type: 4, turned: 2 },
    ];
    const expected = placed.map(({ loc, turned, ...place }) => ({
      ...place,
      id: loc,
      rotation: turned,
    }));
    expect(decodeLocs(encodePlacements(placed))).toEqual(expected);
  });

  it("reads long steps between places in normal squares only", () => {
    // The step 0xffff means 32767 with more to come, so the 1 after it makes 32768 and the place
    // is 32767. Settings 9 are type 2, rotation 1.
    const [far] = decodeLocs(bytes(1, 0xff, 0xff, 1, 9, 0, 0));
    expect(far).toMatchObject({ x: 63, y: 63, plane: 3, type: 2, rotation: 1 });
    // Here 0xffff is a whole step, which gives place 32766 and so y = 62; the next 1 is already
    // the settings byte.
    const [near] = decodeInstancedLocs(bytes(1, 0xff, 0xff, 1, 0, 0));
    expect(near).toMatchObject({ x: 63, y: 62, plane: 3, type: 0, rotation: 1 });
  });

  // A closing zero is required, so even complete placements are refused without it. The lone 0x80
  // is the first half of a two-byte number, and the id step 5 names object 4.
  it.each([
    { data: bytes(), message: "loc file ran out after 0 placements" },
    { data: bytes(1, 1, 0, 0), message: "loc file ran out after 1 placements" },
    { data: bytes(1, 1, 0, 0, 0x80), message: "loc file ran out after 1 placements" },
    { data: bytes(5), message: "loc file ran out inside object 4" },
    { data: bytes(5, 0x80), message: "loc file ran out inside object 4" },
    { data: bytes(5, 1), message: "loc file ran out before object 4's settings byte" },
  ])("says where $data was cut off", ({ data, message }) => {
    expect(() => decodeLocs(data)).toThrow(message);
  });
});

it.each([0, 1, 2, 3])("turns a loc's tiles as it turns the loc, by %i quarters", (turn) => {
  const [x, y, sizeX, sizeY] = [3, 4, 2, 3];
  for (const rotation of [0, 1]) {
    // A loc with an odd rotation has its sides swapped before the chunk is turned.
    const [width, depth] = rotation === 0 ? [sizeX, sizeY] : [sizeY, sizeX];
    const tiles = Array.from({ length: width * depth }, (_, i) => [
      x + (i % width),
      y + Math.floor(i / width),
    ]);
    const turned = tiles.map((tile) => [
      getXOffset(tile[0], tile[1], turn),
      getYOffset(tile[0], tile[1], turn),
    ]);
    // The start of a turned loc is the lowest corner of its turned tiles, not the place where its
    // old start went. With one quarter turn, x 3 to 4 and y 4 to 6 become x 4 to 6 and y 3 to 4,
    // so it starts at (4, 3).
    expect([
      getChunkX(x, y, turn, sizeX, sizeY, rotation),
      getChunkY(x, y, turn, sizeX, sizeY, rotation),
    ]).toEqual([Math.min(...turned.map(([at]) => at)), Math.min(...turned.map(([, at]) => at))]);
  }
  const corner = { 0: [0, 0], 1: [0, 7], 2: [7, 7], 3: [7, 0] }[turn];
  expect([getXOffset(0, 0, turn), getYOffset(0, 0, turn)]).toEqual(corner);
});
