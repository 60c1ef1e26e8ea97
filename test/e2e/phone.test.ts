// A game in the phone app, by touch alone. Places are those on the canvas.
import { expect, test } from "vitest";
import { BANK, BANK_SLOTS } from "../../sample/content/interfaces/goods/bank";
import { itemNumber } from "../../sample/content/items/items";
import { message } from "../../sample/server/packets/chat";
import { itemContainer } from "../../sample/server/packets/items";
import { askName, openScreen } from "../../sample/server/packets/screens";
import type { Point } from "../../src/core/geometry";
import { WALK_OPCODES, WalkKind } from "../../src/protocol/movement";
import { logInByTouch, type PhonePlayer, placeOf, withPhone } from "./fingers";
import { PATIENTLY } from "./play";
import { reads } from "./pointer";
import { BOLD, SMALL } from "./textOnScreen";
import { type Area, changesIn, coloursIn } from "./view";

const WHITE = 0xffffff;
const BLACK = 0;
const YELLOW = 0xffff00;
const SAID = 0x7fa9ff;

const CHAT: Point = { x: 200, y: 70 };
const CHAT_BAR: Point = { x: 568, y: 60 };
const CLOSE: Point = { x: 712, y: 105 };
const COMPASS: Area = { x: 846, y: 17, width: 26, height: 26 };
const GROUND: Point = { x: 450, y: 350 };

/**
 * Rows count downwards on the canvas, so a positive distance is lower: 60 below CHAT is { x: 200,
 * y: 130 }.
 */
const below = ({ x, y }: Point, distance: number): Point => ({ x, y: y + distance });
const beside = ({ x, y }: Point, distance: number): Point => ({ x: x + distance, y });

/**
 * Needs an open chat that holds no other recent lines, and leaves the keyboard open, which the end
 * of the test relies on. "heer" loses two letters and gains "re", which makes "here".
 */
async function talk(player: PhonePlayer): Promise<void> {
  const { page, world } = player;
  await player.tap(CHAT);
  await player.write("is anybody heer");
  for (let letter = 0; letter < 2; letter++) await page.keyboard.press("Backspace");
  await player.write("re");
  await player.enter();
  await reads(player, "Is anybody here", SAID);
  await player.write("hello");
  await player.enter();
  await reads(player, "Hello", SAID);

  // Eight lines push the player's own out of view. Waiting for the last one makes sure that all
  // have come before the drag.
  for (let line = 1; line <= 8; line++) world.send(message(`Echo ${line}`));
  await reads(player, "Echo 8", WHITE);
  // Pulling the text down brings back older lines, while pulling the bar down, below, leads to the
  // newest again.
  await player.drag([CHAT, below(CHAT, 60)]);
  await reads(player, "Is anybody here", SAID);
  await player.drag([CHAT_BAR, below(CHAT_BAR, 80)]);
  await reads(player, "Echo 8", WHITE);
}

/** The tap that brings up the keyboard must not take the question back. */
async function answer(player: PhonePlayer): Promise<void> {
  const { world } = player;
  world.send(askName("Whose house?"));
  await reads(player, "Whose house?", BLACK, BOLD);
  await player.tap(CHAT);
  await player.write("Mila");
  await player.enter();
  // The whole body must be the name and a line feed, so a lost or doubled letter would not pass.
  const isAnswered = () => world.received.some(({ body }) => body.toString("latin1") === "Mila\n");
  await expect.poll(isAnswered, PATIENTLY).toBe(true);
}

/** Two fingers that spread bring the trainer nearer, who stands before the player. */
async function zoomIn(player: PhonePlayer): Promise<void> {
  const trainer = () => placeOf(player, "Trainer", YELLOW);
  const { y } = await trainer();
  // One finger goes from 450 to 400 and the other from 500 to 550, so the gap between them grows
  // from 50 to 150. The trainer's name then has to stand more than 10 pixels lower.
  await player.drag([GROUND, beside(GROUND, -50)], [beside(GROUND, 50), beside(GROUND, 100)]);
  expect((await trainer()).y).toBeGreaterThan(y + 10);
}

async function turn(player: PhonePlayer): Promise<void> {
  const before = await coloursIn(player.page, COMPASS);
  // Both fingers go 50 to the right and the gap stays at 50, so this turns the view where the
  // spread above zooms it. The compass shows the turn.
  await player.drag([GROUND, beside(GROUND, 50)], [beside(GROUND, 50), beside(GROUND, 100)]);
  expect(await changesIn(player.page, COMPASS, before)).toBeGreaterThan(20);
}

async function walk(player: PhonePlayer): Promise<void> {
  const { world } = player;
  // Counts since the login, so exactly 1 also says that the drags in the bank and the zoom before
  // it were not taken for taps on the ground.
  const walks = () =>
    world.received.filter(({ opcode }) => opcode === WALK_OPCODES[WalkKind.World]).length;
  await player.tap(GROUND);
  await expect.poll(walks, PATIENTLY).toBe(1);
}

async function browseBank(player: PhonePlayer): Promise<void> {
  const { world } = player;
  // The amounts run from 100 to 139, so each number appears on one stack only, and "125" can be
  // followed as the list moves.
  const apples = Array.from({ length: 40 }, (_, i) => ({
    item: itemNumber("apple"),
    amount: 100 + i,
  }));
  world.send(itemContainer(BANK_SLOTS, apples));
  world.send(openScreen(BANK));
  const some = () => placeOf(player, "125", YELLOW, SMALL);
  const { x, y } = await some();
  // The finger goes up by 40, and the list has to follow by exactly that, without moving sideways.
  await player.drag([
    { x, y: y + 50 },
    { x, y: y + 10 },
  ]);
  expect(await some()).toEqual({ x, y: y - 40 });
  // The bank has to go, or the gestures that follow would not reach the land.
  await player.tap(CLOSE);
}

test("logs in, scrolls the bank, zooms, walks, turns, answers and talks", async () => {
  // The order of the steps matters: the walk is counted after the zoom, and the talk comes last
  // because the snapshot expects the chat to own the input.
  const player = await withPhone({ inApp: true });
  const stages = await player.page.evaluate(() => window.__vestrelBoot?.stages);
  expect(stages).toContain("transport configured — native socket");
  await logInByTouch(player);
  await browseBank(player);
  await zoomIn(player);
  await walk(player);
  await turn(player);
  await answer(player);
  await talk(player);
  // Without a snapshot both values are undefined, and the checks below fail with a plain message.
  const { mobile, uiScroll } =
    (await player.page.evaluate(() => window.__vestrel?.snapshot())) ?? {};
  expect(mobile).toMatchObject({ active: true, input: { owner: "chat", bridge: { open: true } } });
  expect(uiScroll).toMatchObject({ source: "touch", widgetId: -1 });
});
