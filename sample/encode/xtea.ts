// XTEA by Needham and Wheeler, which encrypts the things placed on some map squares.

export type Key = readonly [number, number, number, number];

const DELTA = 0x9e3779b9;
const CYCLES = 32;
const BLOCK = 8;

/** Encrypts all whole blocks from `start` on; the bytes that are left over stay as they are. */
export function encrypt(bytes: Uint8Array, key: Key, start = 0): Uint8Array {
  const result = Uint8Array.from(bytes);
  const view = new DataView(result.buffer);
  for (let at = start; at + BLOCK <= result.length; at += BLOCK) {
    let left = view.getInt32(at);
    let right = view.getInt32(at + 4);
    let sum = 0;
    for (let cycle = 0; cycle < CYCLES; cycle++) {
      left = (left + ((mixed(right) + right) ^ (sum + key[sum & 3]))) | 0;
      sum = (sum + DELTA) | 0;
      right = (right + ((mixed(left) + left) ^ (sum + key[(sum >>> 11) & 3]))) | 0;
    }
    view.setInt32(at, left);
    view.setInt32(at + 4, right);
  }
  return result;
}

const mixed = (word: number) => (word << 4) ^ (word >>> 5);
