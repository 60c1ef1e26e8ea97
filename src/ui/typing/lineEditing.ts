// What keys do to a line of text that the player types. Keys come as characters: those of the code page, and
// codes below 32 for keys that type none.

export const BACKSPACE_KEY = 8;
export const TAB_KEY = 9;
const ENTER_KEYS: readonly number[] = [10, 13];

const FIRST_PRINTABLE = 32;
const LAST_PRINTABLE = 122;

export const isEnter = (key: number): boolean => ENTER_KEYS.includes(key);

/** What every field takes: ASCII up to the small letters. */
export const isPrintable = (key: number): boolean =>
  key >= FIRST_PRINTABLE && key <= LAST_PRINTABLE;

export const isDigit = (key: number): boolean => key >= 48 && key <= 57;

export const isLetter = (key: number): boolean =>
  (key >= 65 && key <= 90) || (key >= 97 && key <= 122);

/** The text after a key. A full line takes no more, and keys that it doesn't accept change nothing. */
export function editLine(
  text: string,
  key: number,
  maxLength: number,
  accepts: (key: number) => boolean = isPrintable,
): string {
  if (key === BACKSPACE_KEY) return text.slice(0, -1);
  return text.length < maxLength && accepts(key) ? text + String.fromCharCode(key) : text;
}
