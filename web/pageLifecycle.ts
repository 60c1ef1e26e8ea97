// What happens when the player looks away from the page, leaves it, or comes back to it.
import type { CacheKeeper } from "./cacheKeeping";
import type { Host, PageHost } from "./host";
import { status } from "./page";

/** Saves the cache; a failure is told, and never gets in the way of the game. */
export async function saveCacheOrReport(cache: CacheKeeper): Promise<void> {
  try {
    await cache.save();
  } catch (error) {
    status(`the cache could not be saved: ${error}`);
  }
}

interface WatchedPage {
  readonly page: Pick<PageHost, "cache" | "saveSettings"> & {
    readonly boot: Pick<PageHost["boot"], "close">;
  };
  /** That of the moment. */
  readonly host: Pick<Host, "game">;
}

export function watchPage(games: WatchedPage): void {
  const { boot, cache, saveSettings } = games.page;
  document.addEventListener("visibilitychange", () => {
    if (document.visibilityState !== "hidden") return;
    // Some choices wait for others to be saved with, and this may be the end of the visit.
    saveSettings();
    saveCacheOrReport(cache);
  });
  window.addEventListener("pagehide", () => {
    // The page goes either way, so neither step may keep the other from closing its connection.
    attempt(() => {
      const { client, connection } = games.host.game;
      client?.detachSession();
      connection?.close();
    });
    attempt(() => boot.close());
  });
  window.addEventListener("pageshow", ({ persisted }) => {
    // The browser has brought back the page as it was left, with all its connections closed.
    if (persisted) location.reload();
  });
}

function attempt(step: () => void): void {
  try {
    step();
  } catch {
    // Nobody is left to tell.
  }
}
