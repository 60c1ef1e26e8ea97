// A player at the page: a browser profile of their own on a sample world of their own.
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from "playwright-core";
import { expect, inject, onTestFinished } from "vitest";
import {
  type SampleWorld,
  type SampleWorldOptions,
  startSampleWorld,
} from "../../sample/SampleWorld";
import type { Account } from "../../sample/server/network/loginServer";
import { logIn } from "../../tools/logIn";

export interface Visit {
  readonly page: Page;
  readonly context: BrowserContext;
  readonly world: SampleWorld;
  /** What the client wrote to the console. */
  readonly log: readonly string[];
  /** Ends the visit, which has failed if client and server didn't understand each other. */
  close(): Promise<void>;
}

export const VIEWPORT = { width: 820, height: 700 };

/** For what takes as long as a busy machine likes. */
export const PATIENTLY = { timeout: 120_000 };

/**
 * What the client says of a tick or a draw that failed and of packets that it couldn't take, and the page
 * of what its security policy has forbidden.
 */
const FAULT = /threw|exception occurred|Packet not handled|Kicked|policy forbids/;

/** Pages can draw on a GPU where there is none. */
const SOFTWARE_GPU = ["--enable-unsafe-swiftshader"];

/** Ends with the process that runs the tests. */
let browser: Promise<Browser> | undefined;
const launch = () => chromium.launch({ executablePath: inject("chromium"), args: SOFTWARE_GPU });

/**
 * Starts a world and opens a window; the page isn't there yet. Nobody walks into the picture, unless the
 * test asks for `standStill: false`.
 */
export async function visit(
  options: SampleWorldOptions = {},
  device: BrowserContextOptions = { viewport: VIEWPORT },
): Promise<Visit> {
  const world = await startSampleWorld({
    pageDir: inject("pageDir"),
    tick: 100,
    standStill: true,
    ...options,
  });
  browser ??= launch();
  const context = await (await browser).newContext(device);
  context.setDefaultTimeout(PATIENTLY.timeout);
  await context.addInitScript(() => {
    document.addEventListener("securitypolicyviolation", ({ effectiveDirective, blockedURI }) =>
      console.log(`[vestrel] the policy forbids ${blockedURI}: ${effectiveDirective}`),
    );
  });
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
      await context.close();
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

/** A visit that lasts as long as the test, at the login screen. */
export async function atLoginScreen(options?: SampleWorldOptions, query?: string): Promise<Visit> {
  const player = await visit(options);
  onTestFinished(() => player.close());
  await openGame(player, query);
  return player;
}

/** A visit that lasts as long as the test, with the land around the player. */
export async function inTheWorld(options?: SampleWorldOptions, query?: string): Promise<Visit> {
  const player = await atLoginScreen(options, query);
  await enter(player);
  return player;
}

/** Logs in from the login screen. */
export async function enter(player: Visit, account: Partial<Account> = {}): Promise<void> {
  await logIn(player.page, { ...player.world.account, ...account });
  await landLoads(player);
}

/** A game's first frame is prepared in some others. */
const FIRST_FRAMES = 5;

/** Waits until the player sees the land. */
export async function landLoads({ page }: Pick<Visit, "page">): Promise<void> {
  await page.waitForFunction(() => window.vestrel?.maps().reason === "ready", null, PATIENTLY);
  await frames(page, FIRST_FRAMES);
}

/** Waits until the client has written this to the console. */
export const reports = ({ log }: Visit, words: string) =>
  expect.poll(() => log.some((line) => line.includes(words)), PATIENTLY).toBe(true);

/** Waits until the client has drawn so many frames, however slow the machine is. */
export const frames = (page: Page, count: number) => progress(page, "framesRun", count);

/** Waits for so many of the client's ticks: fifty a second, if the machine keeps up. */
export const ticks = (page: Page, count: number) => progress(page, "logicCycles", count);

const progress = (page: Page, what: "framesRun" | "logicCycles", count: number) =>
  page.evaluate(
    ([what, count]) =>
      new Promise<void>((resolve) => {
        const done = () => window.vestrel?.performance().totals[what] ?? 0;
        const end = done() + count;
        const look = () => (done() < end ? requestAnimationFrame(look) : resolve());
        look();
      }),
    [what, count] as const,
  );
