// A player finds company: joins a choir, talks and rises there, and plays a game of words with a villager.
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { inTheWorld, PATIENTLY, type Visit } from "./play";
import { click, clickOn } from "./pointer";
import { REGULAR, SMALL, showsText } from "./textOnScreen";

const CLAN_TAB = { x: 628, y: 484 };
const [JOIN, LEAVE] = [
  { x: 597, y: 414 },
  { x: 690, y: 414 },
];
const [FRIENDS, GIVE] = [
  { x: 597, y: 442 },
  { x: 690, y: 442 },
];
const FIRST_SINGER = { x: 580, y: 256 };
const IGNORE = { x: 580, y: 300 };
const BEETLE = { x: 428, y: 266 };
/** As seen from the tile to the north. */
const APPRENTICE = { x: 260, y: 205 };

const INK = 0x000000;
const CREAM = 0xf3e5c6;
const AMBER = 0xe9a857;
const DIM = 0xa5978f;
const CLAN = 0xff3333;
const CHALK = 0xe6ebe0;
const FAINT_CHALK = 0x9aa39c;

/** Letters, and the word with them. */
const GUESSES = [
  ["x", "_  _  _  _  _  _  _  _"],
  ["d", "_  _  _  d  _  _  _  _"],
  ["l", "_  _  _  d  _  _  l  l"],
  ["i", "_  i  _  d  _  i  l  l"],
  ["w", "w  i  _  d  _  i  l  l"],
  ["n", "w  i  n  d  _  i  l  l"],
] as const;

/**
 * Polls, because text appears some frames after the click or packet that causes it.
 */
const shows = ({ page }: Visit, text: string, colour: number, font?: string) =>
  expect.poll(() => showsText(page, text, colour, font), PATIENTLY).toBe(true);
/**
 * Passes at once if the text is not there yet, so a check that something goes away means most
 * after shows has seen it.
 */
const hides = ({ page }: Visit, text: string, colour: number, font?: string) =>
  expect.poll(() => showsText(page, text, colour, font), PATIENTLY).toBe(false);

/** Questions stand in the chat box in bold letters. */
async function answer(player: Visit, question: string, text: string): Promise<void> {
  // Keys typed before the question is open would go elsewhere, so its text is awaited first.
  await shows(player, question, INK);
  await player.page.keyboard.type(`${text}\n`);
  // Waiting until the question is gone keeps a following step from taking the old prompt for a new
  // one.
  await hides(player, question, INK);
}

test("a player sings with others, sees who they are, and guesses a villager's word", async () => {
  const player = await inTheWorld({ arrival: { ...inWorld({ x: 94, y: 89 }), plane: 0 } });
  const { page } = player;

  await click(player, CLAN_TAB);
  await click(player, JOIN);
  await answer(player, "Enter name:", "village");
  await shows(player, "Owner: Smith", AMBER, SMALL);
  await shows(player, "Traveller takes a chair.", CLAN, REGULAR);
  await shows(player, "Traveller", CREAM, REGULAR);
  await shows(player, "Recruit", DIM, SMALL);
  // The slash sends the line to the choir instead of to the people nearby. It is not part of what
  // the others read.
  await page.keyboard.type("/do you hear me?\n");
  await shows(player, "Traveller: do you hear me?", CLAN, REGULAR);
  await shows(player, "Smith: what?", CLAN, REGULAR);
  // Thirty is enough to rise: the rank beside the player's name goes from Recruit to Sergeant.
  await click(player, GIVE);
  await answer(player, "Enter amount:", "30");
  await shows(player, "Sergeant", DIM, SMALL);

  await click(player, FIRST_SINGER);
  // The prompt opens with the singer's name already filled in. The empty answer that follows
  // therefore types nothing but the line break, which accepts that name.
  await shows(player, "Smith*", 0x000080);
  await answer(player, "Enter name of player to add to friends list", "");
  await click(player, FRIENDS);
  await shows(player, "General", AMBER, REGULAR);
  await shows(player, "Nobody yet", CREAM, REGULAR);
  // The right button opens the singer's menu, and the next click hits a row 44 pixels below the
  // place of the first.
  await click(player, FIRST_SINGER, "right");
  await click(player, IGNORE);
  await answer(player, "Enter name of player to add to ignore list", "");
  await hides(player, "Nobody yet", CREAM, REGULAR);
  await click(player, BEETLE);
  await hides(player, "Sang too loudly:", DIM, SMALL);

  await click(player, LEAVE);
  await hides(player, "Traveller", CREAM, REGULAR);

  await click(player, APPRENTICE);
  await shows(player, "There is nothing wrong with my", 0x2a1c12, REGULAR);
  await page.keyboard.press("Space");
  await clickOn(player, "Shall we practise?", 0x2a1c12);
  // The first guess is a miss: it leaves all eight places blank and puts x on the list of wrong
  // letters, which has to stay in view through every later guess. A hit fills each place where the
  // letter stands, so i fills the second and the sixth at once.
  for (const [letter, word] of GUESSES) {
    await shows(player, "Enter character", INK);
    await page.keyboard.type(`${letter}\n`);
    await shows(player, word, CHALK);
    await shows(player, "Not in it: x", FAINT_CHALK, REGULAR);
  }
  // The last missing letter ends the game. It is typed outside the loop because no board is left
  // to compare afterwards: the list of misses goes away and the word is told in the chat box.
  await page.keyboard.type("m\n");
  await hides(player, "Not in it: x", FAINT_CHALK, REGULAR);
  await shows(player, 'It is "windmill"! The apprentice', INK, REGULAR);
});
