// Builds the models of spot animations: once for each the base, and from it for each frame what plays on
// a body.

import type { Model, ModelFetch } from "../../rendering/models/model";
import { copyModel } from "../../rendering/models/modelCopy";
import { light } from "../../rendering/models/modelLight";
import { mergeLitModels } from "../../rendering/models/modelMerge";
import { retexturePairs } from "../../rendering/models/modelTexture";
import {
  calculateDiagonals,
  move,
  recolourPairs,
  scale,
} from "../../rendering/models/modelTransform";
import type { FrameLookup } from "../../rendering/models/poses/framePose";
import {
  applyFrame,
  createBones,
  newSkeleton,
  type Skeleton,
} from "../../rendering/models/poses/modelAnimate";
import { playSkeletal } from "../../rendering/models/poses/modelSkeletal";
import type { SkeletalFrameSet } from "../../rendering/models/poses/skeleton";
import type { SequenceDefinition } from "../sequence";
import type { SpotAnimationDefinition } from "../spotAnimation";

const FULL_SIZE = 128;

/** Base models by id, kept for good: the vintage edition's and the others. */
export class SpotAnimationModelCache {
  private readonly varn = new Map<number, Model>();
  private readonly hm2 = new Map<number, Model>();

  get size(): number {
    return this.varn.size + this.hm2.size;
  }

  get(id: number, varnic: boolean): Model | null {
    return this.of(varnic).get(id) ?? null;
  }

  put(id: number, varnic: boolean, model: Model): void {
    this.of(varnic).set(id, model);
  }

  clear(): void {
    this.varn.clear();
    this.hm2.clear();
  }

  private of(varnic: boolean): Map<number, Model> {
    return varnic ? this.varn : this.hm2;
  }
}

export interface SpotModelPorts extends ModelFetch {
  sequence?(id: number, varn: boolean): SequenceDefinition | null;
  readonly frame?: FrameLookup;
  skeletalFrameSet?(skeletalId: number): SkeletalFrameSet | null;
  /** Told of an animation by bones that can't be played; the model shows at rest. */
  onUnsupported?(kind: "skeletal"): void;
}

/** What spot animations are looked up in and built with. */
export interface SpotSource {
  definition(id: number, newFormat: boolean): SpotAnimationDefinition | null;
  readonly ports: SpotModelPorts;
  readonly cache: SpotAnimationModelCache;
}

/** The model at rest and unlit, shared by all: copy it before you change it. */
export function spotAnimationModel(
  definition: SpotAnimationDefinition,
  varnic: boolean,
  ports: SpotModelPorts,
  cache: SpotAnimationModelCache,
): Model | null {
  const cached = cache.get(definition.id, varnic);
  if (cached !== null) return cached;
  const model = ports.fetch(definition.mesh, { varn: varnic });
  if (model === null) return null;
  recolourPairs(model, definition.oldColors, definition.newColors);
  retexturePairs(model, definition.oldTextures, definition.newTextures);
  cache.put(definition.id, varnic, model);
  return model;
}

// ── Poses. ──

/** Groups of vertices and faces by base model. A copy keeps its labels, and so its groups. */
const skeletons = new WeakMap<Model, Skeleton>();

function skeletonOf(base: Model): Skeleton {
  const known = skeletons.get(base);
  if (known) return known;
  const skeleton = newSkeleton();
  createBones(base, skeleton);
  skeletons.set(base, skeleton);
  return skeleton;
}

/** Poses a copy of the base model; `frameId` is -1 for none. */
export function poseByFrame(
  copy: Model,
  base: Model,
  frameId: number,
  varn: boolean,
  { frame }: SpotModelPorts,
): void {
  const shown = frameId === -1 ? null : frame?.(frameId, varn);
  if (shown) applyFrame(copy, skeletonOf(base), shown);
}

export function poseByBones(
  copy: Model,
  skeletalId: number,
  cursor: number,
  ports: SpotModelPorts,
): void {
  const frameSet = skeletalId < 0 ? null : ports.skeletalFrameSet?.(skeletalId);
  if (frameSet) playSkeletal(copy, newSkeleton(), frameSet, cursor);
  else ports.onUnsupported?.("skeletal");
}

// ── On a body. ──

/** The one graphic that plays at a fixed height on players. */
const FIXED_LIFT_GRAPHIC = 1228;
const FIXED_LIFT = 400;

export interface SpotMergeOptions {
  /** The frame of the animation. */
  readonly cursor: number;
  /** How high above the ground it plays. */
  readonly graphicHeight: number;
  /** What the posed copy takes over from the base model. */
  readonly shareColours: boolean;
  readonly shareAlpha: boolean;
  readonly shareMaterials: boolean;
  readonly fixedLift: boolean;
  /** Plays animations by bones; without it, those show at rest. */
  readonly allowSkeletal: boolean;
}

/** A lit body with the graphic on it; the body itself while the graphic's model is missing. */
export function mergeSpotAnimation(
  body: Model,
  definition: SpotAnimationDefinition,
  options: SpotMergeOptions,
  ports: SpotModelPorts,
  cache: SpotAnimationModelCache,
): Model {
  const { id, varnic, sequences, scaleX, scaleY, ambient, contrast } = definition;
  const base = spotAnimationModel(definition, varnic, ports, cache);
  if (base === null) return body;
  const { cursor, shareColours, shareAlpha, shareMaterials } = options;
  const graphic = copyModel(base, {
    shareColours,
    shareAlpha,
    shareMaterials,
    shareVertices: false,
  });
  const isFixed = options.fixedLift && id === FIXED_LIFT_GRAPHIC;
  move(graphic, 0, isFixed ? -FIXED_LIFT : -options.graphicHeight, 0);

  const sequence = sequences && ports.sequence?.(sequences.id, varnic);
  if (sequence?.isSkeletalAnimation && options.allowSkeletal) {
    poseByBones(graphic, sequence.skeletalId, cursor, ports);
  } else {
    poseByFrame(graphic, base, sequence?.primaryFrameIds?.[cursor] ?? -1, varnic, ports);
  }
  scaleSpotAnimation(graphic, scaleX, scaleY);
  light(graphic, 64 + ambient, 850 + contrast, -30, -50, -30);
  const model = mergeLitModels(body, graphic);
  calculateDiagonals(model);
  return model;
}

/** The depth goes with the width. */
export function scaleSpotAnimation(model: Model, scaleX: number, scaleY: number): void {
  if (scaleX !== FULL_SIZE || scaleY !== FULL_SIZE) scale(model, scaleX, scaleY, scaleX);
}
