// Builds the models of locs, the things that stand on the map.
import type { ObjectDefinition } from "../definitions/object";
import type { SeqFrame } from "../definitions/seqFrame";
import type { SequenceDefinition } from "../definitions/sequence";
import { type SkeletalFrameSet, SkeletonError } from "../definitions/skeleton";
import type { Model } from "./model";
import { applyFrame, createBones, newSkeleton } from "./modelAnimate";
import { copyForContour, copyModel, type ModelCopyFlags } from "./modelCopy";
import { light } from "./modelLight";
import { mergeModels } from "./modelMerge";
import { playSkeletal } from "./modelSkeletal";
import { retexturePairs } from "./modelTexture";
import {
  mirror,
  move,
  normalise,
  recolourAll,
  recolourPairs,
  rotate90,
  rotate180,
  rotate270,
  rotateX,
  rotateY,
  scale,
  setAlpha,
} from "./modelTransform";

/** Placement types, as far as they matter here. */
const WALL_CORNER = 2;
const WALL_DECORATION = 4;
const SCENERY = 10;
/** Faces above this one are the diagonal forms of a placement. */
const LAST_STRAIGHT_FACE = 3;

/** In place of a frame: the loc stands still. */
const STILL = -1;
const UNSET = -1;
const FULL_SIZE = 128;

const MIRROR_KEY_OFFSET = 200000;
/** Ids mean other things in each edition, so the keys of an edition have a range of their own. */
const EDITION_KEYS = 2 ** 32;
const Edition = { VINTAGE: 0, MIDDLE: 1, NEWER_BUILD: 2, CUSTOM: 3 } as const;

const LIGHT_AMBIENT_BASE = 64;
const LIGHT_CONTRAST_BASE = 768;
const LIGHT_CONTRAST_STEP = 5;
const LIGHT_X = -30;
const LIGHT_Y = -150;
const LIGHT_Z = -30;

/** Keeps what was built, for good: the models of locs by frame and key, and the parts they are made of. */
export class ObjectModelCache {
  readonly children = new Map<number, Model>();
  private readonly parents = new Map<number, Map<number, Model>>();

  parent(frameId: number, key: number): Model | undefined {
    return this.parents.get(frameId)?.get(key);
  }

  setParent(frameId: number, key: number, model: Model): void {
    const models = this.parents.get(frameId);
    if (models) models.set(key, model);
    else this.parents.set(frameId, new Map([[key, model]]));
  }

  clear(): void {
    this.children.clear();
    this.parents.clear();
  }
}

export interface ObjectModelPorts {
  /** A part, decoded anew on each call, since it will be changed. */
  fetch(modelId: number, definition: ObjectDefinition): Model | null;
  frame?(frameId: number, varnic: boolean): SeqFrame | null;
  skeleton?(skeletalId: number): SkeletalFrameSet | null;
  /** Whether locs move at all; they do where this is missing. */
  idleAnimations?(): boolean;
  /** Fits a model to the ground under its centre and answers it, or another one. */
  contour?(
    model: Model,
    definition: ObjectDefinition,
    x: number,
    height: number,
    y: number,
    plane: number,
  ): Model;
  onContourError?(definition: ObjectDefinition, error: unknown): void;
}

/**
 * The lit model of a loc, or null while a part of it is missing. `frameId` is the frame or the skeletal
 * animation that it shows at `tick`. Most models are cached and shared by all locs alike, so don't
 * change them.
 */
export function buildObjectModel(
  definition: ObjectDefinition,
  type: number,
  face: number,
  ports: ObjectModelPorts,
  cache: ObjectModelCache,
  frameId = STILL,
  sequence: SequenceDefinition | null = null,
  tick = -1,
): Model | null {
  const group = groupFor(definition, type);
  if (group < 0) return null;
  const skeletalId = sequence?.skeletalId ?? UNSET;
  const isSkeletal = skeletalId >= 0;
  const shownFrame = isSkeletal || ports.idleAnimations?.() !== false ? frameId : STILL;
  const key = parentKey(definition, group, face);
  const cached = isSkeletal ? undefined : cache.parent(shownFrame, key);
  if (cached !== undefined) return cached;

  const isMirrored = definition.mirrored !== (type === WALL_CORNER && face > LAST_STRAIGHT_FACE);
  const source = buildSource(definition, group, isMirrored, ports, cache);
  if (source === null) return null;
  const isAnimated = isSkeletal || shownFrame !== STILL;
  const model = copyModel(source, copyFlags(definition, face, isAnimated));
  let isLasting = !isSkeletal;
  if (isSkeletal) poseSkeletal(model, skeletalId, tick, ports);
  // A frame that is still on its way will be there for a later build.
  else if (isAnimated) isLasting = poseFrame(model, shownFrame, definition, ports);

  if (type === WALL_DECORATION && face > LAST_STRAIGHT_FACE) {
    rotateY(model, 256);
    move(model, 45, 0, -45);
  }
  if ((face & 3) === 1) rotate90(model);
  else if ((face & 3) === 2) rotate180(model);
  else if ((face & 3) === 3) rotate270(model);
  changeLooks(model, definition);
  light(
    model,
    LIGHT_AMBIENT_BASE + definition.ambient,
    LIGHT_CONTRAST_BASE + definition.contrast * LIGHT_CONTRAST_STEP,
    LIGHT_X,
    LIGHT_Y,
    LIGHT_Z,
  );
  if (definition.supportsItems === 1) model.myPriority = model.modelHeight;
  if (isLasting) cache.setParent(shownFrame, key, model);
  return model;
}

/** The group of models for a placement type, -1 for none. Groups without types all serve scenery. */
function groupFor({ modelsType }: ObjectDefinition, type: number): number {
  if (modelsType !== null) return modelsType.indexOf(type);
  return type === SCENERY ? 0 : -1;
}

function parentKey(definition: ObjectDefinition, group: number, face: number): number {
  const { file, varnic, is718 } = definition;
  const middle = is718 ? Edition.NEWER_BUILD : Edition.MIDDLE;
  const edition = varnic ? Edition.VINTAGE : middle;
  return (((file << 8) + (group << 3) + face) >>> 0) + edition * EDITION_KEYS;
}

function childKey(definition: ObjectDefinition, modelId: number, isMirrored: boolean): number {
  const { custom, is718, varnic } = definition;
  let edition: number = Edition.MIDDLE;
  if (custom) edition = Edition.CUSTOM;
  else if (is718) edition = Edition.NEWER_BUILD;
  else if (varnic) edition = Edition.VINTAGE;
  return modelId + (isMirrored ? MIRROR_KEY_OFFSET : 0) + edition * EDITION_KEYS;
}

function buildSource(
  definition: ObjectDefinition,
  group: number,
  isMirrored: boolean,
  ports: ObjectModelPorts,
  cache: ObjectModelCache,
): Model | null {
  const { models, modelsType } = definition;
  if (models === null) return null;
  const wanted = modelsType === null ? models : models.slice(group, group + 1);
  return joined(wanted, (ids) => buildGroup(ids, definition, isMirrored, ports, cache));
}

/** One group of a loc's models, as one unlit model that may be the cached part itself. */
export function buildGroup(
  group: ArrayLike<number>,
  definition: ObjectDefinition,
  mirrored: boolean,
  ports: ObjectModelPorts,
  cache: ObjectModelCache,
): Model | null {
  return joined(Array.from(group), (modelId) => {
    const key = childKey(definition, modelId, mirrored);
    const cached = cache.children.get(key);
    if (cached !== undefined) return cached;
    const part = ports.fetch(modelId, definition);
    if (part === null) return null;
    if (mirrored) mirror(part);
    cache.children.set(key, part);
    return part;
  });
}

/** Builds and joins the parts; without all of them there is no model. */
function joined<T>(parts: readonly T[], build: (part: T) => Model | null): Model | null {
  const models: Model[] = [];
  for (const part of parts) {
    const model = build(part);
    if (model === null) return null;
    models.push(model);
  }
  if (models.length === 0) return null;
  return models.length === 1 ? models[0] : mergeModels(models);
}

/** Shares with the cached source all that the build won't change. */
function copyFlags(
  definition: ObjectDefinition,
  face: number,
  isAnimated: boolean,
): ModelCopyFlags {
  const { oldColors, oldTextures, fullModelRecolor, opacity } = definition;
  const isMoved = face !== 0 || isAnimated || definition.rotateX !== 0;
  return {
    shareColours: oldColors === null && oldTextures === null && fullModelRecolor === UNSET,
    shareAlpha: !isAnimated && opacity === UNSET,
    shareVertices: !isMoved && !isScaled(definition) && !isOffset(definition),
    shareMaterials: oldTextures === null,
  };
}

const isScaled = ({ scaleX, scaleY, scaleZ }: ObjectDefinition): boolean =>
  scaleX !== FULL_SIZE || scaleY !== FULL_SIZE || scaleZ !== FULL_SIZE;

const isOffset = ({ moveX, moveY, moveZ }: ObjectDefinition): boolean =>
  moveX !== 0 || moveY !== 0 || moveZ !== 0;

function poseSkeletal(
  model: Model,
  skeletalId: number,
  tick: number,
  ports: ObjectModelPorts,
): void {
  const frames = ports.skeleton?.(skeletalId) ?? null;
  if (frames === null) throw new SkeletonError(`no skeletal frame set for ${skeletalId}`);
  playSkeletal(model, newSkeleton(), frames, tick);
}

/** Answers whether the frame was there. */
function poseFrame(
  model: Model,
  frameId: number,
  definition: ObjectDefinition,
  ports: ObjectModelPorts,
): boolean {
  const frame = ports.frame?.(frameId, definition.varnic) ?? null;
  if (frame === null) return false;
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  applyFrame(model, skeleton, frame);
  model.vertexLabels = null;
  return true;
}

function changeLooks(model: Model, definition: ObjectDefinition): void {
  const { oldColors, newColors, oldTextures, newTextures, fullModelRecolor, opacity } = definition;
  recolourPairs(model, oldColors, newColors);
  if (oldTextures !== null) {
    // Retexturing writes to the draw types, which copies share otherwise.
    model.drawType = model.drawType?.slice() ?? null;
    retexturePairs(model, oldTextures, newTextures);
  }
  if (fullModelRecolor !== UNSET) recolourAll(model, fullModelRecolor);
  if (opacity !== UNSET) setAlpha(model, opacity);
  if (definition.rotateX > 0) rotateX(model, definition.rotateX);
  if (isScaled(definition)) {
    scale(model, definition.scaleX, definition.scaleY, definition.scaleZ);
  }
  if (isOffset(definition)) move(model, definition.moveX, definition.moveY, definition.moveZ);
}

/** `buildObjectModel`, with a copy fitted to the ground where the loc wants it. */
export function objectModelFor(
  definition: ObjectDefinition,
  type: number,
  face: number,
  x: number,
  height: number,
  y: number,
  plane: number,
  ports: ObjectModelPorts,
  cache: ObjectModelCache,
  frameId = STILL,
  sequence: SequenceDefinition | null = null,
  tick = -1,
): Model | null {
  const built = buildObjectModel(definition, type, face, ports, cache, frameId, sequence, tick);
  return built && fitToGround(built, definition, x, height, y, plane, ports);
}

/** The built model itself, or a copy for a loc that follows the ground. */
export function fitToGround(
  built: Model,
  definition: ObjectDefinition,
  x: number,
  height: number,
  y: number,
  plane: number,
  ports: ObjectModelPorts,
): Model {
  const { varnic, contourType } = definition;
  const followsGround = varnic ? contourType >= 0 : contourType !== 0;
  if (!followsGround) return built;
  let model = copyForContour(built, true);
  try {
    model = ports.contour?.(model, definition, x, height, y, plane) ?? model;
  } catch (error) {
    ports.onContourError?.(definition, error);
  }
  normalise(model);
  return model;
}
