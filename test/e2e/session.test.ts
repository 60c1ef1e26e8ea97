// How games end, and that the next player finds nothing of the last one.
import { expect, onTestFinished, test } from "vitest";
import { INVENTORY } from "../../sample/content/interfaces/belongings";
import { COINS } from "../../sample/content/items/items";
import { friend, message } from "../../sample/server/packets/chat";
import { itemContainer } from "../../sample/server/packets/items";
import { logout } from "../../sample/server/packets/session";
import { logIn } from "../../tools/logIn";
import { openGame, type Visit, visit } from "./play";
import { REGULAR, SMALL, showsText } from "./textOnScreen";

const MAPS_LOADED = 121;
const TICK_MILLIS = 100;

const REMEMBER_ME = { x: 260, y: 301 };
const FIRST_PLATE = { x: 230, y: 460 };
const FORGET_FIRST = { x: 309, y: 427 };
const FRIENDS_TAB = { x: 570, y: 485 };
const INVENTORY_TAB = { x: 659, y: 186 };
const LOGOUT_TAB = { x: 756, y: 10 };
const LOGOUT_BUTTON = { x: 642, y: 355 };

const LOGIN_TEXT = 0xc39e5f;
const CHAT = 0x000000;
const CREAM = 0xf3e5c6;
const YELLOW = 0xffff00;

async function atLoginScreen(): Promise<Visit> {
  const player = await visit();
  onTestFinished(() => player.close());
  await openGame(player);
  // The form fades in.
  await player.page.waitForTimeout(1500);
  return player;
}

async function click({ page }: Visit, position: { x: number; y: number }): Promise<void> {
  const game = page.locator("#game");
  await game.hover({ position });
  // What is under the pointer is known a tick later.
  await page.waitForTimeout(TICK_MILLIS);
  await game.click({ position });
  await page.waitForTimeout(2 * TICK_MILLIS);
}

async function inGame({ world }: Visit): Promise<void> {
  const isLoaded = () => world.received.some(({ opcode }) => opcode === MAPS_LOADED);
  await expect.poll(isLoaded, { timeout: 30_000 }).toBe(true);
}

async function enter(player: Visit, name: string): Promise<void> {
  await logIn(player.page, { ...player.world.account, name });
  await inGame(player);
}

const shows = ({ page }: Visit, text: string, colour: number, font: string) =>
  expect.poll(() => showsText(page, text, colour, font), { timeout: 10_000 });

const reads = (player: Visit, why: string) => shows(player, why, LOGIN_TEXT, SMALL).toBe(true);

test("logged out, the player makes room for another one, who finds nothing of him", async () => {
  const player = await atLoginScreen();
  const { world } = player;
  await enter(player, "Traveller");
  world.send(message("Meet me behind the mill"));
  world.send(friend("Annabel", 10));
  world.send(itemContainer(INVENTORY, [{ item: COINS, amount: 7531 }]));
  const traces = async (shown: boolean) => {
    await shows(player, "Meet me behind the mill", CHAT, REGULAR).toBe(shown);
    await click(player, INVENTORY_TAB);
    await shows(player, "7531", YELLOW, SMALL).toBe(shown);
    await click(player, FRIENDS_TAB);
    await shows(player, "Annabel", CREAM, REGULAR).toBe(shown);
  };
  await traces(true);

  await click(player, LOGOUT_TAB);
  await click(player, LOGOUT_BUTTON);
  await reads(player, "You have been logged out.");
  await enter(player, "Guest");
  await traces(false);

  world.send(logout());
  await reads(player, "You have been logged out.");
});

test("a player who loses the connection goes on with the game, or else reads why not", async () => {
  const player = await atLoginScreen();
  const { log, world } = player;
  const breakOff = () => {
    world.faults.cut = { stream: "game", after: 0 };
  };
  await enter(player, "Traveller");
  world.send(message("Meet me behind the mill"));
  await shows(player, "Meet me behind the mill", CHAT, REGULAR).toBe(true);
  breakOff();
  const isBack = () => log.some((line) => line.includes("logged in (code 15"));
  await expect.poll(isBack, { timeout: 10_000 }).toBe(true);
  world.send(message("Here you are"));
  await shows(player, "Here you are", CHAT, REGULAR).toBe(true);
  expect(await showsText(player.page, "Meet me behind the mill", CHAT, REGULAR)).toBe(true);

  world.faults.refuse = 8;
  breakOff();
  await reads(player, "Connection lost. Vestrel login server is down.");
  world.faults.refuse = null;
  await enter(player, "Guest");
});

test("a player who wants to be remembered logs in with a click at the next visit", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  await click(player, REMEMBER_ME);
  await enter(player, "Traveller");
  const file = () => page.evaluate(() => atob(localStorage.getItem("kovra_client_accounts") ?? ""));
  await expect.poll(file, { timeout: 5000 }).toContain("Traveller");
  expect(await file()).not.toContain(world.account.password);

  await openGame(player);
  await shows(player, "Traveller", LOGIN_TEXT, REGULAR).toBe(true);
  await click(player, FIRST_PLATE);
  await inGame(player);
  world.send(logout());
  await reads(player, "You have been logged out.");
  await click(player, FORGET_FIRST);
  await shows(player, "Traveller", LOGIN_TEXT, REGULAR).toBe(false);
  await openGame(player);
  await page.waitForTimeout(1500);
  expect(await showsText(page, "Traveller", LOGIN_TEXT, REGULAR)).toBe(false);
});
