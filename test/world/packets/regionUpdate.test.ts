/*
 * Checks how the packets that load a region are decoded: the normal one, which names a centre
 * chunk, and the instanced one, which lists a source for every chunk. In both, key blocks follow
 * without saying which map square they belong to, so the decoder has to list the squares in
 * exactly the server's order. The tests build packets byte by byte with numbered key blocks and
 * look at which number ends up with which square. One test sends the destination packet through
 * the dispatcher instead.
 */
import { describe, expect, it } from "vitest";
import { VmHashOrderError } from "../../../src/core/vmHashSet";
import { ByteBuf } from "../../../src/io/ByteBuf";
import { decodeChunkDescriptor } from "../../../src/map/chunkDescriptor";
import {
  chunkIndex,
  decodeRegionLoad,
  RegionUpdateError,
} from "../../../src/world/packets/regionUpdate";
import { World } from "../../../src/world/World";
import { inboundContext, receiveWorldPacket } from "./inboundWorld";

const NORMAL = 73;
const DESTINATION = 78;
const INSTANCED = 241;

/** A square's data type and key, told apart by their number. */
const block = (n: number) => [n % 3, ...[1, 2, 3, 4].flatMap((word) => [0, 0, n, word])];
const blocks = (count: number) => Array.from({ length: count }, (_, n) => block(n)).flat();

const decode = (opcode: number, bytes: number[]) =>
  decodeRegionLoad(ByteBuf.wrap(Uint8Array.from(bytes)), opcode);

describe("a normal region", () => {
  // Centre x with 128 added to its low byte, centre y, view bits.
  const header = (x: number, y: number) => [x >> 8, (x + 128) & 0xff, y >> 8, y & 0xff, 7];

  it("pairs its squares with their keys, column by column", () => {
    const load = decode(NORMAL, [...header(30, 30), ...blocks(4)]);
    // The scene begins six chunks before the centre: (30 - 6) * 8 = 192.
    expect(load).toMatchObject({ regionX: 30, regionY: 30, baseX: 192, baseY: 192 });
    expect([load.npcViewBits, load.chunks]).toEqual([7, null]);
    // Chunks 24 to 36 touch the squares 3 and 4 on both axes. An id is x * 256 + y, so the order
    // is 771, 772, 1027, 1028, with y running fastest.
    expect(load.squares.map((square) => [square.regionId, square.dataType])).toEqual([
      ...[
        [771, 0],
        [772, 1],
        [1027, 2],
        [1028, 0],
      ],
    ]);
    expect(load.squares[2]).toMatchObject({ squareX: 4, squareY: 3, keys: [513, 514, 515, 516] });
  });

  // The shorter of the two lists decides how many squares come out, and surplus keys are ignored.
  // With centre 3 the scene would begin at chunk -3, so the squares along x start at 0.
  it.each([
    { name: "fewer keys than squares", centre: [30, 30], keys: 3, ids: [771, 772, 1027] },
    { name: "more keys than squares", centre: [30, 30], keys: 6, ids: [771, 772, 1027, 1028] },
    { name: "no keys", centre: [30, 30], keys: 0, ids: [] },
    { name: "the edge of the world", centre: [3, 30], keys: 9, ids: [3, 4, 259, 260] },
  ])("takes $name", ({ centre: [x, y], keys, ids }) => {
    const { squares } = decode(NORMAL, [...header(x, y), ...blocks(keys)]);
    expect(squares.map((square) => square.regionId)).toEqual(ids);
  });

  it.each([
    [[...header(30, 30), ...blocks(2), 1], 35],
    [[0, 158, 0], -2],
  ])("refuses a packet that ends amid a key", (bytes, remaining) => {
    const message = `${remaining} bytes of key blocks is not a multiple of 17`;
    expect(() => decode(NORMAL, bytes)).toThrow(new RegionUpdateError(message));
  });
});

it("no destination stays none in another region", () => {
  const world = new World();
  world.destination = { x: 60, y: 50 };
  // A destination of 0, 0 means none and must be stored as null. Kept as a tile, it would be moved
  // by the rebase and then look like a real place.
  receiveWorldPacket(inboundContext(world), DESTINATION, Uint8Array.of(0, 0));
  world.rebase(-48, -48);
  expect(world.destination).toBeNull();
});

describe("an instanced region", () => {
  interface Chunk {
    at: [plane: number, x: number, y: number];
    /** The source in chunks. */
    from: [x: number, y: number];
  }

  const word = ([x, y]: Chunk["from"], plane = 2, rotation = 3) =>
    (plane << 24) | (x << 14) | (y << 3) | (rotation << 1);

  /** The header, a bit for each chunk with its word behind it, and keys for all squares. */
  function packet(chunks: Chunk[], keys = 20): number[] {
    // Built as text because the words don't start on byte borders. Planes, x and y must be walked
    // in the order the decoder reads them.
    let bits = "";
    for (let plane = 0; plane < 4; plane++) {
      for (let x = 0; x < 13; x++) {
        for (let y = 0; y < 13; y++) {
          const chunk = chunks.find(({ at }) => at.join() === `${plane},${x},${y}`);
          bits += chunk ? `1${word(chunk.from).toString(2).padStart(26, "0")}` : "0";
        }
      }
    }
    // The last group can be shorter than eight bits and is filled with zeros on the right. Without
    // any chunk there are 4 * 13 * 13 = 676 bits, which is 84 bytes and a half.
    const bytes = bits.match(/.{1,8}/g)?.map((byte) => Number.parseInt(byte.padEnd(8, "0"), 2));
    return [1, 4, 2, 8, 5, ...(bytes ?? []), ...blocks(keys)];
  }

  it("keeps the layout of its chunks", () => {
    const from: [number, number] = [400, 1000];
    const load = decode(INSTANCED, packet([{ at: [3, 12, 0], from }]));
    expect(load).toMatchObject({ regionX: 260, regionY: 520, baseX: 2032, baseY: 4112 });
    expect(load.chunks?.filter((chunk) => chunk !== -1)).toHaveLength(1);
    expect(decodeChunkDescriptor(load.chunks?.[chunkIndex(3, 12, 0)] ?? -1)).toEqual({
      sourcePlane: 2,
      sourceChunkX: 400,
      sourceChunkY: 1000,
      rotation: 3,
    });
    // Eight chunks make a square, so the source 400, 1000 lies in square 50, 125, and 50 * 256 +
    // 125 = 12925.
    expect(load.squares.map((square) => square.regionId)).toEqual([12925]);
  });

  it("pairs the squares with their keys in the server's order", () => {
    // Squares (3, 3), (4, 4), (3, 4), (4, 3), and the first one again.
    const sources: [number, number][] = [
      [24, 24],
      [32, 32],
      [24, 32],
      [39, 31],
      [31, 31],
    ];
    const load = decode(INSTANCED, packet(sources.map((from, y) => ({ at: [0, 0, y], from }))));
    // This is neither the order in which the sources appear nor a sorted one. The repeated square
    // 771 counts once. Square 1027 is second and therefore gets block 1, whose first word is 1 *
    // 256 + 1 = 257.
    expect(load.squares.map((square) => square.regionId)).toEqual([771, 1027, 1028, 772]);
    expect(load.squares[1].keys[0]).toBe(257);
  });

  it("has no squares without chunks", () => {
    expect(decode(INSTANCED, packet([], 2)).squares).toEqual([]);
  });

  it("refuses sources whose order is unknown", () => {
    // Steps of eight chunks give every entry a square of its own, so `count` is also the number of
    // distinct squares.
    const column = (count: number): Chunk[] =>
      Array.from({ length: count }, (_, n) => ({ at: [0, 0, n], from: [n * 8, 24] }));
    expect(decode(INSTANCED, packet(column(10))).squares).toHaveLength(10);
    // Ten squares still have a known order; with eleven the decoder throws, since a guess could
    // pair squares with the wrong keys.
    expect(() => decode(INSTANCED, packet(column(11)))).toThrow(VmHashOrderError);
  });
});
