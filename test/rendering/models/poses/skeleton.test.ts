/*
 * Checks how skeletons and their frame sets are decoded, posed and cached. Test bones are written
 * to files, decoded into a base and stepped to a tick, after which the pose is read from the bones
 * of that base. The store tests swap the functions of the store's source, to tell failures that
 * are tried again from those that are remembered.
 */
import { describe, expect, test } from "vitest";
import {
  decodeSkeletonBase,
  SkeletalFrameSet,
  SkeletonError,
  type SkeletonSource,
  SkeletonStore,
} from "../../../../src/rendering/models/poses/skeleton";
import {
  constant,
  frameSetFile,
  skeletonFile,
  type TestBone,
  type TestSkeleton,
  type Transform,
} from "../../../definitions/skeletalFiles";
import { identity, moved } from "../../plainMatrix";

/**
 * Each argument is the x of one rest frame, so `at(5, 6)` is a root with two of them. Spreading
 * the result and setting `parent` makes a child.
 */
const at = (x: number, ...more: number[]): TestBone => ({
  parent: -1,
  rest: [x, ...more].map((place) => moved(identity, [place, 0, 0])),
});

/**
 * Decodes a new base at each call, because stepping leaves the pose in the bones of the base.
 */
const frameSet = (skeleton: TestSkeleton, transforms: readonly Transform[] = [], frame = 0) =>
  new SkeletalFrameSet(
    decodeSkeletonBase(skeletonFile(skeleton)),
    frameSetFile(transforms, frame),
    3,
  );

/**
 * Components count from 1 in the file and from 0 in the decoder, which is why `rotation(0, 0)` is
 * reported as component -1.
 */
const rotation = (target: number, component = 1): Transform => ({
  type: 1,
  target,
  component,
  curve: constant(1),
});

// Each title is also the exact message expected. In the last case bones 1 and 2 are each other's
// parent, which would make a walk up to the root endless.
test.each<[string, TestSkeleton, Transform[]]>([
  ["a skeletal frame set whose base carries no bones", { groups: [{ type: 1, labels: [4] }] }, []],
  ["transform target 1 outside the frame set", { bones: [at(0)] }, [rotation(1)]],
  ["transform target -1 outside the frame set", { bones: [at(0)] }, [rotation(-1)]],
  ["transform component -1 outside a 9-slot type", { bones: [at(0)] }, [rotation(0, 0)]],
  [
    "transform component 0 outside a 0-slot type",
    { bones: [at(0)], groups: [{ type: 0, labels: [] }] },
    [{ ...rotation(0), type: 0 }],
  ],
  [
    "bone 1 is its own ancestor",
    { bones: [at(0), { ...at(0), parent: 2 }, { ...at(0), parent: 1 }] },
    [],
  ],
])("%s", (message, skeleton, transforms) => {
  expect(() => frameSet(skeleton, transforms)).toThrow(new SkeletonError(message));
});

test("a file that promises more bones than it has is refused", () => {
  const file = skeletonFile({ bones: [at(0)] });
  file[1] = 255;
  expect(() => decodeSkeletonBase(file)).toThrow(SkeletonError);
});

test("a bone whose parent doesn't exist is a root", () => {
  // With three bones, parent 3 is one past the end, so the second stays at its own 7. The third
  // adds its parent's place: 9 + 5 = 14.
  const { base } = frameSet({ bones: [at(5), { ...at(7), parent: 3 }, { ...at(9), parent: 0 }] });
  const places = base.boneSet.bones.map((bone) => bone.globalAt(0).values[12]);
  expect(places).toEqual([5, 7, 14]);
});

test("poses start from the rest frame of the animation, or from the last there is", () => {
  const place = (frame: number) => {
    const animation = frameSet({ bones: [at(5, 6)] }, [], frame);
    animation.step(0);
    return animation.base.boneSet.bones[0].steppedGlobal().values[12];
  };
  // Two rest frames exist, so frame 9 falls back to the second. A bone with none at all gets the
  // identity.
  expect([0, 1, 9].map(place)).toEqual([5, 6, 6]);
  const bare = frameSet({ bones: [{ parent: -1, rest: [] }] });
  bare.step(0);
  expect([...bare.base.boneSet.bones[0].bindMatrix(3).values]).toEqual(identity.flat());
});

test("outside of its keyframes a curve sets its part of the pose to 0", () => {
  const move = (component: number): Transform => ({
    ...rotation(0, component),
    curve: constant(3),
  });
  // Components 4 and 5 are x and y of the place. Their curves replace the rest value instead of
  // adding to it: x is 3 at tick 100, not 8, and at tick 101 it is 0, not 5.
  const animation = frameSet({ bones: [at(5)] }, [move(4), move(5)]);
  const place = (tick: number) => {
    animation.step(tick);
    return [...animation.base.boneSet.bones[0].steppedGlobal().values.slice(12, 15)];
  };
  expect(place(100)).toEqual([3, 3, 0]);
  expect(place(101)).toEqual([0, 0, 0]);
});

describe("the store", () => {
  const base = skeletonFile({ bones: [at(0)] });
  // `changes` replace the functions given here. Only the `frame` below logs requests, and its
  // files name skeleton 0x1234, the one id that `base` knows.
  const source = (changes: Partial<SkeletonSource> = {}) => {
    const asked: string[] = [];
    const store = new SkeletonStore({
      frame(group, file) {
        asked.push(`${group}:${file}`);
        return frameSetFile([], 0, 0x1234);
      },
      base: (id) => (id === 0x1234 ? base : null),
      ...changes,
    });
    return { store, asked };
  };

  test("finds the first file of a group in a group of its own, if there is one", () => {
    const { store, asked } = source({ frameGroupExists: (group) => group === 32768 + 7 });
    // File 0 of group 7 moves to group 32768 + 7 = 32775, while file 1 stays, and group 8 has no
    // such group. The last id is negative, yet its group must come out as 65534.
    for (const id of [7 << 16, (7 << 16) | 1, 8 << 16, 0xfffe0003 | 0]) store.get(id);
    expect(asked).toEqual(["32775:0", "7:1", "8:0", "65534:3"]);
  });

  test("keeps the hundred that were used last", () => {
    const { store, asked } = source();
    for (let id = 0; id < 100; id++) store.get(id);
    // Using 0 again makes 1 the oldest, so 100 pushes out 1.
    const kept = store.get(0);
    store.get(100);
    expect(store.size).toBe(100);
    // Emptied in place, because the source keeps writing to this same array.
    asked.length = 0;
    expect(store.get(0)).toBe(kept);
    store.get(1);
    expect(asked).toEqual(["0:1"]);
  });

  test.each<[string, Partial<SkeletonSource>]>([
    ["a missing file", { frame: () => null }],
    ["a file of two bytes", { frame: () => new Uint8Array(2) }],
    ["a missing skeleton", { base: () => null }],
  ])("answers null for %s, and asks again", (_, changes) => {
    const { store } = source(changes);
    expect(store.get(5)).toBeNull();
    expect(store.size).toBe(0);
    // Gives the same store working functions, so the next answer depends only on what it has
    // remembered.
    Object.assign(store.source, source().store.source);
    expect(store.get(5)).not.toBeNull();
  });

  test.each<[string, Partial<SkeletonSource>]>([
    ["a skeleton without bones", { base: () => new Uint8Array(1) }],
    [
      "a file full of noise",
      { frame: () => new Uint8Array(900).fill(77).fill(0x12, 1, 2).fill(0x34, 2, 3) },
    ],
  ])("tries %s once", (_, changes) => {
    const { store } = source(changes);
    expect(store.get(5)).toBeNull();
    const { store: sound, asked } = source();
    Object.assign(store.source, sound.source);
    expect(store.get(5)).toBeNull();
    // This log belongs to the working source, so an empty one proves that the failure was
    // remembered. Only `clear` makes the store forget it.
    expect(asked).toEqual([]);
    store.clear();
    expect(store.get(5)).not.toBeNull();
  });
});
