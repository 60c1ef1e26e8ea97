// The Whirlpool hash of ISO/IEC 10118-3, by which the cache proves its tables and groups.
//
// A block, the key and the cipher state are eight rows of eight bytes. One round replaces every byte
// by its S-box value, moves column c down by c rows and multiplies each row by a fixed matrix. All
// three steps together are one table look-up a byte: entry x of table t is the row that S[x]
// contributes from column t. Rows are only ever XORed and read byte by byte, so their two 32-bit
// halves hold the bytes in the machine's own order and no step depends on it.

export const WHIRLPOOL_BYTES = 64;

const ROUNDS = 10;
const BLOCK_WORDS = 16;
const LENGTH_FIELD_START = 32;

/** Takes the 64 bytes of `data` at `offset` into `hash`. */
type ProcessBlock = (hash: Int32Array, data: Uint8Array, offset: number) => void;

const processBlock = makeProcessBlock();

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

/**
 * The compression function, hash ^= cipher(hash as key, block) ^ block, together with its tables and
 * working memory: held by a closure, they are constants to the optimiser, however the code is bundled.
 */
function makeProcessBlock(): ProcessBlock {
  const sbox = buildSbox();
  const T = buildTables(sbox);
  // Round r begins by XORing the S-box bytes 8r to 8r + 7 into the first row of its key.
  const constants = new Int32Array(sbox.slice(0, ROUNDS * 8).buffer);
  // As words: the key from 0, the next key from 16, the state from 32, the next state from 48 and the
  // block from 64. The same as bytes.
  const w = new Int32Array(5 * BLOCK_WORDS);
  const b = new Uint8Array(w.buffer);

  // A round is written out for speed: first the new key, then the new state. Row i lies in words 2i
  // and 2i + 1 and takes column c from row i - c.
  // biome-ignore format: half a row a line, so that the pattern shows
  return (hash, data, offset) => {
    for (let i = 0; i < 64; i++) b[256 + i] = data[offset + i];
    for (let i = 0; i < 16; i++) {
      w[i] = hash[i];
      w[32 + i] = hash[i] ^ w[64 + i];
    }
    for (let round = 0; round < 2 * ROUNDS; round += 2) {
      w[16] = constants[round] ^ T[b[0]] ^ T[b[57] + 256] ^ T[b[50] + 512] ^ T[b[43] + 768] ^ T[b[36] + 1024] ^ T[b[29] + 1280] ^ T[b[22] + 1536] ^ T[b[15] + 1792];
      w[17] = constants[round + 1] ^ T[b[0] + 1024] ^ T[b[57] + 1280] ^ T[b[50] + 1536] ^ T[b[43] + 1792] ^ T[b[36]] ^ T[b[29] + 256] ^ T[b[22] + 512] ^ T[b[15] + 768];
      w[18] = T[b[8]] ^ T[b[1] + 256] ^ T[b[58] + 512] ^ T[b[51] + 768] ^ T[b[44] + 1024] ^ T[b[37] + 1280] ^ T[b[30] + 1536] ^ T[b[23] + 1792];
      w[19] = T[b[8] + 1024] ^ T[b[1] + 1280] ^ T[b[58] + 1536] ^ T[b[51] + 1792] ^ T[b[44]] ^ T[b[37] + 256] ^ T[b[30] + 512] ^ T[b[23] + 768];
      w[20] = T[b[16]] ^ T[b[9] + 256] ^ T[b[2] + 512] ^ T[b[59] + 768] ^ T[b[52] + 1024] ^ T[b[45] + 1280] ^ T[b[38] + 1536] ^ T[b[31] + 1792];
      w[21] = T[b[16] + 1024] ^ T[b[9] + 1280] ^ T[b[2] + 1536] ^ T[b[59] + 1792] ^ T[b[52]] ^ T[b[45] + 256] ^ T[b[38] + 512] ^ T[b[31] + 768];
      w[22] = T[b[24]] ^ T[b[17] + 256] ^ T[b[10] + 512] ^ T[b[3] + 768] ^ T[b[60] + 1024] ^ T[b[53] + 1280] ^ T[b[46] + 1536] ^ T[b[39] + 1792];
      w[23] = T[b[24] + 1024] ^ T[b[17] + 1280] ^ T[b[10] + 1536] ^ T[b[3] + 1792] ^ T[b[60]] ^ T[b[53] + 256] ^ T[b[46] + 512] ^ T[b[39] + 768];
      w[24] = T[b[32]] ^ T[b[25] + 256] ^ T[b[18] + 512] ^ T[b[11] + 768] ^ T[b[4] + 1024] ^ T[b[61] + 1280] ^ T[b[54] + 1536] ^ T[b[47] + 1792];
      w[25] = T[b[32] + 1024] ^ T[b[25] + 1280] ^ T[b[18] + 1536] ^ T[b[11] + 1792] ^ T[b[4]] ^ T[b[61] + 256] ^ T[b[54] + 512] ^ T[b[47] + 768];
      w[26] = T[b[40]] ^ T[b[33] + 256] ^ T[b[26] + 512] ^ T[b[19] + 768] ^ T[b[12] + 1024] ^ T[b[5] + 1280] ^ T[b[62] + 1536] ^ T[b[55] + 1792];
      w[27] = T[b[40] + 1024] ^ T[b[33] + 1280] ^ T[b[26] + 1536] ^ T[b[19] + 1792] ^ T[b[12]] ^ T[b[5] + 256] ^ T[b[62] + 512] ^ T[b[55] + 768];
      w[28] = T[b[48]] ^ T[b[41] + 256] ^ T[b[34] + 512] ^ T[b[27] + 768] ^ T[b[20] + 1024] ^ T[b[13] + 1280] ^ T[b[6] + 1536] ^ T[b[63] + 1792];
      w[29] = T[b[48] + 1024] ^ T[b[41] + 1280] ^ T[b[34] + 1536] ^ T[b[27] + 1792] ^ T[b[20]] ^ T[b[13] + 256] ^ T[b[6] + 512] ^ T[b[63] + 768];
      w[30] = T[b[56]] ^ T[b[49] + 256] ^ T[b[42] + 512] ^ T[b[35] + 768] ^ T[b[28] + 1024] ^ T[b[21] + 1280] ^ T[b[14] + 1536] ^ T[b[7] + 1792];
      w[31] = T[b[56] + 1024] ^ T[b[49] + 1280] ^ T[b[42] + 1536] ^ T[b[35] + 1792] ^ T[b[28]] ^ T[b[21] + 256] ^ T[b[14] + 512] ^ T[b[7] + 768];

      w[48] = w[16] ^ T[b[128]] ^ T[b[185] + 256] ^ T[b[178] + 512] ^ T[b[171] + 768] ^ T[b[164] + 1024] ^ T[b[157] + 1280] ^ T[b[150] + 1536] ^ T[b[143] + 1792];
      w[49] = w[17] ^ T[b[128] + 1024] ^ T[b[185] + 1280] ^ T[b[178] + 1536] ^ T[b[171] + 1792] ^ T[b[164]] ^ T[b[157] + 256] ^ T[b[150] + 512] ^ T[b[143] + 768];
      w[50] = w[18] ^ T[b[136]] ^ T[b[129] + 256] ^ T[b[186] + 512] ^ T[b[179] + 768] ^ T[b[172] + 1024] ^ T[b[165] + 1280] ^ T[b[158] + 1536] ^ T[b[151] + 1792];
      w[51] = w[19] ^ T[b[136] + 1024] ^ T[b[129] + 1280] ^ T[b[186] + 1536] ^ T[b[179] + 1792] ^ T[b[172]] ^ T[b[165] + 256] ^ T[b[158] + 512] ^ T[b[151] + 768];
      w[52] = w[20] ^ T[b[144]] ^ T[b[137] + 256] ^ T[b[130] + 512] ^ T[b[187] + 768] ^ T[b[180] + 1024] ^ T[b[173] + 1280] ^ T[b[166] + 1536] ^ T[b[159] + 1792];
      w[53] = w[21] ^ T[b[144] + 1024] ^ T[b[137] + 1280] ^ T[b[130] + 1536] ^ T[b[187] + 1792] ^ T[b[180]] ^ T[b[173] + 256] ^ T[b[166] + 512] ^ T[b[159] + 768];
      w[54] = w[22] ^ T[b[152]] ^ T[b[145] + 256] ^ T[b[138] + 512] ^ T[b[131] + 768] ^ T[b[188] + 1024] ^ T[b[181] + 1280] ^ T[b[174] + 1536] ^ T[b[167] + 1792];
      w[55] = w[23] ^ T[b[152] + 1024] ^ T[b[145] + 1280] ^ T[b[138] + 1536] ^ T[b[131] + 1792] ^ T[b[188]] ^ T[b[181] + 256] ^ T[b[174] + 512] ^ T[b[167] + 768];
      w[56] = w[24] ^ T[b[160]] ^ T[b[153] + 256] ^ T[b[146] + 512] ^ T[b[139] + 768] ^ T[b[132] + 1024] ^ T[b[189] + 1280] ^ T[b[182] + 1536] ^ T[b[175] + 1792];
      w[57] = w[25] ^ T[b[160] + 1024] ^ T[b[153] + 1280] ^ T[b[146] + 1536] ^ T[b[139] + 1792] ^ T[b[132]] ^ T[b[189] + 256] ^ T[b[182] + 512] ^ T[b[175] + 768];
      w[58] = w[26] ^ T[b[168]] ^ T[b[161] + 256] ^ T[b[154] + 512] ^ T[b[147] + 768] ^ T[b[140] + 1024] ^ T[b[133] + 1280] ^ T[b[190] + 1536] ^ T[b[183] + 1792];
      w[59] = w[27] ^ T[b[168] + 1024] ^ T[b[161] + 1280] ^ T[b[154] + 1536] ^ T[b[147] + 1792] ^ T[b[140]] ^ T[b[133] + 256] ^ T[b[190] + 512] ^ T[b[183] + 768];
      w[60] = w[28] ^ T[b[176]] ^ T[b[169] + 256] ^ T[b[162] + 512] ^ T[b[155] + 768] ^ T[b[148] + 1024] ^ T[b[141] + 1280] ^ T[b[134] + 1536] ^ T[b[191] + 1792];
      w[61] = w[29] ^ T[b[176] + 1024] ^ T[b[169] + 1280] ^ T[b[162] + 1536] ^ T[b[155] + 1792] ^ T[b[148]] ^ T[b[141] + 256] ^ T[b[134] + 512] ^ T[b[191] + 768];
      w[62] = w[30] ^ T[b[184]] ^ T[b[177] + 256] ^ T[b[170] + 512] ^ T[b[163] + 768] ^ T[b[156] + 1024] ^ T[b[149] + 1280] ^ T[b[142] + 1536] ^ T[b[135] + 1792];
      w[63] = w[31] ^ T[b[184] + 1024] ^ T[b[177] + 1280] ^ T[b[170] + 1536] ^ T[b[163] + 1792] ^ T[b[156]] ^ T[b[149] + 256] ^ T[b[142] + 512] ^ T[b[135] + 768];

      w[0] = w[16]; w[1] = w[17]; w[2] = w[18]; w[3] = w[19]; w[32] = w[48]; w[33] = w[49]; w[34] = w[50]; w[35] = w[51];
      w[4] = w[20]; w[5] = w[21]; w[6] = w[22]; w[7] = w[23]; w[36] = w[52]; w[37] = w[53]; w[38] = w[54]; w[39] = w[55];
      w[8] = w[24]; w[9] = w[25]; w[10] = w[26]; w[11] = w[27]; w[40] = w[56]; w[41] = w[57]; w[42] = w[58]; w[43] = w[59];
      w[12] = w[28]; w[13] = w[29]; w[14] = w[30]; w[15] = w[31]; w[44] = w[60]; w[45] = w[61]; w[46] = w[62]; w[47] = w[63];
    }
    for (let i = 0; i < 16; i++) hash[i] ^= w[32 + i] ^ w[64 + i];
  };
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

/**
 * The left halves of the eight tables of 256 rows, one after the other. Moving a row by four columns
 * swaps its halves, so the right half of table t is the left half of table t + 4.
 */
function buildTables(sbox: Uint8Array): Int32Array {
  const matrixRow = [1, 1, 4, 1, 8, 5, 2, 9];
  const halves = new Uint8Array(8 * 256 * 4);
  for (let i = 0; i < halves.length; i++) {
    const table = i >> 10;
    const x = (i >> 2) & 255;
    const column = i & 3;
    halves[i] = multiply(sbox[x], matrixRow[(column - table) & 7]);
  }
  return new Int32Array(halves.buffer);
}

/** The product in GF(2^8) modulo x^8 + x^4 + x^3 + x^2 + 1. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let bit = 8; bit > 0; bit >>= 1) {
    product = (product << 1) ^ (product & 0x80 ? 0x11d : 0) ^ (b & bit ? a : 0);
  }
  return product;
}
