// What the village square offers: a book about all who live here, a well to fill, a forge, exercises for the
// day, and a bank that remembers no place. The server fills all of these windows.
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import {
  BANK,
  BANK_SLOTS,
  OTHER_QUANTITY,
  QUANTITY,
} from "../../sample/content/interfaces/goods/bank";
import { itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { itemContainer } from "../../sample/server/packets/items";
import { openScreen } from "../../sample/server/packets/screens";
import { setting } from "../../sample/server/packets/variables";
import type { Point } from "../../src/core/geometry";
import { inTheWorld, PATIENTLY, type Visit } from "./play";
import { choose, click, clickOn, offers, reads } from "./pointer";
import { placeOfText, REGULAR, SMALL } from "./textOnScreen";
import type { Area } from "./view";

// Where things are in the picture, each as seen from where the one before has led.
const MILA = { x: 116, y: 60 };
const BOOK = { x: 255, y: 84 };
const WELL = { x: 253, y: 255 };
const ORE = { x: 502, y: 320 };
const FORGE = { x: 321, y: 218 };

const CONTINUE = { x: 310, y: 448 };
const CLOSE = { x: 500, y: 37 };
const CLOSE_LETTER = { x: 408, y: 76 };
const DEEDS_TAB = { x: 628, y: 186 };

const INK = 0x2a1c12;
const CREAM = 0xf3e5c6;
const GOLD = 0xffd98c;
const AMBER = 0xe9a857;
const WAX = 0x7a2f1c;
const WHITE = 0xffffff;
const MENU = 0xc6b895;
const YELLOW = 0xffff00;
const CYAN = 0x00ffff;
const ORANGE = 0xff9040;
const BOLD = "b12_full";
const FANCY = "q8_full";

const PORTRAIT: Area = { x: 200, y: 90, width: 260, height: 95 };
const FIRST_CARD: Area = { x: 28, y: 124, width: 130, height: 44 };
/**
 * One row of pixels along a bar, as in the next area and in CONVERSATIONS: counting the green ones
 * measures how far the bar is filled.
 */
const VILLAGE_COINS: Area = { x: 140, y: 168, width: 240, height: 1 };
const OWN_COINS: Area = { x: 160, y: 209, width: 200, height: 1 };

const CONVERSATIONS: Area = { x: 202, y: 121, width: 263, height: 1 };

/**
 * Where each colour stands within the four bytes of a pixel.
 */
const COLOURED = { red: 0, green: 1 } as const;

/** How many pixels are plainly of this colour, as neither wood nor leather nor parchment is. */
const pixels = (page: Page, colour: keyof typeof COLOURED, area: Area): Promise<number> =>
  page.evaluate(
    ({ channel, x, y, width, height }) => {
      const game = document.querySelector<HTMLCanvasElement>("#game");
      // Without a canvas or its drawing context there is no data, and the count is 0.
      const { data } = game?.getContext("2d")?.getImageData(x, y, width, height) ?? { data: [] };
      let count = 0;
      for (let at = 0; at < data.length; at += 4) {
        const others = [0, 1, 2].filter((one) => one !== channel);
        // The colour must exceed both others by more than 24. For red, (120, 80, 70) counts, as
        // 120 is more than 104 and 94; (120, 100, 70) doesn't, as 120 is less than 124.
        if (others.every((other) => data[at + channel] > data[at + other] + 24)) count++;
      }
      return count;
    },
    { channel: COLOURED[colour], ...area },
  );

/**
 * The wheel turns where the pointer is, so the pointer goes there first. Nothing waits here for
 * the picture to follow: callers have to look for what should have changed.
 */
async function scroll({ page }: Visit, over: Point): Promise<void> {
  await page.locator("#game").hover({ position: over });
  await page.mouse.wheel(0, 2000);
}

async function heightOf(page: Page, name: string): Promise<number> {
  // A name that isn't there gives NaN, which equals no measured height, so a comparison with a
  // real one fails.
  return (await placeOfText(page, name, WAX, FANCY))?.y ?? Number.NaN;
}

/**
 * Has to come first: the talk with Mila opens her page in the book and is counted by the exercises
 * later.
 */
async function readBook(player: Visit): Promise<void> {
  const { page } = player;
  await choose(player, MILA, "Mila", YELLOW);
  await reads(player, "everybody, but you a little more.", INK);
  // Each page of the talk is read before the next click, so that no click is spent on a page that
  // hasn't come yet. The last click, after the loop, ends the talk.
  for (const line of ["notice board.", "Nobody knows where they sleep.", "I'll ask around."]) {
    await click(player, CONTINUE);
    await reads(player, line, INK);
  }
  await click(player, CONTINUE);

  await choose(player, BOOK, "Village book", CYAN);
  await reads(player, "My dog", WAX, FANCY);
  // The height of this name is the measure for the pages that follow: the frog's has to be equal,
  // and the baker's 18 pixels lower.
  const heading = await heightOf(page, "My dog");
  await click(player, { x: 60, y: 124 });
  await reads(player, "The frog", WAX, FANCY);
  await expect.poll(() => pixels(page, "green", PORTRAIT), PATIENTLY).toBeGreaterThan(1000);
  expect(await heightOf(page, "The frog")).toBe(heading);

  await click(player, { x: 60, y: 150 });
  await reads(player, "You haven't met yet.", WAX, BOLD);
  expect(await heightOf(page, "The baker")).toBe(heading + 18);

  // The player has spoken with her, so that there is no seal beside her name.
  await scroll(player, { x: 60, y: 150 });
  await reads(player, "Mila", CREAM);
  const { x, y } = (await placeOfText(page, "Mila", CREAM, REGULAR)) ?? { x: 0, y: 0 };
  // A box to the left of the name: for a name at (60, 200) it begins at (40, 196) and is 16 pixels
  // wide and high.
  const sealAt = { x: x - 20, y: y - 4, width: 16, height: 16 };
  expect(await pixels(page, "red", sealAt)).toBe(0);
  // The counterpart: the same box 52 pixels higher does hold a seal. Without it, a box in the
  // wrong place would also show no red.
  expect(await pixels(page, "red", { ...sealAt, y: sealAt.y - 52 })).toBeGreaterThan(20);
  await click(player, CLOSE);
}

async function fillWell(player: Visit): Promise<void> {
  const { page } = player;
  // Waits until the well is under the pointer, because the right-click opens the menu for what is
  // there.
  await offers(player, WELL, "Well", CYAN);
  await click(player, WELL, "right");
  await clickOn(player, "Throw in a coin", MENU, BOLD);
  await reads(player, "37/100 coins", WAX, BOLD);
  await click(player, { x: 256, y: 250 });
  await reads(player, "47/100 coins", WAX, BOLD);
  // The bar is 240 pixels wide and 47 of 100 coins fill 112.8 of them, of which 112 are drawn
  // whole.
  expect(await pixels(page, "green", VILLAGE_COINS)).toBe(112);
  // The player's part is the ten coins between 37 and 47: a tenth of 200 pixels is 20.
  await expect.poll(() => pixels(page, "green", OWN_COINS), PATIENTLY).toBe(20);
  await click(player, CLOSE_LETTER);
}

async function forge(player: Visit): Promise<void> {
  const { page } = player;
  // The ore is fetched before the forge is used, and the forge's place in the picture holds only
  // from where the ore lay.
  await choose(player, ORE, "Copper ore", ORANGE);
  await choose(player, FORGE, "Forge", CYAN);
  await reads(player, "Bronze bar", GOLD, BOLD);
  await expect.poll(() => pixels(page, "red", FIRST_CARD), PATIENTLY).toBeGreaterThan(200);
  // This point lies on the first card, whose red has just been waited for.
  await click(player, { x: 80, y: 150 });
  await reads(player, "Done. Mind your fingers.", AMBER, SMALL);
  await scroll(player, { x: 250, y: 150 });
  await reads(player, "Three iron bars", CREAM, SMALL);
  await click(player, CLOSE);
}

async function exercise(player: Visit): Promise<void> {
  const { page } = player;
  await click(player, DEEDS_TAB);
  await click(player, { x: 645, y: 240 });
  await reads(player, "Have three conversations.", CREAM);
  // The talk with Mila is one conversation of three, and a third of the bar's 263 pixels is about
  // 88. Without readBook() before it, this would not hold.
  await expect.poll(() => pixels(page, "green", CONVERSATIONS), PATIENTLY).toBe(88);
  await reads(player, "The trainer has set these.", AMBER, SMALL);
  const trainer = { x: 20, y: 60, width: 140, height: 200 };
  await expect.poll(() => pixels(page, "red", trainer), PATIENTLY).toBeGreaterThan(500);
}

/** The amount that the player names, among those to choose from. */
const OTHER = 3;

/** Another tab begins at its top. */
async function browseBank(player: Visit): Promise<void> {
  const { world, page } = player;
  // The first place of the bank. The apple in it gives the red that tells whether the list stands
  // at its top.
  const top = { x: 36, y: 120, width: 36, height: 32 };
  world.send(itemContainer(BANK_SLOTS, [{ item: itemNumber("apple"), amount: 1 }]));
  world.send(openScreen(BANK));
  await expect.poll(() => pixels(page, "red", top), PATIENTLY).toBeGreaterThan(50);
  await scroll(player, { x: 250, y: 180 });
  // No red means that the apple has been scrolled away. Only then does its return after the click
  // on the tab show that the list went back to the top.
  await expect.poll(() => pixels(page, "red", top), PATIENTLY).toBe(0);
  await click(player, { x: 50, y: 60 });
  await expect.poll(() => pixels(page, "red", top), PATIENTLY).toBeGreaterThan(50);
  // The first setting chooses the amount that the player names and the second gives that amount,
  // 500; together they make the offer "Withdraw-500".
  for (const packet of [setting(QUANTITY, OTHER), setting(OTHER_QUANTITY, 500)]) world.send(packet);
  await offers(player, { x: 50, y: 132 }, "Withdraw-500", WHITE);
}

test("the square's book, well, forge, exercises and bank show what the server tells of them", async () => {
  // Every place in the picture depends on where the player stands, so this arrival and the order
  // of the steps below belong together.
  const player = await inTheWorld({ arrival: { ...inWorld({ x: 98, y: 98 }), plane: 0 } });
  await readBook(player);
  await fillWell(player);
  await forge(player);
  await exercise(player);
  await browseBank(player);
});
