/*
 * Checks CP1252 decoding and encoding, including byte ranges and a text of 300,000 characters.
 * Decoding drops NUL and shows undefined bytes as question marks, while encoding keeps NUL as 0.
 */
import { expect, test } from "vitest";
import { decodeCp1252, encodeCp1252 } from "../../src/io/cp1252";

test("drops NUL, and has characters of its own for 0x80 to 0x9F", () => {
  const all = Uint8Array.from({ length: 256 }, (_, i) => i);
  const latin1 = String.fromCharCode(...all);
  const high = "€?‚ƒ„…†‡ˆ‰Š‹Œ?Ž??‘’“”•–—˜™š›œ?žŸ";
  expect(decodeCp1252(all)).toBe(latin1.slice(1, 0x80) + high + latin1.slice(0xa0));
});

test("decodes long texts and ranges", () => {
  expect(decodeCp1252(new Uint8Array(300_000).fill(65))).toBe("A".repeat(300_000));
  expect(decodeCp1252(Uint8Array.of(65, 66, 67, 68), 1, 2)).toBe("BC");
});

test("encodes one byte for each unit", () => {
  expect([...encodeCp1252("A\0€éŸ")]).toEqual([65, 0, 0x80, 0xe9, 0x9f]);
  // U+0085 and the Chinese character have no byte here, and the emoji is two UTF-16 units, which
  // makes four question marks.
  expect([...encodeCp1252("\x85\u4e00😀")]).toEqual([63, 63, 63, 63]);
});
