/*
 * Checks the string encoding in which NUL becomes c0 80, so that no zero byte appears, and each
 * half of a surrogate pair takes three bytes. Decoding failures name the offset where the trouble
 * lies.
 */
import { expect, test } from "vitest";
import {
  decodeModifiedUtf8,
  encodeModifiedUtf8,
  ModifiedUtf8Error,
} from "../../src/io/modifiedUtf8";

test("texts of every width come back", () => {
  const text = "A\0é\u07ff\u0800€😀";
  const bytes = encodeModifiedUtf8(text);
  expect([...bytes.subarray(0, 5)]).toEqual([0x41, 0xc0, 0x80, 0xc3, 0xa9]);
  expect(bytes).not.toContain(0);
  expect(decodeModifiedUtf8(bytes, 0, bytes.length)).toBe(text);
});

test("a text past the limit is refused", () => {
  // Each euro sign takes three bytes: 21845 of them fill the limit exactly, and one more gives
  // 65538.
  expect(() => encodeModifiedUtf8("€".repeat(21846))).toThrow(
    new ModifiedUtf8Error("the string encodes to 65538 bytes, past the 65535-byte limit"),
  );
  expect(encodeModifiedUtf8("€".repeat(21845))).toHaveLength(65535);
});

// The count bounds the string, not the array: in the fourth row the last byte exists but lies
// outside it.
test.each([
  [[0x41], 2, "a 2-byte string at 0 runs past the end of 1 bytes"],
  [[0xc3], 1, "a two-byte sequence at 0 is cut short"],
  [[0xc3, 0x41], 2, "byte 1 is 0x41, not a continuation"],
  [[0x41, 0xe2, 0x82, 0xac], 3, "a three-byte sequence at 1 is cut short"],
  [[0xe2, 0x82, 0x41], 3, "the sequence at 0 has a bad continuation byte"],
  [[0xff], 1, "byte 0 is 0xff, which starts nothing valid"],
])("%j fails", (bytes, count, message) => {
  expect(() => decodeModifiedUtf8(Uint8Array.from(bytes), 0, count)).toThrow(
    new ModifiedUtf8Error(message),
  );
});
