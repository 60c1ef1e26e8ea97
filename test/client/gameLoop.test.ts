/*
 * Drives the game loop with stages that log their names and with a wall clock that the tests set
 * by hand. The flags in `state` choose what a tick runs, and the log shows the order. The loop
 * holds the same `state` object throughout, so tests change its fields and never replace it.
 */
import { beforeEach, expect, test } from "vitest";
import { FrameTimer } from "../../src/client/FrameTimer";
import { GameLoop } from "../../src/client/GameLoop";
import { MillisClock } from "../../src/client/MillisClock";
import { TickScheduler } from "../../src/client/TickScheduler";

const state = {
  loadingError: false,
  genericLoadingError: false,
  isLoading: false,
  loggedIn: false,
};
let calls: string[];
let failing: string | null;
let wall: number;
let loop: GameLoop;

beforeEach(() => {
  calls = [];
  failing = null;
  wall = 10_000;
  // `state` outlives a test, so flags set by an earlier one have to be cleared.
  for (const flag of Object.keys(state)) Object.assign(state, { [flag]: false });
  // The name is logged before the throw, so a failing stage still shows in the list.
  const step = (name: string) => () => {
    calls.push(name);
    if (name === failing) throw new Error(name);
  };
  loop = new GameLoop({
    scheduler: new TickScheduler(0),
    frameTimer: new FrameTimer(),
    clock: new MillisClock(() => wall),
    keys: { drainEvents: step("keys") },
    mouse: { sample: step("mouse") },
    state,
    stages: {
      ar5Process: step("ar5"),
      loadProcess: step("load"),
      loginScreenInput: step("login"),
      mainGameProcessor: step("game"),
      drawFrame: (fullRedraw) => calls.push(fullRedraw ? "draw all" : "draw"),
      clearBackground: step("clear"),
    },
    host: {
      canvasInvalid: () => false,
      replaceCanvas: step("replace"),
      resizeIfNeeded: step("resize"),
      present: step("present"),
    },
    onError: (error) => calls.push(`${error}`),
  });
});

// Loading outranks being logged in. Either error flag stops the tick before the input is read and
// before the cycle is counted.
test.each([
  [{ isLoading: true, loggedIn: true }, ["keys", "mouse", "ar5", "load"]],
  [{}, ["keys", "mouse", "ar5", "login"]],
  [{ loggedIn: true }, ["keys", "mouse", "ar5", "game"]],
  [{ loadingError: true }, []],
  [{ genericLoadingError: true }, []],
])("a tick with %j runs %j", (flags, expected) => {
  Object.assign(state, flags);
  loop.clientTick();
  expect(calls).toEqual(expected);
  expect(loop.loopCycle).toBe(expected.length === 0 ? 0 : 1);
});

test("a stage that throws ends its tick, which has counted", () => {
  failing = "ar5";
  loop.clientTick();
  expect(calls).toEqual(["keys", "mouse", "ar5", "Error: ar5"]);
  // The count goes up although the game or login stage was not reached.
  expect(loop.loopCycle).toBe(1);
});

test("a frame runs its ticks, draws once and presents", () => {
  // Two ticks run but one draw follows, and the first frame redraws everything and clears the
  // background.
  loop.runFrame(2);
  expect([loop.loopCycle, calls.slice(-4)]).toEqual([
    2,
    ["resize", "draw all", "clear", "present"],
  ]);
  // After frames 2 to 10 the eleventh is a plain one, with neither a full redraw nor a clear. With
  // no ticks to run it still draws.
  for (let frame = 2; frame <= 10; frame++) loop.runFrame(0);
  calls.length = 0;
  loop.runFrame(0);
  expect(calls).toEqual(["resize", "draw", "present"]);
});

test("a requested stop leaves four seconds, and can be taken back", () => {
  loop.requestStop();
  // The stop was asked for at 10,000: at 13,999 the loop still runs, and at exactly 14,000 it has
  // ended.
  wall = 13_999;
  expect(loop.running).toBe(true);
  wall = 14_000;
  expect(loop.running).toBe(false);
  loop.cancelStop();
  expect(loop.running).toBe(true);
  loop.requestStopNow();
  expect(loop.running).toBe(false);
});
