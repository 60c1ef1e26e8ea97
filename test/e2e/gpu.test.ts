// The world as the GPU draws it, and what the player sees when the GPU fails.
import type { Page } from "playwright-core";
import type { PNG } from "pngjs";
import { expect, onTestFinished, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { FIXED_VIEWPORT } from "../../src/ui/state/frameLayout";
import { picture } from "./picture";
import { enter, frames, openGame, PATIENTLY, ticks, visit } from "./play";

declare global {
  interface Window {
    gpu?: WebGL2RenderingContext;
  }
}

/** Bare rock, where nobody walks and nothing moves. */
const MOUNTAIN = { ...inWorld({ x: 4, y: 100 }), plane: 0 };
/** The player's breath moves a few pixels. */
const STILL = 0.99;
/** Steps of a colour that rounding may make. */
const ROUNDING = 4;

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

/** Textures and models turn up one after the other. */
async function settledPicture(page: Page): Promise<PNG> {
  let before = await picture(page);
  for (;;) {
    await ticks(page, 25);
    const now = await picture(page);
    if (likeness(before, now) > STILL) return now;
    before = now;
  }
}

test("the GPU's picture is the one of the software, which takes over when the GPU is lost", async () => {
  const player = await visit({ arrival: MOUNTAIN });
  onTestFinished(() => player.close());
  const { page } = player;
  await page.addInitScript(() => {
    const gpu = WebGL2RenderingContext.prototype;
    gpu.readPixels = new Proxy(gpu.readPixels, {
      apply(readPixels, context, values) {
        window.gpu = context;
        return Reflect.apply(readPixels, context, values);
      },
    });
  });
  const scene = () => page.evaluate(() => window.__vestrel?.glScene());
  await openGame(player, "?gl");
  await enter(player);
  await expect.poll(scene, PATIENTLY).toMatchObject({ enabled: true, drew: true, glErrors: [] });

  const onGpu = await settledPicture(page);
  await page.evaluate(() => window.gpu?.getExtension("WEBGL_lose_context")?.loseContext());
  await frames(page, 2);
  expect(await scene()).toMatchObject({ enabled: false, error: expect.stringContaining("lost") });
  const inSoftware = await settledPicture(page);
  expect(likeness(onGpu, inSoftware)).toBeGreaterThan(0.97);
  expect(new Set(inSoftware.data).size).toBeGreaterThan(50);
});
