/*
 * Drives a queue of variable changes with a clock that the tests move by hand. Changes are added
 * or put off with `push`, then `applied` processes the queue and reads from the hooks which
 * variables were changed. State, hooks and queue are made anew before each test, and the queue
 * sees `now` through its closure.
 */
import { beforeEach, expect, it } from "vitest";
import { Cs2Hooks } from "../../../src/ui/scripts/Cs2Hooks";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import {
  DelayedState,
  VARC_INT_CHANGE,
  VARC_STRING_CHANGE,
} from "../../../src/ui/scripts/delayedState";

let now = 0;
let state: Cs2State;
let hooks: Cs2Hooks;
let queue: DelayedState;
beforeEach(() => {
  now = 1_766_697_600_000;
  state = new Cs2State();
  hooks = new Cs2Hooks();
  queue = new DelayedState(() => now);
});

/** The numbers changed by now, in the order of their changes. */
function applied(): number[] {
  queue.process(state, hooks);
  return [...hooks.varcTransmitTriggers.subarray(0, hooks.varcTransmitTriggersCount)];
}

it("applies the last of several changes of a variable, in its place", () => {
  queue.addVarcChange(100, 5);
  queue.addVarcChange(7, 1);
  queue.addVarcChange(100, 9);
  expect(applied()).toEqual([7, 100]);
  expect(state.getInt(100)).toBe(9);
});

it("goes on behind a change that can't be applied", () => {
  queue.addVarcChange(3000, 1);
  queue.addVarcChange(4, 1);
  expect(applied).toThrow("varcint 3000 is out of range");
  // The change that threw is gone from the queue, or this second call would throw again.
  expect(applied()).toEqual([4]);
});

it("applies what was put off once it is due, if it is ready by then", () => {
  const text = queue.findAdd(VARC_STRING_CHANGE, 1);
  queue.push(text);
  queue.addVarcstrChange(1, "Hi");
  queue.push(queue.findAdd(VARC_INT_CHANGE, 2));
  now += 100;
  queue.addVarcChange(3, 33);
  queue.push(queue.findAdd(VARC_INT_CHANGE, 3));
  now += 399;
  // This is 499 ms after the first push; one more makes 500, when the string is applied.
  expect([applied(), state.getString(1)]).toEqual([[], null]);
  now += 1;
  expect([applied(), state.getString(1)]).toEqual([[], "Hi"]);
  // The second was dropped: this is a new change of the same variable.
  queue.addVarcChange(2, 22);
  expect(applied()).toEqual([2]);
  now += 100;
  // Variable 3 was pushed 100 ms later, so it is due at 600; the 2 is still listed from the call
  // before.
  expect(applied()).toEqual([2, 3]);
});

it("forgets everything at a reset", () => {
  queue.addVarcChange(1, 1);
  queue.addVarcChange(2, 2);
  queue.push(queue.findAdd(VARC_INT_CHANGE, 2));
  queue.reset();
  now += 500;
  expect(applied()).toEqual([]);
  queue.addVarcChange(2, 3);
  expect(applied()).toEqual([2]);
});
