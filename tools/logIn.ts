// Logs in as a player does, with mouse and keyboard.
import type { Page } from "playwright-core";
import type { Account } from "../sample/server/loginServer";

export const USERNAME_FIELD = { x: 380, y: 217 };
const LOGIN_BUTTON = { x: 380, y: 332 };
/** Keys wait for the next tick, a click doesn't. */
const TICK_MILLIS = 100;

/** The login form has to be there. */
export async function logIn(page: Page, { name, password }: Account): Promise<void> {
  const game = page.locator("#game");
  await game.click({ position: USERNAME_FIELD });
  await page.keyboard.type(name);
  await page.keyboard.press("Tab");
  await page.keyboard.type(password);
  await page.waitForTimeout(TICK_MILLIS);
  await game.click({ position: LOGIN_BUTTON });
}
