import type { Transport } from "../src/net/transport";
import { type Upstream, WebSocketTransport } from "../src/platform/browser/WebSocketTransport";
import {
  NATIVE_SOCKET_PLUGIN,
  type NativeSocketPlugin,
  NativeSocketTransport,
} from "../src/platform/native/NativeSocketTransport";
import { bootSurface, type Page, status } from "./page";

/** What the phone app tells the page that runs inside it. A plain browser has none. */
interface PhoneShell {
  isNativePlatform?(): boolean;
  getPlatform?(): string;
  /** The native plugins by name. */
  readonly Plugins?: Readonly<Record<string, unknown>>;
}

interface TransportChoiceOptions {
  readonly shell?: PhoneShell | null | undefined;
  readonly bridgeUrl: string;
  /** The game server. */
  readonly upstream: Upstream;
  /** The cache server, where it isn't the game server. */
  readonly ar5Upstream?: Upstream | undefined;
  readonly report?: ((line: string) => void) | undefined;
}

interface TransportChoice {
  readonly transport: Transport;
  /** One line for the player that says where the streams go. */
  readonly description: string;
  readonly native: boolean;
}

declare global {
  interface Window {
    /** Set by the phone app in its own web view. */
    VESTREL_SHELL?: PhoneShell;
  }
}

/** The transport for this page's configuration. */
export function openTransport(page: Page, shell: PhoneShell | undefined): TransportChoice {
  const { config, ar5Host, ar5Port } = page;
  const choice = chooseTransport({
    shell,
    bridgeUrl: bridgeAddress(config.bridgeUrl, location.href),
    upstream: { host: config.host, port: config.port },
    ar5Upstream: { host: ar5Host, port: ar5Port },
    report: status,
  });
  const kind = choice.native ? "native socket" : "websocket bridge";
  bootSurface()?.stage(`transport configured — ${kind}`);
  return choice;
}

/** A bridge given as a path is on the server that served the page. */
export function bridgeAddress(bridgeUrl: string, pageUrl: string): string {
  const { href, origin } = new URL(bridgeUrl, pageUrl);
  // The cache server's path is added behind the address, so a bare host must not end in a slash.
  return (href === `${origin}/` ? origin : href).replace(/^http/, "ws");
}

/** A page reaches the servers through the bridge; the phone app has sockets of its own. */
export function chooseTransport(options: TransportChoiceOptions): TransportChoice {
  const { shell, bridgeUrl, upstream, report } = options;
  const ar5Upstream = separateUpstream(upstream, options.ar5Upstream);
  const note = ar5Upstream ? ` (AR5 ${ar5Upstream.host}:${ar5Upstream.port})` : "";
  const destination = `${upstream.host}:${upstream.port}${note}`;

  if (shell?.isNativePlatform?.()) {
    return {
      transport: new NativeSocketTransport({ plugin: socketPlugin(shell), report }),
      description: `${destination} through the native socket`,
      native: true,
    };
  }
  return {
    transport: new WebSocketTransport({
      url: bridgeUrl,
      upstream,
      ...(ar5Upstream && { ar5: { url: `${bridgeUrl}/ar5`, upstream: ar5Upstream } }),
    }),
    description: `${destination} through ${bridgeUrl}`,
    native: false,
  };
}

function separateUpstream(game: Upstream, ar5: Upstream | undefined): Upstream | undefined {
  return ar5 && (ar5.host !== game.host || ar5.port !== game.port) ? ar5 : undefined;
}

function socketPlugin(shell: PhoneShell): NativeSocketPlugin {
  const plugin = shell.Plugins?.[NATIVE_SOCKET_PLUGIN];
  if (isSocketPlugin(plugin)) return plugin;
  const platform = shell.getPlatform?.() || "native";
  throw new Error(
    `the ${NATIVE_SOCKET_PLUGIN} plugin is not registered on this ${platform} build, ` +
      "and a WebView cannot open a TCP socket",
  );
}

function isSocketPlugin(plugin: unknown): plugin is NativeSocketPlugin {
  return (
    typeof plugin === "object" &&
    plugin !== null &&
    "connect" in plugin &&
    typeof plugin.connect === "function"
  );
}
