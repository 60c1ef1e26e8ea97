// The world as the GPU draws it, and what the player sees when the GPU fails.
import type { Page } from "playwright-core";
import { PNG } from "pngjs";
import { expect, onTestFinished, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { FIXED_VIEWPORT } from "../../src/scene/frameLayout";
import { logIn } from "../../tools/logIn";
import { openGame, visit } from "./play";

declare global {
  interface Window {
    gpu?: { frames: number; context: WebGL2RenderingContext };
  }
}

const MAPS_LOADED = 121;
/** Bare rock, where nobody walks and nothing moves. */
const MOUNTAIN = { ...inWorld({ x: 4, y: 100 }), plane: 0 };
/** Steps of a colour that rounding may make. */
const ROUNDING = 4;

async function picture(page: Page): Promise<PNG> {
  const url = await page.evaluate(
    () => document.querySelector<HTMLCanvasElement>("#game")?.toDataURL() ?? "",
  );
  return PNG.sync.read(Buffer.from(url.split(",")[1], "base64"));
}

/** The share of the 3D view in which two pictures have the same colours. */
function likeness(a: PNG, b: PNG): number {
  const { x: left, y: top, width, height } = FIXED_VIEWPORT;
  let alike = 0;
  for (let y = top; y < top + height; y++) {
    for (let x = left; x < left + width; x++) {
      const at = 4 * (y * a.width + x);
      if ([0, 1, 2].every((i) => Math.abs(a.data[at + i] - b.data[at + i]) <= ROUNDING)) alike++;
    }
  }
  return alike / (width * height);
}

test("the GPU's picture is the one of the software, which takes over when the GPU is lost", async () => {
  const player = await visit({ arrival: MOUNTAIN });
  onTestFinished(() => player.close());
  const { page, world } = player;
  await page.addInitScript(() => {
    const gpu = WebGL2RenderingContext.prototype;
    gpu.readPixels = new Proxy(gpu.readPixels, {
      apply(readPixels, context, values) {
        window.gpu = { frames: (window.gpu?.frames ?? 0) + 1, context };
        return Reflect.apply(readPixels, context, values);
      },
    });
  });
  const framesOnGpu = () => page.evaluate(() => window.gpu?.frames ?? 0);
  await openGame(player, "?gl");
  // The form fades in.
  await page.waitForTimeout(1500);
  await logIn(page, world.account);
  await expect
    .poll(() => world.received.some(({ opcode }) => opcode === MAPS_LOADED), { timeout: 30_000 })
    .toBe(true);
  await expect.poll(framesOnGpu, { timeout: 10_000 }).toBeGreaterThan(5);
  await page.waitForTimeout(1000);

  const onGpu = await picture(page);
  await page.evaluate(() => window.gpu?.context.getExtension("WEBGL_lose_context")?.loseContext());
  await page.waitForTimeout(500);
  const frames = await framesOnGpu();
  const inSoftware = await picture(page);
  expect(likeness(onGpu, inSoftware)).toBeGreaterThan(0.97);
  expect(new Set(inSoftware.data).size).toBeGreaterThan(50);
  await page.waitForTimeout(300);
  expect(await framesOnGpu()).toBe(frames);
});
