// Takes pictures of the world as players see it, to look at after a change to its drawing:
// `npm run pictures`. They show the village square of the sample world in both layouts, from all sides,
// from near and far, and from low and high up, and other places where drawing is difficult. Naming
// places limits them: `npm run pictures -- on-bridge edge`.
import { mkdir, mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { fileURLToPath } from "node:url";
import { chromium, type Page } from "playwright-core";
import { inWorld } from "../sample/content/land/squares";
import { startSampleWorld } from "../sample/SampleWorld";
import { buildPage } from "./buildPage";
import { findChromium } from "./chromium";
import { logIn } from "./logIn";

const PICTURES = fileURLToPath(new URL("../.local/pictures/", import.meta.url));
const LOADING_TIMEOUT = 60_000;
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

type View = readonly [name: string, ...steps: Step[]];

/** Each picture follows on the one before it. */
const SIDES: readonly View[] = [
  ["side-1"],
  ["side-2", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
  ["side-3", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
  ["side-4", hold("ArrowLeft", QUARTER_TURN_MILLIS)],
];
const HEIGHTS: readonly View[] = [
  ["low", hold("ArrowDown", FULL_TILT_MILLIS)],
  ["low-far", zoom(1)],
  ["high-far", hold("ArrowUp", FULL_TILT_MILLIS)],
  ["high-near", zoom(-1)],
  ["low-near", hold("ArrowDown", FULL_TILT_MILLIS)],
];

const FIXED = { name: "fixed", query: "", width: 820, height: 700 };
const RESIZABLE = { name: "resizable", query: "?resizable", width: 1280, height: 900 };

/** Tiles of the land. */
const SQUARE = { name: "square", x: 96, y: 95, plane: 0 };
const HOUSE = { name: "house", x: 87, y: 103, plane: 0 };
const ON_BRIDGE = { name: "on-bridge", x: 124, y: 96, plane: 0 };
const UNDER_BRIDGE = { name: "under-bridge", x: 124, y: 151, plane: 0 };
const ABOVE_GORGE = { name: "above-gorge", x: 130, y: 150, plane: 1 };
const EDGE = { name: "edge", x: 4, y: 100, plane: 0 };

const SERIES = [
  { place: SQUARE, layout: FIXED, views: [...SIDES, ...HEIGHTS] },
  { place: SQUARE, layout: RESIZABLE, views: [...SIDES, ...HEIGHTS] },
  ...[HOUSE, ON_BRIDGE, UNDER_BRIDGE, ABOVE_GORGE, EDGE].map((place) => ({
    place,
    layout: FIXED,
    views: SIDES,
  })),
];

const wanted = process.argv.slice(2);
const pageDir = await mkdtemp(join(tmpdir(), "vestrel-page-"));
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  await mkdir(PICTURES, { recursive: true });
  await buildFor(pageDir);
  for (const series of SERIES) {
    if (wanted.length === 0 || wanted.includes(series.place.name)) await takePictures(series);
  }
} finally {
  await browser.close();
  await rm(pageDir, { recursive: true });
}
console.log(PICTURES);

async function buildFor(folder: string): Promise<void> {
  const world = await startSampleWorld();
  await world.close();
  await buildPage(world.buildSettings, folder);
}

async function takePictures({ place, layout, views }: (typeof SERIES)[number]): Promise<void> {
  const { name, query, ...viewport } = layout;
  const arrival = { ...inWorld(place), plane: place.plane };
  const world = await startSampleWorld({ pageDir, arrival });
  const page = await browser.newPage({ viewport });
  await page.goto(world.url + query);
  await page.waitForFunction(() => window.__vestrelBoot?.ready_, null, {
    timeout: LOADING_TIMEOUT,
  });
  await logIn(page, world.account);
  await page.waitForFunction(() => window.vestrel?.maps().reason === "ready", null, {
    timeout: LOADING_TIMEOUT,
  });

  const game = page.locator("#game");
  await game.hover();
  for (const [view, ...steps] of views) {
    for (const step of steps) await step(page);
    await pause(SETTLING_MILLIS);
    await game.screenshot({ path: join(PICTURES, `${place.name}-${name}-${view}.png`) });
  }
  await page.close();
  await world.close();
}
