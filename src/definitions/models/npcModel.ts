// Builds the models of NPCs: once for each type a body at rest, and for each frame its pose.

import type {
  Model,
  ModelArrivals,
  ModelFetch,
  ModelSourceFlags,
} from "../../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../../rendering/models/modelCopy";
import { light, tint } from "../../rendering/models/modelLight";
import { mergeModels } from "../../rendering/models/modelMerge";
import { retexturePairs } from "../../rendering/models/modelTexture";
import { calculateDiagonals, recolourPairs, scale } from "../../rendering/models/modelTransform";
import {
  type FrameLookup,
  type FramePose,
  type ModelEntry,
  type PoseStep,
  poseByFrames,
} from "../../rendering/models/poses/framePose";
import { createBones, newSkeleton, type Skeleton } from "../../rendering/models/poses/modelAnimate";
import { playSkeletal, playSkeletalDouble } from "../../rendering/models/poses/modelSkeletal";
import type { SkeletalFrameSet } from "../../rendering/models/poses/skeleton";
import type { NpcDefinition } from "../npc";

const FULL_SIZE = 128;
/** More changes of shape than any NPC has: a chain that goes on came back to itself. */
const MAX_MORPHS = 20;

/** What of an animation by bones shows; ids are -1 for none. */
interface SkeletalPose {
  readonly primarySkeletalId: number;
  readonly secondarySkeletalId: number;
  readonly primaryTick: number;
  readonly secondaryTick: number;
  /** The bones that the secondary animation moves. */
  readonly mask: readonly boolean[] | null;
  readonly secondaryIsSkeletal: boolean;
}

export interface NpcPose extends FramePose {
  interleave: ArrayLike<number> | null;
  /** The movement animation. */
  currentAnimation: number;
  /** Whose rules made the pose: those of the vintage edition or of the middle ones. */
  arm: "varn" | "hm2";
  skeletal: SkeletalPose | null;
  /** It asks for the body that is dressed like a player. */
  equipment: boolean;
}

export const REST_POSE: Readonly<NpcPose> = Object.freeze({
  primaryFrame: -1,
  secondaryFrame: -1,
  nextFrame: -1,
  cycle1: -1,
  cycle2: -1,
  interleave: null,
  currentAnimation: -1,
  arm: "hm2",
  skeletal: null,
  equipment: false,
});

/** Why there is no model. */
export type NpcModelMiss =
  "child" | "no-body-models" | "not-resident" | "fetch-null" | "no-parts" | "equipment-item";

export interface NpcModelPorts extends ModelFetch, ModelArrivals {
  definition(id: number): NpcDefinition | null;
  /** The number that picks the child, -1 for the default one; null when it can't be told. */
  childSlot(definition: NpcDefinition): number | null;
  readonly frame?: FrameLookup;
  skeletalFrames?(skeletalId: number): SkeletalFrameSet | null;
  /** Whether those who just stand move; they do where this is missing. */
  idleAnimations?(): boolean;
  onUnsupported?(step: PoseStep, definition: NpcDefinition, error: unknown): void;
  onMiss?(cause: NpcModelMiss, definition: NpcDefinition): void;
}

/** Bodies at rest by type, kept for good. */
export class NpcModelCache {
  /** Types with a part that is damaged or absent. Nothing will come of trying again in every frame. */
  readonly hopeless = new Set<number>();
  private readonly entries = new Map<number, ModelEntry>();

  get size(): number {
    return this.entries.size;
  }

  get(type: number): ModelEntry | null {
    return this.entries.get(type) ?? null;
  }

  put(type: number, entry: ModelEntry): void {
    this.entries.set(type, entry);
  }

  clear(): void {
    this.entries.clear();
    this.hopeless.clear();
  }
}

/** Models of the newest edition have no other flag. */
export function flagsFor({ isHm3, varnic, is718, custom }: NpcDefinition): ModelSourceFlags {
  return isHm3
    ? { varn: false, is718: false, custom: false, hm3: true }
    : { varn: varnic, is718, custom, hm3: false };
}

// ── Changes of shape. ──

/** The NPC as which one with children appears now; null for one without. */
function npcChild(definition: NpcDefinition, ports: NpcModelPorts): NpcDefinition | null {
  const { children } = definition;
  const slot = children && ports.childSlot(definition);
  if (children === null || slot === null) return null;
  const last = children.length - 1;
  const child = children[slot >= 0 && slot < last ? slot : last];
  return child === undefined || child === -1 ? null : ports.definition(child);
}

/** Null while nothing is to be seen of it. */
export function shownNpc(definition: NpcDefinition, ports: NpcModelPorts): NpcDefinition | null {
  let shown: NpcDefinition | null = definition;
  for (let morphs = 0; shown?.children && morphs < MAX_MORPHS; morphs++) {
    shown = npcChild(shown, ports);
  }
  return shown?.children ? null : shown;
}

// ── Bodies. ──

/**
 * The posed model, or null while there is none. It is the one model that all entities share: use it
 * before the next one is built.
 */
export function buildNpcModel(
  definition: NpcDefinition,
  ports: NpcModelPorts,
  cache: NpcModelCache,
  pose: Readonly<NpcPose> = REST_POSE,
): Model | null {
  const shown = shownNpc(definition, ports);
  if (shown === null) {
    ports.onMiss?.("child", definition);
    return null;
  }
  const entry = cache.get(shown.type) ?? newEntry(shown, ports, cache);
  return entry && posed(entry, shown, ports, pose);
}

function newEntry(
  definition: NpcDefinition,
  ports: NpcModelPorts,
  cache: NpcModelCache,
): ModelEntry | null {
  const { type, bodyModels, colorChange } = definition;
  const parts = cache.hopeless.has(type) ? "fetch-null" : fetchParts(bodyModels, definition, ports);
  if (typeof parts === "string") {
    // Files are only fetched once all are there, if there is anybody to tell.
    if (parts === "fetch-null" && ports.cached) cache.hopeless.add(type);
    ports.onMiss?.(parts, definition);
    return null;
  }
  if (colorChange !== null) for (const part of parts) tint(part, colorChange);
  const entry = npcBody(parts, definition);
  cache.put(type, entry);
  return entry;
}

/** The body at rest that these parts make. */
export function npcBody(parts: readonly Model[], definition: NpcDefinition): ModelEntry {
  const model = joined(parts, definition);
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  light(model, definition.ambient + 64, definition.contrast + 850, -30, -50, -30);
  return { model, skeleton };
}

/** All parts, or why they can't be had. */
function fetchParts(
  files: Int32Array | null,
  definition: NpcDefinition,
  ports: NpcModelPorts,
): Model[] | NpcModelMiss {
  if (files === null) return "no-body-models";
  const flags = flagsFor(definition);
  // Each one is asked for, so that all that are missing are on their way at once.
  const missing = files.filter((file) => ports.cached?.(file, flags) === false);
  if (missing.length > 0) return "not-resident";
  const parts: Model[] = [];
  for (const file of files) {
    const part = ports.fetch(file, flags);
    if (part === null) return "fetch-null";
    parts.push(part);
  }
  return parts.length > 0 ? parts : "no-parts";
}

function joined(parts: readonly Model[], definition: NpcDefinition): Model {
  const model = parts.length === 1 ? parts[0] : mergeModels(parts);
  recolourPairs(model, definition.oldColors, definition.newColors);
  retexturePairs(model, definition.oldTextures, definition.newTextures);
  return model;
}

// ── Poses. ──

function posed(
  { model: body, skeleton }: ModelEntry,
  definition: NpcDefinition,
  ports: NpcModelPorts,
  pose: Readonly<NpcPose>,
): Model {
  const model = entityModel;
  const isAtRest = pose.skeletal === null && pose.primaryFrame === -1 && pose.secondaryFrame === -1;
  buildSharedSequenceModel(model, body, isAtRest);
  if (pose.skeletal !== null) {
    poseByBones(model, skeleton, pose.skeletal, ports);
  } else if (ports.frame && isAnimated(definition, ports, pose)) {
    const { interleave } = pose;
    const fault = poseByFrames(model, skeleton, pose, interleave, ports.frame, definition.varnic);
    if (fault) ports.onUnsupported?.(fault.step, definition, fault.error);
  }
  scaleNpc(model, definition);
  calculateDiagonals(model);
  if (definition.size === 1) model.singleTile = true;
  return model;
}

const isAnimated = (
  definition: NpcDefinition,
  ports: NpcModelPorts,
  { arm, currentAnimation }: Readonly<NpcPose>,
): boolean =>
  arm === "varn" || currentAnimation !== definition.idle || (ports.idleAnimations?.() ?? true);

function poseByBones(
  model: Model,
  skeleton: Skeleton,
  pose: SkeletalPose,
  ports: NpcModelPorts,
): void {
  const { primaryTick, secondaryTick, mask, secondaryIsSkeletal } = pose;
  const primary = frameSet(pose.primarySkeletalId, ports);
  const secondary = frameSet(pose.secondarySkeletalId, ports);
  if (primary && secondary && secondaryIsSkeletal) {
    // biome-ignore format: side by side
    playSkeletalDouble(model, skeleton, primary, secondary, primaryTick, secondaryTick, mask, true);
  } else if (primary) {
    playSkeletal(model, skeleton, primary, primaryTick);
  } else if (secondary) {
    playSkeletal(model, skeleton, secondary, secondaryTick);
  }
}

const frameSet = (id: number, ports: NpcModelPorts): SkeletalFrameSet | null =>
  id < 0 ? null : (ports.skeletalFrames?.(id) ?? null);

/** The depth follows the width unless it has a size of its own. */
export function scaleNpc(model: Model, { scaleXZ, scaleY, scaleZ }: NpcDefinition): void {
  if (scaleXZ === FULL_SIZE && scaleY === FULL_SIZE) return;
  scale(model, scaleXZ, scaleY, scaleZ === FULL_SIZE ? scaleXZ : scaleZ);
}

// ── Heads. ──

/** The head that talks in a dialogue: a new model, not yet lit. */
export function buildNpcHeadModel(definition: NpcDefinition, ports: NpcModelPorts): Model | null {
  const shown = shownNpc(definition, ports);
  if (shown === null || shown.headModels === null) return null;
  const parts = fetchParts(shown.headModels, shown, ports);
  if (typeof parts === "string") {
    ports.onMiss?.(parts, shown);
    return null;
  }
  const head = joined(parts, shown);
  if (shown.colorChange !== null) tint(head, shown.colorChange);
  return head;
}
