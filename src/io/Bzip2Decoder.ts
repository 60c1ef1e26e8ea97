// Decodes bzip2 data that lacks the 4-byte header of a bzip2 file, as the cache stores it, into an
// array that the caller has sized. A block is a byte string that was sorted (Burrows-Wheeler), then
// written as positions in a move-to-front list, with runs of the front byte counted, and coded by 2
// to 6 Huffman codes that change every 50 symbols. The checksums are not verified: the cache proves
// whole containers.

const BZIP2_BLOCK_SIZE_FACTOR = 1;
const BLOCK_SIZE_UNIT = 100_000;

const BLOCK_MAGIC = [0x314159, 0x265359] as const;
const END_MAGIC = [0x177245, 0x385090] as const;

const GROUP_SIZE = 50;
const MIN_GROUPS = 2;
const MAX_GROUPS = 6;
const MAX_SELECTORS = 2 + 900_000 / GROUP_SIZE;
const MAX_ALPHA_SIZE = 258;
const MAX_CODE_LENGTH = 23;
const MAX_STORED_CODE_LENGTH = 20;

const RUNA = 0;
const RUNB = 1;
const MAX_RUN_SYMBOLS = 25;

/** Codes of up to this length are found with one look-up; the few longer ones bit by bit. */
const LOOKUP_BITS = 10;

/** From this many bytes on, the built-in copy is faster than a loop. */
const LONG_MOVE = 16;

/** Stands in for the caller's array between calls, so that the decoder doesn't keep it alive. */
const NOTHING: Uint8Array = new Uint8Array(0);

export class Bzip2Error extends Error {
  override readonly name = "Bzip2Error";

  constructor(text: string) {
    super(`bzip2: ${text}`);
  }
}

/** One of a block's Huffman codes: canonical, so codes of one length follow each other. */
class CodingTable {
  readonly lengths = new Uint8Array(MAX_ALPHA_SIZE);
  /** The symbols, ordered by code length, then by value. */
  readonly perm = new Uint16Array(MAX_ALPHA_SIZE);
  /** The greatest code of each length, and what to take from a code to get its place in `perm`. */
  readonly limit = new Int32Array(MAX_CODE_LENGTH + 1);
  readonly base = new Int32Array(MAX_CODE_LENGTH + 1);
  minLength = 0;
  /** For the next LOOKUP_BITS bits: symbol << 5 | code length, 0 where no code that short matches. */
  readonly lookup = new Uint16Array(1 << LOOKUP_BITS);

  build(alphaSize: number): void {
    const { lengths, limit, base, perm, lookup } = this;
    const used = lengths.subarray(0, alphaSize);
    const maxLength = Math.max(...used);
    this.minLength = Math.min(...used);
    limit.fill(0);
    lookup.fill(0);

    let code = 0;
    let place = 0;
    let lookupEnd = 0;
    for (let length = this.minLength; length <= maxLength; length++) {
      base[length] = code - place;
      for (let symbol = 0; symbol < alphaSize; symbol++) {
        if (lengths[symbol] !== length) continue;
        perm[place++] = symbol;
        code++;
        if (length <= LOOKUP_BITS) {
          const start = lookupEnd;
          lookupEnd += 1 << (LOOKUP_BITS - length);
          lookup.fill((symbol << 5) | length, start, lookupEnd);
        }
      }
      limit[length] = code - 1;
      code <<= 1;
    }
  }
}

export class Bzip2Decoder {
  private input = NOTHING;
  private end = 0;
  private pos = 0;
  /** Bits taken from the input but not used yet, the next one highest. */
  private hold = 0;
  private held = 0;

  private readonly blockSize: number;
  /** A block: its bytes, and later above each byte the place of the byte that follows it. */
  private readonly tt: Uint32Array;
  private readonly cftab = new Int32Array(257);
  /** The byte values that the block uses, as a move-to-front list. */
  private readonly recent = new Uint8Array(256);
  private readonly selectors = new Uint8Array(MAX_SELECTORS);
  private readonly tables = Array.from({ length: MAX_GROUPS }, () => new CodingTable());

  constructor(blockSizeFactor = BZIP2_BLOCK_SIZE_FACTOR) {
    this.blockSize = blockSizeFactor * BLOCK_SIZE_UNIT;
    this.tt = new Uint32Array(this.blockSize);
  }

  /**
   * Decodes the stream whose first block starts at `start` into `output` and answers the number of
   * bytes written. No byte at or past `end` is read, and none after the end of the stream.
   */
  decompress(input: Uint8Array, start: number, output: Uint8Array, end = input.length): number {
    this.input = input;
    this.end = end;
    this.pos = start;
    this.hold = 0;
    this.held = 0;
    let outPos = 0;
    try {
      while (this.readMagic()) outPos = this.decodeBlock(output, outPos);
      return outPos;
    } finally {
      this.input = NOTHING;
    }
  }

  /** Whether a block follows, and not the end of the stream. */
  private readMagic(): boolean {
    const high = this.bits(24);
    const low = this.bits(24);
    if (high === BLOCK_MAGIC[0] && low === BLOCK_MAGIC[1]) return true;
    if (high !== END_MAGIC[0] || low !== END_MAGIC[1]) throw new Bzip2Error("bad block magic");
    this.bits(32); // the stream's CRC
    return false;
  }

  /** The next `count` bits, 1 to 32, as an unsigned number. */
  bits(count: number): number {
    if (count > 24) return this.bits(count - 16) * 0x10000 + this.bits(16);
    while (this.held < count) {
      if (this.pos >= this.end) throw new Bzip2Error("unexpected end of input");
      this.hold |= this.input[this.pos++] << (24 - this.held);
      this.held += 8;
    }
    const value = this.hold >>> (32 - count);
    this.hold <<= count;
    this.held -= count;
    return value;
  }

  bit(): number {
    return this.bits(1);
  }

  private decodeBlock(output: Uint8Array, outPos: number): number {
    this.bits(32); // the block's CRC
    if (this.bit() === 1) throw new Bzip2Error("randomised blocks are not supported");
    const origPtr = this.bits(24);
    const alphaSize = this.readSymbolMap() + 2;
    const groupCount = this.bits(3);
    if (groupCount < MIN_GROUPS || groupCount > MAX_GROUPS) {
      throw new Bzip2Error(`bad group count ${groupCount}`);
    }
    const selectorCount = this.bits(15);
    if (selectorCount < 1 || selectorCount > MAX_SELECTORS) {
      throw new Bzip2Error(`bad selector count ${selectorCount}`);
    }
    this.readSelectors(selectorCount, groupCount);
    for (let group = 0; group < groupCount; group++) this.readCodeLengths(group, alphaSize);
    for (let group = 0; group < groupCount; group++) this.tables[group].build(alphaSize);

    const length = this.decodeMtfRle(selectorCount, alphaSize - 1);
    if (origPtr >= length) throw new Bzip2Error("origPtr out of range");
    return this.inverseBwtAndRle(length, origPtr, output, outPos);
  }

  /** Lists the byte values that the block uses, in order, and answers how many there are. */
  private readSymbolMap(): number {
    const ranges = this.bits(16);
    let count = 0;
    for (let range = 0; range < 16; range++) {
      if (((ranges >> (15 - range)) & 1) === 0) continue;
      const used = this.bits(16);
      for (let i = 0; i < 16; i++) {
        if ((used >> (15 - i)) & 1) this.recent[count++] = range * 16 + i;
      }
    }
    if (count === 0) throw new Bzip2Error("empty symbol map");
    return count;
  }

  private readSelectors(count: number, groupCount: number): void {
    const recentGroups = [0, 1, 2, 3, 4, 5];
    for (let i = 0; i < count; i++) {
      let place = 0;
      while (this.bit() === 1) {
        if (++place === groupCount) throw new Bzip2Error("selector out of range");
      }
      const group = recentGroups[place];
      for (; place > 0; place--) recentGroups[place] = recentGroups[place - 1];
      recentGroups[0] = group;
      this.selectors[i] = group;
    }
  }

  private readCodeLengths(group: number, alphaSize: number): void {
    const { lengths } = this.tables[group];
    let length = this.bits(5);
    for (let symbol = 0; symbol < alphaSize; symbol++) {
      for (;;) {
        if (length < 1 || length > MAX_STORED_CODE_LENGTH) {
          throw new Bzip2Error("code length out of range");
        }
        if (this.bit() === 0) break;
        length += this.bit() === 0 ? 1 : -1;
      }
      lengths[symbol] = length;
    }
  }

  /** Fills `tt` with the block's sorted bytes, counts them in `cftab` and answers their number. */
  private decodeMtfRle(selectorCount: number, endOfBlock: number): number {
    const { input, end, blockSize, tt, cftab, recent } = this;
    const words = new DataView(input.buffer, input.byteOffset, input.byteLength);
    const lastWord = end - 4;
    let { pos, hold, held } = this;
    let length = 0;
    let runSymbols = 0;
    let run = 0;
    cftab.fill(0);

    for (let group = 0; group < selectorCount; group++) {
      const table = this.tables[this.selectors[group]];
      const { lookup } = table;
      for (let left = GROUP_SIZE; left > 0; left--) {
        // At least 24 bits, unless the input ends before that.
        if (pos <= lastWord) {
          hold |= words.getInt32(pos) >>> held;
          pos += (31 - held) >> 3;
          held |= 24;
        } else {
          for (; held < 24 && pos < end; held += 8) hold |= input[pos++] << (24 - held);
        }
        let entry = lookup[hold >>> (32 - LOOKUP_BITS)];
        if (entry === 0) entry = findCode(table, hold, held);
        const codeLength = entry & 31;
        if (codeLength > held) throw new Bzip2Error("unexpected end of input");
        hold <<= codeLength;
        held -= codeLength;
        const symbol = entry >>> 5;

        if (symbol <= RUNB) {
          if (runSymbols === MAX_RUN_SYMBOLS) throw new Bzip2Error("run length overflow");
          run += (symbol === RUNA ? 1 : 2) << runSymbols++;
          continue;
        }
        if (runSymbols > 0) {
          if (run > blockSize - length) throw new Bzip2Error("block overflow");
          cftab[recent[0]] += run;
          tt.fill(recent[0], length, length + run);
          length += run;
          runSymbols = 0;
          run = 0;
        }
        if (symbol === endOfBlock) {
          // Whole bytes that were taken ahead go back to the bit reader.
          this.pos = pos - (held >> 3);
          this.held = held & 7;
          this.hold = hold & ~(-1 >>> this.held);
          return length;
        }
        if (length === blockSize) throw new Bzip2Error("block overflow");
        const place = symbol - 1;
        const byte = recent[place];
        if (place < LONG_MOVE) for (let i = place; i > 0; i--) recent[i] = recent[i - 1];
        else recent.copyWithin(1, 0, place);
        recent[0] = byte;
        cftab[byte]++;
        tt[length++] = byte;
      }
    }
    throw new Bzip2Error("ran out of selectors");
  }

  /** Walks the block in its original order and undoes the runs of up to 259 equal bytes. */
  private inverseBwtAndRle(
    length: number,
    origPtr: number,
    output: Uint8Array,
    start: number,
  ): number {
    const { tt, cftab } = this;
    let before = 0;
    for (let byte = 0; byte < 256; byte++) {
      const count = cftab[byte];
      cftab[byte] = before;
      before += count;
    }
    for (let i = 0; i < length; i++) tt[cftab[tt[i] & 255]++] |= i << 8;

    const outEnd = output.length;
    let outPos = start;
    let next = tt[origPtr] >>> 8;
    let previous = -1;
    let equal = 0;
    for (let left = length; left > 0; left--) {
      const entry = tt[next];
      const byte = entry & 255;
      next = entry >>> 8;
      if (equal === 4) {
        if (byte > outEnd - outPos) throw new Bzip2Error("output overflow");
        output.fill(previous, outPos, outPos + byte);
        outPos += byte;
        equal = 0;
        continue;
      }
      if (outPos === outEnd) throw new Bzip2Error("output overflow");
      output[outPos++] = byte;
      equal = byte === previous ? equal + 1 : 1;
      previous = byte;
    }
    return outPos;
  }
}

/** The look-up's entry for a code of any length, found bit by bit among the `available` bits. */
function findCode(table: CodingTable, hold: number, available: number): number {
  const { minLength, limit, base, perm } = table;
  for (let length = minLength; length <= MAX_CODE_LENGTH; length++) {
    if (length > available) throw new Bzip2Error("unexpected end of input");
    const code = hold >>> (32 - length);
    if (code <= limit[length]) return (perm[code - base[length]] << 5) | length;
  }
  throw new Bzip2Error("invalid Huffman code");
}
