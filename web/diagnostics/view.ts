// A window on the running client that costs nothing until somebody looks: the record behind it is built when
// it is read, at most once for each frame.

export interface SnapshotCache<Snapshot extends object> {
  /** The record of this frame. */
  current(): Snapshot;
}

/** `frame` tells frames apart. */
export function snapshotCache<Snapshot extends object>(
  frame: () => number,
  build: () => Snapshot,
): SnapshotCache<Snapshot> {
  let builtIn = -1;
  let value: Snapshot | null = null;
  return {
    current() {
      const now = frame();
      if (value === null || builtIn !== now) {
        value = build();
        // Only now: after a build that threw, an older record must not pass for this frame's.
        builtIn = now;
      }
      return value;
    },
  };
}

export type SnapshotView<Snapshot extends object> = Readonly<Snapshot> & {
  readonly snapshot: () => Snapshot;
};

const OPERATION = "snapshot";

/** Shows the keys of the current record, after `snapshot`, which answers the record itself. Writes change nothing. */
export function snapshotView<Snapshot extends object>({
  current,
}: SnapshotCache<Snapshot>): SnapshotView<Snapshot> {
  /** Consoles ask for symbols that nobody has; that must not build anything. */
  const read = (key: string | symbol): unknown => {
    if (typeof key === "symbol") return undefined;
    if (key === OPERATION) return current;
    const snapshot = current();
    return Object.hasOwn(snapshot, key) ? Reflect.get(snapshot, key) : undefined;
  };
  const has = (key: string | symbol): boolean =>
    typeof key === "string" && (key === OPERATION || Object.hasOwn(current(), key));

  return new Proxy({} as SnapshotView<Snapshot>, {
    get: (_, key) => read(key),
    has: (_, key) => has(key),
    set: () => true,
    defineProperty: () => false,
    deleteProperty: () => false,
    ownKeys: () => [OPERATION, ...Object.keys(current())],
    getOwnPropertyDescriptor: (_, key) =>
      has(key)
        ? { value: read(key), writable: false, enumerable: true, configurable: true }
        : undefined,
  });
}
