// The map around a player, as the page itself says that it is.
import { expect, test } from "vitest";
import { vintageMaps } from "../../sample/content/maps";
import { logIn } from "../../tools/logIn";
import { atLoginScreen, inTheWorld, PATIENTLY, type Visit } from "./play";
import { click } from "./pointer";
import { REGULAR, showsText } from "./textOnScreen";

const MAPS_LOADED = 121;
/** The archive of the vintage map squares. */
const MAPS = 10;

/** On the minimap, as far east of the player as it shows. */
const EASTWARD = { x: 678, y: 82 };

/**
 * Counts over all that the world has received since the start, so the second load of maps gives 2,
 * not 1.
 */
const loads = ({ world }: Visit): number =>
  world.received.filter(({ opcode }) => opcode === MAPS_LOADED).length;

/**
 * Gives an empty list while the page has no client, so that polling goes on instead of throwing.
 */
const squares = async ({ page }: Visit) =>
  (await page.evaluate(() => window.vestrel?.maps().squares)) ?? [];

test("puts every square of the land into the scene, then those where the player walks on", async () => {
  const player = await inTheWorld();
  await expect.poll(() => loads(player), PATIENTLY).toBe(1);
  const maps = await player.page.evaluate(() => window.vestrel?.maps());
  expect(maps).toMatchObject({ reason: "ready", settled: 9, total: 9 });
  // Squares of two editions, some with a key.
  expect(maps?.squares.filter(({ placed, landLoaded }) => placed && landLoaded)).toHaveLength(9);
  // Two different values among the nine squares show that both editions are there.
  expect(new Set(maps?.squares.map(({ varn }) => varn)).size).toBe(2);

  // A click leads only as far as the minimap shows, so each poll clicks again. The interval leaves
  // time to walk in between, and the polling ends with the second load.
  const walkOn = async () => {
    await click(player, EASTWARD);
    return loads(player);
  };
  await expect.poll(walkOn, { ...PATIENTLY, interval: 1500 }).toBe(2);
  const eastern = await squares(player);
  expect(eastern.filter(({ placed }) => placed)).toHaveLength(6);
  // The lowest column is taken over the whole list, placed or not, so no square west of 50 may be
  // left in it.
  expect(Math.min(...eastern.map(({ squareX }) => squareX))).toBe(50);
});

test("a damaged map file leaves a hole that is explained, until a good copy comes", async () => {
  // The key of the entry with this name is the group to damage; -1 stands in if no map has the
  // name.
  const [group] = [...vintageMaps].find(([, { name }]) => name === "m50_50") ?? [-1];
  // The high number of times keeps the fault up through every new attempt, until the test takes it
  // away.
  const player = await atLoginScreen({ faults: { corrupt: { archive: MAPS, group, times: 1e9 } } });
  await logIn(player.page, player.world.account);
  const placed = async () => (await squares(player)).filter((square) => square.placed).length;
  await expect.poll(placed, PATIENTLY).toBe(8);
  const explanation = "Part of the map here could not be loaded. It appears as soon as it arrives.";
  await expect.poll(() => showsText(player.page, explanation, 0, REGULAR), PATIENTLY).toBe(true);

  player.world.faults.corrupt = null;
  // The player does nothing here, so the ninth square can come only from the client's own further
  // attempts.
  await expect.poll(placed, PATIENTLY).toBe(9);
});
