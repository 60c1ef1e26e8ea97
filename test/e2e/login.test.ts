// The way into the game, by the player's own hands.
import { expect, onTestFinished, test } from "vitest";
import type { SampleWorldOptions } from "../../sample/SampleWorld";
import { logIn, USERNAME_FIELD } from "../../tools/logIn";
import { openGame, type Visit, visit } from "./play";

async function atLoginScreen(options?: SampleWorldOptions): Promise<Visit> {
  const player = await visit(options);
  onTestFinished(() => player.close());
  await openGame(player);
  // The form fades in.
  await player.page.waitForTimeout(1500);
  return player;
}

const statusSays = ({ page }: Visit, text: string) =>
  page.locator("#status").filter({ hasText: text }).waitFor();

test("refuses a wrong password, and lets the right one in", async () => {
  const player = await atLoginScreen();
  const { page, world } = player;
  await logIn(page, { ...world.account, password: "wrong password" });
  await statusSays(player, "Invalid username or password");

  await page.locator("#game").click({ position: USERNAME_FIELD });
  for (let key = 0; key < 12; key++) await page.keyboard.press("Backspace");
  await page.keyboard.press("Tab");
  for (let key = 0; key < 20; key++) await page.keyboard.press("Backspace");
  await logIn(player.page, player.world.account);
  await statusSays(player, "screen game");
  await expect.poll(() => world.received.length, { timeout: 10_000 }).toBeGreaterThan(3);
});

test("asks for the text of a picture, and solves the real proof of work beside the drawing", async () => {
  const player = await atLoginScreen({ faults: { captcha: "willow", hardWork: true } });
  await logIn(player.page, player.world.account);
  await player.page.getByAltText("captcha").waitFor({ timeout: 100_000 });
  await player.page.keyboard.type("willow");
  await player.page.keyboard.press("Enter");
  await statusSays(player, "screen game");
  expect(player.log.join("\n")).not.toContain("main thread");
});

test("logs in through a stream of single bytes", async () => {
  const player = await atLoginScreen();
  player.world.faults.singleBytes = true;
  await logIn(player.page, player.world.account);
  await statusSays(player, "screen game");
});
