// What the player sees of the world, and how they look around in it.
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { expect, onTestFinished, test } from "vitest";
import { logIn } from "../../tools/logIn";
import { openGame, type Visit, visit } from "./play";

const MAPS_LOADED = 121;
const VIEW = { x: 4, y: 4, width: 512, height: 334 };
const HALF_TURN_MILLIS = 1900;

/** On the map, three tiles to the left of the player: nobody can stand between the pointer and the ground. */
const THREE_TILES_LEFT = { x: 614, y: 85 };
/** How far that is in the view, at the player's distance. */
const THREE_TILES = 160;

async function inTheWorld(): Promise<Visit> {
  const player = await visit();
  onTestFinished(() => player.close());
  const { page, world } = player;
  await openGame(player);
  // The form fades in.
  await page.waitForTimeout(1500);
  await logIn(page, world.account);
  await expect
    .poll(() => world.received.some(({ opcode }) => opcode === MAPS_LOADED), { timeout: 30_000 })
    .toBe(true);
  await page.waitForTimeout(500);
  return player;
}

async function picture(page: Page): Promise<PNG> {
  const url = await page.evaluate(
    () => document.querySelector<HTMLCanvasElement>("#game")?.toDataURL() ?? "",
  );
  return PNG.sync.read(Buffer.from(url.split(",")[1], "base64"));
}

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
  const { page } = await inTheWorld();
  const square = await look(page, isPaving);
  expect(square.share).toBeGreaterThan(0.3);
  expect(Math.abs(square.x - VIEW.width / 2)).toBeLessThan(60);
  expect((await look(page, isNothing)).share).toBeLessThan(0.01);

  // The stall and the well stand north of the square.
  expect((await look(page, isRoof)).y).toBeLessThan(VIEW.height / 2);
  await page.keyboard.press("ArrowLeft", { delay: HALF_TURN_MILLIS });
  await page.waitForTimeout(300);
  expect((await look(page, isRoof)).y).toBeGreaterThan(VIEW.height / 2);

  // A drag turns it back: two steps for each pixel, of which half a turn has 1024.
  await page.mouse.move(700, 200);
  await page.mouse.down({ button: "middle" });
  await page.waitForTimeout(100);
  await page.mouse.move(188, 200, { steps: 20 });
  await page.waitForTimeout(300);
  await page.mouse.up({ button: "middle" });
  expect((await look(page, isRoof)).y).toBeLessThan(VIEW.height / 2);

  for (let notch = 0; notch < 4; notch++) {
    await page.mouse.wheel(0, 100);
    await page.waitForTimeout(100);
  }
  expect((await look(page, isPaving)).share).toBeLessThan(0.9 * square.share);
});

test("the world moves past the player, who walks to where they clicked", async () => {
  const { page } = await inTheWorld();
  // A wizard's hat lies beside the player; somebody may stand before it for a while.
  const hat = async () => (await look(page, isHat)).x;
  const wholeHat = async () => (await look(page, isHat)).share > 0.002;
  await expect.poll(wholeHat, { timeout: 20_000 }).toBe(true);
  const before = await hat();
  await page.locator("#game").click({ position: THREE_TILES_LEFT });
  await expect
    .poll(async () => Math.abs((await hat()) - before - THREE_TILES), { timeout: 20_000 })
    .toBeLessThan(25);
});
