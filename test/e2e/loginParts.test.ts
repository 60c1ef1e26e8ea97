// What only a real browser has of the login, bundled as the page is.
import { type Browser, chromium, type Page } from "playwright-core";
import { build } from "vite";
import { afterAll, beforeAll, expect, test } from "vitest";

/**
 * Nothing has to listen here, as the route below answers from memory. Browsers treat localhost as
 * a secure context even over plain http, and Web Crypto is to be had only in such a context.
 */
const ADDRESS = "http://localhost/";

/**
 * One browser and one page serve all the tests here, so what a test leaves on the page is still
 * there for the next.
 */
let browser: Browser;
let page: Page;

// The route must stand before the page is opened, since the first request already needs it.
beforeAll(async () => {
  const files = await bundle();
  browser = await chromium.launch({ executablePath: "/usr/bin/chromium" });
  page = await browser.newPage();
  await page.context().route(`${ADDRESS}**`, (route) => {
    const path = route.request().url().slice(ADDRESS.length);
    const script = files.get(path);
    if (path === "") {
      return route.fulfill({
        contentType: "text/html",
        body: '<script type="module" src="./entry.js"></script>',
      });
    }
    return script === undefined
      ? route.fulfill({ status: 404 })
      : route.fulfill({ contentType: "text/javascript", body: script });
  });
  await page.goto(ADDRESS);
  // The bundle sets this in its last statement, so once it is there the whole module has run.
  await page.waitForFunction(() => window.loginParts);
});

// The browser is undefined if the bundling or the launch has failed.
afterAll(() => browser?.close());

/**
 * Builds in memory, without writing to disk, and gives the text of each output under its file
 * name. The fixed name of the entry is the one that the page above asks for.
 */
async function bundle(): Promise<Map<string, string>> {
  const result = await build({
    configFile: false,
    logLevel: "error",
    base: "./",
    publicDir: false,
    build: {
      write: false,
      rolldownOptions: {
        input: `${import.meta.dirname}/loginParts.ts`,
        output: { entryFileNames: "entry.js" },
      },
    },
  });
  // Vite may return one output, a list of them or a watcher. The first two are made alike by
  // flat(), and a watcher, which has no output, adds nothing.
  const outputs = [result].flat().flatMap((built) => ("output" in built ? built.output : []));
  return new Map(
    outputs.map((file) => [file.fileName, file.type === "chunk" ? file.code : `${file.source}`]),
  );
}

test("the proof of work runs on its worker while the page goes on drawing", async () => {
  const result = await page.evaluate(async () => {
    const fallbacks: string[] = [];
    const solve = window.loginParts.solveProofOfWorkOnWorker({
      onFallback: (...why) => void fallbacks.push(why.join(": ")),
    });
    let frames = 0;
    let running = true;
    // Asks for the next frame for as long as the solving lasts. Work on the page's own thread
    // would hold these callbacks back, and the count would stay low.
    const count = () => {
      frames++;
      if (running) requestAnimationFrame(count);
    };
    requestAnimationFrame(count);
    const nonce = await solve(-1n, 20);
    running = false;
    return { nonce: `${nonce}`, fallbacks, frames };
  });
  // Compares only the fields named here, so the number of frames, which varies, gets its own lower
  // bound. An empty list of fallbacks means that none was reported.
  expect(result).toMatchObject({ nonce: "3602159", fallbacks: [] });
  expect(result.frames).toBeGreaterThan(5);
});

test("saved passwords are sealed with a key of the browser", async () => {
  const opened = await page.evaluate(async () => {
    // Sealing and opening each ask for the vault anew, so the key has to last from one call to the
    // next.
    const sealed = await window.loginParts.passwordVault().seal("hunter2");
    return [sealed, await window.loginParts.passwordVault().open(sealed)];
  });
  expect(opened).toEqual([expect.not.stringContaining("hunter2"), "hunter2"]);
});

test("the captcha prompt gives the trimmed answer and keeps its keys from the game", async () => {
  // Opens the prompt and returns at once, so that the test can press keys while it is open; the
  // answer is awaited afterwards. Each run has its own list of the keys that reached the window.
  const ask = () =>
    page.evaluate(async () => {
      const keys: string[] = [];
      const listen = (event: KeyboardEvent) => void keys.push(event.key);
      window.addEventListener("keydown", listen);
      const answer = await window.loginParts.solveCaptcha(new Uint8Array(0));
      window.removeEventListener("keydown", listen);
      return { answer, keys };
    });

  const typed = ask();
  // An Enter on mere spaces must not answer. The prompt stays open, the field goes on to "  a b ",
  // and the second Enter gives "a b".
  await page.keyboard.type("  ");
  await page.keyboard.press("Enter");
  await page.keyboard.type("a b ");
  await page.keyboard.press("Enter");
  expect(await typed).toEqual({ answer: "a b", keys: [] });

  const cancelled = ask();
  // With the focus on the button, Enter has to cancel, not submit.
  await page.getByText("Cancel").focus();
  await page.keyboard.press("Enter");
  expect(await cancelled).toEqual({ answer: null, keys: [] });

  const escaped = ask();
  // Without this wait the Escape could come before the prompt is there to take it.
  await page.getByAltText("captcha").waitFor();
  await page.keyboard.press("Escape");
  expect(await escaped).toEqual({ answer: null, keys: [] });
  expect(await page.locator(".captcha-overlay").count()).toBe(0);
});
