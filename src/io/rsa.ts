// Textbook RSA, without padding, as the game server expects it.

interface RsaKey {
  /** Decimal text. */
  readonly modulus: string;
  readonly exponent: number;
}

/** The encrypted bytes behind one byte that holds their number. */
export function rsaBlock(plaintext: Uint8Array, key: RsaKey): Uint8Array {
  const message = bytesToSignedBigInt(plaintext);
  const modulus = BigInt(key.modulus);
  if (message >= modulus) {
    throw new RangeError(`${plaintext.length} bytes are too many for the RSA key`);
  }
  const encrypted = signedBigIntToBytes(modPow(message, BigInt(key.exponent), modulus));
  return Uint8Array.of(encrypted.length, ...encrypted);
}

export function modPow(base: bigint, exponent: bigint, modulus: bigint): bigint {
  let result = 1n % modulus;
  let square = ((base % modulus) + modulus) % modulus;
  for (let bits = exponent; bits > 0n; bits >>= 1n) {
    if (bits & 1n) result = (result * square) % modulus;
    square = (square * square) % modulus;
  }
  return result;
}

/** Big-endian two's complement. */
export function bytesToSignedBigInt(bytes: Uint8Array): bigint {
  let value = 0n;
  for (const byte of bytes) value = (value << 8n) | BigInt(byte);
  return BigInt.asIntN(bytes.length * 8, value);
}

/** The shortest big-endian two's complement that holds the value, at least one byte. */
export function signedBigIntToBytes(value: bigint): Uint8Array {
  let length = 1;
  while (BigInt.asIntN(length * 8, value) !== value) length++;
  const bytes = new Uint8Array(length);
  let rest = value;
  for (let i = length - 1; i >= 0; i--) {
    bytes[i] = Number(rest & 0xffn);
    rest >>= 8n;
  }
  return bytes;
}
