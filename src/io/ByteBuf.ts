// The cursor over bytes through which the client reads and writes every encoded thing: cache files,
// the cache protocol, the login block and the game's packets.
//
// This is the hottest code of the client, so numbers are read straight off the array, without a check.
// Past the end a missing byte counts as 0 and the cursor moves on all the same: callers that need a
// bound compare `pos` themselves. Only text raises an error there, as it has no end to stop at.
import { decodeCp1252, encodeCp1252 } from "./cp1252";
import { xteaDecipher } from "./xtea";

/** Entry i has the low i bits set. */
const BIT_MASKS = Int32Array.from({ length: 33 }, (_, bits) => 2 ** bits - 1);

/** The line feed that ends most texts. */
const LF = 10;

const UTF8 = new TextDecoder();

/** One word seen both as the bits of an integer and as the float that they stand for. */
const FLOAT_BITS = new Int32Array(1);
const FLOAT_VALUE = new Float32Array(FLOAT_BITS.buffer);

/** Takes 64-bit integers apart and puts them together. */
const LONG = new DataView(new ArrayBuffer(8));

/** Added to each byte of a hidden string, on both ends of the connection. */
const HIDDEN_STRING_OFFSET = 122;

/** The stream of key words that masks opcodes. */
export interface CipherStream {
  nextInt(): number;
}

export class ByteBuf {
  readonly data: Uint8Array;
  pos = 0;
  /** The bit cursor, from the most significant bit of byte 0; valid between the two `…BitAccess` calls. */
  bitPos = 0;
  cipher: CipherStream | null = null;

  /** A zero-filled buffer of that size, or one over the given bytes, which stay shared. */
  constructor(source: number | Uint8Array) {
    this.data = typeof source === "number" ? new Uint8Array(source) : source;
  }

  static alloc(size: number): ByteBuf {
    return new ByteBuf(size);
  }

  static wrap(bytes: Uint8Array): ByteBuf {
    return new ByteBuf(bytes);
  }

  get capacity(): number {
    return this.data.length;
  }

  /** The bytes read or written so far. */
  get length(): number {
    return this.pos;
  }

  /** Goes back to the start. The bytes stay: `writeXorByte` combines with what an earlier write left. */
  reset(): void {
    this.pos = 0;
  }

  /** A copy of the bytes before the cursor. */
  toArray(): Uint8Array<ArrayBuffer> {
    return this.data.slice(0, this.pos);
  }

  /** The bytes before the cursor, shared with the buffer. */
  view(): Uint8Array {
    return this.data.subarray(0, this.pos);
  }

  // ── Plain integers. LE: low byte first; ME: the two halves swapped; ME2: the bytes of each half. ──

  readUByte(): number {
    return this.data[this.pos++] | 0;
  }

  readByte(): number {
    return (this.data[this.pos++] << 24) >> 24;
  }

  readUShort(): number {
    const { data, pos } = this;
    this.pos = pos + 2;
    return (data[pos] << 8) | data[pos + 1];
  }

  readShort(): number {
    return (this.readUShort() << 16) >> 16;
  }

  readUShortLE(): number {
    const { data, pos } = this;
    this.pos = pos + 2;
    return data[pos] | (data[pos + 1] << 8);
  }

  readShortLE(): number {
    return (this.readUShortLE() << 16) >> 16;
  }

  readUMedium(): number {
    const { data, pos } = this;
    this.pos = pos + 3;
    return (data[pos] << 16) | (data[pos + 1] << 8) | data[pos + 2];
  }

  readInt(): number {
    const { data, pos } = this;
    this.pos = pos + 4;
    return (data[pos] << 24) | (data[pos + 1] << 16) | (data[pos + 2] << 8) | data[pos + 3];
  }

  readIntLE(): number {
    const { data, pos } = this;
    this.pos = pos + 4;
    return data[pos] | (data[pos + 1] << 8) | (data[pos + 2] << 16) | (data[pos + 3] << 24);
  }

  readIntME(): number {
    const { data, pos } = this;
    this.pos = pos + 4;
    return (data[pos] << 8) | data[pos + 1] | (data[pos + 2] << 24) | (data[pos + 3] << 16);
  }

  readIntME1(): number {
    return this.readIntME();
  }

  readIntME2(): number {
    const { data, pos } = this;
    this.pos = pos + 4;
    return (data[pos] << 16) | (data[pos + 1] << 24) | data[pos + 2] | (data[pos + 3] << 8);
  }

  /** An unsigned 64-bit integer. */
  readLong(): bigint {
    LONG.setInt32(0, this.readInt());
    LONG.setInt32(4, this.readInt());
    return LONG.getBigUint64(0);
  }

  readFloat(): number {
    FLOAT_BITS[0] = this.readInt();
    return FLOAT_VALUE[0];
  }

  writeByte(value: number): this {
    this.data[this.pos++] = value;
    return this;
  }

  writeShort(value: number): this {
    const { data, pos } = this;
    data[pos] = value >> 8;
    data[pos + 1] = value;
    this.pos = pos + 2;
    return this;
  }

  writeShortLE(value: number): this {
    const { data, pos } = this;
    data[pos] = value;
    data[pos + 1] = value >> 8;
    this.pos = pos + 2;
    return this;
  }

  writeMedium(value: number): this {
    const { data, pos } = this;
    data[pos] = value >> 16;
    data[pos + 1] = value >> 8;
    data[pos + 2] = value;
    this.pos = pos + 3;
    return this;
  }

  writeInt(value: number): this {
    const { data, pos } = this;
    data[pos] = value >> 24;
    data[pos + 1] = value >> 16;
    data[pos + 2] = value >> 8;
    data[pos + 3] = value;
    this.pos = pos + 4;
    return this;
  }

  writeIntLE(value: number): this {
    const { data, pos } = this;
    data[pos] = value;
    data[pos + 1] = value >> 8;
    data[pos + 2] = value >> 16;
    data[pos + 3] = value >> 24;
    this.pos = pos + 4;
    return this;
  }

  /** The low 40 bits. */
  writeInt40(value: bigint): this {
    LONG.setBigInt64(0, value);
    return this.writeByte(LONG.getUint8(3)).writeInt(LONG.getInt32(4));
  }

  /** The low 64 bits, of a value of either sign. */
  writeLong(value: bigint): this {
    LONG.setBigInt64(0, value);
    return this.writeInt(LONG.getInt32(0)).writeInt(LONG.getInt32(4));
  }

  // ── The transforms that the game's packets put on single bytes: Add, Neg and Sub. ──

  readUByteAdd(): number {
    return (this.data[this.pos++] - 128) & 0xff;
  }

  readUByteNeg(): number {
    return -this.data[this.pos++] & 0xff;
  }

  readUByteSub(): number {
    return (128 - this.data[this.pos++]) & 0xff;
  }

  readByteNeg(): number {
    return (-this.data[this.pos++] << 24) >> 24;
  }

  readByteSub(): number {
    return ((128 - this.data[this.pos++]) << 24) >> 24;
  }

  readUShortAdd(): number {
    const { data, pos } = this;
    this.pos = pos + 2;
    return (data[pos] << 8) | ((data[pos + 1] - 128) & 0xff);
  }

  readUShortLEAdd(): number {
    const { data, pos } = this;
    this.pos = pos + 2;
    return ((data[pos] - 128) & 0xff) | (data[pos + 1] << 8);
  }

  readShortLEAdd(): number {
    return (this.readUShortLEAdd() << 16) >> 16;
  }

  writeByteAdd(value: number): this {
    return this.writeByte(value + 128);
  }

  writeByteNeg(value: number): this {
    return this.writeByte(-value);
  }

  writeByteSub(value: number): this {
    return this.writeByte(128 - value);
  }

  writeShortAdd(value: number): this {
    return this.writeByte(value >> 8).writeByte(value + 128);
  }

  writeShortLEAdd(value: number): this {
    return this.writeByte(value + 128).writeByte(value >> 8);
  }

  // ── Integers of varying width, told by the top bit of the first byte. ──

  readSmart(): number {
    return this.nextIsWide() ? this.readUShort() - 0xc000 : this.readUByte() - 64;
  }

  readUSmart(): number {
    return this.nextIsWide() ? this.readUShort() - 0x8000 : this.readUByte();
  }

  /** One less than `readUSmart`, so that a 0 stands for "none". */
  readUSmartSub(): number {
    return this.readUSmart() - 1;
  }

  /** A sum of unsigned smarts, which goes on for as long as they have the largest value. */
  readUSmartAccum(): number {
    let total = 0;
    let value = this.readUSmart();
    while (value === 0x7fff) {
      total += value;
      value = this.readUSmart();
    }
    return total + value;
  }

  readLargeSmart(): number {
    return this.nextIsWide() ? this.readInt() & 0x7fffffff : this.readUShort();
  }

  /** Like `readLargeSmart`, but the largest short stands for "none", -1. */
  readNullableLargeSmart(): number {
    if (this.nextIsWide()) return this.readInt() & 0x7fffffff;
    const value = this.readUShort();
    return value === 0x7fff ? -1 : value;
  }

  /** Groups of 7 bits, the highest first; the top bit of a byte says that another one follows. */
  readVarInt(): number {
    let value = 0;
    let byte = this.readUByte();
    while (byte >= 0x80) {
      value = (value | (byte & 0x7f)) << 7;
      byte = this.readUByte();
    }
    return value | byte;
  }

  writeVarInt(value: number): this {
    for (let shift = 28; shift > 0; shift -= 7) {
      const isUsed = value >>> shift !== 0;
      if (isUsed) this.writeByte((value >>> shift) | 0x80);
    }
    return this.writeByte(value & 0x7f);
  }

  // ── Runs of bytes. Mind the arguments: writes take the length first, reads the offset. ──

  writeBytes(source: Uint8Array, length = source.length, offset = 0): this {
    checkRange(source, offset, length);
    checkRange(this.data, this.pos, length);
    const isWhole = offset === 0 && length === source.length;
    this.data.set(isWhole ? source : source.subarray(offset, offset + length), this.pos);
    this.pos += length;
    return this;
  }

  readBytes<T extends Uint8Array>(target: T, offset = 0, length = target.length - offset): T {
    checkRange(target, offset, length);
    const { data, pos } = this;
    const end = offset + length;
    const available = data.subarray(pos, pos + length);
    target.set(available, offset);
    target.fill(0, offset + available.length, end);
    this.pos = pos + length;
    return target;
  }

  /** Writes the bytes from the last to the first, each plus 128. */
  writeBytesReverseAdd(source: Uint8Array, length: number, offset: number): this {
    checkRange(source, offset, length);
    checkRange(this.data, this.pos, length);
    for (let i = offset + length - 1; i >= offset; i--) this.writeByteAdd(source[i]);
    return this;
  }

  /** Reads into the range from its last byte to its first. */
  readBytesReverse<T extends Uint8Array>(target: T, offset: number, length: number): T {
    checkRange(target, offset, length);
    for (let i = offset + length - 1; i >= offset; i--) target[i] = this.readUByte();
    return target;
  }

  /** A copy of the next bytes. */
  readSlice(length: number): Uint8Array<ArrayBuffer> {
    return this.readBytes(new Uint8Array(length));
  }

  // ── Text. ──

  readStringLF(): string {
    const start = this.pos;
    const end = this.skipPast(LF);
    return decodeCp1252(this.data, start, end - start);
  }

  readStringLFUtf8(): string {
    const start = this.pos;
    const end = this.skipPast(LF);
    return UTF8.decode(this.data.subarray(start, end));
  }

  readStringNul(): string {
    const start = this.pos;
    const end = this.skipPast(0);
    return decodeCp1252(this.data, start, end - start);
  }

  writeStringLF(text: string): this {
    return this.writeText(text, LF);
  }

  writeStringNul(text: string): this {
    return this.writeText(text, 0);
  }

  /** A text of at most 255 characters with its length in front and each byte shifted. */
  writeHiddenString(text: string): this {
    const bytes = encodeCp1252(text);
    checkRange(this.data, this.pos, 1 + bytes.length);
    this.writeByte(bytes.length);
    for (const byte of bytes) this.writeByte(byte + HIDDEN_STRING_OFFSET);
    return this;
  }

  readHiddenString(): string {
    const bytes = this.readSlice(this.readUByte());
    return decodeCp1252(bytes.map((byte) => byte - HIDDEN_STRING_OFFSET));
  }

  // ── Framing: length fields filled in once the payload is written, and masked opcodes. ──

  /** Fills in the length byte in front of the last `size` bytes. */
  patchSizeByte(size: number): this {
    this.data[this.pos - size - 1] = size;
    return this;
  }

  patchSizeShort(size: number): this {
    const at = this.pos - size - 2;
    this.data[at] = size >> 8;
    this.data[at + 1] = size;
    return this;
  }

  patchSizeInt(size: number): this {
    if (size < 0) throw new RangeError("negative length");
    const at = this.pos - size - 4;
    this.data[at] = size >> 24;
    this.data[at + 1] = size >> 16;
    this.data[at + 2] = size >> 8;
    this.data[at + 3] = size;
    return this;
  }

  /** Writes an opcode masked by the next key word, so opcodes go out in the order of their writing. */
  writeOpcode(opcode: number): this {
    if (this.cipher === null) throw new Error("writeOpcode called before ISAAC init");
    return this.writeByte(opcode + this.cipher.nextInt());
  }

  /** Combines the value with the byte that is already there. */
  writeXorByte(value: number): this {
    return this.writeByte(value ^ this.data[this.pos]);
  }

  // ── Bits, the most significant first. ──

  initBitAccess(): void {
    this.bitPos = this.pos * 8;
  }

  /** Goes on with the first whole byte after the last bit. */
  finishBitAccess(): void {
    this.pos = (this.bitPos + 7) >> 3;
  }

  /** The next 1 to 32 bits: unsigned, save that 32 bits make a signed number. */
  readBits(count: number): number {
    const { data } = this;
    let at = this.bitPos >> 3;
    let room = 8 - (this.bitPos & 7);
    this.bitPos += count;
    let left = count;
    let value = 0;
    while (left > room) {
      value = (value << room) | (data[at++] & BIT_MASKS[room]);
      left -= room;
      room = 8;
    }
    return (value << left) | ((data[at] >> (room - left)) & BIT_MASKS[left]);
  }

  /** Writes the low 1 to 32 bits of the value and leaves the bits around them as they are. */
  writeBits(count: number, value: number): this {
    const { data } = this;
    let left = count;
    while (left > 0) {
      const at = this.bitPos >> 3;
      const room = 8 - (this.bitPos & 7);
      const taken = Math.min(room, left);
      left -= taken;
      const shift = room - taken;
      const mask = BIT_MASKS[taken] << shift;
      data[at] = (data[at] & ~mask) | (((value >>> left) << shift) & mask);
      this.bitPos += taken;
    }
    return this;
  }

  // ── Decryption. ──

  /** Deciphers the whole 8-byte blocks of a range in place, without moving the cursor. */
  xteaDecrypt(keys: ArrayLike<number>, start: number, end: number): void {
    xteaDecipher(this.data, keys, start, end);
  }

  private nextIsWide(): boolean {
    return (this.data[this.pos] & 0x80) !== 0;
  }

  /** Moves past the next such byte and answers where it lies. */
  private skipPast(terminator: number): number {
    const { data, pos: start } = this;
    // Most texts are so short that this loop beats the call of a native search.
    let at = start;
    while (at < data.length && data[at] !== terminator) at++;
    if (at >= data.length) {
      this.pos = data.length;
      throw new RangeError(`unterminated string from offset ${start}`);
    }
    this.pos = at + 1;
    return at;
  }

  private writeText(text: string, terminator: number): this {
    const bytes = encodeCp1252(text);
    checkRange(this.data, this.pos, bytes.length + 1);
    return this.writeBytes(bytes).writeByte(terminator);
  }
}

/** A copy that doesn't fit must not leave half of itself behind. */
function checkRange(bytes: Uint8Array, offset: number, length: number): void {
  if (offset < 0 || length < 0 || offset + length > bytes.length) {
    throw new RangeError(
      `${length} bytes at offset ${offset} don't fit an array of ${bytes.length} bytes`,
    );
  }
}
