// Builds the models of locs, the things that stand on the map.

import type { Model } from "../../rendering/models/model";
import { copyForContour, copyModel, type ModelCopyFlags } from "../../rendering/models/modelCopy";
import { light } from "../../rendering/models/modelLight";
import { retexturePairs } from "../../rendering/models/modelTexture";
import {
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
} from "../../rendering/models/modelTransform";
import { applyFrame, createBones, newSkeleton } from "../../rendering/models/poses/modelAnimate";
import { playSkeletal } from "../../rendering/models/poses/modelSkeletal";
import type { SeqFrame } from "../../rendering/models/poses/seqFrame";
import { type SkeletalFrameSet, SkeletonError } from "../../rendering/models/poses/skeleton";
import type { ObjectDefinition } from "../object";
import type { SequenceDefinition } from "../sequence";
import {
  buildSource,
  EDITION_KEYS,
  Edition,
  groupFor,
  isMirrored,
  isOffset,
  isScaled,
  LAST_STRAIGHT_FACE,
  type ObjectModelCache,
  type PartSource,
} from "./objectParts";

/** Placement types, as far as they matter here. */
const WALL_DECORATION = 4;

/** In place of a frame: the loc stands still. */
const STILL = -1;
const UNSET = -1;

const LIGHT_AMBIENT_BASE = 64;
const LIGHT_CONTRAST_BASE = 768;
const LIGHT_CONTRAST_STEP = 5;
const LIGHT_X = -30;
const LIGHT_Y = -150;
const LIGHT_Z = -30;

export interface ObjectModelPorts extends PartSource {
  frame?(frameId: number, varnic: boolean): SeqFrame | null;
  skeleton?(skeletalId: number): SkeletalFrameSet | null;
  /** Whether locs move at all; they do where this is missing. */
  idleAnimations?(): boolean;
  /** Whether the ground under its centre leaves a model as it is. */
  staysLevel?(
    model: Model,
    definition: ObjectDefinition,
    x: number,
    height: number,
    y: number,
    plane: number,
  ): boolean;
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

  const mirrored = isMirrored(definition, type, face);
  const source = buildSource(definition, group, mirrored, ports, cache);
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

function parentKey(definition: ObjectDefinition, group: number, face: number): number {
  const { file, varnic, is718 } = definition;
  const middle = is718 ? Edition.NEWER_BUILD : Edition.MIDDLE;
  const edition = varnic ? Edition.VINTAGE : middle;
  return (((file << 8) + (group << 3) + face) >>> 0) + edition * EDITION_KEYS;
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

/** The built model itself, or a copy where the loc follows a slope. */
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
  if (!followsGround || ports.staysLevel?.(built, definition, x, height, y, plane)) return built;
  let model = copyForContour(built, true);
  try {
    model = ports.contour?.(model, definition, x, height, y, plane) ?? model;
  } catch (error) {
    ports.onContourError?.(definition, error);
  }
  normalise(model);
  return model;
}
