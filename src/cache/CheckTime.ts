/**
 * The time that one tick may spend on checking groups. Hashing a whole cache takes seconds; the game
 * must go on meanwhile, so all providers share this and leave the rest to later ticks.
 */
export class CheckTime {
  private startedAt: number | null = null;

  /** Begins a new tick. Its time runs from the first check. */
  restart(): void {
    this.startedAt = null;
  }

  hasLeft(now: number, limitMs: number): boolean {
    this.startedAt ??= now;
    return Math.abs(now - this.startedAt) < limitMs;
  }
}
