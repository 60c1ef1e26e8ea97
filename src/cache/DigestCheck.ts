import { Whirlpool } from "../io/Whirlpool";
import { sameBytes } from "./sameBytes";

/** About a millisecond's work. */
const SLICE_BYTES = 64 * 1024;

/**
 * Compares bytes with their Whirlpool digest, slice by slice. Hashing is the slow part of every
 * check: a group of some megabytes would hold up the tick that checks it in one go.
 */
export class DigestCheck {
  finished = false;
  matches = false;
  private readonly bytes: Uint8Array;
  private readonly expected: Uint8Array;
  private readonly hasher = new Whirlpool();
  private position = 0;

  constructor(bytes: Uint8Array, expected: Uint8Array) {
    this.bytes = bytes;
    this.expected = expected;
  }

  /** Goes on for as long as `hasTime` answers true. */
  advance(hasTime: () => boolean): void {
    while (!this.finished && hasTime()) this.step();
  }

  private step(): void {
    const length = Math.min(SLICE_BYTES, this.bytes.length - this.position);
    this.hasher.update(this.bytes, this.position, length);
    this.position += length;
    if (this.position < this.bytes.length) return;
    this.finished = true;
    this.matches = sameBytes(this.hasher.digest(), this.expected);
  }
}
