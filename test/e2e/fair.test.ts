// The fair: the store for deal credits, the board of tasks, and the wheel of fortune.
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { inTheWorld, PATIENTLY, type Visit } from "./play";
import { choose, click, clickOn, reads } from "./pointer";
import { BOLD, SMALL } from "./textOnScreen";
import { type Area, coloursIn } from "./view";

const BLACK = 0;
const YELLOW = 0xffff00;
const CYAN = 0x00ffff;
const CREAM = 0xf3e5c6;
const AMBER = 0xe9a857;
const MENU = 0xc6b895;

const WELL = { x: 260, y: 85 };
const TEN_COINS = { x: 256, y: 250 };
const CLOSE_WELL = { x: 408, y: 76 };
const FAIR_ON_MAP = { x: 694, y: 89 };
const DEAL_CREDIT = { x: 370, y: 115 };
/** Where they lie among the player's things. */
const CREDITS: Area = { x: 650, y: 364, width: 32, height: 26 };
const BUY_CHEESE = { x: 87, y: 180 };

const TASK_BOARD = { x: 210, y: 90 };
const FIRST_PADLOCK = { x: 145, y: 130 };
const CLOSE = { x: 500, y: 37 };
const WHEEL = { x: 358, y: 95 };
const TURN = { x: 256, y: 316 };
const WHEEL_STOPPED = 225;

/** How many pixels have the colour of their metal. */
async function credits({ page }: Visit): Promise<number> {
  // A flat list with red, green and blue in turn for each pixel.
  const colours = await coloursIn(page, CREDITS);
  // Looks at the red values alone and counts a pixel when its green is more than 40 above its red:
  // red 60 with green 110 counts, red 100 with green 140 does not.
  return colours.filter((red, at) => at % 3 === 0 && colours[at + 1] > red + 40).length;
}

test("coins for the well become deal credits, and those buy what the store shows", async () => {
  const player = await inTheWorld({ arrival: { ...inWorld({ x: 96, y: 97 }), plane: 0 } });
  // The right button opens the menu, from which the next line chooses.
  await click(player, WELL, "right");
  await clickOn(player, "Throw in a coin", MENU, BOLD);
  await reads(player, "37/100 coins", 0x7a2f1c, BOLD);
  await click(player, TEN_COINS);
  // Ten more than the 37 before, so the coins have reached the well and the window has been told.
  await reads(player, "47/100 coins", 0x7a2f1c, BOLD);
  await click(player, CLOSE_WELL);
  await click(player, FAIR_ON_MAP);
  // Chosen after the click on the map, since the place on the screen holds for where that click
  // leads, not for the square of arrival.
  await choose(player, DEAL_CREDIT, "Deal Credit", YELLOW);
  await reads(player, "He counts out your deal credits: 10.", BLACK);
  // The area has 32 × 26 = 832 pixels. It is polled because the picture may turn up later than the
  // words about it.
  await expect.poll(() => credits(player), PATIENTLY).toBeGreaterThan(100);
  await click(player, BUY_CHEESE);
  await reads(player, "A deal: Cheese for 1 deal credit.", BLACK);
});

test("a task is held on to at its padlock, and the wheel of fortune stops", async () => {
  const player = await inTheWorld({ arrival: { ...inWorld({ x: 108, y: 96 }), plane: 0 } });
  await choose(player, TASK_BOARD, "Task board", CYAN);
  await reads(player, "You can hold on to 2 more, and ask for others 3 times.", CREAM, SMALL);
  await click(player, FIRST_PADLOCK);
  // One padlock closed takes the 2 down to 1, while the 3 chances to ask for other tasks stay as
  // they were.
  await reads(player, "You can hold on to 1 more, and ask for others 3 times.", CREAM, SMALL);
  await click(player, CLOSE);

  await choose(player, WHEEL, "Wheel of fortune", CYAN);
  await reads(player, "Everybody wins something. It may be a cabbage.", AMBER, SMALL);
  await click(player, TURN);
  await reads(player, "There. Another turn?", AMBER, SMALL);
  // Filters what the client has sent to the world so far, and is called anew at each poll, so a
  // packet that comes late is still found.
  const stops = () => player.world.received.filter(({ opcode }) => opcode === WHEEL_STOPPED);
  // The client has to report the end of the turn itself; the words on the screen alone would not
  // show that the server was told.
  await expect.poll(() => stops().length, PATIENTLY).toBe(1);
});
