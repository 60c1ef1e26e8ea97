import type { CacheSaveBatch, CacheSaveMark } from "./cacheSave";
import type { WritableDataSource } from "./dataSource";
import { CACHE_CHUNK_BYTES, MemoryDataSink } from "./MemoryDataSink";

export function cacheChunkCount(length: number): number {
  return Math.ceil(length / CACHE_CHUNK_BYTES);
}

/** One cache file in memory, which remembers the chunks that were written since it was last saved. */
export class MemoryFile {
  private sink: MemoryDataSink;
  /**
   * Counts the writes of the file's whole life, deletes included: a save in flight can then never
   * hide a write that lands after it.
   */
  private stamp = 0;
  /** The stamp of the last write that touched a chunk; a chunk without one is clean. */
  private readonly chunkStamps = new Map<number, number>();
  /** Chunks of deleted contents whose saved records have yet to be removed. */
  private staleIndices: number[] = [];

  constructor(initial?: Uint8Array, adopt = false) {
    this.sink = new MemoryDataSink(initial, adopt);
  }

  size(): number {
    return this.sink.size;
  }

  contents(): Uint8Array {
    return this.sink.contents();
  }

  deleteFile(): void {
    const chunks = cacheChunkCount(this.size());
    for (let index = 0; index < chunks; index++) this.staleIndices.push(index);
    this.sink = new MemoryDataSink();
    this.chunkStamps.clear();
  }

  open(): WritableDataSource {
    const file = this;
    return {
      get size() {
        return file.size();
      },
      read: (offset, dest, destOffset, length) => this.sink.read(offset, dest, destOffset, length),
      write: (offset, src, srcOffset, length) => {
        this.sink.write(offset, src, srcOffset, length);
        if (length > 0) this.markWritten(offset, length);
      },
    };
  }

  /** Adds what has changed since the stamps of `saved` to a save. */
  collectDirty(
    name: string,
    saved: ReadonlyMap<number, number> | undefined,
    batch: CacheSaveBatch,
    mark: CacheSaveMark,
  ): void {
    const stamps = new Map<number, number>();
    for (const [index, stamp] of this.chunkStamps) {
      if (stamp <= (saved?.get(index) ?? 0)) continue;
      batch.chunks.push({ name, index, bytes: this.sink.chunk(index) });
      stamps.set(index, stamp);
    }
    if (stamps.size > 0) mark.stamps.set(name, stamps);
    if (this.staleIndices.length > 0) {
      batch.stale.push({ name, indices: this.staleIndices.slice() });
      mark.staleTaken.set(name, this.staleIndices.length);
    }
  }

  /** Forgets the stale indices that a completed save carried. Newer ones have joined behind them. */
  drainStale(taken: number): void {
    this.staleIndices = this.staleIndices.slice(taken);
  }

  private markWritten(offset: number, length: number): void {
    this.stamp++;
    const last = Math.floor((offset + length - 1) / CACHE_CHUNK_BYTES);
    for (let index = Math.floor(offset / CACHE_CHUNK_BYTES); index <= last; index++) {
      this.chunkStamps.set(index, this.stamp);
    }
  }
}
