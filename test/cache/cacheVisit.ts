/*
 * Connects a client session to a test cache server and runs its queue, handshake, disk cache and
 * master index in small steps over files that the caller hands in. A step moves the clock on by
 * 20, does the client's work, lets waiting callbacks run and then has the server deliver. The
 * queue and session are shared by the tick and the master index's request, so they are built once
 * per visit. Mounting needs a master index that is ready, and steps the visit until that is so.
 */
import { Ar5Session } from "../../src/app/Ar5Session";
import { tickAr5 } from "../../src/app/ar5Process";
import { Ar5DiskCache } from "../../src/cache/Ar5DiskCache";
import {
  isMasterIndexReady,
  newMasterIndexState,
  processMasterIndex,
} from "../../src/cache/Ar5MasterIndex";
import { diskStoreFor, openCacheFiles } from "../../src/cache/cacheFiles";
import { ContainerDecoder } from "../../src/cache/container";
import { type Ar5Archives, mountArchives } from "../../src/cache/mountArchives";
import type { MemoryCacheFileSystem } from "../../src/cache/persistence";
import type { Ar5HandshakeState } from "../../src/cache/server/ar5Handshake";
import {
  isUrgentsFull,
  newAr5QueueState,
  notifyAr5Error,
  requestGroup,
} from "../../src/cache/server/ar5Queue";
import type { CacheServer } from "./cacheServer";

/** A clock that stands still within a tick, unless looking at it is to take time. */
class TickClock {
  time = 1_000_000;
  msPerLook = 0;

  /**
   * An arrow property keeps its `this` when it is taken out of the clock and passed on by itself,
   * as `visit` does.
   */
  readonly now = () => {
    this.time += this.msPerLook;
    return this.time;
  };
}

/** One visit to the server with the files of earlier ones: the client's side, tick by tick. */
export async function visit(
  server: CacheServer,
  files: MemoryCacheFileSystem,
  clock = new TickClock(),
) {
  const { now } = clock;
  const session = await Ar5Session.connect(server, { host: "cache", now });
  const queue = newAr5QueueState();
  const handshake: Ar5HandshakeState = {
    stage: 0,
    headerSentAt: 0,
    socketOpen: false,
    queueAttempts: 0,
    queueStatus: 0,
    loggedIn: false,
  };
  const status = {
    connectAttempts: 0,
    nextAttempt: 0,
    queueAttempts: 0,
    queueStatus: 0,
    isLoading: false,
  };
  const parts = { queue, status, handshake, session };
  const diskCache = new Ar5DiskCache();
  const opened = openCacheFiles(files);
  const decoder = new ContainerDecoder();
  const stages = {
    urgentsFull: () => isUrgentsFull(queue),
    requestMasterIndex: () => {
      const request = requestGroup(queue, 255, 255, 0, true);
      return {
        // A getter, so that the master index sees the request's state at the time it looks and not
        // that of the moment the request was made.
        get downloading() {
          return request.downloading;
        },
        data: () => request.packet?.data ?? new Uint8Array(0),
        reject: () => notifyAr5Error(queue, session.queueStages(), request),
      };
    },
  };
  const masterIndex = newMasterIndexState(stages);
  const crashes: string[] = [];
  const tickStages = {
    crash: (reason: string) => crashes.push(reason),
    processMasterIndex: () => processMasterIndex(masterIndex),
  };

  /** What the client does of its own in every tick. */
  const work = () => {
    diskCache.drain();
    tickAr5(parts, tickStages);
  };
  /** A tick and what the server sends after it, which `limit` may bound. */
  const step = async (limit?: number) => {
    clock.time += 20;
    work();
    // Callbacks that are already pending get their turn here, so that what the client has just
    // sent can be handled before the server delivers.
    await new Promise((resolve) => setImmediate(resolve));
    server.session.deliver(limit);
  };
  const until = async (done: () => boolean, limit?: number) => {
    // The condition is looked at before a step, so one that holds already gives 0. The bound of
    // 20,000 steps is at least 400,000 on the clock and turns a visit that hangs into an error.
    for (let ticks = 0; ticks < 20_000; ticks++) {
      if (done()) return ticks;
      await step(limit);
    }
    throw new Error("that never happened");
  };
  return {
    session,
    queue,
    masterIndex,
    crashes,
    clock,
    work,
    async tick(count = 1) {
      for (let i = 0; i < count; i++) await step();
    },
    until,
    async mount(): Promise<Ar5Archives> {
      await until(() => isMasterIndexReady(masterIndex, stages));
      return mountArchives({
        queue,
        queueStages: session.queueStages(),
        diskCache,
        decompress: (container) => decoder.decode(container),
        now,
        dataStoreFor: (archive) => diskStoreFor(opened, archive),
        masterIndex,
      });
    },
  };
}
