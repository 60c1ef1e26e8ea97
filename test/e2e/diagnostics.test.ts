// What the page tells developers of itself: all of it at any time, nothing that is secret, and at no cost while
// nobody asks.
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { askNumber, openScreen } from "../../sample/server/packets/screens";
import { logout } from "../../sample/server/packets/session";
import type { Point } from "../../src/core/geometry";
import { settle } from "./cacheTraffic";
import { atLoginScreen, enter, frames, PATIENTLY, ticks } from "./play";
import { click, pointAt, reads, THREE_TILES_LEFT } from "./pointer";
import { BOLD } from "./textOnScreen";

/**
 * Compared with the page's own keys as a list, so the order matters as well as the names. A new
 * operation has to be entered here at the place where the page defines it.
 */
const KEYS = [
  ...["snapshot", "build", "tester", "screen", "gameState", "performance", "mobile", "uiRuntime"],
  ...["clientOptions", "prayerState", "spellHighlight", "widgetInv", "widgetText", "widgetExists"],
  ...["collectionLog", "widgetNpc", "widgetScroll", "scrollables", "uiScroll"],
  ...["touchScrollResolve", "menuDump", "setGl", "setMobileLayoutDebug", "setDebugOverlay"],
  ...["setGlMask", "glScene", "glTexProbe", "glFrameDump", "customObjects", "groundItems"],
  ...["worldEffects", "runtime", "percentage", "rawPercentage", "progressText", "frame", "widgets"],
  ...["items", "chat", "tabStrip", "widgetModels", "itemProbe", "interfaces", "content", "world"],
  ...["sceneWalk", "entities", "overheads", "scene", "overlay", "models", "aspect", "layout"],
  ...["minimapArea", "minimapMasks", "camera", "overheadCamera", "minimapBuild", "playerMenuHeads"],
  ...["login", "ui"],
];
/**
 * The operations below runtime.probe, in the page's order too. The name aspect is in both lists,
 * so an entry for it in the arguments below serves both.
 */
const PROBES = [
  ...["widgetObject", "dynamicButtons", "widgetChildren", "widgetFrames", "modelGroup"],
  ...["aspectRoots", "aspectHookOwners", "aspect", "tempOutfit", "sendButton", "designFire"],
  ...["pixel", "menuBox", "entityPoses", "hintTargets", "shake", "hintArrow", "command", "model"],
];
/** What operations are called with that would change what the player sees, and else the inventory's items. */
const ARGUMENTS: Readonly<Record<string, readonly unknown[]>> = {
  aspect: [-1],
  designFire: [0],
  hintArrow: [0],
  shake: [-1],
  tempOutfit: [[]],
};
/**
 * What an operation gets if it has no entry of its own above.
 */
const ANY = [3214, 200];

/**
 * Nine digits in no simple order, so they will hardly turn up by chance in the long text that is
 * searched for them.
 */
const PIN = "739152846";
const BLACK = 0x000000;

const GROUND = { x: 250, y: 250 };
const SKILLS_TAB = { x: 566, y: 186 };
const PRIVATE_CHANNEL = { x: 150, y: 493 };

/** Everything that the page can tell, as text: the keys, and what the operations answer. */
const wholeText = (page: Page): Promise<string> =>
  page.evaluate(
    ([known, any]) => {
      // This function runs in the page and cannot see the constants of the test, which is why they
      // are handed in as arguments.
      const view = window.__vestrel;
      if (!view) throw new Error("there is no view");
      // Two operations are kept out of the loop: command would type into the game, and
      // widgetObject hands out an object of the running client, of which the id is enough.
      const { command, widgetObject, ...probe } = view.runtime.probe;
      const told: unknown[] = [view.snapshot(), widgetObject(any[0])?.id, typeof command];
      for (const [name, value] of [...Object.entries(view), ...Object.entries(probe)]) {
        if (typeof value !== "function") continue;
        // Setters are called without values. For the others an entry in the arguments comes first
        // and the general pair second: shake gets -1, while sendButton, which begins with "send",
        // gets the pair.
        const values = name.startsWith("set") ? [] : (known[name] ?? any);
        told.push(Reflect.apply(value, null, values));
      }
      return JSON.stringify(told);
    },
    [ARGUMENTS, ANY] as const,
  );

/**
 * Without a view both lists are empty, so the comparison fails with a readable difference instead
 * of an error in the page.
 */
const keys = (page: Page) =>
  page.evaluate(() => [
    Object.keys(window.__vestrel ?? {}),
    Object.keys(window.__vestrel?.runtime.probe ?? {}),
  ]);

const builds = (page: Page) => page.evaluate(() => window.vestrel?.performance().totals.diagBuilds);

test("answers at the login screen, in the game and after it, and keeps what the player types", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  const tellsAll = async () => {
    expect(await keys(page)).toEqual([KEYS, PROBES]);
    const text = await wholeText(page);
    // Keeps the secrets that were found, so a failure names the one that got out.
    expect([world.account.password, PIN].filter((secret) => text.includes(secret))).toEqual([]);
  };
  const session = () =>
    page.evaluate(() => {
      // A missing loopCycle counts as -1, that is, as not playing. Of the typed answer the page
      // tells the length and not the digits.
      const { loggedIn, loopCycle, prompt } = window.__vestrel?.runtime ?? {};
      return { loggedIn, isPlaying: (loopCycle ?? -1) > -1, typed: prompt?.amountInputLength };
    });

  await ticks(page, 50);
  // Has to come before the first question: 50 ticks have gone by with nobody asking, and nothing
  // may have been built for developers in that time.
  expect(await builds(page)).toBe(0);
  await tellsAll();
  expect(await session()).toEqual({ loggedIn: false, isPlaying: false, typed: 0 });

  await enter(player);
  world.send(askNumber("Please enter your PIN"));
  await reads(player, "Please enter your PIN", BLACK, BOLD);
  await page.keyboard.type(PIN);
  const typing = { loggedIn: true, isPlaying: true, typed: PIN.length };
  // All nine digits must have arrived before the text is searched. With half of the PIN typed, the
  // search for the whole of it would succeed without proving anything.
  await expect.poll(session, PATIENTLY).toEqual(typing);
  await tellsAll();

  world.send(logout());
  const ended = { loggedIn: false, isPlaying: false, typed: 0 };
  // Leaving the game also empties the open prompt: the length goes from 9 back to 0.
  await expect.poll(session, PATIENTLY).toEqual(ended);
  await tellsAll();
});

const BANK = 5292;
/** An interface that scripts lay out. */
const SCRIPTED = 76000;

/** What playing gives reason to move. */
const COUNTERS = [
  ...["frames", "ticksStarted", "ticksFinished", "logicTicks", "framesDrawn", "framesPresented"],
  ...["worldDraws", "menuActionsRun", "menuFramesDrawn", "loopCycle", "packetsReceived"],
  ...["walkPacketsSent", "chatMessageCount", "chatInput.seen.reads", "chatInput.seen.chars"],
  ...["chatInput.seen.chatBranch", "chatInput.chain.keysQueued", "chatInput.chain.keysConsumed"],
].map((name) => `runtime.${name}`);
// These paths start at the view itself and not at its runtime, so they are added after the prefix
// has been put before the others.
COUNTERS.push(
  ...["uiScroll.count", "customObjects.gateOpenTicks", "groundItems.built", "widgets.trees"],
  ...["widgets.spritesFound", "items.requested", "items.cacheHits", "items.rendered"],
  ...["tabStrip.icons", "sceneWalk.emits", "sceneWalk.tilesOffered", "sceneWalk.tilesDrawn"],
  ...["sceneWalk.multiTileLocs", "entities.npcsInserted", "entities.totals.npcModels"],
  ...["entities.totals.playerModels", "entities.totals.frames", "entities.statics"],
  ...["entities.bodies", "overheads.frames", "overheads.visited", "overheads.names"],
  ...["scene.locsPlaced", "scene.locsWalked", "scene.tilesBuilt", "scene.locAnimated"],
  ...["scene.locCategories.wall.built", "scene.interfaceAnimation.passes"],
  ...["scene.interfaceAnimation.calls", "models.byFormat.old718", "models.byFormat.legacy"],
  ...["models.demandArms.models_667.diskUrgent", "aspect.attached", "aspect.loadWalks"],
  ...["aspect.hooksFired", "aspect.draws", "aspect.componentsDrawn", "aspect.processes"],
  ...["aspect.layouts", "minimapBuild.litPixels", "minimapBuild.decorations", "ui.chatLines"],
);

test("what is counted moves as the player plays", async () => {
  const player = await atLoginScreen();
  const { page } = player;
  // Models are read from the disk only if they have been downloaded before they are needed.
  await settle(page);
  await enter(player);
  const lastInput = () => page.evaluate(() => window.__vestrel?.runtime.lastInputTarget);
  // Waits until the page names the expected target as the last one hit, so each click has been
  // dealt with before the next is made.
  const clicked = async (place: Point, target: string) => {
    await click(player, place);
    await expect.poll(lastInput, PATIENTLY).toBe(target);
  };
  // The right button opens the menu box, which gives the count of drawn menu frames a reason to
  // move.
  await click(player, GROUND, "right");
  // The box closes when the pointer leaves it.
  await pointAt(player, THREE_TILES_LEFT);
  await clicked(GROUND, "world");
  await clicked(THREE_TILES_LEFT, "minimap");
  await clicked(SKILLS_TAB, "tab");
  await clicked(PRIVATE_CHANNEL, "chat");
  await page.keyboard.type("Hello");
  await page.keyboard.press("Enter");
  await frames(page, 5);
  // The operation answers with JSON text. Without a view the empty string is parsed, which throws.
  const open = async (id: number) =>
    JSON.parse((await page.evaluate((id) => window.__vestrel?.runtime.probe.aspect(id), id)) ?? "");
  // The bank has no scripts to lay it out and the other interface has, so the two answers differ
  // in hasAspect. Both are walked once.
  expect(await open(BANK)).toMatchObject({ found: true, hasAspect: false, walks: 1 });
  await pointAt(player, GROUND);
  await page.mouse.wheel(0, 100);
  await frames(page, 2);
  expect(await open(SCRIPTED)).toMatchObject({ found: true, hasAspect: true, walks: 1 });

  const unmoved = () =>
    page.evaluate((paths) => {
      // Follows a path one name at a time: "runtime.chatInput.seen.reads" takes four steps.
      // Object() turns a missing step into an empty object, so a wrong name ends as undefined and
      // not as an error.
      const read = (path: string) =>
        path
          .split(".")
          .reduce<unknown>((at, key) => Reflect.get(Object(at), key), window.__vestrel);
      // Written as "not greater than 0" because a missing counter becomes NaN. NaN <= 0 is false
      // and would let it pass; this way its path is kept and reported.
      return paths.filter((path) => !(Number(read(path)) > 0));
    }, COUNTERS);
  await expect.poll(unmoved, PATIENTLY).toEqual([]);
});

test("drivers do what a player or the server does, by the same ways", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  // All drivers run in one call, in this order. The shaking is started before it is stopped, so
  // the second answer can show every axis at rest.
  const drive = () =>
    page.evaluate(() => {
      const probe = window.__vestrel?.runtime.probe;
      const json = (text = "") => JSON.parse(text);
      return {
        command: probe?.command("::hello, village!"),
        sent: json(probe?.sendButton(999)),
        shake: json(probe?.shake(0)),
        end: json(probe?.shake(-1)),
        hint: json(probe?.hintArrow(2, 3200, 3200)),
      };
    });
  const error = "no session";
  const none = { sent: { error }, shake: { error }, end: { error }, hint: { error } };
  // Without a session each driver answers that it can do nothing, and none of them throws.
  expect(await drive()).toEqual({ command: "no client", ...none });

  await enter(player);
  // The hint is told as the bytes of a packet: 3200 is 12 * 256 + 128, hence the pair 12, 128 for
  // x and again for y.
  expect(await drive()).toMatchObject({
    command: "typed",
    sent: { sent: 999 },
    shake: { armed: [true, false, false, false, false], amplitudes: [60, 0, 0, 0, 0] },
    end: { sent: "opcode 107 — stop every axis", armed: Array(5).fill(false) },
    hint: { sent: [2, 12, 128, 12, 128, 0], state: { type: 2, x: 3200, offsetX: 64 } },
  });
  const command = () => world.received.some(({ body }) => body.includes("hello, village!"));
  // The command has to arrive at the server, which shows that it was really sent and not just put
  // into the chat line.
  await expect.poll(command, PATIENTLY).toBe(true);

  const isWorldHidden = () =>
    page.evaluate(() => window.__vestrel?.runtime.gameScreen.welcomeScreenRaised);
  expect(await isWorldHidden()).toBe(false);
  // Changes the client's own object for the bank, and does so before the server opens it, so that
  // the screen comes up as one that fills the window and hides the world.
  await page.evaluate((id) => {
    const bank = window.__vestrel?.runtime.probe.widgetObject(id);
    if (bank) bank.fullscreen = true;
  }, BANK);
  world.send(openScreen(BANK));
  await expect.poll(isWorldHidden, PATIENTLY).toBe(true);
});
