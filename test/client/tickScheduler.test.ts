/*
 * Drives a TickScheduler with made-up nanosecond times, so cycle and draw rates don't depend on
 * the machine. A plan settles what the next claim does, and claimWithoutSleeping makes both steps
 * at once; the claim answers how many logic cycles to run and moves the deadline, lastTimeNano.
 * The last two tests feed a frame timer and a clock by hand in the same way.
 */
import { describe, expect, test } from "vitest";
import { FrameTimer } from "../../src/client/FrameTimer";
import { MillisClock } from "../../src/client/MillisClock";
import { TickArm, TickScheduler } from "../../src/client/TickScheduler";

const MILLI = 1_000_000;

/** The cycles and the drawn frames of a second, over ten seconds of display callbacks. */
function aSecondAt(hertz: number, scheduler = new TickScheduler(0)) {
  let cycles = 0;
  let draws = 0;
  for (let i = 0; i < hertz * 10; i++) {
    // Each time is worked out from i, so rounding errors don't add up over the 1440 callbacks of a
    // 144 Hz run.
    const now = Math.round((i * 1000 * MILLI) / hertz);
    if (!scheduler.isDue(now)) continue;
    cycles += scheduler.claimWithoutSleeping(now);
    draws++;
  }
  return [Math.round(cycles / 10), Math.round(draws / 10)];
}

const uncapped = (target = 0) =>
  new TickScheduler(0, {
    unlockedFps: () => true,
    gameState: () => 30,
    unlockedFpsTarget: () => target,
  });

describe("locked to the logic", () => {
  // A cycle is due every 20 ms. At 144 Hz many callbacks therefore pass undrawn, while at 30 Hz
  // some claims must answer 2 to fit 50 cycles into 30 draws.
  test.each([
    [60, 50],
    [144, 50],
    [30, 30],
  ])("a display of %i Hz gives 50 cycles and %i draws", (hertz, draws) => {
    expect(aSecondAt(hertz)).toEqual([50, draws]);
  });

  test("a stall costs ten cycles, and the rest is dropped", () => {
    const scheduler = new TickScheduler(0);
    scheduler.claimWithoutSleeping(0);
    // Nearly a second is owed, about 50 cycles. The deadline jumps to the present instead of
    // moving ten cycles to 220 ms, so the rest isn't made up later.
    expect(scheduler.claimWithoutSleeping(1000 * MILLI)).toBe(10);
    expect(scheduler.lastTimeNano).toBe(1000 * MILLI);
  });

  test("a driver that wakes early still runs a cycle", () => {
    const scheduler = new TickScheduler(20 * MILLI);
    expect(scheduler.claimWithoutSleeping(0)).toBe(1);
    expect(scheduler.lastTimeNano).toBe(40 * MILLI);
  });

  test.each([
    [20, 20, 1],
    [19, 19, 19],
    [0, 1, 1],
    [-5, 1, 1],
  ])("%i ms before the deadline it asks for %i and waits %i", (ahead, requested, effective) => {
    const scheduler = new TickScheduler(100 * MILLI);
    scheduler.plan((100 - ahead) * MILLI);
    expect([scheduler.requestedSleepMillis, scheduler.effectiveSleepMillis]).toEqual([
      requested,
      effective,
    ]);
  });

  test("a plan serves one claim", () => {
    const scheduler = new TickScheduler(0);
    scheduler.claimWithoutSleeping(0);
    // The call above used up its own plan, and the refused claim leaves the deadline where it was.
    expect(() => scheduler.claim(0)).toThrow("claim without a plan");
    expect(scheduler.lastTimeNano).toBe(20 * MILLI);
  });
});

describe("uncapped", () => {
  test("every callback draws, the logic keeps its pace", () => {
    expect(aSecondAt(144, uncapped())).toEqual([50, 144]);
  });

  test("a target of 10 ms takes every second callback at 144 Hz", () => {
    // One callback after a draw only 6.9 ms have passed, after two 13.9 ms, so half of the 144
    // draw.
    expect(aSecondAt(144, uncapped(10 * MILLI))[1]).toBe(72);
  });

  test("a clock that went backwards starts over", () => {
    const scheduler = uncapped();
    scheduler.claimWithoutSleeping(100 * MILLI);
    expect(scheduler.isDue(50 * MILLI)).toBe(true);
    expect(scheduler.plan(50 * MILLI)).toBe(TickArm.UnlockedReset);
    expect(scheduler.claim(50 * MILLI)).toBe(1);
    expect([scheduler.lastTimeNano, scheduler.tmpNanoTime]).toEqual([50 * MILLI, 50 * MILLI]);
  });
});

test("the frame timer reports the rate of a full ring and asks for redraws", () => {
  const timer = new FrameTimer();
  const redraws: number[] = [];
  for (let frame = 1; frame <= 110; frame++) {
    if (timer.frame(1000 + frame * 20)) redraws.push(frame);
    if (frame === 32) expect(timer.fps).toBe(0);
  }
  expect(timer.fps).toBe(50);
  // After the first ten, requests come a second apart: from 52 to 102 are 50 frames of 20 ms.
  expect(redraws).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 52, 102]);
});

test("the clock absorbs steps backwards", () => {
  const readings = [1000, 900, 950];
  const clock = new MillisClock(() => readings.shift() ?? 0);
  // 900 is 100 behind, so 100 is added from then on: 900 + 100 = 1000 and 950 + 100 = 1050.
  expect([clock.now(), clock.now(), clock.now(), clock.correction]).toEqual([
    1000, 1000, 1050, 100,
  ]);
});
