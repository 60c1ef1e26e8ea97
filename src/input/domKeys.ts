// Page key events in the terms of the game: the virtual code of a key and the character it types.

/** The virtual codes of the keys that are neither letters, digits nor function keys. */
const NAMED_CODES: ReadonlyMap<string, number> = new Map([
  ["Backspace", 8],
  ["Tab", 9],
  ["Enter", 10],
  ["NumpadEnter", 10],
  ["ShiftLeft", 16],
  ["ShiftRight", 16],
  ["ControlLeft", 17],
  ["ControlRight", 17],
  ["AltLeft", 18],
  ["AltRight", 18],
  ["Escape", 27],
  ["Space", 32],
  ["PageUp", 33],
  ["PageDown", 34],
  ["End", 35],
  ["Home", 36],
  ["ArrowLeft", 37],
  ["ArrowUp", 38],
  ["ArrowRight", 39],
  ["ArrowDown", 40],
  ["Comma", 44],
  ["Minus", 45],
  ["Period", 46],
  ["Slash", 47],
  ["Semicolon", 59],
  ["Equal", 61],
  ["BracketLeft", 91],
  ["Backslash", 92],
  ["BracketRight", 93],
  ["NumpadDecimal", 110],
  ["Delete", 127],
  ["Backquote", 192],
  ["Quote", 222],
]);

/** The virtual codes of the families of keys, each from its first member on. */
const FIRST_DIGIT = 48;
const FIRST_NUMPAD_DIGIT = 96;
const FIRST_FUNCTION_KEY = 112;

/**
 * The virtual code of a key, or -1. Its place on the keyboard decides, so that a layout doesn't move
 * the game's keys; what it types is asked only when the place is unknown.
 */
export function virtualCodeFor(code: string, key: string): number {
  if (/^Key[A-Z]$/.test(code)) return code.charCodeAt(3);
  if (/^Digit\d$/.test(code)) return FIRST_DIGIT + Number(code.slice(5));
  if (/^Numpad\d$/.test(code)) return FIRST_NUMPAD_DIGIT + Number(code.slice(6));
  if (/^F([1-9]|1[0-2])$/.test(code)) return FIRST_FUNCTION_KEY - 1 + Number(code.slice(1));
  return NAMED_CODES.get(code) ?? (key.length === 1 ? key.toUpperCase().charCodeAt(0) : -1);
}

/** The character that a key types, or 0. */
export function charFor(key: string): number {
  return key.length === 1 ? key.charCodeAt(0) : 0;
}
