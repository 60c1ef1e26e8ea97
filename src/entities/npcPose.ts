// Reads off an NPC's animations which pose its model takes in this frame.

import { type NpcPose, REST_POSE } from "../definitions/models/npcModel";
import type { NpcDefinition } from "../definitions/npc";
import type { SequenceDefinition } from "../definitions/sequence";
import type { FramePose } from "../rendering/models/poses/framePose";
import type { Entity, SequenceLookup } from "./Entity";
import type { Npc } from "./Npc";

export interface NpcPoseContext {
  readonly sequence: SequenceLookup;
  /** Whether frames blend into each other; they do where this is missing. */
  tweening?(): boolean;
  /** Whether the NPC is dressed like a player. */
  hasEquipmentNpc?(definition: NpcDefinition): boolean;
  /** Told whenever a pose asks for that body. */
  onEquipment?(definition: NpcDefinition): void;
}

type Sequence = SequenceDefinition | null;

/** The pose of the NPC that is being drawn: each selection fills it anew. */
const current: NpcPose = { ...REST_POSE };

/** Null for an NPC that isn't known yet. The answer holds until the next pose is selected. */
export function selectNpcPose(npc: Npc, context: NpcPoseContext): NpcPose | null {
  const { definition } = npc;
  if (definition === null) return null;
  npc.varnSeq = definition.varnic;
  return (definition.varnic ? varnPose : hm2Pose)(npc, definition, context);
}

/** An NPC of the vintage edition: animations by frames or by bones, which don't blend. */
function varnPose(npc: Npc, definition: NpcDefinition, context: NpcPoseContext): NpcPose {
  const pose = Object.assign(current, REST_POSE);
  pose.arm = "varn";
  pose.currentAnimation = npc.secondarySeqId;
  const moves = npc.secondarySeqId >= 0;
  const movement = moves ? context.sequence(npc.secondarySeqId, true) : null;
  if (isActing(npc)) {
    actVintage(pose, npc, context.sequence(npc.primarySeqId, true), movement);
    return pose;
  }
  if (movement?.isSkeletalAnimation) {
    pose.skeletal = {
      primarySkeletalId: -1,
      secondarySkeletalId: movement.skeletalId,
      primaryTick: npc.primarySeqFrame,
      secondaryTick: npc.secondarySeqFrame,
      mask: null,
      secondaryIsSkeletal: true,
    };
    return pose;
  }
  pose.primaryFrame = frameAt(movement, npc.secondarySeqFrame);
  askForEquipment(pose, definition, context);
  return pose;
}

function actVintage(pose: NpcPose, npc: Npc, action: Sequence, movement: Sequence): void {
  const mixed = npc.secondarySeqId === npc.seqStand ? null : movement;
  const isMixedByBones = mixed?.isSkeletalAnimation ?? false;
  if (!isMixedByBones) pose.secondaryFrame = frameAt(mixed, npc.secondarySeqFrame);
  pose.interleave = action?.masks ?? null;
  if (!action?.isSkeletalAnimation) {
    pose.primaryFrame = frameAt(action, npc.primarySeqFrame);
    return;
  }
  pose.skeletal = {
    primarySkeletalId: action.skeletalId,
    secondarySkeletalId: isMixedByBones ? (mixed?.skeletalId ?? -1) : -1,
    primaryTick: npc.primarySeqFrame,
    secondaryTick: npc.secondarySeqFrame,
    mask: action.booleanMasks,
    secondaryIsSkeletal: isMixedByBones,
  };
}

/** An NPC of the middle editions: animations by frames, which blend into each other. */
function hm2Pose(npc: Npc, definition: NpcDefinition, context: NpcPoseContext): NpcPose {
  const pose = Object.assign(current, REST_POSE);
  pose.currentAnimation = npc.secondarySeqId;
  const isTweened = context.tweening?.() ?? true;
  const movement = npc.secondarySeqId >= 0 ? context.sequence(npc.secondarySeqId, false) : null;
  if (isActing(npc)) {
    const action = context.sequence(npc.primarySeqId, false);
    showAction(pose, npc, action, isTweened);
    if (npc.secondarySeqId !== npc.seqStand) {
      pose.secondaryFrame = frameAt(movement, npc.secondarySeqFrame);
    }
    pose.interleave = action?.masks ?? null;
  } else if (movement?.primaryFrameIds) {
    // The frames may be those of a longer movement that went before.
    const last = movement.primaryFrameIds.length - 1;
    npc.secondarySeqFrame = Math.min(npc.secondarySeqFrame, last);
    npc.nextSecondaryFrame = Math.min(npc.nextSecondaryFrame, last);
    showMovement(pose, npc, movement, isTweened);
  }
  askForEquipment(pose, definition, context);
  return pose;
}

function askForEquipment(pose: NpcPose, definition: NpcDefinition, context: NpcPoseContext): void {
  if (!context.hasEquipmentNpc?.(definition)) return;
  pose.equipment = true;
  context.onEquipment?.(definition);
}

// ── What players' poses read in the same way. ──

/** An action whose delay has passed. */
export const isActing = ({ primarySeqId, primarySeqDelay }: Entity): boolean =>
  primarySeqId >= 0 && primarySeqDelay === 0;

export const frameAt = (sequence: Sequence, cursor: number): number =>
  sequence?.primaryFrameIds?.[cursor] ?? -1;

const delayAt = (sequence: Sequence, cursor: number): number => sequence?.delays?.[cursor] ?? -1;

/** Shows the action's frame, on its way to the next one. */
export function showAction(
  pose: FramePose,
  entity: Entity,
  action: Sequence,
  isTweened: boolean,
): void {
  pose.primaryFrame = frameAt(action, entity.primarySeqFrame);
  if (!isTweened || entity.nextPrimaryFrame === -1) return;
  pose.nextFrame = frameAt(action, entity.nextPrimaryFrame);
  pose.cycle1 = delayAt(action, entity.primarySeqFrame);
  pose.cycle2 = entity.primarySeqCycle;
}

/** Shows the movement's frame, on its way to the next one. */
export function showMovement(
  pose: FramePose,
  entity: Entity,
  movement: Sequence,
  isTweened: boolean,
): void {
  pose.primaryFrame = frameAt(movement, entity.secondarySeqFrame);
  if (!isTweened || entity.nextSecondaryFrame === -1) return;
  pose.nextFrame = frameAt(movement, entity.nextSecondaryFrame);
  pose.cycle1 = delayAt(movement, entity.secondarySeqFrame);
  pose.cycle2 = entity.secondarySeqCycle;
}
