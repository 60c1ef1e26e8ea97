/** Keeps something that can go on without a pause from happening too often. */
export class Stopwatch {
  private readonly now: () => number;
  private startedAt: number;

  /** `now` counts milliseconds. */
  constructor(now: () => number = () => performance.now()) {
    this.now = now;
    this.startedAt = now();
  }

  /** Starts anew once so many milliseconds have passed; answers whether they have. */
  restartAfter(millis: number): boolean {
    const now = this.now();
    if (now - this.startedAt < millis) return false;
    this.startedAt = now;
    return true;
  }
}
