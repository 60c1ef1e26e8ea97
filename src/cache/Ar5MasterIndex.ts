import { ByteBuf } from "../io/ByteBuf";
import { WHIRLPOOL_BYTES, whirlpool } from "../io/Whirlpool";
import type { ResourceProvider } from "./ResourceProvider";
import { sameBytes } from "./sameBytes";

// The master index says how each archive's table must look. As it arrives:
//
//   container head (5, uncompressed) | archive count (1)
//   for each archive: crc of its table (4) | version (4) | whirlpool of its table (64)
//   an optional byte | whirlpool of everything after the container head (64)
const CONTAINER_HEAD_SIZE = 5;
const MASTER_INDEX_HEADER_SIZE = CONTAINER_HEAD_SIZE + 1;
const MASTER_INDEX_ENTRY_SIZE = 4 + 4 + WHIRLPOOL_BYTES;

class Ar5MasterIndexError extends Error {
  override name = "Ar5MasterIndexError";
}

/** What the table of one archive must look like. */
export interface MasterIndexEntry {
  readonly archive: number;
  readonly crc: number;
  readonly version: number;
  readonly whirlpool: Uint8Array;
}

export class Ar5MasterIndex {
  private readonly entries: readonly MasterIndexEntry[];

  constructor(entries: readonly MasterIndexEntry[]) {
    this.entries = entries;
  }

  static decode(container: Uint8Array): Ar5MasterIndex {
    const { length } = container;
    if (length < MASTER_INDEX_HEADER_SIZE) {
      throw new Ar5MasterIndexError(`master index is only ${length} bytes`);
    }
    const count = container[CONTAINER_HEAD_SIZE];
    const end = MASTER_INDEX_HEADER_SIZE + count * MASTER_INDEX_ENTRY_SIZE;
    if (end > length) {
      throw new Ar5MasterIndexError(
        `master index claims ${count} archives but is only ${length} bytes`,
      );
    }
    const trailer = length - end;
    if (trailer !== WHIRLPOOL_BYTES && trailer !== WHIRLPOOL_BYTES + 1) {
      throw new Ar5MasterIndexError(
        `master index trailer is ${trailer} bytes, expected ${WHIRLPOOL_BYTES}`,
      );
    }
    const digest = whirlpool(container, CONTAINER_HEAD_SIZE, end - CONTAINER_HEAD_SIZE);
    if (!sameBytes(digest, container.subarray(length - WHIRLPOOL_BYTES))) {
      throw new Ar5MasterIndexError("master index whirlpool mismatch");
    }

    const buf = new ByteBuf(container);
    buf.pos = MASTER_INDEX_HEADER_SIZE;
    const entries: MasterIndexEntry[] = [];
    for (let archive = 0; archive < count; archive++) {
      entries.push({
        archive,
        crc: buf.readInt(),
        version: buf.readInt(),
        whirlpool: buf.readSlice(WHIRLPOOL_BYTES),
      });
    }
    return new Ar5MasterIndex(entries);
  }

  get archiveCount(): number {
    return this.entries.length;
  }

  entry(archive: number): MasterIndexEntry {
    const entry = this.entries[archive];
    if (entry) return entry;
    throw new Ar5MasterIndexError(
      `archive ${archive} is outside the master index (${this.archiveCount} archives)`,
    );
  }
}

export interface MasterIndexRequest {
  readonly downloading: boolean;
  /** The container as it was received. */
  data(): Uint8Array;
  /** What was received is damaged. */
  reject(): void;
}

export interface MasterIndexStages {
  /** Whether there is no room for an urgent request. */
  urgentsFull(): boolean;
  requestMasterIndex(): MasterIndexRequest;
}

export interface MasterIndexState {
  request: MasterIndexRequest | null;
  index: Ar5MasterIndex | null;
  /** One slot for each archive, filled as the archives are mounted. */
  providers: (ResourceProvider | null)[] | null;
}

export function newMasterIndexState(stages: MasterIndexStages): MasterIndexState {
  const request = stages.urgentsFull() ? null : stages.requestMasterIndex();
  return { request, index: null, providers: null };
}

/**
 * Asks for the master index, again and again, until it has arrived and been decoded. Fails for a damaged
 * one, and then asks for another.
 */
export function isMasterIndexReady(state: MasterIndexState, stages: MasterIndexStages): boolean {
  if (state.index) return true;
  if (!state.request) {
    if (stages.urgentsFull()) return false;
    state.request = stages.requestMasterIndex();
  }
  const { request } = state;
  if (request.downloading) return false;
  try {
    const index = Ar5MasterIndex.decode(request.data());
    state.index = index;
    state.providers = new Array(index.archiveCount).fill(null);
    return true;
  } catch (error) {
    state.request = null;
    request.reject();
    throw error;
  }
}

/** The archive's one provider, made on first use. */
export function getProvider(
  state: MasterIndexState,
  archive: number,
  create: (entry: MasterIndexEntry) => ResourceProvider,
): ResourceProvider {
  const { index, providers } = state;
  if (!index || !providers) {
    throw new Ar5MasterIndexError("the master index request is not completed yet!");
  }
  if (archive < 0 || archive >= providers.length) {
    throw new Ar5MasterIndexError(
      `The specified archive exceeds the archives count: ${archive} > ${providers.length}`,
    );
  }
  const provider = providers[archive] ?? create(index.entry(archive));
  providers[archive] = provider;
  return provider;
}

/** One tick of all providers. */
export function processMasterIndex({ providers }: MasterIndexState): void {
  if (!providers) return;
  for (const provider of providers) provider?.process();
  for (const provider of providers) provider?.fetch();
}
