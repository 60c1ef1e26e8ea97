/*
 * Holds the Whirlpool hash to fixed digests and to the implementation in hash-wasm. The one-call
 * function and the incremental class must agree however a message is cut up, and an offset, a
 * length and an output array may be passed in.
 */
import { randomBytes } from "node:crypto";
import { createWhirlpool } from "hash-wasm";
import { expect, test } from "vitest";
import { Whirlpool, whirlpool } from "../../src/io/Whirlpool";

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString("hex");

test.each([
  [
    "",
    "19fa61d75522a4669b44e39c1d2e1726c530232130d407f89afee0964997f7a73e83be698b288febcf88e3e03c4f0757ea8964e59b63d93708b138cc42a66eb3",
  ],
  [
    "abc",
    "4e2448a4c6f486bb16b6562c73b4020bf3043e3a731bce721ae1b303d97e6d4c7181eebdb6c57e277d0e34957114cbd6c797fc9d95d8b582d225292076d4eef5",
  ],
])("gives the standard's digest of %j", (text, digest) => {
  expect(hex(whirlpool(new TextEncoder().encode(text)))).toBe(digest);
});

test("agrees with an independent Whirlpool around every block and length-field edge", async () => {
  const reference = await createWhirlpool();
  const data = new Uint8Array(randomBytes(300_000));
  // Lengths 0 to 199 cross the edges of the 64-byte block and of its last 32 bytes, which hold the
  // message length. With offset 5, the 299,995 bytes end exactly at the end of the data.
  for (const length of [...Array(200).keys(), 4096, 299_995]) {
    const expected = reference
      .init()
      .update(data.subarray(5, 5 + length))
      .digest();
    expect(hex(whirlpool(data, 5, length)), `${length} bytes`).toBe(expected);
  }
});

test("gives the same digest for a message that arrives in pieces of any size", () => {
  const data = new Uint8Array(randomBytes(1000));
  const whole = hex(whirlpool(data));
  for (const piece of [1, 7, 32, 63, 64, 65, 200]) {
    const hasher = new Whirlpool();
    for (let pos = 0; pos < data.length; pos += piece) {
      // An update of zero bytes must change nothing, even in the middle of a block.
      hasher.update(data, pos, 0).update(data.subarray(pos, pos + piece));
    }
    expect(hex(hasher.digest()), `pieces of ${piece}`).toBe(whole);
  }
});

test("writes the digest into the caller's array", () => {
  const out = new Uint8Array(64);
  expect(whirlpool(new Uint8Array(3), 0, 3, out)).toBe(out);
  expect(hex(out)).toBe(hex(whirlpool(new Uint8Array(3))));
});
