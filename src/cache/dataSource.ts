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
