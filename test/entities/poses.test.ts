/*
 * Checks which frames, tween cycles, held items and skeletal data selectNpcPose and
 * selectPlayerPose pick for a given movement and action. A small table of sequences, with a
 * vintage variant, supplies the animation data, and animations() puts both cursors on frame 1 with
 * frame 2 next. Each poseOf helper runs a selector and copies the pose it returns. The frame ids
 * show where a value came from: 21 is frame 1 of the walk, 31 that of the action and 121 that of
 * the vintage walk.
 */
import { describe, expect, it } from "vitest";
import { NpcDefinition } from "../../src/definitions/npc";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { Npc } from "../../src/entities/Npc";
import { selectNpcPose } from "../../src/entities/npcPose";
import { Player } from "../../src/entities/Player";
import { selectPlayerPose } from "../../src/entities/playerPose";

/**
 * Shared by the sequences, so an expected interleave can name this constant; the match compares
 * contents, not identity.
 */
const MASKS = Int32Array.of(3);
/**
 * The given fields are assigned last and so override the defaults. With delays of 4, 5 and 6, a
 * cursor on frame 1 has a delay of 5, which is the cycle1 expected further down.
 */
const sequenceOf = (fields: Partial<SequenceDefinition>) =>
  Object.assign(new SequenceDefinition(), { delays: Int32Array.of(4, 5, 6), masks: MASKS }, fields);

const STAND = 1;
const WALK = 2;
const ACT = 3;
const BONES = 4;
const EMPTY = 5;
/** The vintage sequences have other frames under the same ids. */
const sequences: Record<number, SequenceDefinition> = {
  [STAND]: sequenceOf({ primaryFrameIds: Int32Array.of(10, 11, 12) }),
  [WALK]: sequenceOf({ primaryFrameIds: Int32Array.of(20, 21, 22) }),
  [ACT]: sequenceOf({
    primaryFrameIds: Int32Array.of(30, 31, 32),
    leftHandItem: 1250,
    rightHandItem: 1300,
  }),
  [BONES]: sequenceOf({ skeletalId: 44 }),
  [EMPTY]: sequenceOf({ primaryFrameIds: new Int32Array() }),
};
/**
 * Only the walk differs here, so only a movement frame can tell which table was read: 121 or 21.
 * The action gives 31 from both.
 */
const vintage: typeof sequences = {
  ...sequences,
  [WALK]: sequenceOf({ primaryFrameIds: Int32Array.of(120, 121, 122) }),
};
/**
 * An id without an entry, such as the -1 for no action, gives null instead of undefined.
 */
const sequence = (id: number, varn: boolean) => (varn ? vintage : sequences)[id] ?? null;

/** Moves and acts in the second frame of each. */
const animations = (movement: number, action: number) => ({
  seqStand: STAND,
  secondarySeqId: movement,
  secondarySeqFrame: 1,
  secondarySeqCycle: 2,
  nextSecondaryFrame: 2,
  primarySeqId: action,
  primarySeqFrame: 1,
  primarySeqCycle: 3,
  nextPrimaryFrame: 2,
});

describe("an NPC's pose", () => {
  // The NPC is returned along with its pose because the selector may also move the NPC's own frame
  // cursors, which one test reads back. A null pose stays null.
  const poseOf = (varnic: boolean, movement: number, action: number, tweening = true) => {
    const npc = new Npc();
    npc.setDefinition(Object.assign(new NpcDefinition(), { varnic }));
    Object.assign(npc, animations(movement, action));
    const context = { sequence, tweening: () => tweening, hasEquipmentNpc: () => true };
    const pose = selectNpcPose(npc, context);
    return { npc, pose: pose && { ...pose } };
  };
  // toMatchObject ignores properties that are not listed, so these values state outright that
  // there is no second frame, no tween and no skeleton. Rows spread it first and then override
  // single fields.
  const none = { secondaryFrame: -1, nextFrame: -1, cycle1: -1, cycle2: -1, skeletal: null };

  // A movement equal to seqStand adds no secondary frame to an action, and neither does a skeletal
  // one. Tweening is on here, yet nextFrame stays -1 for the vintage arm.
  it.each([
    [STAND, ACT, { ...none, primaryFrame: 31, interleave: MASKS, equipment: false }],
    [WALK, ACT, { ...none, primaryFrame: 31, secondaryFrame: 121, interleave: MASKS }],
    [BONES, ACT, { ...none, primaryFrame: 31, interleave: MASKS }],
    [WALK, -1, { ...none, primaryFrame: 121, interleave: null, equipment: true }],
  ])("vintage: movement %i and action %i", (movement, action, pose) => {
    expect(poseOf(true, movement, action).pose).toMatchObject({ ...pose, arm: "varn" });
  });

  // 44 is the skeletalId of the BONES sequence. A movement made of frames is left out beside a
  // skeletal action, hence the -1 in the first row.
  it.each([
    { movement: WALK, action: BONES, primary: 44, secondary: -1 },
    { movement: BONES, action: BONES, primary: 44, secondary: 44 },
    { movement: BONES, action: -1, primary: -1, secondary: 44 },
  ])("vintage by bones: movement $movement and action $action", (animated) => {
    const { movement, action, primary, secondary } = animated;
    expect(poseOf(true, movement, action).pose).toMatchObject({
      skeletal: { primarySkeletalId: primary, secondarySkeletalId: secondary },
      equipment: false,
    });
  });

  // cycle1 is the delay of the current frame, 5, and cycle2 the cursor's own cycle: 3 for the
  // action, 2 for the movement. Without tweening all three tween fields are -1.
  it.each([
    [STAND, ACT, true, { primaryFrame: 31, nextFrame: 32, cycle1: 5, cycle2: 3 }],
    [WALK, ACT, true, { primaryFrame: 31, secondaryFrame: 21, interleave: MASKS }],
    [WALK, -1, true, { primaryFrame: 21, nextFrame: 22, cycle1: 5, cycle2: 2 }],
    [WALK, -1, false, { ...none, primaryFrame: 21 }],
  ])("middle editions: movement %i, action %i, tweened %s", (movement, action, tweened, pose) => {
    const shown = poseOf(false, movement, action, tweened).pose;
    expect(shown).toMatchObject({ ...pose, arm: "hm2", equipment: true });
  });

  it("a cursor beyond a shorter movement stays at its last frame", () => {
    // The sequence has no frames, so its last index is 0 - 1 = -1, and both cursors drop to it
    // from 1 and 2.
    const { npc, pose } = poseOf(false, EMPTY, -1);
    expect([npc.secondarySeqFrame, npc.nextSecondaryFrame, pose?.primaryFrame]).toEqual([
      -1, -1, -1,
    ]);
  });
});

describe("a player's pose", () => {
  // Sources apply from left to right, so a test's own fields win over the animation and the uid.
  const newPlayer = (movement: number, action: number, fields: Partial<Player> = {}) =>
    Object.assign(new Player(), animations(movement, action), { modelUid: 1000n }, fields);
  const poseOf = (player: Player) => ({ ...selectPlayerPose(player, { sequence }).pose });

  it("holds what the action needs, and keeps such a body apart", () => {
    const player = newPlayer(WALK, ACT);
    player.equipment[5] = 1250;
    player.equipment[3] = 1250;
    // The action's left item equals the 1250 worn and adds nothing; the right one differs by 1300
    // - 1250 = 50, which is shifted by 16 bits into the uid. A body with other items thus gets
    // another uid.
    expect(poseOf(player)).toMatchObject({
      primaryFrame: 31,
      secondaryFrame: 21,
      leftHandItem: 1250,
      rightHandItem: 1300,
      uid: 1000n + BigInt(50 << 16),
      movingSequence: true,
    });
    expect(poseOf(newPlayer(STAND, -1))).toMatchObject({ uid: 1000n, movingSequence: false });
  });

  it("reads vintage frames while a vintage action lasts, or all the time", () => {
    const player = newPlayer(WALK, ACT, { varnSeq: true });
    expect(poseOf(player)).toMatchObject({ secondaryFrame: 121 });
    // varnSeq remains true, but without an action it no longer counts, and the walk is back at 21.
    player.primarySeqId = -1;
    expect(poseOf(player)).toMatchObject({ primaryFrame: 21 });
    player.varnMovementAnims = true;
    // Asked twice, because selecting a pose must not change what the next call selects.
    expect([poseOf(player), poseOf(player)]).toMatchObject([
      { primaryFrame: 121 },
      { primaryFrame: 121 },
    ]);
    // Another weapon has brought other movements.
    player.varnMovementAnims = false;
    expect(poseOf(player)).toMatchObject({ primaryFrame: 21 });
  });

  it("in disguise shows the action alone", () => {
    const disguised = (movement: number, action: number) =>
      poseOf(newPlayer(movement, action, { npcId: 7 }));
    expect(disguised(WALK, ACT)).toMatchObject({ primaryFrame: 31, secondaryFrame: -1, cycle2: 3 });
    // With no action the movement takes the primary place, so its frame cursor, 1, shows up as
    // primaryTick.
    expect(disguised(BONES, -1)).toMatchObject({ primaryFrame: -1, skeletal: { primaryTick: 1 } });
  });
});
