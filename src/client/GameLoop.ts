// Runs one logic tick or one graphics frame of the client, in their fixed order. The page drives the
// ticks itself; the frame operations are for a driver that leaves the whole iteration to the loop.
import type { FrameTimer } from "./FrameTimer";
import type { MillisClock } from "./MillisClock";
import type { TickScheduler } from "./TickScheduler";

/** How long a requested stop leaves for what is still under way. */
const STOP_GRACE_MILLIS = 4000;

export interface LoopState {
  loadingError: boolean;
  genericLoadingError: boolean;
  isLoading: boolean;
  loggedIn: boolean;
}

interface LoopStages {
  /** The cache network's step, in every tick. */
  ar5Process(): void;
  loadProcess(): void;
  loginScreenInput(): void;
  mainGameProcessor(): void;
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

interface LoopParts {
  readonly scheduler: TickScheduler;
  readonly frameTimer: FrameTimer;
  readonly clock: MillisClock;
  readonly keys: { drainEvents(): unknown };
  readonly mouse: { sample(): unknown };
  readonly state: Readonly<LoopState>;
  readonly stages: LoopStages;
  readonly host: LoopHost;
  /** Takes what a tick's stages throw. */
  onError(error: unknown): void;
  readWheelRotation?(): number;
}

export class GameLoop {
  /** The game's tick number: ticks that have run, this one included. */
  loopCycle = 0;
  wheelRotation = 0;
  fullRedraw = true;
  cyclesLastFrame = 0;
  /** When to stop, on the loop's clock; 0 for never. */
  stopTimeMillis = 0;
  private readonly parts: LoopParts;

  constructor(parts: LoopParts) {
    this.parts = parts;
  }

  /** Whether the driver should go on. */
  get running(): boolean {
    return this.stopTimeMillis === 0 || this.parts.clock.now() < this.stopTimeMillis;
  }

  clientTick(): void {
    const { parts } = this;
    if (parts.state.loadingError || parts.state.genericLoadingError) return;
    // Input is fixed before any stage runs, so that all of them see the same.
    parts.keys.drainEvents();
    parts.mouse.sample();
    if (parts.readWheelRotation) this.wheelRotation = parts.readWheelRotation();
    try {
      this.loopCycle++;
      parts.stages.ar5Process();
      // Read only now: the stage before may have changed them.
      if (parts.state.isLoading) parts.stages.loadProcess();
      else if (!parts.state.loggedIn) parts.stages.loginScreenInput();
      else parts.stages.mainGameProcessor();
    } catch (error) {
      parts.onError(error);
    }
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
