// The cache files live in memory for a visit and are kept somewhere between visits. This is the
// file system in memory, and the contract with whatever keeps it.
import type { CacheFileSystem } from "./cacheFiles";
import type { CacheSaveBatch, CacheSaveMark } from "./cacheSave";
import { MemoryFile } from "./MemoryFile";

/** Keeps the cache files between visits. Neither operation ever fails to its caller. */
export interface CachePersistence {
  /** The saved files by name; the caller takes the arrays over. */
  load(): Promise<Map<string, Uint8Array>>;
  /** Answers whether the batch was written. */
  save(batch: CacheSaveBatch): Promise<boolean>;
}

export function isEmptyBatch(batch: CacheSaveBatch): boolean {
  return batch.chunks.length === 0 && batch.stale.length === 0;
}

/** Keeps nothing, as a visit that asked for a cold cache wants it. */
export function noCachePersistence(): CachePersistence {
  return { load: async () => new Map(), save: async () => true };
}

export class MemoryCacheFileSystem implements CacheFileSystem {
  private readonly files = new Map<string, MemoryFile>();
  /** By file name and chunk index: the write stamp that was last saved. */
  private readonly saved = new Map<string, Map<number, number>>();

  get byteLength(): number {
    let total = 0;
    for (const file of this.files.values()) total += file.size();
    return total;
  }

  ensureDirectory(): void {}

  hostFor(name: string): MemoryFile {
    let file = this.files.get(name);
    if (!file) {
      file = new MemoryFile();
      this.files.set(name, file);
    }
    return file;
  }

  snapshot(): Map<string, Uint8Array> {
    return new Map([...this.files].map(([name, file]) => [name, file.contents()]));
  }

  /** Takes over the files of an earlier visit; they count as saved until they are written. */
  restore(saved: ReadonlyMap<string, Uint8Array>): void {
    for (const [name, bytes] of saved) {
      if (this.files.has(name)) {
        throw new Error(`restore: ${name} is already open, so restoring it would lose writes`);
      }
      this.files.set(name, new MemoryFile(bytes, true));
    }
  }

  changed(): { batch: CacheSaveBatch; mark: CacheSaveMark } {
    const batch: CacheSaveBatch = { chunks: [], stale: [] };
    const mark: CacheSaveMark = { stamps: new Map(), staleTaken: new Map() };
    for (const [name, file] of this.files) {
      file.collectDirty(name, this.saved.get(name), batch, mark);
    }
    return { batch, mark };
  }

  markSaved(mark: CacheSaveMark): void {
    for (const [name, stamps] of mark.stamps) {
      this.saved.set(name, new Map([...(this.saved.get(name) ?? []), ...stamps]));
    }
    for (const [name, taken] of mark.staleTaken) this.files.get(name)?.drainStale(taken);
  }
}

export function memoryCacheFiles(): MemoryCacheFileSystem {
  return new MemoryCacheFileSystem();
}
