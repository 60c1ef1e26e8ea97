// Modified UTF-8, the text form of the settings and saved-accounts files. It encodes each UTF-16 unit
// by itself, surrogates included, and writes NUL as two bytes so that no text contains a zero byte.

const MAX_UTF_BYTES = 65535;

export class ModifiedUtf8Error extends Error {
  override readonly name = "ModifiedUtf8Error";
}

function modifiedUtf8Length(text: string): number {
  let length = 0;
  for (let i = 0; i < text.length; i++) length += unitLength(text.charCodeAt(i));
  return length;
}

export function encodeModifiedUtf8(text: string): Uint8Array<ArrayBuffer> {
  const length = modifiedUtf8Length(text);
  if (length > MAX_UTF_BYTES) {
    throw new ModifiedUtf8Error(
      `the string encodes to ${length} bytes, past the ${MAX_UTF_BYTES}-byte limit`,
    );
  }
  const bytes = new Uint8Array(length);
  let at = 0;
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    switch (unitLength(unit)) {
      case 1:
        bytes[at++] = unit;
        break;
      case 2:
        bytes[at++] = 0xc0 | (unit >> 6);
        bytes[at++] = 0x80 | (unit & 0x3f);
        break;
      default:
        bytes[at++] = 0xe0 | (unit >> 12);
        bytes[at++] = 0x80 | ((unit >> 6) & 0x3f);
        bytes[at++] = 0x80 | (unit & 0x3f);
    }
  }
  return bytes;
}

/** The text of `count` bytes at `from`. Overlong forms are accepted. */
export function decodeModifiedUtf8(data: Uint8Array, from: number, count: number): string {
  const end = from + count;
  if (end > data.length) {
    throw new ModifiedUtf8Error(
      `a ${count}-byte string at ${from} runs past the end of ${data.length} bytes`,
    );
  }
  let text = "";
  let at = from;
  while (at < end) {
    const first = data[at];
    if (first < 0x80) {
      text += String.fromCharCode(first);
      at += 1;
    } else if (first >> 5 === 0b110) {
      if (at + 2 > end) {
        throw new ModifiedUtf8Error(`a two-byte sequence at ${at} is cut short`);
      }
      const second = data[at + 1];
      if (!isContinuation(second)) {
        throw new ModifiedUtf8Error(
          `byte ${at + 1} is 0x${second.toString(16)}, not a continuation`,
        );
      }
      text += String.fromCharCode(((first & 0x1f) << 6) | (second & 0x3f));
      at += 2;
    } else if (first >> 4 === 0b1110) {
      if (at + 3 > end) {
        throw new ModifiedUtf8Error(`a three-byte sequence at ${at} is cut short`);
      }
      const second = data[at + 1];
      const third = data[at + 2];
      if (!isContinuation(second) || !isContinuation(third)) {
        throw new ModifiedUtf8Error(`the sequence at ${at} has a bad continuation byte`);
      }
      text += String.fromCharCode(((first & 0x0f) << 12) | ((second & 0x3f) << 6) | (third & 0x3f));
      at += 3;
    } else {
      throw new ModifiedUtf8Error(
        `byte ${at} is 0x${first.toString(16)}, which starts nothing valid`,
      );
    }
  }
  return text;
}

function unitLength(unit: number): 1 | 2 | 3 {
  if (unit >= 1 && unit <= 0x7f) return 1;
  return unit <= 0x7ff ? 2 : 3;
}

function isContinuation(byte: number): boolean {
  return byte >> 6 === 0b10;
}
