// Packing and unpacking 100,000 player names, against the definition written out in 64-bit integers.
import assert from "node:assert/strict";
import { bench, do_not_optimize, run, summary } from "mitata";
import { longToName, nameToLong, VALID_CHARS } from "../src/io/base37";

/**
 * Reads the name as a number in base 37, first character in the highest place: characters at
 * indexes 1 and 2 give 1 * 37 + 2 = 39. Characters after the twelfth are dropped, and one that
 * VALID_CHARS lacks counts as digit 0.
 */
function plainPack(name: string): bigint {
  let value = 0n;
  for (const character of name.slice(0, 12).toLowerCase()) {
    value = value * 37n + BigInt(Math.max(0, VALID_CHARS.indexOf(character)));
  }
  // Zero digits at the end are divided away. The test for 0n must come first, as 0n % 37n is 0n
  // too and the loop would never end.
  while (value !== 0n && value % 37n === 0n) value /= 37n;
  return value;
}

function plainUnpack(value: bigint): string {
  let name = "";
  // The lowest digit comes out first, so each goes in front of the rest.
  for (let rest = value; rest !== 0n; rest /= 37n) name = VALID_CHARS[Number(rest % 37n)] + name;
  return name;
}

/** Names of 3 to 12 letters and digits, spread evenly. */
const names = Array.from({ length: 100_000 }, (_, i) => {
  let seed = i;
  return Array.from({ length: 3 + (i % 10) }, () => {
    seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
    // Index 0 is skipped, since packing would strip that digit from a name's end.
    return VALID_CHARS.charAt(1 + ((seed >>> 8) % 36));
  }).join("");
});
const values = names.map(plainPack);
assert.deepEqual(names.map(nameToLong), values);
assert.deepEqual(values.map(longToName), names);

function packAll(pack: (name: string) => bigint): bigint {
  let last = 0n;
  for (const name of names) last = pack(name);
  return last;
}

function unpackAll(unpack: (value: bigint) => string): number {
  let length = 0;
  for (const value of values) length += unpack(value).length;
  return length;
}

summary(() => {
  bench("pack: plain", () => do_not_optimize(packAll(plainPack)));
  bench("pack: nameToLong", () => do_not_optimize(packAll(nameToLong)));
});
summary(() => {
  bench("unpack: plain", () => do_not_optimize(unpackAll(plainUnpack)));
  bench("unpack: longToName", () => do_not_optimize(unpackAll(longToName)));
});
await run();
