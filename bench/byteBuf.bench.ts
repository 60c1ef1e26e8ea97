// The byte buffer against a plain reader of the same data, over as much as a start of the client reads.
import assert from "node:assert/strict";
import { bench, do_not_optimize, run, summary } from "mitata";
import { ByteBuf } from "../src/io/ByteBuf";

/** The smallest reader that one would write: a checked view with a cursor, bits one at a time. */
class PlainReader {
  private readonly bytes: Uint8Array;
  private readonly view: DataView;
  pos = 0;
  /**
   * The bit cursor is separate from the byte cursor: reading bits leaves pos where it was.
   */
  bitPos = 0;

  constructor(bytes: Uint8Array) {
    this.bytes = bytes;
    // The offset matters for a subarray, which would otherwise be read from the start of the
    // memory it shares.
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  }

  readUByte(): number {
    return this.view.getUint8(this.pos++);
  }

  readUShort(): number {
    this.pos += 2;
    return this.view.getUint16(this.pos - 2);
  }

  readInt(): number {
    this.pos += 4;
    return this.view.getInt32(this.pos - 4);
  }

  readFloat(): number {
    this.pos += 4;
    return this.view.getFloat32(this.pos - 4);
  }

  readUSmart(): number {
    // A first byte under 128 is the value itself. Otherwise two bytes hold it with the top bit
    // set: 0x80 0xC8 is 32968, which gives 200.
    return this.view.getUint8(this.pos) < 128 ? this.readUByte() : this.readUShort() - 32768;
  }

  readStringNul(): string {
    let text = "";
    // The closing zero is consumed but isn't part of the text.
    for (let byte = this.readUByte(); byte !== 0; byte = this.readUByte()) {
      text += String.fromCharCode(byte);
    }
    return text;
  }

  readBits(count: number): number {
    let value = 0;
    for (let i = 0; i < count; i++, this.bitPos++) {
      // Past the end, bits read as zero, whereas the readers built on the view throw.
      const byte = this.bytes[this.bitPos >> 3] ?? 0;
      // The highest bit of a byte comes first: bit position 10 is in byte 1, shifted down by 5.
      value = (value << 1) | ((byte >> (7 - (this.bitPos & 7))) & 1);
    }
    return value;
  }
}

type Reader = ByteBuf | PlainReader;

function plainXtea(data: Uint8Array, keys: readonly number[]): void {
  const view = new DataView(data.buffer, data.byteOffset, data.length);
  // Decrypts in place, in blocks of 8 bytes; a shorter rest at the end stays as it is.
  for (let at = 0; at + 8 <= data.length; at += 8) {
    let left = view.getInt32(at);
    let right = view.getInt32(at + 4);
    // Decryption starts from the sum that 32 cycles of encryption end with and walks it back to
    // zero. Math.imul keeps the low 32 bits.
    let sum = Math.imul(0x9e3779b9, 32);
    for (let cycle = 0; cycle < 32; cycle++) {
      const rightKey = sum + (keys[(sum >>> 11) & 3] ?? 0);
      // The halves are undone in the reverse of the encrypting order: right first, then the sum
      // steps back, then left. The final | 0 wraps each result to 32 bits.
      right = (right - ((((left << 4) ^ (left >>> 5)) + left) ^ rightKey)) | 0;
      sum = (sum - 0x9e3779b9) | 0;
      const leftKey = sum + (keys[sum & 3] ?? 0);
      left = (left - ((((right << 4) ^ (right >>> 5)) + right) ^ leftKey)) | 0;
    }
    view.setInt32(at, left);
    view.setInt32(at + 4, right);
  }
}

const RECORD_TEXT = "Bronze dagger";
/**
 * The fixed part is 4 bytes, 8 of shorts, 8 for the int and the float, 5 of smarts and the closing
 * zero. With 13 letters a record takes 39 bytes, and 430,185 of them fill the 16 MB. A changed
 * field must change this sum too.
 */
const RECORD_BYTES = 26 + RECORD_TEXT.length;
const RECORDS = Math.floor((16 << 20) / RECORD_BYTES);

/** Records of every kind of field, with smarts of both widths. */
function mixedRecords(): Uint8Array {
  const buffer = ByteBuf.alloc(RECORDS * RECORD_BYTES);
  for (let i = 0; i < RECORDS; i++) {
    buffer
      .writeByte(i)
      .writeByte(i >> 3)
      .writeByte(i >> 5)
      .writeByte(i >> 7);
    buffer
      .writeShort(i)
      .writeShort(i * 3)
      .writeShort(i * 5)
      .writeShort(i * 7);
    // The second int is the bit pattern of 1.0 plus i, so it reads as a float slightly above 1,
    // never as NaN or infinity.
    buffer.writeInt(i * 2654435761).writeInt(0x3f800000 + i);
    buffer
      .writeByte(i & 127)
      .writeByte(i & 127)
      .writeByte(i & 127)
      .writeShort(i | 0x8000);
    buffer.writeStringNul(RECORD_TEXT);
  }
  return buffer.data;
}

/**
 * The reads must follow the order in which mixedRecords() writes. The sum gives the two readers
 * something to compare.
 */
function readRecords(reader: Reader, count: number): number {
  let sum = 0;
  for (let i = 0; i < count; i++) {
    sum += reader.readUByte() + reader.readUByte() + reader.readUByte() + reader.readUByte();
    sum += reader.readUShort() + reader.readUShort() + reader.readUShort() + reader.readUShort();
    sum += reader.readInt() + reader.readFloat();
    sum += reader.readUSmart() + reader.readUSmart() + reader.readUSmart() + reader.readUSmart();
    sum += reader.readStringNul().length;
  }
  return sum;
}

function readAllBits(reader: Reader, end: number): number {
  let sum = 0;
  // One round takes 1 + 2 + 3 + 7 + 11 = 24 bits and the end is checked only between rounds.
  // bitsEnd lies 24 bits before the end of the data, so the last round still finishes inside it.
  while (reader.bitPos < end) {
    sum += reader.readBits(1) + reader.readBits(2) + reader.readBits(3);
    sum += reader.readBits(7) + reader.readBits(11);
  }
  return sum;
}

/** A copy that the engine optimises by itself: shared code would be slowed by the other reader. */
function ownCopy<F extends typeof readRecords>(run: F): F {
  // The function is rebuilt from its source text in the global scope, so it may use its parameters
  // and globals but no import or constant of this module.
  return new Function(`return ${run}`)();
}

const records = mixedRecords();
const bits = records.subarray(0, 1 << 20);
const bitsEnd = bits.length * 8 - 24;
/**
 * A copy, because decryption overwrites its input and the records are still needed for the other
 * runs.
 */
const cipherText = records.slice(0, 8 << 20);
const keys = [0x12345678, -2, 0x0badf00d, 77];

const plainRecords = ownCopy(readRecords);
const plainBits = ownCopy(readAllBits);
// Both readers must reach the same sum before their speeds are compared.
assert.equal(
  readRecords(new ByteBuf(records), RECORDS),
  plainRecords(new PlainReader(records), RECORDS),
);
assert.equal(readAllBits(new ByteBuf(bits), bitsEnd), plainBits(new PlainReader(bits), bitsEnd));
const expected = cipherText.slice();
const actual = cipherText.slice();
plainXtea(expected, keys);
new ByteBuf(actual).xteaDecrypt(keys, 0, actual.length);
assert.deepEqual(actual, expected);

summary(() => {
  bench("16 MB of mixed fields: plain reader", () =>
    do_not_optimize(plainRecords(new PlainReader(records), RECORDS)),
  );
  bench("16 MB of mixed fields: ByteBuf", () =>
    do_not_optimize(readRecords(new ByteBuf(records), RECORDS)),
  );
});
summary(() => {
  bench("1 MB of bit fields: plain reader", () =>
    do_not_optimize(plainBits(new PlainReader(bits), bitsEnd)),
  );
  bench("1 MB of bit fields: ByteBuf", () =>
    do_not_optimize(readAllBits(new ByteBuf(bits), bitsEnd)),
  );
});
summary(() => {
  // Successive runs decrypt the same bytes again. The content changes, but the work for a block
  // doesn't depend on it.
  bench("XTEA over 8 MB: plain", () => plainXtea(cipherText, keys));
  bench("XTEA over 8 MB: ByteBuf", () =>
    new ByteBuf(cipherText).xteaDecrypt(keys, 0, cipherText.length),
  );
});
await run();
