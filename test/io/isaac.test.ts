/*
 * Pins the ISAAC key stream to known words and checks how a pair of ciphers is seeded.
 */
import { expect, test } from "vitest";
import { createIsaacPair, Isaac } from "../../src/io/Isaac";

const draw = (cipher: Isaac, count: number) =>
  Array.from({ length: count }, () => cipher.nextInt());

test("gives the published key stream, each batch from its last word to its first", () => {
  // A batch has 256 words, so the 257th draw shows the step into the second.
  const words = draw(new Isaac([1, 2, 3, 4]), 257);
  expect(words.slice(0, 4)).toEqual([-621246914, 1957022519, -1345000077, -2021884860]);
  expect(words.slice(255)).toEqual([681500538, 1010642953]);
});

test("seeds the inbound stream with every word raised by the offset, wrapping at 32 bits", () => {
  const pair = createIsaacPair([0x7fffffff, -1, 0, 5], 50);
  expect(draw(pair.out, 4)).toEqual(draw(new Isaac([0x7fffffff, -1, 0, 5]), 4));
  // 0x7fffffff + 50 passes the signed range and wraps to -0x80000000 + 49.
  expect(draw(pair.in, 4)).toEqual(draw(new Isaac([-0x80000000 + 49, 49, 50, 55]), 4));
});
