// Keeps the cache files across visits: restores them from the browser's database at start and saves
// what has changed since.
import {
  type CachePersistence,
  isEmptyBatch,
  type MemoryCacheFileSystem,
  memoryCacheFiles,
  noCachePersistence,
} from "../src/cache/persistence";
import { indexedDbCache } from "../src/platform/browser/indexedDbCache";

const CACHE_RESTORE_BUDGET_BYTES = 256 * 1024 * 1024;
const IOS_CACHE_RESTORE_BUDGET_BYTES = 96 * 1024 * 1024;

export interface CacheKeeper {
  readonly files: MemoryCacheFileSystem;
  /** Saves what has changed; a call while a save runs does nothing. */
  save(): Promise<void>;
}

type Report = (message: string) => void;

/** Restores the cache of earlier visits; a `cold` visit neither restores nor keeps anything. */
export async function restoreCache(cold: boolean, report: Report): Promise<CacheKeeper> {
  const files = memoryCacheFiles();
  if (cold) {
    report("cache persistence off for this visit (?cold) — the archives will be downloaded");
    return cacheKeeper(files, noCachePersistence(), report);
  }
  const budgetBytes = isAppleTouchDevice(navigator)
    ? IOS_CACHE_RESTORE_BUDGET_BYTES
    : CACHE_RESTORE_BUDGET_BYTES;
  const store = indexedDbCache({ report, budgetBytes });
  const saved = await store.load();
  if (saved.size > 0) {
    files.restore(saved);
    report(`cache restored: ${saved.size} files, ${megabytes(files.byteLength)} MB`);
  } else {
    report("cache is cold — the archives will be downloaded");
  }
  return cacheKeeper(files, store, report);
}

export function cacheKeeper(
  files: MemoryCacheFileSystem,
  store: CachePersistence,
  report: Report,
): CacheKeeper {
  let saving = false;
  return {
    files,
    async save() {
      if (saving) return;
      saving = true;
      try {
        const { batch, mark } = files.changed();
        const holds = `(filesystem holds ${megabytes(files.byteLength)} MB)`;
        if (isEmptyBatch(batch)) {
          report(`cache unchanged — nothing to save ${holds}`);
          return;
        }
        const bytes = batch.chunks.reduce((sum, chunk) => sum + chunk.bytes.length, 0);
        const written = await store.save(batch);
        // A failed batch counts as saved too: the store has said what went wrong, and trying it
        // again every few seconds would not help. The next visit fetches what is missing.
        files.markSaved(mark);
        if (written) {
          report(`cache saved: ${batch.chunks.length} chunks, ${megabytes(bytes)} MB ${holds}`);
        }
      } finally {
        saving = false;
      }
    },
  };
}

/** Tablets of that kind call themselves desktop computers, but have a touch screen. */
export function isAppleTouchDevice(device: {
  userAgent: string;
  platform: string;
  maxTouchPoints: number;
}): boolean {
  return (
    /iPhone|iPad|iPod/.test(device.userAgent) ||
    (device.platform === "MacIntel" && device.maxTouchPoints > 1)
  );
}

function megabytes(bytes: number): string {
  return (bytes / 1_000_000).toFixed(1);
}
