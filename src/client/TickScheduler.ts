// Paces the game: logic cycles of 20 ms whatever the display does, a few at once when the display is
// slower. Times are whole nanoseconds, which a plain number holds exactly for 104 days.

const CYCLE_DURATION_MILLIS = 20;
/** The least that a driver which can wait is asked to. */
const ENGINE_MIN_SLEEP_MILLIS = 1;
export const MAX_CYCLES_PER_FRAME = 10;
/** The game state from which on an uncapped frame rate counts. */
const UNLOCKED_STATE_MIN = 25;
export const MILLION = 1_000_000;

/** What decides how frames are paced; asked at every frame. */
export interface SchedulerSource {
  unlockedFps(): boolean;
  gameState(): number;
  /** The frame time that an uncapped rate aims at, in nanoseconds; 0 for none. */
  unlockedFpsTarget(): number;
}

const LOCKED_SOURCE: SchedulerSource = {
  unlockedFps: () => false,
  gameState: () => 0,
  unlockedFpsTarget: () => 0,
};

export const TickArm = {
  /** Frames and logic run together. */
  Locked: 0,
  /** Frames run by themselves, and logic when it is due. */
  Unlocked: 1,
  /** The clock went backwards: start again from now. */
  UnlockedReset: 2,
} as const;
export type TickArm = (typeof TickArm)[keyof typeof TickArm];

/**
 * A driver that can't wait asks `isDue` and, only when it is, calls `claimWithoutSleeping`: a locked
 * claim always owes a cycle, so claiming at every callback would run the game at the display's speed.
 * A driver that can wait calls `plan`, waits, and calls `claim`.
 */
export class TickScheduler {
  readonly source: SchedulerSource;
  readonly cycleMillis: number;
  readonly minSleepMillis: number;
  /** When the next cycle is due. */
  lastTimeNano: number;
  /** When the last uncapped frame was claimed. */
  tmpNanoTime = 0;
  arm: TickArm = TickArm.Locked;
  requestedSleepMillis = 0;
  /** What a driver actually waits for the last request. */
  effectiveSleepMillis = 0;
  private planned = false;

  constructor(
    nowNano: number,
    source = LOCKED_SOURCE,
    cycleMillis = CYCLE_DURATION_MILLIS,
    minSleepMillis = ENGINE_MIN_SLEEP_MILLIS,
  ) {
    this.lastTimeNano = nowNano;
    this.source = source;
    this.cycleMillis = cycleMillis;
    this.minSleepMillis = minSleepMillis;
  }

  /** Makes the next cycle due at that time. */
  mark(nowNano: number): void {
    this.lastTimeNano = nowNano;
  }

  /** Whether a driver that can't wait should run a frame now. */
  isDue(nowNano: number): boolean {
    if (!this.isUnlocked()) return nowNano >= this.lastTimeNano;
    if (this.wentBackwards(nowNano)) return true;
    const target = this.source.unlockedFpsTarget();
    return target <= 0 || nowNano - this.tmpNanoTime >= target;
  }

  /** The first half of a frame: chooses how it is paced and how long to wait for it. */
  plan(nowNano: number): TickArm {
    this.planned = true;
    if (!this.isUnlocked()) {
      const wait = Math.max(this.lastTimeNano - nowNano, this.minSleepMillis * MILLION);
      this.arm = TickArm.Locked;
      this.requestedSleepMillis = Math.trunc(wait / MILLION);
      this.effectiveSleepMillis = taskUtilsSleepMillis(this.requestedSleepMillis);
      return this.arm;
    }
    let wait = 0;
    if (this.wentBackwards(nowNano)) {
      this.arm = TickArm.UnlockedReset;
    } else {
      this.arm = TickArm.Unlocked;
      const target = this.source.unlockedFpsTarget();
      if (target > 0) wait = Math.max(0, target - (nowNano - this.tmpNanoTime));
    }
    this.requestedSleepMillis = Math.trunc(wait / MILLION);
    this.effectiveSleepMillis = this.requestedSleepMillis;
    return this.arm;
  }

  /** The second half, after the wait: the cycles that the frame owes, at most ten. */
  claim(nowNano: number): number {
    if (!this.planned) throw new Error("claim without a plan");
    this.planned = false;
    switch (this.arm) {
      case TickArm.Locked:
        return this.claimLocked(nowNano);
      case TickArm.Unlocked:
        return this.claimUnlocked(nowNano);
      case TickArm.UnlockedReset:
        this.tmpNanoTime = nowNano;
        this.lastTimeNano = nowNano;
        return 1;
    }
  }

  /** Both halves at once, for a driver whose wait is the gap between two display callbacks. */
  claimWithoutSleeping(nowNano: number): number {
    this.plan(nowNano);
    return this.claim(nowNano);
  }

  /** At least one cycle, and one more for each deadline that has passed. */
  private claimLocked(nowNano: number): number {
    const cycleNano = this.cycleMillis * MILLION;
    let cycles = 0;
    do {
      cycles++;
      this.lastTimeNano += cycleNano;
    } while (cycles < MAX_CYCLES_PER_FRAME && this.lastTimeNano < nowNano);
    // What ten cycles don't make up for is dropped: a stall must not become a burst.
    if (this.lastTimeNano < nowNano) this.lastTimeNano = nowNano;
    return cycles;
  }

  /** Only the whole cycles that have passed; a frame may owe none. */
  private claimUnlocked(nowNano: number): number {
    const cycleNano = this.cycleMillis * MILLION;
    const cycles = Math.trunc((nowNano - this.lastTimeNano) / cycleNano) | 0;
    this.tmpNanoTime = nowNano;
    this.lastTimeNano += cycles * cycleNano;
    return Math.min(cycles, MAX_CYCLES_PER_FRAME);
  }

  private isUnlocked(): boolean {
    return this.source.unlockedFps() && this.source.gameState() >= UNLOCKED_STATE_MIN;
  }

  private wentBackwards(nowNano: number): boolean {
    return nowNano < this.lastTimeNano || nowNano < this.tmpNanoTime;
  }
}

/** A wait of whole tens of milliseconds is cut to one; the deadline carries the pace, not the wait. */
function taskUtilsSleepMillis(request: number): number {
  if (request <= 0) return 0;
  return request % 10 === 0 ? 1 : request;
}
