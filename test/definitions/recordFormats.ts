// What each field of a config record carries, format by format. Written down apart from the decoders: a
// field that one of them reads too short or too long would garble all that follows it.
import { ByteWriter } from "../../sample/encode/ByteWriter";

/** Writes one value, or several. */
type Data = (bytes: ByteWriter) => ByteWriter;
/** Fields that carry the same data. */
type Row = readonly [numbers: readonly number[], ...data: Data[]];

/**
 * A row of numbers alone declares fields that the format knows but that carry nothing. A number in
 * no row gets no data either; the difference matters only where unknown fields are refused.
 */
export type RecordFormat = readonly Row[];

// Numbers are 0: one that is left over ends the record before its time.
const byte: Data = (bytes) => bytes.byte(0);
const short: Data = (bytes) => bytes.short(0);
const medium: Data = (bytes) => bytes.medium(0);
const int: Data = (bytes) => bytes.int(0);
/**
 * Unlike the numbers it isn't 0: a reader that skips the text meets its letters as field numbers.
 */
const text: Data = (bytes) => bytes.textNul("abc");
/** An id of the older editions. */
export const narrowId = short;
/** An id in the form of the newer editions, which may take up two bytes or, as here, four. */
export const wideId: Data = (bytes) => bytes.int(0x8000_0000);

/**
 * Passes one writer through the given steps from left to right. Without any step the writer comes
 * back as it was, which is how fields without data are written.
 */
const all =
  (...data: readonly Data[]): Data =>
  (bytes) =>
    data.reduce((written, write) => write(written), bytes);
/** Two entries, with their number in front. */
const list =
  (...entry: Data[]): Data =>
  (bytes) =>
    all(...entry, ...entry)(bytes.byte(2));
/**
 * As `list`, but its count takes two bytes; a reader that takes only one finds 0 there and is off
 * by a byte.
 */
const longList =
  (...entry: Data[]): Data =>
  (bytes) =>
    all(...entry, ...entry)(bytes.short(2));

/**
 * Both ends are included: span(30, 34) gives 30, 31, 32, 33 and 34.
 */
const span = (first: number, last: number): number[] =>
  Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** The data of a field; none for one that the format doesn't have. */
export function fieldData(format: RecordFormat, number: number): ByteWriter {
  // The first row that has the number wins. Formats spread their shared rows first, so a row added
  // further down can't override an inherited one; a field whose data differs must stay out of the
  // shared part. The fallback is a row with neither numbers nor data.
  const [, ...data] = format.find(([numbers]) => numbers.includes(number)) ?? [[]];
  return all(...data)(new ByteWriter());
}

/**
 * Two entries, one of each kind: a flag of 1 with a three-byte key and a text, then a flag of 0
 * with a three-byte key and an int.
 */
const parameters: Row = [
  [249],
  (bytes) => text(bytes.byte(2).byte(1).medium(0)).byte(0).medium(0).int(0),
];
/** A varbit, a varp, perhaps the child by default, and one child more than the count says. */
const children = (id: Data, ...byDefault: Data[]): Data =>
  all(short, short, ...byDefault, (bytes) => all(id, id)(bytes.byte(1)));
/**
 * Used for items, locs and NPCs alike, under different field numbers, so a change here affects all
 * three.
 */
const longNote: readonly Data[] = [byte, short, short, int, int, text];
const longerNote: readonly Data[] = [byte, short, short, short, int, int, text];

// ── Items ──

const item = (id: Data): RecordFormat => [
  [[1, 24, 26, 78, 79, 90, 91, 92, 93], id],
  [[2, ...span(30, 39)], text],
  [[4, 5, 6, 7, 8, 94, 95, 97, 98, 110, 111, 112, 121, 122, 139, 140], short],
  [[...span(142, 146), ...span(150, 154)], short],
  [[11, 16, 65]],
  [[12], int],
  [[13, 14, 27, 96, 113, 114, 115, 134], byte],
  [[40, 41], list(short, short)],
  [span(100, 109), short, short],
  [[125, 126], byte, byte, byte],
  [span(127, 130), byte, short],
  [[132], list(short)],
  parameters,
];

/**
 * What vintage and middle items share beyond the common rows. Fields 23, 25, 42, 44 and 45 are
 * missing because their data differs between the two.
 */
const olderItem = (id: Data): RecordFormat => [
  ...item(id),
  [[3, 9], text],
  [[43], byte, (bytes) => text(bytes.byte(1)), byte],
  [[75, 148, 149], short],
];

export const middleItem = (id: Data): RecordFormat => [
  ...olderItem(id),
  [[23, 25], id],
  [[42], list(byte)],
  [[44, 45], short],
];

/**
 * Here 23 and 25 have a byte after the id, 42 is a single byte instead of a list, and 45 carries
 * an int and a byte where middle items have a short.
 */
export const VINTAGE_ITEM: RecordFormat = [
  ...olderItem(short),
  [[15, 160, 251]],
  [[23, 25], short, byte],
  [[42], byte],
  [[44, 46, 47, ...span(49, 54)], int],
  [[45, 48], int, byte],
  [[99], short],
  [[161], longList(short)],
  [[200], byte, byte, text],
  [[201], ...longNote],
  [[202], ...longerNote],
];

/**
 * Builds on `item` and not on `olderItem`, because 43 is a plain int here.
 */
export const NEWEST_ITEM: RecordFormat = [
  ...item(wideId),
  [[18, 44, 45, 161, 162, 163], short],
  [[23, 25], wideId],
  [[42], list(byte)],
  [[43], int],
  [[164], text],
];

// ── Locs ──

const loc: RecordFormat = [
  [[2, ...span(30, 34)], text],
  [[14, 15, 19, 28, 29, 39, 69, 75, 81], byte],
  [[17, 18, 21, 22, 23, 27, 62, 64, 73, 74]],
  [[40, 41], list(short, short)],
  [[61, 65, 66, 67, 70, 71, 72], short],
  parameters,
];

export const VINTAGE_LOC: RecordFormat = [
  ...loc,
  [[1], list(short, byte)],
  [[5], list(short)],
  [[6], list(int, byte)],
  [[7], list(int)],
  [[24, 42, 68, 82], short],
  [[77], children(short)],
  [[78], short, byte, byte],
  [[79], short, short, byte, byte, list(short)],
  [[91, 95, 96], byte],
  [[92], children(short, short)],
  [[93], byte, short, byte, short],
  [[100], byte, byte, text],
  [[101], ...longNote],
  [[102], ...longerNote],
];

/**
 * The extra data goes behind the list of field 5 only. With two-byte ids that list takes 1 + 2 ×
 * (1 + 1 + 4) = 13 bytes: a count, then twice a byte, an inner count and two ids.
 */
const middleLoc = (id: Data, ...lowDetail: Data[]): RecordFormat => [
  ...loc,
  [[1], list(byte, list(id))],
  [[5], list(byte, list(id)), ...lowDetail],
  [[24], id],
  [[42], list(byte)],
  [[44, 45, 93, 95, 102, 107, ...span(164, 167), ...span(190, 195)], short],
  [[77], children(id)],
  [[78], short, byte],
  [[79], short, short, byte, list(short)],
  [[82, 94, 103]],
  [[92], children(id, id)],
  [[99, 100], byte, short],
  [[101, 104, 170, 171, 178], byte],
  [[106], list(id, byte)],
  [span(150, 154), text],
  [[160], list(short)],
  [[162], int],
  [[163], byte, byte, byte, byte],
  [[173], short, short],
];

/**
 * Field 5 holds a second list of the same shape here, so 26 bytes in all; the newer format has
 * just the first, with wide ids.
 */
export const OLDER_LOC = middleLoc(short, list(byte, list(short)));
export const NEWER_LOC = middleLoc(wideId);

// ── NPCs ──

const npc: RecordFormat = [
  [[2, ...span(30, 34)], text],
  [[12, 100, 101], byte],
  [[13, 14, 15, 16, 18, ...span(74, 79), 95, 97, 98, 103, 114, 116, 124], short],
  [[17, 115, 117], short, short, short, short],
  [[40, 41], list(short, short)],
  [[93, 99, 107]],
  [[106], children(short)],
  [[118], children(short, short)],
  parameters,
];

/**
 * The first byte of field 102 is a set of bits. Bits 0 and 2 are set, and each brings an id and a
 * byte; the clear bit between them brings nothing. The ids are wide even in this format.
 */
export const VINTAGE_NPC: RecordFormat = [
  ...npc,
  [[1, 60], list(short)],
  [[42, 126, 146], short],
  [[61, 62], list(int)],
  [[102], (bytes) => bytes.byte(0b101), wideId, byte, wideId, byte],
  [[251], byte, byte, text],
  [[252], ...longNote],
  [[253], ...longerNote],
];

/**
 * Field 102 is a plain short here, unlike the bit set of vintage NPCs, so it can't move into the
 * shared rows.
 */
export const middleNpc = (id: Data): RecordFormat => [
  ...npc,
  [[1, 60], list(id)],
  [[42], list(byte)],
  [[44, 45, 102, 123, 127, 137, 142, ...span(170, 175)], short],
  [[113, 164], short, short],
  [[119, 125, 128, 140, 163, 165, 168], byte],
  [[121], list(byte, byte, byte, byte)],
  [[122, 138, 139], id],
  [[134], short, short, short, short, byte],
  [[135, 136], byte, short],
  [span(150, 154), text],
  [[155], byte, byte, byte, byte],
  [[160], list(short)],
];

// ── Sequences ──

const sequence: RecordFormat = [
  [[1], longList(short, short, short)],
  [[2, 6, 7], short],
  [[3], list(byte)],
  [[4]],
  [[5, 8, 9, 10, 11], byte],
  [[12], list(short, short)],
];

export const VINTAGE_SEQUENCE: RecordFormat = [
  ...sequence,
  [[13], int],
  [[14], longList(short, short, byte, byte, byte, byte)],
  [[15], short, short],
  [[16], byte],
  [[17], list(byte)],
  [[18], text],
];

/**
 * An entry of field 13 starts with its own count, 3. The first of the three values takes three
 * bytes and the other two take two each, so an entry has 1 + 3 + 2 + 2 = 8 bytes.
 */
export const MIDDLE_SEQUENCE: RecordFormat = [
  ...sequence,
  [[13], longList((bytes) => bytes.byte(3).medium(0).short(0).short(0))],
  [[19], byte, byte],
  [[20], byte, short, short],
];

// ── Small records ──

export const renderAnimation = (id: Data): RecordFormat => [
  [[1], id, id],
  [[...span(2, 9), ...span(38, 42), ...span(46, 51)], id],
  [[26, 54], byte, byte],
  [[27], byte, short, short, short, short, short, short],
  [[28], list(byte)],
  [[29, 31, 34, 37], byte],
  [[30, 32, 33, 35, 36, 43, 44, 45], short],
  [[52], list(id, byte)],
  [[55], byte, short],
  [[56], byte, short, short, short],
];

export const middleSpotAnimation = (id: Data): RecordFormat => [
  [[1, 2], id],
  [[4, 5, 6, 15], short],
  [[7, 8, 14], byte],
  [[16], int],
  [[40, 41], list(short, short)],
];

/**
 * Fields 3, 9 and 42 carry data only here. In the middle editions the same numbers stand alone.
 */
export const VINTAGE_SPOT_ANIMATION: RecordFormat = [
  ...middleSpotAnimation(short),
  [[3], int],
  [[9], text],
  [[42], short],
];

export const UNDERLAY: RecordFormat = [
  [[1], medium],
  [[2, 3], short],
];

export const OVERLAY: RecordFormat = [
  [[1, 7, 13], medium],
  [[2, 11, 14, 16], byte],
  [[3, 9], short],
];

/**
 * One field holds the whole record: a short and two bytes.
 */
export const VARBIT: RecordFormat = [[[1], short, byte, byte]];

export const MAP_SCENE: RecordFormat = [
  [[1], short],
  [[2], medium],
];

/**
 * Field 15 is the longest: a list of pairs (9 bytes), an int (4), a list of ints (9) and two
 * single bytes, 24 in all.
 */
export const MAP_FUNCTION: RecordFormat = [
  [[1, 2, 18, 25], wideId],
  [[3, ...span(10, 14), 17], text],
  [[4, 5], medium],
  [[6, 7, 8, 28, 29, 30], byte],
  [[15], list(short, short), int, list(int), byte, byte],
  [[19], short],
  [[21, 22], int],
  [[23], byte, byte, byte],
  [[24], short, short],
];
