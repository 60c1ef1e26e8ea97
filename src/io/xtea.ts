// XTEA, the block cipher over the map groups of the cache.

const DELTA = 0x9e3779b9;
const CYCLES = 32;

/** The sums of key word and running total, one for each half cycle. */
const schedule = new Int32Array(CYCLES * 2);

/** Deciphers the whole 8-byte blocks of a range in place; a shorter rest stays as it is. */
export function xteaDecipher(
  data: Uint8Array,
  keys: ArrayLike<number>,
  start: number,
  end: number,
): void {
  fillSchedule(keys);
  // Each step waits for the one before it, so two blocks side by side take hardly longer than one.
  // An odd last block fills both places and is written twice, the same both times.
  for (let at = start; at + 8 <= end; at += 16) {
    const other = at + 16 <= end ? at + 8 : at;
    let left = readWord(data, at);
    let right = readWord(data, at + 4);
    let otherLeft = readWord(data, other);
    let otherRight = readWord(data, other + 4);
    for (let i = 0; i < schedule.length; i += 2) {
      const rightKey = schedule[i];
      const leftKey = schedule[i + 1];
      right = (right - (mix(left) ^ rightKey)) | 0;
      otherRight = (otherRight - (mix(otherLeft) ^ rightKey)) | 0;
      left = (left - (mix(right) ^ leftKey)) | 0;
      otherLeft = (otherLeft - (mix(otherRight) ^ leftKey)) | 0;
    }
    writeWord(data, at, left);
    writeWord(data, at + 4, right);
    writeWord(data, other, otherLeft);
    writeWord(data, other + 4, otherRight);
  }
}

function fillSchedule(keys: ArrayLike<number>): void {
  let sum = Math.imul(DELTA, CYCLES);
  for (let i = 0; i < schedule.length; i += 2) {
    schedule[i] = sum + keys[(sum >>> 11) & 3];
    sum = (sum - DELTA) | 0;
    schedule[i + 1] = sum + keys[sum & 3];
  }
}

function mix(word: number): number {
  return (((word << 4) ^ (word >>> 5)) + word) | 0;
}

function readWord(data: Uint8Array, at: number): number {
  return (data[at] << 24) | (data[at + 1] << 16) | (data[at + 2] << 8) | data[at + 3];
}

function writeWord(data: Uint8Array, at: number, word: number): void {
  data[at] = word >> 24;
  data[at + 1] = word >> 16;
  data[at + 2] = word >> 8;
  data[at + 3] = word;
}
