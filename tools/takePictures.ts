// Takes pictures of the world as players see it, to look at after a change to its drawing:
// `npm run pictures`. They show the village of the sample world in both layouts, from all sides, from
// near and far, and from low and high up.
import { mkdir, mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { fileURLToPath } from "node:url";
import { chromium, type Page } from "playwright-core";
import { startSampleWorld } from "../sample/SampleWorld";
import { buildPage } from "./buildPage";
import { findChromium } from "./chromium";
import { logIn } from "./logIn";

const PICTURES = fileURLToPath(new URL("../.local/pictures/", import.meta.url));
const MAPS_LOADED = 121;
const LOADING_TIMEOUT = 60_000;
/** The login form fades in. */
const FORM_MILLIS = 1500;
/** What a held arrow key needs for a quarter turn, and to tilt the camera all the way. */
const QUARTER_TURN_MILLIS = 960;
const FULL_TILT_MILLIS = 1500;
/** The camera glides on for a while. */
const SETTLING_MILLIS = 600;
/** More notches than there are between the nearest and the farthest zoom. */
const ALL_NOTCHES = 16;
const NOTCH = 100;

type Step = (page: Page) => Promise<void>;

const hold =
  (key: string, millis: number): Step =>
  (page) =>
    page.keyboard.press(key, { delay: millis });

const zoom =
  (direction: number): Step =>
  async (page) => {
    for (let notch = 0; notch < ALL_NOTCHES; notch++) {
      await page.mouse.wheel(0, direction * NOTCH);
      await pause(50);
    }
  };

/** Each picture follows on the one before it. */
const VIEWS: readonly (readonly [name: string, ...steps: Step[]])[] = [
  ["side-1"],
  ["side-2", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
  ["side-3", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
  ["side-4", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
  ["low", hold("ArrowDown", FULL_TILT_MILLIS)],
  ["low-far", zoom(1)],
  ["high-far", hold("ArrowUp", FULL_TILT_MILLIS)],
  ["high-near", zoom(-1)],
  ["low-near", hold("ArrowDown", FULL_TILT_MILLIS)],
];

const LAYOUTS = [
  { name: "fixed", query: "", width: 820, height: 700 },
  { name: "resizable", query: "?resizable", width: 1280, height: 900 },
];

const pageDir = await mkdtemp(join(tmpdir(), "vestrel-page-"));
const world = await startSampleWorld({ pageDir });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  await buildPage(world.buildSettings, pageDir);
  await mkdir(PICTURES, { recursive: true });
  for (const layout of LAYOUTS) await takePictures(layout);
} finally {
  await browser.close();
  await world.close();
  await rm(pageDir, { recursive: true });
}
console.log(PICTURES);

async function takePictures({ name, query, ...viewport }: (typeof LAYOUTS)[number]): Promise<void> {
  const page = await browser.newPage({ viewport });
  await page.goto(world.url + query);
  await page.waitForFunction(() => window.__vestrelBoot?.ready_, null, {
    timeout: LOADING_TIMEOUT,
  });
  await pause(FORM_MILLIS);
  await logIn(page, world.account);
  await page.locator("#status").filter({ hasText: "screen game" }).waitFor();
  await mapLoaded();

  const game = page.locator("#game");
  await game.hover();
  for (const [view, ...steps] of VIEWS) {
    for (const step of steps) await step(page);
    await pause(SETTLING_MILLIS);
    await game.screenshot({ path: join(PICTURES, `${name}-${view}.png`) });
  }
  await page.close();
}

/** The client tells the server when it has the map. */
async function mapLoaded(): Promise<void> {
  const end = Date.now() + LOADING_TIMEOUT;
  while (!world.received.some(({ opcode }) => opcode === MAPS_LOADED)) {
    if (Date.now() > end) throw new Error("the client didn't load the map");
    await pause(100);
  }
}
