import type { Ar5HandshakeStages } from "../cache/server/ar5Handshake";
import type { Ar5QueueStages } from "../cache/server/ar5Queue";
import { Connection } from "../net/Connection";
import {
  GAME_PORT,
  type Transport,
  type TransportConnection,
  TransportError,
} from "../net/transport";

interface Ar5SessionOptions {
  readonly host: string;
  readonly port?: number | undefined;
  readonly now?: (() => number) | undefined;
  /** Holds for every dial; the transport's default when absent. */
  readonly connectTimeoutMs?: number | undefined;
  /** None by default: the cache stream may rightly stay silent between downloads. */
  readonly idleTimeoutMs?: number;
  readonly report?: ((line: string) => void) | undefined;
}

const PREFETCH_SIZES = 6;

/** The one stream to the cache server, opened anew in the background whenever it is lost. */
export class Ar5Session {
  connection: Connection | null = null;
  /** How many connections have been opened, the first included. */
  connectCount = 0;
  readonly prefetchSizes = new Int32Array(PREFETCH_SIZES);
  readonly clock: () => number;
  private readonly transport: Transport;
  private readonly options: Ar5SessionOptions;
  private readonly report: (line: string) => void;
  private reopening = false;
  /** A dial failed and has yet to be counted as a failed attempt. */
  private dialFailed = false;
  private attached = false;
  private readonly queueStream: Ar5QueueStages;

  private constructor(transport: Transport, options: Ar5SessionOptions) {
    this.transport = transport;
    this.options = options;
    this.clock = options.now ?? Date.now;
    this.report = options.report ?? (() => {});
    this.queueStream = {
      now: this.clock,
      available: () => (this.connection?.closed === false ? this.connection.available() : -1),
      read: (destination, offset, length) => this.require().readSync(destination, offset, length),
      write: (bytes) => this.require().write(bytes),
      closeStream: () => this.hangUp(),
    };
  }

  /** Dials once; a failure of this first dial is the caller's. */
  static async connect(transport: Transport, options: Ar5SessionOptions): Promise<Ar5Session> {
    const session = new Ar5Session(transport, options);
    session.adopt(await session.dial());
    return session;
  }

  get live(): boolean {
    return this.connection?.closed === false;
  }

  /** Whether the request queue has taken the current connection over. */
  get streamAttached(): boolean {
    return this.attached;
  }

  async dial(): Promise<TransportConnection> {
    const { host, port = GAME_PORT, connectTimeoutMs, idleTimeoutMs = 0 } = this.options;
    const options = { host, port, idleTimeoutMs };
    return this.transport.connect(
      connectTimeoutMs === undefined ? options : { ...options, connectTimeoutMs },
    );
  }

  /** Whether a handshake may go on. Without a stream, one is opened and the handshake has to wait. */
  ensureSocket(): boolean {
    if (this.live) return true;
    if (this.dialFailed) {
      // The handshake finds no stream and so counts this dial as one failure, which starts the
      // back-off. A dial under way counts as none.
      this.dialFailed = false;
      return true;
    }
    if (!this.reopening) {
      this.close();
      this.report("ar5 socket lost; reopening");
      void this.reopen();
    }
    return false;
  }

  close(): void {
    this.hangUp();
    this.connection = null;
  }

  /** The live connection; an error when there is none. */
  require(): Connection {
    if (this.connection?.closed === false) return this.connection;
    const message = "ar5 stage read against a closed stream";
    this.report(message);
    throw new TransportError(message);
  }

  /** What the handshake does with the stream; `onAttach` hands it to the request queue. */
  handshakeStages(onAttach: (prioritised: boolean) => void): Ar5HandshakeStages {
    return {
      openSocket: () => void this.require(),
      sendHeader: (bytes) => this.require().write(bytes),
      // A server that refuses hangs up right after its answer, which is still to be read then.
      available: (count) => this.connection !== null && this.connection.available() >= count,
      read: (count) => {
        const bytes = new Uint8Array(count);
        this.connection?.readSync(bytes, 0, count);
        return bytes;
      },
      // A typed array ignores an index that it doesn't have.
      setPrefetchSize: (index, size) => {
        this.prefetchSizes[index] = size;
      },
      attachStream: (prioritised) => {
        this.attached = true;
        onAttach(prioritised);
      },
      now: this.clock,
      isOpen: () => this.live,
      closeSocket: () => this.hangUp(),
    };
  }

  /** What the request queue does with the stream. */
  queueStages(): Ar5QueueStages {
    return this.queueStream;
  }

  private adopt(stream: TransportConnection): void {
    this.connection = new Connection(stream);
    this.connectCount++;
  }

  private async reopen(): Promise<void> {
    this.reopening = true;
    try {
      this.adopt(await this.dial());
      this.report(`ar5 socket ${this.connectCount} open`);
    } catch (error) {
      this.report(`ar5 reopen failed: ${error}`);
      this.dialFailed = true;
    }
    this.reopening = false;
  }

  /** Closes the connection but leaves it in place, so that it reads as lost. */
  private hangUp(): void {
    this.attached = false;
    try {
      this.connection?.close();
    } catch {
      // It is given up either way.
    }
  }
}
