/*
 * Tests the DEFLATE decoder in two ways: against streams that zlib wrote, whole, cut or damaged,
 * and against streams packed bit by bit to reach one particular rule or error. Most go through one
 * shared Inflater, so a failed run must leave nothing behind that disturbs the next. The Huffman
 * table is also tested by itself.
 */
import { constants, deflateRawSync } from "node:zlib";
import { describe, expect, test } from "vitest";
import { HuffmanTable, InflateError, Inflater } from "../../src/io/Inflater";
import { mixedData, noise, seededRandom } from "../cache/sampleData";

const inflater = new Inflater();

function inflate(data: Uint8Array, size: number): Uint8Array {
  // The size is the room offered; the result is cut to the length that the decoder reports.
  const output = new Uint8Array(size);
  return output.subarray(0, inflater.inflate(data, 0, data.length, output));
}

/** Packs fields of [value, bit count] as DEFLATE does, least significant bit first. */
function packBits(...fields: [value: number, count: number][]): Uint8Array {
  const bits = fields.flatMap(([value, count]) =>
    Array.from({ length: count }, (_, i) => (value >> i) & 1),
  );
  const bytes = new Uint8Array(Math.ceil(bits.length / 8));
  bits.forEach((bit, i) => {
    bytes[i >> 3] |= bit << (i & 7);
  });
  return bytes;
}

/** Huffman codes are packed from their most significant bit. */
const code = (value: number, count: number): [number, number] => {
  // packBits sends the low bit first, so the code is mirrored here: 110 becomes 011 and leaves as
  // 1, 1, 0.
  let reversed = 0;
  for (let i = 0; i < count; i++) reversed |= ((value >> i) & 1) << (count - 1 - i);
  return [reversed, count];
};

describe("data that zlib wrote", () => {
  const strategies = {
    standard: constants.Z_DEFAULT_STRATEGY,
    filtered: constants.Z_FILTERED,
    "Huffman only": constants.Z_HUFFMAN_ONLY,
    "run lengths": constants.Z_RLE,
    "fixed codes": constants.Z_FIXED,
  };

  test.each(Object.entries(strategies))("%s, at every level and size", (_, strategy) => {
    for (const size of [0, 1, 2, 7, 100, 1000, 40_000, 300_000]) {
      const data = mixedData(size);
      for (let level = 0; level <= 9; level++) {
        // The memory level runs through 1 to 9 along with the level, which changes how zlib
        // divides the data into blocks.
        const packed = deflateRawSync(data, { level, strategy, memLevel: 1 + (level % 9) });
        expect(Buffer.compare(inflate(packed, size), data), `${size} bytes, level ${level}`).toBe(
          0,
        );
      }
    }
  });

  test("reads nothing past the final block", () => {
    const data = mixedData(5000);
    const packed = deflateRawSync(data);
    // Two bytes in front and twenty behind show that decoding begins at the given start and stops
    // by itself at the final block, though the end bound lies further on.
    const followed = Buffer.concat([Buffer.from([9, 9]), packed, noise(20)]);
    const output = new Uint8Array(data.length);
    expect(inflater.inflate(followed, 2, followed.length, output)).toBe(data.length);
    expect(Buffer.compare(output, data)).toBe(0);
  });

  test("ends in an error at every place where it may be cut", () => {
    const data = mixedData(700);
    for (const level of [0, 1, 9]) {
      const packed = deflateRawSync(data, { level });
      for (let cut = 0; cut < packed.length; cut++) {
        expect(() => inflate(packed.subarray(0, cut), data.length), `cut at ${cut}`).toThrow(
          InflateError,
        );
      }
      // The bound counts, not the array: bytes past `end` must not help.
      const output = new Uint8Array(data.length);
      expect(() => inflater.inflate(packed, 0, packed.length - 1, output)).toThrow(InflateError);
    }
  });

  test("ends in data or an InflateError, whatever is damaged", () => {
    const random = seededRandom(7);
    const data = mixedData(3000);
    const packed = new Uint8Array(deflateRawSync(data));
    for (let round = 0; round < 4000; round++) {
      const damaged = packed.slice();
      for (let hits = 1 + random(4); hits > 0; hits--) damaged[random(packed.length)] = random(256);
      try {
        inflate(damaged, data.length);
      } catch (error) {
        expect(error).toBeInstanceOf(InflateError);
      }
    }
    // After thousands of failures the same instance must still decode the intact stream.
    expect(Buffer.compare(inflate(packed, data.length), data)).toBe(0);
  });

  test("fails when the output is one byte short", () => {
    // Level 0 gives stored blocks and the others compressed ones, so the bound is tested on
    // separate paths.
    for (const level of [0, 1, 9]) {
      const packed = deflateRawSync(mixedData(2000), { level });
      expect(() => inflate(packed, 1999)).toThrow("inflate: output overflow");
    }
  });
});

describe("streams put together by hand", () => {
  // The final-block bit, then block type 1 in two bits.
  const fixedBlock: [number, number][] = [
    [1, 1],
    [1, 2],
  ];
  /** A dynamic block of 258 code lengths in all, which can only say runs of zeros. */
  const onlyZeroRuns: [number, number][] = [
    [1, 1],
    [2, 2],
    [0, 5],
    [0, 5],
    [0, 4],
    [0, 6],
    [1, 3],
    [0, 3],
  ];
  // Symbol 18 has the one-bit code 0 in this block, and its seven extra bits hold the count less
  // 11, so one run covers 11 to 138 zeros.
  const zeroRun = (times: number): [number, number][] => [
    [0, 1],
    [times - 11, 7],
  ];
  // In the fixed code, literals 0 to 143 take eight bits counting from 0x30, and the end of the
  // block is seven zeros.
  const literalA = code(0x30 + 65, 8);
  const endOfBlock = code(0, 7);

  test("a copy longer than its distance repeats what it copied", () => {
    // Symbol 285 means length 258 without extra bits, and distance code 0 means distance 1. One
    // "A" and 258 copies of it make 259 bytes.
    const length258 = code(0xc0 + 285 - 280, 8);
    const packed = packBits(...fixedBlock, literalA, length258, code(0, 5), endOfBlock);
    expect(inflate(packed, 300)).toEqual(new Uint8Array(259).fill(65));
  });

  test("an incomplete literal code decodes, and fails only where no code matches", () => {
    // Code lengths: symbols 0 and 1 in one bit each. Literal 65 gets a code of two bits of its own,
    // the end of the block another, and half of the code space stays empty.
    const header: [number, number][] = [
      [1, 1],
      [2, 2],
      [0, 5],
      [0, 5],
      [14, 4],
      // Lengths in the order 16 17 18 0 8 7 9 6 10 5 11 4 12 3 13 2 14 1: 18, 0 and 2 are used.
      ...[0, 0, 2, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0].map((length): [number, number] => [
        length,
        3,
      ]),
    ];
    // Codes go out by length and then by symbol: length 2 has the single bit 0, length 0 has 10,
    // and the zero run has 11.
    const [two, zero, zeros] = [code(0, 1), code(2, 2), code(3, 2)];
    const lengths: [number, number][] = [
      zeros,
      [65 - 11, 7],
      two,
      zeros,
      [138 - 11, 7],
      zeros,
      [52 - 11, 7],
      two,
      zero,
    ];
    // The lengths cover 65 + 1 + 138 + 52 + 1 = 257 literal symbols and one distance symbol, 258
    // as the header promises.
    const table = [...header, ...lengths];
    expect(inflate(packBits(...table, code(0, 2), code(0, 2), code(1, 2)), 9)).toEqual(
      new Uint8Array([65, 65]),
    );
    // Literal 65 is 00 and the end is 01, so 11 matches nothing. The ones behind it keep the
    // decoder from running out of input first.
    expect(() => inflate(packBits(...table, code(3, 2), [0xffff, 16]), 9)).toThrow(
      "inflate: invalid Huffman code",
    );
  });

  // Rows ending in 24 zero bits have spare input, so the named error comes before the end of the
  // data. The two zero-run rows differ in their sums: 138 + 138 = 276 passes the 258 lengths,
  // while 138 + 120 fits exactly but leaves symbol 256 without a code.
  test.each<[string, Uint8Array]>([
    ["invalid block type 3", packBits([1, 1], [3, 2])],
    ["unexpected end of input", new Uint8Array(0)],
    ["truncated stored block header", Uint8Array.of(1, 0, 0, 0)],
    ["stored block length check failed", Uint8Array.of(1, 1, 0, 0, 0, 65)],
    ["truncated stored block", Uint8Array.of(1, 2, 0, 0xfd, 0xff, 65)],
    ["invalid length symbol 286", packBits(...fixedBlock, code(0xc6, 8), [0, 24])],
    ["invalid length symbol 287", packBits(...fixedBlock, code(0xc7, 8), [0, 24])],
    ["invalid Huffman code", packBits(...fixedBlock, literalA, code(1, 7), code(30, 5), [0, 24])],
    ["distance points before the output start", packBits(...fixedBlock, code(1, 7), [0, 24])],
    ["too many length or distance codes", packBits([1, 1], [2, 2], [30, 5], [0, 5], [0, 4])],
    ["too many length or distance codes", packBits([1, 1], [2, 2], [0, 5], [30, 5], [0, 4])],
    [
      "invalid code-length code",
      packBits([1, 1], [2, 2], [0, 5], [0, 5], [0, 4], [1, 3], [1, 3], [1, 3], [0, 3]),
    ],
    [
      "repeat with no previous length",
      packBits([1, 1], [2, 2], [0, 5], [0, 5], [0, 4], [1, 3], [0, 9], [0, 24]),
    ],
    ["code-length repeat overflows", packBits(...onlyZeroRuns, ...zeroRun(138), ...zeroRun(138))],
    ["no end-of-block code", packBits(...onlyZeroRuns, ...zeroRun(138), ...zeroRun(120))],
  ])("%s", (text, packed) => {
    expect(() => inflate(packed, 100)).toThrow(new InflateError(text));
  });
});

test("a Huffman table refuses only codes that do not fit", () => {
  const table = new HuffmanTable(4);
  const build = (...lengths: number[]) => table.build(Uint8Array.from(lengths), lengths.length);
  // Three codes of one bit cannot exist, as there are just two. Unused code space, even all of it,
  // is accepted.
  expect(build(1, 1, 1)).toBe(false);
  expect(build(0, 0, 0, 0)).toBe(true);
  expect(build(2, 0, 2)).toBe(true);
  expect(build(2, 1, 3, 3)).toBe(true);
  // Symbols are sorted by code length and then by number, and counts is indexed by length: one
  // code of one bit, one of two, two of three.
  expect([...table.symbols]).toEqual([1, 0, 2, 3]);
  expect([...table.counts.subarray(0, 4)]).toEqual([0, 1, 1, 2]);
});
