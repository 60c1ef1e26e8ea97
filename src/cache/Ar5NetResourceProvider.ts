import {
  type Ar5QueueStages,
  type Ar5QueueState,
  isNormalsFull,
  isUrgentsFull,
  notifyAr5Error,
  requestGroup,
} from "../protocol/ar5Queue";
import type { Ar5DiskCache } from "./Ar5DiskCache";
import type { Ar5DiskStore } from "./Ar5DiskStore";
import { type Ar5Index, Ar5IndexError, decodeVerifiedIndex } from "./Ar5Index";
import type { MasterIndexEntry } from "./Ar5MasterIndex";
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

/** The archive under which the server lists the tables of all others. */
const TABLE_ARCHIVE = 255;
const TABLE_EXTRAS = 0;
const GROUP_EXTRAS = VERSION_TRAILER_SIZE;

export const GROUP_UNKNOWN = 0;
/** Held in the cache files and checked. */
export const GROUP_PRESENT = 1;
/** Not held, or held but no good. */
export const GROUP_INVALID = -1;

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
/** What a walk reads in one tick at most, so that a row of large groups can't hold up the next. */
const WALK_BYTES_PER_TICK = 256 * 1024;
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
 * none that hasn't been checked. In the background it walks the whole archive: first it checks what
 * the files hold, then it downloads the rest.
 */
export class Ar5NetResourceProvider implements ResourceProvider {
  readonly archive: number;
  private crc: number;
  private whirlpool: Uint8Array;
  private version: number;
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
  /** Groups that the walk waits for; null once it is over. */
  private fetching: number[] | null = [];
  private fetchDisk = true;
  private started = false;
  /** The group that the walk visits next. */
  private groupsCurrent = 0;
  private walkBytes = 0;
  private nextFilterTime = 0;

  constructor(
    archive: number,
    entry: MasterIndexEntry,
    dataStore: Ar5DiskStore,
    ports: ProviderPorts,
  ) {
    this.archive = archive;
    this.crc = entry.crc;
    this.whirlpool = entry.whirlpool;
    this.version = entry.version;
    this.dataStore = dataStore;
    this.ports = ports;
  }

  /** Lets the walk download. */
  start(): void {
    this.started = true;
  }

  // ── The table ──

  getIndex(): Ar5Index | null {
    if (this.index) return this.index;
    this.tableRequest ??= this.requestTableOverNetwork();
    if (!this.tableRequest || this.tableRequest.downloading) return null;

    const container = this.tableRequest.data() ?? new Uint8Array(0);
    this.tableDigest ??= new DigestCheck(container, this.whirlpool);
    this.tableDigest.advance(() => this.hasTime(ACTION_AWAIT));
    if (!this.tableDigest.finished) return null;
    try {
      if (!this.tableDigest.matches) throw new Ar5IndexError("Invalid Whirlpool");
      this.index = decodeVerifiedIndex(container, this.crc, null, this.ports.decompress);
    } catch (error) {
      if (!(error instanceof Ar5IndexError)) throw error;
      this.notifyError();
      this.renewTableRequest();
      return null;
    }
    this.tableRequest = null;
    this.tableDigest = null;
    this.groupsStatus = new Int8Array(this.index.groupCapacity);
    this.received = 0;
    return this.index;
  }

  /** Tells what the table must look like from now on; another one than before is fetched anew. */
  requestTable(crc: number, whirlpool: Uint8Array, version: number): void {
    if (crc === this.crc && version === this.version && sameBytes(whirlpool, this.whirlpool)) {
      return;
    }
    this.crc = crc;
    this.whirlpool = whirlpool;
    this.version = version;
    this.index = null;
    this.renewTableRequest();
    this.active.clear();
    this.fetching = [];
    this.fetchDisk = true;
    this.started = true;
    this.groupsCurrent = 0;
  }

  tableProgress(): number {
    return this.getIndex() ? 100 : (this.tableRequest?.progress() ?? 0);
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

  demandArms(): DemandArmCounts {
    return { ...this.arms };
  }

  /** A demand whose request stays with the provider, for diagnostics. */
  fetchGroup(group: number): GroupRequest | null {
    return this.fetchProviderGroup(group, ACTION_FETCH);
  }

  store(): Ar5DiskStore {
    return this.dataStore;
  }

  private demand(group: number, action: FetchAction): Uint8Array | null {
    const request = this.fetchProviderGroup(group, action);
    if (!request) return null;
    this.active.delete(group);
    return request.data();
  }

  // ── One tick ──

  /** Serves the hints, as long as the walk hasn't brought everything anyway. */
  process(): void {
    if (!this.fetching || this.pending.size === 0) return;
    const index = this.getIndex();
    if (!index) return;
    for (const group of this.pending) {
      if (!index.hasGroup(group)) {
        this.pending.delete(group);
        continue;
      }
      if (this.status(group) === GROUP_UNKNOWN) {
        this.fetchProviderGroup(group, ACTION_VERIFY);
      }
      if (this.status(group) === GROUP_INVALID) {
        this.fetchProviderGroup(group, ACTION_PREFETCH);
      }
      if (this.status(group) === GROUP_PRESENT) this.pending.delete(group);
    }
  }

  /** Takes the background walk a step further and drops requests that nobody collects. */
  fetch(): void {
    if (this.fetching) {
      const index = this.getIndex();
      if (!index) return;
      if (this.fetchDisk) {
        if (this.walk(index, this.fetching)) this.fetchDisk = false;
      } else if (this.started) {
        if (this.walk(index, this.fetching)) this.started = false;
      } else {
        this.fetching = null;
      }
    }
    // Most providers have nothing to do in most ticks: they don't even look at the clock.
    if (this.active.size === 0) return;
    const now = this.ports.now();
    if (now >= this.nextFilterTime) {
      this.dropOrphans();
      this.nextFilterTime = now + FILTER_INTERVAL_MS;
    }
  }

  groupsProgressCurrent(): number {
    if (!this.index) return 0;
    return this.fetchDisk ? (this.fetching?.[0] ?? 0) : this.index.groupCount;
  }

  groupsTotal(): number {
    return this.index?.groupCount ?? 0;
  }

  groupsReceived(): number {
    return this.index ? this.received : 0;
  }

  /** One step of the current phase over the whole archive; true once the phase is over. */
  private walk(index: Ar5Index, fetching: number[]): boolean {
    let waiting = 0;
    for (const group of fetching) {
      if (!this.advanceWalk(group)) fetching[waiting++] = group;
    }
    fetching.length = waiting;

    this.walkBytes = 0;
    for (; this.groupsCurrent < index.groupCapacity; this.groupsCurrent++) {
      const group = this.groupsCurrent;
      if (index.fileCounts[group] === 0 || this.isSettled(group)) continue;
      if (this.isWalkHeldUp()) return false;
      if (!this.advanceWalk(group)) fetching.push(group);
    }
    if (fetching.length > 0) return false;
    this.groupsCurrent = 0;
    return true;
  }

  private isSettled(group: number): boolean {
    const status = this.status(group);
    return this.fetchDisk ? status !== GROUP_UNKNOWN : status === GROUP_PRESENT;
  }

  /** Answers whether the current phase is done with the group. */
  private advanceWalk(group: number): boolean {
    if (this.isSettled(group)) return true;
    this.fetchProviderGroup(group, this.fetchDisk ? ACTION_VERIFY : ACTION_PREFETCH);
    return this.isSettled(group);
  }

  private isWalkHeldUp(): boolean {
    // Without time for checks, more groups would only pile up in memory.
    if (!this.hasTime(ACTION_VERIFY)) return true;
    if (!this.fetchDisk) return isNormalsFull(this.ports.queue);
    return (
      this.ports.diskCache.numRequests >= DISK_REQUEST_CAP || this.walkBytes >= WALK_BYTES_PER_TICK
    );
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
      this.walkBytes += this.dataStore.readIndexRecord(group)?.size ?? 0;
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
    else this.notifyError();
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

  private notifyError(): void {
    notifyAr5Error(this.ports.queue, this.ports.queueStages);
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
