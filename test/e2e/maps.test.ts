// The map around a player who has just logged in, as the page itself says that it is.
import { expect, onTestFinished, test } from "vitest";
import { vintageMaps } from "../../sample/content/maps";
import { logIn } from "../../tools/logIn";
import { openGame, visit } from "./play";
import { REGULAR, showsText } from "./textOnScreen";

const MAPS_LOADED = 121;
/** The archive of the vintage map squares. */
const MAPS = 10;

test("puts every square of the land into the scene, and tells the server", async () => {
  const player = await visit();
  onTestFinished(() => player.close());
  await openGame(player);
  // The form fades in.
  await player.page.waitForTimeout(1500);
  await logIn(player.page, player.world.account);

  const told = () => player.world.received.filter(({ opcode }) => opcode === MAPS_LOADED).length;
  await expect.poll(told, { timeout: 30_000 }).toBe(1);
  const maps = await player.page.evaluate(() => window.vestrel?.maps());
  expect(maps).toMatchObject({ reason: "ready", settled: 9, total: 9 });
  // Squares of two editions, some with a key.
  expect(maps?.squares.filter(({ placed, landLoaded }) => placed && landLoaded)).toHaveLength(9);
  expect(new Set(maps?.squares.map(({ varn }) => varn)).size).toBe(2);
});

test("a damaged map file leaves a hole that is explained, until a good copy comes", async () => {
  const [group] = [...vintageMaps].find(([, { name }]) => name === "m50_50") ?? [-1];
  const player = await visit({ faults: { corrupt: { archive: MAPS, group, times: 1e9 } } });
  onTestFinished(() => player.close());
  await openGame(player);
  await player.page.waitForTimeout(1500);
  await logIn(player.page, player.world.account);
  const placed = () =>
    player.page.evaluate(
      () => window.vestrel?.maps().squares.filter((square) => square.placed).length,
    );
  await expect.poll(placed, { timeout: 30_000 }).toBe(8);
  const explanation = "Part of the map here could not be loaded. It appears as soon as it arrives.";
  await expect.poll(() => showsText(player.page, explanation, 0, REGULAR)).toBe(true);

  player.world.faults.corrupt = null;
  await expect.poll(placed, { timeout: 60_000 }).toBe(9);
});
