/*
 * Checks the order in which a hash set of integers would be walked: by bucket, and by insertion
 * within one.
 */
import { expect, test } from "vitest";
import { VmHashOrderError, vmHashSetOrder } from "../../src/core/vmHashSet";

const multiples = (count: number, step: number) =>
  Array.from({ length: count }, (_, i) => i * step);

test.each([
  ["insertion order within a bucket", [17, 1, 33, 1], [17, 1, 33]],
  ["bucket order between them", [3, 2, 1], [1, 2, 3]],
  ["the high half folded in", [0x20001, 1, 0], [0, 1, 0x20001]],
  ["12 values in 16 buckets", [16, ...multiples(11, 1)], [16, ...multiples(11, 1)]],
  ["13 values in 32 buckets", [16, ...multiples(12, 1)], [...multiples(12, 1), 16]],
  ["a full bucket that splits", multiples(9, 16), [0, 32, 64, 96, 128, 16, 48, 80, 112]],
])("%s", (_, values, order) => {
  expect(vmHashSetOrder(values)).toEqual(order);
});

test("a bucket that would become a tree is refused", () => {
  // Multiples of 128 share bucket 0 at 16, 32 and 64 buckets, so growing never splits them.
  expect(() => vmHashSetOrder(multiples(11, 128))).toThrow(
    new VmHashOrderError(
      "bucket of 11 at capacity 64 would become a tree bin, whose iteration order this does not model",
    ),
  );
});
