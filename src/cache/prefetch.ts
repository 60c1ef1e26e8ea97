// Some archives must be whole before the login screen. This turns how far they are into a percentage,
// weighed with the sizes that the server tells in the handshake.

/** The archives, in the order in which the server sends their sizes. */
export const PREFETCH_ENTRIES = [
  "TEXTURES",
  "CONFIG_VN",
  "CONFIG_667",
  "CONFIG_742",
  "CONFIG_ITEMS_HM3",
  "DATS",
] as const;

type PrefetchEntry = (typeof PREFETCH_ENTRIES)[number];

const PREFETCH_PREINIT = 0;
const PREFETCH_INIT = 1;
const PREFETCH_PROGRESS = 2;
const PREFETCH_COMPLETED = 3;

/** What is asked of an archive. Asking whether it is complete also requests what it lacks. */
interface PrefetchArchive {
  isComplete(): boolean;
  archiveProgress(): number;
}

export type PrefetchArchives = Readonly<Record<PrefetchEntry, PrefetchArchive | null>>;

interface PrefetchSlot {
  readonly entry: PrefetchEntry;
  /** -1 until the handshake tells it. */
  size: number;
  archive: PrefetchArchive | null;
}

interface PrefetchState {
  state: number;
  /** The summed size of what was already complete at the start; not a percentage. */
  initialPercentage: number;
  readonly slots: readonly PrefetchSlot[];
}

class Ar5PrefetchError extends Error {
  override name = "Ar5PrefetchError";
}

export function newPrefetchState(): PrefetchState {
  return {
    state: PREFETCH_PREINIT,
    initialPercentage: 0,
    slots: PREFETCH_ENTRIES.map((entry) => ({ entry, size: -1, archive: null })),
  };
}

export function setPrefetchSize(state: PrefetchState, index: number, size: number): void {
  const slot = state.slots[index];
  if (!slot) {
    throw new Ar5PrefetchError(`prefetch entry ${index} is outside the six the handshake sends`);
  }
  slot.size = size;
}

/** How complete an archive is, from 0 to 100. */
function prefetchPercentage(archive: PrefetchArchive): number {
  return archive.isComplete() ? 100 : archive.archiveProgress();
}

/** One step; the percentage reaches 100 once every archive is complete. */
export function processPrefetch(state: PrefetchState, archives: PrefetchArchives): number {
  switch (state.state) {
    case PREFETCH_PREINIT:
      state.state = PREFETCH_INIT;
      return 0;
    case PREFETCH_INIT:
      for (const slot of state.slots) {
        slot.archive = archives[slot.entry];
        if (!slot.archive) throw notInitialised(slot);
      }
      state.initialPercentage = 0;
      for (const slot of state.slots) {
        const part = Math.trunc((completionOf(slot) * slot.size) / 100);
        state.initialPercentage = (state.initialPercentage + part) | 0;
      }
      state.state = PREFETCH_PROGRESS;
      return 0;
    case PREFETCH_PROGRESS:
      return advance(state);
    case PREFETCH_COMPLETED:
      return 100;
    default:
      throw new Ar5PrefetchError(`Unhandled prefetch state: ${state.state}`);
  }
}

function advance(state: PrefetchState): number {
  let total = 0 - state.initialPercentage;
  let completed = total;
  let finished = true;
  for (const slot of state.slots) {
    const isComplete = completionOf(slot) === 100;
    total = (total + slot.size) | 0;
    if (isComplete) completed = (completed + slot.size) | 0;
    else finished = false;
  }
  const percentage = total > 0 ? Math.trunc((completed * 100) / total) : 100;
  if (percentage > 99 && !finished) {
    throw new Ar5PrefetchError(
      "Prefetch size has exceeded the expected size, and produces incorrect percentages.",
    );
  }
  if (finished) state.state = PREFETCH_COMPLETED;
  return percentage;
}

function completionOf(slot: PrefetchSlot): number {
  if (!slot.archive) throw notInitialised(slot);
  return prefetchPercentage(slot.archive);
}

function notInitialised({ entry }: PrefetchSlot): Ar5PrefetchError {
  return new Ar5PrefetchError(`One or more of the prefetch(es) has not been initialised: ${entry}`);
}
