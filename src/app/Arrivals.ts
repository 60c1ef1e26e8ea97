// Takes in files of the cache that may still be on their way, or arrive damaged.
import type { Ar5 } from "../cache/Ar5";

export type Arrival = "there" | "late" | "damaged";

export type ArrivalArchive = Pick<Ar5, "loadFile" | "discardGroup">;

/** Reading a damaged file takes long, so a new copy of one is read less and less often. */
const RETRY_MILLIS = 1000;
const MAX_DOUBLINGS = 6;

interface Failure {
  readonly error: unknown;
  readonly count: number;
  readonly retryAt: number;
}

export class Arrivals {
  private readonly failures = new Map<string, Failure>();
  private readonly now: () => number;
  private readonly hasTime: () => boolean;

  /** Without time nothing is read, but everything is sent for all the same. */
  constructor(now: () => number, hasTime: () => boolean) {
    this.now = now;
    this.hasTime = hasTime;
  }

  /**
   * Reads a file once it is there. If it can't be read, another copy is sent for: the first time that is
   * worth waiting for, as a good one is likely to follow.
   */
  take(name: string, archive: ArrivalArchive, group: number, read: () => void): Arrival {
    const failure = this.failures.get(name);
    const count = failure?.count ?? 0;
    const missing = count > 1 ? "damaged" : "late";
    if (failure && this.now() < failure.retryAt) return missing;
    if (!archive.loadFile(group, 0) || !this.hasTime()) return missing;
    try {
      read();
    } catch (error) {
      archive.discardGroup(group);
      const pause = count === 0 ? 0 : RETRY_MILLIS * 2 ** Math.min(count - 1, MAX_DOUBLINGS);
      this.failures.set(name, { error, count: count + 1, retryAt: this.now() + pause });
      return count === 0 ? "late" : "damaged";
    }
    this.failures.delete(name);
    return "there";
  }

  /** Why a file couldn't be read, as long as no good copy has come. */
  error(name: string): unknown {
    return this.failures.get(name)?.error ?? null;
  }
}
