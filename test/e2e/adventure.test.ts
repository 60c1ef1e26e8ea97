// A player's first steps, all of them clicks: from an empty browser, and from one that has been here before.
import { expect, test } from "vitest";
import { INVENTORY_SLOTS } from "../../sample/content/interfaces/goods/belongings";
import type { Point } from "../../src/core/geometry";
import { requestsMade, settle, TABLES } from "./cacheTraffic";
import { atLoginScreen, enter, openGame, ticks, type Visit } from "./play";
import { choose, click, isOffered, offers, pointAt, reads } from "./pointer";

// Where things are in the picture, each as seen from where the one before has led.
const HAT = { x: 156, y: 184 };
const TRAINER = { x: 375, y: 300 };
const BAKERY_ON_MAP = { x: 595, y: 56 };
const DOOR = { x: 240, y: 125 };

const CONTINUE = { x: 310, y: 448 };
const WORN_TAB = { x: 688, y: 186 };
const WORN_HAT = { x: 642, y: 230 };
/**
 * Four slots to a row, 42 pixels apart, with rows 36 pixels apart. Slot 5 is the second of the
 * second row: x = 580 + 42 * 1 = 622, y = 230 + 36 * 1 = 266.
 */
const inventorySlot = (slot: number): Point => ({
  x: 580 + 42 * (slot % 4),
  y: 230 + 36 * Math.floor(slot / 4),
});

const SOME_STEPS = 60;

const WHITE = 0xffffff;
const CYAN = 0x00ffff;
const YELLOW = 0xffff00;
const ORANGE = 0xff9040;
const SPEECH = 0x2a1c12;
const CHAT = 0x000000;
const DEED = 0xc44a22;

/**
 * Searches from the last slot back to slot 0 and returns the place of the first match, so of two
 * equal items the one in the higher slot is found. The pointer has to rest on a slot before its
 * offer can be read, and it stays on the match, ready for the click.
 */
async function find(player: Visit, item: string): Promise<Point> {
  for (let slot = INVENTORY_SLOTS - 1; slot >= 0; slot--) {
    await pointAt(player, inventorySlot(slot));
    if (await isOffered(player, item, ORANGE)) return inventorySlot(slot);
  }
  throw new Error(`the player has no ${item}`);
}

/**
 * Each step waits for what the one before has brought about, since a click that comes too early
 * would meet another picture. It has to work unchanged for a first and for a later visit.
 */
async function play(player: Visit, name: string): Promise<void> {
  await enter(player, { name });
  await choose(player, HAT, "Wizard's hat", ORANGE);
  await reads(player, "Achievement: Pick something up.", DEED);
  await click(player, await find(player, "Wizard's hat"));
  await click(player, WORN_TAB);
  await offers(player, WORN_HAT, "Wizard's hat", ORANGE);

  await choose(player, TRAINER, "Trainer", YELLOW);
  await reads(player, "Hit the straw man over there,", SPEECH);
  await click(player, CONTINUE);
  await reads(player, "When you've had enough, the chest", SPEECH);
  await click(player, CONTINUE);
  await reads(player, "Welcome to Vestrel.", CHAT);

  // Places in the picture are those where the player has come to stand.
  await ticks(player.page, SOME_STEPS);
  await click(player, BAKERY_ON_MAP);
  await offers(player, DOOR, "Door", CYAN);
  await ticks(player.page, SOME_STEPS);
  await choose(player, DOOR, "Open", WHITE);
  await offers(player, DOOR, "Close", WHITE);
}

test("a newcomer takes something, dresses, talks and opens a door; the next visit downloads none of it", async () => {
  const player = await atLoginScreen();
  const { log, page } = player;
  expect(log).toContain("[vestrel] cache is cold — the archives will be downloaded");
  await play(player, "Anna");
  // The first visit has to finish its background download before the game is opened again.
  // Archives that were still on their way would be asked for a second time and spoil the count at
  // the end.
  await settle(page);

  await openGame(player);
  await play(player, "Ben");
  // The whole second adventure, hat, talk and door included, may cost no more than the 29 requests
  // for the index and tables.
  expect(await requestsMade(page)).toBe(TABLES);
});
