// What the browser's databases have in common: opening one within a bound time, and a request's answer.

/** A browser may leave the opening of a database without any answer; the game starts all the same. */
const OPEN_LIMIT_MS = 10_000;

/**
 * The browser's databases, if it has any. Where the player allows no site data, some browsers throw at
 * the mere mention of them.
 */
export function browserDatabases(): IDBFactory | undefined {
  try {
    return globalThis.indexedDB;
  } catch {
    return undefined;
  }
}

/** Opens a database with one object store, whose values stand under keys of their own. */
export function openDatabase(
  factory: IDBFactory,
  name: string,
  version: number,
  store: string,
): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = factory.open(name, version);
    let givenUp = false;
    const fail = (reason: Error) => {
      givenUp = true;
      clearTimeout(timer);
      reject(reason);
    };
    const timer = setTimeout(
      () => fail(new Error(`the database did not open in ${OPEN_LIMIT_MS}ms`)),
      OPEN_LIMIT_MS,
    );
    request.onupgradeneeded = () => {
      const db = request.result;
      if (!db.objectStoreNames.contains(store)) db.createObjectStore(store);
    };
    request.onblocked = () => fail(new Error("opening the database is blocked by another tab"));
    request.onerror = () => fail(request.error ?? new Error("opening the database failed"));
    request.onsuccess = () => {
      clearTimeout(timer);
      if (givenUp) request.result.close();
      else resolve(request.result);
    };
  });
}

export function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error ?? new Error("the database request failed"));
  });
}
