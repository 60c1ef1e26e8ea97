// What the player sees of the world, and how they look around in it.
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { picture } from "./picture";
import { frames, inTheWorld, PATIENTLY, ticks } from "./play";
import { click, THREE_TILES_LEFT } from "./pointer";

const VIEW = { x: 4, y: 4, width: 512, height: 334 };
/** What the camera needs to catch up with the pointer. */
const DRAG_TICKS = 15;

/** How far that is in the view, at the player's distance. */
const THREE_TILES = 160;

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
const isHat = ([red, green, blue]: Colour) => blue > 60 && blue > 1.4 * red && red > 1.08 * green;
const isNothing = (colour: Colour) => colour.every((part) => part === 0);

test("the player stands in the village square, and the camera turns around them", async () => {
  const player = await inTheWorld();
  const { page } = player;
  const pavedShare = async () => (await look(page, isPaving)).share;
  await expect.poll(pavedShare, PATIENTLY).toBeGreaterThan(0.3);
  const square = await look(page, isPaving);
  expect(Math.abs(square.x - VIEW.width / 2)).toBeLessThan(60);
  expect((await look(page, isNothing)).share).toBeLessThan(0.01);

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
  const player = await inTheWorld();
  // A wizard's hat lies beside the player.
  const hat = () => look(player.page, isHat);
  await expect.poll(async () => (await hat()).share, PATIENTLY).toBeGreaterThan(0.002);
  const before = (await hat()).x;
  await click(player, THREE_TILES_LEFT);
  const moved = async () => Math.abs((await hat()).x - before - THREE_TILES);
  await expect.poll(moved, PATIENTLY).toBeLessThan(25);
});
