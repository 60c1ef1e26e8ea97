// Only another host than the page leaves its frames to this loop. The page paces and draws them itself, and
// calls `clientTick` alone.
import { ClientTicks, type TickParts } from "./ClientTicks";
import type { FrameTimer } from "./FrameTimer";
import type { MillisClock } from "./MillisClock";
import type { TickScheduler } from "./TickScheduler";

/** How long a requested stop leaves for what is still under way. */
const STOP_GRACE_MILLIS = 4000;

interface FrameStages {
  drawFrame(fullRedraw: boolean): void;
  clearBackground(): void;
}

export interface LoopHost {
  canvasInvalid(): boolean;
  replaceCanvas(): void;
  resizeIfNeeded(): void;
  present(): void;
  reposition?(): void;
}

interface LoopParts extends TickParts {
  readonly scheduler: TickScheduler;
  readonly frameTimer: FrameTimer;
  readonly clock: MillisClock;
  readonly stages: TickParts["stages"] & FrameStages;
  readonly host: LoopHost;
}

export class GameLoop extends ClientTicks<LoopParts> {
  fullRedraw = true;
  cyclesLastFrame = 0;
  /** When to stop, on the loop's clock; 0 for never. */
  stopTimeMillis = 0;

  /** Whether the driver should go on. */
  get running(): boolean {
    return this.stopTimeMillis === 0 || this.parts.clock.now() < this.stopTimeMillis;
  }

  graphicsTick(): void {
    const { frameTimer, clock, host, stages } = this.parts;
    if (frameTimer.frame(clock.now())) {
      this.fullRedraw = true;
      host.reposition?.();
    }
    if (host.canvasInvalid()) {
      this.fullRedraw = true;
      host.replaceCanvas();
    }
    host.resizeIfNeeded();
    stages.drawFrame(this.fullRedraw);
    if (this.fullRedraw) stages.clearBackground();
    this.fullRedraw = false;
  }

  /** Has the next frame drawn whole. */
  invalidate(): void {
    this.fullRedraw = true;
  }

  isDue(nowNano: number): boolean {
    return this.parts.scheduler.isDue(nowNano);
  }

  /** One iteration for a driver that can't wait, when `isDue` says so; answers the cycles it ran. */
  frame(nowNano: number): number {
    return this.runFrame(this.parts.scheduler.claimWithoutSleeping(nowNano));
  }

  /** How long a driver that can wait does so before `frameAfterWaiting`. */
  planWaitMillis(nowNano: number): number {
    this.parts.scheduler.plan(nowNano);
    return this.parts.scheduler.effectiveSleepMillis;
  }

  /** The wait that the last plan asked for, for a driver that keeps to it. */
  get requestedWaitMillis(): number {
    return this.parts.scheduler.requestedSleepMillis;
  }

  frameAfterWaiting(nowNano: number): number {
    return this.runFrame(this.parts.scheduler.claim(nowNano));
  }

  runFrame(cycles: number): number {
    this.cyclesLastFrame = cycles;
    for (let cycle = 0; cycle < cycles; cycle++) this.clientTick();
    this.graphicsTick();
    this.parts.host.present();
    return cycles;
  }

  requestStop(): void {
    this.stopTimeMillis = this.parts.clock.now() + STOP_GRACE_MILLIS;
  }

  requestStopNow(): void {
    this.stopTimeMillis = this.parts.clock.now();
  }

  cancelStop(): void {
    this.stopTimeMillis = 0;
  }
}
