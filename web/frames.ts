// The display's callbacks drive everything: each runs the ticks that are owed, then one draw.
import { pacedFrame } from "../src/client/frameDriver";
import { MAX_CYCLES_PER_FRAME, MILLION, TickScheduler } from "../src/client/TickScheduler";
import type { ReportFrameError } from "./frameErrors";
import { passAdd, perfRecord, perfTotals } from "./frameTiming";
import type { Running } from "./running";

const toNanos = (millis: number) => Math.round(millis * MILLION);

interface FrameWork {
  tick(): void;
  draw(): void;
  readonly report: ReportFrameError;
  readonly running: Running;
}

/** Starts the frames. What throws in one is reported; the next one runs all the same. */
export function startFrames({ tick, draw, report, running }: FrameWork): void {
  // Starts on the clock that the callbacks' timestamps also use, so that the first difference
  // between them is meaningful.
  const scheduler = new TickScheduler(toNanos(performance.now()));
  const hooks = {
    tick() {
      const start = performance.now();
      try {
        tick();
      } catch (error) {
        // Caught in the hook, the error never reaches pacedFrame, and the time of the failed tick
        // is still counted below.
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
    // A negative answer means the callback was declined. It is recorded all the same, as the
    // snapshot's callback rate includes it.
    if (cycles < 0) {
      perfTotals.declined++;
      perfRecord(start, -1, -1);
    } else {
      perfTotals.framesRun++;
      perfTotals.logicCycles += cycles;
      if (cycles >= MAX_CYCLES_PER_FRAME) perfTotals.cappedFrames++;
      perfRecord(start, cycles, performance.now() - start);
    }
    // Asked for last, so whatever is added above outside the hooks must not throw: the frames
    // would end there.
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}
