// The display's callbacks drive everything: each runs the ticks that are owed, then one draw.
import { pacedFrame } from "../src/core/frameDriver";
import { TickScheduler } from "../src/core/TickScheduler";
import type { ReportFrameError } from "./frameErrors";
import { passAdd, perfRecord, perfTotals } from "./frameTiming";
import type { Running } from "./running";

const NANOS_PER_MILLI = 1_000_000;
const MOST_CYCLES = 10;

const toNanos = (millis: number) => Math.round(millis * NANOS_PER_MILLI);

export interface FrameWork {
  tick(): void;
  draw(): void;
  readonly report: ReportFrameError;
  readonly running: Running;
}

/** Starts the frames. What throws in one is reported; the next one runs all the same. */
export function startFrames({ tick, draw, report, running }: FrameWork): void {
  const scheduler = new TickScheduler(toNanos(performance.now()));
  const hooks = {
    tick() {
      const start = performance.now();
      try {
        tick();
      } catch (error) {
        report("tick threw", error);
      }
      passAdd("logic", performance.now() - start);
    },
    draw() {
      try {
        draw();
      } catch (error) {
        report("draw threw", error);
      }
    },
  };

  const frame = (timestamp: number) => {
    running.frames++;
    perfTotals.rafCallbacks++;
    const start = performance.now();
    const cycles = pacedFrame(scheduler, toNanos(timestamp), hooks);
    if (cycles < 0) {
      perfTotals.declined++;
      perfRecord(start, -1, -1);
    } else {
      perfTotals.framesRun++;
      perfTotals.logicCycles += cycles;
      if (cycles >= MOST_CYCLES) perfTotals.cappedFrames++;
      perfRecord(start, cycles, performance.now() - start);
    }
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}
