// What players set acts at once, and is there again at the next visit, unless the browser has damaged it.
import { expect, test } from "vitest";
import { SETTINGS_KEY } from "../../web/playerFiles";
import { enter, inTheWorld, openGame, PATIENTLY, type Visit } from "./play";
import { choose, click, reads } from "./pointer";
import { BOLD, placeOfText } from "./textOnScreen";
import { type Area, changesIn, coloursIn } from "./view";

const OPTIONS_TAB = { x: 659, y: 484 };
const ALL_SETTINGS = { x: 643, y: 423 };
const LAST_TABS = { x: 380, y: 159 };
const OLD_WALNUT = { x: 312, y: 197 };
const PAINTED_HIT_MARKS = { x: 40, y: 290 };
const STRAW_MAN = { x: 385, y: 240 };
const GOLD = 0xffd98c;
const YELLOW = 0xffff00;
const PALE = 0xfef0d8;

/** The old frame has a tab there, and the new one has none. */
const LAST_TAB: Area = { x: 734, y: 474, width: 20, height: 20 };

/** Whether a painted mark is to be seen: its number, on a stroke of red. Plain marks have another colour. */
async function paintedHit({ page }: Visit): Promise<boolean> {
  for (const damage of "12345") {
    const place = await placeOfText(page, damage, PALE);
    if (!place) continue;
    const { x, y } = place;
    const stroke = await coloursIn(page, { x: x - 8, y: y - 2, width: 24, height: 12 });
    const reds = stroke.filter((red, at) => at % 3 === 0 && red > 1.8 * stroke[at + 1]);
    if (reds.length > 100) return true;
  }
  return false;
}

test("a player's frame of the screen and hit marks are there at the next visit", async () => {
  const player = await inTheWorld();
  const { page } = player;
  const walnut = await coloursIn(page, LAST_TAB);
  const looksAsAtFirst = () => changesIn(page, LAST_TAB, walnut).then((changes) => changes < 40);
  await chooseLooks(player);
  await expect.poll(looksAsAtFirst, PATIENTLY).toBe(false);

  await visitAgain(player);
  expect(await looksAsAtFirst()).toBe(false);
  await choose(player, STRAW_MAN, "Straw man", YELLOW);
  await expect.poll(() => paintedHit(player), PATIENTLY).toBe(true);

  await page.evaluate((key) => localStorage.setItem(key, "damaged"), SETTINGS_KEY);
  await visitAgain(player);
  expect(await looksAsAtFirst()).toBe(true);
});

async function chooseLooks(player: Visit): Promise<void> {
  await click(player, OPTIONS_TAB);
  await click(player, ALL_SETTINGS);
  await reads(player, "Frame of the screen", GOLD, BOLD);
  await click(player, LAST_TABS);
  await click(player, OLD_WALNUT);
  await click(player, PAINTED_HIT_MARKS);
}

async function visitAgain(player: Visit): Promise<void> {
  await openGame(player);
  await enter(player);
}
