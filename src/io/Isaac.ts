// ISAAC, the key stream that masks packet opcodes, and the pair of generators of one login.
// Both sides must draw exactly one word a packet to stay in step.

/** Words in a batch, in the internal memory and at most in a seed. */
const SIZE = 256;
const GOLDEN_RATIO = 0x9e3779b9;

export class Isaac {
  /** The current batch; until `init` it holds the seed. */
  readonly results = new Int32Array(SIZE);
  readonly mem = new Int32Array(SIZE);
  accumulator = 0;
  lastResult = 0;
  counter = 0;
  /** Words of the batch that are still unread. */
  count = 0;

  /** Takes up to 256 seed words; missing ones are 0. */
  constructor(seed: ArrayLike<number>) {
    for (let i = 0; i < Math.min(seed.length, SIZE); i++) this.results[i] = seed[i];
    this.init();
  }

  /** Spreads the seed in `results` over the memory and makes the first batch. */
  init(): void {
    const { results, mem } = this;
    const registers = new Int32Array(8).fill(GOLDEN_RATIO);
    for (let round = 0; round < 4; round++) mix(registers);
    for (const source of [results, mem]) {
      for (let block = 0; block < SIZE; block += 8) {
        for (let i = 0; i < 8; i++) registers[i] += source[block + i];
        mix(registers);
        mem.set(registers, block);
      }
    }
    this.isaac();
    this.count = SIZE;
  }

  /** Makes the next batch of 256 words. */
  isaac(): void {
    const { results, mem } = this;
    let a = this.accumulator;
    this.counter = (this.counter + 1) | 0;
    let b = (this.lastResult + this.counter) | 0;
    for (let i = 0; i < SIZE; i++) {
      const x = mem[i];
      switch (i & 3) {
        case 0:
          a ^= a << 13;
          break;
        case 1:
          a ^= a >>> 6;
          break;
        case 2:
          a ^= a << 2;
          break;
        default:
          a ^= a >>> 16;
      }
      a = (a + mem[(i + SIZE / 2) & 0xff]) | 0;
      const y = (mem[(x >>> 2) & 0xff] + a + b) | 0;
      mem[i] = y;
      b = (mem[(y >>> 10) & 0xff] + x) | 0;
      results[i] = b;
    }
    this.accumulator = a;
    this.lastResult = b;
  }

  /** The next key word. A batch is read from its last word to its first. */
  nextInt(): number {
    if (this.count === 0) {
      this.isaac();
      this.count = SIZE;
    }
    return this.results[--this.count];
  }
}

function mix(registers: Int32Array): void {
  for (let i = 0; i < 8; i++) {
    const next = registers[(i + 1) & 7];
    registers[i] ^= (i & 1) === 0 ? next << LEFT_SHIFTS[i >> 1] : next >>> RIGHT_SHIFTS[i >> 1];
    registers[(i + 3) & 7] += registers[i];
    registers[(i + 1) & 7] += registers[(i + 2) & 7];
  }
}

const LEFT_SHIFTS = [11, 8, 10, 8];
const RIGHT_SHIFTS = [2, 16, 4, 9];

export interface IsaacPair {
  /** Masks the opcodes that the client sends. */
  readonly out: Isaac;
  /** Unmasks the opcodes that the client receives. */
  readonly in: Isaac;
}

/** The generators of one login; the server adds `inboundSeedOffset` to each word of its own seed. */
export function createIsaacPair(seed: readonly number[], inboundSeedOffset: number): IsaacPair {
  return {
    out: new Isaac(seed),
    in: new Isaac(seed.map((word) => (word + inboundSeedOffset) | 0)),
  };
}
