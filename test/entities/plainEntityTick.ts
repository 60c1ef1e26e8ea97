// An entity's tick as the rules put it, one after the other and with angles that never go below 0.
import type { SequenceDefinition } from "../../src/definitions/sequence";
import type { AnimationContext } from "../../src/entities/animation";
import type { Entity } from "../../src/entities/Entity";
import type { MovementContext } from "../../src/entities/movement";

type Point = readonly [x: number, y: number];

/**
 * Turns a tile into fine units at the centre of the entity. On tile 50, size 1 gives 6464 and size
 * 2 gives 6528, the corner between its four tiles.
 */
const middleOf = (e: Entity, x: number, y: number): Point => [
  x * 128 + e.size * 64,
  y * 128 + e.size * 64,
];

/**
 * Moves the entity by one tick. Depending on the tick it approaches the start of a forced
 * movement, follows it, or walks. Turning comes last in each case, because it reads the direction
 * and the movement sequence set before.
 */
export function plainMovement(e: Entity, context: MovementContext, isLocal: boolean): void {
  const isWithin = (low: number, high: number) =>
    [e.x, e.y].every((value) => value >= low && value < high);
  // The bounds are tiles 1 to 103, and 12 to 92 for the local player. Snapping also clears the
  // forced ticks, so the branches below then see no forced movement.
  if (!isWithin(128, 13184)) snap(e);
  if (isLocal && !isWithin(1536, 11776)) snap(e);

  const { tick } = context;
  if (tick < e.forcedStartTick) {
    const [x, y] = middleOf(e, e.forcedStartX, e.forcedStartY);
    // Divides what is left of the way by the ticks that are left. 100 units with 4 ticks to go
    // give 25, and in the last tick the divisor is 1, so nothing lost in rounding remains.
    e.x += Math.trunc((x - e.x) / (e.forcedStartTick - tick));
    e.y += Math.trunc((y - e.y) / (e.forcedStartTick - tick));
    e.stallCycles = 0;
    faceForced(e);
  } else if (tick <= e.forcedEndTick) {
    const action = e.primarySeqId === -1 ? null : context.sequence(e.primarySeqId, e.varnSeq);
    // While the action stays on its current frame the position is held, so the entity advances
    // along with the frames. The final tick sets the position regardless, so that it arrives.
    const waits =
      action !== null &&
      action.skeletalId < 0 &&
      e.primarySeqDelay === 0 &&
      e.primarySeqCycle + 1 <= action.getFrameLength(e.primarySeqFrame);
    if (!waits || tick === e.forcedEndTick) {
      const start = middleOf(e, e.forcedStartX, e.forcedStartY);
      const end = middleOf(e, e.forcedEndX, e.forcedEndY);
      const whole = e.forcedEndTick - e.forcedStartTick;
      const gone = tick - e.forcedStartTick;
      // A movement without length would divide by 0, so it goes straight to its end. Otherwise the
      // two ends are weighted: from 6464 to 6976, after 4 of 8 ticks, gives 6720.
      const at = (axis: 0 | 1) =>
        whole === 0
          ? end[axis]
          : Math.trunc((start[axis] * (whole - gone) + end[axis] * gone) / whole);
      [e.x, e.y] = [at(0), at(1)];
    }
    e.stallCycles = 0;
    faceForced(e);
    e.orientation = e.turnDirection;
  } else {
    walk(e, context);
  }
  turn(e, context);
}

/**
 * Puts the entity on its newest step and drops the action, graphic, forced movement and path that
 * led elsewhere.
 */
function snap(e: Entity): void {
  e.primarySeqId = e.graphicId = -1;
  e.forcedStartTick = e.forcedEndTick = 0;
  [e.x, e.y] = middleOf(e, e.pathX[0], e.pathY[0]);
  e.pathLength = e.remainingSteps = 0;
}

/**
 * A full turn is 2048: 0 looks towards smaller y, 512 smaller x, 1024 larger y and 1536 larger x.
 * Other directions leave the angle as it was.
 */
function faceForced(e: Entity): void {
  if (e.forcedDirection === 0) e.turnDirection = 1024;
  if (e.forcedDirection === 1) e.turnDirection = 1536;
  if (e.forcedDirection === 2) e.turnDirection = 0;
  if (e.forcedDirection === 3) e.turnDirection = 512;
}

/**
 * Takes the entity towards its oldest queued step. It starts out with the standing animation,
 * which remains whenever the method returns before choosing another.
 */
function walk(e: Entity, context: MovementContext): void {
  e.secondarySeqId = e.seqStand;
  if (e.pathLength === 0) {
    e.stallCycles = e.remainingSteps = 0;
    return;
  }
  const action = e.primarySeqId === -1 ? null : context.sequence(e.primarySeqId, e.varnSeq);
  if (action !== null && e.primarySeqDelay === 0) {
    // moveStyle decides while steps from before the action remain, idleStyle after that. Each tick
    // held is counted in stallCycles and made up for below with a higher speed.
    const holds =
      (e.remainingSteps > 0 && action.moveStyle === 0) ||
      (e.remainingSteps <= 0 && action.idleStyle === 0);
    if (holds) {
      e.stallCycles += 1;
      return;
    }
  }
  const step = e.pathLength - 1;
  const [x, y] = middleOf(e, e.pathX[step], e.pathY[step]);
  // More than two tiles away, the entity jumps. The step stays queued and is taken off in the next
  // tick, when no distance is left.
  if (x - e.x > 256 || e.x - x > 256 || y - e.y > 256 || e.y - y > 256) {
    [e.x, e.y] = [x, y];
    return;
  }
  if (e.x < x) e.turnDirection = e.y < y ? 1280 : e.y > y ? 1792 : 1536;
  else if (e.x > x) e.turnDirection = e.y < y ? 768 : e.y > y ? 256 : 512;
  else e.turnDirection = e.y < y ? 1024 : 0;

  // Brings the difference into -1023 to 1024, so its sign tells the shorter way. From 1792 to 256
  // it is 512, which picks seqTurnRight.
  let swing = (e.turnDirection - e.orientation + 2048) % 2048;
  if (swing > 1024) swing -= 2048;
  let animation = e.seqTurnAround;
  if (swing >= -256 && swing <= 256) animation = e.seqWalk;
  else if (swing >= 256 && swing < 768) animation = e.seqTurnRight;
  else if (swing >= -768 && swing <= -256) animation = e.seqTurnLeft;
  e.secondarySeqId = animation === -1 || animation === 65535 ? e.seqWalk : animation;

  let speed = 4;
  if (e.orientation !== e.turnDirection && e.interactingEntity === -1 && e.turnSpeed !== 0) {
    speed = 2;
  }
  // A longer queue is walked faster to catch up. Four steps give 8, doubled to 16 when running, so
  // a tile takes 8 ticks instead of 32.
  if (e.pathLength > 2) speed = 6;
  if (e.pathLength > 3) speed = 8;
  if (e.stallCycles > 0 && e.pathLength > 1) {
    speed = 8;
    e.stallCycles -= 1;
  }
  if (e.pathRun[step] !== 0) speed *= 2;
  if (speed >= 8 && e.secondarySeqId === e.seqWalk && e.seqRun !== -1) e.secondarySeqId = e.seqRun;
  // Single units keep each axis from passing its goal, and make a diagonal step as quick as a
  // straight one.
  for (let moved = 0; moved < speed; moved++) {
    if (e.x !== x) e.x += e.x < x ? 1 : -1;
    if (e.y !== y) e.y += e.y < y ? 1 : -1;
  }
  if (e.x === x && e.y === y) {
    e.pathLength -= 1;
    if (e.remainingSteps > 0) e.remainingSteps -= 1;
  }
}

/**
 * Turns by at most turnSpeed. A point to face is read after the entity's target and so overrides
 * it.
 */
function turn(e: Entity, context: MovementContext): void {
  if (e.turnSpeed === 0) return;
  const face = (x: number, y: number) => {
    if (e.x === x && e.y === y) return;
    // 325.949 is about 2048 / 2π. Cutting off the fraction matters: a point straight towards
    // larger x gives -511, hence 1537 and not 1536.
    const angle = Math.trunc(Math.atan2(e.x - x, e.y - y) * 325.949);
    e.turnDirection = angle < 0 ? angle + 2048 : angle;
  };
  const target = e.interactingEntity;
  if (target !== -1 && target < 32768) {
    const npc = context.npc(target);
    if (npc) face(npc.x, npc.y);
  }
  if (target >= 32768) {
    const player = context.player(target - 32768 === context.facePlayerId ? 2047 : target - 32768);
    if (player) face(player.x, player.y);
  }
  // The point waits until the entity stands or is held, and is then used up. Both values at 0 mean
  // that there is none.
  if ((e.faceX !== 0 || e.faceY !== 0) && (e.pathLength === 0 || e.stallCycles > 0)) {
    face((e.faceX - context.baseX * 2) * 64, (e.faceY - context.baseY * 2) * 64);
    e.faceX = e.faceY = 0;
  }
  const swing = (e.turnDirection - e.orientation + 2048) % 2048;
  if (swing === 0) return;
  // Closer than one turn, it takes the exact angle instead of swinging past it. With a speed of
  // 32, a swing of 2040 counts as 8 the other way.
  if (swing < e.turnSpeed || swing > 2048 - e.turnSpeed) e.orientation = e.turnDirection;
  else if (swing > 1024) e.orientation -= e.turnSpeed;
  else e.orientation += e.turnSpeed;
  e.orientation = (e.orientation + 2048) % 2048;
  if (e.secondarySeqId === e.seqStand && e.orientation !== e.turnDirection) {
    e.secondarySeqId = e.seqTurn === -1 ? e.seqWalk : e.seqTurn;
  }
}

// ── Animation. ──

/** Answers what can't be found, null when all can. */
export function plainAnimation(e: Entity, context: AnimationContext): string | null {
  // Only advanceAction can set this again, so it stays false on every earlier return.
  e.dynamic = false;
  // Keeps the latest failure while the remaining parts still advance: a graphic replaces a
  // movement sequence, and an action replaces both.
  let missing: string | null = null;
  if (e.secondarySeqId !== -1) {
    const movement = context.sequence(e.secondarySeqId, e.varnSeq);
    if (movement) advanceMovement(e, movement);
    else missing = `secondary sequence ${e.secondarySeqId} does not resolve`;
  }
  if (e.graphicId !== -1 && context.tick >= e.graphicCycle) {
    if (e.graphicFrame < 0) e.graphicFrame = 0;
    const graphic = context.graphicSequence(e.graphicId, e.varnGraphic);
    if (graphic) advanceGraphic(e, graphic);
    else {
      missing = `spot animation ${e.graphicId} has no sequence`;
      e.graphicId = -1;
    }
  }
  if (e.primarySeqId !== -1 && e.primarySeqDelay <= 1) {
    const action = context.sequence(e.primarySeqId, e.varnSeq);
    const isForced = e.forcedStartTick > context.tick || e.forcedEndTick >= context.tick;
    // Holds the action at a delay of 1 until the earlier steps are walked. The delay then runs out
    // in one tick, and the action starts in the next.
    if (action?.moveStyle === 1 && e.remainingSteps > 0 && !isForced) {
      e.primarySeqDelay = 1;
      return missing;
    }
  }
  if (e.primarySeqId !== -1 && e.primarySeqDelay === 0) {
    const action = context.sequence(e.primarySeqId, e.varnSeq);
    if (!action) {
      const id = e.primarySeqId;
      e.primarySeqId = -1;
      return `primary sequence ${id} does not resolve`;
    }
    advanceAction(e, action);
  }
  if (e.primarySeqDelay > 0) e.primarySeqDelay -= 1;
  return missing;
}

function advanceMovement(e: Entity, movement: SequenceDefinition): void {
  if (movement.skeletalId >= 0) {
    e.secondarySeqFrame += 1;
    const length = movement.rangeEnd - movement.rangeBegin;
    if (e.secondarySeqFrame >= length) e.secondarySeqFrame = 0;
    return;
  }
  e.secondarySeqCycle += 1;
  const { frameCount } = movement;
  if (e.secondarySeqFrame < frameCount) {
    if (e.secondarySeqCycle > movement.getFrameLength(e.secondarySeqFrame)) {
      e.secondarySeqFrame += 1;
      e.secondarySeqCycle = 1;
    }
  }
  // Taken before the wrap below, so in the tick when the frame returns to 0 the next frame is 0 as
  // well.
  e.nextSecondaryFrame = e.secondarySeqFrame + 1 >= frameCount ? 0 : e.secondarySeqFrame + 1;
  if (e.secondarySeqFrame >= frameCount) {
    e.secondarySeqFrame = 0;
    e.secondarySeqCycle = 1;
  }
}

function advanceGraphic(e: Entity, graphic: SequenceDefinition): void {
  if (graphic.skeletalId >= 0) {
    e.graphicFrame += 1;
    if (e.graphicFrame >= graphic.rangeEnd - graphic.rangeBegin) e.graphicId = -1;
    return;
  }
  e.graphicFrameCycle += 1;
  const { frameCount } = graphic;
  // Carries leftover cycles over, so one tick can pass several short frames.
  while (
    e.graphicFrame < frameCount &&
    e.graphicFrameCycle > graphic.getFrameLength(e.graphicFrame)
  ) {
    e.graphicFrameCycle -= graphic.getFrameLength(e.graphicFrame);
    e.graphicFrame += 1;
  }
  if (e.graphicFrame >= frameCount) e.graphicId = -1;
  e.nextGraphicFrame = e.graphicFrame + 1;
  // Ends the graphic on reaching its last frame; one with a single frame ends in its first tick.
  if (e.nextGraphicFrame >= frameCount) e.graphicId = -1;
}

function advanceAction(e: Entity, action: SequenceDefinition): void {
  const isSkeletal = action.skeletalId >= 0;
  const length = isSkeletal ? action.rangeEnd - action.rangeBegin : action.frameCount;
  if (isSkeletal) {
    e.primarySeqFrame += 1;
  } else {
    e.primarySeqCycle += 1;
    while (
      e.primarySeqFrame < length &&
      e.primarySeqCycle > action.getFrameLength(e.primarySeqFrame)
    ) {
      e.primarySeqCycle -= action.getFrameLength(e.primarySeqFrame);
      e.primarySeqFrame += 1;
    }
  }
  if (e.primarySeqFrame >= length) {
    // Steps back from the end to repeat: with 6 frames and a step of 2, frames 4 and 5 play again.
    // A step that lands outside the sequence ends the action, whatever loopCount allows.
    e.primarySeqFrame -= action.frameStep;
    e.animationLoops += 1;
    const isOutside = e.primarySeqFrame < 0 || e.primarySeqFrame >= length;
    if (e.animationLoops >= action.loopCount || isOutside) e.primarySeqId = -1;
  }
  if (isSkeletal) return;
  e.nextPrimaryFrame = e.primarySeqFrame + 1;
  if (e.nextPrimaryFrame >= length) e.nextPrimaryFrame = e.primarySeqFrame;
  e.dynamic = action.stretches;
}
