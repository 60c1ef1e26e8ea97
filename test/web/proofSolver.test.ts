/*
 * Runs the proof-of-work solver against a fake worker that is handed in through startWorker, so no
 * real thread is needed. The first test follows the good path: a request is posted, a nonce comes
 * back and the worker is terminated. The table then breaks that path at the start, in the reply,
 * in the error event or by silence. Each time the solver must still return a nonce, and report a
 * reason with a detail to onFallback.
 */
import { afterEach, expect, test, vi } from "vitest";
import { defaultStartWorker, solveProofOfWorkOnWorker } from "../../web/proofSolver";

/** A worker that answers by `respond`, and remembers what it was asked. */
class FakeWorker extends EventTarget implements Worker {
  onmessage: Worker["onmessage"] = null;
  onmessageerror: Worker["onmessageerror"] = null;
  onerror: Worker["onerror"] = null;
  readonly requests: unknown[] = [];
  readonly terminate = vi.fn();
  private readonly respond: (worker: FakeWorker) => void;

  constructor(respond: (worker: FakeWorker) => void) {
    super();
    this.respond = respond;
  }

  postMessage(request: unknown): void {
    this.requests.push(request);
    // The answer comes in a microtask, after postMessage has returned, as a real worker could
    // never answer during the call itself.
    queueMicrotask(() => this.respond(this));
  }

  reply(data: unknown): void {
    this.onmessage?.(new MessageEvent("message", { data }));
  }
}

afterEach(() => vi.useRealTimers());

test("takes the worker's nonce", async () => {
  // The nonce is 2^32 + 1, sent as decimal text: had it been squeezed into 32 bits, it would come
  // out as 1.
  const worker = new FakeWorker((asked) => asked.reply({ nonce: "4294967297" }));
  const solve = solveProofOfWorkOnWorker({ startWorker: () => worker });
  expect(await solve(-5n, 24)).toBe(4294967297n);
  expect(worker.requests).toEqual([{ challenge: "-5", bits: 24 }]);
  expect(worker.terminate).toHaveBeenCalled();
});

const failing = (respond: (worker: FakeWorker) => void) => () => new FakeWorker(respond);

test.each<[string, () => Worker, string]>([
  [
    "worker-unavailable",
    () => {
      throw new Error("no workers here");
    },
    "Error: no workers here",
  ],
  ["worker-unavailable", defaultStartWorker, "Error: this runtime has no Worker"],
  ["worker-failed", failing((worker) => worker.reply({ error: "odd request" })), "odd request"],
  [
    "worker-failed",
    failing((worker) => {
      const event = Object.assign(new Event("error"), { message: "script is missing" });
      worker.onerror?.(event as ErrorEvent);
    }),
    "script is missing",
  ],
  [
    "worker-failed",
    failing((worker) => worker.onerror?.(new Event("error") as ErrorEvent)),
    "its script could not be loaded",
  ],
  ["worker-timeout", failing(() => vi.advanceTimersByTime(120_000)), "no answer in 120000ms"],
])("searches on the page's thread, and says why: %s", async (reason, startWorker, detail) => {
  // Only these two timers are faked. Microtasks stay real, so the fake worker still responds, and
  // the timeout row can use its response to push the clock on by 120000 ms.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const onFallback = vi.fn();
  const solve = solveProofOfWorkOnWorker({ startWorker, onFallback });
  // The expected nonce is the same in each row, since the way in which the worker failed must not
  // change what the search finds.
  expect(await solve(0n, 16)).toBe(119704n);
  expect(onFallback.mock.calls).toEqual([[reason, detail]]);
});
