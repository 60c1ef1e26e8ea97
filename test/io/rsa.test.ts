/*
 * Checks the arithmetic behind RSA blocks: big integers become two's-complement bytes, highest
 * first, and come back unchanged, and powers are reduced under a modulus.
 */
import { expect, test } from "vitest";
import { bytesToSignedBigInt, modPow, rsaBlock, signedBigIntToBytes } from "../../src/io/rsa";

test.each([
  [0n, [0]],
  [127n, [127]],
  [128n, [0, 128]],
  [-1n, [255]],
  [-128n, [128]],
  [-129n, [255, 127]],
  [0x8000000000n, [0, 128, 0, 0, 0, 0]],
])("%s is the bytes %j", (value, bytes) => {
  expect([...signedBigIntToBytes(value)]).toEqual(bytes);
  expect(bytesToSignedBigInt(Uint8Array.from(bytes))).toBe(value);
});

test("raises to a power under a modulus", () => {
  // (-3)^5 is -243, and -243 + 35 * 7 = 2; a bare % would leave -5.
  expect(modPow(-3n, 5n, 7n)).toBe(2n);
  expect(modPow(5n, 0n, 1n)).toBe(0n);
});

test("refuses a message that the key can't carry", () => {
  const key = { modulus: "255", exponent: 3 };
  // 2^3 = 8 fits under 255, and a 1 for its single byte goes in front; the bytes 1, 0 below read
  // as 256, past the modulus.
  expect([...rsaBlock(Uint8Array.of(2), key)]).toEqual([1, 8]);
  expect(() => rsaBlock(Uint8Array.of(1, 0), key)).toThrow("2 bytes are too many for the RSA key");
});
