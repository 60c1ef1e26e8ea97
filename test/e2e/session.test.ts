// How games end, and that the next player finds nothing of the last one.
import { expect, test } from "vitest";
import { INVENTORY } from "../../sample/content/interfaces/goods/belongings";
import { COINS } from "../../sample/content/items/items";
import { friend, message } from "../../sample/server/packets/chat";
import { lockCamera } from "../../sample/server/packets/guidance";
import { itemContainer } from "../../sample/server/packets/items";
import { askNumber } from "../../sample/server/packets/screens";
import { logout } from "../../sample/server/packets/session";
import {
  atLoginScreen,
  enter,
  frames,
  inTheWorld,
  landLoads,
  openGame,
  PATIENTLY,
  reports,
  type Visit,
} from "./play";
import { click } from "./pointer";
import { BOLD, REGULAR, SMALL, showsText } from "./textOnScreen";

const REMEMBER_ME = { x: 260, y: 301 };
const FIRST_PLATE = { x: 230, y: 460 };
const FORGET_FIRST = { x: 309, y: 427 };
const FRIENDS_TAB = { x: 570, y: 485 };
const INVENTORY_TAB = { x: 659, y: 186 };
const LOGOUT_TAB = { x: 756, y: 10 };
const LOGOUT_BUTTON = { x: 642, y: 355 };

/** Of the packet that answers how many. */
const AMOUNT = 208;

/** Only then is the form there. */
const FRAMES_TO_FADE_IN = 65;

const LOGIN_TEXT = 0xc39e5f;
const CHAT = 0x000000;
const BLUE = 0x0000ff;
const CREAM = 0xf3e5c6;
const YELLOW = 0xffff00;

/**
 * Only begins the check: the caller has to add what is expected, such as toBe(true), and wait for
 * it.
 */
const shows = ({ page }: Visit, text: string, colour: number, font: string) =>
  expect.poll(() => showsText(page, text, colour, font), PATIENTLY);

const reads = (player: Visit, why: string) => shows(player, why, LOGIN_TEXT, SMALL).toBe(true);

test("logged out, the player makes room for another one, who finds nothing of him", async () => {
  const player = await inTheWorld();
  const { world } = player;
  world.send(message("Meet me behind the mill"));
  world.send(friend("Annabel", 10));
  world.send(itemContainer(INVENTORY, [{ item: COINS, amount: 7531 }]));
  // Looks for all three traces, each behind its own tab or in the chat. It runs first with true,
  // which proves that the places and colours are right, so that finding nothing later on means
  // something.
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
  // Only the name differs; the rest of the account is the world's own, as enter() lays the given
  // fields over it.
  await enter(player, { name: "Guest" });
  await traces(false);

  // This time the server ends the game, and not a click by the player; the login screen has to say
  // the same.
  world.send(logout());
  await reads(player, "You have been logged out.");
});

test("a player who loses the connection goes on with the game, or else reads why not", async () => {
  const player = await inTheWorld();
  const { world } = player;
  // Cuts the game's stream at once, with no further bytes let through. Each call sets a new cut,
  // so the test can break the connection three times.
  const breakOff = () => {
    world.faults.cut = { stream: "game", after: 0 };
  };
  world.send(lockCamera({ x: 52, y: 52 }, 0, 0, 0));
  world.send(message("Meet me behind the mill"));
  await shows(player, "Meet me behind the mill", CHAT, REGULAR).toBe(true);
  breakOff();
  // Compares strictly: as long as the page has no client object the value is undefined, which is
  // neither connected nor disconnected, so both waits go on.
  const isConnected = (connected: boolean) =>
    player.page.waitForFunction(
      (connected) => window.__vestrel?.runtime.connected === connected,
      connected,
      PATIENTLY,
    );
  // Counts the packets instead of asking whether there is one, so that a line sent twice fails the
  // test just as a lost one does.
  const heard = (line: string) =>
    world.received.filter(({ body }) => body.includes(`${line}\n`)).length;
  await isConnected(false);
  // Typed only after the client has noticed the loss, so the line has to be kept and delivered
  // once the game goes on.
  await player.page.keyboard.type("Wait for me\n");
  await reports(player, "logged in (code 15");
  await expect.poll(() => heard("Wait for me"), PATIENTLY).toBe(1);

  // The question may be gone by then: its answer is for nobody else.
  world.send(askNumber("How many?"));
  await shows(player, "How many?", CHAT, BOLD).toBe(true);
  breakOff();
  await isConnected(false);
  // The answer is typed while the connection is down and the question still open. After the return
  // it must be neither an answer nor something said aloud.
  await player.page.keyboard.type("5077\n");
  await isConnected(true);
  await shows(player, "How many?", CHAT, BOLD).toBe(false);
  await player.page.keyboard.type("I'm back\n");
  // Waiting for this later line comes first: once it has arrived, an answer sent before it would
  // be among the received packets too, and finding none of them proves something.
  await expect.poll(() => heard("I'm back"), PATIENTLY).toBe(1);
  const answers = world.received.filter(({ opcode }) => opcode === AMOUNT);
  expect([heard("5077"), answers]).toEqual([0, []]);
  world.send(message("Here you are"));
  await shows(player, "Here you are", CHAT, REGULAR).toBe(true);
  // The server's word that the camera is the player's again got lost.
  const camera = () => player.page.evaluate(() => window.__vestrel?.overheadCamera.cameraX);
  // The camera was locked at the start of the test. The key stays down until the position differs
  // from the held one, which it can only do if the lock has ended with the connection.
  const held = await camera();
  await player.page.keyboard.down("ArrowLeft");
  await expect.poll(camera, PATIENTLY).not.toBe(held);
  await player.page.keyboard.up("ArrowLeft");
  expect(await showsText(player.page, "Meet me behind the mill", CHAT, REGULAR)).toBe(true);

  // Without a line end the words stay in the input line, unsent, and have to be there after the
  // next login.
  await player.page.keyboard.type("On my way");
  await shows(player, "On my way*", BLUE, REGULAR).toBe(true);
  // Set before the cut, because the client tries to return by itself and could be let in if the
  // refusal came later. It is taken back before the player logs in again.
  world.faults.refuse = 8;
  breakOff();
  await reads(player, "Connection lost. Vestrel login server is down.");
  world.faults.refuse = null;
  // The game is a new one, but the player goes on talking.
  await enter(player);
  await shows(player, "Here you are", CHAT, REGULAR).toBe(true);
  await shows(player, "On my way*", BLUE, REGULAR).toBe(true);
});

test("a player who wants to be remembered logs in with a click at the next visit", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  await click(player, REMEMBER_ME);
  await enter(player);
  // Decodes what the browser has stored. With nothing stored yet it gives an empty text, so the
  // poll can go on until the name appears.
  const file = () => page.evaluate(() => atob(localStorage.getItem("kovra_client_accounts") ?? ""));
  await expect.poll(file, PATIENTLY).toContain("Traveller");
  // Comes after the wait for the name, so that this isn't tested on a file that hasn't been
  // written.
  expect(await file()).not.toContain(world.account.password);

  await openGame(player);
  await shows(player, "Traveller", LOGIN_TEXT, REGULAR).toBe(true);
  await click(player, FIRST_PLATE);
  // The click on the plate is the whole login: no name or password is typed, so only the land is
  // waited for.
  await landLoads(player);
  world.send(logout());
  await reads(player, "You have been logged out.");
  await click(player, FORGET_FIRST);
  await shows(player, "Traveller", LOGIN_TEXT, REGULAR).toBe(false);
  // The name must have left the storage before the page is loaded again, or the new page could
  // still read it.
  await expect.poll(file, PATIENTLY).not.toContain("Traveller");
  await openGame(player);
  await frames(page, FRAMES_TO_FADE_IN);
  // A single look and no poll, since a name that is missing at first would satisfy a poll at once.
  // The frames before it give the form time to appear.
  expect(await showsText(page, "Traveller", LOGIN_TEXT, REGULAR)).toBe(false);
});
