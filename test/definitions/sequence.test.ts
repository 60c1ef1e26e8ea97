/*
 * Checks how animation records turn into sequence definitions, from raw bytes through the loader
 * to the lengths of single frames. Most tests write a record with the field helpers, put it into a
 * source held in memory and compare what the loader returns. The flag for vintage picks the
 * archive as well as the expected result, since the same bytes can mean different things in the
 * two editions. Other tests use ids that the loader treats specially, with or without a record
 * behind them.
 */
import { describe, expect, test } from "vitest";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_VN,
  GROUP_SEQUENCE,
} from "../../src/definitions/ConfigSource";
import { loadSequence } from "../../src/definitions/loaders/sequenceLoader";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { frameGroupOf } from "../../src/rendering/models/poses/seqFrame";
import { configSource, field, olderCounts, open, record } from "./records";

/**
 * Closes the list of masks: the two masks 5 and 9 come back as three entries.
 */
const END = 9_999_999;
const sizes = olderCounts(100);

/** Loads the record as a vintage one and as one of the middle editions. */
function load(bytes: Uint8Array, varn: boolean): SequenceDefinition {
  // The record is stored only in the archive of the edition asked for, under the id 7 that is
  // loaded below.
  const archive = varn ? CONFIG_VN : CONFIG_667;
  return loadSequence(
    7,
    varn,
    configSource({ [archive]: { [GROUP_SEQUENCE]: { 7: bytes } } }),
    sizes,
  );
}

/**
 * The values stand column by column, not frame by frame: the count 2, the delays 4 and 0, the low
 * halves 10 and 11 of the frame ids, then their high halves 3 and 0x9000.
 */
const twoFrames = field(1).short(2).short(4).short(0).short(10).short(11).short(3).short(0x9000);

describe.each([true, false])("a record (vintage: %s)", (varn) => {
  test("holds frames and how they play", () => {
    const sequence = load(
      record(
        twoFrames,
        field(2).short(1),
        field(3).byte(2).byte(5).byte(9),
        field(4),
        field(5).byte(8),
        field(8).byte(3),
        field(9).byte(1),
        field(30), // unknown, without data
        field(11).byte(1),
      ),
      varn,
    );
    // The style for moving comes from field 9, while the one for idling, 2, follows from the masks
    // being there. Both are settled in the same way in either edition.
    expect(sequence).toMatchObject({
      id: 7,
      varnic: varn,
      frameCount: 2,
      frameStep: 1,
      stretches: true,
      forcedPriority: 8,
      loopCount: 3,
      moveStyle: 1,
      idleStyle: 2,
      replayMode: 1,
      delays: Int32Array.of(4, 0),
      secondaryFrameIds: Int32Array.of(-1, -1),
      masks: Int32Array.of(5, 9, END),
    });
    // A high half of 0x9000 sets the top bit, so the joined 32-bit id is negative. The group taken
    // out of it must still be the positive 0x9000.
    const ids = sequence.primaryFrameIds ?? [];
    expect(ids[0]).toBe((3 << 16) + 10);
    expect(ids[1]).toBeLessThan(0);
    expect(frameGroupOf(ids[1])).toBe(0x9000);
    // Turns the flags back into the slots that are set. Only the vintage edition keeps such flags;
    // otherwise the result is undefined.
    const members = sequence.booleanMasks?.flatMap((isMember, slot) => (isMember ? slot : []));
    expect(members).toEqual(varn ? [5, 9] : undefined);
  });

  test("may lack frames, masks, its end and even itself", () => {
    // A definition without frames still counts one, whose delay is -1.
    const empty = { frameCount: 1, moveStyle: 0, idleStyle: 0, delays: Int32Array.of(-1) };
    expect(load(open(field(5).byte(6)), varn)).toMatchObject({ ...empty, forcedPriority: 6 });
    expect(loadSequence(9, varn, configSource(), sizes)).toMatchObject({ ...empty, id: 9 });
    // Even an empty list of masks makes the animation one of a part of the body.
    expect(load(record(field(3).byte(0)), varn)).toMatchObject({ moveStyle: 2, idleStyle: 2 });
  });
});

// Vintage values from 512 on move up by 30000, so 515 becomes 30515, while smaller ones stay.
// Otherwise 512 is added: 1000 becomes 1512.
test("what hands hold is an item of the record's own edition", () => {
  const hands = (left: number, right: number, varn: boolean) => {
    const { leftHandItem, rightHandItem } = load(
      record(field(6).short(left), field(7).short(right)),
      varn,
    );
    return [leftHandItem, rightHandItem];
  };
  expect(hands(100, 512 + 3, true)).toEqual([100, 512 + 30003]);
  // 512 + 40000 would move up to 70512, but comes out as 0.
  expect(hands(0, 512 + 40000, true)).toEqual([0, 0]);
  expect(hands(1000, 0, false)).toEqual([1512, 512]);
  // 65535 stands for no item and gives 0, whereas 0 itself gives 512 in this edition.
  expect(hands(65535, 1, false)).toEqual([0, 513]);
});

test("only vintage records have skeletal ranges, chat frames and sounds", () => {
  const sequence = load(
    record(
      field(12).byte(1).short(5).short(2),
      field(13).int(70000),
      field(14)
        .short(3)
        .short(0)
        .short(8)
        .byte(9)
        .byte(1)
        .byte(2)
        .byte(3)
        .short(1)
        .short(0)
        .byte(9)
        .byte(1)
        .byte(2)
        .byte(3)
        .short(2)
        .short(8)
        .byte(9)
        .byte(0)
        .byte(2)
        .byte(3),
      field(15).short(10).short(25),
      field(16).byte(1),
      field(17).byte(1).byte(4),
      field(18).textNul("note"),
      field(10).byte(1),
    ),
    true,
  );
  // The length is the difference of the two shorts of field 15, 25 - 10 = 15. A chat frame has its
  // low half first, so 5 and 2 join to (2 << 16) + 5.
  expect(sequence).toMatchObject({
    isSkeletalAnimation: true,
    skeletalId: 70000,
    skeletalLength: 15,
    idleStyle: 0,
    chatFrameIds: Int32Array.of((2 << 16) + 5),
  });
  expect(sequence.booleanMasks?.indexOf(true)).toBe(4);
  const sound = { id: 8, weight: 9, loops: 1, location: 2, retain: 3 };
  // Frame 1 has sound id 0 and frame 2 has 0 loops. Either makes the entry null, yet its frame
  // remains as a key.
  expect([...(sequence.soundRelated ?? [])]).toEqual([
    [0, sound],
    [1, null],
    [2, null],
  ]);
});

test("vintage corrections hold for missing records too", () => {
  const source = configSource();
  expect(loadSequence(426, true, source, sizes)).toMatchObject({
    forcedPriority: 7,
    leftHandItem: -1,
    rightHandItem: -1,
    frameCount: 1,
    primaryFrameIds: Int32Array.of(-1),
  });
  expect(loadSequence(2117, true, source, sizes).rightHandItem).toBe(43753);
  // The correction depends on the edition as well as on the id.
  expect(loadSequence(426, false, source, sizes).forcedPriority).toBe(5);
});

test("the creature of the newest edition brings its own animations", () => {
  const source = configSource({
    [CONFIG_742]: { [GROUP_SEQUENCE]: { 17964: record(field(5).byte(1)) } },
  });
  const stand = loadSequence(17964, false, source, sizes);
  // Nothing has been asked for, although the source holds a record for this id. This has to be
  // checked before the loads below, which share the source.
  expect(source.asked).toEqual([]);
  expect(stand).toMatchObject({ frameCount: 24, forcedPriority: 5, frameStep: -1, moveStyle: 0 });
  // The upper 16 bits name the group, 16531, and the lower ones the frame within it, 1 and then
  // 13.
  expect(stand.primaryFrameIds?.slice(0, 2)).toEqual(
    Int32Array.of(16531 * 65536 + 1, 16531 * 65536 + 13),
  );
  expect(loadSequence(17975, false, source, sizes)).toMatchObject({
    forcedPriority: 100,
    frameStep: 1,
  });
  expect(loadSequence(17977, false, source, sizes).frameCount).toBe(1);
});

test("a frame's length may be settled by the frame itself, once", () => {
  const sequence = load(record(twoFrames), false);
  // Index 0 gives its delay of 4. An index outside the two frames gives 1, and so does frame 1,
  // whose delay of 0 leaves the length open.
  expect([-1, 0, 1, 2].map((index) => sequence.getFrameLength(index))).toEqual([1, 4, 1, 1]);
  // A lookup that finds nothing must not settle the length, or the next one would no longer be
  // asked.
  expect(sequence.getFrameLength(1, () => null)).toBe(1);
  expect(sequence.getFrameLength(1, (frameId) => (frameGroupOf(frameId) === 0x9000 ? 6 : 0))).toBe(
    6,
  );
  // No lookup is passed, so the 6 can only come from the definition, which has kept it.
  expect(sequence.getFrameLength(1)).toBe(6);

  const empty = load(record(), false);
  expect(empty.getFrameLength(0)).toBe(-1);
  expect(Object.assign(new SequenceDefinition(), { skeletalId: 0 }).getFrameLength(0)).toBe(1);
});
