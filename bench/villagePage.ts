// Frames of the whole page: the sample world's village with the camera turning, in a window of each layout. What
// is measured runs in the browser, so unlike the other benchmarks this one needs no bundle.
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { type Browser, chromium } from "playwright-core";
import { type SampleWorld, startSampleWorld } from "../sample/SampleWorld";
import { buildPage } from "../tools/buildPage";
import { findChromium } from "../tools/chromium";
import { logIn } from "../tools/logIn";

/**
 * Everything but the query is handed to the browser as the viewport, so a new field here would end
 * up there too.
 */
const WINDOWS = [
  { query: "?resizable", width: 1904, height: 959 },
  { query: "", width: 765, height: 503 },
  { query: "?layout=mobile", width: 1065, height: 480 },
];
const WARM_UP_MILLIS = 3000;
/** As far back as the page's own figures go. */
const MEASURED_MILLIS = 5000;
/**
 * Holds for each wait by itself, not for the whole load.
 */
const LOADING = { timeout: 60_000 };

export async function measureVillage(): Promise<void> {
  const pageDir = await mkdtemp(join(tmpdir(), "vestrel-page-"));
  // The world comes before the page, because the build needs its settings; both use the same
  // directory.
  const world = await startSampleWorld({ pageDir, standStill: true });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    await buildPage(world.buildSettings, pageDir);
    // One window at a time, so that they don't slow each other down.
    for (const window of WINDOWS) await turnCamera(browser, world, window);
  } finally {
    // Runs after a failure too. The directory goes last, once the browser and the world that use
    // it are closed.
    await browser.close();
    await world.close();
    await rm(pageDir, { recursive: true });
  }
}

async function turnCamera(
  browser: Browser,
  world: SampleWorld,
  { query, ...viewport }: (typeof WINDOWS)[number],
): Promise<void> {
  const page = await browser.newPage({ viewport });
  await page.goto(world.url + query);
  // These callbacks run in the browser and can't see this module's variables. Until the page has
  // set its globals they answer undefined, which keeps the wait going.
  await page.waitForFunction(() => window.__vestrelBoot?.ready_, null, LOADING);
  await logIn(page, world.account);
  await page.waitForFunction(() => window.vestrel?.maps().reason === "ready", null, LOADING);
  // Never released, so the camera keeps turning until the page closes.
  await page.keyboard.down("ArrowLeft");
  // Eight seconds in all. The figures reach back over the last five, so the three of warming up
  // have dropped out of them.
  await pause(WARM_UP_MILLIS + MEASURED_MILLIS);
  const figures = await page.evaluate(() => window.vestrel?.performance());
  if (!figures) throw new Error("the page has no figures");
  const { frameMillis, framesRunPerSec, passes } = figures;
  console.log(
    `  ${viewport.width} x ${viewport.height}: median ${frameMillis.p50.toFixed(1)} ms, ` +
      `95th percentile ${frameMillis.p95.toFixed(1)} ms, of which the world ` +
      `${passes.world.p50.toFixed(1)} ms; ${framesRunPerSec.toFixed(0)} frames a second`,
  );
  await page.close();
}
