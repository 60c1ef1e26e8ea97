// The map around a player who has just logged in, as the page itself says that it is.
import { expect, onTestFinished, test } from "vitest";
import { logIn } from "../../tools/logIn";
import { openGame, visit } from "./play";

const MAPS_LOADED = 121;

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
