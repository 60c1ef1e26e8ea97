// Logs in as a player does, with mouse and keyboard.
import type { Page } from "playwright-core";
import type { Account } from "../sample/server/loginServer";
import { FIXED_CANVAS_HEIGHT, FIXED_CANVAS_WIDTH, type Point } from "../src/scene/frameLayout";

export const USERNAME_FIELD = { x: 380, y: 217 };
const LOGIN_BUTTON = { x: 380, y: 332 };
/** Keys wait for the next tick, a click doesn't. */
const TICK_MILLIS = 100;

/** The login form has to be there. */
export async function logIn(page: Page, { name, password }: Account): Promise<void> {
  const game = page.locator("#game");
  // The form stands in the middle of whatever canvas there is.
  const offset = await game.evaluate(
    (canvas: HTMLCanvasElement, [width, height]) => ({
      x: (canvas.width - width) >> 1,
      y: (canvas.height - height) >> 1,
    }),
    [FIXED_CANVAS_WIDTH, FIXED_CANVAS_HEIGHT],
  );
  const at = ({ x, y }: Point) => ({ position: { x: x + offset.x, y: y + offset.y } });
  await game.click(at(USERNAME_FIELD));
  await page.keyboard.type(name);
  await page.keyboard.press("Tab");
  await page.keyboard.type(password);
  await page.waitForTimeout(TICK_MILLIS);
  await game.click(at(LOGIN_BUTTON));
}
