// One step of the cache network: the request queue, and only when it lacks a stream the status
// machine with the handshake. Each of the three keeps its own count of failed attempts; the queue's
// is the common one, into and out of which the others are copied here.
import { type Ar5HandshakeState, advanceAr5Handshake } from "../cache/server/ar5Handshake";
import { type Ar5QueueState, initAr5Queue, processAr5Queue } from "../cache/server/ar5Queue";
import { type Ar5StatusState, processAr5Status } from "../cache/server/ar5Status";
import type { Ar5Session } from "./Ar5Session";

export interface Ar5ProcessStages {
  /** False when the stream needs attention. */
  processQueue(): boolean;
  processStatus(): void;
  processMasterIndex?: (() => void) | undefined;
}

export interface Ar5Parts {
  readonly queue: Ar5QueueState;
  readonly status: Ar5StatusState;
  readonly handshake: Ar5HandshakeState;
  readonly session: Ar5Session;
}

export interface Ar5TickStages {
  /** Gives up for good, with a reason. */
  crash(reason: string): void;
  onPrefetchSize?: ((index: number, size: number) => void) | undefined;
  processMasterIndex?: (() => void) | undefined;
}

export function ar5Process(stages: Ar5ProcessStages): void {
  if (!stages.processQueue()) stages.processStatus();
  stages.processMasterIndex?.();
}

/** The same step over a session. It runs every tick, so an idle one must not allocate anything. */
export function tickAr5(parts: Ar5Parts, stages: Ar5TickStages): void {
  if (!processAr5Queue(parts.queue, parts.session.queueStages())) processStatus(parts, stages);
  stages.processMasterIndex?.();
}

function processStatus(parts: Ar5Parts, stages: Ar5TickStages): void {
  const { queue, status } = parts;
  status.queueAttempts = queue.connectAttempts;
  status.queueStatus = queue.connectStatus;
  processAr5Status(status, {
    crash: (reason) => stages.crash(reason),
    advanceHandshake: () => advanceHandshake(parts, stages),
  });
}

function advanceHandshake(parts: Ar5Parts, stages: Ar5TickStages): void {
  const { queue, handshake, session } = parts;
  if (handshake.stage === 0 && !session.ensureSocket()) return;
  handshake.queueAttempts = queue.connectAttempts;
  handshake.queueStatus = queue.connectStatus;
  const stream = session.handshakeStages((prioritised) =>
    initAr5Queue(queue, session.queueStages(), prioritised),
  );
  advanceAr5Handshake(handshake, {
    ...stream,
    setPrefetchSize(index, size) {
      stream.setPrefetchSize(index, size);
      stages.onPrefetchSize?.(index, size);
    },
  });
  queue.connectAttempts = handshake.queueAttempts;
  queue.connectStatus = handshake.queueStatus;
}
