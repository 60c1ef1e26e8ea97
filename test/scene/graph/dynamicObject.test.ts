/*
 * Plays small hand-made sequences and builds locs against a fake host. advanceAnimation moves the
 * state it is given up to a cycle and answers a frame's id, or -1 once the sequence has ended, so
 * calls on one state must come in the order of their cycles. The loc helper records what
 * DynamicObject asks of the model source, and that shows the place and the child chosen.
 */
import { describe, expect, it } from "vitest";
import { ObjectDefinition } from "../../../src/definitions/object";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import { emptyModel } from "../../../src/rendering/models/model";
import {
  type AnimationState,
  advanceAnimation,
  DynamicObject,
  PATCHED_SEQUENCE,
} from "../../../src/scene/graph/DynamicObject";

const sequence = (fields: Partial<SequenceDefinition> = {}) =>
  Object.assign(new SequenceDefinition(), {
    frameCount: 2,
    primaryFrameIds: Int32Array.of(70, 71),
    delays: Int32Array.of(2, 3),
    ...fields,
  });

const play = (played: SequenceDefinition): AnimationState => ({
  frame: 0,
  cycleDelay: 100,
  sequence: played,
});

const framesFrom = (state: AnimationState, cycles: readonly number[]) =>
  cycles.map((cycle) => advanceAnimation(state, cycle));

describe("the animation of a loc", () => {
  it("ends after its last frame, or starts over", () => {
    // A frame gives way when more time than its length has passed: 102 is 2 after the start and
    // still shows 70, 103 shows 71. That frame began at 102 and lasts 3, so 106 is past the end.
    const cycles = [100, 102, 103, 105, 106, 107];
    expect(framesFrom(play(sequence()), cycles)).toEqual([70, 70, 71, 71, -1, -1]);
    // Stepping back 2 from the end returns to frame 0.
    const loop = play(sequence({ frameStep: 2 }));
    expect(framesFrom(loop, [...cycles, 108, 109])).toEqual([70, 70, 71, 71, 70, 70, 71, 71]);
  });

  it("catches up a hundred ticks at most", () => {
    const seen = play(sequence({ frameStep: 2, delays: Int32Array.of(60, 1000) }));
    advanceAnimation(seen, 5000);
    // Of the 4900 ticks that passed 100 count; 60 go to the first frame, which leaves 40 spent in
    // the second.
    expect(seen).toMatchObject({ frame: 1, cycleDelay: 5000 - 40 });
  });

  it("moves by bones at each call, once through", () => {
    // The cycle stays at 100, so it is the calls that move this one on. The answer is the skeletal
    // id, not a frame's.
    const state = play(sequence({ skeletalId: 9, rangeEnd: 3 }));
    expect(framesFrom(state, [100, 100, 100, 100])).toEqual([9, 9, -1, -1]);
  });

  it("gets past frames without a length", () => {
    // Taking off a length of -1 never uses up the time that has passed, and the only frame steps
    // back to itself, so the catching up needs another way to end.
    const empty = sequence({ frameCount: 1, frameStep: 1, delays: Int32Array.of(-1) });
    expect(advanceAnimation(play(empty), 150)).toBe(70);
  });
});

function loc(base: Partial<ObjectDefinition>, varps: readonly number[] = []) {
  const calls: (readonly unknown[])[] = [];
  const shared = sequence();
  // The ground changes by -4 for each tile in x, so a height tells where it was measured.
  const grid = Array.from({ length: 105 }, (_, x) => new Int32Array(105).fill(-4 * x));
  const place = { type: 10, face: 1, plane: 2, x: 10, y: 20, heights: () => grid };
  const dynamic = new DynamicObject(
    {
      definition: (file) => Object.assign(new ObjectDefinition(), { file, sizeX: 4 }),
      sequence: () => shared,
      varbit: () => null,
      varps: () => varps,
      loopCycle: () => 100,
      model(definition, ...call) {
        calls.push([definition.file, ...call.slice(2, 6)]);
        return emptyModel();
      },
    },
    Object.assign(new ObjectDefinition(), { file: 1, sizeX: 2, ...base }),
    { ...place, randomStart: false },
  );
  return { dynamic, calls, shared };
}

it("stands on the middle of its turned footprint", () => {
  const { dynamic, calls } = loc({});
  dynamic.build();
  // Face 1 turns the 2 by 1 footprint into 1 by 2. The height is the mean of -40 and -44, the
  // ground at x 10 and 11.
  expect(calls).toEqual([[1, 10 * 128 + 64, -42, 20 * 128 + 128, 2]]);
});

it.each([
  { value: 0, shown: 5 },
  { value: 1, shown: undefined },
  { value: 2, shown: 7 },
  { value: -1, shown: 7 },
])("appears as the child that the variable $value picks", ({ value, shown }) => {
  // Variable 3 picks from the list. An entry of -1 shows nothing, and a value outside the list,
  // here -1, takes the last entry.
  const children = { children: Int32Array.of(5, -1, 7), setting: 3 };
  const { dynamic, calls } = loc(children, [0, 0, 0, value]);
  expect(dynamic.renderable()() === null).toBe(shown === undefined);
  expect(calls[0]?.[0]).toBe(shown);
});

it("corrects the one animation whose record is wrong", () => {
  const { shared } = loc({ sequence: PATCHED_SEQUENCE });
  // The constructor alone rewrites the sequence, as nothing was built yet, and it changes the
  // shared object itself.
  expect([...(shared.delays ?? [])]).toEqual([15, 14, 14, 14, 14, 14, 14, 14]);
});
