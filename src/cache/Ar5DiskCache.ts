// The queue between the archives and the cache files. Reads and writes wait for the start of the next
// tick, so that all disk work is done in one place; only what the game needs now is read at once.
import type { Ar5DiskStore } from "./Ar5DiskStore";
import { CheckTime } from "./CheckTime";

const TYPE_URGENT = 1;
const TYPE_STORE = 2;
const TYPE_LOAD = 3;

type DiskRequestType = typeof TYPE_URGENT | typeof TYPE_STORE | typeof TYPE_LOAD;

export interface DiskRequest {
  readonly store: Ar5DiskStore;
  readonly group: number;
  readonly type: DiskRequestType;
  readonly urgent: boolean;
  /** The bytes to store, or those that were read; null where there are none. */
  data: Uint8Array | null;
  downloading: boolean;
}

function newRequest(
  store: Ar5DiskStore,
  group: number,
  type: DiskRequestType,
  urgent: boolean,
): DiskRequest {
  return { store, group, type, urgent, data: null, downloading: true };
}

export function diskRequestData(request: DiskRequest): Uint8Array | null {
  if (request.downloading) throw new Error("The request is still being downloaded.");
  return request.data;
}

export class Ar5DiskCache {
  /** Oldest first. */
  readonly requests: DiskRequest[] = [];
  /** The stores among them. */
  private readonly stores: DiskRequest[] = [];
  /** What the tick that began with the last drain may spend on checking what was read. */
  readonly checkTime = new CheckTime();

  /** How many requests wait. Urgent loads that have been answered count until the next drain. */
  get numRequests(): number {
    return this.requests.length;
  }

  load(group: number, store: Ar5DiskStore): DiskRequest {
    const request = newRequest(store, group, TYPE_LOAD, false);
    this.request(request);
    return request;
  }

  /** Reads a group at once, from a store that still waits in the queue if there is one. */
  loadUrgently(group: number, store: Ar5DiskStore): DiskRequest {
    const request = newRequest(store, group, TYPE_URGENT, true);
    const waiting = this.stores.find((each) => each.group === group && each.store === store);
    request.data = waiting ? waiting.data : store.load(group);
    request.downloading = false;
    if (!waiting) this.request(request);
    return request;
  }

  /** Queues the array itself, so the caller must leave it as it is. */
  storeGroup(group: number, data: Uint8Array, store: Ar5DiskStore): void {
    const request = newRequest(store, group, TYPE_STORE, false);
    request.data = data;
    this.request(request);
  }

  request(request: DiskRequest): void {
    this.requests.push(request);
    if (request.type === TYPE_STORE) this.stores.push(request);
  }

  /** Performs waiting requests, oldest first; answers how many. */
  drain(limit = Number.POSITIVE_INFINITY): number {
    this.checkTime.restart();
    const count = Math.min(limit, this.requests.length);
    for (let i = 0; i < count; i++) {
      const request = this.requests[i];
      perform(request);
      if (request.type === TYPE_STORE) this.stores.shift();
    }
    if (count > 0) this.requests.splice(0, count);
    return count;
  }
}

/** A load that fails counts as a miss, and a store that fails is lost: the group is fetched again. */
function perform(request: DiskRequest): void {
  const { type, store, group, data } = request;
  try {
    if (type === TYPE_STORE && data) store.store(group, data);
    else if (type === TYPE_LOAD) request.data = store.load(group);
  } catch {
    // Told above.
  }
  request.downloading = false;
}
