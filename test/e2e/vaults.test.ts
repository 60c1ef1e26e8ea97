// A visit below the inn: rooms to find by candlelight, a letter, a key, company, and a hen.
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { inRoom, type RoomName } from "../../sample/content/land/vaults";
import type { Point } from "../../src/core/geometry";
import { picture } from "./picture";
import { inTheWorld, PATIENTLY, ticks, type Visit } from "./play";
import { choose, click, clickOn, pointAt, reads } from "./pointer";
import { REGULAR, SMALL, showsText } from "./textOnScreen";

const WHITE = 0xffffff;
const CYAN = 0x00ffff;
const YELLOW = 0xffff00;
const BLACK = 0;
const CHAT = BLACK;
const DEATHS = 0xe2e2a2;
/** The last line of the letter, held against a candle. */
const LIT = 0x7a3a1c;
const INK = 0x2a1c12;
const CREAM = 0xf3e5c6;

// Where things are in the picture, each as seen from where the one before has led.
const LETTER = { x: 201, y: 160 };
const HOLD = { x: 256, y: 276 };
const PAGE = { x: 256, y: 120 };
const BARREL = { x: 316, y: 174 };
const DOOR = { x: 185, y: 160 };
const HEN = { x: 144, y: 175 };
const HEN_BESIDE = { x: 190, y: 177 };
const BEAM = { x: 250, y: 20 };
const TELEPORTS = { x: 573, y: 151 };

// On the party's map: the middle of a room, and where its second member is.
const STORES = { x: 676, y: 294 };
const OSBERT_IN = {
  stores: { x: 683, y: 286 },
  passage: { x: 651, y: 254 },
  nest: { x: 619, y: 254 },
} as const;
const FLOOR = 0x897961;
const OSBERT = 0x58923a;
/** The bar that shows how much of the player's candle is left: a place that lasts, and the end. */
const CANDLE = { x: 650, y: 380 };
const CANDLE_END = { x: 725, y: 380 };
const WAX = 0xa68f5f;

async function colourAt({ page }: Visit, { x, y }: Point): Promise<number> {
  const { data, width } = await picture(page);
  return data.readUIntBE((y * width + x) * 4, 3);
}

const shows = (player: Visit, place: Point, colour: number) =>
  expect.poll(() => colourAt(player, place), PATIENTLY).toBe(colour);
const showsNoMore = (player: Visit, place: Point, colour: number) =>
  expect.poll(() => colourAt(player, place), PATIENTLY).not.toBe(colour);
const loses = ({ page }: Visit, line: string, colour: number, font = REGULAR) =>
  expect.poll(() => showsText(page, line, colour, font), PATIENTLY).toBe(false);

/** Where the player is upon the minimap, and how large a tile is there. */
const MINIMAP: Point = { x: 627, y: 84 };
const TILE = 4;
const WALK = 248;
/** In ticks of the client, with some to spare. */
const A_STEP = 20;

/** Walks from room to room by the minimap. */
function wayfinder({ page, world }: Visit, start: Point) {
  let spot = start;
  const walks = () => world.received.filter(({ opcode }) => opcode === WALK);

  async function walk(room: RoomName, x: number, y: number): Promise<void> {
    const goal = inRoom(room, x, y);
    while (spot.x !== goal.x || spot.y !== goal.y) {
      const before = walks().length;
      const [east, north] = [goal.x - spot.x, goal.y - spot.y];
      const position = { x: MINIMAP.x + east * TILE, y: MINIMAP.y - north * TILE };
      await page.locator("#game").click({ position });
      await expect.poll(() => walks().length, PATIENTLY).toBeGreaterThan(before);
      const { body = Buffer.alloc(4) } = walks().at(-1) ?? {};
      // On a busy machine the player may not have been there yet.
      spot = { x: body.readUInt16BE(0), y: body.readUInt16BE(2) };
      await mapStandsStill(page);
    }
  }
  return { walk };
}

/** The minimap moves with the player. */
async function mapStandsStill(page: Page): Promise<void> {
  const minimap = async () => {
    const { data, width } = await picture(page);
    const rows = Array.from({ length: 110 }, (_, row) => ((row + 30) * width + 580) * 4);
    return Buffer.concat(rows.map((from) => data.subarray(from, from + 90 * 4)));
  };
  for (let before = await minimap(); ; ) {
    await ticks(page, A_STEP);
    const now = await minimap();
    if (now.equals(before)) return;
    before = now;
  }
}

test("below the inn a player finds rooms, a letter, company, a key and a hen", async () => {
  const spot = inRoom("crossing", 2, 5);
  const player = await inTheWorld({ arrival: { ...spot, plane: 0 } });
  const { page } = player;
  const { walk } = wayfinder(player, spot);
  await reads(player, "Deaths: 0", DEATHS, SMALL);
  await reads(player, "None!", WHITE);
  await shows(player, CANDLE, WAX);
  await showsNoMore(player, CANDLE_END, WAX);

  const secret = "the one in the middle, of course.";
  await choose(player, LETTER, "Letter", CYAN);
  await reads(player, "To whoever comes after me:", INK);
  await pointAt(player, PAGE);
  expect(await showsText(page, secret, LIT, REGULAR)).toBe(false);
  await click(player, HOLD);
  await pointAt(player, PAGE);
  await reads(player, secret, LIT);
  await click(player, HOLD);
  await pointAt(player, PAGE);
  await loses(player, secret, LIT);

  await walk("stores", 5, 3);
  await shows(player, STORES, FLOOR);
  await shows(player, OSBERT_IN.stores, OSBERT);
  await choose(player, BARREL, "Old barrel", CYAN);
  await reads(player, "Something rattles. It is the key.", CHAT);
  await loses(player, "None!", WHITE);

  await walk("passage", 1, 3);
  await shows(player, OSBERT_IN.passage, OSBERT);
  await shows(player, BEAM, BLACK);
  await choose(player, DOOR, "Heavy door", CYAN);
  await reads(player, "None!", WHITE);
  await showsNoMore(player, BEAM, BLACK);

  await choose(player, HEN, "Old hen", YELLOW);
  await reads(player, "She looks at you. You look at the cheese.", CHAT);
  await choose(player, HEN_BESIDE, "Old hen", YELLOW);
  await reads(player, "You tell her about the weather. She has never seen any.", CHAT);
  await shows(player, OSBERT_IN.nest, OSBERT);
  await choose(player, HEN_BESIDE, "Old hen", YELLOW);
  await reads(player, "There are three cheeses and some coins under her.", CHAT);
  await showsNoMore(player, OSBERT_IN.nest, OSBERT);

  await click(player, TELEPORTS);
  await clickOn(player, "The mill", CREAM, SMALL);
  await loses(player, "Deaths: 0", DEATHS, SMALL);
});
