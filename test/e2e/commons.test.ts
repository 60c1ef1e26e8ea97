// What belongs to all players of the village, and what they do to each other's things there.
import { expect, test } from "vitest";
import { INVENTORY } from "../../sample/content/interfaces/goods/belongings";
import { COINS, itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { BURST, GLIMMER, SPARK } from "../../sample/content/people/effects";
import { world as village } from "../../sample/content/world";
import { packColour } from "../../sample/encode/colour";
import type { GamePacket, Tile } from "../../sample/server/packets/packet";
import { changePlane } from "../../sample/server/packets/region";
import {
  colouredProjectile,
  graphicField,
  shapedGraphic,
  throwItem,
  zoneCorner,
} from "../../sample/server/packets/zone";
import { Scene } from "../../sample/server/world/Scene";
import { Traveller } from "../sample/client";
import { atLoginScreen, enter, inTheWorld, PATIENTLY, type Visit } from "./play";
import { choose, click, isOffered, offers, pointAt, reads } from "./pointer";
import { SMALL, showsText } from "./textOnScreen";
import { type Area, changesIn, coloursIn } from "./view";

const MAPS_LOADED = 121;
const DROP = 87;

const WHITE = 0xffffff;
const CYAN = 0x00ffff;
const YELLOW = 0xffff00;
const CHAT = 0x000000;
const SPEECH = 0x2a1c12;

const SPELLS_TAB = { x: 748, y: 186 };
const HOME_TELEPORT = { x: 563, y: 223 };
const EMOTES_TAB = { x: 688, y: 486 };
const RAKE = { x: 700, y: 330 };
const CONTINUE = { x: 310, y: 448 };
const FIRST_ANSWER = { x: 260, y: 386 };

const at = (place: Tile) => ({ arrival: { ...inWorld(place), plane: 0 } });

/** On the ground where the player stands; farther away labels fade. */
const lies = ({ page }: Visit, label: string, isThere = true) =>
  expect.poll(() => showsText(page, label, WHITE, SMALL), PATIENTLY).toBe(isThere);

/** The coins of a newcomer. */
const PURSE = { slot: 11, at: { x: 706, y: 302 }, drop: { x: 706, y: 339 } };

/**
 * The menu opens at the pointer, so the row for dropping is found 37 pixels below the purse. This
 * holds while the coins lie in slot 11, as they do for a newcomer.
 */
async function dropCoins(player: Visit): Promise<void> {
  await pointAt(player, PURSE.at);
  await click(player, PURSE.at, "right");
  await click(player, PURSE.drop);
}

test("heaps grow by what others drop, trees are picked bare and bear again, and the lookout has a floor of its own", async () => {
  const player = await atLoginScreen(at({ x: 104, y: 93 }));
  const { world } = player;
  // This second player is a bare client without a page. It shares the world with the browser, and
  // its heap is on the ground before the player enters.
  const other = await Traveller.enter(world, "Rowan");
  // Writes the packet by hand: the item in bytes 0 to 3, the interface in 4 and 5, byte 6 left at
  // zero, and the slot with 128 added in byte 7, here 11 + 128 = 139.
  const purse = Buffer.alloc(8);
  purse.writeInt32BE(COINS);
  purse.writeUInt16BE(INVENTORY, 4);
  purse.writeUInt8(PURSE.slot + 128, 7);
  other.send(DROP, purse);
  // The drop has to reach the world before its sender leaves, or there might be no heap to find.
  await expect.poll(() => world.received.length, PATIENTLY).toBe(1);
  other.leave();

  await enter(player);
  await lies(player, "Coins (250)");
  await dropCoins(player);
  // Both heaps lie on one tile and are of the same item, so they are shown as one: 250 + 250 =
  // 500.
  await lies(player, "Coins (500)");

  const [log, tree, treeOnMap, ladder] = [
    { x: 307, y: 178 },
    { x: 262, y: 205 },
    { x: 654, y: 93 },
    { x: 376, y: 232 },
  ];
  await choose(player, log, "Fallen tree", CYAN);
  await reads(player, "You chop it up. Two sticks are worth keeping.", CHAT);
  // Polled, since the tree stays in the picture until the server's answer has come and been drawn.
  await expect.poll(() => isOffered(player, "Fallen tree", CYAN), PATIENTLY).toBe(false);
  await choose(player, tree, "Apple tree", CYAN);
  await expect.poll(() => isOffered(player, "Apple tree", CYAN), PATIENTLY).toBe(false);

  await choose(player, ladder, "Ladder", CYAN);
  await lies(player, "Energy potion");
  // The ladder has led to plane 1, where the potion lies. Sending the client down and up again
  // shows that items on the ground belong to one plane and come back with it.
  world.send(changePlane(0));
  await lies(player, "Energy potion", false);
  world.send(changePlane(1));
  await lies(player, "Energy potion");

  // Time goes by on a journey.
  await click(player, SPELLS_TAB);
  await click(player, HOME_TELEPORT);
  // Counts over the whole life of this world, not from the click on, so the load on arrival is one
  // of the two expected below.
  const loads = () => world.received.filter(({ opcode }) => opcode === MAPS_LOADED).length;
  await expect.poll(loads, PATIENTLY).toBe(2);
  // Walking to the tree by the map brings the player back to where the tree stands at the same
  // place in the picture as before, so the old coordinates serve again.
  await click(player, treeOnMap);
  await offers(player, tree, "Apple tree", CYAN);
});

test("the gardener puts everything back", async () => {
  const player = await inTheWorld(at({ x: 92, y: 99 }));
  // Gives the gardener something to clear away. The heap is seen first, so that its absence at the
  // end proves something.
  await dropCoins(player);
  await lies(player, "Coins (250)");
  await choose(player, { x: 262, y: 100 }, "Gardener", YELLOW);
  await reads(player, "Three apples a day, that's", SPEECH);
  // Two pages of talk, then the choice, then one page more. The clicks follow the order of the
  // conversation, and a page added to it needs a click here.
  await click(player, CONTINUE);
  await click(player, CONTINUE);
  await click(player, FIRST_ANSWER);
  await click(player, CONTINUE);
  await reads(player, "There. Everything is back where it belongs.", SPEECH);
  await lies(player, "Coins (250)", false);
});

test("at the sound of the bell everybody turns round, and what flies and shines looks as it is sent", async () => {
  const place = { x: 104, y: 97 };
  // Slow enough to see them look.
  const player = await inTheWorld({ ...at(place), tick: 300 });
  const { page, world } = player;
  const [self, armour]: Area[] = [
    { x: 215, y: 122, width: 76, height: 80 },
    { x: 185, y: 25, width: 65, height: 95 },
  ];
  // Names show before the bodies have been downloaded. Steel and trousers are all that is blue there.
  const blues = async (area: Area) => {
    // The colours come as a flat list of red, green, blue. An index with remainder 1 is a green
    // and the next value is its blue: of (60, 70, 80) the blue 80 exceeds 70 + 5, so that pixel
    // counts.
    const colours = await coloursIn(page, area);
    return colours.filter((green, at) => at % 3 === 1 && colours[at + 1] > green + 5).length;
  };
  await expect.poll(() => blues(armour), PATIENTLY).toBeGreaterThan(400);
  await expect.poll(() => blues(self), PATIENTLY).toBeGreaterThan(100);
  // The pictures at rest are taken after both bodies are there. Taken earlier, the arrival of a
  // body would itself count as movement.
  const [standing, looking] = [await coloursIn(page, self), await coloursIn(page, armour)];
  const moves = () => changesIn(page, self, standing);
  const turns = () => changesIn(page, armour, looking);

  await click(player, EMOTES_TAB);
  await click(player, RAKE);
  await expect.poll(moves, PATIENTLY).toBeGreaterThan(500);
  // The click on the bell turns the armour round. Then both figures must come back near their
  // pictures at rest, the player below 400 changes and the armour below 700.
  await click(player, { x: 325, y: 150 });
  await expect.poll(turns, PATIENTLY).toBeGreaterThan(1000);
  await expect.poll(moves, PATIENTLY).toBeLessThan(400);
  // Even at rest it moves a little.
  await expect.poll(turns, PATIENTLY).toBeLessThan(700);

  const road: Area = { x: 190, y: 200, width: 320, height: 130 };
  // Taken before anything flies or shines, so that no change at all means the road is empty again.
  const before = await coloursIn(page, road);
  // The packets below give places as steps from this corner: here is the corner tile itself, and
  // the flight ends four tiles further along x.
  const corner = new Scene(village.realms[0], inWorld(place)).tile(inWorld({ x: 104, y: 94 }));
  const here = { x: 0, y: 0 };
  const flight = {
    from: here,
    to: { x: 4, y: 0 },
    startHeight: 20,
    endHeight: 20,
    starts: 0,
    arrives: 150,
  };
  const magenta = packColour(0xff00ff);

  /** Sends it again until it is seen: it may be over before a busy machine has drawn it. */
  const shows = async (packet: GamePacket, measure: () => Promise<number>, least: number) => {
    await expect
      .poll(async () => {
        world.send(zoneCorner(corner));
        world.send(packet);
        await page.waitForTimeout(300);
        return measure();
      }, PATIENTLY)
      .toBeGreaterThan(least);
    await expect.poll(measure, PATIENTLY).toBe(0);
  };
  const magentas = async () => {
    const colours = await coloursIn(page, road);
    // A pixel counts if red and blue are both above 90 and green is below half of red. (200, 40,
    // 180) counts; (200, 120, 180) does not, as 120 is not below 100.
    return colours.filter(
      (red, at) => at % 3 === 0 && red > 90 && colours[at + 2] > 90 && colours[at + 1] < red / 2,
    ).length;
  };
  const changes = () => changesIn(page, road, before);

  await shows(colouredProjectile(SPARK, flight, magenta), magentas, 10);
  const apple = { item: itemNumber("apple"), slope: 0, distance: 0, scale: 256 };
  await shows(throwItem(flight, { ...apple, spin: [0, 0, 0], colour: magenta }), magentas, 10);
  const large = { id: BURST, turned: 0, firstFrame: 0, extraHeight: 0, scale: 400 };
  // These graphics keep their own colours, so any difference from the empty road is taken as a
  // sight of them.
  await shows(shapedGraphic(here, large), changes, 0);
  await shows(graphicField(GLIMMER, { x: 3, y: 1 }), changes, 0);
});
