// The page around the client: its configuration, its elements, and the one way to report progress.
import type { BootSurface, BuildStamp } from "../src/client/bootSurface";
import type { PageConfig } from "../src/client/pageConfig";
import { isProductionHost } from "./productionHosts";

export interface Page {
  readonly config: PageConfig;
  readonly ar5Host: string;
  readonly ar5Port: number;
  readonly pageBuild: BuildStamp | null;
  readonly canvas: HTMLCanvasElement;
  readonly statusLine: HTMLElement | null;
}

/** The boot surface's driver; a page without one runs just as well. */
export function bootSurface(): BootSurface | undefined {
  return window.__vestrelBoot;
}

/** Reports what the client is doing: to the player, on the boot surface and in the console. */
export function status(message: string): void {
  const line = document.getElementById("status");
  if (line) line.textContent = message;
  bootSurface()?.stage(message);
  console.log(`[vestrel] ${message}`);
}

/** Takes stock of the page, and refuses to go on against a production host without consent. */
export function openPage(): Page {
  const config = window.VESTREL_CONFIG;
  const canvas = document.getElementById("game");
  if (!config) throw new Error("[vestrel] the page carries no configuration");
  if (!(canvas instanceof HTMLCanvasElement)) throw new Error("[vestrel] the page has no canvas");
  const page: Page = {
    config,
    ...cacheUpstream(config),
    pageBuild: window.__VESTREL_BUILD__ ?? null,
    canvas,
    statusLine: document.getElementById("status"),
  };
  bootSurface()?.stage("client bundle loaded");
  const refusal = productionRefusal(config, location.href);
  if (refusal) {
    status(refusal);
    bootSurface()?.fail(refusal);
    throw new Error(`[vestrel] ${refusal}`);
  }
  return page;
}

/** The cache server is the game server unless the configuration names another. */
export function cacheUpstream(config: PageConfig): { ar5Host: string; ar5Port: number } {
  const { ar5Host = "", ar5Port = 0 } = config;
  return {
    ar5Host: ar5Host.trim() === "" ? config.host : ar5Host,
    ar5Port: ar5Port > 0 ? ar5Port : config.port,
  };
}

/**
 * Why this configuration may not run on the page at `pageUrl`, or null when it may. In a browser it is
 * the bridge that decides which server is reached, whatever host the configuration names.
 */
export function productionRefusal(config: PageConfig, pageUrl: string): string | null {
  const bridge = new URL(config.bridgeUrl, pageUrl).hostname;
  const host = [config.host, cacheUpstream(config).ar5Host, bridge].find(isProductionHost);
  if (host === undefined || config.allowProduction === true) return null;
  return (
    `development server not configured — this bundle points at PRODUCTION (${host}) without ` +
    "production consent. Rebuild it with an explicit development host (for the emulator, for a " +
    "device, or the development page server's local default), or pass the build's " +
    "allow-production option if you own that server."
  );
}
