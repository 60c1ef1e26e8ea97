/*
 * Checks the packing of names into base-37 numbers, the way back, and the capitals put on names
 * and free text for display. Letters count 1 to 26 and digits up to 36; other characters count 0,
 * and zeros at the end are dropped, so "abc_" gives 1·37² + 2·37 + 3 = 1446.
 */
import { expect, test } from "vitest";
import { fixName, longToName, MAX_NAME_VALUE, nameToLong, optimizeText } from "../../src/io/base37";

test.each([
  ["", 0n],
  ["_ !", 0n],
  ["A", 1n],
  ["abc_", 1446n],
  ["a b", 1371n],
  ["ab!", 39n],
  ["9é", 36n],
  ["999999999999zzz", MAX_NAME_VALUE - 1n],
])("%j packs to %i", (name, value) => {
  expect(nameToLong(name)).toBe(value);
});

test.each([
  [1446n, "abc"],
  [1371n, "a_b"],
  [MAX_NAME_VALUE - 1n, "999999999999"],
  [MAX_NAME_VALUE, "invalid_name"],
  [2n ** 64n - 1n, "invalid_name"],
  [0n, "invalid_name"],
  [-1n, "invalid_name"],
  [37n, "invalid_name"],
])("%i unpacks to %j", (value, name) => {
  expect(longToName(value)).toBe(name);
});

test("names of every length, with gaps on either side of the middle, come back", () => {
  for (const name of ["a", "abcdef", "abcdefg", "a_____b", "a______b", "_a", "zezima_1_2_3"]) {
    // Leading underscores are leading zeros, which add nothing to the number, so "_a" comes back
    // as "a".
    expect(longToName(nameToLong(name))).toBe(name.replace(/^_+/, ""));
  }
});

test.each([
  [null, ""],
  ["big_red_ox", "Big Red Ox"],
  ["big_Red ox", "Big Red ox"],
  ["a_1b", "A 1b"],
  ["__a", "  A"],
])("%j is shown as %j", (name, shown) => {
  expect(fixName(name)).toBe(shown);
});

test.each([
  ["hello world. ok", "Hello World. Ok"],
  ["hello_world", "Hello World"],
  ["don't stop", "Don'T Stop"],
  ["x1y", "X1y"],
  ["élan vital×a", "Élan Vital×A"],
])("%j is capitalised as %j", (text, capitalised) => {
  expect(optimizeText(text)).toBe(capitalised);
});
