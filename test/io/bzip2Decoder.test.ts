import { execFileSync, spawnSync } from "node:child_process";
import { describe, expect, test } from "vitest";
import { BitWriter } from "../../sample/encode/BitWriter";
import { bzip2 } from "../../sample/encode/bzip2";
import { Bzip2Decoder, Bzip2Error } from "../../src/io/Bzip2Decoder";
import { mixedData, noise, seededRandom } from "../cache/sampleData";

const hasCommand = spawnSync("bzip2", ["--help"]).status === 0;
const decoder = new Bzip2Decoder();

function decompress(packed: Uint8Array, size: number, using = decoder): Uint8Array {
  const output = new Uint8Array(size);
  return output.subarray(0, using.decompress(packed, 0, output));
}

/** What the command-line tool writes, without its four-byte header. */
function packedAtLevel(level: number, data: Uint8Array): Uint8Array {
  const file = execFileSync("bzip2", [`-${level}`], { input: data, maxBuffer: 2 ** 26 });
  return file.subarray(4);
}

describe("data that libbzip2 wrote", () => {
  test.each<[string, (size: number) => Uint8Array]>([
    ["mixed data", mixedData],
    ["noise", noise],
    ["one byte over and over", (size) => new Uint8Array(size).fill(7)],
    ["short runs", (size) => Uint8Array.from({ length: size }, (_, i) => (i % 997) >> 3)],
  ])("%s of many sizes", (_, make) => {
    for (const size of [0, 1, 3, 4, 5, 259, 260, 5000, 99_999, 250_000]) {
      const data = make(size);
      expect(Buffer.compare(decompress(bzip2(data), size), data), `${size} bytes`).toBe(0);
    }
  });

  test.runIf(hasCommand)("every level, with blocks as large as the decoder allows", () => {
    const data = mixedData(1_000_000);
    for (let level = 1; level <= 9; level++) {
      const packed = packedAtLevel(level, data);
      const whole = decompress(packed, data.length, new Bzip2Decoder(level));
      expect(Buffer.compare(whole, data), `level ${level}`).toBe(0);
      if (level === 1) continue;
      expect(() => decompress(packed, data.length)).toThrow("bzip2: block overflow");
      const small = data.subarray(0, 90_000);
      expect(Buffer.compare(decompress(packedAtLevel(level, small), 90_000), small)).toBe(0);
    }
  });

  test("ends in an error at every place where it may be cut", () => {
    const data = mixedData(400);
    const packed = bzip2(data);
    for (let cut = 0; cut < packed.length; cut++) {
      expect(() => decompress(packed.subarray(0, cut), data.length), `cut at ${cut}`).toThrow(
        "bzip2: unexpected end of input",
      );
    }
    // The bound counts, not the array: bytes past `end` must not help.
    const output = new Uint8Array(data.length);
    expect(() => decoder.decompress(packed, 0, output, packed.length - 1)).toThrow(Bzip2Error);
  });

  test("ends in data or a Bzip2Error, whatever is damaged", () => {
    const random = seededRandom(3);
    const data = mixedData(3000);
    const packed = bzip2(data);
    for (let round = 0; round < 3000; round++) {
      const damaged = packed.slice();
      for (let hits = 1 + random(4); hits > 0; hits--) damaged[random(packed.length)] = random(256);
      try {
        decompress(damaged, data.length);
      } catch (error) {
        expect(error).toBeInstanceOf(Bzip2Error);
      }
    }
    expect(Buffer.compare(decompress(packed, data.length), data)).toBe(0);
  });

  test("needs exactly the room of its data, whatever follows in the input", () => {
    for (const data of [mixedData(2000), new Uint8Array(2000)]) {
      const packed = Buffer.concat([bzip2(data), noise(9)]);
      expect(Buffer.compare(decompress(packed, 2000), data)).toBe(0);
      expect(() => decompress(packed, 1999)).toThrow("bzip2: output overflow");
    }
  });
});

describe("streams put together by hand", () => {
  const magic = (high: number, low: number) => new BitWriter().write(24, high).write(24, low);

  /** A block of a single "A": one used byte value, so the symbols are RUNA, RUNB and the end. */
  function block({
    random = 0,
    origPtr = 0,
    groups = 2,
    selectors = 1,
    selector = "0",
    // Both tables: code 0 for RUNA, 10 for RUNB, 11 for the end of the block.
    tables = "00001 0 100 0  00001 0 100 0",
    data = "0 11",
    ranges = 0x0800,
    used = 0x4000,
  } = {}): BitWriter {
    const bits = magic(0x314159, 0x265359).write(32, 0).write(1, random).write(24, origPtr);
    bits.write(16, ranges);
    if (ranges !== 0) bits.write(16, used);
    bits.write(3, groups).write(15, selectors);
    for (const bit of `${selector}${tables}${data}`.replaceAll(" ", "")) bits.write(1, Number(bit));
    return bits;
  }
  const ended = (bits: BitWriter) =>
    bits.write(24, 0x177245).write(24, 0x385090).write(32, 12_345).toBytes();

  test("an end marker alone is an empty stream, and checksums do not count", () => {
    expect(decompress(ended(new BitWriter()), 0)).toHaveLength(0);
    expect(decompress(ended(block()), 9)).toEqual(Uint8Array.of(65));
  });

  test.each<[string, Uint8Array]>([
    ["bad block magic", Uint8Array.of(0x42, 0x5a, 0x68, 0x31, 0x31, 0x41, 0x59)],
    ["randomised blocks are not supported", ended(block({ random: 1 }))],
    ["empty symbol map", ended(block({ ranges: 0 }))],
    ["bad group count 1", ended(block({ groups: 1 }))],
    ["bad group count 7", ended(block({ groups: 7 }))],
    ["bad selector count 0", ended(block({ selectors: 0 }))],
    ["bad selector count 18003", ended(block({ selectors: 18_003 }))],
    ["selector out of range", ended(block({ selector: "11" }))],
    ["code length out of range", ended(block({ tables: "00000" }))],
    ["code length out of range", ended(block({ tables: "10100 10" }))],
    [
      "ran out of selectors", // "A" and "B", four codes of two bits, and the list's second byte always
      ended(block({ used: 0x6000, tables: "00010 0000 00010 0000", data: "10".repeat(60) })),
    ],
    ["run length overflow", ended(block({ data: "0".repeat(26) }))],
    ["block overflow", ended(block({ data: `${"0".repeat(20)}11` }))],
    ["origPtr out of range", ended(block({ origPtr: 1 }))],
    // Three codes of two bits leave the fourth, 11, without a symbol.
    [
      "invalid Huffman code",
      ended(block({ tables: "00010 0 0 0  00010 0 0 0", data: "1".repeat(30) })),
    ],
  ])("%s", (text, packed) => {
    expect(() => decompress(packed, 200_000)).toThrow(new Bzip2Error(text));
  });
});
