/*
 * Checks what happens around a frame: how many ticks and draws the display's callbacks lead to,
 * how errors are reported, when a failing load is given up, and how timings are summed up. Time is
 * passed in as a number, so nothing waits for a clock. The scheduler counts in nanoseconds, the
 * timing records in milliseconds.
 */
import { expect, test, vi } from "vitest";
import { pacedFrame } from "../../src/client/frameDriver";
import { TickScheduler } from "../../src/client/TickScheduler";
import { HOPELESS_TRIES, tickBoot } from "../../web/bootTick";
import { FRAME_ERROR_OVERFLOW_KEY, frameErrorReporter } from "../../web/frameErrors";
import { PERF_RING, perfRecord, perfSnapshot, timePass } from "../../web/frameTiming";
import { timingLine } from "../../web/timingOverlay";

test.each([
  [30, 30],
  [60, 50],
  [144, 50],
])("a display of %i Hz gets 50 ticks and %i draws a second", (hertz, expectedDraws) => {
  const scheduler = new TickScheduler(0);
  let ticks = 0;
  let draws = 0;
  const hooks = { tick: () => ticks++, draw: () => draws++ };
  // Ten seconds of callbacks. At 30 Hz these are 300 for 500 ticks, so some must run more than one
  // tick; at 144 Hz many run none.
  for (let callback = 0; callback < hertz * 10; callback++) {
    pacedFrame(scheduler, Math.round((callback * 1e9) / hertz), hooks);
  }
  expect(ticks / 10).toBeCloseTo(50, 0);
  expect(draws / 10).toBeCloseTo(expectedDraws, 0);
});

test("a page that comes back after three seconds runs ten ticks, then one again", () => {
  const scheduler = new TickScheduler(0);
  const hooks = { tick() {}, draw() {} };
  expect(pacedFrame(scheduler, 0, hooks)).toBe(1);
  // Three seconds would owe 150 ticks. Ten are run and the rest are dropped, or the callback a
  // millisecond later would run more than one.
  expect(pacedFrame(scheduler, 3e9, hooks)).toBe(10);
  expect(pacedFrame(scheduler, 3e9 + 1e6, hooks)).toBe(1);
  // Minus one means that no tick was due.
  expect(pacedFrame(scheduler, 3e9 + 2e6, hooks)).toBe(-1);
});

test("a repeated frame error is told now and then, and very many share one count", () => {
  const lines: string[] = [];
  const errors = vi.spyOn(console, "error").mockImplementation(() => {});
  const counts = new Map<string, number>();
  const report = frameErrorReporter(
    (line) => lines.push(line),
    () => 7,
    counts,
  );
  for (let repeat = 0; repeat < 1200; repeat++) report("tick threw", new Error("dark"));
  expect(lines).toEqual([
    "frame 7 tick threw: Error: dark",
    "frame 7 tick threw: Error: dark (x10)",
    "frame 7 tick threw: Error: dark (x600)",
    "frame 7 tick threw: Error: dark (x1200)",
  ]);
  // The third argument is the key to count by, so the second report is a repeat although its text
  // differs.
  report("client", "opcode 5 failed after 80", "opcode 5");
  report("client", "opcode 5 failed after 81", "opcode 5");
  expect(lines.slice(4)).toEqual(["frame 7 client: opcode 5 failed after 80"]);
  // Two keys are there already. Of the 149 new ones 98 fill the map up to 100, and the other 51
  // share the overflow key, which makes 101 entries.
  for (let opcode = 0; opcode < 149; opcode++) report(`opcode ${opcode} failed`, "x");
  expect(counts.size).toBe(101);
  expect(counts.get(FRAME_ERROR_OVERFLOW_KEY)).toBe(51);
  errors.mockRestore();
});

test("a load that only fails is given up, one that goes on in between isn't", () => {
  const running = { failedLoads: 0 };
  const giveUp = vi.fn();
  let missing: Error | null = new Error("no sprites");
  const tick = () => {
    if (missing) throw missing;
  };
  const fail = (times: number) => {
    for (let i = 0; i < times; i++) {
      // The boot object is new each time, so the count of failures has to live in the running
      // record. The error still reaches the caller.
      expect(() => tickBoot({ tick, finished: false }, running, giveUp)).toThrow("no sprites");
    }
  };
  fail(HOPELESS_TRIES - 1);
  const error = missing;
  missing = null;
  // One tick that doesn't throw starts the count afresh; without it the next failures would reach
  // the limit.
  tickBoot({ tick, finished: false }, running, giveUp);
  missing = error;
  fail(HOPELESS_TRIES - 1);
  expect(giveUp).not.toHaveBeenCalled();
  // With those before, this makes 2 * HOPELESS_TRIES - 1 failures in a row, and still giveUp is
  // called just once.
  fail(HOPELESS_TRIES);
  expect(giveUp.mock.calls).toEqual([[error]]);
});

test("frame figures cover the last five seconds of a ring that never grows", () => {
  const sources = { loopCycle: () => 3, clientTicks: () => 2 };
  const empty = perfSnapshot(sources, 0);
  expect(timingLine(empty, 0)).toBe("0fps 0t/s p95 0ms | logic 0.0 scene 0.0 ui 0.0 | long +0");

  expect(() =>
    timePass("logic", () => {
      throw new Error("counted all the same");
    }),
  ).toThrow();
  const now = 100_000;
  // One record more than the ring holds, all far older than five seconds, so none may show in the
  // figures.
  for (let frame = 0; frame <= PERF_RING; frame++) perfRecord(0, 10, 999);
  perfRecord(now - 4000, -1, -1);
  perfRecord(now - 2000, 1, 4);
  perfRecord(now - 1000, 3, 8);
  const figures = perfSnapshot(sources, now);
  // Three records remain, the oldest four seconds old: 3 / 4 callbacks, 2 / 4 frames and (1 + 3) /
  // 4 ticks a second. The record with -1 counts as a callback but not as a frame, so its time
  // stays out of the percentiles.
  expect(figures).toMatchObject({
    rafPerSec: 0.75,
    framesRunPerSec: 0.5,
    ticksPerSec: 1,
    cyclesPerFrame: { mean: 2, max: 3 },
    cappedFrames: 0,
    cycleBuckets: { zero: 1, one: 1, twoPlus: 1 },
    frameMillis: { p50: 8, p95: 8, p99: 8 },
    loopCycle: 3,
  });
});
