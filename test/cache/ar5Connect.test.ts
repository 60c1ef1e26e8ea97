// The handshake and the status machine, as the session's tick runs them against a server.
import { beforeEach, expect, it, vi } from "vitest";
import { Ar5Session } from "../../src/app/Ar5Session";
import { type Ar5Parts, tickAr5 } from "../../src/app/ar5Process";
import { newAr5QueueState, requestGroup } from "../../src/cache/server/ar5Queue";
import { processAr5Status } from "../../src/cache/server/ar5Status";
import { CacheServer } from "./cacheServer";

/**
 * The session reads this through a closure, so a test can make time pass by adding to it.
 */
let now: number;
let server: CacheServer;
let parts: Ar5Parts;
const crash = vi.fn();
const report = vi.fn();
const onPrefetchSize = vi.fn();

beforeEach(async () => {
  vi.clearAllMocks();
  now = 0;
  server = new CacheServer({});
  parts = {
    session: await Ar5Session.connect(server, { host: "cache", now: () => now, report }),
    queue: newAr5QueueState(),
    handshake: {
      stage: 0,
      headerSentAt: 0,
      socketOpen: false,
      queueAttempts: 0,
      queueStatus: 0,
      loggedIn: false,
    },
    status: {
      connectAttempts: 0,
      nextAttempt: 0,
      queueAttempts: 0,
      queueStatus: 0,
      isLoading: false,
    },
  };
});

/**
 * One pass moves the clock by 20 ms, runs the process, lets pending promises settle and then has
 * the server deliver. An answer therefore reaches the process one pass after it was sent, and a
 * dial needs a pass to finish.
 */
async function tick(count = 1, delivered?: number) {
  for (let i = 0; i < count; i++) {
    now += 20;
    tickAr5(parts, { crash, onPrefetchSize });
    await new Promise((resolve) => setImmediate(resolve));
    server.session.deliver(delivered);
  }
}

/**
 * Without an open request the session sends nothing, as the three idle ticks of the first test
 * show.
 */
const want = () => requestGroup(parts.queue, 255, 255, 0, true);

it("opens the stream once something is wanted, and learns the prefetch sizes", async () => {
  await tick(3);
  expect(server.messages).toEqual([]);
  const request = want();
  await tick(4);
  expect(request.downloading).toBe(false);
  expect(onPrefetchSize.mock.calls).toEqual([0, 1, 2, 3, 4, 5].map((i) => [i, (i + 1) * 100]));
  expect([...parts.session.prefetchSizes]).toEqual([100, 200, 300, 400, 500, 600]);
});

it("dials anew after a silent handshake, whose late answer would pass for the next one's", async () => {
  server.statuses.push("silent");
  const request = want();
  await tick(3);
  // The clock leaps over thirty seconds at once, where real ticks would take some 1,500 passes.
  now += 30_001;
  await tick(4);
  expect([parts.queue.connectAttempts, parts.queue.connectStatus]).toEqual([1, 1001]);
  // The old socket is given up and not reused, and the request is then served over the second one.
  expect(report.mock.calls.flat()).toEqual(["ar5 socket lost; reopening", "ar5 socket 2 open"]);
  await tick(4);
  expect(request.downloading).toBe(false);
});

it.each([0, 1, 24])(
  "notices a stream that is lost after %i bytes of the handshake's answer",
  async (received) => {
    want();
    await tick(1, received);
    // Wherever the answer breaks off, it counts as one failure with status 1002, and a second
    // session takes over.
    server.session.cut(null);
    await tick();
    expect([parts.queue.connectAttempts, parts.queue.connectStatus]).toEqual([1, 1002]);
    await tick(8);
    expect(server.sessions).toHaveLength(2);
    expect(parts.session.streamAttached).toBe(true);
  },
);

it("hears why it was refused by a server that hangs up at once", async () => {
  server.statuses.push(7);
  want();
  await tick();
  server.session.cut(null);
  await tick();
  // The answer was delivered before the cut, so its 7 must be read first; a plain loss would show
  // 1002 instead.
  expect([parts.queue.connectAttempts, parts.queue.connectStatus]).toEqual([1, 7]);
});

it("counts a failed dial once, a dial under way not at all, and backs off", async () => {
  want();
  server.session.cut(null);
  server.refusals = 2;
  await tick();
  // The dial has begun but has not failed yet, so nothing is counted.
  expect(parts.queue.connectAttempts).toBe(0);
  await tick(3);
  expect([parts.queue.connectAttempts, parts.queue.connectStatus]).toEqual([2, 1002]);
  expect(report).toHaveBeenCalledWith("ar5 reopen failed: TransportError: refused");
  // A second failure costs 250 passes of waiting, so 240 ticks are too few and the next 20 go past
  // the end of it.
  await tick(240);
  expect(parts.session.connectCount).toBe(1);
  await tick(20);
  expect(parts.session.streamAttached).toBe(true);
});

it("gives up on a server that calls the client outdated, and says so at every pass", async () => {
  server.statuses.push(6, 6);
  want();
  await tick(10);
  expect(crash.mock.calls.length).toBeGreaterThan(2);
  // The set folds the repeated reports into one, so any other reason would show up here.
  expect(new Set(crash.mock.calls.flat())).toEqual(new Set(["ar5connect_outofdate"]));
  expect(server.sessions).toHaveLength(1);
});

// The wait grows by 250 passes a failure and stops at 3,000: the second waits 250, the third 500,
// the thirteenth 12 times 250, and the fourteenth is capped. Status -1 is tolerated for three
// failures and ends in a crash at the fourth, while 48 ends in one at once.
it.each([
  { attempts: 1, status: 7, passes: 0 },
  { attempts: 2, status: 7, passes: 250 },
  { attempts: 13, status: -2, passes: 3000 },
  { attempts: 14, status: 1002, passes: 3000 },
  { attempts: 3, status: -1, passes: 500 },
  { attempts: 4, status: -1, reason: "ar5crc" },
  { attempts: 1, status: 48, reason: "sessionexpired" },
])("after failure $attempts with status $status: $passes passes $reason", (failure) => {
  const state = {
    ...parts.status,
    connectAttempts: failure.attempts - 1,
    queueAttempts: failure.attempts,
    queueStatus: failure.status,
  };
  const advanceHandshake = vi.fn();
  let passes = 0;
  // The bound lies above the longest wait, so a state that never acts fails the test instead of
  // hanging it.
  while (passes < 5000) {
    processAr5Status(state, { crash, advanceHandshake });
    if (advanceHandshake.mock.calls.length > 0 || crash.mock.calls.length > 0) break;
    passes++;
  }
  expect(crash.mock.calls.flat()).toEqual(failure.reason ? [failure.reason] : []);
  expect(passes).toBe(failure.passes ?? 0);
});
