// Reads model files out of the mounted archives, and remembers what was missing for the diagnostics.
import type { Ar5Archives } from "../src/cache/mountArchives";
import type { ModelBytes } from "../src/rendering/models/files/modelBuild";
import { type ModelArchive, resolveModelSource } from "../src/rendering/models/files/modelSource";
import type { ModelSourceFlags } from "../src/rendering/models/model";

type ModelArchives = {
  readonly [Archive in ModelArchive]: Pick<
    Ar5Archives[Archive],
    "getFile" | "loadFile" | "isReady" | "groupExists" | "groupProgress"
  >;
};

/** What was missing of one archive for one reason. */
interface ModelByteMisses {
  count: number;
  /** The first groups of them. */
  readonly ids: number[];
  /** How far the last one was on its way, in percent; -1 where nothing is known. */
  progress: number;
}

export interface ModelFiles {
  /** Null while a model isn't there, which also requests it. */
  readonly bytes: ModelBytes;
  /** Whether the file is there, or will never be; asking also requests it. */
  cached(file: number, flags: ModelSourceFlags): boolean;
  /** By archive and reason. */
  readonly misses: ReadonlyMap<string, ModelByteMisses>;
}

const MAX_MISSED_IDS = 6;

/** `archives` are null until they are mounted. */
export function modelFiles(archives: () => ModelArchives | null): ModelFiles {
  const misses = new Map<string, ModelByteMisses>();

  const recordMiss = (archive: ModelArchive, id: number, reason: string, progress: number) => {
    const key = `${archive}: ${reason}`;
    const tally = misses.get(key) ?? { count: 0, ids: [], progress: -1 };
    tally.count++;
    tally.progress = progress;
    if (tally.ids.length < MAX_MISSED_IDS && !tally.ids.includes(id)) tally.ids.push(id);
    misses.set(key, tally);
  };

  return {
    misses,
    bytes(name, id) {
      const archive = archives()?.[name];
      if (!archive) {
        recordMiss(name, id, "archive not mounted", -1);
        return null;
      }
      const bytes = archive.getFile(id, 0);
      if (bytes === null) {
        const isListed = archive.groupExists(id);
        const reason = isListed ? "in the index, not yet resident" : "not in the index";
        recordMiss(name, id, reason, archive.groupProgress(id));
      }
      return bytes;
    },
    cached(file, flags) {
      const location = resolveModelSource(file, flags);
      const archive = archives()?.[location.archive];
      if (!archive) return false;
      // Nobody may stay unseen for want of a model that the archive doesn't have.
      const isAbsent = archive.isReady() && !archive.groupExists(location.file);
      return isAbsent || archive.loadFile(location.file, 0);
    },
  };
}
