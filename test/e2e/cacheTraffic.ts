// What the page gets from the cache server.
import type { Page } from "playwright-core";

/** The index of the archive tables, and the 28 tables: what every visit asks for. */
export const TABLES = 29;

export const requestsMade = (page: Page) =>
  page.evaluate(() => {
    const lanes = window.vestrel?.ar5().lanes;
    return lanes ? lanes.urgentsAdmitted + lanes.normalsAdmitted : 0;
  });

/** Waits until the background download has ended and the browser's database holds everything. */
export async function settle(page: Page): Promise<void> {
  await page.waitForFunction(() => {
    const state = window.vestrel?.ar5();
    return state && state.active + state.pending === 0;
  });
  await page
    .locator("#status")
    .filter({ hasText: "cache unchanged" })
    .waitFor({ state: "attached" });
}
