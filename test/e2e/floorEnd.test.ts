// The end of a floor below the inn: the client counts what it was worth, and a shop takes the tokens for it.
import { expect, test } from "vitest";
import { inRoom } from "../../sample/content/land/vaults";
import { inTheWorld, PATIENTLY, type Visit } from "./play";
import { choose, click, pointAt, reads } from "./pointer";
import { BOLD, REGULAR, showsText } from "./textOnScreen";

const YELLOW = 0xffff00;
const BLACK = 0;
const WHITE = 0xffffff;
const CREAM = 0xf3e5c6;
const GREEN = 0x00a000;

const HEN = { x: 144, y: 175 };
/**
 * After the first talk the player stands elsewhere, so the same hen is now at another place on the
 * screen.
 */
const HEN_BESIDE = { x: 190, y: 177 };
const SKIP = { x: 111, y: 211 };
const OWN_ROW = { x: 430, y: 90 };
const CLOSE = { x: 500, y: 37 };
// In the shop.
const PEBBLES = { x: 164, y: 85 };
const EMBER = { x: 164, y: 152 };
const BUY = { x: 426, y: 280 };

/**
 * The counterpart of reads: waits until a line is gone. A line that never stood there passes at
 * once, which is why "Skip" and "Wear and tear" are read before they are expected to vanish.
 */
const loses = ({ page }: Visit, line: string, colour: number, font = REGULAR) =>
  expect.poll(() => showsText(page, line, colour, font), PATIENTLY).toBe(false);

test("a player sees what a floor was worth, skips the rest, and buys something for it", async () => {
  const player = await inTheWorld({ arrival: { ...inRoom("nest", 5, 3), plane: 0 } });
  await choose(player, HEN, "Old hen", YELLOW);
  await reads(player, "She looks at you. You look at the cheese.", BLACK);
  await choose(player, HEN_BESIDE, "Old hen", YELLOW);
  await reads(player, "You tell her about the weather. She has never seen any.", BLACK);
  // The third talk has no line of its own to read; it brings up the window that counts what the
  // floor was worth.
  await choose(player, HEN_BESIDE, "Old hen", YELLOW);

  // The first number comes up by itself. A click on a member's row shows all their titles.
  await reads(player, "Skip", CREAM, BOLD);
  await reads(player, "Prestige 1", BLACK);
  // Without this look beforehand, the title found after the click could have been there from the
  // start.
  expect(await showsText(player.page, "The Chief", 0x909000, REGULAR)).toBe(false);
  await click(player, OWN_ROW);
  await reads(player, "The Chief", 0x909000);
  await reads(player, "Survivor", GREEN);
  // The count must not have come this far by itself, or the click on Skip would have nothing left
  // to prove.
  expect(await showsText(player.page, "Wear and tear", BLACK, REGULAR)).toBe(false);
  await click(player, SKIP);
  await reads(player, "Wear and tear", BLACK);
  await loses(player, "Skip", CREAM, BOLD);
  await loses(player, "-Calculating-", BLACK);
  await click(player, CLOSE);
  // The window has to be gone before the hen behind it is chosen again.
  await loses(player, "Wear and tear", BLACK);

  await choose(player, HEN_BESIDE, "Old hen", YELLOW);
  await reads(player, "Choose something.", BLACK);
  // Pointing without a click is enough to bring up the name of the item.
  await pointAt(player, EMBER);
  await reads(player, "Coal that stays warm", WHITE, BOLD);
  await click(player, EMBER);
  await reads(player, "Delving 35 required", BLACK);
  // The choice moves from the item that asks for Delving 35 to the pebbles. Their 20000 has to be
  // shown before the click on Buy, which takes whatever is chosen.
  await click(player, PEBBLES);
  await reads(player, "20000", BLACK, BOLD);
  await click(player, BUY);
  await reads(player, "The hen pushes it over: Lucky pebbles.", BLACK);
});
