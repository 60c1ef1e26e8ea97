// The way into the game, by the player's own hands.
import { expect, test } from "vitest";
import { logIn } from "../../tools/logIn";
import { atLoginScreen, landLoads, reports } from "./play";

test("refuses a wrong password, and lets the right one in", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  await logIn(page, { ...world.account, password: "wrong password" });
  await reports(player, "Invalid username or password");

  // The name still stands there, and the keys go to the password.
  for (let key = 0; key < "wrong password".length; key++) await page.keyboard.press("Backspace");
  await page.keyboard.type(world.account.password);
  await page.keyboard.press("Enter");
  await landLoads(player);
});

test("asks for the text of a picture, and solves the real proof of work beside the drawing", async () => {
  const player = await atLoginScreen({ faults: { captcha: "willow", hardWork: true } });
  await logIn(player.page, player.world.account);
  await player.page.getByAltText("captcha").waitFor({ timeout: 250_000 });
  await player.page.keyboard.type("willow");
  await player.page.keyboard.press("Enter");
  await landLoads(player);
  expect(player.log.join("\n")).not.toContain("main thread");
});

test("logs in through a stream of single bytes", async () => {
  const player = await atLoginScreen();
  player.world.faults.singleBytes = true;
  await logIn(player.page, player.world.account);
  // The land itself would take long.
  await reports(player, "loading 9 map squares");
});
