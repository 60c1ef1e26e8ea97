import {
  ConnectionClosedError,
  type DataListener,
  type TransportConnection,
  TransportError,
} from "./transport";

interface PendingRead {
  readonly count: number;
  readonly resolve: (bytes: Uint8Array) => void;
  readonly reject: (error: TransportError) => void;
}

/**
 * A stream with a receive buffer. The login exchange awaits exact byte counts; the cache protocol
 * takes what has already arrived; after the login the stream is piped into the packet framer.
 */
export class Connection {
  private readonly stream: TransportConnection;
  /** Received chunks as they were delivered, oldest first; `head` bytes of the first are used up. */
  private readonly chunks: Uint8Array[] = [];
  private head = 0;
  private buffered = 0;
  private pending: PendingRead | null = null;
  private sink: DataListener | null = null;
  private closeError: TransportError | null = null;
  private isClosed = false;

  constructor(stream: TransportConnection) {
    this.stream = stream;
    stream.onData((chunk) => this.receive(chunk));
    stream.onClose((error) => this.end(error));
  }

  get closed(): boolean {
    return this.isClosed;
  }

  /** Whether what is written now goes out. */
  get writable(): boolean {
    return this.stream.writable;
  }

  /** How many received bytes wait to be read. They stay readable after the close. */
  available(): number {
    return this.buffered;
  }

  write(bytes: Uint8Array): void {
    this.stream.write(bytes);
  }

  close(): void {
    this.stream.close();
  }

  /**
   * Completes with exactly `count` bytes. Misuse is thrown here and now rather than through the
   * promise, which is why this isn't an async function.
   */
  read(count: number): Promise<Uint8Array> {
    if (count < 0) throw new RangeError(`read count must not be negative: ${count}`);
    if (this.sink) {
      throw new Error("this connection has been piped; awaitable reads are no longer available");
    }
    if (this.pending) throw new Error("a read is already outstanding");
    if (this.buffered >= count) return Promise.resolve(this.take(count));
    if (this.isClosed) return Promise.reject(this.shortReadError(count));
    return new Promise((resolve, reject) => {
      this.pending = { count, resolve, reject };
    });
  }

  readByte(): Promise<number> {
    return this.read(1).then((bytes) => bytes[0]);
  }

  /** Copies bytes that have already arrived into `destination`; check `available()` first. */
  readSync(destination: Uint8Array, offset: number, length: number): void {
    if (length < 0) throw new RangeError(`read length must not be negative: ${length}`);
    if (length > this.buffered) {
      throw new TransportError(
        `asked for ${length} bytes with ${this.buffered} buffered; check available() first`,
      );
    }
    if (offset < 0 || offset + length > destination.length) {
      throw new RangeError(
        `${length} bytes at offset ${offset} do not fit into ${destination.length}`,
      );
    }
    this.takeInto(destination, offset, length);
  }

  /** Hands the stream over for good: first what is buffered, as one chunk, then all that follows. */
  pipe(sink: DataListener): void {
    if (this.pending) throw new Error("cannot pipe while a read is outstanding");
    this.sink = sink;
    if (this.buffered > 0) sink(this.take(this.buffered));
  }

  private receive(chunk: Uint8Array): void {
    if (chunk.length === 0) return;
    if (this.sink) {
      this.sink(chunk);
      return;
    }
    this.chunks.push(chunk);
    this.buffered += chunk.length;
    const read = this.pending;
    if (read && this.buffered >= read.count) {
      this.pending = null;
      read.resolve(this.take(read.count));
    }
  }

  private end(error: TransportError | null): void {
    this.isClosed = true;
    this.closeError = error;
    const read = this.pending;
    this.pending = null;
    read?.reject(this.shortReadError(read.count));
  }

  private shortReadError(count: number): TransportError {
    return (
      this.closeError ??
      new ConnectionClosedError(`connection closed with ${this.buffered} of ${count} bytes`)
    );
  }

  private take(count: number): Uint8Array {
    const bytes = new Uint8Array(count);
    this.takeInto(bytes, 0, count);
    return bytes;
  }

  /** The only consumer of the buffer. The caller has made sure that `length` bytes are there. */
  private takeInto(destination: Uint8Array, offset: number, length: number): void {
    let at = offset;
    const end = offset + length;
    while (at < end) {
      const chunk = this.chunks[0];
      const left = chunk.length - this.head;
      if (left > end - at) {
        const until = this.head + end - at;
        destination.set(chunk.subarray(this.head, until), at);
        this.head = until;
        break;
      }
      destination.set(this.head === 0 ? chunk : chunk.subarray(this.head), at);
      at += left;
      this.head = 0;
      this.chunks.shift();
    }
    this.buffered -= length;
  }
}
