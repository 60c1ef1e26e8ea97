// One tick of an entity's movement: it walks towards the next tile of its path, follows a forced
// movement or stands, and turns to what it faces.
//
// Positions are fine units, 128 to a tile. Angles are 2048ths of a turn: 0 looks along -y, 512 along
// -x, 1024 along +y and 1536 along +x.
import { ANGLE_MASK } from "../core/trig";
import { idiv } from "../core/vmMath";
import { TILE_UNITS } from "../map/sceneSize";
import type { Entity, SequenceLookup } from "./Entity";
import type { Player } from "./Player";

export interface MovementContext {
  readonly tick: number;
  /** The world tile of scene tile (0, 0). */
  readonly baseX: number;
  readonly baseY: number;
  readonly npc: (index: number) => Position | null;
  readonly player: (index: number) => Position | null;
  readonly localPlayer: Player;
  /** The index at which `player` answers the local one. */
  readonly localPlayerIndex: number;
  /** The server's index of the local player, -1 until it is known. */
  readonly facePlayerId: number;
  readonly sequence: SequenceLookup;
}

type Position = Pick<Entity, "x" | "y">;

/** Where entities may be: tiles 1 to 102, and for the local player tiles 12 to 91. */
const SCENE_MIN = 128;
const SCENE_MAX = 13184;
const LOCAL_MIN = 1536;
const LOCAL_MAX = 11776;

const BASE_STEP = 4;
const TURNING_STEP = 2;
/** What is further away than this is jumped to. */
const JUMP_DISTANCE = 2 * TILE_UNITS;

const NO_ANIMATION = 65535;
/** From here on, the index of an interaction target is a player's. */
const PLAYER_TARGETS = 32768;

const HALF_TURN = 1024;
const FULL_TURN = 2048;
/** Slightly short of 1024 / pi. */
const ANGLES_PER_RADIAN = 325.949;

/** By the signs of the way along x and y, each plus 1. */
const WALK_FACINGS = [256, 512, 768, 0, 0, 1024, 1792, 1536, 1280];
const FORCED_FACINGS: readonly (number | undefined)[] = [1024, 1536, 0, 512];

export function updateEntityMovement(entity: Entity, context: MovementContext): void {
  const { tick } = context;
  if (isOutside(entity, SCENE_MIN, SCENE_MAX)) snapToTile(entity);
  if (entity === context.localPlayer && isOutside(entity, LOCAL_MIN, LOCAL_MAX)) {
    snapToTile(entity);
  }
  if (entity.forcedStartTick > tick) updateEntityPos(entity, tick);
  else if (entity.forcedEndTick >= tick) updateEntityFace(entity, context);
  else processWalkingStep(entity, context);
  appendFocusDest(entity, context);
}

const isOutside = ({ x, y }: Position, min: number, max: number): boolean =>
  x < min || y < min || x >= max || y >= max;

/** The middle of an entity that stands on a tile. */
const fine = (tile: number, size: number): number => tile * TILE_UNITS + size * (TILE_UNITS / 2);

/** Puts it on the newest tile of its path, and ends all that it was doing. */
function snapToTile(entity: Entity): void {
  entity.primarySeqId = -1;
  entity.graphicId = -1;
  entity.forcedStartTick = 0;
  entity.forcedEndTick = 0;
  entity.x = fine(entity.pathX[0], entity.size);
  entity.y = fine(entity.pathY[0], entity.size);
  entity.resetPath();
}

// ── Forced movement. ──

/** Goes to where the forced movement starts, in the time that is left until then. */
function updateEntityPos(entity: Entity, tick: number): void {
  const { size, forcedStartX, forcedStartY } = entity;
  const remaining = entity.forcedStartTick - tick;
  entity.x += idiv(fine(forcedStartX, size) - entity.x, remaining);
  entity.y += idiv(fine(forcedStartY, size) - entity.y, remaining);
  entity.stallCycles = 0;
  faceForcedDirection(entity);
}

/** Follows the forced movement, in steps that fit the frames of the action under way. */
function updateEntityFace(entity: Entity, context: MovementContext): void {
  const { size, forcedStartTick, forcedEndTick } = entity;
  if (forcedEndTick === context.tick || !isMidFrame(entity, context)) {
    const duration = Math.max(1, forcedEndTick - forcedStartTick);
    const left = forcedEndTick - context.tick;
    const startX = fine(entity.forcedStartX, size);
    const startY = fine(entity.forcedStartY, size);
    const endX = fine(entity.forcedEndX, size);
    const endY = fine(entity.forcedEndY, size);
    entity.x = idiv(startX * left + endX * (duration - left), duration);
    entity.y = idiv(startY * left + endY * (duration - left), duration);
  }
  entity.stallCycles = 0;
  faceForcedDirection(entity);
  entity.orientation = entity.turnDirection;
}

function isMidFrame(entity: Entity, { sequence }: MovementContext): boolean {
  if (entity.primarySeqId === -1 || entity.primarySeqDelay !== 0) return false;
  const action = sequence(entity.primarySeqId, entity.varnSeq);
  // Bones move on every tick.
  if (action === null || action.isSkeletalAnimation) return false;
  return entity.primarySeqCycle + 1 <= action.getFrameLength(entity.primarySeqFrame);
}

function faceForcedDirection(entity: Entity): void {
  entity.turnDirection = FORCED_FACINGS[entity.forcedDirection] ?? entity.turnDirection;
}

// ── Walking. ──

function processWalkingStep(entity: Entity, context: MovementContext): void {
  entity.secondarySeqId = entity.seqStand;
  if (entity.pathLength === 0) {
    entity.stallCycles = 0;
    // A path that overflowed has lost steps without their being walked.
    entity.remainingSteps = 0;
    return;
  }
  if (isHeldByAction(entity, context)) {
    entity.stallCycles++;
    return;
  }
  const step = entity.pathLength - 1;
  const nextX = fine(entity.pathX[step], entity.size);
  const nextY = fine(entity.pathY[step], entity.size);
  const wayX = nextX - entity.x;
  const wayY = nextY - entity.y;
  if (Math.abs(wayX) > JUMP_DISTANCE || Math.abs(wayY) > JUMP_DISTANCE) {
    entity.x = nextX;
    entity.y = nextY;
    return;
  }
  entity.turnDirection = WALK_FACINGS[(Math.sign(wayX) + 1) * 3 + Math.sign(wayY) + 1];
  entity.secondarySeqId = movementAnimation(entity);
  const speed = walkingSpeed(entity);
  if (speed >= 2 * BASE_STEP && entity.secondarySeqId === entity.seqWalk && entity.seqRun !== -1) {
    entity.secondarySeqId = entity.seqRun;
  }
  entity.x += clamp(wayX, speed);
  entity.y += clamp(wayY, speed);
  if (entity.x === nextX && entity.y === nextY) {
    entity.pathLength--;
    if (entity.remainingSteps > 0) entity.remainingSteps--;
  }
}

function isHeldByAction(entity: Entity, { sequence }: MovementContext): boolean {
  if (entity.primarySeqId === -1 || entity.primarySeqDelay !== 0) return false;
  const action = sequence(entity.primarySeqId, entity.varnSeq);
  if (action === null) return false;
  return (entity.remainingSteps > 0 ? action.moveStyle : action.idleStyle) === 0;
}

function movementAnimation(entity: Entity): number {
  const swing = swingOf(entity);
  let animation = entity.seqTurnAround;
  if (swing >= -256 && swing <= 256) animation = entity.seqWalk;
  else if (swing > 256 && swing < 768) animation = entity.seqTurnRight;
  else if (swing >= -768 && swing < -256) animation = entity.seqTurnLeft;
  return animation === -1 || animation === NO_ANIMATION ? entity.seqWalk : animation;
}

/** How far it has yet to turn, from -1023 to 1024. */
function swingOf({ turnDirection, orientation }: Entity): number {
  const swing = (turnDirection - orientation) & ANGLE_MASK;
  return swing > HALF_TURN ? swing - FULL_TURN : swing;
}

/** The further behind it is, the faster it goes. */
function walkingSpeed(entity: Entity): number {
  const { pathLength } = entity;
  let speed = BASE_STEP;
  const isTurning = entity.orientation !== entity.turnDirection && entity.turnSpeed !== 0;
  if (isTurning && entity.interactingEntity === -1) speed = TURNING_STEP;
  if (pathLength > 2) speed = 6;
  if (pathLength > 3) speed = 8;
  if (entity.stallCycles > 0 && pathLength > 1) {
    speed = 8;
    entity.stallCycles--;
  }
  return entity.pathRun[pathLength - 1] === 1 ? speed * 2 : speed;
}

const clamp = (way: number, speed: number): number => Math.max(-speed, Math.min(way, speed));

// ── Turning. ──

function appendFocusDest(entity: Entity, context: MovementContext): void {
  if (entity.turnSpeed === 0) return;
  const target = interactionTarget(entity, context);
  if (target !== null) faceTowards(entity, entity.x - target.x, entity.y - target.y);
  facePoint(entity, context);
  const swing = swingOf(entity);
  if (swing === 0) return;
  const turn = Math.abs(swing) < entity.turnSpeed ? swing : Math.sign(swing) * entity.turnSpeed;
  entity.orientation = (entity.orientation + turn) & ANGLE_MASK;
  if (entity.secondarySeqId === entity.seqStand && entity.orientation !== entity.turnDirection) {
    entity.secondarySeqId = entity.seqTurn === -1 ? entity.seqWalk : entity.seqTurn;
  }
}

function interactionTarget(
  { interactingEntity }: Entity,
  { npc, player, facePlayerId, localPlayerIndex }: MovementContext,
): Position | null {
  if (interactingEntity === -1) return null;
  if (interactingEntity < PLAYER_TARGETS) return npc(interactingEntity);
  const index = interactingEntity - PLAYER_TARGETS;
  return player(index === facePlayerId ? localPlayerIndex : index);
}

/** A point to be faced waits while the entity walks, and is faced once. */
function facePoint(entity: Entity, { baseX, baseY }: MovementContext): void {
  const { faceX, faceY } = entity;
  if ((faceX === 0 && faceY === 0) || (entity.pathLength !== 0 && entity.stallCycles === 0)) return;
  const halfTile = TILE_UNITS / 2;
  faceTowards(
    entity,
    entity.x - (faceX - 2 * baseX) * halfTile,
    entity.y - (faceY - 2 * baseY) * halfTile,
  );
  entity.faceX = 0;
  entity.faceY = 0;
}

/** The way leads from the target to the entity. */
function faceTowards(entity: Entity, wayX: number, wayY: number): void {
  if (wayX === 0 && wayY === 0) return;
  entity.turnDirection = Math.trunc(Math.atan2(wayX, wayY) * ANGLES_PER_RADIAN) & ANGLE_MASK;
}
