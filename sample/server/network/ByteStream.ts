// A client's connection as a plain stream of bytes: `read` waits for exactly as many as it names,
// whatever messages they come in. Outgoing bytes pass through the faults that a test has set.
import { setTimeout as wait } from "node:timers/promises";
import { WebSocket } from "ws";
import type { Faults, StreamKind } from "./faults";

/** The client broke the protocol. */
export class Violation extends Error {
  override name = "Violation";
}

/** The client has gone and left nothing unfinished; nothing is wrong with that. */
export class StreamEnded extends Error {
  override name = "StreamEnded";
}

const NORMAL_END = 1000;
const WITHOUT_A_WORD = 1006;
const REFUSED = 1008;
const BROKEN_OFF = 1011;
const LONGEST_REASON = 100; // a close frame holds 123 bytes

export class ByteStream {
  /** Which protocol the stream speaks; its first byte tells. */
  kind: StreamKind | undefined;
  /** The stream has ended without anybody's wanting it. */
  brokenOff = false;
  private readonly socket: WebSocket;
  private readonly faults: Faults;
  private received = Buffer.alloc(0);
  private sentText = false;
  private wake: (() => void) | undefined;
  private sent: Promise<void> = Promise.resolve();

  constructor(socket: WebSocket, faults: Faults) {
    this.socket = socket;
    this.faults = faults;
    socket.on("message", (data, isBinary) => {
      // Whoever has been turned away may not have noticed yet.
      if (!this.open) return;
      if (isBinary && Buffer.isBuffer(data)) this.received = Buffer.concat([this.received, data]);
      else this.sentText = true;
      this.wake?.();
    });
    socket.on("close", (code) => {
      this.brokenOff = code === BROKEN_OFF || code === WITHOUT_A_WORD;
      this.wake?.();
    });
    socket.on("error", () => socket.terminate());
  }

  get open(): boolean {
    return this.socket.readyState === WebSocket.OPEN;
  }

  async read(count: number): Promise<Buffer> {
    while (this.received.length < count) {
      if (this.sentText) throw new Violation("a text message, where all are binary");
      // A client says on until it learns that the stream has ended.
      if (this.socket.readyState === WebSocket.CLOSED) throw this.ending(count);
      await new Promise<void>((resolve) => {
        this.wake = resolve;
      });
    }
    const bytes = this.received.subarray(0, count);
    this.received = this.received.subarray(count);
    return bytes;
  }

  async readByte(): Promise<number> {
    return (await this.read(1)).readUInt8();
  }

  write(bytes: Uint8Array): void {
    const { delay } = this.faults;
    this.sent = this.sent.then(async () => {
      if (delay > 0) await wait(delay);
      this.deliver(bytes);
    });
  }

  /** Ends the stream the normal way, once everything written has gone out. */
  end(): void {
    this.sent = this.sent.then(() => this.socket.close(NORMAL_END));
  }

  /** Ends the stream because the client broke the protocol. */
  refuse(reason: string): void {
    this.socket.close(REFUSED, reason.slice(0, LONGEST_REASON));
  }

  /** A client sends whole packets, so what it leaves half sent was measured wrongly. */
  private ending(wanted: number): Error {
    const { length } = this.received;
    if (length === 0) return new StreamEnded();
    return new Violation(`a stream that ended after ${length} of ${wanted} bytes`);
  }

  private deliver(bytes: Uint8Array): void {
    const { cut } = this.faults;
    if (cut !== null && cut.stream === this.kind) {
      if (cut.after < bytes.length) {
        this.faults.cut = null;
        this.post(bytes.subarray(0, cut.after));
        // The client may be back before the socket says that it has closed.
        this.brokenOff = true;
        this.socket.close(BROKEN_OFF, "broken off by a test");
        return;
      }
      this.faults.cut = { ...cut, after: cut.after - bytes.length };
    }
    this.post(bytes);
  }

  private post(bytes: Uint8Array): void {
    if (!this.open) return;
    const step = this.faults.singleBytes ? 1 : Math.max(bytes.length, 1);
    for (let at = 0; at < bytes.length; at += step) this.socket.send(bytes.subarray(at, at + step));
  }
}
