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

// The working arrays of processBlock, as words and as bytes. They belong to the module, not to a
// hasher: the optimiser then knows where they lie, and no two blocks are ever in work at once.
const block = new Int32Array(BLOCK_WORDS);
const keyA = new Int32Array(BLOCK_WORDS);
const keyB = new Int32Array(BLOCK_WORDS);
const stateA = new Int32Array(BLOCK_WORDS);
const stateB = new Int32Array(BLOCK_WORDS);
const blockBytes = new Uint8Array(block.buffer);
const ka = new Uint8Array(keyA.buffer);
const kb = new Uint8Array(keyB.buffer);
const sa = new Uint8Array(stateA.buffer);
const sb = new Uint8Array(stateB.buffer);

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
    keyA[i] = hash[i];
    stateA[i] = hash[i] ^ block[i];
  }
  for (let constant = 0; constant < ROUND_CONSTANTS.length; constant += 2 * ROW_WORDS) {
    roundAToB(constant);
    roundBToA(constant + ROW_WORDS);
  }
  for (let i = 0; i < BLOCK_WORDS; i++) hash[i] ^= stateA[i] ^ block[i];
}

// A round, written out for speed and twice so that nothing is copied back: first the new key, then the
// new state. Row i takes column c from row i - c, and lies in words 2i and 2i + 1.

// biome-ignore format: half a row a line, so that the pattern shows
function roundAToB(constant: number): void {
  keyB[0] = ROUND_CONSTANTS[constant] ^ C0[ka[0]] ^ C1[ka[57]] ^ C2[ka[50]] ^ C3[ka[43]] ^ C4[ka[36]] ^ C5[ka[29]] ^ C6[ka[22]] ^ C7[ka[15]];
  keyB[1] = ROUND_CONSTANTS[constant + 1] ^ C4[ka[0]] ^ C5[ka[57]] ^ C6[ka[50]] ^ C7[ka[43]] ^ C0[ka[36]] ^ C1[ka[29]] ^ C2[ka[22]] ^ C3[ka[15]];
  keyB[2] = C0[ka[8]] ^ C1[ka[1]] ^ C2[ka[58]] ^ C3[ka[51]] ^ C4[ka[44]] ^ C5[ka[37]] ^ C6[ka[30]] ^ C7[ka[23]];
  keyB[3] = C4[ka[8]] ^ C5[ka[1]] ^ C6[ka[58]] ^ C7[ka[51]] ^ C0[ka[44]] ^ C1[ka[37]] ^ C2[ka[30]] ^ C3[ka[23]];
  keyB[4] = C0[ka[16]] ^ C1[ka[9]] ^ C2[ka[2]] ^ C3[ka[59]] ^ C4[ka[52]] ^ C5[ka[45]] ^ C6[ka[38]] ^ C7[ka[31]];
  keyB[5] = C4[ka[16]] ^ C5[ka[9]] ^ C6[ka[2]] ^ C7[ka[59]] ^ C0[ka[52]] ^ C1[ka[45]] ^ C2[ka[38]] ^ C3[ka[31]];
  keyB[6] = C0[ka[24]] ^ C1[ka[17]] ^ C2[ka[10]] ^ C3[ka[3]] ^ C4[ka[60]] ^ C5[ka[53]] ^ C6[ka[46]] ^ C7[ka[39]];
  keyB[7] = C4[ka[24]] ^ C5[ka[17]] ^ C6[ka[10]] ^ C7[ka[3]] ^ C0[ka[60]] ^ C1[ka[53]] ^ C2[ka[46]] ^ C3[ka[39]];
  keyB[8] = C0[ka[32]] ^ C1[ka[25]] ^ C2[ka[18]] ^ C3[ka[11]] ^ C4[ka[4]] ^ C5[ka[61]] ^ C6[ka[54]] ^ C7[ka[47]];
  keyB[9] = C4[ka[32]] ^ C5[ka[25]] ^ C6[ka[18]] ^ C7[ka[11]] ^ C0[ka[4]] ^ C1[ka[61]] ^ C2[ka[54]] ^ C3[ka[47]];
  keyB[10] = C0[ka[40]] ^ C1[ka[33]] ^ C2[ka[26]] ^ C3[ka[19]] ^ C4[ka[12]] ^ C5[ka[5]] ^ C6[ka[62]] ^ C7[ka[55]];
  keyB[11] = C4[ka[40]] ^ C5[ka[33]] ^ C6[ka[26]] ^ C7[ka[19]] ^ C0[ka[12]] ^ C1[ka[5]] ^ C2[ka[62]] ^ C3[ka[55]];
  keyB[12] = C0[ka[48]] ^ C1[ka[41]] ^ C2[ka[34]] ^ C3[ka[27]] ^ C4[ka[20]] ^ C5[ka[13]] ^ C6[ka[6]] ^ C7[ka[63]];
  keyB[13] = C4[ka[48]] ^ C5[ka[41]] ^ C6[ka[34]] ^ C7[ka[27]] ^ C0[ka[20]] ^ C1[ka[13]] ^ C2[ka[6]] ^ C3[ka[63]];
  keyB[14] = C0[ka[56]] ^ C1[ka[49]] ^ C2[ka[42]] ^ C3[ka[35]] ^ C4[ka[28]] ^ C5[ka[21]] ^ C6[ka[14]] ^ C7[ka[7]];
  keyB[15] = C4[ka[56]] ^ C5[ka[49]] ^ C6[ka[42]] ^ C7[ka[35]] ^ C0[ka[28]] ^ C1[ka[21]] ^ C2[ka[14]] ^ C3[ka[7]];

  stateB[0] = keyB[0] ^ C0[sa[0]] ^ C1[sa[57]] ^ C2[sa[50]] ^ C3[sa[43]] ^ C4[sa[36]] ^ C5[sa[29]] ^ C6[sa[22]] ^ C7[sa[15]];
  stateB[1] = keyB[1] ^ C4[sa[0]] ^ C5[sa[57]] ^ C6[sa[50]] ^ C7[sa[43]] ^ C0[sa[36]] ^ C1[sa[29]] ^ C2[sa[22]] ^ C3[sa[15]];
  stateB[2] = keyB[2] ^ C0[sa[8]] ^ C1[sa[1]] ^ C2[sa[58]] ^ C3[sa[51]] ^ C4[sa[44]] ^ C5[sa[37]] ^ C6[sa[30]] ^ C7[sa[23]];
  stateB[3] = keyB[3] ^ C4[sa[8]] ^ C5[sa[1]] ^ C6[sa[58]] ^ C7[sa[51]] ^ C0[sa[44]] ^ C1[sa[37]] ^ C2[sa[30]] ^ C3[sa[23]];
  stateB[4] = keyB[4] ^ C0[sa[16]] ^ C1[sa[9]] ^ C2[sa[2]] ^ C3[sa[59]] ^ C4[sa[52]] ^ C5[sa[45]] ^ C6[sa[38]] ^ C7[sa[31]];
  stateB[5] = keyB[5] ^ C4[sa[16]] ^ C5[sa[9]] ^ C6[sa[2]] ^ C7[sa[59]] ^ C0[sa[52]] ^ C1[sa[45]] ^ C2[sa[38]] ^ C3[sa[31]];
  stateB[6] = keyB[6] ^ C0[sa[24]] ^ C1[sa[17]] ^ C2[sa[10]] ^ C3[sa[3]] ^ C4[sa[60]] ^ C5[sa[53]] ^ C6[sa[46]] ^ C7[sa[39]];
  stateB[7] = keyB[7] ^ C4[sa[24]] ^ C5[sa[17]] ^ C6[sa[10]] ^ C7[sa[3]] ^ C0[sa[60]] ^ C1[sa[53]] ^ C2[sa[46]] ^ C3[sa[39]];
  stateB[8] = keyB[8] ^ C0[sa[32]] ^ C1[sa[25]] ^ C2[sa[18]] ^ C3[sa[11]] ^ C4[sa[4]] ^ C5[sa[61]] ^ C6[sa[54]] ^ C7[sa[47]];
  stateB[9] = keyB[9] ^ C4[sa[32]] ^ C5[sa[25]] ^ C6[sa[18]] ^ C7[sa[11]] ^ C0[sa[4]] ^ C1[sa[61]] ^ C2[sa[54]] ^ C3[sa[47]];
  stateB[10] = keyB[10] ^ C0[sa[40]] ^ C1[sa[33]] ^ C2[sa[26]] ^ C3[sa[19]] ^ C4[sa[12]] ^ C5[sa[5]] ^ C6[sa[62]] ^ C7[sa[55]];
  stateB[11] = keyB[11] ^ C4[sa[40]] ^ C5[sa[33]] ^ C6[sa[26]] ^ C7[sa[19]] ^ C0[sa[12]] ^ C1[sa[5]] ^ C2[sa[62]] ^ C3[sa[55]];
  stateB[12] = keyB[12] ^ C0[sa[48]] ^ C1[sa[41]] ^ C2[sa[34]] ^ C3[sa[27]] ^ C4[sa[20]] ^ C5[sa[13]] ^ C6[sa[6]] ^ C7[sa[63]];
  stateB[13] = keyB[13] ^ C4[sa[48]] ^ C5[sa[41]] ^ C6[sa[34]] ^ C7[sa[27]] ^ C0[sa[20]] ^ C1[sa[13]] ^ C2[sa[6]] ^ C3[sa[63]];
  stateB[14] = keyB[14] ^ C0[sa[56]] ^ C1[sa[49]] ^ C2[sa[42]] ^ C3[sa[35]] ^ C4[sa[28]] ^ C5[sa[21]] ^ C6[sa[14]] ^ C7[sa[7]];
  stateB[15] = keyB[15] ^ C4[sa[56]] ^ C5[sa[49]] ^ C6[sa[42]] ^ C7[sa[35]] ^ C0[sa[28]] ^ C1[sa[21]] ^ C2[sa[14]] ^ C3[sa[7]];
}

// biome-ignore format: half a row a line, so that the pattern shows
function roundBToA(constant: number): void {
  keyA[0] = ROUND_CONSTANTS[constant] ^ C0[kb[0]] ^ C1[kb[57]] ^ C2[kb[50]] ^ C3[kb[43]] ^ C4[kb[36]] ^ C5[kb[29]] ^ C6[kb[22]] ^ C7[kb[15]];
  keyA[1] = ROUND_CONSTANTS[constant + 1] ^ C4[kb[0]] ^ C5[kb[57]] ^ C6[kb[50]] ^ C7[kb[43]] ^ C0[kb[36]] ^ C1[kb[29]] ^ C2[kb[22]] ^ C3[kb[15]];
  keyA[2] = C0[kb[8]] ^ C1[kb[1]] ^ C2[kb[58]] ^ C3[kb[51]] ^ C4[kb[44]] ^ C5[kb[37]] ^ C6[kb[30]] ^ C7[kb[23]];
  keyA[3] = C4[kb[8]] ^ C5[kb[1]] ^ C6[kb[58]] ^ C7[kb[51]] ^ C0[kb[44]] ^ C1[kb[37]] ^ C2[kb[30]] ^ C3[kb[23]];
  keyA[4] = C0[kb[16]] ^ C1[kb[9]] ^ C2[kb[2]] ^ C3[kb[59]] ^ C4[kb[52]] ^ C5[kb[45]] ^ C6[kb[38]] ^ C7[kb[31]];
  keyA[5] = C4[kb[16]] ^ C5[kb[9]] ^ C6[kb[2]] ^ C7[kb[59]] ^ C0[kb[52]] ^ C1[kb[45]] ^ C2[kb[38]] ^ C3[kb[31]];
  keyA[6] = C0[kb[24]] ^ C1[kb[17]] ^ C2[kb[10]] ^ C3[kb[3]] ^ C4[kb[60]] ^ C5[kb[53]] ^ C6[kb[46]] ^ C7[kb[39]];
  keyA[7] = C4[kb[24]] ^ C5[kb[17]] ^ C6[kb[10]] ^ C7[kb[3]] ^ C0[kb[60]] ^ C1[kb[53]] ^ C2[kb[46]] ^ C3[kb[39]];
  keyA[8] = C0[kb[32]] ^ C1[kb[25]] ^ C2[kb[18]] ^ C3[kb[11]] ^ C4[kb[4]] ^ C5[kb[61]] ^ C6[kb[54]] ^ C7[kb[47]];
  keyA[9] = C4[kb[32]] ^ C5[kb[25]] ^ C6[kb[18]] ^ C7[kb[11]] ^ C0[kb[4]] ^ C1[kb[61]] ^ C2[kb[54]] ^ C3[kb[47]];
  keyA[10] = C0[kb[40]] ^ C1[kb[33]] ^ C2[kb[26]] ^ C3[kb[19]] ^ C4[kb[12]] ^ C5[kb[5]] ^ C6[kb[62]] ^ C7[kb[55]];
  keyA[11] = C4[kb[40]] ^ C5[kb[33]] ^ C6[kb[26]] ^ C7[kb[19]] ^ C0[kb[12]] ^ C1[kb[5]] ^ C2[kb[62]] ^ C3[kb[55]];
  keyA[12] = C0[kb[48]] ^ C1[kb[41]] ^ C2[kb[34]] ^ C3[kb[27]] ^ C4[kb[20]] ^ C5[kb[13]] ^ C6[kb[6]] ^ C7[kb[63]];
  keyA[13] = C4[kb[48]] ^ C5[kb[41]] ^ C6[kb[34]] ^ C7[kb[27]] ^ C0[kb[20]] ^ C1[kb[13]] ^ C2[kb[6]] ^ C3[kb[63]];
  keyA[14] = C0[kb[56]] ^ C1[kb[49]] ^ C2[kb[42]] ^ C3[kb[35]] ^ C4[kb[28]] ^ C5[kb[21]] ^ C6[kb[14]] ^ C7[kb[7]];
  keyA[15] = C4[kb[56]] ^ C5[kb[49]] ^ C6[kb[42]] ^ C7[kb[35]] ^ C0[kb[28]] ^ C1[kb[21]] ^ C2[kb[14]] ^ C3[kb[7]];

  stateA[0] = keyA[0] ^ C0[sb[0]] ^ C1[sb[57]] ^ C2[sb[50]] ^ C3[sb[43]] ^ C4[sb[36]] ^ C5[sb[29]] ^ C6[sb[22]] ^ C7[sb[15]];
  stateA[1] = keyA[1] ^ C4[sb[0]] ^ C5[sb[57]] ^ C6[sb[50]] ^ C7[sb[43]] ^ C0[sb[36]] ^ C1[sb[29]] ^ C2[sb[22]] ^ C3[sb[15]];
  stateA[2] = keyA[2] ^ C0[sb[8]] ^ C1[sb[1]] ^ C2[sb[58]] ^ C3[sb[51]] ^ C4[sb[44]] ^ C5[sb[37]] ^ C6[sb[30]] ^ C7[sb[23]];
  stateA[3] = keyA[3] ^ C4[sb[8]] ^ C5[sb[1]] ^ C6[sb[58]] ^ C7[sb[51]] ^ C0[sb[44]] ^ C1[sb[37]] ^ C2[sb[30]] ^ C3[sb[23]];
  stateA[4] = keyA[4] ^ C0[sb[16]] ^ C1[sb[9]] ^ C2[sb[2]] ^ C3[sb[59]] ^ C4[sb[52]] ^ C5[sb[45]] ^ C6[sb[38]] ^ C7[sb[31]];
  stateA[5] = keyA[5] ^ C4[sb[16]] ^ C5[sb[9]] ^ C6[sb[2]] ^ C7[sb[59]] ^ C0[sb[52]] ^ C1[sb[45]] ^ C2[sb[38]] ^ C3[sb[31]];
  stateA[6] = keyA[6] ^ C0[sb[24]] ^ C1[sb[17]] ^ C2[sb[10]] ^ C3[sb[3]] ^ C4[sb[60]] ^ C5[sb[53]] ^ C6[sb[46]] ^ C7[sb[39]];
  stateA[7] = keyA[7] ^ C4[sb[24]] ^ C5[sb[17]] ^ C6[sb[10]] ^ C7[sb[3]] ^ C0[sb[60]] ^ C1[sb[53]] ^ C2[sb[46]] ^ C3[sb[39]];
  stateA[8] = keyA[8] ^ C0[sb[32]] ^ C1[sb[25]] ^ C2[sb[18]] ^ C3[sb[11]] ^ C4[sb[4]] ^ C5[sb[61]] ^ C6[sb[54]] ^ C7[sb[47]];
  stateA[9] = keyA[9] ^ C4[sb[32]] ^ C5[sb[25]] ^ C6[sb[18]] ^ C7[sb[11]] ^ C0[sb[4]] ^ C1[sb[61]] ^ C2[sb[54]] ^ C3[sb[47]];
  stateA[10] = keyA[10] ^ C0[sb[40]] ^ C1[sb[33]] ^ C2[sb[26]] ^ C3[sb[19]] ^ C4[sb[12]] ^ C5[sb[5]] ^ C6[sb[62]] ^ C7[sb[55]];
  stateA[11] = keyA[11] ^ C4[sb[40]] ^ C5[sb[33]] ^ C6[sb[26]] ^ C7[sb[19]] ^ C0[sb[12]] ^ C1[sb[5]] ^ C2[sb[62]] ^ C3[sb[55]];
  stateA[12] = keyA[12] ^ C0[sb[48]] ^ C1[sb[41]] ^ C2[sb[34]] ^ C3[sb[27]] ^ C4[sb[20]] ^ C5[sb[13]] ^ C6[sb[6]] ^ C7[sb[63]];
  stateA[13] = keyA[13] ^ C4[sb[48]] ^ C5[sb[41]] ^ C6[sb[34]] ^ C7[sb[27]] ^ C0[sb[20]] ^ C1[sb[13]] ^ C2[sb[6]] ^ C3[sb[63]];
  stateA[14] = keyA[14] ^ C0[sb[56]] ^ C1[sb[49]] ^ C2[sb[42]] ^ C3[sb[35]] ^ C4[sb[28]] ^ C5[sb[21]] ^ C6[sb[14]] ^ C7[sb[7]];
  stateA[15] = keyA[15] ^ C4[sb[56]] ^ C5[sb[49]] ^ C6[sb[42]] ^ C7[sb[35]] ^ C0[sb[28]] ^ C1[sb[21]] ^ C2[sb[14]] ^ C3[sb[7]];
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
