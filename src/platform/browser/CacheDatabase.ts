import { openDatabase, settled } from "./database";

const CACHE_DB_NAME = "vestrel-cache";
const CACHE_DB_VERSION = 1;
const CACHE_STORE_NAME = "files";

/** The one object store that keeps the cache files, with byte values under text keys. */
export class CacheDatabase {
  private readonly db: IDBDatabase;

  private constructor(db: IDBDatabase) {
    this.db = db;
  }

  static async open(factory: IDBFactory): Promise<CacheDatabase> {
    return new CacheDatabase(
      await openDatabase(factory, CACHE_DB_NAME, CACHE_DB_VERSION, CACHE_STORE_NAME),
    );
  }

  close(): void {
    this.db.close();
  }

  /** Every key, in key order. */
  keys(): Promise<IDBValidKey[]> {
    return this.transact("readonly", "read transaction", (store) => settled(store.getAllKeys()));
  }

  /** A record's bytes, or null when there is none or it holds something else. */
  async get(key: string): Promise<Uint8Array | null> {
    const value = await this.transact("readonly", "read transaction", (store) =>
      settled<unknown>(store.get(key)),
    );
    return asBytes(value);
  }

  delete(keys: readonly string[]): Promise<void> {
    return this.transact("readwrite", "delete transaction", (store) => {
      for (const key of keys) store.delete(key);
    });
  }

  /** Deletes, then puts, all or nothing. */
  write(
    staleKeys: readonly string[],
    records: Iterable<readonly [string, Uint8Array]>,
    label = "write transaction",
  ): Promise<void> {
    return this.transact("readwrite", label, async (store) => {
      for (const key of staleKeys) store.delete(key);
      for (const [key, bytes] of records) {
        // The database clones the whole buffer behind a view, which here may be the whole file. One
        // record at a time leaves the page free to draw in between.
        await settled(store.put(bytes.slice(), key));
      }
    });
  }

  private async transact<T>(
    mode: IDBTransactionMode,
    label: string,
    run: (store: IDBObjectStore) => T | Promise<T>,
  ): Promise<T> {
    const transaction = this.db.transaction(CACHE_STORE_NAME, mode);
    const finished = new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error ?? new Error(`${label} aborted`));
    });
    const work = (async () => run(transaction.objectStore(CACHE_STORE_NAME)))();
    // Without this, what was written before the failure would be committed.
    work.catch(() => abort(transaction));
    const [result] = await Promise.all([work, finished]);
    return result;
  }
}

function abort(transaction: IDBTransaction): void {
  try {
    transaction.abort();
  } catch {
    // It has already aborted on its own.
  }
}

function asBytes(value: unknown): Uint8Array | null {
  if (value instanceof Uint8Array) return value;
  return value instanceof ArrayBuffer ? new Uint8Array(value) : null;
}
