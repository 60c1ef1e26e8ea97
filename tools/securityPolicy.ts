// What the page may load and reach: its own files and the bridge. Written into the page, so that it
// holds wherever that is served; a server that sends the same or a looser policy changes nothing.
import type { PageConfig } from "../src/client/pageConfig";

export function securityPolicy({ bridgeUrl }: Pick<PageConfig, "bridgeUrl">): string {
  const rules = {
    "default-src": ["'none'"],
    // The second lets the compiled fills run, and nothing else.
    "script-src": ["'self'", "'wasm-unsafe-eval'"],
    "worker-src": ["'self'"],
    "style-src": ["'self'"],
    // The second is the picture of a captcha.
    "img-src": ["'self'", "blob:"],
    "connect-src": ["'self'", ...otherServer(bridgeUrl)],
    "base-uri": ["'none'"],
    "form-action": ["'none'"],
  };
  return Object.entries(rules)
    .map(([rule, sources]) => `${rule} ${sources.join(" ")}`)
    .join("; ");
}

/** The bridge's server, unless the bridge is a path on the page's own. */
function otherServer(bridgeUrl: string): string[] {
  if (!URL.canParse(bridgeUrl)) return [];
  const { protocol, host } = new URL(bridgeUrl);
  const scheme = protocol.replace("http", "ws");
  // A policy has no form for such an address.
  return [host.startsWith("[") ? scheme : `${scheme}//${host}`];
}
