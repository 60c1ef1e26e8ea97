// Standard base64: the native socket plugin carries all bytes as text, and the browser keeps the
// player's files so.

const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
const PADDING = "=".charCodeAt(0);
const NOT_IN_ALPHABET = 255;

const CODES = Uint8Array.from(ALPHABET, (char) => char.charCodeAt(0));
const VALUES = new Uint8Array(128).fill(NOT_IN_ALPHABET);
CODES.forEach((code, value) => {
  VALUES[code] = value;
});

const ascii = new TextDecoder("latin1");

export function toBase64(bytes: Uint8Array): string {
  const { length } = bytes;
  const text = new Uint8Array(Math.ceil(length / 3) * 4);
  let at = 0;
  for (let i = 0; i < length; i += 3) {
    // Past the end a typed array answers undefined, which shifts as 0.
    const group = (bytes[i] << 16) | (bytes[i + 1] << 8) | bytes[i + 2];
    text[at++] = CODES[group >> 18];
    text[at++] = CODES[(group >> 12) & 63];
    text[at++] = CODES[(group >> 6) & 63];
    text[at++] = CODES[group & 63];
  }
  const missing = (3 - (length % 3)) % 3;
  text.fill(PADDING, at - missing);
  return ascii.decode(text);
}

/** Skips whatever isn't base64, padding and white space included. */
export function fromBase64(text: string): Uint8Array {
  const bytes = new Uint8Array(Math.floor((text.length * 6) / 8));
  let at = 0;
  let bits = 0;
  let bitCount = 0;
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i);
    const value = code < 128 ? VALUES[code] : NOT_IN_ALPHABET;
    if (value === NOT_IN_ALPHABET) continue;
    bits = (bits << 6) | value;
    bitCount += 6;
    if (bitCount >= 8) {
      bitCount -= 8;
      bytes[at++] = bits >> bitCount;
    }
  }
  return bytes.subarray(0, at);
}
