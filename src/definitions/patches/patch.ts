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
type PatchRow<Definition> = readonly [id: number, patch: Patch<Definition>];

/**
 * Builds a table from all its ids, in order, such as "172, 4874-4878", and the patches of those whose
 * values are known. The others hold their place with a patch that changes nothing.
 */
export function patchTable<Definition>(
  ids: string,
  patches: Readonly<Record<number, Patch<Definition>>>,
): readonly PatchRow<Definition>[] {
  const listed = expandIds(ids);
  const known = new Set(listed);
  const stray = Object.keys(patches).filter((id) => !known.has(Number(id)));
  if (stray.length > 0) throw new Error(`patches of ids that the table lacks: ${stray.join(", ")}`);
  return listed.map((id) => [id, freeze(patches[id] ?? {})]);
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

const INT_LISTS: ReadonlySet<string> = new Set([
  ...["oldColors", "newColors", "bodyModels", "headModels", "modelsType", "children"],
  ...["soundEffectIds", "stacks", "stacksSize"],
]);
const SHORT_LISTS: ReadonlySet<string> = new Set(["oldTextures", "newTextures"]);

export function assignPatch<Definition extends object>(
  definition: Definition,
  patch: Patch<Definition>,
): void {
  for (const [field, value] of Object.entries(patch)) {
    Object.assign(definition, { [field]: materialise(field, value) });
  }
}

/** A patch's value in the form in which definitions hold it. */
function materialise(field: string, value: unknown): unknown {
  if (!Array.isArray(value)) return value;
  if (INT_LISTS.has(field)) return Int32Array.from(value);
  if (SHORT_LISTS.has(field)) return Int16Array.from(value);
  return field === "models" ? value.map((group) => Int32Array.from(group)) : value;
}

/** All definitions of an id share the other lists of its patch. */
function freeze<T extends object>(value: T): Readonly<T> {
  for (const inner of Object.values(value)) {
    if (typeof inner === "object" && inner !== null) freeze(inner);
  }
  return Object.freeze(value);
}
