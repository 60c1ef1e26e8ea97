// Writes the bit fields of the entity updates: most significant bit first, padded to a whole byte.

export class BitWriter {
  private readonly bits: number[] = [];

  write(count: number, value: number): this {
    if (!Number.isInteger(value) || value < 0 || value >= 2 ** count) {
      throw new RangeError(`${value} does not fit ${count} bit(s)`);
    }
    for (let bit = count - 1; bit >= 0; bit--) this.bits.push(Math.floor(value / 2 ** bit) % 2);
    return this;
  }

  /** A number below zero counts down from the top of what the bits can hold. */
  signed(count: number, value: number): this {
    const half = 2 ** (count - 1);
    if (value < -half || value >= half) {
      throw new RangeError(`${value} does not fit ${count} signed bit(s)`);
    }
    return this.write(count, value < 0 ? value + 2 * half : value);
  }

  flag(value: boolean): this {
    return this.write(1, value ? 1 : 0);
  }

  toBytes(): Uint8Array {
    const bytes = new Uint8Array(Math.ceil(this.bits.length / 8));
    this.bits.forEach((bit, at) => {
      bytes[at >> 3] |= bit << (7 - (at & 7));
    });
    return bytes;
  }
}
