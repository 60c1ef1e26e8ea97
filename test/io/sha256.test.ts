/*
 * Compares the single-block hash with Node's SHA-256 on random messages of 16 bytes, the one
 * length that the padding helper takes.
 */
import { createHash, randomBytes } from "node:crypto";
import { expect, test } from "vitest";
import { paddedBlockFor16Bytes, sha256Block } from "../../src/io/sha256";

test("hashes 16-byte messages to their standard digest", () => {
  const words = new Int32Array(8);
  for (let i = 0; i < 20; i++) {
    const message = randomBytes(16);
    // The same eight words serve every round, so a block that went on from their old contents
    // would fail from the second round.
    sha256Block(paddedBlockFor16Bytes(message), words);
    const digest = Buffer.alloc(32);
    words.forEach((word, at) => {
      digest.writeInt32BE(word, at * 4);
    });
    expect(digest).toEqual(createHash("sha256").update(message).digest());
  }
});

test("takes no other message length", () => {
  expect(() => paddedBlockFor16Bytes(new Uint8Array(15))).toThrow("expected a 16-byte message");
});
