// The Whirlpool hash of ISO/IEC 10118-3, by which the cache proves its tables and groups.
//
// A block, the key and the cipher state are eight rows of eight bytes. One round replaces every byte
// by its S-box value, moves column c down by c rows and multiplies each row by a fixed matrix. All
// three steps together are one table look-up a byte: entry x of table t is the row that S[x]
// contributes from column t. Rows are only ever XORed and read byte by byte, so their two 32-bit
// halves hold the bytes in the machine's own order and no step depends on it.

export const WHIRLPOOL_BYTES = 64;

const ROUNDS = 10;
const ROW_WORDS = 2;
const BLOCK_WORDS = 16;
const LENGTH_FIELD_START = 32;

const SBOX = buildSbox();

// The left halves of the eight tables. Moving a row by four columns swaps its halves, so the right
// half of table t is the left half of table t + 4.
const [C0, C1, C2, C3, C4, C5, C6, C7] = buildTables();

// Round r begins by XORing the S-box bytes 8r to 8r + 7 into the first row of its key.
const ROUND_CONSTANTS = wordsOf(SBOX.slice(0, ROUNDS * 8));

// The working arrays of processBlock. They belong to the module, not to a hasher: the optimiser then
// knows where they lie, and no two blocks are ever in work at once.
const block = new Int32Array(BLOCK_WORDS);
const key = new Int32Array(BLOCK_WORDS);
const state = new Int32Array(BLOCK_WORDS);
const nextKey = new Int32Array(BLOCK_WORDS);
const nextState = new Int32Array(BLOCK_WORDS);
const blockBytes = new Uint8Array(block.buffer);
const k = new Uint8Array(key.buffer);
const s = new Uint8Array(state.buffer);

/** Hashes one message that arrives in pieces: any number of `update` calls, then one `digest`. */
export class Whirlpool {
  private readonly hash = new Int32Array(BLOCK_WORDS);
  private readonly buffer = new Uint8Array(WHIRLPOOL_BYTES);
  private buffered = 0;
  private byteCount = 0;

  update(data: Uint8Array, offset = 0, length = data.length - offset): this {
    this.byteCount += length;
    const end = offset + length;
    let pos = offset;
    if (this.buffered > 0) {
      pos = Math.min(end, offset + WHIRLPOOL_BYTES - this.buffered);
      this.keep(data, offset, pos);
      if (this.buffered < WHIRLPOOL_BYTES) return this;
      processBlock(this.hash, this.buffer, 0);
      this.buffered = 0;
    }
    for (; pos + WHIRLPOOL_BYTES <= end; pos += WHIRLPOOL_BYTES) processBlock(this.hash, data, pos);
    this.keep(data, pos, end);
    return this;
  }

  /** Finishes the hash; the hasher serves no further message. */
  digest(out: Uint8Array = new Uint8Array(WHIRLPOOL_BYTES)): Uint8Array {
    const { buffer, hash } = this;
    buffer.fill(0, this.buffered);
    buffer[this.buffered] = 0x80;
    if (this.buffered >= LENGTH_FIELD_START) {
      processBlock(hash, buffer, 0);
      buffer.fill(0);
    }
    const lengthField = new DataView(buffer.buffer);
    lengthField.setUint32(WHIRLPOOL_BYTES - 8, Math.floor(this.byteCount / 2 ** 29));
    lengthField.setUint32(WHIRLPOOL_BYTES - 4, this.byteCount << 3);
    processBlock(hash, buffer, 0);
    out.set(new Uint8Array(hash.buffer));
    return out;
  }

  private keep(data: Uint8Array, from: number, to: number): void {
    for (let pos = from; pos < to; pos++) this.buffer[this.buffered++] = data[pos];
  }
}

/** The 64-byte Whirlpool digest of `length` bytes of `data` from `offset`. */
export function whirlpool(
  data: Uint8Array,
  offset?: number,
  length?: number,
  out?: Uint8Array,
): Uint8Array {
  return new Whirlpool().update(data, offset, length).digest(out);
}

/** Takes the 64 bytes of `data` at `offset` into `hash`: hash ^= cipher(hash as key, block) ^ block. */
function processBlock(hash: Int32Array, data: Uint8Array, offset: number): void {
  for (let i = 0; i < WHIRLPOOL_BYTES; i++) blockBytes[i] = data[offset + i];
  for (let i = 0; i < BLOCK_WORDS; i++) {
    key[i] = hash[i];
    state[i] = hash[i] ^ block[i];
  }
  for (let round = 0; round < ROUNDS; round++) {
    advanceKey();
    nextKey[0] ^= ROUND_CONSTANTS[round * ROW_WORDS];
    nextKey[1] ^= ROUND_CONSTANTS[round * ROW_WORDS + 1];
    advanceState();
    for (let i = 0; i < BLOCK_WORDS; i++) {
      key[i] = nextKey[i];
      state[i] = nextState[i];
    }
  }
  for (let i = 0; i < BLOCK_WORDS; i++) hash[i] ^= state[i] ^ block[i];
}

// The two halves of a round are written out for speed: output row i takes column c from row i - c.

// biome-ignore format: half a row a line, so that the pattern shows
function advanceKey(): void {
  nextKey[0] = C0[k[0]] ^ C1[k[57]] ^ C2[k[50]] ^ C3[k[43]] ^ C4[k[36]] ^ C5[k[29]] ^ C6[k[22]] ^ C7[k[15]];
  nextKey[1] = C4[k[0]] ^ C5[k[57]] ^ C6[k[50]] ^ C7[k[43]] ^ C0[k[36]] ^ C1[k[29]] ^ C2[k[22]] ^ C3[k[15]];
  nextKey[2] = C0[k[8]] ^ C1[k[1]] ^ C2[k[58]] ^ C3[k[51]] ^ C4[k[44]] ^ C5[k[37]] ^ C6[k[30]] ^ C7[k[23]];
  nextKey[3] = C4[k[8]] ^ C5[k[1]] ^ C6[k[58]] ^ C7[k[51]] ^ C0[k[44]] ^ C1[k[37]] ^ C2[k[30]] ^ C3[k[23]];
  nextKey[4] = C0[k[16]] ^ C1[k[9]] ^ C2[k[2]] ^ C3[k[59]] ^ C4[k[52]] ^ C5[k[45]] ^ C6[k[38]] ^ C7[k[31]];
  nextKey[5] = C4[k[16]] ^ C5[k[9]] ^ C6[k[2]] ^ C7[k[59]] ^ C0[k[52]] ^ C1[k[45]] ^ C2[k[38]] ^ C3[k[31]];
  nextKey[6] = C0[k[24]] ^ C1[k[17]] ^ C2[k[10]] ^ C3[k[3]] ^ C4[k[60]] ^ C5[k[53]] ^ C6[k[46]] ^ C7[k[39]];
  nextKey[7] = C4[k[24]] ^ C5[k[17]] ^ C6[k[10]] ^ C7[k[3]] ^ C0[k[60]] ^ C1[k[53]] ^ C2[k[46]] ^ C3[k[39]];
  nextKey[8] = C0[k[32]] ^ C1[k[25]] ^ C2[k[18]] ^ C3[k[11]] ^ C4[k[4]] ^ C5[k[61]] ^ C6[k[54]] ^ C7[k[47]];
  nextKey[9] = C4[k[32]] ^ C5[k[25]] ^ C6[k[18]] ^ C7[k[11]] ^ C0[k[4]] ^ C1[k[61]] ^ C2[k[54]] ^ C3[k[47]];
  nextKey[10] = C0[k[40]] ^ C1[k[33]] ^ C2[k[26]] ^ C3[k[19]] ^ C4[k[12]] ^ C5[k[5]] ^ C6[k[62]] ^ C7[k[55]];
  nextKey[11] = C4[k[40]] ^ C5[k[33]] ^ C6[k[26]] ^ C7[k[19]] ^ C0[k[12]] ^ C1[k[5]] ^ C2[k[62]] ^ C3[k[55]];
  nextKey[12] = C0[k[48]] ^ C1[k[41]] ^ C2[k[34]] ^ C3[k[27]] ^ C4[k[20]] ^ C5[k[13]] ^ C6[k[6]] ^ C7[k[63]];
  nextKey[13] = C4[k[48]] ^ C5[k[41]] ^ C6[k[34]] ^ C7[k[27]] ^ C0[k[20]] ^ C1[k[13]] ^ C2[k[6]] ^ C3[k[63]];
  nextKey[14] = C0[k[56]] ^ C1[k[49]] ^ C2[k[42]] ^ C3[k[35]] ^ C4[k[28]] ^ C5[k[21]] ^ C6[k[14]] ^ C7[k[7]];
  nextKey[15] = C4[k[56]] ^ C5[k[49]] ^ C6[k[42]] ^ C7[k[35]] ^ C0[k[28]] ^ C1[k[21]] ^ C2[k[14]] ^ C3[k[7]];
}

// biome-ignore format: half a row a line, so that the pattern shows
function advanceState(): void {
  nextState[0] = nextKey[0] ^ C0[s[0]] ^ C1[s[57]] ^ C2[s[50]] ^ C3[s[43]] ^ C4[s[36]] ^ C5[s[29]] ^ C6[s[22]] ^ C7[s[15]];
  nextState[1] = nextKey[1] ^ C4[s[0]] ^ C5[s[57]] ^ C6[s[50]] ^ C7[s[43]] ^ C0[s[36]] ^ C1[s[29]] ^ C2[s[22]] ^ C3[s[15]];
  nextState[2] = nextKey[2] ^ C0[s[8]] ^ C1[s[1]] ^ C2[s[58]] ^ C3[s[51]] ^ C4[s[44]] ^ C5[s[37]] ^ C6[s[30]] ^ C7[s[23]];
  nextState[3] = nextKey[3] ^ C4[s[8]] ^ C5[s[1]] ^ C6[s[58]] ^ C7[s[51]] ^ C0[s[44]] ^ C1[s[37]] ^ C2[s[30]] ^ C3[s[23]];
  nextState[4] = nextKey[4] ^ C0[s[16]] ^ C1[s[9]] ^ C2[s[2]] ^ C3[s[59]] ^ C4[s[52]] ^ C5[s[45]] ^ C6[s[38]] ^ C7[s[31]];
  nextState[5] = nextKey[5] ^ C4[s[16]] ^ C5[s[9]] ^ C6[s[2]] ^ C7[s[59]] ^ C0[s[52]] ^ C1[s[45]] ^ C2[s[38]] ^ C3[s[31]];
  nextState[6] = nextKey[6] ^ C0[s[24]] ^ C1[s[17]] ^ C2[s[10]] ^ C3[s[3]] ^ C4[s[60]] ^ C5[s[53]] ^ C6[s[46]] ^ C7[s[39]];
  nextState[7] = nextKey[7] ^ C4[s[24]] ^ C5[s[17]] ^ C6[s[10]] ^ C7[s[3]] ^ C0[s[60]] ^ C1[s[53]] ^ C2[s[46]] ^ C3[s[39]];
  nextState[8] = nextKey[8] ^ C0[s[32]] ^ C1[s[25]] ^ C2[s[18]] ^ C3[s[11]] ^ C4[s[4]] ^ C5[s[61]] ^ C6[s[54]] ^ C7[s[47]];
  nextState[9] = nextKey[9] ^ C4[s[32]] ^ C5[s[25]] ^ C6[s[18]] ^ C7[s[11]] ^ C0[s[4]] ^ C1[s[61]] ^ C2[s[54]] ^ C3[s[47]];
  nextState[10] = nextKey[10] ^ C0[s[40]] ^ C1[s[33]] ^ C2[s[26]] ^ C3[s[19]] ^ C4[s[12]] ^ C5[s[5]] ^ C6[s[62]] ^ C7[s[55]];
  nextState[11] = nextKey[11] ^ C4[s[40]] ^ C5[s[33]] ^ C6[s[26]] ^ C7[s[19]] ^ C0[s[12]] ^ C1[s[5]] ^ C2[s[62]] ^ C3[s[55]];
  nextState[12] = nextKey[12] ^ C0[s[48]] ^ C1[s[41]] ^ C2[s[34]] ^ C3[s[27]] ^ C4[s[20]] ^ C5[s[13]] ^ C6[s[6]] ^ C7[s[63]];
  nextState[13] = nextKey[13] ^ C4[s[48]] ^ C5[s[41]] ^ C6[s[34]] ^ C7[s[27]] ^ C0[s[20]] ^ C1[s[13]] ^ C2[s[6]] ^ C3[s[63]];
  nextState[14] = nextKey[14] ^ C0[s[56]] ^ C1[s[49]] ^ C2[s[42]] ^ C3[s[35]] ^ C4[s[28]] ^ C5[s[21]] ^ C6[s[14]] ^ C7[s[7]];
  nextState[15] = nextKey[15] ^ C4[s[56]] ^ C5[s[49]] ^ C6[s[42]] ^ C7[s[35]] ^ C0[s[28]] ^ C1[s[21]] ^ C2[s[14]] ^ C3[s[7]];
}

/** The S-box, composed of the standard's two 4-bit permutations E and R. */
function buildSbox(): Uint8Array {
  const e = [0x1, 0xb, 0x9, 0xc, 0xd, 0x6, 0xf, 0x3, 0xe, 0x8, 0x7, 0x4, 0xa, 0x2, 0x5, 0x0];
  const r = [0x7, 0xc, 0xb, 0xd, 0xe, 0x4, 0x9, 0xf, 0x6, 0x3, 0x8, 0xa, 0x2, 0x5, 0x1, 0x0];
  return Uint8Array.from({ length: 256 }, (_, x) => {
    const upper = e[x >> 4];
    const lower = e.indexOf(x & 15);
    const mix = r[upper ^ lower];
    return (e[upper ^ mix] << 4) | e.indexOf(lower ^ mix);
  });
}

function buildTables(): Int32Array[] {
  const matrixRow = [1, 1, 4, 1, 8, 5, 2, 9];
  return matrixRow.map((_, column) => {
    const halves = new Uint8Array(256 * 4);
    for (let x = 0; x < 256; x++) {
      for (let i = 0; i < 4; i++) {
        halves[x * 4 + i] = multiply(SBOX[x], matrixRow[(i - column) & 7]);
      }
    }
    return wordsOf(halves);
  });
}

/** The product in GF(2^8) modulo x^8 + x^4 + x^3 + x^2 + 1. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let bit = 8; bit > 0; bit >>= 1) {
    product = (product << 1) ^ (product & 0x80 ? 0x11d : 0) ^ (b & bit ? a : 0);
  }
  return product;
}

function wordsOf(bytes: Uint8Array<ArrayBuffer>): Int32Array {
  return new Int32Array(bytes.buffer);
}
