/*
 * Steps the loading sequence tick by tick and records the text and percentage it leaves behind. A
 * stage that isn't done is run again in the next tick, and a stage without a callback counts as
 * done.
 */
import { expect, it } from "vitest";
import {
  displayedPercentage,
  initialise,
  loadProcess,
  newLoadState,
} from "../../src/client/loadProcess";

it("moves on when a stage is done and stays on the last", () => {
  const state = newLoadState();
  initialise(state);
  expect(state).toEqual({ stage: 0, text: "Initialising Systems", percentage: 0 });
  const calls: string[] = [];
  let ready = false;
  const stages = {
    initSystem: () => ready,
    createParticleData: () => calls.push("particles"),
    cleanup: () => {
      calls.push("cleanup");
      return true;
    },
  };
  loadProcess(state, stages);
  expect(state.stage).toBe(0);
  ready = true;
  const seen: [string, number][] = [];
  // The first tick finishes stage 0, so the text is that of the stage coming next. The seventh
  // reaches the last stage, and the eighth and ninth both run it, hence two rounds of particles
  // and cleanup.
  for (let tick = 0; tick < 9; tick++) {
    loadProcess(state, stages);
    seen.push([state.text, state.percentage]);
  }
  expect(seen).toEqual([
    ["Initialising Archives", 10],
    ["Initialising Prefetches", 10],
    ["Initialising Sprites", 10],
    ["Initialising Sprites", 20],
    ["Initialising Misc", 26],
    ["Initialising Configs", 31],
    ["Cleaning Up", 35],
    ["Cleaning Up", 35],
    ["Cleaning Up", 35],
  ]);
  expect(calls).toEqual(["particles", "cleanup", "particles", "cleanup"]);
});

it("refuses a stage that isn't one", () => {
  // Stages run from 0 to 7, so 8 is the first that is refused.
  const state = { ...newLoadState(), stage: 8 };
  expect(() => loadProcess(state, {})).toThrow("loadProcess: stage 8 is not one of the eight");
});

it("shows a percentage from 1 to 100", () => {
  // Fractions are cut off, not rounded, before the limits apply: 99.9 shows as 99 and 131 as 100.
  expect([-5, 0, 1.9, 99.9, 131].map(displayedPercentage)).toEqual([1, 1, 1, 99, 100]);
});
