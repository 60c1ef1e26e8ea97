/*
 * Decodes hand-made terrain files and looks at single tiles of the result. A file is a run of
 * opcodes for each tile, in the order of plane, x and y, and 0 or 1 ends a tile. Nothing marks
 * where a tile starts, so one misread value would shift all that follow. The region id decides
 * between opcodes of one and two bytes, and the data type decides whether sea can block.
 */
import { describe, expect, it } from "vitest";
import { MapDataType, regionId } from "../../src/map/mapIndex";
import { decodeTerrain, TerrainSquare } from "../../src/map/terrain";

const MODERN = regionId(50, 50);
const LEGACY = 300;
const TILES = 4 * 64 * 64;
const STOREY = 240;

/** A file whose tiles end with opcode 0, save those given, by their place in it. */
function terrainFile(isLegacy: boolean, tiles: Readonly<Record<number, readonly number[]>>) {
  const end = isLegacy ? [0] : [0, 0];
  // The bytes given for a tile must bring their own ending opcode, since the default end is not
  // added to them.
  return Uint8Array.from(Array.from({ length: TILES }, (_, tile) => tiles[tile] ?? end).flat());
}

const decode = (data: Uint8Array, region = MODERN, dataType: number = MapDataType.VARN) =>
  decodeTerrain(data, { regionId: region, dataType, regionX: 3200, regionY: 3200 });

const tileOf = (square: TerrainSquare, tile: number) => ({
  height: square.heights[tile],
  underlay: square.underlays[tile],
  overlay: square.overlays[tile],
  shape: square.overlayShapes[tile],
  rotation: square.overlayRotations[tile],
  flags: square.renderFlags[tile],
});

describe("terrain files", () => {
  const tile = TerrainSquare.at(0, 2, 3);

  it("reads the newer form", () => {
    // Opcode 49 has an overlay id after it and gives 49 - 2 = 47: shape 47 >> 2 = 11 and rotation
    // 47 & 3 = 3. Then 54 - 49 = 5 are the flags, 0x150 - 81 = 255 is the underlay, and opcode 1
    // ends the tile with height 10 * -8.
    const bytes = [0, 49, 0x01, 0xbb, 0, 54, 0x01, 0x50, 0, 1, 10];
    const square = decode(terrainFile(false, { [tile]: bytes }));
    const expected = { height: -80, underlay: 255, overlay: 443, shape: 11, rotation: 3, flags: 5 };
    expect(tileOf(square, tile)).toEqual(expected);
    // The tiles after it are still in step.
    expect(tileOf(square, tile + 1)).toMatchObject({ underlay: 0, overlay: 0, flags: 0 });
  });

  it("reads the older form, whose overlay ids are signed bytes", () => {
    // Byte 0xff is overlay -1 here, 81 - 49 = 32 are the flags, and 255 - 81 = 174 is the
    // underlay. A height byte of 1 counts as 0.
    const square = decode(terrainFile(true, { [tile]: [6, 0xff, 81, 255, 1, 1] }), LEGACY);
    const expected = { height: 0, underlay: 174, overlay: -1, shape: 1, rotation: 0, flags: 32 };
    expect(tileOf(square, tile)).toEqual(expected);
  });

  it("counts heights from the plane below", () => {
    const heights = { [tile]: [0, 1, 10], [TerrainSquare.at(1, 2, 3)]: [0, 1, 20] };
    const square = decode(terrainFile(false, heights));
    const column = [0, 1, 2, 3].map((plane) => square.heights[TerrainSquare.at(plane, 2, 3)]);
    // Plane 1 adds 20 * -8 to the -80 below it. The planes above have no height in the file and so
    // lie one storey, 240, higher each.
    expect(column).toEqual([-80, -240, -240 - STOREY, -240 - 2 * STOREY]);
  });

  it("has land roll on from one square into the next", () => {
    const flat = terrainFile(false, {});
    const { heights } = decode(flat);
    // Moving the square's origin by (10, 7) must give tile (3, 4) the height that tile (13, 11)
    // had, because generated heights depend on the place in the world.
    const options = { regionId: MODERN, dataType: 0, regionX: 3200 + 10, regionY: 3200 + 7 };
    const shifted = decodeTerrain(flat, options).heights;
    expect(shifted[TerrainSquare.at(0, 3, 4)]).toBe(heights[TerrainSquare.at(0, 13, 11)]);
    // Plane 0 comes first in the array, so its 64 * 64 heights are the ground. The count of
    // different values rules out a flat result that would pass the two limits.
    const ground = heights.subarray(0, 64 * 64);
    expect(Math.min(...ground)).toBeGreaterThanOrEqual(-480);
    expect(Math.max(...ground)).toBeLessThanOrEqual(-80);
    expect(new Set(ground).size).toBeGreaterThan(20);
  });

  // Opcode 2 is shape 0, the whole tile, and opcode 6 is shape 1. Blocking takes all four
  // conditions together: overlay 442, a whole tile, plane 0 and the VARN data type.
  it.each([
    { why: "a whole tile of sea", opcode: 2, overlay: 442, blocked: 1 },
    { why: "the shore", opcode: 2, overlay: 443, blocked: 0 },
    { why: "a part of a tile", opcode: 6, overlay: 442, blocked: 0 },
    { why: "an upper plane", opcode: 2, overlay: 442, plane: 1, blocked: 0 },
    { why: "another edition", opcode: 2, overlay: 442, dataType: MapDataType.HM667, blocked: 0 },
  ])("blocks the sea: $why", ({ opcode, overlay, plane = 0, dataType, blocked }) => {
    const at = TerrainSquare.at(plane, 2, 3);
    const bytes = [0, opcode, overlay >> 8, overlay & 0xff, 0, 0];
    // Cases that name no data type pass undefined, so the default VARN applies.
    const square = decode(terrainFile(false, { [at]: bytes }), MODERN, dataType);
    expect(square.seaBlocked[at]).toBe(blocked);
  });

  it.each([
    { cut: 1, region: MODERN, form: "modern, 2-byte opcodes" },
    { cut: 2, region: MODERN, form: "modern, 2-byte opcodes" },
    { cut: 1, region: LEGACY, form: "legacy, 1-byte opcodes" },
  ])("names the tile where a file of the $form ends $cut short", ({ cut, region, form }) => {
    // In the modern form, losing one byte leaves half an opcode and losing two leaves none. Both
    // must name the last tile.
    const file = terrainFile(region === LEGACY, {}).slice(0, -cut);
    expect(() => decode(file, region)).toThrow(
      `terrain file ran out at plane 3 (63, 63) of region ${region} (decoded as ${form})`,
    );
  });
});
