// Corrections and the game's own content, written over definitions once they have been read.

/** The fields of a definition that a patch sets. Lists of numbers stand as plain arrays. */
export type Patch<Definition> = {
  readonly [Field in keyof Definition]?: Plain<Definition[Field]>;
};

type Plain<Value> = Value extends Int32Array | Int16Array
  ? readonly number[]
  : Value extends readonly Int32Array[]
    ? readonly (readonly number[])[]
    : Value;

/** An id and its patch. */
export type PatchRow<Definition> = readonly [id: number, patch: Patch<Definition>];

/**
 * Builds a table from all its ids, in order, such as "172, 4874-4878", and the patches of those whose
 * values are known. The others hold their place with a patch that changes nothing.
 */
export function patchTable<Definition>(
  ids: string,
  patches: Readonly<Record<number, Patch<Definition>>>,
): readonly PatchRow<Definition>[] {
  return expandIds(ids).map((id) => [id, freeze(patches[id] ?? {})]);
}

/** Spans name their first and last id; "10-16/2" stands for every second one. */
export function expandIds(ids: string): readonly number[] {
  return ids.split(",").flatMap((span) => {
    const [range, step = 1] = span.split("/");
    const [first, last = first] = range.split("-").map(Number);
    const count = (last - first) / Number(step) + 1;
    return Array.from({ length: count }, (_, i) => first + i * Number(step));
  });
}

/** All definitions of an id share the lists of its patch. */
function freeze<T extends object>(value: T): Readonly<T> {
  for (const inner of Object.values(value)) {
    if (typeof inner === "object" && inner !== null) freeze(inner);
  }
  return Object.freeze(value);
}
