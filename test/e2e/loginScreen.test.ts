// What the login screen remembers, and what it must not do by itself.
import { expect, onTestFinished, test } from "vitest";
import { landLoads, openGame, reports, ticks, type Visit, visit } from "./play";

/**
 * These places are measured from the top left corner of the canvas, where the game draws its own
 * fields; there are no elements to look for.
 */
const PASSWORD_FIELD = { x: 380, y: 264 };
const LOGIN_BUTTON = { x: 380, y: 330 };
const SECOND_PLATE = { x: 390, y: 470 };

/** A saved-accounts file of an earlier version: the password stands in it as it is. */
function clearFile(accounts: readonly { name: string; password: string; slot: number }[]): string {
  // Writes the length in two bytes and then the text. The high byte is fixed at 0 and the length
  // counts characters, so a text must be ASCII and at most 255 long: "else" becomes 0, 4, 101,
  // 108, 115, 101.
  const text = (value: string) => [0, value.length, ...Buffer.from(value)];
  // An account is its name, its password and five more bytes, the second of them the slot.
  // "Someone" with "else" takes 9 + 6 + 5 = 20 bytes.
  const bytes = accounts.flatMap(({ name, password, slot }) => [
    ...text(name),
    ...text(password),
    ...[0, slot, 0, 0, 0],
  ]);
  return Buffer.from(bytes).toString("base64");
}

test("seals the passwords of an earlier version, and logs in by a click on the plate", async () => {
  const player = await visit();
  onTestFinished(() => player.close());
  const { page, world } = player;
  const { name, password } = world.account;
  // The world's account comes second, so the click on the second plate has to pick the right one.
  const file = clearFile([
    { name: "Someone", password: "else", slot: 1 },
    { name, password, slot: 4 },
  ]);
  // localStorage belongs to the origin, so it can be filled from this plain file before the client
  // first runs and reads it.
  await page.goto(`${world.url}version.json`);
  await page.evaluate((stored) => localStorage.setItem("kovra_client_accounts", stored), file);
  await openGame(player);
  const stored = await page.evaluate(() => localStorage.getItem("kovra_client_accounts"));
  // Latin-1 makes one character of each byte, so the binary file can be searched as text. A
  // missing entry becomes an empty string, which fails the check for the name.
  const sealed = Buffer.from(stored ?? "", "base64").toString("latin1");
  // The name has to be found, or the next check would also pass on an empty file.
  expect(sealed).toContain(name);
  expect(sealed).not.toContain(password);

  // This start reads the file as the client has sealed it, so the login by the plate proves that
  // the password can be opened again.
  await openGame(player);
  await page.locator("#game").click({ position: SECOND_PLATE });
  await landLoads(player);
});

/** Logs in from the password field; the server asks for a captcha. */
async function logInToCaptcha(player: Visit, name: string, password: string) {
  const { page } = player;
  await openGame(player);
  await page.locator("#game").click({ position: PASSWORD_FIELD });
  // The click puts the focus on the password; one Tab leads to the name and another back to the
  // password, where Enter logs in.
  await page.keyboard.press("Tab");
  await page.keyboard.type(name);
  await page.keyboard.press("Tab");
  await page.keyboard.type(password);
  await page.keyboard.press("Enter");
  await page.getByAltText("captcha").waitFor();
}

test("gives the captcha every key, wherever the player clicks", async () => {
  const player = await visit({ faults: { captcha: "willow" } });
  onTestFinished(() => player.close());
  const { page, world } = player;
  await logInToCaptcha(player, world.account.name, world.account.password);
  const field = page.locator(".captcha-box input");
  // Neither a click on the picture nor one in the corner of the page may take the keys from the
  // field: "oa" and "k" must meet there as "oak".
  await page.getByAltText("captcha").click();
  await page.keyboard.type("oa");
  await page.mouse.click(5, 5);
  await page.keyboard.type("k");
  expect(await field.inputValue()).toBe("oak");
  await page.keyboard.press("Escape");
  await reports(player, "Captcha cancelled");

  // None of it has reached the password, which still logs in.
  await page.locator("#game").click({ position: LOGIN_BUTTON });
  // The captcha is asked for anew at this second login, and the cancelled "oak" is no part of its
  // answer.
  await page.getByAltText("captcha").click();
  await page.keyboard.type("willow");
  await page.getByText("Submit").click();
  await landLoads(player);
});

test("stays where it is after a cancelled captcha", async () => {
  const player = await visit({ faults: { captcha: "willow" } });
  onTestFinished(() => player.close());
  const { page } = player;
  await logInToCaptcha(player, "bob", "hunter2");
  expect(await page.locator(".captcha-box h2").innerText()).toBe("ENTER THE CODE");
  await page.getByText("Cancel").focus();
  // The password field still has the game's focus: there an Enter would log in again.
  await page.keyboard.press("Enter");
  await reports(player, "login failed: LoginRejectedError: Captcha cancelled or timed out.");
  // The count below doesn't wait, so a login that started again by itself needs this time to bring
  // up its captcha. At fifty ticks a second it is half a second.
  await ticks(page, 25);
  expect(await page.getByAltText("captcha").count()).toBe(0);
});
