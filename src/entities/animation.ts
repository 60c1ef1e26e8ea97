// One tick of an entity's animations: how it moves, the graphic that plays on it, and what it does.
import type { Entity, SequenceLookup } from "./Entity";

export interface AnimationContext {
  readonly tick: number;
  readonly sequence: SequenceLookup;
  /** The sequence that a spot animation plays. */
  readonly graphicSequence: SequenceLookup;
}

/** An animation of the entity can't be found. The others have moved on. */
export class AnimationAbandoned extends Error {
  override readonly name = "AnimationAbandoned";
}

/** While steps remain, the animation waits. */
const MOVE_STYLE_WAITS = 1;

export function updateEntityAnimation(entity: Entity, context: AnimationContext): void {
  entity.dynamic = false;
  // An action that stood still for want of another animation would hold up the walk for good.
  try {
    advanceSecondary(entity, context);
  } finally {
    try {
      advanceGraphic(entity, context);
    } finally {
      act(entity, context);
    }
  }
}

function act(entity: Entity, context: AnimationContext): void {
  if (waitsForWalk(entity, context)) {
    entity.primarySeqDelay = 1;
    return;
  }
  advancePrimary(entity, context);
  if (entity.primarySeqDelay > 0) entity.primarySeqDelay--;
}

function waitsForWalk(entity: Entity, { tick, sequence }: AnimationContext): boolean {
  if (entity.primarySeqId === -1 || entity.primarySeqDelay > 1) return false;
  if (entity.remainingSteps <= 0) return false;
  if (entity.forcedStartTick > tick || entity.forcedEndTick >= tick) return false;
  return sequence(entity.primarySeqId, entity.varnSeq)?.moveStyle === MOVE_STYLE_WAITS;
}

/** The movement animation loops for as long as the movement chooses it. */
function advanceSecondary(entity: Entity, { sequence }: AnimationContext): void {
  const id = entity.secondarySeqId;
  if (id === -1) return;
  const movement = sequence(id, entity.varnSeq);
  if (movement === null) {
    throw new AnimationAbandoned(`secondary sequence ${id} does not resolve`);
  }
  const { frameCount, skeletalLength } = movement;
  if (movement.isSkeletalAnimation) {
    entity.secondarySeqFrame++;
    if (entity.secondarySeqFrame >= skeletalLength) entity.secondarySeqFrame = 0;
    return;
  }
  entity.secondarySeqCycle++;
  if (
    entity.secondarySeqFrame < frameCount &&
    entity.secondarySeqCycle > movement.getFrameLength(entity.secondarySeqFrame)
  ) {
    entity.secondarySeqCycle = 1;
    entity.secondarySeqFrame++;
  }
  const next = entity.secondarySeqFrame + 1;
  entity.nextSecondaryFrame = next < frameCount ? next : 0;
  if (entity.secondarySeqFrame >= frameCount) {
    entity.secondarySeqFrame = 0;
    entity.secondarySeqCycle = 1;
  }
}

/** A graphic is over when it reaches its last frame. */
function advanceGraphic(entity: Entity, context: AnimationContext): void {
  const id = entity.graphicId;
  if (id === -1 || context.tick < entity.graphicCycle) return;
  entity.graphicFrame = Math.max(0, entity.graphicFrame);
  const graphic = context.graphicSequence(id, entity.varnGraphic);
  if (graphic === null) {
    // Nothing would ever end it.
    entity.graphicId = -1;
    throw new AnimationAbandoned(`spot animation ${id} has no sequence`);
  }
  if (graphic.isSkeletalAnimation) {
    entity.graphicFrame++;
    if (entity.graphicFrame >= graphic.skeletalLength) entity.graphicId = -1;
    return;
  }
  entity.graphicFrameCycle++;
  while (entity.graphicFrame < graphic.frameCount) {
    const length = graphic.getFrameLength(entity.graphicFrame);
    if (entity.graphicFrameCycle <= length) break;
    entity.graphicFrameCycle -= length;
    entity.graphicFrame++;
  }
  entity.nextGraphicFrame = entity.graphicFrame + 1;
  if (entity.nextGraphicFrame >= graphic.frameCount) entity.graphicId = -1;
}

/** An action ends after its last frame, or goes back by some frames until it has looped enough. */
function advancePrimary(entity: Entity, { sequence }: AnimationContext): void {
  const id = entity.primarySeqId;
  if (id === -1 || entity.primarySeqDelay !== 0) return;
  const action = sequence(id, entity.varnSeq);
  if (action === null) {
    // Else nothing but this would show until the next action.
    entity.primarySeqId = -1;
    throw new AnimationAbandoned(`primary sequence ${id} does not resolve`);
  }
  if (action.isSkeletalAnimation) {
    entity.primarySeqFrame++;
    if (entity.primarySeqFrame >= action.skeletalLength)
      loop(entity, action, action.skeletalLength);
    return;
  }
  const { frameCount } = action;
  entity.primarySeqCycle++;
  while (entity.primarySeqFrame < frameCount) {
    const length = action.getFrameLength(entity.primarySeqFrame);
    if (entity.primarySeqCycle <= length) break;
    entity.primarySeqCycle -= length;
    entity.primarySeqFrame++;
  }
  if (entity.primarySeqFrame >= frameCount) loop(entity, action, frameCount);
  const next = entity.primarySeqFrame + 1;
  entity.nextPrimaryFrame = next < frameCount ? next : entity.primarySeqFrame;
  entity.dynamic = action.stretches;
}

function loop(
  entity: Entity,
  { frameStep, loopCount }: { readonly frameStep: number; readonly loopCount: number },
  length: number,
): void {
  entity.primarySeqFrame -= frameStep;
  entity.animationLoops++;
  const isOver = entity.animationLoops >= loopCount;
  if (isOver || !isWithin(entity.primarySeqFrame, length)) entity.primarySeqId = -1;
}

const isWithin = (frame: number, length: number): boolean => frame >= 0 && frame < length;
