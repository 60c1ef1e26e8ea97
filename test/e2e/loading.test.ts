// The cache's way into the browser, and what later visits need of the network.
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { requestsMade, settle, TABLES } from "./cacheTraffic";
import { atLoginScreen, frames, openGame, visit } from "./play";

// Three loads of the game share one player, and so one browser storage. The count of requests
// tells them apart: more than TABLES with no cache, exactly TABLES once it is stored, and more
// than TABLES again after the damage.
test("a second visit downloads only the tables, and a damaged group is fetched again", async () => {
  const player = await atLoginScreen();
  const { page, log } = player;
  expect(log).toContain("[vestrel] cache is cold — the archives will be downloaded");
  expect(await requestsMade(page)).toBeGreaterThan(TABLES);
  await settle(page);

  await openGame(player);
  expect(log.some((line) => line.startsWith("[vestrel] cache restored: "))).toBe(true);
  expect(await requestsMade(page)).toBe(TABLES);

  // IndexedDB belongs to the origin, so this plain file of the same server reaches the stored
  // cache while no client runs beside it. The next openGame then starts on the damaged bytes.
  await page.goto(`${player.world.url}version.json`);
  await damageStoredCache(page);
  await openGame(player);
  expect(await requestsMade(page)).toBeGreaterThan(TABLES);
});

/** Flips a byte in the middle of every sector's data. */
function damageStoredCache(page: Page): Promise<void> {
  return page.evaluate(async () => {
    // Turns an IndexedDB request into a promise. The transaction stays open across the awaits
    // below because each one waits only for a request of its own; waiting for anything else in
    // between would let it commit, and the put would throw.
    const done = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const database = await done(indexedDB.open("vestrel-cache"));
    const files = database.transaction("files", "readwrite").objectStore("files");
    const bytes: Uint8Array = await done(files.get("cache_data.bin#0"));
    // Sectors are 520 bytes apart, so the bytes hit are 300, 820, 1340 and so on, each at offset
    // 300 of its sector. XOR with 1 changes a byte whatever its value was.
    for (let at = 300; at < bytes.length; at += 520) bytes[at] ^= 1;
    await done(files.put(bytes, "cache_data.bin#0"));
    // Closing waits for the running transaction, so the put is not lost.
    database.close();
  });
}

test("goes on after a connection that broke in the middle of a group", async () => {
  const { page } = await atLoginScreen({ faults: { cut: { stream: "cache", after: 20_000 } } });
  // A second socket shows that the client has connected again after the cut.
  expect(await page.evaluate(() => window.vestrel?.ar5().sockets)).toBeGreaterThan(1);
});

test.each([
  ["is full", "The cache server is full, trying again"],
  ["is gone", "The cache server can't be reached, trying again"],
])("says that the cache server %s, and goes on once it is back", async (state, words) => {
  const player = await visit();
  onTestFinished(() => player.close());
  const { page, world } = player;
  let gone = state === "is gone";
  if (!gone) world.faults.refuseCache = 7;
  // The handler reads the variable at each new connection, so setting it to false further down is
  // enough to let the client's next attempt through. It has to be in place before the page loads,
  // or the first socket would slip past it.
  await page.routeWebSocket(/bridge/, (socket) => {
    if (gone) socket.close({ code: 1011 });
    else socket.connectToServer();
  });
  await page.goto(world.url);
  await page.locator("#boot-stage").filter({ hasText: words }).waitFor();
  gone = false;
  world.faults.refuseCache = null;
  await page.waitForFunction(() => window.__vestrelBoot?.ready_);
});

test("tells the player, once, that the cache server has turned the client away", async () => {
  const player = await visit({ faults: { refuseCache: 48 } });
  onTestFinished(() => player.close());
  const reason = "the client crashed: sessionexpired";
  await expect(openGame(player)).rejects.toThrow(reason);
  // The count below is taken once and doesn't wait, so a repeated report needs this time to turn
  // up first.
  await frames(player.page, 10);
  expect(player.log.filter((line) => line === `[vestrel] ${reason}`)).toHaveLength(1);
});

test("a cold visit keeps nothing", async () => {
  const player = await atLoginScreen({}, "?cold");
  await openGame(player);
  expect(player.log).toContain("[vestrel] cache is cold — the archives will be downloaded");
});
