/*
 * Pins number rules that plain JavaScript arithmetic doesn't follow: integers of fixed width and
 * the text form of doubles.
 */
import { expect, test } from "vitest";
import {
  INT_MAX,
  INT_MIN,
  idiv,
  toVmByte,
  toVmInt,
  toVmShort,
  vmDoubleString,
} from "../../src/core/vmMath";

test("conversions saturate or wrap", () => {
  expect([Number.NaN, 3e9, -3e9, -2.7, 2.7].map(toVmInt)).toEqual([0, INT_MAX, INT_MIN, -2, 2]);
  expect([32768, 65535, 2 ** 32 + 5].map(toVmShort)).toEqual([-32768, -1, 5]);
  expect([200, 256].map(toVmByte)).toEqual([-56, 0]);
});

test("division truncates toward zero, wraps and refuses 0", () => {
  // The quotient of INT_MIN and -1 is one above INT_MAX and wraps back to INT_MIN.
  expect([idiv(7, -2), idiv(-7, 2), idiv(INT_MIN, -1)]).toEqual([-3, -3, INT_MIN]);
  expect(() => idiv(0, 0)).toThrow(new RangeError("/ by zero"));
});

// Magnitudes from 0.001 up to just below 1e7 are written plainly, others with an exponent; at
// least one decimal stays.
test.each([
  [12.5, "12.5"],
  [100, "100.0"],
  [0.001, "0.001"],
  [1234567, "1234567.0"],
  [-0, "-0.0"],
  [0, "0.0"],
  [-0.0005, "-5.0E-4"],
  [9.99e-4, "9.99E-4"],
  [1e7, "1.0E7"],
  [123456789, "1.23456789E8"],
  [Number.MAX_VALUE, "1.7976931348623157E308"],
  [Number.NaN, "NaN"],
  [Number.NEGATIVE_INFINITY, "-Infinity"],
])("%d is written %s", (value, text) => {
  expect(vmDoubleString(value)).toBe(text);
});
