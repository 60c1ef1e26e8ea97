import {
  type CloseListener,
  type DataListener,
  type TransportConnection,
  TransportError,
} from "../net/transport";

/**
 * What the open streams of every platform share: the two receivers, the idle timer, and an end that
 * is reported exactly once. A subclass adds how bytes are sent and how its socket is hung up.
 */
export abstract class OpenStream implements TransportConnection {
  protected closed = false;
  private readonly idleTimeoutMs: number;
  private idleTimer: ReturnType<typeof setTimeout> | undefined;
  private dataListener: DataListener | null = null;
  private closeListener: CloseListener | null = null;

  constructor(idleTimeoutMs: number) {
    this.idleTimeoutMs = idleTimeoutMs;
    this.restartIdleTimer();
  }

  get writable(): boolean {
    return !this.closed;
  }

  abstract write(bytes: Uint8Array): void;

  /** Closes the socket itself; the stream's end is reported separately. */
  protected abstract hangUp(cause: "client closed" | "idle"): void;

  onData(listener: DataListener): void {
    this.dataListener = listener;
  }

  onClose(listener: CloseListener): void {
    this.closeListener = listener;
  }

  close(): void {
    if (this.closed) return;
    this.hangUp("client closed");
    this.finish(null);
  }

  protected deliver(bytes: Uint8Array): void {
    if (bytes.length > 0) this.dataListener?.(bytes);
  }

  protected finish(error: TransportError | null): void {
    if (this.closed) return;
    this.closed = true;
    clearTimeout(this.idleTimer);
    const listener = this.closeListener;
    this.closeListener = null;
    listener?.(error);
  }

  protected restartIdleTimer(): void {
    if (this.idleTimeoutMs <= 0) return;
    clearTimeout(this.idleTimer);
    this.idleTimer = setTimeout(() => {
      this.hangUp("idle");
      this.finish(new TransportError(`the connection was idle for ${this.idleTimeoutMs}ms`));
    }, this.idleTimeoutMs);
  }
}
