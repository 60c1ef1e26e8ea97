// What player and NPC updates share: the list of those already in sight, and how animations, graphics
// and forced movement begin. Each update has field encodings of its own, so nothing here reads those.
import type { Entity, SequenceLookup } from "../../entities/Entity";
import type { ByteBuf } from "../../io/ByteBuf";

/** What became of an entity in sight: 1 and 2 are the steps of a walk and of a run. */
const Listed = { MASK_ONLY: 0, RUNS: 2, LEAVES: 3 } as const;

/** What a repeated request does to an animation. */
const Replay = { RESTART: 1, RESET_LOOPS: 2 } as const;

export const HEALTH_BAR_TICKS = 300;

interface EntitiesInSight {
  /** By the server's index. */
  readonly entities: (Entity | null)[];
  /** The indices in sight, in the server's order. */
  readonly indices: number[];
  readonly tick: number;
  /** Takes those that a mask block follows for. */
  readonly flagged: number[];
  readonly removed: number[];
  readonly absent: (index: number) => Error;
}

/** How far a new entity stands from the local player on one axis: a signed number of so many bits. */
export const readDelta = (buf: ByteBuf, bits: number): number =>
  (buf.readBits(bits) << (32 - bits)) >> (32 - bits);

/** Reads how the first `count` entities moved. All the others have left, and so have some of these. */
export function decodeListed(buf: ByteBuf, count: number, inSight: EntitiesInSight): void {
  const { entities, indices, tick, flagged, removed, absent } = inSight;
  for (let i = count; i < indices.length; i++) removed.push(indices[i]);
  for (let i = 0; i < count; i++) {
    const index = indices[i];
    const entity = entities[index];
    if (!entity) throw absent(index);
    entity.lastSeen = tick;
    if (buf.readBits(1) === 0) continue;
    const type = buf.readBits(2);
    if (type === Listed.LEAVES) removed.push(index);
    else if (type === Listed.MASK_ONLY || readSteps(buf, entity, type)) flagged.push(index);
  }

  if (removed.length === 0) return;
  for (const index of removed) entities[index] = null;
  let kept = 0;
  for (const index of indices) if (entities[index] !== null) indices[kept++] = index;
  indices.length = kept;
}

/** One step of a walk or two of a run; answers whether a mask block follows. */
export function readSteps(buf: ByteBuf, entity: Entity, count: number): boolean {
  for (let step = 0; step < count; step++) {
    entity.moveInDirection(count === Listed.RUNS, buf.readBits(3));
  }
  return buf.readBits(1) === 1;
}

/** Ids of 16 bits have no other way to say "none". */
export const idOrNone = (id: number): number => (id === 0xffff ? -1 : id);

/** Asks for an animation, which may have to give way to the one under way; -1 stops that. */
export function applyAnimation(
  entity: Entity,
  requested: number,
  delay: number,
  sequence: SequenceLookup | undefined,
): void {
  const { primarySeqId: current, varnSeq } = entity;
  if (requested !== -1 && current !== -1) {
    const next = sequence?.(requested, varnSeq);
    if (requested === current) {
      const replayMode = next?.replayMode ?? Replay.RESET_LOOPS;
      if (replayMode === Replay.RESTART) restart(entity, requested, delay);
      else if (replayMode === Replay.RESET_LOOPS) entity.animationLoops = 0;
      return;
    }
    const priority = next?.forcedPriority ?? 0;
    if (priority < (sequence?.(current, varnSeq)?.forcedPriority ?? 0)) return;
  }
  restart(entity, requested, delay);
  entity.remainingSteps = entity.pathLength;
}

/** Starts the animation of a forced movement, whatever is under way. */
export function beginForcedMovement(entity: Entity, animation: number): void {
  restart(entity, animation, 0);
  entity.resetPath();
}

function restart(entity: Entity, animation: number, delay: number): void {
  entity.primarySeqId = animation;
  entity.primarySeqFrame = 0;
  entity.primarySeqCycle = 0;
  entity.primarySeqDelay = delay;
  entity.animationLoops = 0;
}

/** Shows a spot animation. Its height and its delay share one number. */
export function beginGraphic(
  entity: Entity,
  id: number,
  heightAndDelay: number,
  tick: number,
): void {
  const delay = heightAndDelay & 0xffff;
  entity.graphicId = idOrNone(id);
  entity.graphicHeight = heightAndDelay >> 16;
  entity.graphicCycle = tick + delay;
  entity.graphicFrame = delay > 0 ? -1 : 0;
  entity.graphicFrameCycle = 0;
}
