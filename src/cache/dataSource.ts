// A cache file as its readers and writers see it: a range of bytes with a length.

export interface DataSource {
  readonly size: number;
  /** Copies what it has of the range into `dest` and answers how many bytes that were. */
  read(offset: number, dest: Uint8Array, destOffset: number, length: number): number;
}

export interface WritableDataSource extends DataSource {
  /** Extends the file when the range ends past it. */
  write(offset: number, src: Uint8Array, srcOffset: number, length: number): void;
}

export function isWritable(source: DataSource): source is WritableDataSource {
  return "write" in source && typeof source.write === "function";
}

const MIN_CAPACITY = 1024;

/** A file in memory that grows as it is written. */
export class MemoryDataSink implements WritableDataSource {
  /** May be longer than the file; what lies past the end is always zero. */
  private bytes: Uint8Array;
  private length: number;

  /** With `adopt` the sink takes the array over instead of copying it. */
  constructor(initial: Uint8Array = new Uint8Array(0), adopt = false) {
    this.bytes = adopt ? initial : initial.slice();
    this.length = initial.length;
  }

  get size(): number {
    return this.length;
  }

  /** A view of the whole file, which shows later writes until the file outgrows its memory. */
  contents(): Uint8Array {
    return this.bytes.subarray(0, this.length);
  }

  read(offset: number, dest: Uint8Array, destOffset: number, length: number): number {
    if (offset < 0 || offset >= this.length) return 0;
    const count = Math.min(length, this.length - offset);
    copy(this.bytes, offset, dest, destOffset, count);
    return count;
  }

  write(offset: number, src: Uint8Array, srcOffset: number, length: number): void {
    if (offset < 0) throw new RangeError(`write offset must not be negative: ${offset}`);
    const end = offset + length;
    this.reserve(end);
    copy(src, srcOffset, this.bytes, offset, length);
    if (end > this.length) this.length = end;
  }

  reserve(needed: number): void {
    if (needed <= this.bytes.length) return;
    const grown = new Uint8Array(Math.max(needed, this.bytes.length * 2, MIN_CAPACITY));
    grown.set(this.contents());
    this.bytes = grown;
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
