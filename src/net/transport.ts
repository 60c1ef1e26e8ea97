// The contract between the client and whatever carries its byte streams. A transport dials; what it
// hands back behaves like a TCP stream, whether a WebSocket bridge or a native socket is underneath.

/** Where the game and cache servers listen unless the configuration says otherwise. */
export const GAME_PORT = 43594;

export const DEFAULT_CONNECT_TIMEOUT_MS = 30_000;
export const DEFAULT_IDLE_TIMEOUT_MS = 60_000;

export interface ConnectOptions {
  readonly host: string;
  readonly port: number;
  /** How long to wait for the stream to open. */
  readonly connectTimeoutMs?: number;
  /** Silence in both directions after which the stream closes itself; 0 or less for never. */
  readonly idleTimeoutMs?: number;
}

export interface Transport {
  /** Fails with a `TransportError`. */
  connect(options: ConnectOptions): Promise<TransportConnection>;
}

export interface TransportConnection {
  /** False as soon as the stream ends or the far end wants to end it, which may be before the close. */
  readonly writable: boolean;
  /** Queues the bytes and returns at once; throws a `TransportError` once the stream is closed. */
  write(bytes: Uint8Array): void;
  /** Sets the one receiver of chunks, which come in order and are never empty. */
  onData(listener: DataListener): void;
  /** Sets the one receiver of the close, which is called at most once. */
  onClose(listener: CloseListener): void;
  close(): void;
}

export type DataListener = (chunk: Uint8Array) => void;

/** Called with null for a clean close, else with the reason why the stream ended. */
export type CloseListener = (error: TransportError | null) => void;

/** A stream could not open, broke, or was written to after its end. */
export class TransportError extends Error {
  override name = "TransportError";
}

/** The far end hung up in good order while more bytes were awaited. */
export class ConnectionClosedError extends TransportError {
  override name = "ConnectionClosedError";

  constructor(message = "connection closed", options?: ErrorOptions) {
    super(message, options);
  }
}
