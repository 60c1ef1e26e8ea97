// Reads off a player's animations which pose the body takes in this frame.
import { type NpcPose, REST_POSE } from "../definitions/models/npcModel";
import type { SequenceDefinition } from "../definitions/sequence";
import type { SequenceLookup } from "./Entity";
import { frameAt, isActing, showAction, showMovement } from "./npcPose";
import { LEFT_HAND_SLOT, type Player, RIGHT_HAND_SLOT } from "./Player";
import { PLAYER_REST_POSE, type PlayerPose, type PlayerPoseResult } from "./playerModel";

export interface PlayerPoseContext {
  readonly sequence: SequenceLookup;
  /** Whether frames blend into each other; they do where this is missing. */
  tweening?(): boolean;
}

/** How far the change of a held item is shifted within 32 bits before it changes the body's key. */
const LEFT_HAND_SHIFT = 8;
const RIGHT_HAND_SHIFT = 16;

/** The poses of the player that is being drawn: each selection fills one of them anew. */
const body: PlayerPose = { ...PLAYER_REST_POSE };
const disguise: NpcPose = { ...REST_POSE };
const bodyResult: PlayerPoseResult = { kind: "body", pose: body };
const disguiseResult = { kind: "npc" as const, npcId: -1, pose: disguise };

/** The answer holds until the next pose is selected. */
export function selectPlayerPose(player: Player, context: PlayerPoseContext): PlayerPoseResult {
  updateSequenceSpace(player);
  if (player.npcId === -1) {
    bodyPose(player, context);
    return bodyResult;
  }
  disguisePose(player, context);
  disguiseResult.npcId = player.npcId;
  return disguiseResult;
}

/** Ids are vintage ones while a vintage action lasts, and always for those who move by them. */
function updateSequenceSpace(player: Player): void {
  const { primarySeqId, varnMovementAnims } = player;
  if (varnMovementAnims || primarySeqId === -1) player.varnSeq = varnMovementAnims;
}

function bodyPose(player: Player, { sequence, tweening }: PlayerPoseContext): void {
  const isTweened = tweening?.() ?? true;
  const { varnSeq, secondarySeqId } = player;
  Object.assign(body, PLAYER_REST_POSE);
  body.uid = player.modelUid;
  body.primarySequenceId = player.primarySeqId;
  body.varnSeq = varnSeq;
  body.movingSequence = secondarySeqId !== player.seqStand;
  const movement = secondarySeqId >= 0 ? sequence(secondarySeqId, varnSeq) : null;
  if (!isActing(player)) {
    if (movement) showMovement(body, player, movement, isTweened);
    return;
  }
  const action = sequence(player.primarySeqId, varnSeq);
  showAction(body, player, action, isTweened);
  if (body.movingSequence) body.secondaryFrame = frameAt(movement, player.secondarySeqFrame);
  if (action) holdItems(player, action);
}

/** A body with other items in its hands is kept apart from the plain one. */
function holdItems(
  { equipment }: Player,
  { leftHandItem, rightHandItem }: SequenceDefinition,
): void {
  if (leftHandItem >= 0) {
    body.leftHandItem = leftHandItem;
    changeUid((leftHandItem - equipment[LEFT_HAND_SLOT]) << LEFT_HAND_SHIFT);
  }
  if (rightHandItem >= 0) {
    body.rightHandItem = rightHandItem;
    changeUid((rightHandItem - equipment[RIGHT_HAND_SLOT]) << RIGHT_HAND_SHIFT);
  }
}

function changeUid(change: number): void {
  if (change !== 0) body.uid = BigInt.asIntN(64, body.uid + BigInt(change));
}

/** A player in an NPC's shape shows an action alone, whatever the movement. */
function disguisePose(player: Player, { sequence, tweening }: PlayerPoseContext): void {
  const isTweened = tweening?.() ?? true;
  const { varnSeq, secondarySeqId } = player;
  const acts = isActing(player);
  Object.assign(disguise, REST_POSE);
  disguise.cycle1 = 0;
  disguise.cycle2 = 0;
  disguise.currentAnimation = secondarySeqId;
  const shownId = acts ? player.primarySeqId : secondarySeqId;
  const shown = shownId >= 0 ? sequence(shownId, varnSeq) : null;
  if (shown?.isSkeletalAnimation) {
    disguise.skeletal = {
      primarySkeletalId: shown.skeletalId,
      secondarySkeletalId: -1,
      primaryTick: acts ? player.primarySeqFrame : player.secondarySeqFrame,
      secondaryTick: player.secondarySeqFrame,
      mask: shown.booleanMasks,
      secondaryIsSkeletal: false,
    };
  } else if (acts) {
    showAction(disguise, player, shown, isTweened);
  } else if (shown) {
    showMovement(disguise, player, shown, isTweened);
  }
}
