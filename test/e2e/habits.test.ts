// What players take on, try and choose for themselves, and what comes of it.
import { expect, test } from "vitest";
import { skillIcons } from "../../sample/content/art/skillIcons";
import { interfaces } from "../../sample/content/interfaces";
import { LEVEL_UP } from "../../sample/content/interfaces/talk/dialogues";
import { inWorld } from "../../sample/content/land/squares";
import { chatModes } from "../../sample/server/packets/chat";
import { componentSprite, componentText } from "../../sample/server/packets/components";
import { releaseCamera, shakeCamera } from "../../sample/server/packets/guidance";
import { openDialogue } from "../../sample/server/packets/screens";
import { ironman, runEnergy, running, venom, weight } from "../../sample/server/packets/status";
import { screenShadow } from "../../sample/server/packets/variables";
import { frames, inTheWorld, PATIENTLY, type Visit } from "./play";
import { choose, click, clickOn, offers, reads } from "./pointer";
import { BOLD, placeOfText, REGULAR, SMALL } from "./textOnScreen";
import { type Area, changesIn, coloursIn } from "./view";

const YELLOW = 0xffff00;
const CYAN = 0x00ffff;
const ORANGE = 0xff9040;
const WHITE = 0xffffff;
const AMBER = 0xe9a857;
const GOLD = 0xffd98c;
const MENU_ROW = 0xc6b895;
const INK = 0x2a1c12;
const CHAT = 0x000000;
/**
 * The colours of a task's line on the notice board, in the order in which one task passes through
 * them.
 */
const [WANTED, READY, DONE] = [0x8a3322, 0x2c6a24, 0x3f5230];

/**
 * The first empty slot of the bag. The mushroom and the cape both turn up here, which holds as
 * long as nothing else is picked up before them.
 */
const FIRST_FREE = { x: 664, y: 374 };
const RUN_ORB = { x: 723, y: 109 };
const CONTINUE = { x: 310, y: 448 };
const WORN_TAB = { x: 688, y: 186 };
const CLOSE = { x: 500, y: 38 };

const HEALTH_ORB: Area = { x: 699, y: 22, width: 20, height: 20 };
const PRIVATE_CHAT: Area = { x: 196, y: 493, width: 20, height: 8 };
/** Another badge moves it. */
const OWN_NAME: Area = { x: 20, y: 454, width: 50, height: 12 };
const ENERGY: Area = { x: 741, y: 111, width: 20, height: 10 };
const HOUSE: Area = { x: 200, y: 5, width: 40, height: 20 };
const LEVEL_ICON: Area = { x: 46, y: 392, width: 30, height: 30 };
// In the window for dyes.
const YOUR_COLOURS: Area = { x: 238, y: 96, width: 20, height: 20 };
const SUNSET: Area = { x: 298, y: 176, width: 12, height: 12 };
const MIX_MEADOW = { x: 423, y: 219 };
const KEEP_AS_SUNSET = { x: 471, y: 183 };
/** Where a letter comes to lie. */
const LETTER: Area = { x: 230, y: 20, width: 40, height: 24 };

/**
 * The places clicked in the 3D view belong to the square a test starts from; another square would
 * move them on the screen.
 */
const from = (x: number, y: number) => ({ arrival: { ...inWorld({ x, y }), plane: 0 } });

/** Waits until an area looks different. */
async function alters(
  { page }: Visit,
  area: Area,
  action: () => Promise<void> | void,
): Promise<void> {
  // Taken before the action, as the comparison needs the old look. When two calls follow each
  // other on one area, the second starts from what the first has left.
  const before = await coloursIn(page, area);
  await action();
  // A tenth of the pixels has to differ, so that a flicker does not count: more than 40 of the 400
  // in the health orb, more than 96 of the 960 where the letter lies.
  const some = (area.width * area.height) / 10;
  await expect.poll(() => changesIn(page, area, before), PATIENTLY).toBeGreaterThan(some);
}

/** Reads what somebody says, and lets them go on. */
async function hears(player: Visit, words: string): Promise<void> {
  // Waiting for the words first keeps the click from falling on the page before. A part of the
  // sentence is enough, as the callers show.
  await reads(player, words, INK);
  await click(player, CONTINUE);
}

test("a traveller reads the notice board, and has just what it asks for", async () => {
  const player = await inTheWorld(from(94, 99));
  const slip = { x: 120, y: 110 };
  await choose(player, { x: 262, y: 78 }, "Notice board", CYAN);
  await reads(player, "A hat for an old friend", WANTED, BOLD);
  // The slip stays where it is while its menu changes: "Take on" at first, and "Hand over" once
  // the traveller has what it asks for.
  await choose(player, slip, "Take on", WHITE);
  await reads(player, "Hand over a straw hat", READY, BOLD);
  await choose(player, slip, "Hand over", WHITE);
  await reads(player, "Done, with many thanks!", DONE, BOLD);
});

test("a traveller finds the mill on the map", async () => {
  const player = await inTheWorld(from(94, 88));
  await choose(player, { x: 262, y: 98 }, "Signpost", CYAN);
  const mill = () => placeOfText(player.page, "The mill", INK, SMALL);
  await expect.poll(mill, PATIENTLY).not.toBeNull();
  // The label has to be on the map before this, or there would be no place to compare with after
  // the click.
  const before = await mill();
  await click(player, { x: 390, y: 154 });
  await expect.poll(mill, PATIENTLY).not.toEqual(before);
});

test("a traveller runs, eats what nobody should, and offers the baker help", async () => {
  const player = await inTheWorld(from(88, 96));
  const { world } = player;
  await choose(player, RUN_ORB, "Turn run mode on", WHITE);
  // The orb offers the opposite of what is set, so "off" in its menu means that the player now
  // runs.
  await offers(player, RUN_ORB, "Turn run mode off", WHITE);
  // Here the server changes the mode without a click, and the orb has to follow it.
  world.send(running(0));
  await offers(player, RUN_ORB, "Turn run mode on", WHITE);

  await alters(player, HEALTH_ORB, () => world.send(venom(1)));
  // Takes the venom away again, which also gives the orb its usual look back before the mushroom
  // is eaten.
  await alters(player, HEALTH_ORB, () => world.send(venom(0)));
  await alters(player, HOUSE, () => world.send(screenShadow(80)));
  await alters(player, HOUSE, () => world.send(screenShadow(0)));
  await alters(player, HOUSE, () =>
    world.send(shakeCamera({ axis: 1, magnitude: 2, amplitude: 60, period: 40 })),
  );
  // The view has to rest again before the next steps, which click on places in it.
  world.send(releaseCamera());

  await choose(player, { x: 320, y: 271 }, "Red mushroom", ORANGE);
  await offers(player, FIRST_FREE, "Red mushroom", ORANGE);
  // A click on the mushroom in the bag eats it, and the orb shows what came of that.
  await alters(player, HEALTH_ORB, () => click(player, FIRST_FREE));

  await choose(player, { x: 224, y: 20 }, "Baker", YELLOW);
  await hears(player, "Good day! You look");
  await clickOn(player, "Can I help you?", INK);
  // The chosen answer is spoken as a line of the traveller's own, so it has to be clicked away
  // like the baker's.
  await hears(player, "Can I help you?");
  // The letter appears when this line is clicked away, so the whole step is the action to watch.
  await alters(player, LETTER, () => hears(player, "I want to bake a pie"));
  await hears(player, "I'll see what I can find.");

  world.send(openDialogue(LEVEL_UP.root));
  // Asks the client itself which dialogue covers the chat, because the test looks for no words in
  // this one.
  await player.page.waitForFunction(
    (dialogue) => window.__vestrel?.runtime.chatCoveredBy.backDialogId === dialogue,
    LEVEL_UP.root,
    PATIENTLY,
  );
  // The client may know of the dialogue before it is on the screen; the picture taken next must
  // already show the first icon.
  await frames(player.page, 2);
  const cooking = interfaces.numberOf(skillIcons[7]);
  // The two icons differ in some fifty pixels, and nothing else moves there.
  const shown = await coloursIn(player.page, LEVEL_ICON);
  world.send(componentSprite(LEVEL_UP.icon, cooking));
  const changed = () => changesIn(player.page, LEVEL_ICON, shown);
  // The function alters would not do here: it would ask for more than 90 of these 900 pixels, and
  // the icons differ in about fifty.
  await expect.poll(changed, PATIENTLY).toBeGreaterThan(30);
});

test("a traveller mixes colours, and finds them again", async () => {
  const player = await inTheWorld(from(103, 96));
  const { page, world } = player;
  await choose(player, { x: 110, y: 70 }, "Market stall", CYAN);
  await offers(player, { x: 232, y: 72 }, "Cape of many colours", ORANGE);
  await click(player, { x: 232, y: 72 }, "right");
  await clickOn(player, "Buy 1", MENU_ROW, BOLD);
  await click(player, CLOSE);
  // Needs the cape in the first free slot and no window open, so the dyes are closed before it is
  // called a second time.
  const openDyes = async () => {
    await offers(player, FIRST_FREE, "Cape of many colours", ORANGE);
    await click(player, FIRST_FREE, "right");
    await clickOn(player, "Dye", MENU_ROW, BOLD);
    await reads(player, "Your colours", GOLD, BOLD);
  };
  await openDyes();
  await alters(player, YOUR_COLOURS, () => click(player, MIX_MEADOW));
  // Keeps the mixed colours in the place of Sunset, whose small sample changes with them.
  await alters(player, SUNSET, () => click(player, KEEP_AS_SUNSET));
  const kept = await coloursIn(page, SUNSET);
  // Now the colours being mixed differ from the kept ones, so finding the sample unchanged later
  // cannot come from their being alike.
  await alters(player, YOUR_COLOURS, () => world.send(componentText(99_149, "255 255 255 255")));
  await click(player, CLOSE);
  await openDyes();
  // Compared once and without any tolerance: the kept colours must outlast the closing of the
  // window exactly.
  expect(await changesIn(page, SUNSET, kept)).toBe(0);
  await click(player, CLOSE);
});

test("a traveller who keeps watch has a badge beside the name", async () => {
  const player = await inTheWorld(from(103, 96));
  const { page, world } = player;
  await choose(player, { x: 398, y: 60 }, "Fencer", YELLOW);
  await hears(player, "That old armour has never");
  await clickOn(player, "Who keeps watch here?", INK);
  await hears(player, "Who keeps watch here?");
  await hears(player, "I do. It has been quiet");
  // Gives undefined while the name is not drawn. Only the distance from the left matters, because
  // a badge in front pushes the name to the right.
  const placeOfName = async () => (await placeOfText(page, "Traveller", CHAT, REGULAR))?.x;
  await clickOn(player, "I'll keep watch with you.", INK);
  await hears(player, "Then wear this badge");
  // Polled, as the badge may come a little after the fencer's words.
  await expect.poll(placeOfName, PATIENTLY).toBeGreaterThan(15);
  // Of the three modes the middle one is changed, and the words for private chat have to follow.
  await alters(player, PRIVATE_CHAT, () => world.send(chatModes(0, 2, 0)));
  await alters(player, OWN_NAME, () => world.send(ironman(2)));
  await alters(player, ENERGY, () => world.send(runEnergy(7)));
  // The weight is written in this tab, so it has to be open before the words can be found.
  await click(player, WORN_TAB);
  world.send(weight(41));
  await reads(player, "Weight: 41 kg", AMBER, SMALL);
});
