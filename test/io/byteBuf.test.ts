/*
 * Runs ByteBuf's reads, writes, length patching, bit access and XTEA over small buffers spelled
 * out in hex. Reads and writes move the same position, so a test that writes and then reads must
 * call reset, or set bitPos back, in between. The tables compare both the value and the bytes or
 * position left behind, because a wrong advance would spoil whatever follows in a packet.
 */
import { describe, expect, test } from "vitest";
import { ByteBuf } from "../../src/io/ByteBuf";

const bytes = (hex: string) => Uint8Array.from(Buffer.from(hex.replaceAll(" ", ""), "hex"));
const hex = (data: Uint8Array) => Buffer.from(data).toString("hex");

/**
 * Keeps the names of members that can be called without arguments and give a number, bigint or
 * string. The others map to never, which vanishes from the union, so a misspelt method name in the
 * table below fails type checking.
 */
type Read = {
  [K in keyof ByteBuf]: ByteBuf[K] extends () => number | bigint | string ? K : never;
}[keyof ByteBuf];

describe("reads", () => {
  // The Add, Neg and Sub forms store value + 128, -value and 128 - value in one byte, so 7f, 01
  // and 81 all read as 255. A smart takes one byte when the top bit is clear and two when it is
  // set: the unsigned 8080 gives 0x8080 - 0x8000 = 128, the signed ffff gives 0xffff - 0xc000 =
  // 16383. In the accumulating form a full ffff adds 32767 and reading goes on, so ffff05 gives
  // 32767 + 5 = 32772.
  test.each<[Read, string, number | bigint | string]>([
    ["readUByte", "ff", 255],
    ["readByte", "ff", -1],
    ["readUShort", "8001", 0x8001],
    ["readShort", "8001", -0x7fff],
    ["readUShortLE", "0180", 0x8001],
    ["readShortLE", "0180", -0x7fff],
    ["readUMedium", "ff0102", 0xff0102],
    ["readInt", "81020304", 0x81020304 | 0],
    ["readIntLE", "01020384", 0x84030201 | 0],
    ["readIntME", "01028304", 0x83040102 | 0],
    ["readIntME1", "01028304", 0x83040102 | 0],
    ["readIntME2", "01820304", 0x82010403 | 0],
    ["readLong", "ffffffffffffffff", 2n ** 64n - 1n],
    ["readLong", "0102030405060708", 0x0102030405060708n],
    ["readFloat", "c0490fdb", -Math.fround(Math.PI)],
    ["readUByteAdd", "7f", 255],
    ["readUByteNeg", "01", 255],
    ["readUByteSub", "81", 255],
    ["readByteNeg", "01", -1],
    ["readByteSub", "81", -1],
    ["readUShortAdd", "12b4", 0x1234],
    ["readUShortLEAdd", "b412", 0x1234],
    ["readShortLEAdd", "b492", 0x9234 - 0x10000],
    ["readSmart", "40", 0],
    ["readSmart", "8000", -16384],
    ["readSmart", "ffff", 16383],
    ["readUSmart", "7f", 127],
    ["readUSmart", "8080", 128],
    ["readUSmart", "ffff", 32767],
    ["readUSmartSub", "00", -1],
    ["readUSmartSub", "8000", -1],
    ["readUSmartAccum", "ffff05", 32772],
    ["readLargeSmart", "7fff", 32767],
    ["readLargeSmart", "ffffffff", 0x7fffffff],
    ["readNullableLargeSmart", "7fff", -1],
    ["readNullableLargeSmart", "80000005", 5],
    ["readNullableLargeSmart", "ffffffff", 0x7fffffff],
    ["readStringLF", "4100800a", "A€"],
    ["readStringLFUtf8", "c3a9ff0a", "é\ufffd"],
    ["readStringNul", "81e900", "?é"],
  ])("%s over %s gives %s and takes all of it", (read, data, value) => {
    const buffer = ByteBuf.wrap(bytes(data));
    expect(buffer[read]()).toBe(value);
    // The data holds exactly one value, so any other position means that the read took too few or
    // too many bytes.
    expect(buffer.pos).toBe(buffer.capacity);
  });

  test("numbers past the end count as 0 and still advance", () => {
    const buffer = ByteBuf.wrap(bytes("12"));
    expect(buffer.readInt()).toBe(0x12000000);
    expect([buffer.readUByte(), buffer.readUSmart(), buffer.readVarInt()]).toEqual([0, 0, 0]);
    // Four bytes for the int and one for each later read: the position passes the capacity of 1
    // and reaches 7.
    expect(buffer.pos).toBe(7);
    expect(hex(ByteBuf.wrap(bytes("0102")).readSlice(4))).toBe("01020000");
  });

  test("text without a terminator names where it began and stops at the end", () => {
    const buffer = ByteBuf.wrap(bytes("0a4142"));
    buffer.pos = 1;
    expect(() => buffer.readStringLF()).toThrow(
      new RangeError("unterminated string from offset 1"),
    );
    // The failed search has used up the rest of the buffer; the position is not put back to 1.
    expect(buffer.pos).toBe(3);
    expect(() => buffer.readStringNul()).toThrow(RangeError);
  });
});

describe("writes", () => {
  // Values wider than their field keep their low bits, as 300 = 0x12c leaves 2c. In the copying
  // calls the count comes before the offset: 2 bytes from offset 1 of 01020304 are 0203, and the
  // reversed form with 128 added gives 83 82.
  test.each<[string, (buffer: ByteBuf) => unknown, string]>([
    ["writeByte", (b) => b.writeByte(300), "2c"],
    ["writeShort", (b) => b.writeShort(-1).writeShort(0x1234), "ffff1234"],
    ["writeShortLE", (b) => b.writeShortLE(0x1234), "3412"],
    ["writeMedium", (b) => b.writeMedium(0x123456), "123456"],
    ["writeInt", (b) => b.writeInt(0x81020304), "81020304"],
    ["writeIntLE", (b) => b.writeIntLE(0x81020304), "04030281"],
    ["writeInt40", (b) => b.writeInt40(-0xffff_fffen), "ff00000002"],
    [
      "writeLong",
      (b) => b.writeLong(-2n).writeLong(2n ** 64n - 1n),
      "fffffffffffffffeffffffffffffffff",
    ],
    ["writeByteAdd", (b) => b.writeByteAdd(255), "7f"],
    ["writeByteNeg", (b) => b.writeByteNeg(1), "ff"],
    ["writeByteSub", (b) => b.writeByteSub(255), "81"],
    ["writeShortAdd", (b) => b.writeShortAdd(0x1234), "12b4"],
    ["writeShortLEAdd", (b) => b.writeShortLEAdd(0x1234), "b412"],
    ["writeStringLF", (b) => b.writeStringLF("€é\u4e00"), "80e93f0a"],
    ["writeStringNul", (b) => b.writeStringNul("A"), "4100"],
    ["writeBytes", (b) => b.writeBytes(bytes("01020304"), 2, 1), "0203"],
    ["writeBytesReverseAdd", (b) => b.writeBytesReverseAdd(bytes("01020304"), 2, 1), "8382"],
  ])("%s", (_, write, expected) => {
    const buffer = ByteBuf.alloc(16);
    write(buffer);
    expect(hex(buffer.toArray())).toBe(expected);
  });

  // Seven bits go in each byte, highest group first, and the top bit says that more follow: 128 is
  // 1·128 + 0, hence 81 00. A negative number is packed as its unsigned 32 bits and so takes five
  // bytes.
  test.each([
    [0, "00"],
    [128, "8100"],
    [16384, "818000"],
    [2147483647, "87ffffff7f"],
    [-1, "8fffffff7f"],
  ])("the var-int %i", (value, expected) => {
    const buffer = ByteBuf.alloc(8).writeVarInt(value);
    expect(hex(buffer.view())).toBe(expected);
    buffer.reset();
    expect(buffer.readVarInt()).toBe(value);
  });

  test("a copy or text that doesn't fit leaves everything as it was", () => {
    const buffer = ByteBuf.alloc(2);
    expect(() => buffer.writeBytes(bytes("010203"))).toThrow(RangeError);
    expect(() => buffer.writeStringLF("AB")).toThrow(RangeError);
    // One byte cannot supply two, though the buffer itself has room for them; in the next call it
    // is the target array that is too short.
    expect(() => buffer.writeBytes(bytes("01"), 2)).toThrow(RangeError);
    expect(() => buffer.readBytes(new Uint8Array(2), 1, 2)).toThrow(RangeError);
    expect([hex(buffer.data), buffer.pos]).toEqual(["0000", 0]);
  });

  test("a wrapped array stays shared, a slice does not", () => {
    const shared = bytes("0102");
    const buffer = ByteBuf.wrap(shared);
    const slice = buffer.readSlice(2);
    buffer.reset();
    buffer.writeByte(9);
    expect([hex(shared), hex(slice)]).toEqual(["0902", "0102"]);
  });

  test("hidden strings come back, and don't show their text", () => {
    const buffer = ByteBuf.alloc(8).writeHiddenString("Añ€");
    // 41f180 is the text in plain CP1252 bytes, so finding it would mean that nothing was hidden.
    expect(hex(buffer.view())).not.toContain(hex(bytes("41f180")));
    buffer.reset();
    expect(buffer.readHiddenString()).toBe("Añ€");
  });
});

describe("framing", () => {
  test("length fields are filled in behind the payload", () => {
    const buffer = ByteBuf.alloc(16);
    // The argument is the payload length, and the field lies directly before that payload. The
    // placeholder must therefore be written first and patched while the position is still at the
    // payload's end.
    buffer.writeByte(0).writeByte(7).patchSizeByte(1);
    buffer.writeShort(0).writeMedium(7).patchSizeShort(3);
    buffer.writeInt(0).writeShort(7).patchSizeInt(2);
    expect(hex(buffer.toArray())).toBe("0107" + "0003000007" + "000000020007");
    expect(() => buffer.patchSizeInt(-1)).toThrow(new RangeError("negative length"));
  });

  test("each opcode takes one key word", () => {
    // Only the low byte of opcode plus key is kept: 1 - 3 = -2 gives fe, and 254 + 5 = 259 gives
    // 03.
    const words = [-3, 0x7fffff05];
    const buffer = ByteBuf.alloc(2);
    expect(() => buffer.writeOpcode(1)).toThrow("writeOpcode called before ISAAC init");
    buffer.cipher = { nextInt: () => words.shift() ?? 0 };
    buffer.writeOpcode(1).writeOpcode(254);
    expect(hex(buffer.toArray())).toBe("fe03");
  });

  test("an XOR byte combines with what an earlier write left", () => {
    const buffer = ByteBuf.alloc(1).writeByte(0xf0);
    // reset moves the position and leaves the data, so the f0 is still there to combine with 0f.
    buffer.reset();
    buffer.writeXorByte(0x0f);
    expect(hex(buffer.toArray())).toBe("ff");
  });
});

describe("bits", () => {
  test("reads cross bytes and end on the next whole one", () => {
    const buffer = ByteBuf.wrap(bytes("b355"));
    buffer.initBitAccess();
    // b355 is 1011 0011 0101 0101: the first three bits are 101 = 5, the next seven 1001101 = 77.
    // Ten bits reach into the second byte, so byte access resumes at 2.
    expect([buffer.readBits(3), buffer.readBits(7)]).toEqual([5, 77]);
    buffer.finishBitAccess();
    expect(buffer.pos).toBe(2);
  });

  test("every width at every offset comes back, among untouched neighbours", () => {
    for (let offset = 0; offset < 8; offset++) {
      for (let count = 1; count <= 32; count++) {
        // A 32-bit read comes back signed, hence the | 0; narrower values are the low bits of the
        // same pattern and stay positive.
        const value = count === 32 ? 0x9e3779b9 | 0 : 0x9e3779b9 % 2 ** count;
        // Six bytes hold the worst case: 7 bits of offset, 32 of value and the 8 checked behind it
        // make 47. The ones show any neighbouring bit that a write clears.
        const buffer = ByteBuf.wrap(new Uint8Array(6).fill(0xff));
        buffer.bitPos = offset;
        buffer.writeBits(count, value);
        const after = buffer.bitPos;
        buffer.bitPos = offset;
        expect(buffer.readBits(count)).toBe(value);
        expect(buffer.bitPos).toBe(after);
        buffer.bitPos = 0;
        // Reading one bit more than the offset avoids a read of zero bits at offset 0; the shift
        // then drops that extra bit, which belongs to the value.
        expect(buffer.readBits(offset + 1) >> 1).toBe(2 ** offset - 1);
        buffer.bitPos = after;
        expect(buffer.readBits(8)).toBe(255);
      }
    }
  });

  test("bits past the end are 0", () => {
    const buffer = ByteBuf.wrap(bytes("ff"));
    buffer.bitPos = 4;
    // Four ones are left, and four zeros fill the low end: 11110000.
    expect([buffer.readBits(8), buffer.readBits(32)]).toEqual([0xf0, 0]);
  });
});

test("XTEA deciphers whole blocks only", () => {
  // The published vector: key 00010203…0c0d0e0f enciphers "ABCDEFGH" to 497df3d072612cb5.
  const keys = [0x00010203, 0x04050607, 0x08090a0b, 0x0c0d0e0f];
  const block = "497df3d072612cb5";
  const plain = hex(new TextEncoder().encode("ABCDEFGH"));
  for (const blocks of [1, 2, 3]) {
    // One byte in front puts the blocks off any word boundary, and the five behind are too few for
    // an eight-byte block, so both must stay as they are.
    const buffer = ByteBuf.wrap(bytes(`ff${block.repeat(blocks)}0102030405`));
    buffer.xteaDecrypt(keys, 1, buffer.capacity);
    expect(hex(buffer.data)).toBe(`ff${plain.repeat(blocks)}0102030405`);
    expect(buffer.pos).toBe(0);
  }
});
