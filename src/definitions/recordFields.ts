// What the decoders of definitions share. A record is a run of fields, each headed by its number, and
// ends with a 0. Fields that a format doesn't know carry no data.
import { ByteBuf } from "../io/ByteBuf";

const HIDDEN = "hidden";
const OPTIONS = 5;

/** Reads one field into a record; the cursor stands behind the field's number. */
type FieldReader<T> = (record: T, buf: ByteBuf, field: number) => void;

/** Reads all fields. A record without its end mark ends with the data. */
export function readFields<T>(record: T, bytes: Uint8Array, readField: FieldReader<T>): T {
  const buf = ByteBuf.wrap(bytes);
  while (buf.pos < bytes.length) {
    const field = buf.readUByte();
    if (field === 0) break;
    readField(record, buf, field);
  }
  return record;
}

/** Moves past a list with its length in front. */
export function skipList(buf: ByteBuf, entrySize: number): void {
  const count = buf.readUByte();
  buf.pos += count * entrySize;
}

/**
 * The sizes of the fields that the client has no use for, by their number, from the lists of numbers of
 * each size. All other numbers have size 0, so a decoder may skip by it whatever it doesn't read.
 */
export function unusedFields(
  numbersBySize: Readonly<Record<number, readonly number[]>>,
): Uint8Array {
  const sizes = new Uint8Array(256);
  for (const [size, numbers] of Object.entries(numbersBySize)) {
    for (const number of numbers) sizes[number] = Number(size);
  }
  return sizes;
}

/** The id of a model or another definition: the newer build of the middle editions has wider ones. */
export function readId(buf: ByteBuf, isWide: boolean): number {
  return isWide ? buf.readNullableLargeSmart() : buf.readUShort();
}

export function readIds(buf: ByteBuf, count: number, isWide = false): Int32Array {
  const ids = new Int32Array(count);
  for (let i = 0; i < count; i++) ids[i] = readId(buf, isWide);
  return ids;
}

export function readInts(buf: ByteBuf, count: number): Int32Array {
  const values = new Int32Array(count);
  for (let i = 0; i < count; i++) values[i] = buf.readInt();
  return values;
}

/** An option that the server's people have hidden is none. */
export const hiddenToNull = (option: string): string | null =>
  option.length === HIDDEN.length && option.toLowerCase() === HIDDEN ? null : option;

/** The texts of a thing's rows in the menu, null for an empty slot. */
interface WithOptions {
  options: readonly (string | null)[] | null;
}

/** Others may share the list as it was, so it gets a copy. */
export function readOption(definition: WithOptions, buf: ByteBuf, slot: number): void {
  const options = definition.options?.slice() ?? new Array<string | null>(OPTIONS).fill(null);
  options[slot] = hiddenToNull(buf.readStringNul());
  definition.options = options;
}

interface Recoloured {
  oldColors: Int32Array | null;
  newColors: Int32Array | null;
}

/** Pairs of a colour and the one that takes its place. */
export function readColours(definition: Recoloured, buf: ByteBuf, isSigned = true): void {
  const count = buf.readUByte();
  const from = new Int32Array(count);
  const to = new Int32Array(count);
  for (let i = 0; i < count; i++) {
    from[i] = isSigned ? buf.readShort() : buf.readUShort();
    to[i] = isSigned ? buf.readShort() : buf.readUShort();
  }
  definition.oldColors = from;
  definition.newColors = to;
}

interface Retextured {
  oldTextures: Int16Array | null;
  newTextures: Int16Array | null;
}

export function readTextures(definition: Retextured, buf: ByteBuf): void {
  const count = buf.readUByte();
  const from = new Int16Array(count);
  const to = new Int16Array(count);
  for (let i = 0; i < count; i++) {
    from[i] = buf.readUShort();
    to[i] = buf.readUShort();
  }
  definition.oldTextures = from;
  definition.newTextures = to;
}
