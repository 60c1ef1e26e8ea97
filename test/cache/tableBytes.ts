/**
 * Builds the bytes of an archive's table from a short description of its groups, for tests that
 * need an index. The values go out field by field, one field for the whole list of groups before
 * the next, and ids as differences from the one before. Groups and their files must therefore be
 * listed by ascending id.
 */
export interface SampleGroup {
  readonly id: number;
  readonly name?: string;
  readonly crc?: number;
  readonly version?: number;
  readonly whirlpool?: Uint8Array;
  /** File ids, or names by id; one file 0 by default. */
  readonly files?: readonly number[] | Readonly<Record<number, string>>;
}

export interface SampleTable {
  readonly protocol?: 5 | 6 | 7;
  readonly version?: number;
  readonly groups: readonly SampleGroup[];
}

/**
 * The parts aren't masked here; `Uint8Array.from` keeps the low 8 bits of each number.
 */
export const int = (value: number) => [value >> 24, value >> 16, value >> 8, value];
const short = (value: number) => [value >> 8, value];
/**
 * Below 0x8000 a value takes two bytes. From there on it takes four with the top bit set, which
 * tells a reader the length: 0x8000 becomes 80 00 80 00.
 */
const smart = (value: number) => (value < 0x8000 ? short(value) : int(value | 0x8000_0000));
const nameHash = (name = "") =>
  [...name].reduce((hash, char) => (Math.imul(hash, 31) + char.charCodeAt(0)) | 0, 0);
/**
 * Ids 3, 5, 9 become 3, 2, 4; the first is counted from 0.
 */
const deltas = (ids: readonly number[]) => ids.map((id, i) => id - (ids[i - 1] ?? 0));

/** An archive's table as the server would write it. Names and digests are in it if one group has them. */
export function tableBytes({ protocol = 6, version = 1, groups }: SampleTable): Uint8Array {
  const count = protocol === 7 ? smart : short;
  // A group's name is what switches names on. File names alone are left out, and in a named table
  // a missing name is written as the hash 0.
  const named = groups.some((group) => group.name !== undefined);
  const hashed = groups.some((group) => group.whirlpool);
  const files = groups.map(({ files = [0] }) =>
    Array.isArray(files)
      ? files.map((id: number) => ({ id, name: "" }))
      : Object.entries(files).map(([id, name]) => ({ id: Number(id), name: String(name) })),
  );
  return Uint8Array.from([
    protocol,
    ...(protocol === 5 ? [] : int(version)),
    (named ? 1 : 0) | (hashed ? 2 : 0),
    ...count(groups.length),
    ...deltas(groups.map((group) => group.id)).flatMap(count),
    ...(named ? groups.flatMap((group) => int(nameHash(group.name))) : []),
    ...groups.flatMap((group) => int(group.crc ?? 0)),
    ...(hashed ? groups.flatMap((group) => [...(group.whirlpool ?? new Uint8Array(64))]) : []),
    ...groups.flatMap((group) => int(group.version ?? 0)),
    ...files.flatMap((list) => count(list.length)),
    ...files.flatMap((list) => deltas(list.map((file) => file.id)).flatMap(count)),
    ...(named ? files.flat().flatMap((file) => int(nameHash(file.name))) : []),
  ]);
}
