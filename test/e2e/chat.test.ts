// Two players in one world: they see each other walk, and what one says the other hears.
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { askName, askNumber } from "../../sample/server/packets/screens";
import { enter, inTheWorld, openGame, PATIENTLY, VIEWPORT, type Visit } from "./play";
import { click, THREE_TILES_LEFT } from "./pointer";
import { placeOfText, REGULAR, showsText } from "./textOnScreen";

const PUBLIC = 0x0000ff;
const PRIVATE = 0x800000;
const YELLOW = 0xffff00;
const BLACK = 0;
const ANSWER = 0x000080;

/** What the client answers with. */
const AMOUNT = 208;
const NAME = 60;

const hears = (page: Page, line: string, colour: number) =>
  expect.poll(() => showsText(page, line, colour, REGULAR), PATIENTLY).toBe(true);

const NEWEST_LINE = { x: 60, y: 452 };
const LAST_ROW_Y = 489;
const ROW_HEIGHT = 15;

/** Runs the first row in the menu of the newest chat line. The menu rests on the canvas's bottom. */
async function chooseFirst(page: Page, rows: number): Promise<void> {
  await click({ page }, NEWEST_LINE, "right");
  await click({ page }, { x: NEWEST_LINE.x, y: LAST_ROW_Y - ROW_HEIGHT * (rows - 1) });
}

/** A second player, who shares nothing with the first but the world. */
async function anotherBrowser(player: Visit): Promise<Visit> {
  const context = await player.context.browser()?.newContext({ viewport: VIEWPORT });
  if (!context) throw new Error("the browser is gone");
  onTestFinished(() => context.close());
  return { ...player, context, page: await context.newPage() };
}

test("a second player sees the first one walk, hears him, and writes to him", async () => {
  const player = await inTheWorld();
  const { page: first } = player;
  const guest = await anotherBrowser(player);
  const { page: second } = guest;
  await openGame(guest);
  await enter(guest, { name: "Guest" });

  await click(player, THREE_TILES_LEFT);
  // What is said stands above the head for three seconds only.
  const speech = async () => {
    await first.keyboard.type("over here!\n");
    await hears(second, "Over here!", PUBLIC);
    return placeOfText(second, "Over here!", YELLOW);
  };
  await expect.poll(async () => (await speech())?.x ?? 999, PATIENTLY).toBeLessThan(180);
  await second.keyboard.type("on my way\n");
  await hears(first, "On my way", PUBLIC);

  // Names in the chat have a menu: friends can be written to.
  await first.keyboard.type("hurry up\n");
  await hears(second, "Hurry up", PUBLIC);
  await chooseFirst(second, 3);
  await hears(second, "Traveller has logged in.", PRIVATE);
  await first.keyboard.type("please\n");
  await hears(second, "Please", PUBLIC);
  await chooseFirst(second, 2);
  await second.keyboard.type("wait for me\n");
  await hears(first, "Wait for me", PRIVATE);
  await first.keyboard.press("Tab");
  await first.keyboard.type("i do\n");
  await hears(second, "I do", PRIVATE);
});

test("answers what the server asks for, and shows no PIN", async () => {
  const { page, world } = await inTheWorld();
  const answers = () =>
    world.received
      .filter(({ opcode }) => opcode === AMOUNT || opcode === NAME)
      .map(({ body }) => body.toString("hex"));
  const asks = (question: string) =>
    expect.poll(() => showsText(page, question, BLACK), PATIENTLY).toBe(true);

  world.send(askNumber("How many?"));
  await asks("How many?");
  await page.keyboard.type("15k\n");
  // A question that came before the tick that takes the answer would get it.
  await expect.poll(answers, PATIENTLY).toHaveLength(1);
  world.send(askNumber("Enter your PIN"));
  await asks("Enter your PIN");
  await page.keyboard.type("1234");
  await expect.poll(() => showsText(page, "*****", ANSWER), PATIENTLY).toBe(true);
  await page.keyboard.press("Enter");
  await expect.poll(answers, PATIENTLY).toHaveLength(2);
  world.send(askName("Whose clan?"));
  await asks("Whose clan?");
  await page.keyboard.type("Bob\n");
  await expect
    .poll(answers, PATIENTLY)
    .toEqual(["0000003a9800000000", "00000004d200000000", "426f620a"]);
});
