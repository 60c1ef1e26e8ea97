// Decodes raw DEFLATE data (RFC 1951) into an array that the caller has sized, which is at once the
// window that back references reach into.

const MAX_CODE_LENGTH = 15;
/** Codes of up to this length are found with one look-up; the few longer ones bit by bit. */
const LOOKUP_BITS = 10;
const LOOKUP_MASK = (1 << LOOKUP_BITS) - 1;

const END_OF_BLOCK = 256;
/** The first look-up entry that is no literal. */
const FIRST_NON_LITERAL = END_OF_BLOCK << 4;
const FIRST_LENGTH_SYMBOL = 257;

// What the length symbols from 257 and the distance symbols stand for: a base value, to which that
// many extra bits of the stream are added.
const LENGTH_BASE = Uint16Array.of(
  ...[3, 4, 5, 6, 7, 8, 9, 10, 11, 13, 15, 17, 19, 23, 27, 31, 35, 43, 51, 59, 67, 83, 99, 115],
  ...[131, 163, 195, 227, 258],
);
const LENGTH_EXTRA = Uint8Array.of(
  ...[0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5, 0],
);
const DIST_BASE = Uint16Array.of(
  ...[1, 2, 3, 4, 5, 7, 9, 13, 17, 25, 33, 49, 65, 97, 129, 193, 257, 385, 513, 769, 1025, 1537],
  ...[2049, 3073, 4097, 6145, 8193, 12289, 16385, 24577],
);
const DIST_EXTRA = Uint8Array.of(
  ...[0, 0, 0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11, 11, 12, 12],
  ...[13, 13],
);
/** The order in which a dynamic block lists the lengths of its code-length code. */
const CODE_LENGTH_ORDER = [16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15];

/** From this length on, the built-in copies are faster than a loop. */
const LONG_COPY = 64;

const MAX_LITERAL_CODES = 286;
const MAX_DIST_CODES = 30;

/** Stands in for the caller's arrays between calls, so that the inflater keeps none of them alive. */
const NOTHING: Uint8Array = new Uint8Array(0);

export class InflateError extends Error {
  override readonly name = "InflateError";

  constructor(text: string) {
    super(`inflate: ${text}`);
  }
}

/** A canonical Huffman code whose code bits arrive most significant first, from the low end up. */
export class HuffmanTable {
  /** How many codes there are of each length; entry 0 counts the symbols without a code. */
  readonly counts = new Uint16Array(MAX_CODE_LENGTH + 1);
  /** The coded symbols, ordered by code length, then by value. */
  readonly symbols: Uint16Array;
  /** For the next LOOKUP_BITS bits: symbol << 4 | code length, 0 where no code that short matches. */
  readonly lookup = new Uint16Array(1 << LOOKUP_BITS);
  private readonly offsets = new Uint16Array(MAX_CODE_LENGTH + 1);

  constructor(alphabetSize: number) {
    this.symbols = new Uint16Array(alphabetSize);
  }

  /** Takes on the code with these code lengths; false when they leave no room for all its codes. */
  build(lengths: Uint8Array, count: number): boolean {
    const { counts, symbols, offsets } = this;
    counts.fill(0);
    for (let symbol = 0; symbol < count; symbol++) counts[lengths[symbol]]++;

    let room = 1;
    for (let length = 1; length <= MAX_CODE_LENGTH; length++) {
      room = room * 2 - counts[length];
      if (room < 0) return false;
      offsets[length] = length === 1 ? 0 : offsets[length - 1] + counts[length - 1];
    }
    for (let symbol = 0; symbol < count; symbol++) {
      if (lengths[symbol] !== 0) symbols[offsets[lengths[symbol]]++] = symbol;
    }
    this.fillLookup();
    return true;
  }

  /**
   * Fills the look-up length by length: each step first doubles the part that is filled, since the
   * bit after a shorter code may be either, and then enters the codes of the new length.
   */
  private fillLookup(): void {
    const { counts, symbols, lookup } = this;
    let reversedCode = 0;
    let next = 0;
    lookup[0] = 0;
    for (let length = 1; length <= LOOKUP_BITS; length++) {
      const lastBit = 1 << (length - 1);
      lookup.copyWithin(lastBit, 0, lastBit);
      for (let left = counts[length]; left > 0; left--) {
        lookup[reversedCode] = (symbols[next++] << 4) | length;
        let carry = lastBit;
        for (; reversedCode & carry; carry >>= 1) reversedCode ^= carry;
        reversedCode |= carry;
      }
    }
  }

  /** The look-up's entry for a code of any length, found bit by bit among the `available` bits. */
  find(bits: number, available: number): number {
    const { counts, symbols } = this;
    let code = 0;
    let firstCode = 0;
    let firstIndex = 0;
    for (let length = 1; length <= MAX_CODE_LENGTH; length++) {
      if (length > available) throw new InflateError("unexpected end of input");
      code |= (bits >>> (length - 1)) & 1;
      const index = code - firstCode;
      if (index < counts[length]) return (symbols[firstIndex + index] << 4) | length;
      firstIndex += counts[length];
      firstCode = (firstCode + counts[length]) << 1;
      code <<= 1;
    }
    throw new InflateError("invalid Huffman code");
  }
}

export class Inflater {
  private input = NOTHING;
  private end = 0;
  private pos = 0;
  /** Bits taken from the input but not used yet, the next one lowest. */
  private hold = 0;
  private held = 0;
  private output = NOTHING;
  private outPos = 0;

  private readonly lengths = new Uint8Array(320);
  private readonly codeLengthTable = new HuffmanTable(19);
  private readonly literalTable = new HuffmanTable(288);
  private readonly distTable = new HuffmanTable(MAX_DIST_CODES);
  private fixed: { readonly literals: HuffmanTable; readonly dists: HuffmanTable } | null = null;

  /**
   * Decodes the stream in `input` from `start` up to `end` into `output` and answers the number of
   * bytes written. Nothing after the stream's final block is read.
   */
  inflate(input: Uint8Array, start: number, end: number, output: Uint8Array): number {
    this.input = input;
    this.end = end;
    this.pos = start;
    this.hold = 0;
    this.held = 0;
    this.output = output;
    this.outPos = 0;
    try {
      while (!this.decodeNextBlock());
      return this.outPos;
    } finally {
      this.input = NOTHING;
      this.output = NOTHING;
    }
  }

  /** Whether the block was the final one. */
  private decodeNextBlock(): boolean {
    const isFinal = this.bits(1) === 1;
    const type = this.bits(2);
    if (type === 0) {
      this.copyStoredBlock();
    } else if (type === 1) {
      this.fixed ??= buildFixedTables();
      this.decodeBlock(this.fixed.literals, this.fixed.dists);
    } else if (type === 2) {
      this.readDynamicTables();
      this.decodeBlock(this.literalTable, this.distTable);
    } else {
      throw new InflateError("invalid block type 3");
    }
    return isFinal;
  }

  private bits(count: number): number {
    while (this.held < count) {
      if (this.pos >= this.end) throw new InflateError("unexpected end of input");
      this.hold |= this.input[this.pos++] << this.held;
      this.held += 8;
    }
    const value = this.hold & ((1 << count) - 1);
    this.hold >>>= count;
    this.held -= count;
    return value;
  }

  private copyStoredBlock(): void {
    const { input, output, end } = this;
    this.hold = 0;
    this.held = 0;
    if (this.pos + 4 > end) throw new InflateError("truncated stored block header");
    const length = input[this.pos] | (input[this.pos + 1] << 8);
    const complement = input[this.pos + 2] | (input[this.pos + 3] << 8);
    if ((length ^ complement) !== 0xffff) {
      throw new InflateError("stored block length check failed");
    }
    const from = this.pos + 4;
    if (from + length > end) throw new InflateError("truncated stored block");
    if (this.outPos + length > output.length) throw new InflateError("output overflow");
    output.set(input.subarray(from, from + length), this.outPos);
    this.outPos += length;
    this.pos = from + length;
  }

  private readDynamicTables(): void {
    const { lengths } = this;
    const literalCount = this.bits(5) + 257;
    const distCount = this.bits(5) + 1;
    const codeLengthCount = this.bits(4) + 4;
    if (literalCount > MAX_LITERAL_CODES || distCount > MAX_DIST_CODES) {
      throw new InflateError("too many length or distance codes");
    }
    lengths.fill(0, 0, CODE_LENGTH_ORDER.length);
    for (let i = 0; i < codeLengthCount; i++) lengths[CODE_LENGTH_ORDER[i]] = this.bits(3);
    if (!this.codeLengthTable.build(lengths, CODE_LENGTH_ORDER.length)) {
      throw new InflateError("invalid code-length code");
    }

    this.readCodeLengths(literalCount + distCount);
    if (lengths[END_OF_BLOCK] === 0) throw new InflateError("no end-of-block code");
    if (!this.literalTable.build(lengths, literalCount)) {
      throw new InflateError("invalid literal code");
    }
    if (!this.distTable.build(lengths.subarray(literalCount), distCount)) {
      throw new InflateError("invalid distance code");
    }
  }

  private readCodeLengths(count: number): void {
    const { lengths } = this;
    let done = 0;
    while (done < count) {
      const symbol = this.codeLengthSymbol();
      if (symbol < 16) {
        lengths[done++] = symbol;
        continue;
      }
      if (symbol === 16 && done === 0) throw new InflateError("repeat with no previous length");
      const repeated = symbol === 16 ? lengths[done - 1] : 0;
      const times =
        symbol === 16 ? 3 + this.bits(2) : symbol === 17 ? 3 + this.bits(3) : 11 + this.bits(7);
      if (done + times > count) throw new InflateError("code-length repeat overflows");
      lengths.fill(repeated, done, done + times);
      done += times;
    }
  }

  private codeLengthSymbol(): number {
    while (this.held < MAX_CODE_LENGTH && this.pos < this.end) {
      this.hold |= this.input[this.pos++] << this.held;
      this.held += 8;
    }
    const entry = this.codeLengthTable.find(this.hold, this.held);
    this.hold >>>= entry & 15;
    this.held -= entry & 15;
    return entry >>> 4;
  }

  private decodeBlock(literals: HuffmanTable, dists: HuffmanTable): void {
    const { input, end, output } = this;
    const literalLookup = literals.lookup;
    const distLookup = dists.lookup;
    const words = new DataView(input.buffer, input.byteOffset, input.byteLength);
    const lastWord = end - 4;
    const outEnd = output.length;
    let { pos, hold, held, outPos } = this;

    for (;;) {
      // At least 24 bits, unless the input ends before that.
      if (pos <= lastWord) {
        hold |= words.getInt32(pos, true) << held;
        pos += (31 - held) >> 3;
        held |= 24;
      } else {
        for (; held < 24 && pos < end; held += 8) hold |= input[pos++] << held;
      }

      let entry = literalLookup[hold & LOOKUP_MASK];
      if (entry === 0) entry = literals.find(hold, held);
      let length = entry & 15;
      if (length > held) throw new InflateError("unexpected end of input");
      hold >>>= length;
      held -= length;
      const symbol = entry >>> 4;

      if (symbol < END_OF_BLOCK) {
        if (outPos === outEnd) throw new InflateError("output overflow");
        output[outPos++] = symbol;
        // Literals come in rows, and short ones need no new bits each.
        while (held >= LOOKUP_BITS && outPos < outEnd) {
          entry = literalLookup[hold & LOOKUP_MASK];
          if (entry === 0 || entry >= FIRST_NON_LITERAL) break;
          output[outPos++] = entry >>> 4;
          hold >>>= entry & 15;
          held -= entry & 15;
        }
        continue;
      }
      if (symbol === END_OF_BLOCK) break;

      const lengthIndex = symbol - FIRST_LENGTH_SYMBOL;
      if (lengthIndex >= LENGTH_BASE.length) {
        throw new InflateError(`invalid length symbol ${symbol}`);
      }
      let extra = LENGTH_EXTRA[lengthIndex];
      if (extra > held) throw new InflateError("unexpected end of input");
      length = LENGTH_BASE[lengthIndex] + (hold & ((1 << extra) - 1));
      hold >>>= extra;
      held -= extra;

      if (pos <= lastWord) {
        hold |= words.getInt32(pos, true) << held;
        pos += (31 - held) >> 3;
        held |= 24;
      } else {
        for (; held < 24 && pos < end; held += 8) hold |= input[pos++] << held;
      }
      entry = distLookup[hold & LOOKUP_MASK];
      if (entry === 0) entry = dists.find(hold, held);
      if ((entry & 15) > held) throw new InflateError("unexpected end of input");
      hold >>>= entry & 15;
      held -= entry & 15;
      extra = DIST_EXTRA[entry >>> 4];
      if (extra > held) {
        for (; held < 24 && pos < end; held += 8) hold |= input[pos++] << held;
        if (extra > held) throw new InflateError("unexpected end of input");
      }
      const dist = DIST_BASE[entry >>> 4] + (hold & ((1 << extra) - 1));
      hold >>>= extra;
      held -= extra;

      if (dist > outPos) throw new InflateError("distance points before the output start");
      const copyEnd = outPos + length;
      if (copyEnd > outEnd) throw new InflateError("output overflow");
      if (length < LONG_COPY || (dist > 1 && dist < length)) {
        for (let i = outPos; i < copyEnd; i++) output[i] = output[i - dist];
      } else if (dist === 1) {
        output.fill(output[outPos - 1], outPos, copyEnd);
      } else {
        output.copyWithin(outPos, outPos - dist, copyEnd - dist);
      }
      outPos = copyEnd;
    }

    // Whole bytes that were taken ahead go back, so that a stored block finds its place.
    this.pos = pos - (held >> 3);
    this.held = held & 7;
    this.hold = hold & ((1 << this.held) - 1);
    this.outPos = outPos;
  }
}

function buildFixedTables(): { literals: HuffmanTable; dists: HuffmanTable } {
  const lengths = new Uint8Array(288).fill(8, 0, 144).fill(9, 144, 256).fill(7, 256, 280);
  lengths.fill(8, 280);
  const literals = new HuffmanTable(288);
  literals.build(lengths, 288);
  const dists = new HuffmanTable(MAX_DIST_CODES);
  dists.build(new Uint8Array(MAX_DIST_CODES).fill(5), MAX_DIST_CODES);
  return { literals, dists };
}
