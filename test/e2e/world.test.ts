// What the player sees of the world, and how they look around in it.
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { picture } from "./picture";
import { frames, inTheWorld, PATIENTLY, ticks } from "./play";
import { click, offers, reads, THREE_TILES_LEFT } from "./pointer";
import { BOLD, placeOfText, REGULAR } from "./textOnScreen";
import { type Area, changesIn, coloursIn } from "./view";

const VIEW = { x: 4, y: 4, width: 512, height: 334 };
/** What the camera needs to catch up with the pointer. */
const DRAG_TICKS = 15;

/** How far that is in the view, at the player's distance. */
const THREE_TILES = 160;

const YELLOW = 0xffff00;
const WHITE = 0xffffff;
const MENU = 0xc6b895;

type Colour = readonly [red: number, green: number, blue: number];

/** The middle of everything in the 3D view that has such a colour, and its share of the view. */
async function look(page: Page, isWanted: (colour: Colour) => boolean) {
  const { data, width } = await picture(page);
  let count = 0;
  let sumX = 0;
  let sumY = 0;
  for (let y = 0; y < VIEW.height; y++) {
    for (let x = 0; x < VIEW.width; x++) {
      const at = 4 * ((y + VIEW.y) * width + x + VIEW.x);
      if (!isWanted([data[at], data[at + 1], data[at + 2]])) continue;
      count++;
      sumX += x;
      sumY += y;
    }
  }
  return { share: count / (VIEW.width * VIEW.height), x: sumX / count, y: sumY / count };
}

const isPaving = ([red, green, blue]: Colour) =>
  red > 60 && Math.abs(red - green) < 12 && Math.abs(green - blue) < 16;
const isRoof = ([red, green, blue]: Colour) => red > 80 && red > 1.5 * green && red > 1.5 * blue;
const isNothing = (colour: Colour) => colour.every((part) => part === 0);

const TRAINER: Area = { x: 235, y: 278, width: 60, height: 58 };
const CAT: Area = { x: 115, y: 246, width: 60, height: 46 };

/** Where its body stays, whatever its tail and its head do. */
const BODY = { from: 14, to: 39 };

/** How many dark pixels it has there, and how many beside it, where the paving has none. */
async function cat(page: Page) {
  const colours = await coloursIn(page, CAT);
  const found = { body: 0, beside: 0 };
  for (let at = 0; at < colours.length; at += 3) {
    if (Math.max(...colours.slice(at, at + 3)) >= 75) continue;
    const x = (at / 3) % CAT.width;
    found[x >= BODY.from && x < BODY.to ? "body" : "beside"]++;
  }
  return found;
}

/** The trainer breathes, and a spell makes the cat fade. */
async function othersLive(page: Page): Promise<void> {
  const trainer = await coloursIn(page, TRAINER);
  await expect.poll(() => changesIn(page, TRAINER, trainer), PATIENTLY).toBeGreaterThan(10);
  let beside = 0;
  const dark = async () => {
    const found = await cat(page);
    beside = Math.max(beside, found.beside);
    return found.body;
  };
  await expect.poll(dark, PATIENTLY).toBeGreaterThan(90);
  await expect.poll(dark, PATIENTLY).toBeLessThan(30);
  expect(beside).toBeLessThan(5);
}

test("the player stands among others in the village square, and the camera turns around them", async () => {
  const player = await inTheWorld();
  const { page } = player;
  const pavedShare = async () => (await look(page, isPaving)).share;
  await expect.poll(pavedShare, PATIENTLY).toBeGreaterThan(0.3);
  const square = await look(page, isPaving);
  expect(Math.abs(square.x - VIEW.width / 2)).toBeLessThan(60);
  expect((await look(page, isNothing)).share).toBeLessThan(0.01);
  await othersLive(page);

  // The stall and the well stand north of the square.
  const roofs = () => expect.poll(async () => (await look(page, isRoof)).y, PATIENTLY);
  await roofs().toBeLessThan(VIEW.height / 2);
  // A drag turns the camera by two steps for each pixel, of which half a turn has 1024.
  await page.mouse.move(700, 200);
  await page.mouse.down({ button: "middle" });
  await frames(page, 2);
  await page.mouse.move(188, 200, { steps: 20 });
  await ticks(page, DRAG_TICKS);
  await page.mouse.up({ button: "middle" });
  await roofs().toBeGreaterThan(VIEW.height / 2);

  await page.keyboard.down("ArrowLeft");
  await roofs().toBeLessThan(VIEW.height / 2);
  await page.keyboard.up("ArrowLeft");

  await frames(page, 2);
  const before = await pavedShare();
  for (let notch = 0; notch < 4; notch++) {
    await page.mouse.wheel(0, 100);
    await frames(page, 2);
  }
  await expect.poll(pavedShare, PATIENTLY).toBeLessThan(0.9 * before);
});

test("the world moves past the player, who walks to where they clicked", async () => {
  const player = await inTheWorld({ arrival: { ...inWorld({ x: 98, y: 118 }), plane: 0 } });
  const companion = async () =>
    (await placeOfText(player.page, "Companion", YELLOW, REGULAR))?.x ?? Number.NaN;
  await expect.poll(companion, PATIENTLY).toBeGreaterThan(0);
  const before = await companion();
  await click(player, THREE_TILES_LEFT);
  const moved = async () => Math.abs((await companion()) - before - THREE_TILES);
  await expect.poll(moved, PATIENTLY).toBeLessThan(25);

  // It is dressed like the traveller whom it follows.
  const body = { x: (await companion()) + 30, y: 166 };
  await offers(player, body, "/ 1 more option", WHITE);
  await click(player, body, "right");
  await reads(player, "Equipment", MENU, BOLD);
});
