// The screen at a dungeon floor's end, from its opening until its tally rests. Every tick of it runs the
// hit-test over 332 components and the scripts that count, fade and slide.
import assert from "node:assert/strict";
import { floorEndOf } from "../test/ui/scripts/floorTally";

/** The ticks until the screen is uncovered, and those of the tally. */
const TICKS = 127 + 1672;
const RUNS = 30;
const BUDGET_MS = 0.3;
const CLOCK_VARC = 1186;

/** The best time of each tick: on a busy machine the others tell of its other work. */
const best = new Float64Array(TICKS).fill(Number.POSITIVE_INFINITY);
for (let run = 0; run < RUNS; run++) {
  const screen = floorEndOf();
  for (let tick = 0; tick < TICKS; tick++) {
    const start = performance.now();
    screen.tick();
    best[tick] = Math.min(best[tick], performance.now() - start);
  }
  assert.equal(screen.state.getInt(CLOCK_VARC), 1672);
}
best.sort();
const slowest = best[TICKS - 1];
console.log(`a tick: median ${(best[TICKS >> 1] * 1000).toFixed(1)} µs`);
console.log(`  slowest ${(slowest * 1000).toFixed(1)} µs`);
assert.ok(slowest < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);

/** The least of some runs: at first the engine takes memory for itself. */
function bytesPerTick(screens: readonly ReturnType<typeof floorEndOf>[]): number {
  const bytes = screens.map((screen) => {
    globalThis.gc?.();
    const before = process.memoryUsage().heapUsed;
    for (let tick = 0; tick < TICKS; tick++) screen.tick();
    return process.memoryUsage().heapUsed - before;
  });
  return Math.round(Math.min(...bytes) / TICKS);
}
const screens = Array.from({ length: 8 }, () => floorEndOf());
console.log(`  ${bytesPerTick(screens)} bytes allocated while it counts`);
const idle = bytesPerTick(new Array(screens.length).fill(screens[0]));
console.log(`  ${idle} bytes at rest`);
assert.equal(idle, 0);
