// What the page's address asks for.
import type { LayoutMode } from "../src/ui/state/frameLayout";

export interface PageParameters {
  readonly mode: LayoutMode;
  /** Neither restore nor keep the cache on this visit. */
  readonly cold: boolean;
  readonly gl: boolean;
  readonly debug: boolean;
  /** Show the timing overlay. */
  readonly hud: boolean;
}

/** Reads the page's query; `native` says that the page runs inside the phone app. */
export function pageParameters(query: string, native: boolean): PageParameters {
  const parameters = new URLSearchParams(query);
  return {
    mode: layoutMode(parameters, native),
    cold: parameters.has("cold"),
    gl: parameters.has("gl"),
    debug: parameters.has("debug"),
    hud: parameters.has("hud"),
  };
}

function layoutMode(parameters: URLSearchParams, native: boolean): LayoutMode {
  const layout = parameters.get("layout");
  const resizable = parameters.has("resizable");
  if (layout === "mobile" || (native && layout === null && !resizable)) return "mobile";
  return resizable || layout === "resizable" ? "resizable" : "fixed";
}
