// What players do with their things on a phone, by touch alone: held wide, and upright, where the bank is smaller.
import { expect, test } from "vitest";
import { home } from "../../sample/content/art/spellIcons";
import { BANK_SLOTS } from "../../sample/content/interfaces/goods/bank";
import { itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { askNumber } from "../../sample/server/packets/screens";
import type { Point } from "../../src/core/geometry";
import { logInByTouch, type PhonePlayer, placeOf, withPhone } from "./fingers";
import { showsPicture } from "./pictureOnScreen";
import { PATIENTLY } from "./play";
import { reads } from "./pointer";
import { BOLD, FANCY, REGULAR, SMALL, showsText } from "./textOnScreen";

const GOLD = 0xffd98c;
const AMBER = 0xe9a857;
const CREAM = 0xf3e5c6;
const YELLOW = 0xffff00;
const MENU = 0xc6b895;
const KEY = 0xff981f;
const BLACK = 0;
const TYPED = 0x000080;
const TYPED_ON_KEYPAD = 0xffcc33;
const LOGIN_TEXT = 0xc39e5f;

/**
 * The order is that of the last parameters of showsText and placeOf, so that a Writing can be
 * spread straight into either.
 */
type Writing = readonly [words: string, colour: number, font: string];

const titled = (title: string): Writing => [title, GOLD, FANCY];

/** What each tab shows, as its stones stand in the two columns; nothing is written in the spell book. */
const TABS: readonly (readonly (Writing | "spells")[])[] = [
  [
    titled("Unarmed"),
    titled("Journal"),
    ["250", YELLOW, SMALL],
    ["Weight: 11 kg", AMBER, SMALL],
    titled("Prayers"),
    "spells",
  ],
  [
    titled("Emotes"),
    ["Combat", CREAM, SMALL],
    titled("Companion"),
    titled("Friends"),
    titled("Ignored"),
    titled("No choir"),
    titled("Options"),
  ],
];

/**
 * Counts from the right edge, so the same stones are hit on both ways of holding the phone. Column
 * 0, row 2 on a canvas 844 wide is at x = 776, y = 293; on one 390 wide, x is 322.
 */
const stone = ({ canvas }: PhonePlayer, column: number, row: number): Point => ({
  x: canvas.width - 68 + 39 * column,
  y: 215 + 39 * row,
});
const LOGOUT: Point = { x: 35, y: 105 };

/** The player stands beside it. */
const chest = ({ canvas }: PhonePlayer): Point => ({
  x: canvas.width / 2 - 52,
  y: canvas.height / 2 - 32,
});

/** In the bank's window, which is smaller on a phone held upright. */
const COINS: Point = { x: 50, y: 134 };
const APPLES: Point = { x: 94, y: 134 };
const SECOND_TAB: Point = { x: 145, y: 61 };
/**
 * These four places are in the window's own pixels and have to go through inWindow before a finger
 * uses them: 495 would lie beyond a canvas 390 wide.
 */
const CLOSE: Point = { x: 495, y: 32 };

/** The packet that answers the server's questions for an amount. */
const AMOUNT = 208;

/** From one slot of the bag to the next. */
const [COLUMN, ROW] = [42, 36];

/**
 * Waits until the words are drawn, since placeOf polls for them, then taps three pixels right and
 * down of the place found.
 */
const tapOn = async (player: PhonePlayer, ...[words, colour, font]: Writing): Promise<void> => {
  const { x, y } = await placeOf(player, words, colour, font);
  await player.tap({ x: x + 3, y: y + 3 });
};

/**
 * Finds the keys by their captions. The colour keeps a "1" on the keypad apart from figures
 * written elsewhere in other colours.
 */
async function typeOnKeypad(player: PhonePlayer, ...keys: readonly string[]): Promise<void> {
  for (const key of keys) await tapOn(player, key, KEY, BOLD);
}

/**
 * Turns a place in the central window into one on the canvas, by the corner and scale the client
 * reports. With the corner at (10, 20) and a scale of 0.5, (50, 134) becomes (35, 87). Without a
 * reported scale it counts as 1.
 */
async function inWindow({ page }: PhonePlayer, { x, y }: Point): Promise<Point> {
  const { central, centralScale = 1 } =
    (await page.evaluate(() => window.__vestrel?.snapshot().mobile)) ?? {};
  // Reached as well when the client has no snapshot yet, because the empty object above has no
  // central either.
  if (!central) throw new Error("there is no phone");
  return { x: central.x + x * centralScale, y: central.y + y * centralScale };
}

/**
 * Taps each stone twice and leaves its tab closed again. sortBag relies on that: its one tap on
 * the bag's stone must open the bag, not close it.
 */
async function openTabs(player: PhonePlayer): Promise<void> {
  const { page } = player;
  for (const [column, tabs] of TABS.entries()) {
    for (const [row, tab] of tabs.entries()) {
      const isOpen = () => (tab === "spells" ? showsPicture(page, home) : showsText(page, ...tab));
      // The first tap has to show the tab's contents and the second has to take them away. Waiting
      // after both keeps one tab's result from being mistaken for the next one's.
      for (const opens of [true, false]) {
        await player.tap(stone(player, column, row));
        await expect.poll(isOpen, PATIENTLY).toBe(opens);
      }
    }
  }
}

/** Moves the coins to where nothing lies, and answers where they are. */
async function sortBag(player: PhonePlayer): Promise<Point> {
  await player.tap(stone(player, 0, 2));
  // The coins are found by the number written on them, so this works as long as there are 250.
  const coins = () => placeOf(player, "250", YELLOW, SMALL);
  const { x, y } = await coins();
  // One slot to the left and three down: a number at (700, 200) should come to stand at (658,
  // 308).
  const goal = { x: x - COLUMN, y: y + 3 * ROW };
  // The finger goes a little below and right of the number at both ends, so the way between them
  // is still a whole number of slots.
  await player.carry({ x: x + 10, y: y + 15 }, { x: goal.x + 10, y: goal.y + 15 });
  await expect.poll(coins, PATIENTLY).toEqual(goal);
  // This is the place of the number, not of the slot; the test later expects the 387 at the very
  // same place.
  return goal;
}

async function openBank(player: PhonePlayer): Promise<void> {
  await player.tap(chest(player));
  await reads(player, "Deposit", GOLD, BOLD);
  // The bank is full by then: it is filled first.
  await reads(player, "250", YELLOW, SMALL);
}

async function withdraw(player: PhonePlayer): Promise<void> {
  // A long press brings up the menu, where a tap would not offer Withdraw-X to choose from.
  await player.press(await inWindow(player, COINS));
  await tapOn(player, "Withdraw-X", MENU, BOLD);
  await reads(player, "How many?", BLACK, BOLD);
  // The amount grows as 1, 13, 138, then Del takes the 8 back to leave 13, and the 7 makes it 137.
  await typeOnKeypad(player, "1", "3", "8", "Del", "7");
  await reads(player, "137*", TYPED_ON_KEYPAD, BOLD);
  await typeOnKeypad(player, "Ok");
  // The bag held 250, so 250 + 137 = 387 shows that the coins joined the stack already there.
  await reads(player, "387", YELLOW, SMALL);
}

/** Puts the apples into a tab of their own. */
async function sortBank(player: PhonePlayer): Promise<void> {
  // Reads the client's own list of what the bank shows and drops the empty slots, which are zero.
  // The id is handed over as an argument because the function runs in the page, where the
  // constants of this module do not exist.
  const shown = () =>
    player.page.evaluate((id) => window.__vestrel?.widgetInv(id)?.inv.filter(Boolean), BANK_SLOTS);
  const tab = await inWindow(player, SECOND_TAB);
  await player.carry(await inWindow(player, APPLES), tab);
  // The tap opens the tab just made, so that the apples are the one thing left in the list. The
  // client keeps item numbers one higher, which leaves zero for an empty slot.
  await player.tap(tab);
  await expect.poll(shown, PATIENTLY).toEqual([itemNumber("apple") + 1]);
}

async function enterPin(player: PhonePlayer): Promise<void> {
  const { page, world } = player;
  world.send(askNumber("Please enter your PIN"));
  await reads(player, "Please enter your PIN", BLACK, BOLD);
  await typeOnKeypad(player, "4", "2", "0", "7");
  // Four stars for the figures and one that follows whatever is typed, as in "137*" at the bank.
  await reads(player, "*****", TYPED, BOLD);
  // Looked for after the stars have appeared, so the figures have had their chance to be drawn in
  // clear.
  expect(await showsText(page, "4207*", TYPED_ON_KEYPAD, BOLD)).toBe(false);
  await typeOnKeypad(player, "Ok");
  const answers = () =>
    world.received.filter(({ opcode }) => opcode === AMOUNT).map(({ body }) => body.readInt32BE(1));
  // The 137 comes from withdraw, so this holds only when the same player has been at the bank
  // before, and has answered no other question for an amount.
  await expect.poll(answers, PATIENTLY).toEqual([137, 4207]);
}

test.each([
  { held: "wide", viewport: { width: 844, height: 390 } },
  { held: "upright", viewport: { width: 390, height: 844 } },
])("sorts the bag and banks on a phone held $held", async ({ viewport }) => {
  // The steps build on each other: the tabs end closed, the bag is sorted before coins are added
  // to it, and the bank is closed before the bag is looked at again.
  const player = await withPhone({ arrival: { ...inWorld({ x: 93, y: 96 }), plane: 0 } }, viewport);
  await logInByTouch(player);
  await openTabs(player);
  const place = await sortBag(player);
  await openBank(player);
  await withdraw(player);
  await sortBank(player);
  await player.tap(await inWindow(player, CLOSE));
  // The server has them there, too.
  await expect.poll(() => placeOf(player, "387", YELLOW, SMALL), PATIENTLY).toEqual(place);
  await enterPin(player);

  await player.tap(LOGOUT);
  await tapOn(player, "Click here to logout", CREAM, REGULAR);
  await reads(player, "You have been logged out.", LOGIN_TEXT, SMALL);
});
