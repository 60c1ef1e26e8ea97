// Writes the big-endian fields of cache files and game packets. Every value must fit its field: a
// number that would silently wrap is a mistake in the content, so it fails here.

const CP1252_HIGH = "€\0‚ƒ„…†‡ˆ‰Š‹Œ\0Ž\0\0‘’“”•–—˜™š›œ\0žŸ"; // bytes 128 to 159; \0 is unassigned

const FLOAT = new DataView(new ArrayBuffer(4));

export class ByteWriter {
  private data = new Uint8Array(64);
  private end = 0;

  get length(): number {
    return this.end;
  }

  /** A copy of everything written. */
  toBytes(): Uint8Array {
    return this.data.slice(0, this.end);
  }

  byte(value: number): this {
    return this.put(value, 1);
  }

  /** One byte: 1 or 0. */
  flag(value: boolean | undefined): this {
    return this.byte(value ? 1 : 0);
  }

  short(value: number): this {
    return this.put(value, 2);
  }

  medium(value: number): this {
    return this.put(value, 3);
  }

  int(value: number): this {
    return this.put(value, 4);
  }

  long(value: bigint): this {
    const bits = BigInt.asUintN(64, value);
    return this.int(Number(bits >> 32n)).int(Number(bits & 0xffff_ffffn));
  }

  /** In single precision. */
  float(value: number): this {
    FLOAT.setFloat32(0, value);
    return this.int(FLOAT.getInt32(0));
  }

  bytes(values: ArrayLike<number>): this {
    this.reserve(values.length);
    this.data.set(values, this.end);
    this.end += values.length;
    return this;
  }

  /** Windows-1252 text, ended by a line feed. */
  text(value: string): this {
    return this.characters(value).byte(10);
  }

  /** Windows-1252 text, ended by a zero. */
  textNul(value: string): this {
    return this.characters(value).byte(0);
  }

  /** UTF-8 text, ended by a line feed. */
  textUtf8(value: string): this {
    if (/[\0\n]/.test(value)) throw new RangeError("text holds a NUL or a line feed");
    return this.bytes(new TextEncoder().encode(value)).byte(10);
  }

  // Game packets store some fields changed: a byte plus 128, negated, or taken from 128; a short
  // with its low byte plus 128, or low byte first; an int with its bytes in two odd orders.

  byteAdd(value: number): this {
    return this.byte((unsigned(value, 1) + 128) & 255);
  }

  byteNeg(value: number): this {
    return this.byte(-unsigned(value, 1) & 255);
  }

  byteSub(value: number): this {
    return this.byte((128 - unsigned(value, 1)) & 255);
  }

  shortAdd(value: number): this {
    const bits = unsigned(value, 2);
    return this.byte(bits >> 8).byteAdd(bits & 255);
  }

  shortLE(value: number): this {
    const bits = unsigned(value, 2);
    return this.byte(bits & 255).byte(bits >> 8);
  }

  shortLEAdd(value: number): this {
    const bits = unsigned(value, 2);
    return this.byteAdd(bits & 255).byte(bits >> 8);
  }

  /** Four bytes in the order 2, 1, 4, 3, counted from the lowest. */
  intMixed(value: number): this {
    const bits = unsigned(value, 4);
    return this.byte((bits >>> 8) & 255)
      .byte(bits & 255)
      .byte(bits >>> 24)
      .byte((bits >>> 16) & 255);
  }

  /** Four bytes in the order 3, 4, 1, 2, counted from the lowest. */
  intMixed2(value: number): this {
    const bits = unsigned(value, 4);
    return this.byte((bits >>> 16) & 255)
      .byte(bits >>> 24)
      .byte(bits & 255)
      .byte((bits >>> 8) & 255);
  }

  /** One byte up to 127, else two with the top bit set. */
  smart(value: number): this {
    if (value < 0 || value > 0x7fff) throw new RangeError(`${value} does not fit a smart`);
    return value < 128 ? this.byte(value) : this.short(value + 0x8000);
  }

  /** One byte from -64 to 63, else two. */
  signedSmart(value: number): this {
    if (value < -0x4000 || value > 0x3fff) throw new RangeError(`${value} does not fit a smart`);
    return value >= -64 && value < 64 ? this.byte(value + 64) : this.short(value + 0xc000);
  }

  /** Two bytes up to 32766, else four with the top bit set. */
  largeSmart(value: number): this {
    if (value < 0) throw new RangeError(`${value} does not fit a smart`);
    return value < 0x7fff ? this.short(value) : this.int(value + 0x8000_0000);
  }

  private characters(value: string): this {
    for (const character of value) this.byte(cp1252(character));
    return this;
  }

  private put(value: number, width: number): this {
    const bits = unsigned(value, width);
    this.reserve(width);
    for (let shift = (width - 1) * 8; shift >= 0; shift -= 8) {
      this.data[this.end++] = bits >>> shift;
    }
    return this;
  }

  private reserve(extra: number): void {
    if (this.end + extra <= this.data.length) return;
    const grown = new Uint8Array(Math.max(this.data.length * 2, this.end + extra));
    grown.set(this.data);
    this.data = grown;
  }
}

/** The value's bit pattern in so many bytes; signed and unsigned values are both welcome. */
function unsigned(value: number, width: number): number {
  const span = 2 ** (width * 8);
  if (!Number.isInteger(value) || value < -span / 2 || value >= span) {
    throw new RangeError(`${value} does not fit ${width} byte(s)`);
  }
  return value < 0 ? value + span : value;
}

export function cp1252(character: string): number {
  const code = character.codePointAt(0) ?? 0;
  if (code === 0 || code === 10) throw new RangeError("text holds a NUL or a line feed");
  if (code < 128 || (code > 159 && code < 256)) return code;
  const high = CP1252_HIGH.indexOf(character);
  if (high < 0) throw new RangeError(`"${character}" is not a Windows-1252 character`);
  return 128 + high;
}

/** The text that bytes in Windows-1252 stand for; nothing if `cp1252` wouldn't write one of them. */
export function fromCp1252(bytes: Uint8Array): string | undefined {
  const characters = Array.from(bytes, (byte) =>
    byte < 128 || byte > 159 ? String.fromCharCode(byte) : CP1252_HIGH[byte - 128],
  );
  return characters.includes("\0") ? undefined : characters.join("");
}
