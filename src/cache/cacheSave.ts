// What one save of the cache files carries.

interface FileChunk {
  readonly name: string;
  readonly index: number;
  /** A view of the live file. */
  readonly bytes: Uint8Array;
}

interface StaleChunks {
  readonly name: string;
  readonly indices: readonly number[];
}

/** What one save must write. Stale records go first, since a chunk may replace one of them. */
export interface CacheSaveBatch {
  readonly chunks: FileChunk[];
  readonly stale: StaleChunks[];
}

/** What counts as saved once a batch has been dealt with. */
export interface CacheSaveMark {
  /** By file name and chunk index: the write stamp that the batch carried. */
  readonly stamps: Map<string, Map<number, number>>;
  /** By file name: how many stale indices the batch carried. */
  readonly staleTaken: Map<string, number>;
}
