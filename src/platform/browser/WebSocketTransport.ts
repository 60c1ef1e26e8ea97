/*
 * Dials a bridge over WebSocket and presents the open socket as a byte stream. A connect request
 * is first matched against the configured upstreams, then the socket is opened under a time limit,
 * and only an open socket is wrapped in a connection. From there the socket's events drive the
 * stream: binary messages go to the data listener, and a close or an error ends it through the
 * base class, which reports the end once.
 */
import {
  type ConnectOptions,
  DEFAULT_CONNECT_TIMEOUT_MS,
  DEFAULT_IDLE_TIMEOUT_MS,
  type Transport,
  type TransportConnection,
  TransportError,
} from "../../net/transport";
import { OpenStream } from "../OpenStream";

export interface Upstream {
  readonly host: string;
  readonly port: number;
}

/** An address of the bridge and the one server that it reaches there. */
interface BridgeTarget {
  readonly url: string;
  readonly upstream: Upstream;
}

interface WebSocketTransportOptions extends BridgeTarget {
  /** The bridge's second address, where the cache server isn't the game server. */
  readonly ar5?: BridgeTarget;
}

const CLOSE_NORMAL = 1000;
const CLOSE_WITHOUT_CODE = 1005;
const CLOSE_IDLE = 4000;

/** Reaches the servers from a web page, through a bridge that joins a WebSocket to a TCP stream. */
export class WebSocketTransport implements Transport {
  private readonly targets: readonly BridgeTarget[];

  constructor(options: WebSocketTransportOptions) {
    this.targets = options.ar5 ? [options, options.ar5] : [options];
  }

  async connect(options: ConnectOptions): Promise<TransportConnection> {
    const { url } = this.targetFor(options.host, options.port);
    const socket = openSocket(url);
    // The wrapper's constructor takes over the socket's handlers. It runs as soon as this wait
    // resolves, before the socket can dispatch a message, so no early bytes are lost.
    await opened(socket, url, options.connectTimeoutMs ?? DEFAULT_CONNECT_TIMEOUT_MS);
    return new WebSocketConnection(socket, options.idleTimeoutMs ?? DEFAULT_IDLE_TIMEOUT_MS);
  }

  private targetFor(host: string, port: number): BridgeTarget {
    const target = this.targets.find(
      ({ upstream }) => upstream.host === host && upstream.port === port,
    );
    if (target) return target;
    const upstreams = this.targets.map(({ upstream }) => `${upstream.host}:${upstream.port}`);
    throw new TransportError(
      `the bridge at ${this.targets[0].url} reaches ${upstreams.join(" and ")}, not ` +
        `${host}:${port}. The upstream is fixed at the bridge so it cannot be used as an open relay.`,
    );
  }
}

function openSocket(url: string): WebSocket {
  if (typeof WebSocket === "undefined") {
    throw new TransportError("this platform offers no WebSocket client");
  }
  try {
    const socket = new WebSocket(url);
    socket.binaryType = "arraybuffer";
    return socket;
  } catch (cause) {
    throw new TransportError(`the bridge at ${url} could not be reached`, { cause });
  }
}

function opened(socket: WebSocket, url: string, timeoutMs: number): Promise<void> {
  return new Promise((resolve, reject) => {
    const fail = (message: string) => {
      clearTimeout(timer);
      reject(new TransportError(message));
    };
    const timer = setTimeout(() => {
      // Rejects before closing, so that the timeout stays the reported reason; the close event
      // that follows finds the promise settled.
      fail(`the bridge at ${url} did not open in ${timeoutMs}ms`);
      socket.close();
    }, timeoutMs);
    socket.onopen = () => {
      clearTimeout(timer);
      resolve();
    };
    socket.onerror = () => fail(`the bridge at ${url} could not be reached`);
    socket.onclose = ({ code, reason }) =>
      fail(`the bridge at ${url} closed during connect (${code} ${reason})`);
  });
}

class WebSocketConnection extends OpenStream {
  private readonly socket: WebSocket;

  constructor(socket: WebSocket, idleTimeoutMs: number) {
    super(idleTimeoutMs);
    this.socket = socket;
    socket.onopen = null;
    socket.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (this.closed) return;
      // Text messages count as activity too, though only binary ones are delivered.
      this.restartIdleTimer();
      if (data instanceof ArrayBuffer) this.deliver(new Uint8Array(data));
    };
    socket.onclose = ({ code, reason }) => {
      // Any other code ends the stream with an error: 1006, for one, reaches the listener as a
      // `TransportError`, not as null.
      const clean = code === CLOSE_NORMAL || code === CLOSE_WITHOUT_CODE;
      this.finish(
        clean ? null : new TransportError(`the bridge closed the connection (${code} ${reason})`),
      );
    };
    socket.onerror = () => this.finish(new TransportError("the bridge connection failed"));
  }

  override get writable(): boolean {
    // The socket leaves the OPEN state when the closing handshake starts, so this can turn false
    // while `closed` is still false.
    return !this.closed && this.socket.readyState === WebSocket.OPEN;
  }

  write(bytes: Uint8Array): void {
    if (this.closed) throw new TransportError("write on a closed connection");
    if (!this.writable) {
      throw new TransportError("write while the bridge connection is closing");
    }
    this.restartIdleTimer();
    // A copy, since the socket takes no view of memory that might be shared between threads.
    this.socket.send(new Uint8Array(bytes));
  }

  protected hangUp(cause: "client closed" | "idle"): void {
    // The socket's own close event comes later and changes nothing, as the base class calls
    // `finish` right after this.
    this.socket.close(cause === "idle" ? CLOSE_IDLE : CLOSE_NORMAL, cause);
  }
}
