/*
 * Feeds the prefetch progress with archives whose completeness the test controls, and checks the
 * percentage after successive calls. The state carries over from call to call, so what is complete
 * at the start has an effect on later results.
 */
import { expect, it } from "vitest";
import {
  newPrefetchState,
  PREFETCH_ENTRIES,
  type PrefetchArchives,
  processPrefetch,
  setPrefetchSize,
} from "../../src/cache/prefetch";

/** Archives of which the first `complete.count` are whole. */
function archives(complete: { count: number }): PrefetchArchives {
  // `complete.count` is read when asked, so a test can finish archives between two calls through
  // the object it passed in.
  const all = PREFETCH_ENTRIES.map((entry, i) => [
    entry,
    { isComplete: () => i < complete.count, archiveProgress: () => 0 },
  ]);
  return Object.fromEntries(all);
}

function sized(sizes: readonly number[]) {
  const state = newPrefetchState();
  sizes.forEach((size, i) => {
    setPrefetchSize(state, i, size);
  });
  return state;
}

const SIZES = [100, 200, 300, 400, 500, 600];

it("weighs the archives by their sizes, leaving out what was there at the start", () => {
  const complete = { count: 0 };
  const state = sized(SIZES);
  const step = () => processPrefetch(state, archives(complete));
  expect([step(), step(), step()]).toEqual([0, 0, 0]);
  complete.count = 3;
  // The first three sizes make 600 of 2100, or 28.57, which is rounded down.
  expect(step()).toBe(28);
  complete.count = 6;
  expect([step(), step()]).toEqual([100, 100]);

  const warm = sized(SIZES);
  complete.count = 3;
  const warmStep = () => processPrefetch(warm, archives(complete));
  expect([warmStep(), warmStep(), warmStep()]).toEqual([0, 0, 0]);
  complete.count = 4;
  // The three archives that were there at the start are missing from both sides: 400 of 1500 is
  // 26.67, so 26. Counting them would give 1000 of 2100, or 47.
  expect(warmStep()).toBe(26);
});

it("refuses sizes that can't add up and entries that there aren't", () => {
  const complete = { count: 0 };
  const state = sized([100, 200, 300, 400, 500, 0]);
  const step = () => processPrefetch(state, archives(complete));
  expect([step(), step()]).toEqual([0, 0]);
  complete.count = 5;
  expect(step).toThrow("Prefetch size has exceeded the expected size");
  expect(() => setPrefetchSize(state, 6, 1)).toThrow("prefetch entry 6 is outside the six");
  const missing = { ...archives(complete), DATS: null };
  const early = sized(SIZES);
  // A null archive passes in the first call; it is the second that names it as not initialised.
  processPrefetch(early, missing);
  expect(() => processPrefetch(early, missing)).toThrow(
    "One or more of the prefetch(es) has not been initialised: DATS",
  );
});
