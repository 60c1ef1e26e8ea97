// The Windows-1252 code page, in which the cache and the game protocol hold most of their text.

/** The code points of the bytes 0x80 to 0x9F; 0 for the five that the code page leaves unassigned. */
export const HIGH_RANGE: readonly number[] = [
  0x20ac, 0, 0x201a, 0x0192, 0x201e, 0x2026, 0x2020, 0x2021, 0x02c6, 0x2030, 0x0160, 0x2039, 0x0152,
  0, 0x017d, 0, 0, 0x2018, 0x2019, 0x201c, 0x201d, 0x2022, 0x2013, 0x2014, 0x02dc, 0x2122, 0x0161,
  0x203a, 0x0153, 0, 0x017e, 0x0178,
];

const QUESTION_MARK = 63;

/** How many units a call may take as its arguments. */
const UNITS_PER_CALL = 4096;

const UNITS = Uint16Array.from({ length: 256 }, (_, byte) =>
  byte < 0x80 || byte > 0x9f ? byte : HIGH_RANGE[byte - 0x80] || QUESTION_MARK,
);

let highBytes: ReadonlyMap<number, number> | null = null;

/** The text of a range of bytes, by default all from `offset`. NUL bytes never reach the text. */
export function decodeCp1252(
  bytes: Uint8Array,
  offset = 0,
  length = bytes.length - offset,
): string {
  const end = Math.min(offset + length, bytes.length);
  let text = "";
  for (let from = offset; from < end; from += UNITS_PER_CALL) {
    text += decodeUnits(bytes, from, Math.min(from + UNITS_PER_CALL, end));
  }
  return text;
}

/** Makes the text in one piece: appending character by character would keep a chain of fragments. */
function decodeUnits(bytes: Uint8Array, from: number, to: number): string {
  const units = new Array<number>(to - from);
  let count = 0;
  for (let i = from; i < to; i++) {
    const byte = bytes[i];
    if (byte !== 0) units[count++] = UNITS[byte];
  }
  if (count < units.length) units.length = count;
  return String.fromCharCode(...units);
}

/** One byte for each UTF-16 unit; a unit that the code page lacks becomes "?". */
export function encodeCp1252(text: string): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    const isOwnByte = unit < 0x80 || (unit >= 0xa0 && unit <= 0xff);
    bytes[i] = isOwnByte ? unit : highByteOf(unit);
  }
  return bytes;
}

function highByteOf(unit: number): number {
  highBytes ??= new Map(
    HIGH_RANGE.flatMap((codePoint, i) => (codePoint === 0 ? [] : [[codePoint, 0x80 + i]])),
  );
  return highBytes.get(unit) ?? QUESTION_MARK;
}
