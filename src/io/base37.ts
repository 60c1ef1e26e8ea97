// Player names as base-37 numbers: up to 12 characters packed into one 64-bit integer, the first
// character in the highest place. Digit 0 is the underscore, which also stands for a space.

export const VALID_CHARS = "_abcdefghijklmnopqrstuvwxyz0123456789";

/** 37^12, the first number that is no name. */
export const MAX_NAME_VALUE = 6582952005840035281n;

const MAX_NAME_LENGTH = 12;

// Half a name fits a plain number, which is much faster than 64-bit arithmetic: names are packed and
// unpacked in halves.
const HALF_LENGTH = 6;
const HALF_VALUES = 37n ** BigInt(HALF_LENGTH);

/** The digit of each ASCII character: letters in either case, digits, and 0 for everything else. */
const DIGITS = new Uint8Array(128);
for (let digit = 1; digit < VALID_CHARS.length; digit++) {
  const character = VALID_CHARS.charAt(digit);
  DIGITS[character.charCodeAt(0)] = digit;
  DIGITS[character.toUpperCase().charCodeAt(0)] = digit;
}

/** Packs the first 12 characters; trailing characters that are no letter or digit don't count. */
export function nameToLong(name: string): bigint {
  let end = Math.min(name.length, MAX_NAME_LENGTH);
  while (end > 0 && digitAt(name, end - 1) === 0) end--;
  const middle = end - HALF_LENGTH;
  if (middle <= 0) return BigInt(packHalf(name, 0, end));
  return BigInt(packHalf(name, 0, middle)) * HALF_VALUES + BigInt(packHalf(name, middle, end));
}

/** The lower-case name with underscores for spaces, or "invalid_name". */
export function longToName(value: bigint): string {
  if (value <= 0n || value >= MAX_NAME_VALUE) return "invalid_name";
  const low = Number(value % HALF_VALUES);
  if (low % 37 === 0) return "invalid_name";
  if (value < HALF_VALUES) return unpackHalf(low);
  const high = Number(value / HALF_VALUES);
  return unpackHalf(high) + unpackHalf(low).padStart(HALF_LENGTH, "_");
}

/** A name as it is shown: spaces for underscores, and a capital after each and at the start. */
export function fixName(name: string | null | undefined): string {
  if (!name) return "";
  return name
    .replace(/_([a-z]?)/g, (_, letter: string) => ` ${letter.toUpperCase()}`)
    .replace(/^[a-z]/, (letter) => letter.toUpperCase());
}

/** Capitalises the first character and each one that follows something other than a letter or digit. */
export function optimizeText(text: string): string {
  let result = "";
  let startsWord = true;
  for (let i = 0; i < text.length; i++) {
    const character = text.charAt(i);
    result += startsWord ? character.toUpperCase() : character;
    startsWord = !isLetterOrDigit(text.charCodeAt(i));
  }
  return result.replaceAll("_", " ");
}

/** Letters and digits of Latin-1, the accented ones included; × and ÷ lie between those. */
function isLetterOrDigit(code: number): boolean {
  return (
    (code >= 48 && code <= 57) ||
    (code >= 65 && code <= 90) ||
    (code >= 97 && code <= 122) ||
    (code >= 192 && code <= 255 && code !== 215 && code !== 247)
  );
}

function digitAt(name: string, index: number): number {
  return DIGITS[name.charCodeAt(index)] ?? 0;
}

function packHalf(name: string, from: number, to: number): number {
  let value = 0;
  for (let i = from; i < to; i++) value = value * 37 + digitAt(name, i);
  return value;
}

function unpackHalf(value: number): string {
  let text = "";
  for (let rest = value; rest !== 0; ) {
    const quotient = Math.floor(rest / 37);
    text = VALID_CHARS.charAt(rest - quotient * 37) + text;
    rest = quotient;
  }
  return text;
}
