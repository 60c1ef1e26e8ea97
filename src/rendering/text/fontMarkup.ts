// The markup in the client's texts: its characters and tags one by one, the named characters and the
// tags' arguments.

/** The tags that stand for a character, with its glyph. */
const ENTITIES: ReadonlyMap<string, number> = new Map([
  ["lt", 60],
  ["gt", 62],
  ["nbsp", 160],
  ["shy", 173],
  ["times", 215],
  ["euro", 128],
  ["copy", 169],
  ["reg", 174],
]);

const LONGEST_ENTITY = Math.max(...Array.from(ENTITIES.keys(), ({ length }) => length));

export const IMAGE_TAG = "img=";
export const EMOJI_TAG = "emi=";
export const CHAT_ITEM_TAG = "itm=";
export const RANK_ICON_TAG = "aico=";

/** In place of a glyph where a tag stands that names no character. */
export const TAG = -1;
export const SPACE = 32;
const TAG_START = 60;
const LAST_GLYPH = 255;

/**
 * What `nextMark` read last. One for all texts, so that reading allocates nothing: read it before
 * anything else can draw or measure a text.
 */
export const mark = { glyph: 0, tag: "" };

/**
 * Reads the character or tag that begins at `from`, and answers where the next one begins: 0 when the
 * text is over, or goes on with a tag that nothing closes.
 */
export function nextMark(text: string, from: number): number {
  if (from >= text.length) return 0;
  const unit = text.charCodeAt(from);
  if (unit === TAG_START) return nextTag(text, from);
  mark.glyph = glyphOf(unit);
  return from + 1;
}

function nextTag(text: string, from: number): number {
  const end = text.indexOf(">", from);
  if (end < 0) return 0;
  // A later "<" opens the tag anew.
  mark.tag = text.slice(text.lastIndexOf("<", end) + 1, end);
  // Most tags are longer, and a search would cost as much as the rest here.
  mark.glyph = mark.tag.length > LONGEST_ENTITY ? TAG : (ENTITIES.get(mark.tag) ?? TAG);
  return end + 1;
}

/** The glyph of a UTF-16 unit; what the code page can't hold becomes a space. */
export function glyphOf(unit: number): number {
  return unit > LAST_GLYPH ? SPACE : unit;
}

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
