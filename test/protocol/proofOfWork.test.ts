/*
 * Checks proofOfWork against known solutions and against a plain search with Node's SHA-256, then
 * covers zero bits, the attempt budget and the bit counter.
 */
import { createHash } from "node:crypto";
import { expect, test } from "vitest";
import { leadingZeroBits, proofOfWork } from "../../src/protocol/proofOfWork";

/** The smallest nonce by the platform's own hash. */
function expectedNonce(challenge: bigint, bits: number): bigint {
  // Eight bytes of challenge, then eight of nonce, both big-endian; the challenge is signed, so it
  // may be negative.
  const message = Buffer.alloc(16);
  message.writeBigInt64BE(challenge);
  for (let nonce = 1n; ; nonce++) {
    message.writeBigInt64BE(nonce, 8);
    const digest = createHash("sha256").update(message).digest("hex");
    // The shift leaves the digest's top bits: for 5 bits it drops 251 of the 256, and the rest
    // must be zero.
    if (BigInt(`0x${digest}`) >> BigInt(256 - bits) === 0n) return nonce;
  }
}

test.each([
  [0n, 16, 119704n],
  [0n, 20, 258291n],
  [-1n, 16, 70471n],
])("challenge %s at %i bits is solved by %s", (challenge, bits, nonce) => {
  expect(proofOfWork(challenge, bits)).toBe(nonce);
});

test("finds the smallest nonce of any challenge", () => {
  const challenges = [0x0123456789abcdefn, -0x7edcba9876543210n, 0xffffffffn, 1n << 62n];
  for (const challenge of challenges) {
    for (const bits of [1, 5, 11]) {
      expect(proofOfWork(challenge, bits)).toBe(expectedNonce(challenge, bits));
    }
  }
});

test("takes the first nonce when nothing is asked", () => {
  expect(proofOfWork(5n, 0)).toBe(1n);
});

// At 257 bits no digest could ever do, so the budget alone ends the search.
test.each([32, 33, 257])("gives up after its budget at %i bits", (bits) => {
  expect(() => proofOfWork(5n, bits, 1000)).toThrow(
    `proof of work exceeded 1000 attempts at ${bits} bits`,
  );
});

test("counts the leading zero bits across words", () => {
  // The first word gives 32 zeros and 0x00ff0000 another 8; the zero words after -1 must not
  // count.
  expect(leadingZeroBits(Int32Array.of(0, 0x00ff0000, -1, 0, 0, 0, 0, 0))).toBe(40);
  expect(leadingZeroBits(new Int32Array(8))).toBe(256);
});
