/*
 * Pins the fixed-point tables, in which 65536 stands for 1 and 2048 steps make a full turn, and
 * the 32-bit products that use them.
 */
import { expect, test } from "vitest";
import {
  COSINE,
  EXACT_COSINE,
  EXACT_SINE,
  mulAddShift16,
  mulSubShift16,
  RECIPROCAL_16,
  SHADOW_DECAY,
  SINE,
} from "../../src/core/trig";

/**
 * Lists each index where two tables differ, with the size of the difference.
 */
const differences = (a: Int32Array, b: Int32Array) =>
  [...a.keys()].filter((k) => a[k] !== b[k]).map((k) => [k, Math.abs((a[k] ?? 0) - (b[k] ?? 0))]);

test("the plain tables fall one short of the exact ones in the known places", () => {
  expect([SINE[1], SINE[256], SINE[512], COSINE[0], COSINE[1024]]).toEqual([
    201, 46340, 65535, 65536, -65535,
  ]);
  expect(EXACT_SINE[512]).toBe(65536);
  const sine = [512, 873, 1038, 1046, 1079, 1135, 1234, 1308, 1536, 1897];
  const cosine = [526, 623, 722, 796, 1024, 1385, 1550, 1558, 1591, 1647, 1746, 1820];
  expect(differences(SINE, EXACT_SINE)).toEqual(sine.map((k) => [k, 1]));
  expect(differences(COSINE, EXACT_COSINE)).toEqual(cosine.map((k) => [k, 1]));
});

test("reciprocals truncate", () => {
  // 65536 / 3 is 21845.33 and 65536 / 2047 is 32.02; index 0 has no reciprocal and holds 0.
  expect([RECIPROCAL_16[0], RECIPROCAL_16[3], RECIPROCAL_16[2047]]).toEqual([0, 21845, 32]);
  expect([SHADOW_DECAY[0], SHADOW_DECAY[511]]).toEqual([0, 64]);
});

test("rotation wraps its products and its sum", () => {
  // 196608 - 1 shifted by 16 gives 2, and below, -196609 gives -4, since the shift rounds down.
  // 65536 * 40000 exceeds 32 bits and wraps to a negative number.
  expect(mulAddShift16(65536, 3, -1, 1)).toBe(2);
  expect(mulSubShift16(1, -1, 65536, 3)).toBe(-4);
  expect(mulAddShift16(65536, 40000, 0, 0)).toBe(40000 - 65536);
  expect(mulAddShift16(65536, 20000, 65536, 20000)).toBe(40000 - 65536);
});
