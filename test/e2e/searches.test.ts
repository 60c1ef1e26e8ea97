// What players find by typing: a place to go to, and things to order; and what they say and plan with a right-click.
import { expect, test } from "vitest";
import { enter, inTheWorld, openGame, PATIENTLY, type Visit } from "./play";
import { choose, click, clickOn, reads } from "./pointer";
import { placeOfText, REGULAR, SMALL, showsText } from "./textOnScreen";

const TELEPORTS = { x: 572, y: 150 };
const SEARCH_BOX = { x: 120, y: 76 };
/**
 * A height that the test compares with: a found place has to move up above this line to count as
 * the first row.
 */
const FIRST_ROW_END = 142;
const STALL = { x: 122, y: 76 };
const SKILLS_TAB = { x: 568, y: 186 };
const ATTACK = { x: 580, y: 220 };
const OWN_NAME = { x: 30, y: 468 };

const CREAM = 0xf3e5c6;
const AMBER = 0xe9a857;
const BROWN = 0xa05a00;
const BLUE = 0x0000ff;
const CYAN = 0x00ffff;
const MENU_ROW = 0xc6b895;
const ROW_UNDER_POINTER = 0xeee5c6;
const BOLD = "b12_full";

/**
 * Looks up a hat in the stall's search and waits for its price, then leaves the window.
 */
async function order(player: Visit): Promise<void> {
  const { page } = player;
  await choose(player, STALL, "Market stall", CYAN);
  await clickOn(player, "Orders", AMBER, REGULAR);
  await clickOn(player, "Search", CREAM, REGULAR);
  await reads(player, "Cindermart Item Search", BROWN, BOLD);
  // The keyboard types into whatever has the keys at that moment, so the search's heading must
  // have been seen before.
  await page.keyboard.type("hat");
  await clickOn(player, "Straw hat", BROWN, BOLD);
  await reads(player, "21 coins", CREAM);
  await click(player, { x: 500, y: 37 });
  // The next step clicks into the same picture, so this window has to be gone first.
  await expect.poll(() => showsText(page, "Straw hat", BROWN, BOLD), PATIENTLY).toBe(false);
}

async function travel(player: Visit): Promise<void> {
  await click(player, TELEPORTS);
  await reads(player, "The mill", CREAM, SMALL);
  await click(player, SEARCH_BOX);
  await player.page.keyboard.type("gorge");
  // The mill was in the list before, so its absence now shows that the typed word has narrowed the
  // list.
  await expect.poll(() => showsText(player.page, "The mill", CREAM, SMALL), PATIENTLY).toBe(false);
  // While the gorge isn't to be seen this is undefined, which fails the comparison, and the poll
  // looks again.
  const height = async () => (await placeOfText(player.page, "The gorge", CREAM, SMALL))?.y;
  await expect.poll(height, PATIENTLY).toBeLessThan(FIRST_ROW_END);
  await click(player, { x: 500, y: 37 });
}

async function planSkill(player: Visit): Promise<void> {
  await click(player, SKILLS_TAB);
  await click(player, ATTACK);
  await reads(player, "Attack: 1/1", AMBER);
  const place = await placeOfText(player.page, "Attack: 1/1", AMBER, REGULAR);
  // Opens the menu on the line that was found, or at the skill itself if the line has vanished
  // meanwhile.
  await click(player, place ?? ATTACK, "right");
  await clickOn(player, "Set level goal", MENU_ROW, BOLD);
  // The line end is pressed as Enter, which hands in the number.
  await player.page.keyboard.type("20\n");
  await reads(player, "Target Level: 20", AMBER);
}

test("a word finds goods and places, a key says one, and a goal outlasts the visit", async () => {
  const player = await inTheWorld();
  await order(player);
  await travel(player);
  await click(player, OWN_NAME, "right");
  await clickOn(player, "Quick chat", ROW_UNDER_POINTER, BOLD);
  await reads(player, "I'm muted.", 0x555555);
  await player.page.keyboard.press("Enter");
  await reads(player, "I'm muted and i can only use quick chat.", BLUE);
  await planSkill(player);

  // The same browser profile and the same world, but a newly loaded page: the goal is only read
  // from here on, not typed again.
  await openGame(player);
  await enter(player);
  await click(player, SKILLS_TAB);
  await click(player, ATTACK);
  await reads(player, "Target Level: 20", AMBER);
});
