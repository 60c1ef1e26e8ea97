/*
 * Steps the timers of a tick by hand and looks at what they report and when they run out. The
 * timers are one plain state object, made anew for each test, that the functions change in place;
 * reports go through an OutboundWriter into sent, one array of bytes per packet.
 */
import { beforeEach, expect, test } from "vitest";
import { advanceCountdowns } from "../../src/client/hostTimers";
import {
  advanceAnimations,
  newTickTimerState,
  reportCamera,
  reportFocus,
  type TickTimers,
} from "../../src/client/tickTimers";
import { OutboundWriter } from "../../src/protocol/OutboundWriter";

let timers: TickTimers;
let sent: number[][];
let out: OutboundWriter;
beforeEach(() => {
  timers = newTickTimerState();
  sent = [];
  out = new OutboundWriter({ nextInt: () => 0 }, (packet) => sent.push([...packet]));
});

/** Runs ticks with an arrow key held in some; answers in which the camera was reported. */
function reports(ticks: number, isHeld: (tick: number) => boolean): number[] {
  const at: number[] = [];
  for (let tick = 1; tick <= ticks; tick++) {
    // The tick goes into the second angle, so the bytes of a packet tell in which tick it was
    // written.
    const keys = [0, 0, isHeld(tick) ? 1 : 0, 0, 0];
    if (reportCamera(timers, out, keys, 280, 1024 + tick)) at.push(tick);
  }
  return at;
}

test("a held arrow key reports the camera at once and then every 20 ticks", () => {
  expect(reports(60, (tick) => tick <= 50)).toEqual([1, 21, 41]);
  // 280 is 1 * 256 + 24, and 1025 is 4 * 256 + 1, whose low byte goes out with 128 added.
  expect(sent[0]).toEqual([86, 1, 24, 4, 129]);
});

test("a key tapped between reports is reported late, with the angles of then", () => {
  // The tap in tick 5 falls within 20 ticks of the report in tick 3. It is remembered until tick
  // 23, though no key is held by then.
  expect(reports(40, (tick) => tick === 3 || tick === 5)).toEqual([3, 23]);
  expect(sent[1]).toEqual([86, 1, 24, 4, 128 + 23]);
});

test("the focus is reported when it changes", () => {
  const changes = [false, true, true, false].map((focus) => reportFocus(timers, out, focus));
  expect(changes).toEqual([false, true, false, true]);
  expect(sent).toEqual([
    [3, 1],
    [3, 0],
  ]);
});

test("the update countdown stays at 1, the others run out", () => {
  Object.assign(timers, { updateMinutes: 3, broadcastMinutes: 2, logoutCountdown: 2 });
  // One tick more than the longest countdown needs, to show that 1 stays 1 and 0 doesn't turn
  // negative.
  for (let tick = 0; tick < 4; tick++) advanceCountdowns(timers);
  expect(timers).toMatchObject({ updateMinutes: 1, broadcastMinutes: 0, logoutCountdown: 0 });
});

test.each([
  ["a cross", { crossType: 1 }, 20, { crossType: 0 }],
  ["a latch of the tab area", { inventoryLatchType: 2 }, 15, { needDrawTabArea: true }],
  ["a latch of the input", { inventoryLatchType: 3 }, 15, { inputTaken: true }],
])("%s ends in time", (_, start, ticks, end) => {
  Object.assign(timers, start);
  // Stops one tick short of the end, where the start values must still stand; the call after the
  // check is the one that ends them.
  for (let tick = 1; tick < ticks; tick++) advanceAnimations(timers);
  expect(timers).toMatchObject(start);
  advanceAnimations(timers);
  expect(timers).toMatchObject({ ...end, inventoryLatchType: 0, cycleTimer: ticks });
});
