/*
 * Compares crc32 with the standard check value and with an independent library over many lengths
 * and starts. The result is a signed 32-bit number: 0xcbf43926 appears as -873187034.
 */
import { randomBytes } from "node:crypto";
import reference from "crc-32";
import { expect, test } from "vitest";
import { crc32 } from "../../src/io/crc32";

test("gives the standard check value, signed", () => {
  expect(crc32(new TextEncoder().encode("123456789"))).toBe(-873187034);
  expect(crc32(new Uint8Array(0))).toBe(0);
});

test("agrees with an independent CRC-32 for any range of an array", () => {
  // The subarray begins three bytes into its ArrayBuffer, so code that ignored byteOffset would
  // fail.
  const data = new Uint8Array(randomBytes(5000)).subarray(3);
  for (const length of [...Array(70).keys(), 1000, 4097]) {
    for (const start of [0, 1, 17]) {
      const expected = reference.buf(data.subarray(start, start + length));
      expect(crc32(data, start, start + length), `${length} bytes from ${start}`).toBe(expected);
    }
  }
  expect(crc32(data, 4000)).toBe(reference.buf(data.subarray(4000)));
});
