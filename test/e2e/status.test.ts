// What the server says of a player, as the player sees it, from the greeting on.
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { message } from "../../sample/server/packets/chat";
import type { Point } from "../../src/core/geometry";
import { inTheWorld, PATIENTLY, reports, type Visit } from "./play";
import { choose, click, clickOn, isOffered, offers, pointAt, reads } from "./pointer";
import { BOLD, REGULAR, SMALL, showsText } from "./textOnScreen";
import { type Area, coloursIn } from "./view";

const WHITE = 0xffffff;
const YELLOW = 0xffff00;
const CYAN = 0x00ffff;
const ORANGE = 0xff9040;
const GOLD = 0xffd98c;
const CREAM = 0xf3e5c6;
const DIM = 0xa5978f;
const CHAT = 0x000000;
const MENU_ROW = 0xc6b895;
const DROP = 0xcc6600;

/**
 * The tabs stand 30 pixels apart: column 4, the inventory, is at 540 + 120 = 660, and column 7,
 * the spells, at 750.
 */
const [COMBAT_TAB, INVENTORY_TAB, WORN_TAB, PRAYERS_TAB, SPELLS_TAB] = [0, 4, 5, 6, 7].map(
  (column): Point => ({ x: 540 + 30 * column, y: 186 }),
);
const EMOTES_TAB = { x: 688, y: 484 };
const COMPANION_TAB = { x: 718, y: 484 };

// What lies in those tabs.
const slot = (at: number): Point => ({ x: 580 + 42 * (at % 4), y: 230 + 36 * Math.floor(at / 4) });
/**
 * Four places make a row: number 9 is the second in the third row, at (622, 302), and number 18
 * the third in the fifth, at (664, 374). What the first test buys is expected in number 18.
 */
const [BREAD, SWORD, POTION, FIRST_FREE] = [0, 4, 9, 18].map(slot);
/** Wears what the market sells. */
const PIP = { x: 472, y: 195 };
const SPECIAL_ATTACK = { x: 640, y: 448 };
const WORN_WEAPON = { x: 591, y: 309 };
const FIRST_PRAYER = { x: 575, y: 256 };
const WIND_STRIKE = { x: 588, y: 222 };
/** The upper edge of what the client draws around it. */
const FRAME: Area = { x: 576, y: 208, width: 24, height: 4 };
const WAVE = { x: 580, y: 275 };

// Beside the minimap.
const EXPERIENCE = { x: 537, y: 65 };
const PRAYER_ORB = { x: 725, y: 72 };
const COMPANION_ORB = { x: 710, y: 146 };

// Buttons of windows.
const GUIDE = { x: 398, y: 232 };
const ENTER = { x: 262, y: 290 };
const FITTING_ROOM = { x: 40, y: 38 };
const CLOSE = { x: 500, y: 38 };

const at = (x: number, y: number) => ({ ...inWorld({ x, y }), plane: 0 });

/**
 * Words that have never been there are gone as well, so callers read them first, in the same
 * colour and font.
 */
const isGone = ({ page }: Visit, words: string, colour: number, font: string) =>
  expect.poll(() => showsText(page, words, colour, font), PATIENTLY).toBe(false);

/** Opens the menu of what is there, and chooses the row that begins so. */
async function chooseRow(player: Visit, place: Point, row: string): Promise<void> {
  // The client needs a few frames to find out what is under the pointer, and the menu depends on
  // it.
  await pointAt(player, place);
  await click(player, place, "right");
  await clickOn(player, row, MENU_ROW, BOLD);
}

/** How many colours of an area are brighter than the leather of windows. */
const brightness = async ({ page }: Visit, area: Area) =>
  (await coloursIn(page, area)).filter((colour) => colour > 90).length;

/** How many pixels of Pip's hat are plainly violet. */
async function hatOf({ page }: Visit): Promise<number> {
  // The list holds red, green and blue of one pixel after another, so every third value begins a
  // pixel. (100, 80, 150) counts as violet, since 150 is more than 140 and 100 more than 86.4; a
  // grey never does.
  const colours = await coloursIn(page, { x: 460, y: 155, width: 50, height: 45 });
  return colours.filter(
    (red, at) => at % 3 === 0 && colours[at + 2] > 1.4 * red && red > 1.08 * colours[at + 1],
  ).length;
}

test("a traveller is greeted, finds a friend, tries on a hat and chooses a spell", async () => {
  const player = await inTheWorld({ arrival: at(99, 99), greets: true });
  const { context, world } = player;

  await reads(player, "Good day, Traveller.", GOLD, BOLD);
  // Starts to listen before the click, as the new page could otherwise open unnoticed. It is
  // awaited only after the click, which would never come if the test waited here.
  const guide = context.waitForEvent("page");
  await click(player, GUIDE);
  expect((await guide).url()).toBe(`${world.url}guide.html`);
  await (await guide).close();
  await reports(player, `clipboard to ${world.url}guide.html`);
  await click(player, ENTER);
  await isGone(player, "Good day, Traveller.", GOLD, BOLD);

  await click(player, COMPANION_TAB);
  await reads(player, "Nobody follows you yet.", CREAM, BOLD);
  await choose(player, { x: 170, y: 114 }, "Puppy", YELLOW);
  await reads(player, "It has no name,", DIM, SMALL);
  await pointAt(player, COMPANION_ORB);
  // One look is enough, because pointAt() has already waited for the frames in which the offer
  // would appear.
  expect(await isOffered(player, "more options", WHITE)).toBe(false);

  await click(player, SPELLS_TAB);
  await chooseRow(player, WIND_STRIKE, "Autocast");
  // The refusal comes first, while the player has no staff; further down the same choice has to
  // succeed with one.
  await reads(player, "You need a staff for that. Hats alone won't do.", CHAT);

  await offers(player, PIP, "Pip", YELLOW);
  await expect.poll(() => hatOf(player), PATIENTLY).toBeGreaterThan(30);
  await click(player, PIP);
  await offers(player, { x: 408, y: 77 }, "Wizard's staff", ORANGE);
  await chooseRow(player, { x: 408, y: 77 }, "Buy 1");
  await click(player, FITTING_ROOM);
  await reads(player, "What would you like to try on?", GOLD, BOLD);
  const above: Area = { x: 70, y: 62, width: 90, height: 34 };
  // Nothing bright is above the figure yet, so what appears there after the choice is the hat.
  expect(await brightness(player, above)).toBe(0);
  await choose(player, { x: 326, y: 116 }, "Wizard's hat", ORANGE);
  await expect.poll(() => brightness(player, above), PATIENTLY).toBeGreaterThan(100);
  await click(player, CLOSE);

  await click(player, INVENTORY_TAB);
  // The bought staff lies in the first free place, and the click wields it.
  await click(player, FIRST_FREE);
  await click(player, SPELLS_TAB);
  await chooseRow(player, WIND_STRIKE, "Autocast");
  // The area has 24 by 4 pixels and three values for each, 288 in all, of which more than 60 must
  // be bright.
  const isFramed = () => brightness(player, FRAME).then((bright) => bright > 60);
  await expect.poll(isFramed, PATIENTLY).toBe(true);
  // First the staff is taken off and the frame has to go, then it is wielded again and the frame
  // has to return without the spell being chosen anew. The staff is looked for in the place it had
  // before.
  for (const wields of [false, true]) {
    await click(player, wields ? INVENTORY_TAB : WORN_TAB);
    await click(player, wields ? FIRST_FREE : WORN_WEAPON);
    await click(player, SPELLS_TAB);
    await expect.poll(isFramed, PATIENTLY).toBe(wields);
  }
});

test("a traveller's sword tires, prayers end, potions wear off, and the village takes notice", async () => {
  const player = await inTheWorld();
  const { page, world } = player;

  await click(player, EXPERIENCE);
  await reads(player, "XP: 142,", WHITE, SMALL);
  // Each floats by within two seconds.
  const gainsNothing = () => {
    // Sends the message anew at each look, since the words are only briefly in the picture and a
    // single one could be missed on a slow machine.
    world.send(message("@CANTADDXP:LOCKED@"));
    return showsText(page, "XP LOCKED!", DROP, SMALL);
  };
  await expect.poll(gainsNothing, { ...PATIENTLY, interval: 500 }).toBe(true);

  await click(player, SWORD);
  await click(player, COMBAT_TAB);
  await reads(player, "Special attack: 100%", CREAM, SMALL);
  await click(player, SPECIAL_ATTACK);
  await choose(player, { x: 385, y: 240 }, "Straw man", YELLOW);
  // Each special attack costs half: after the first 50% is left and the click readies another,
  // after the second 0%, and the click that follows is the one refused.
  for (const left of ["50%", "0%"]) {
    await reads(player, `Special attack: ${left}`, CREAM, SMALL);
    await click(player, SPECIAL_ATTACK);
  }
  await reads(player, "You don't have enough energy left for that.", CHAT);

  // Makes the first prayer the only quick one, so that turning off this one prayer ends them all.
  await chooseRow(player, PRAYER_ORB, "Select quick prayers");
  await click(player, FIRST_PRAYER);
  await chooseRow(player, PRAYER_ORB, "Finish quick");
  // Goes through a whole round: on, seen to be on, ended by what the caller gives, and offered
  // again. The orb must offer "on" at the start, which the round before has left so.
  const turnsOff = async (end: () => Promise<void> | void) => {
    await choose(player, PRAYER_ORB, "Turn quick prayers on", WHITE);
    await offers(player, PRAYER_ORB, "Turn quick prayers off", WHITE);
    await end();
    await offers(player, PRAYER_ORB, "Turn quick prayers on", WHITE);
  };
  // The tab has to be open for the first of the two rounds, which ends the prayer by a click on
  // it.
  await click(player, PRAYERS_TAB);
  await turnsOff(() => click(player, FIRST_PRAYER));
  // Only the line of chat is sent here; the client has to conclude from its words that the prayers
  // are over.
  await turnsOff(() => world.send(message("Alas, you have died!")));

  await click(player, INVENTORY_TAB);
  await click(player, POTION);
  // The last digit is left open, because the clock runs on while the test looks for it.
  await reads(player, "01:2", WHITE, SMALL);
  await click(player, BREAD);
  await click(player, EMOTES_TAB);
  await click(player, WAVE);
  await choose(player, { x: 185, y: 25 }, "Well", CYAN);
  await reads(player, "Whatever tingled has stopped.", CHAT);
  await isGone(player, "01:", WHITE, SMALL);

  await choose(player, { x: 113, y: 300 }, "Wizard's hat", ORANGE);
  await reads(player, "Achievement Complete!", WHITE);
  // Waits until the offer under the pointer is "Dismiss", so that the click closes the notice and
  // doesn't reach the land.
  await choose(player, { x: 254, y: 300 }, "Dismiss", WHITE);
  await isGone(player, "Achievement Complete!", WHITE, REGULAR);
});
