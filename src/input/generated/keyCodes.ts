// The client's own key codes: what the game keeps of a key, whatever the platform calls it.

const SIZE = 521;
/** Marks a key that is only ever seen to be released. */
const RELEASE_ONLY = 128;

/** The virtual codes of each row of the keyboard, in the order of the client's codes from the first on. */
const ROWS: readonly (readonly [first: number, virtualCodes: readonly number[]])[] = [
  // F1 to F12, Escape
  [1, [112, 113, 114, 115, 116, 117, 118, 119, 120, 121, 122, 123, 27]],
  // 1 to 9, 0, minus, equals, backquote
  [16, [49, 50, 51, 52, 53, 54, 55, 56, 57, 48, 45, 61, 192]],
  // Q to P, the brackets
  [32, [81, 87, 69, 82, 84, 89, 85, 73, 79, 80, 91, 93]],
  // A to L, semicolon, quote, number sign
  [48, [65, 83, 68, 70, 71, 72, 74, 75, 76, 59, 222, 520]],
  // Z to M, comma, period, slash, backslash
  [64, [90, 88, 67, 86, 66, 78, 77, 44, 46, 47, 92]],
  // Tab, Shift, Control, Space, Enter, Backspace, Alt, numpad + - * /, Clear
  [80, [9, 16, 17, 32, 10, 8, 18, 107, 109, 106, 111, 12]],
  // Left, Right, Up, Down, Insert, Delete, Home, End, Page Up, Page Down
  [96, [37, 39, 38, 40, 155, 127, 36, 35, 33, 34]],
];

/** Meta shares its code with the numpad's plus. */
const META = [157, 87] as const;

/** The numpad's digits and its decimal point: the code of the key that each is without num lock. */
const NUMPAD: readonly (readonly [virtualCode: number, code: number])[] = [
  [96, 100],
  [97, 103],
  [98, 99],
  [99, 105],
  [100, 96],
  [101, 91],
  [102, 97],
  [103, 102],
  [104, 98],
  [105, 104],
  [110, 101],
];

/** By virtual code: the client's code, with `RELEASE_ONLY` added where it applies, or -1. */
export const KEY_CODES = new Int16Array(SIZE).fill(-1);
for (const [first, virtualCodes] of ROWS) {
  virtualCodes.forEach((virtualCode, i) => {
    KEY_CODES[virtualCode] = first + i;
  });
}
KEY_CODES[META[0]] = META[1];
for (const [virtualCode, code] of NUMPAD) KEY_CODES[virtualCode] = code | RELEASE_ONLY;
