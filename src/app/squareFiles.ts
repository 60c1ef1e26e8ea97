// Reads the files of map squares from the cache. Asking for one that isn't there sends for it.
import type { Ar5 } from "../cache/Ar5";
import type { MapSquare, SquareFile } from "../world/mapStages";

export type MapArchive = Pick<Ar5, "getFile" | "isReady" | "groupExists" | "groupProgress">;

/** Unpacking a file with a wrong key takes long, and the next tick would do no better. */
const RETRY_MILLIS = 1000;
const KEY_WORDS = 4;

interface Failure {
  readonly error: unknown;
  readonly retryAt: number;
}

export class SquareFiles {
  private readonly archive: (varn: boolean) => MapArchive | undefined;
  private readonly now: () => number;
  private readonly failures = new Map<string, Failure>();

  constructor(archive: (varn: boolean) => MapArchive | undefined, now: () => number) {
    this.archive = archive;
    this.now = now;
  }

  /** Null while the file is on its way; throws for one that can't be read. */
  fetch(square: MapSquare, file: SquareFile): Uint8Array | null {
    const { region, varn, mapFileId, locFileId, keys } = square;
    const failure = this.failures.get(failureKey(region, file));
    if (failure && this.now() < failure.retryAt) throw failure.error;
    try {
      const archive = this.archive(varn);
      const data =
        file === "map"
          ? archive?.getFile(mapFileId, 0)
          : archive?.getFile(locFileId, 0, keys.length === KEY_WORDS ? keys : null);
      this.failures.delete(failureKey(region, file));
      return data ?? null;
    } catch (error) {
      const retryAt = this.now() + RETRY_MILLIS;
      this.failures.set(failureKey(region, file), { error, retryAt });
      throw error;
    }
  }

  /** Why a file couldn't be read. */
  error(region: number, file: SquareFile): string | null {
    const failure = this.failures.get(failureKey(region, file));
    return failure ? String(failure.error) : null;
  }

  /** Forgets what went wrong. */
  reset(): void {
    this.failures.clear();
  }
}

const failureKey = (region: number, file: SquareFile): string => `${file} ${region}`;
