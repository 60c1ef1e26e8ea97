// The words of the markup in the client's texts: the named characters and the tags' arguments.

/** The tags that stand for a character, with its glyph. */
export const ENTITIES: ReadonlyMap<string, number> = new Map([
  ["lt", 60],
  ["gt", 62],
  ["nbsp", 160],
  ["shy", 173],
  ["times", 215],
  ["euro", 128],
  ["copy", 169],
  ["reg", 174],
]);

export const IMAGE_TAG = "img=";
export const EMOJI_TAG = "emi=";
export const CHAT_ITEM_TAG = "itm=";
export const RANK_ICON_TAG = "aico=";

/** Shorter colours are whole numbers in any notation, longer ones plain hexadecimal digits. */
const HEX_COLOUR_LENGTH = 6;

/** The colour of a tag's argument; fails when the argument holds no number. */
export function decodeTagColour(value: string): number {
  const colour = readTagColour(value);
  if (Number.isNaN(colour)) throw notAnInteger(value);
  return colour;
}

/** `decodeTagColour` for the drawing walks, which pass over bad colours in every frame: NaN for none. */
export function readTagColour(value: string): number {
  if (value.length >= HEX_COLOUR_LENGTH) {
    const colour = Number.parseInt(value, 16);
    return Number.isNaN(colour) ? colour : colour | 0;
  }
  const colour = readVmInteger(value);
  return Number.isNaN(colour) ? colour : 0xff000000 | (colour & 0xffffff);
}

/** A whole number with an optional sign and the prefix of its base: 0x or # for 16, 0 for 8. */
export function decodeVmInteger(value: string): number {
  const number = readVmInteger(value);
  if (Number.isNaN(number)) throw notAnInteger(value);
  return number;
}

function readVmInteger(value: string): number {
  const isNegative = value.startsWith("-");
  const number = readUnsigned(isNegative || value.startsWith("+") ? value.slice(1) : value);
  return isNegative ? 0 - number : number;
}

function readUnsigned(text: string): number {
  if (text.startsWith("0x") || text.startsWith("0X")) return Number.parseInt(text.slice(2), 16);
  if (text.startsWith("#")) return Number.parseInt(text.slice(1), 16);
  if (text.startsWith("0") && text.length > 1) return Number.parseInt(text.slice(1), 8);
  return Number.parseInt(text, 10);
}

function notAnInteger(value: string): RangeError {
  return new RangeError(`not an integer: ${value}`);
}
