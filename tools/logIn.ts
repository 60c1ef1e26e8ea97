// Logs in as a player does, with mouse and keyboard.
import type { Page } from "playwright-core";
import type { Account } from "../sample/server/network/loginServer";
import { FIXED_CANVAS_HEIGHT, FIXED_CANVAS_WIDTH } from "../src/ui/state/frameLayout";

const USERNAME_FIELD = { x: 380, y: 217 };

/** The page has to be at its login screen. */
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
  const position = { x: USERNAME_FIELD.x + offset.x, y: USERNAME_FIELD.y + offset.y };
  await game.click({ position });
  await page.keyboard.type(name);
  await page.keyboard.press("Tab");
  await page.keyboard.type(password);
  await page.keyboard.press("Enter");
}
