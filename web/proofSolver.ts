// Solves the login's proof of work on a worker, so that the page keeps drawing meanwhile.
import { PROOF_OF_WORK_BITS, proofOfWork } from "../src/protocol/proofOfWork";

const WORKER_TIMEOUT_MS = 120_000;

export interface WorkRequest {
  /** Decimal text. */
  readonly challenge: string;
  readonly bits: number;
}

export type WorkReply = { readonly nonce: string } | { readonly error: string };

type FallbackReason = "worker-unavailable" | "worker-timeout" | "worker-failed";

interface WorkerSolverOptions {
  readonly startWorker?: () => Worker;
  /** The search on the calling thread, for when the worker brings no result. */
  readonly solveHere?: (challenge: bigint, bits: number) => bigint;
  readonly timeoutMs?: number;
  readonly onFallback?: (reason: FallbackReason, detail: string) => void;
}

interface Failure {
  readonly reason: FallbackReason;
  readonly detail: string;
}

/** A solver that starts a worker for each call. */
export function solveProofOfWorkOnWorker({
  startWorker = defaultStartWorker,
  solveHere = proofOfWork,
  timeoutMs = WORKER_TIMEOUT_MS,
  onFallback,
}: WorkerSolverOptions = {}) {
  return async (challenge: bigint, bits = PROOF_OF_WORK_BITS): Promise<bigint> => {
    const result = await askWorker(startWorker, { challenge: `${challenge}`, bits }, timeoutMs);
    if (typeof result === "bigint") return result;
    onFallback?.(result.reason, result.detail);
    return solveHere(challenge, bits);
  };
}

export function defaultStartWorker(): Worker {
  if (typeof Worker === "undefined") throw new Error("this runtime has no Worker");
  // The build finds the worker by this very expression and bundles it with the search.
  return new Worker(new URL("./proofWorker.ts", import.meta.url), { type: "module" });
}

function askWorker(
  startWorker: () => Worker,
  request: WorkRequest,
  timeoutMs: number,
): Promise<bigint | Failure> {
  return new Promise((resolve) => {
    let worker: Worker;
    try {
      worker = startWorker();
    } catch (error) {
      resolve({ reason: "worker-unavailable", detail: String(error) });
      return;
    }
    const settle = (result: bigint | Failure) => {
      clearTimeout(timer);
      worker.terminate();
      resolve(result);
    };
    const timer = setTimeout(
      () => settle({ reason: "worker-timeout", detail: `no answer in ${timeoutMs}ms` }),
      timeoutMs,
    );
    worker.onmessage = ({ data }: MessageEvent<WorkReply>) =>
      settle(
        "error" in data ? { reason: "worker-failed", detail: data.error } : BigInt(data.nonce),
      );
    // Without its script there is no worker in which the error could have a message.
    worker.onerror = ({ message = "its script could not be loaded" }) =>
      settle({ reason: "worker-failed", detail: message });
    worker.postMessage(request);
  });
}
