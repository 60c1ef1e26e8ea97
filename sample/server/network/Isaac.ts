// ISAAC, Bob Jenkins' random number generator, as the key stream that masks packet opcodes.

const WORDS = 256;
const GOLDEN_RATIO = 0x9e3779b9;
const MIX_SHIFTS = [11, -2, 8, -16, 10, -4, 8, -9]; // to the left, or to the right when negative
const STEP_SHIFTS = [13, -6, 2, -16];

const shifted = (word: number, by: number) => (by > 0 ? word << by : word >>> -by);

export class Isaac {
  private readonly memory = new Int32Array(WORDS);
  private readonly results = new Int32Array(WORDS);
  private a = 0;
  private b = 0;
  private c = 0;
  private left = 0;

  constructor(seed: readonly number[]) {
    this.results.set(seed);
    const mixer = new Int32Array(8).fill(GOLDEN_RATIO);
    for (let round = 0; round < 4; round++) mix(mixer);
    for (const source of [this.results, this.memory]) {
      for (let at = 0; at < WORDS; at += 8) {
        for (let i = 0; i < 8; i++) mixer[i] += source[at + i];
        mix(mixer);
        this.memory.set(mixer, at);
      }
    }
  }

  /** The next key word; each batch is handed out from its last word to its first. */
  next(): number {
    if (this.left === 0) this.refill();
    return this.results[--this.left];
  }

  private refill(): void {
    const { memory, results } = this;
    this.b = (this.b + ++this.c) | 0;
    for (let i = 0; i < WORDS; i++) {
      const x = memory[i];
      this.a = ((this.a ^ shifted(this.a, STEP_SHIFTS[i & 3])) + memory[(i + 128) & 255]) | 0;
      const y = (memory[(x >>> 2) & 255] + this.a + this.b) | 0;
      memory[i] = y;
      this.b = (memory[(y >>> 10) & 255] + x) | 0;
      results[i] = this.b;
    }
    this.left = WORDS;
  }
}

function mix(words: Int32Array): void {
  for (let i = 0; i < 8; i++) {
    words[i] ^= shifted(words[(i + 1) & 7], MIX_SHIFTS[i]);
    words[(i + 3) & 7] += words[i];
    words[(i + 1) & 7] += words[(i + 2) & 7];
  }
}
