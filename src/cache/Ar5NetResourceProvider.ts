import type { Ar5DiskCache } from "./Ar5DiskCache";
import type { Ar5DiskStore } from "./Ar5DiskStore";
import { type Ar5Index, Ar5IndexError, decodeVerifiedIndex } from "./Ar5Index";
import type { MasterIndexEntry } from "./Ar5MasterIndex";
import { ArchiveWalk, GROUP_INVALID, GROUP_PRESENT, GROUP_UNKNOWN } from "./ArchiveWalk";
import { DigestCheck } from "./DigestCheck";
import { DiskGroupRequest, type GroupRequest, NetGroupRequest } from "./groupRequests";
import {
  checkDownloadedGroup,
  checkStoredGroup,
  VERSION_TRAILER_SIZE,
  writeVersionTrailer,
} from "./groupVerify";
import type { DemandArmCounts, ResourceProvider } from "./ResourceProvider";
import { sameBytes } from "./sameBytes";
import {
  type Ar5QueueStages,
  type Ar5QueueState,
  isNormalsFull,
  isUrgentsFull,
  notifyAr5Error,
  requestGroup,
} from "./server/ar5Queue";

/** The archive under which the server lists the tables of all others. */
const TABLE_ARCHIVE = 255;
const TABLE_EXTRAS = 0;
const GROUP_EXTRAS = VERSION_TRAILER_SIZE;

/** The game needs the group now. */
const ACTION_FETCH = 0;
/** The background walk checks what is on disk. */
const ACTION_VERIFY = 1;
/** The background walk downloads what isn't. */
const ACTION_PREFETCH = 2;
/** A load stage waits for the group, but the screen must go on meanwhile. */
const ACTION_AWAIT = 3;

type FetchAction =
  typeof ACTION_FETCH | typeof ACTION_VERIFY | typeof ACTION_PREFETCH | typeof ACTION_AWAIT;

const DISK_REQUEST_CAP = 250;
const FILTER_INTERVAL_MS = 1000;

/** How many milliseconds of checks a tick may have seen before an action leaves its own to the next. */
const CHECK_LIMITS_MS = {
  [ACTION_FETCH]: Number.POSITIVE_INFINITY,
  [ACTION_VERIFY]: 4,
  [ACTION_PREFETCH]: 4,
  [ACTION_AWAIT]: 12,
};

export interface ProviderPorts {
  readonly queue: Ar5QueueState;
  readonly queueStages: Ar5QueueStages;
  readonly diskCache: Ar5DiskCache;
  decompress(container: Uint8Array): Uint8Array;
  now(): number;
  reportCrcMismatch?(archive: number, group: number, received: number, expected: number): void;
}

/**
 * Brings one archive's groups from the cache files or, failing that, from the server, and hands out
 * none that hasn't been checked. In the background it brings the whole archive.
 */
export class Ar5NetResourceProvider implements ResourceProvider {
  readonly archive: number;
  /** What the table must look like. */
  private entry: MasterIndexEntry;
  private readonly dataStore: Ar5DiskStore;
  private readonly ports: ProviderPorts;

  private index: Ar5Index | null = null;
  private tableRequest: NetGroupRequest | null = null;
  private tableDigest: DigestCheck | null = null;

  private groupsStatus = new Int8Array(0);
  private received = 0;
  private readonly active = new Map<number, GroupRequest>();
  private readonly arms: DemandArmCounts = {
    promoted: 0,
    reusedActive: 0,
    reusedDownloading: 0,
    diskUrgent: 0,
    networkUrgent: 0,
    urgentsFull: 0,
    diskRejectedRequeued: 0,
    diskRejectedDropped: 0,
  };

  /** Groups that were hinted at and are not there yet. */
  private readonly pending = new Set<number>();
  private walk: ArchiveWalk;
  private started = false;
  private nextFilterTime = 0;

  constructor(
    archive: number,
    entry: MasterIndexEntry,
    dataStore: Ar5DiskStore,
    ports: ProviderPorts,
  ) {
    this.archive = archive;
    this.entry = entry;
    this.dataStore = dataStore;
    this.ports = ports;
    this.walk = this.newWalk();
  }

  private newWalk(): ArchiveWalk {
    const { dataStore, ports } = this;
    const { queue, diskCache } = ports;
    return new ArchiveWalk({
      status: (group) => this.groupsStatus[group],
      storedSize: (group) => dataStore.readIndexRecord(group)?.size ?? 0,
      verify: (group) => void this.fetchProviderGroup(group, ACTION_VERIFY),
      download: (group) => void this.fetchProviderGroup(group, ACTION_PREFETCH),
      // Without time for checks, more groups would only pile up in memory.
      checksHeldUp: () => !this.hasTime(ACTION_VERIFY) || diskCache.numRequests >= DISK_REQUEST_CAP,
      mayDownload: () => this.started,
      downloadsHeldUp: () => !this.hasTime(ACTION_PREFETCH) || isNormalsFull(queue),
    });
  }

  start(): void {
    this.started = true;
  }

  // ── The table ──

  getIndex(): Ar5Index | null {
    if (this.index) return this.index;
    this.tableRequest ??= this.requestTableOverNetwork();
    if (!this.tableRequest || this.tableRequest.downloading) return null;

    const container = this.tableRequest.data() ?? new Uint8Array(0);
    this.tableDigest ??= new DigestCheck(container, this.entry.whirlpool);
    this.tableDigest.advance(() => this.hasTime(ACTION_AWAIT));
    if (!this.tableDigest.finished) return null;
    try {
      if (!this.tableDigest.matches) throw new Ar5IndexError("Invalid Whirlpool");
      this.index = decodeVerifiedIndex(container, this.entry.crc, null, this.ports.decompress);
    } catch (error) {
      if (!(error instanceof Ar5IndexError)) throw error;
      this.notifyError(this.tableRequest);
      this.renewTableRequest();
      return null;
    }
    this.tableRequest = null;
    this.tableDigest = null;
    this.groupsStatus = new Int8Array(this.index.groupCapacity);
    this.received = 0;
    return this.index;
  }

  /** Tells what the table must look like from now on. Another one than before is fetched anew. */
  requestTable(crc: number, whirlpool: Uint8Array, version: number): void {
    const { archive, entry } = this;
    const isSame = crc === entry.crc && version === entry.version;
    if (isSame && sameBytes(whirlpool, entry.whirlpool)) return;
    this.entry = { archive, crc, whirlpool, version };
    this.index = null;
    this.renewTableRequest();
    this.active.clear();
    this.walk = this.newWalk();
  }

  private renewTableRequest(): void {
    this.tableDigest = null;
    this.tableRequest = this.requestTableOverNetwork();
  }

  private requestTableOverNetwork(): NetGroupRequest | null {
    const { queue } = this.ports;
    if (isUrgentsFull(queue)) return null;
    return new NetGroupRequest(
      requestGroup(queue, TABLE_ARCHIVE, this.archive, TABLE_EXTRAS, true),
    );
  }

  // ── Groups on demand ──

  data(group: number): Uint8Array | null {
    return this.demand(group, ACTION_FETCH);
  }

  /**
   * The same for a caller that can wait: what takes long to check is left to later ticks once this
   * one has spent its time on checks.
   */
  dataInTime(group: number): Uint8Array | null {
    return this.demand(group, ACTION_AWAIT);
  }

  progress(group: number): number {
    const request = this.active.get(group);
    if (!request) return 0;
    // What is still being checked doesn't count as there.
    return request.check?.finished === false ? 99 : request.progress();
  }

  request(group: number): void {
    this.pending.add(group);
  }

  /** A demand whose request stays with the provider, to look at it. */
  fetchGroup(group: number): GroupRequest | null {
    return this.fetchProviderGroup(group, ACTION_FETCH);
  }

  demandArms(): DemandArmCounts {
    return { ...this.arms };
  }

  store(): Ar5DiskStore {
    return this.dataStore;
  }

  private demand(group: number, action: FetchAction): Uint8Array | null {
    // Readers may know a former table: the new one may not be there yet, or no longer list the group.
    if (!this.getIndex()?.hasGroup(group)) return null;
    const request = this.fetchProviderGroup(group, action);
    if (!request) return null;
    this.active.delete(group);
    return request.data();
  }

  // ── One tick ──

  /** Serves the hints, as long as the walk hasn't brought everything anyway. */
  process(): void {
    if (this.walk.over || this.pending.size === 0) return;
    const index = this.getIndex();
    if (!index) return;
    for (const group of this.pending) {
      if (index.hasGroup(group)) {
        if (this.status(group) === GROUP_UNKNOWN) this.fetchProviderGroup(group, ACTION_VERIFY);
        if (this.status(group) === GROUP_INVALID) this.fetchProviderGroup(group, ACTION_PREFETCH);
        if (this.status(group) !== GROUP_PRESENT) continue;
      }
      this.pending.delete(group);
    }
  }

  /** Takes the background walk a step further and drops requests that nobody collects. */
  fetch(): void {
    if (!this.walk.over) {
      const index = this.getIndex();
      if (!index) return;
      this.walk.step(index);
    }
    // Most providers have nothing to do in most ticks: they don't even look at the clock.
    if (this.active.size === 0) return;
    const now = this.ports.now();
    if (now >= this.nextFilterTime) {
      this.dropOrphans();
      this.nextFilterTime = now + FILTER_INTERVAL_MS;
    }
  }

  // ── Progress of the table and of the walk, for a host that shows it ──

  /** From 0 to 100. */
  tableProgress(): number {
    return this.getIndex() ? 100 : (this.tableRequest?.progress() ?? 0);
  }

  /** The group that is being checked, and then their number. */
  groupsProgressCurrent(): number {
    return this.index ? (this.walk.checkedGroup ?? this.index.groupCount) : 0;
  }

  groupsTotal(): number {
    return this.index?.groupCount ?? 0;
  }

  /** How many groups have arrived or been found in the files, and are good. */
  groupsReceived(): number {
    return this.index ? this.received : 0;
  }

  /** A request is an orphan once it has lain finished from one sweep to the next. */
  private dropOrphans(): void {
    for (const [group, request] of this.active) {
      if (request.downloading || request.check?.finished === false) continue;
      if (!request.dead) {
        request.dead = true;
        continue;
      }
      if (!request.urgent) {
        throw new Error(`Unexpected non-urgent orphan! in: ${this.archive}, request: 0, ${group}`);
      }
      this.active.delete(group);
    }
  }

  // ── One group ──

  /** The request once the group is there and good; null until then. */
  private fetchProviderGroup(group: number, action: FetchAction): GroupRequest | null {
    const index = this.requireIndex();
    let request = this.active.get(group) ?? null;
    if (request && (action === ACTION_FETCH || action === ACTION_AWAIT)) {
      if (request.urgent || !request.downloading) {
        this.arms.reusedActive++;
        if (request.downloading) this.arms.reusedDownloading++;
      } else if (request.fromDisk && action === ACTION_AWAIT) {
        // The next tick reads it.
        return null;
      } else if (!request.fromDisk && isUrgentsFull(this.ports.queue)) {
        // Without room for an urgent request, the one under way is better than none.
        this.arms.urgentsFull++;
        return null;
      } else {
        this.arms.promoted++;
        request = null;
      }
    }
    if (!request) {
      request = this.newRequest(group, action);
      if (!request) return null;
      this.active.set(group, request);
    }
    if (request.downloading) return null;
    // A finished check means a good group that has been dealt with and only waits to be collected.
    if (request.check?.finished) return request;

    request.check ??= request.fromDisk
      ? checkStoredGroup(index, group, request.data(), this.status(group) === GROUP_PRESENT)
      : checkDownloadedGroup(index, group, request.data(), (received, expected) =>
          this.ports.reportCrcMismatch?.(this.archive, group, received, expected),
        );
    request.check.advance(() => this.hasTime(action));
    if (!request.check.finished) return null;
    if (request.check.fault) {
      this.reject(group, request);
      return null;
    }
    this.accept(index, group, request);
    return request;
  }

  /** Asks the files or the server for a group, or answers null when that has to wait. */
  private newRequest(group: number, action: FetchAction): GroupRequest | null {
    const { diskCache, queue } = this.ports;
    const isInvalid = this.status(group) === GROUP_INVALID;
    if (action === ACTION_VERIFY) {
      return new DiskGroupRequest(diskCache.load(group, this.dataStore));
    }
    if (action === ACTION_PREFETCH) {
      if (!isInvalid) {
        throw new Error("fetchGroup - PREFETCH requested, but cache isn't known invalid!");
      }
      return isNormalsFull(queue) ? null : this.requestOverNetwork(group, false);
    }
    if (!isInvalid) {
      if (!this.hasTime(action)) return null;
      this.arms.diskUrgent++;
      return new DiskGroupRequest(diskCache.loadUrgently(group, this.dataStore));
    }
    if (isUrgentsFull(queue)) {
      this.arms.urgentsFull++;
      return null;
    }
    this.arms.networkUrgent++;
    return this.requestOverNetwork(group, true);
  }

  private accept(index: Ar5Index, group: number, request: GroupRequest): void {
    const data = request.data();
    if (!request.fromDisk && data) {
      const { queue, diskCache } = this.ports;
      queue.connectAttempts = 0;
      queue.connectStatus = 0;
      writeVersionTrailer(index, group, data);
      diskCache.storeGroup(group, data, this.dataStore);
    }
    if (this.status(group) !== GROUP_PRESENT) {
      this.groupsStatus[group] = GROUP_PRESENT;
      this.received++;
    }
    // An urgent request waits for whoever wants the group.
    if (!request.urgent) this.active.delete(group);
  }

  /** A bad copy on disk is fetched from the server; after a bad download the stream is dropped. */
  private reject(group: number, request: GroupRequest): void {
    this.active.delete(group);
    if (request.fromDisk) this.groupsStatus[group] = GROUP_INVALID;
    else this.notifyError(request);
    if (!request.urgent) return;
    const hasRoom = !isUrgentsFull(this.ports.queue);
    if (hasRoom) this.active.set(group, this.requestOverNetwork(group, true));
    if (!request.fromDisk) return;
    if (hasRoom) this.arms.diskRejectedRequeued++;
    else this.arms.diskRejectedDropped++;
  }

  private requestOverNetwork(group: number, urgent: boolean): NetGroupRequest {
    return new NetGroupRequest(
      requestGroup(this.ports.queue, this.archive, group, GROUP_EXTRAS, urgent),
    );
  }

  private notifyError({ request }: NetGroupRequest): void {
    notifyAr5Error(this.ports.queue, this.ports.queueStages, request);
  }

  private status(group: number): number {
    this.requireIndex();
    return this.groupsStatus[group];
  }

  private requireIndex(): Ar5Index {
    if (this.index) return this.index;
    throw new Error(
      `archive ${this.archive}: groups_status is not allocated — the table has not landed yet`,
    );
  }

  private hasTime(action: FetchAction): boolean {
    return this.ports.diskCache.checkTime.hasLeft(this.ports.now(), CHECK_LIMITS_MS[action]);
  }
}
