import {
  type ConnectOptions,
  DEFAULT_CONNECT_TIMEOUT_MS,
  DEFAULT_IDLE_TIMEOUT_MS,
  type Transport,
  type TransportConnection,
  TransportError,
} from "../../net/transport";
import { OpenStream } from "../OpenStream";
import { fromBase64, toBase64 } from "./base64";

/** The name under which the phone app's native part registers its socket plugin. */
export const NATIVE_SOCKET_PLUGIN = "VestrelSocket";

type SocketId = string | number;

interface SocketDataEvent {
  readonly id: SocketId;
  readonly data?: string;
}

interface SocketCloseEvent {
  readonly id: SocketId;
  readonly error?: string;
}

interface ListenerHandle {
  remove(): Promise<void>;
}

/** The plugin's calls. Bytes cross the bridge as base64, and events are global to all its sockets. */
export interface NativeSocketPlugin {
  connect(options: { host: string; port: number; timeoutMs: number }): Promise<{ id: SocketId }>;
  send(message: { id: SocketId; data: string }): Promise<unknown>;
  close(socket: { id: SocketId }): Promise<unknown>;
  addListener(
    event: "socketData",
    handler: (event: SocketDataEvent) => void,
  ): Promise<ListenerHandle>;
  addListener(
    event: "socketClose",
    handler: (event: SocketCloseEvent) => void,
  ): Promise<ListenerHandle>;
}

interface NativeSocketTransportOptions {
  readonly plugin: NativeSocketPlugin;
  readonly report?: ((line: string) => void) | undefined;
}

/** Reaches the servers from the phone app, over TCP sockets that its native part holds. */
export class NativeSocketTransport implements Transport {
  private readonly plugin: NativeSocketPlugin;
  private readonly report: (line: string) => void;
  private readonly open = new Map<SocketId, NativeSocketConnection>();
  private listeners: Promise<ListenerHandle[]> | null = null;

  constructor({ plugin, report = () => {} }: NativeSocketTransportOptions) {
    this.plugin = plugin;
    this.report = report;
  }

  async connect(options: ConnectOptions): Promise<TransportConnection> {
    const { host, port } = options;
    const timeoutMs = options.connectTimeoutMs ?? DEFAULT_CONNECT_TIMEOUT_MS;
    let id: SocketId;
    try {
      await this.attach();
      ({ id } = await this.plugin.connect({ host, port, timeoutMs }));
    } catch (cause) {
      throw new TransportError(`the native socket could not reach ${host}:${port}`, { cause });
    }
    if (this.open.has(id)) {
      this.plugin.close({ id }).catch(() => {});
      throw new TransportError(`the native socket plugin reused id ${id}, which is still open`);
    }
    const connection = new NativeSocketConnection(
      this.plugin,
      id,
      options.idleTimeoutMs ?? DEFAULT_IDLE_TIMEOUT_MS,
      () => this.open.delete(id),
    );
    this.open.set(id, connection);
    return connection;
  }

  /** Detaches from the plugin, for a host that tears the whole client down. */
  async dispose(): Promise<void> {
    const listeners = this.listeners;
    this.listeners = null;
    await removeAll((await listeners?.catch(() => null)) ?? []);
  }

  /** Listens to the plugin, once for all connections; the next one tries again when that fails. */
  private async attach(): Promise<void> {
    this.listeners ??= this.listen();
    const { listeners } = this;
    try {
      await listeners;
    } catch (error) {
      if (this.listeners === listeners) this.listeners = null;
      throw error;
    }
  }

  private async listen(): Promise<ListenerHandle[]> {
    const results = await Promise.allSettled([
      this.plugin.addListener("socketData", ({ id, data = "" }) => {
        const connection = this.open.get(id);
        if (connection) connection.receive(data);
        else this.report(`native socket ${id} delivered data after it was closed`);
      }),
      this.plugin.addListener("socketClose", ({ id, error }) => {
        this.open
          .get(id)
          ?.end(error ? new TransportError(`the native socket closed: ${error}`) : null);
      }),
    ]);
    const handles = results.flatMap((result) =>
      result.status === "fulfilled" ? result.value : [],
    );
    const refusal = results.find((result) => result.status === "rejected");
    if (!refusal) return handles;
    await removeAll(handles);
    throw refusal.reason;
  }
}

async function removeAll(handles: readonly ListenerHandle[]): Promise<void> {
  // One that can't be removed is going away with the plugin's host.
  await Promise.allSettled(handles.map((handle) => handle.remove()));
}

class NativeSocketConnection extends OpenStream {
  private readonly plugin: NativeSocketPlugin;
  private readonly id: SocketId;
  private readonly forget: () => void;
  /** Settles when every send so far has: the plugin must get them one after the other. */
  private lastSend: Promise<unknown> = Promise.resolve();

  constructor(plugin: NativeSocketPlugin, id: SocketId, idleTimeoutMs: number, forget: () => void) {
    super(idleTimeoutMs);
    this.plugin = plugin;
    this.id = id;
    this.forget = forget;
  }

  write(bytes: Uint8Array): void {
    if (this.closed) throw new TransportError("write on a closed connection");
    this.restartIdleTimer();
    const message = { id: this.id, data: toBase64(bytes) };
    this.lastSend = this.lastSend
      // A closed socket's id may already name another one.
      .then(() => (this.closed ? undefined : this.plugin.send(message)))
      .catch((cause) =>
        this.end(new TransportError("the native socket failed to send", { cause })),
      );
  }

  receive(data: string): void {
    this.restartIdleTimer();
    this.deliver(fromBase64(data));
  }

  end(error: TransportError | null): void {
    this.finish(error);
  }

  protected override finish(error: TransportError | null): void {
    if (!this.closed) this.forget();
    super.finish(error);
  }

  protected hangUp(): void {
    this.plugin.close({ id: this.id }).catch(() => {});
  }
}
