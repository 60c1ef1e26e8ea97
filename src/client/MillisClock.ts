/** A wall clock in milliseconds that never runs backwards: it repeats itself when the system's does. */
export class MillisClock {
  private readonly wall: () => number;
  private previousRaw = 0;
  private offset = 0;

  constructor(wall: () => number = Date.now) {
    this.wall = wall;
  }

  /** What was added so far to make up for steps backwards. */
  get correction(): number {
    return this.offset;
  }

  now(): number {
    const raw = this.wall();
    if (raw < this.previousRaw) this.offset += this.previousRaw - raw;
    this.previousRaw = raw;
    return this.offset + raw;
  }

  /** Resumes an earlier history. */
  seed(previousRaw: number, offset: number): void {
    this.previousRaw = previousRaw;
    this.offset = offset;
  }
}
