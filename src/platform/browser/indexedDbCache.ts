// Keeps the cache files in the browser's database, cut into chunks of 4 MiB under the keys
// "<file>#<index>". Older visits left whole files under the file's name alone.
import type { CacheSaveBatch } from "../../cache/cacheSave";
import { CACHE_CHUNK_BYTES } from "../../cache/MemoryDataSink";
import { cacheChunkCount } from "../../cache/MemoryFile";
import { type CachePersistence, isEmptyBatch } from "../../cache/persistence";
import { CacheDatabase } from "./CacheDatabase";
import { browserDatabases } from "./database";

interface IndexedDbCacheOptions {
  /** The database service; the browser's own by default. */
  readonly factory?: IDBFactory | undefined;
  readonly report?: (line: string) => void;
  /** The most bytes that a load may restore. */
  readonly budgetBytes?: number;
}

export function indexedDbCache({
  factory = browserDatabases(),
  report = () => {},
  budgetBytes = Number.POSITIVE_INFINITY,
}: IndexedDbCacheOptions = {}): CachePersistence {
  if (!factory) {
    report("indexedDbCache: no IndexedDB in this environment — the cache will not persist");
    return { load: async () => new Map(), save: async () => false };
  }
  return {
    async load() {
      try {
        return await withDatabase(factory, (db) => loadPlanned(db, budgetBytes, report));
      } catch (error) {
        report(`indexedDbCache: could not read the cache (${textOf(error)}) — starting cold`);
        return new Map();
      }
    },
    async save(batch) {
      if (isEmptyBatch(batch)) return true;
      try {
        await withDatabase(factory, (db) => writeBatch(db, batch));
        return true;
      } catch (error) {
        report(`indexedDbCache: could not write the cache (${textOf(error)}) — it will refetch`);
        return false;
      }
    },
  };
}

function chunkKey(name: string, index: number): string {
  return `${name}#${index}`;
}

/** The file and chunk that a key names, or null for the key of a whole file. */
function parseChunkKey(key: string): { name: string; index: number } | null {
  const [, name, index] = /^(.*)#(\d+)$/s.exec(key) ?? [];
  return name === undefined ? null : { name, index: Number(index) };
}

async function withDatabase<T>(
  factory: IDBFactory,
  run: (db: CacheDatabase) => Promise<T>,
): Promise<T> {
  const db = await CacheDatabase.open(factory);
  try {
    return await run(db);
  } finally {
    db.close();
  }
}

function writeBatch(db: CacheDatabase, batch: CacheSaveBatch): Promise<void> {
  return db.write(
    batch.stale.flatMap(({ name, indices }) => indices.map((index) => chunkKey(name, index))),
    batch.chunks.map(({ name, index, bytes }) => [chunkKey(name, index), bytes] as const),
  );
}

/** A record's bytes. One that the browser can't read back counts as missing, and costs only itself. */
type ReadRecord = (key: string) => Promise<Uint8Array | null>;

/** A stored file as far as it is to be restored. */
interface PlannedFile {
  readonly name: string;
  /** Its chunks in ascending order. They need not be contiguous. */
  readonly indices: number[];
  length: number;
  /** The last chunk, which had to be read to know the length; null once it has been trimmed. */
  tail: Uint8Array | null;
}

async function loadPlanned(
  db: CacheDatabase,
  budgetBytes: number,
  report: (line: string) => void,
): Promise<Map<string, Uint8Array>> {
  const { chunked, legacyKeys } = sortKeys(await db.keys());
  const unreadableKeys: string[] = [];
  const read: ReadRecord = async (key) => {
    try {
      return await db.get(key);
    } catch {
      unreadableKeys.push(key);
      return null;
    }
  };
  const planned: PlannedFile[] = [];
  for (const [name, indices] of chunked) {
    const file = await planFile(read, name, indices);
    if (file) planned.push(file);
  }
  const storedBytes = totalLength(planned);
  const trimmedKeys = trimToBudget(planned, budgetBytes);

  const files = new Map<string, Uint8Array>();
  for (const file of planned) {
    if (file.indices.length > 0) files.set(file.name, await assemble(read, file));
  }
  if (legacyKeys.length > 0) {
    if (Number.isFinite(budgetBytes)) await dropLegacy(db, legacyKeys, report);
    else await migrateLegacy(db, read, legacyKeys, chunked, files, report);
  }
  if (trimmedKeys.length > 0) {
    await db.delete(trimmedKeys).catch((error) => {
      report(`indexedDbCache: could not trim the over-budget chunks (${textOf(error)})`);
    });
    report(
      `indexedDbCache: restore capped at ${megabytes(totalLength(planned))} MB — ` +
        `trimmed ${trimmedKeys.length} chunk(s) (store held ${megabytes(storedBytes)} MB)`,
    );
  }
  if (unreadableKeys.length > 0) await dropUnreadable(db, unreadableKeys, report);
  return files;
}

function sortKeys(keys: readonly IDBValidKey[]) {
  const chunked = new Map<string, number[]>();
  const legacyKeys: string[] = [];
  for (const key of keys) {
    if (typeof key !== "string") continue;
    const chunk = parseChunkKey(key);
    if (!chunk) {
      legacyKeys.push(key);
      continue;
    }
    const indices = chunked.get(chunk.name);
    if (indices) indices.push(chunk.index);
    else chunked.set(chunk.name, [chunk.index]);
  }
  // The keys sort as text, with chunk 10 before chunk 2.
  for (const indices of chunked.values()) indices.sort((a, b) => a - b);
  return { chunked, legacyKeys };
}

/** Finds a file's length by its last readable chunk; null when none can be read. */
async function planFile(
  read: ReadRecord,
  name: string,
  storedIndices: readonly number[],
): Promise<PlannedFile | null> {
  const indices = storedIndices.slice();
  for (let last = indices.at(-1); last !== undefined; last = indices.at(-1)) {
    const tail = await read(chunkKey(name, last));
    if (tail) return { name, indices, length: last * CACHE_CHUNK_BYTES + tail.length, tail };
    indices.pop();
  }
  return null;
}

function totalLength(files: readonly PlannedFile[]): number {
  return files.reduce((total, file) => total + file.length, 0);
}

/** Cuts chunks off the end of whichever file is longest until the rest fits; answers their keys. */
function trimToBudget(files: readonly PlannedFile[], budgetBytes: number): string[] {
  const trimmedKeys: string[] = [];
  while (totalLength(files) > budgetBytes) {
    const longest = files.reduce((best, file) => (file.length > best.length ? file : best));
    const dropped = longest.indices.pop();
    if (dropped === undefined) break;
    trimmedKeys.push(chunkKey(longest.name, dropped));
    longest.tail = null;
    const last = longest.indices.at(-1);
    longest.length = last === undefined ? 0 : (last + 1) * CACHE_CHUNK_BYTES;
  }
  return trimmedKeys;
}

async function assemble(read: ReadRecord, file: PlannedFile): Promise<Uint8Array> {
  const bytes = new Uint8Array(file.length);
  for (const index of file.indices) {
    const isTail = index === file.indices.at(-1);
    const chunk = (isTail && file.tail) || (await read(chunkKey(file.name, index)));
    const start = index * CACHE_CHUNK_BYTES;
    if (chunk) bytes.set(chunk.subarray(0, file.length - start), start);
  }
  return bytes;
}

async function dropLegacy(
  db: CacheDatabase,
  keys: readonly string[],
  report: (line: string) => void,
): Promise<void> {
  try {
    await db.delete(keys);
    report(
      `indexedDbCache: dropped ${keys.length} pre-chunk record(s) unread ` +
        "(restore is budgeted) — those files start cold",
    );
  } catch (error) {
    report(`indexedDbCache: could not drop the old-format records (${textOf(error)})`);
  }
}

/** What stays would fail again at every visit. */
async function dropUnreadable(
  db: CacheDatabase,
  keys: readonly string[],
  report: (line: string) => void,
): Promise<void> {
  try {
    await db.delete(keys);
    report(`indexedDbCache: dropped ${keys.length} unreadable record(s) — they will be refetched`);
  } catch (error) {
    report(`indexedDbCache: could not drop the unreadable records (${textOf(error)})`);
  }
}

/** Restores whole-file records and rewrites them as chunks. Newer chunks of a file win. */
async function migrateLegacy(
  db: CacheDatabase,
  read: ReadRecord,
  keys: readonly string[],
  chunked: ReadonlyMap<string, unknown>,
  files: Map<string, Uint8Array>,
  report: (line: string) => void,
): Promise<void> {
  const records: [string, Uint8Array][] = [];
  try {
    for (const name of keys) {
      const bytes = chunked.has(name) ? null : await read(name);
      if (!bytes) continue;
      files.set(name, bytes);
      for (let index = 0; index < cacheChunkCount(bytes.length); index++) {
        const start = index * CACHE_CHUNK_BYTES;
        records.push([chunkKey(name, index), bytes.subarray(start, start + CACHE_CHUNK_BYTES)]);
      }
    }
    await db.write(keys, records, "migration");
    report(`indexedDbCache: migrated ${keys.length} whole-file records to chunks`);
  } catch (error) {
    report(`indexedDbCache: could not migrate the old-format records (${textOf(error)})`);
  }
}

function megabytes(bytes: number): string {
  return (bytes / 1_000_000).toFixed(1);
}

function textOf(error: unknown): string {
  return error instanceof Error ? error.message || error.name : String(error);
}
