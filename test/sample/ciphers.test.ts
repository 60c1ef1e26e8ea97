/*
 * Holds both ciphers against published test values, so that a slip in either shows here rather
 * than as garbled traffic.
 */
import { expect, test } from "vitest";
import { encrypt } from "../../sample/encode/xtea";
import { Isaac } from "../../sample/server/network/Isaac";

test("ISAAC gives its author's published numbers", () => {
  const isaac = new Isaac([]);
  const batch = () => Array.from({ length: 256 }, () => isaac.next() >>> 0).reverse();
  batch(); // the published list begins with the second batch
  expect(batch().slice(0, 4)).toEqual([0xf650e4c8, 0xe448e96d, 0x98db2fb4, 0xf5fad54f]);
});

test("XTEA gives its published cipher text and leaves an unfinished block alone", () => {
  // Encryption starts at offset 1, so ff stays; the next eight bytes make one block, and aabb is
  // too short for another.
  const plain = Buffer.from("ff4142434445464748aabb", "hex");
  const key = [0x00010203, 0x04050607, 0x08090a0b, 0x0c0d0e0f] as const;
  expect(Buffer.from(encrypt(plain, key, 1)).toString("hex")).toBe("ff497df3d072612cb5aabb");
});
