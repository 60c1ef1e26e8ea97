import type { WritableDataSource } from "./dataSource";

/** Files are kept in pieces of this size, both in memory and between visits. */
export const CACHE_CHUNK_BYTES = 4 * 1024 * 1024;

const MIN_CAPACITY = 1024;
const MISSING = new Uint8Array(0);

/**
 * A file in memory that grows as it is written. It is held in chunks: in a single buffer, the first
 * write after a restored cache of hundreds of megabytes would copy all of it and freeze the game.
 */
export class MemoryDataSink implements WritableDataSource {
  /** A chunk may be shorter than its part of the file; what it lacks is zero. */
  private readonly chunks: Uint8Array[] = [];
  private length: number;

  /** With `adopt` the sink takes the array over instead of copying it. */
  constructor(initial: Uint8Array = MISSING, adopt = false) {
    const bytes = adopt ? initial : initial.slice();
    for (let start = 0; start < bytes.length; start += CACHE_CHUNK_BYTES) {
      this.chunks.push(bytes.subarray(start, start + CACHE_CHUNK_BYTES));
    }
    this.length = bytes.length;
  }

  get size(): number {
    return this.length;
  }

  /** A copy of the whole file. */
  contents(): Uint8Array {
    const bytes = new Uint8Array(this.length);
    this.read(0, bytes, 0, this.length);
    return bytes;
  }

  /** The file's bytes in one chunk. They show later writes until the chunk outgrows its memory. */
  chunk(index: number): Uint8Array {
    const length = Math.min(CACHE_CHUNK_BYTES, this.length - index * CACHE_CHUNK_BYTES);
    return this.reserve(index, length).subarray(0, length);
  }

  read(offset: number, dest: Uint8Array, destOffset: number, length: number): number {
    if (offset < 0 || offset >= this.length) return 0;
    const count = Math.min(length, this.length - offset);
    let done = 0;
    while (done < count) {
      const index = Math.floor((offset + done) / CACHE_CHUNK_BYTES);
      const start = offset + done - index * CACHE_CHUNK_BYTES;
      const part = Math.min(count - done, CACHE_CHUNK_BYTES - start);
      const chunk = this.chunks[index] ?? MISSING;
      const held = Math.max(0, Math.min(part, chunk.length - start));
      copy(chunk, start, dest, destOffset + done, held);
      if (held < part) dest.fill(0, destOffset + done + held, destOffset + done + part);
      done += part;
    }
    return count;
  }

  write(offset: number, src: Uint8Array, srcOffset: number, length: number): void {
    if (offset < 0) throw new RangeError(`write offset must not be negative: ${offset}`);
    let done = 0;
    while (done < length) {
      const index = Math.floor((offset + done) / CACHE_CHUNK_BYTES);
      const start = offset + done - index * CACHE_CHUNK_BYTES;
      const part = Math.min(length - done, CACHE_CHUNK_BYTES - start);
      copy(src, srcOffset + done, this.reserve(index, start + part), start, part);
      done += part;
    }
    this.length = Math.max(this.length, offset + length);
  }

  /** The memory of a chunk, grown where it holds less than `needed` bytes. */
  private reserve(index: number, needed: number): Uint8Array {
    const chunk = this.chunks[index] ?? MISSING;
    if (chunk.length >= needed) return chunk;
    const capacity = Math.max(needed, chunk.length * 2, MIN_CAPACITY);
    const grown = new Uint8Array(Math.min(capacity, CACHE_CHUNK_BYTES));
    grown.set(chunk);
    while (this.chunks.length < index) this.chunks.push(MISSING);
    this.chunks[index] = grown;
    return grown;
  }
}

/** Below this many bytes a plain loop is faster than making a view for the platform to copy. */
const SHORT_COPY = 32;

function copy(from: Uint8Array, at: number, to: Uint8Array, toAt: number, length: number): void {
  if (length > SHORT_COPY) {
    to.set(from.subarray(at, at + length), toAt);
    return;
  }
  for (let i = 0; i < length; i++) to[toAt + i] = from[at + i];
}
