// The page around the client: what it shows when the start goes well, and when it can't.
import { afterAll, beforeAll, expect, test } from "vitest";
import { openGame, PATIENTLY, type Visit, visit } from "./play";

/**
 * The tests share this visit. Those that change a file or the size of the window open a page of
 * their own in its context and close it at the end, which leaves the player's page as it was.
 */
let player: Visit;
beforeAll(async () => {
  player = await visit();
});
afterAll(() => player?.close());

const CONFIGURATION = "assets/start-*.js";

/** Opens the page with one of its files changed. */
async function openChanged(file: string, change: (text: string) => string) {
  // The route is set on the new page alone and before it loads. It fetches the real answer and
  // replaces just the body, so status and headers stay those of the server. An empty file name
  // stands for the page itself.
  const page = await player.context.newPage();
  await page.route(player.world.url + file, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: change(await response.text()) });
  });
  await page.goto(player.world.url);
  return page;
}

test("loads to the login screen, paced at fifty ticks a second", async () => {
  await openGame(player);
  const { page } = player;
  expect(await page.locator("#boot").isVisible()).toBe(false);
  expect(await page.evaluate(() => window.__vestrelBoot?.stages.at(0))).toBe("WebView loaded");
  expect(await page.evaluate(() => window.__vestrelLoadFailure)).toBeUndefined();

  // Reads the running total of ticks, so a pace comes from the difference between two readings.
  const ticks = () => page.evaluate(() => window.vestrel?.performance().totals.logicCycles ?? 0);
  const pace = async () => {
    // Divides by the time that has really passed, as a wait of 1000 ms may last longer: 52 ticks
    // in 1040 ms are still 50 a second.
    const [start, before] = [performance.now(), await ticks()];
    await page.waitForTimeout(1000);
    return ((await ticks()) - before) / ((performance.now() - start) / 1000);
  };
  // A busy machine loses some now and then.
  const keepsPace = async () => Math.abs((await pace()) - 50) < 5;
  // One measured second between 45 and 55 ticks is enough; slower ones are tried again for as long
  // as the polling lasts.
  await expect.poll(keepsPace, PATIENTLY).toBe(true);
});

test("fills the page with the resizable canvas", async () => {
  const page = await player.context.newPage();
  await page.setViewportSize({ width: 1400, height: 900 });
  await page.goto(`${player.world.url}?resizable`);
  // The status need not be visible, only present with another text than the one it starts with.
  await page.locator("#status").filter({ hasNotText: "starting…" }).waitFor({ state: "attached" });
  // The height of the window less that of the body: above 0 would be an empty strip, below 0 a
  // page taller than its window.
  const room = await page.evaluate(
    () => document.documentElement.clientHeight - document.body.getBoundingClientRect().height,
  );
  expect(room).toBe(0);
  await page.close();
});

// Runs for the fixed and for the resizable canvas; %j puts quotes around the query, so the empty
// one can be seen in the test's name.
test.each(["", "?resizable"])("shows the canvas of the page %j pixel by pixel", async (query) => {
  const page = await player.context.newPage();
  await page.goto(player.world.url + query);
  await page.locator("#status").filter({ hasNotText: "starting…" }).waitFor({ state: "attached" });
  // The width and height of a canvas count its own pixels, clientWidth and clientHeight those of
  // the layout. Where they are equal, nothing is scaled. The overflow is what would have to be
  // scrolled to, across and down.
  const { pixels, shown, lines, overflow } = await page.evaluate(() => {
    const canvas = document.getElementById("game") as HTMLCanvasElement;
    const root = document.documentElement;
    return {
      pixels: [canvas.width, canvas.height],
      shown: [canvas.clientWidth, canvas.clientHeight],
      lines: document.querySelector("footer")?.clientWidth,
      overflow: [root.scrollWidth - root.clientWidth, root.scrollHeight - root.clientHeight],
    };
  });
  expect(shown).toEqual(pixels);
  expect(lines).toBe(pixels[0]);
  expect(overflow).toEqual([0, 0]);
  await page.close();
});

test("refuses a production host without consent, and never starts the client", async () => {
  // The capitals in the host show that the comparison must not depend on case. If the text to
  // replace were not in the script, it would stay as it is, and the wait for the message would run
  // out.
  const page = await openChanged(CONFIGURATION, (script) =>
    script.replace('"host":"localhost"', '"host":"Play.Vestrel.example"'),
  );
  const failure = page.locator("#boot-error");
  await failure.filter({ hasText: "points at PRODUCTION (Play.Vestrel.example)" }).waitFor();
  expect(await page.locator("#boot-stage").textContent()).toBe("startup failed — see below");
  expect(await page.evaluate(() => window.vestrel)).toBeUndefined();
  await page.close();
});

test("says that no server is configured", async () => {
  const page = await openChanged(CONFIGURATION, (script) =>
    script.replace('"host":"localhost"', '"host":""'),
  );
  expect(await page.evaluate(() => window.__vestrelBoot?.host)).toBe("(none configured)");
  expect(player.log.join("\n")).not.toContain("FAIL");
  await page.locator("#boot-log").filter({ hasText: "WebView loaded" }).waitFor();
  expect(await page.locator("#boot-error").isVisible()).toBe(true);
  await page.close();
});

test("says that the bundle is missing", async () => {
  // The empty name changes the page itself: its main script now points to a file that doesn't
  // exist.
  const page = await openChanged("", (html) => html.replace(/assets\/index-[^"]+\.js/, "gone.js"));
  await page.locator("#boot-error").filter({ hasText: "failed to load or parse" }).waitFor();
  await page.close();
});

test("keeps the last forty stages, and shows an uncaught failure over the game", async () => {
  const page = await player.context.newPage();
  // Without the bundle no client starts, so no stages of its own mix with those that the test
  // adds.
  await page.route("**/assets/index-*.js", (route) => route.abort());
  await page.goto(player.world.url);
  await page.evaluate(() => {
    const boot = window.__vestrelBoot;
    if (!boot) return;
    // The aborted bundle counts as a failed start, and this takes that mark away before the stages
    // are added.
    boot.failed = false;
    // One more than is kept: the stages 2 to 41 remain, which are forty. The progress below adds
    // none to them, and its 150 is shown as 100%.
    for (let stage = 1; stage <= 41; stage++) boot.stage(`stage ${stage}`);
    boot.progress(150, "Initialising Archives");
  });
  const stages = await page.evaluate(() => window.__vestrelBoot?.stages);
  expect(stages).toHaveLength(40);
  expect(stages?.[0]).toBe("stage 2");
  expect(await page.locator("#boot-stage").textContent()).toBe("Initialising Archives — 100%");

  await page.evaluate(() => {
    window.__vestrelBoot?.ready();
    // Nobody handles this rejection, so it reaches the page as an uncaught one. It has to bring
    // back the boot panel, although ready() has already been called.
    Promise.reject(new Error("lost in the dark"));
  });
  await page.locator("#boot-error").filter({ hasText: "lost in the dark" }).waitFor();
  expect(await page.locator("#boot").isVisible()).toBe(true);
  await page.close();
});

test("shows that the server has a newer build", async () => {
  const page = await player.context.newPage();
  // The made-up id differs from that of the running build, which is what makes the page call
  // itself stale.
  await page.route("**/version.json", (route) =>
    route.fulfill({ json: { id: "another", label: "build 2 · #7" } }),
  );
  await page.goto(player.world.url);
  await page.locator("#build-stale").filter({ hasText: "refresh (build 2 · #7)" }).waitFor();
  await page.close();
});

test("starts anew when the browser brings the page back as it was left", async () => {
  await openGame(player);
  const { page } = player;
  // Listens before the events are sent, since the reload they cause might otherwise be over before
  // anyone waits for it.
  const loaded = page.waitForEvent("load");
  await page.evaluate(() => {
    // With persisted set, these two events are what a page sees when it goes into the back/forward
    // cache and returns from it.
    dispatchEvent(new PageTransitionEvent("pagehide", { persisted: true }));
    dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
  });
  await loaded;
});

test("answers 404 for what doesn't exist, never the page itself", async () => {
  // A file, a file in folders and a folder. Servers for single-page apps often answer such paths
  // with the page and status 200, which would hide a missing file. The path given to expect names
  // the one that failed.
  for (const path of ["nothing.png", "resources/darktheme/1.png", "nowhere/"]) {
    expect((await fetch(player.world.url + path)).status, path).toBe(404);
  }
});
