// The files that keep the cache between visits: one data file that all archives share, an index file
// for each archive, and the master index's file. A file that outgrows its cap is reset when opened.
import { LAST_ARCHIVE_ID } from "../core/generated/archiveMounts";
import { Ar5DiskStore } from "./Ar5DiskStore";
import type { WritableDataSource } from "./dataSource";

export const DATA_FILE_NAME = "cache_data.bin";
const MASTER_INDEX_NAME = "cache_index.255";
const DATA_FILE_MAX_SIZE = 3 * 1024 ** 3;
const INDEX_FILE_MAX_SIZE = 1024 ** 2;

/** Written right behind a cap that was hit, so that the next opening finds the file too long. */
const OVERFLOW_MARKER = 1;

function indexFileName(archive: number): string {
  return `cache_index.${archive}`;
}

interface CacheFileHost {
  size(): number;
  /** Empties the file. */
  deleteFile(): void;
  open(): WritableDataSource;
}

export interface CacheFileSystem {
  ensureDirectory(): void;
  /** The named file, created empty on first use. */
  hostFor(name: string): CacheFileHost;
}

export interface OpenedCacheFiles {
  readonly dataFile: WritableDataSource;
  /** By archive id. */
  readonly indexFiles: readonly WritableDataSource[];
  readonly masterIndexFile: WritableDataSource;
  /** The files that were reset because they had outgrown their caps. */
  readonly deleted: readonly string[];
}

export class CacheFilesError extends Error {
  override name = "CacheFilesError";
  /** The failure that this one wraps. */
  readonly reason: unknown;

  constructor(message: string, reason?: unknown) {
    super(message, { cause: reason });
    this.reason = reason;
  }
}

export class DiskFileOverflow extends Error {
  override name = "DiskFileOverflow";
  readonly maxSize: number;

  constructor(maxSize: number) {
    super("End of the file was reached!");
    this.maxSize = maxSize;
  }
}

export function cappedSink(inner: WritableDataSource, maxSize: number): WritableDataSource {
  return {
    get size() {
      return inner.size;
    },
    read: (offset, dest, destOffset, length) => inner.read(offset, dest, destOffset, length),
    write(offset, src, srcOffset, length) {
      if (offset + length > maxSize) {
        inner.write(maxSize, Uint8Array.of(OVERFLOW_MARKER), 0, 1);
        throw new DiskFileOverflow(maxSize);
      }
      inner.write(offset, src, srcOffset, length);
    },
  };
}

export function openCappedFile(
  host: CacheFileHost,
  maxSize: number,
): { source: WritableDataSource; deleted: boolean } {
  const deleted = host.size() > maxSize;
  if (deleted) host.deleteFile();
  return { source: cappedSink(host.open(), maxSize), deleted };
}

export function openCacheFiles(files: CacheFileSystem): OpenedCacheFiles {
  const deleted: string[] = [];
  const open = (name: string, maxSize: number): WritableDataSource => {
    const file = openCappedFile(files.hostFor(name), maxSize);
    if (file.deleted) deleted.push(name);
    return file.source;
  };
  try {
    files.ensureDirectory();
    const dataFile = open(DATA_FILE_NAME, DATA_FILE_MAX_SIZE);
    const masterIndexFile = open(MASTER_INDEX_NAME, INDEX_FILE_MAX_SIZE);
    const indexFiles: WritableDataSource[] = [];
    for (let archive = 0; archive <= LAST_ARCHIVE_ID; archive++) {
      indexFiles.push(open(indexFileName(archive), INDEX_FILE_MAX_SIZE));
    }
    return { dataFile, indexFiles, masterIndexFile, deleted };
  } catch (error) {
    throw error instanceof CacheFilesError ? error : new CacheFilesError("diskfile", error);
  }
}

export function diskStoreFor(files: OpenedCacheFiles, archive: number): Ar5DiskStore {
  const indexFile = files.indexFiles[archive];
  if (!indexFile) {
    throw new CacheFilesError(
      `archive ${archive} has no index file; the cache holds 0..${LAST_ARCHIVE_ID}`,
    );
  }
  return new Ar5DiskStore(archive, files.dataFile, indexFile);
}
