// What the player sees, as pixels.
import type { Page } from "playwright-core";
import { PNG } from "pngjs";

export async function picture(page: Page): Promise<PNG> {
  // The canvas hands out its pixels as a data URL, whose part after the comma is a PNG in base64.
  const url = await page.evaluate(
    () => document.querySelector<HTMLCanvasElement>("#game")?.toDataURL() ?? "",
  );
  return PNG.sync.read(Buffer.from(url.split(",")[1], "base64"));
}
