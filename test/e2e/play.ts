// A player at the page: a browser of their own on a sample world of their own.
import { type BrowserContext, chromium, type Page } from "playwright-core";
import { expect, inject } from "vitest";
import {
  type SampleWorld,
  type SampleWorldOptions,
  startSampleWorld,
} from "../../sample/SampleWorld";

export interface Visit {
  readonly page: Page;
  readonly context: BrowserContext;
  readonly world: SampleWorld;
  /** What the client wrote to the console. */
  readonly log: readonly string[];
  /** Ends the visit, which has failed if client and server didn't understand each other. */
  close(): Promise<void>;
}

/** What the client says of a tick or a draw that failed, and of packets that it couldn't take. */
const FAULT = /threw|exception occurred|Packet not handled|Kicked/;

/** Pages can draw on a GPU where there is none. */
const SOFTWARE_GPU = ["--enable-unsafe-swiftshader"];

/**
 * Starts a world and a browser; the page isn't opened yet. Nobody walks into the picture, unless the test
 * asks for `standStill: false`.
 */
export async function visit(options: SampleWorldOptions = {}): Promise<Visit> {
  const world = await startSampleWorld({
    pageDir: inject("pageDir"),
    tick: 100,
    standStill: true,
    ...options,
  });
  const browser = await chromium.launch({ executablePath: inject("chromium"), args: SOFTWARE_GPU });
  const context = await browser.newContext({ viewport: { width: 820, height: 700 } });
  const page = await context.newPage();
  const log: string[] = [];
  page.on("console", (message) => {
    if (message.text().startsWith("[vestrel")) log.push(message.text());
  });
  return {
    page,
    context,
    world,
    log,
    async close() {
      await browser.close();
      await world.close();
      expect(world.violations).toEqual([]);
      expect(log.filter((line) => FAULT.test(line))).toEqual([]);
    },
  };
}

/** Opens the page and waits until it can be played, or fails with what it shows instead. */
export async function openGame({ page, world }: Visit, query = ""): Promise<void> {
  await page.goto(world.url + query);
  await page.waitForFunction(() => window.__vestrelBoot?.ready_ || window.__vestrelBoot?.failed);
  const failure = await page.evaluate(
    () => window.__vestrelBoot?.failed && document.getElementById("boot-error")?.textContent,
  );
  if (failure) throw new Error(`the page did not start: ${failure}`);
}
