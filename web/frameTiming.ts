// How the frames went: a ring of the last callbacks with the time of each named pass, read by a
// snapshot on demand. Recording allocates nothing.
import { MAX_CYCLES_PER_FRAME } from "../src/client/TickScheduler";

/**
 * At 60 callbacks a second the five-second window needs 300 entries. The ring covers the window up
 * to about 204 a second; beyond that the oldest entries are overwritten sooner, and the rates are
 * taken over the shorter time that is left.
 */
export const PERF_RING = 1024;
/**
 * A name's place in this list is its index in both the running sums and the rings.
 */
const PASS_NAMES = [
  "logic",
  "packets",
  "world",
  "chatArea",
  "tabArea",
  "minimap",
  "mobileHud",
  "present",
] as const;

export type PassName = (typeof PASS_NAMES)[number];

const WINDOW_MILLIS = 5000;
const DECLINED = -1;

/**
 * One index means the same callback in all of these rings, so they must be written together.
 */
const starts = new Float64Array(PERF_RING);
const frameCycles = new Int32Array(PERF_RING);
const durations = new Float64Array(PERF_RING);
const passRings = PASS_NAMES.map(() => new Float64Array(PERF_RING));
/**
 * Milliseconds of each pass since the last record; a pass that runs several times in a frame adds
 * up here.
 */
const running = new Float64Array(PASS_NAMES.length);
/**
 * The slot that is written next, which is also the oldest once the ring is full.
 */
let head = 0;
let filled = 0;

export const perfTotals = {
  rafCallbacks: 0,
  declined: 0,
  framesRun: 0,
  logicCycles: 0,
  cappedFrames: 0,
  diagBuilds: 0,
};

/**
 * Counted since the watching began, not over the window of the snapshot.
 */
export const longTasks = { count: 0, totalMillis: 0, maxMillis: 0 };

/** Collects the platform's reports of main-thread blocks, where it makes any. */
export function watchLongTasks(): void {
  if (!PerformanceObserver.supportedEntryTypes?.includes("longtask")) return;
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) {
      longTasks.count++;
      longTasks.totalMillis += duration;
      longTasks.maxMillis = Math.max(longTasks.maxMillis, duration);
    }
  }).observe({ type: "longtask" });
}

export function passAdd(pass: string, millis: number): void {
  const index = (PASS_NAMES as readonly string[]).indexOf(pass);
  // An unknown name has index -1 and is dropped without an error.
  if (index >= 0) running[index] += millis;
}

/** Runs the function and counts its time, also when it throws. */
export function timePass<T>(pass: PassName, run: () => T): T {
  // A pass timed inside another counts in both, so the passes need not add up to the frame.
  const start = performance.now();
  try {
    return run();
  } finally {
    passAdd(pass, performance.now() - start);
  }
}

/** Records one frame callback; a declined one has cycles and duration -1. */
export function perfRecord(atMillis: number, cycles: number, durationMillis: number): void {
  starts[head] = atMillis;
  frameCycles[head] = cycles;
  durations[head] = durationMillis;
  for (let pass = 0; pass < running.length; pass++) passRings[pass][head] = running[pass];
  // The sums must be cleared after they were copied, or the next callback would be charged for
  // this one too.
  running.fill(0);
  // Slot 1023 is followed by 0.
  head = (head + 1) % PERF_RING;
  if (filled < PERF_RING) filled++;
}

/** What the client knows beside the ring. */
interface PerfSources {
  loopCycle(): number;
  clientTicks(): number;
}

export type PerfSnapshot = ReturnType<typeof perfSnapshot>;

/** The last five seconds in figures. */
export function perfSnapshot(sources: PerfSources, now = performance.now()) {
  // Holds slots of the ring, not times, so that the same frames can be looked up in each ring.
  const ran: number[] = [];
  const cycleBuckets = { zero: 0, one: 0, twoPlus: 0 };
  let callbacks = 0;
  let cycles = 0;
  let mostCycles = 0;
  let cappedFrames = 0;
  let oldest = now;
  for (let entry = 0; entry < filled; entry++) {
    // Slots are not in order of time once the ring has wrapped, so the loop skips old ones and
    // can't stop at the first.
    if (starts[entry] < now - WINDOW_MILLIS) continue;
    callbacks++;
    oldest = Math.min(oldest, starts[entry]);
    const count = frameCycles[entry];
    // A declined callback, at -1, falls into the zero bucket, so the three buckets add up to all
    // callbacks.
    if (count === 1) cycleBuckets.one++;
    else if (count >= 2) cycleBuckets.twoPlus++;
    else cycleBuckets.zero++;
    if (count <= DECLINED) continue;
    ran.push(entry);
    cycles += count;
    mostCycles = Math.max(mostCycles, count);
    if (count >= MAX_CYCLES_PER_FRAME) cappedFrames++;
  }

  // Measured from the oldest entry found, so a page that has just started isn't divided by five
  // full seconds: 200 callbacks in 4 seconds are 50 a second. The floor of 1 ms keeps an empty
  // window from dividing by zero.
  const seconds = Math.max(now - oldest, 1) / 1000;
  const passes = Object.fromEntries(
    PASS_NAMES.map((name, pass) => [name, passFigures(ran, passRings[pass], seconds)]),
  ) as Record<PassName, ReturnType<typeof passFigures>>;
  const frames = sorted(ran, durations);
  return {
    rafPerSec: callbacks / seconds,
    framesRunPerSec: ran.length / seconds,
    declinedPerSec: (callbacks - ran.length) / seconds,
    ticksPerSec: cycles / seconds,
    cyclesPerFrame: { mean: ran.length === 0 ? 0 : cycles / ran.length, max: mostCycles },
    cappedFrames,
    cycleBuckets,
    frameMillis: {
      p50: percentile(frames, 50),
      p95: percentile(frames, 95),
      p99: percentile(frames, 99),
    },
    passes,
    longTasks: { ...longTasks },
    heapUsedBytes: heapUsedBytes(),
    loopCycle: sources.loopCycle(),
    clientTicks: sources.clientTicks(),
    totals: { ...perfTotals },
    windowSeconds: seconds,
  };
}

/**
 * The mean is per frame that ran, perSecond per second of the clock: 100 frames with 300 ms in 5
 * seconds give 3 and 60.
 */
function passFigures(entries: readonly number[], ring: Float64Array, seconds: number) {
  const samples = sorted(entries, ring);
  const sum = samples.reduce((total, value) => total + value, 0);
  return {
    mean: samples.length === 0 ? 0 : sum / samples.length,
    p50: percentile(samples, 50),
    p95: percentile(samples, 95),
    p99: percentile(samples, 99),
    max: samples[samples.length - 1] ?? 0,
    perSecond: sum / seconds,
  };
}

function sorted(entries: readonly number[], ring: Float64Array): Float64Array {
  // A typed array sorts by number without a comparer, and the copy leaves the ring as it was.
  return Float64Array.from(entries, (entry) => ring[entry]).sort();
}

function percentile(samples: Float64Array, p: number): number {
  const last = samples.length - 1;
  // Of 200 samples, p50 takes index 100. With none the index is -1, which reads undefined and
  // becomes 0.
  return samples[Math.min(last, Math.floor((p / 100) * samples.length))] ?? 0;
}

function heapUsedBytes(): number | null {
  // Not a standard property: browsers without it answer null.
  const { memory } = performance as { memory?: { usedJSHeapSize: number } };
  return memory?.usedJSHeapSize ?? null;
}
