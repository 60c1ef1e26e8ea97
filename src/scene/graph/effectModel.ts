// Builds the models of effects in the scene, anew for each frame: of what flies, and of what plays on a
// tile. They come lit, and turned except for the yaw of what flies.

import type { ItemDefinition } from "../../definitions/item";
import {
  poseByBones,
  poseByFrame,
  type SpotAnimationModelCache,
  type SpotModelPorts,
  scaleSpotAnimation,
  spotAnimationModel,
} from "../../definitions/models/spotAnimationModel";
import type { SpotAnimationDefinition } from "../../definitions/spotAnimation";
import type { Model } from "../../rendering/models/model";
import { copyModel, WIDGET_COPY } from "../../rendering/models/modelCopy";
import { light } from "../../rendering/models/modelLight";
import {
  recolourAll,
  rotate90,
  rotate180,
  rotate270,
  rotateX,
  scale,
} from "../../rendering/models/modelTransform";
import type { AreaGraphic, Projectile } from "../../world/effects";

const FULL_SIZE = 128;
const NO_COLOUR = -1;
const PROJECTILE_CONTRAST = 5050;
const AREA_GRAPHIC_CONTRAST = 850;

/** What of a definition's animation shows at a cursor; ids are -1 for none. */
interface ShownFrame {
  /** The frame's id; of an animation by bones the cursor itself. */
  readonly frame: number;
  readonly skeletal: boolean;
  readonly skeletalId: number;
}

const AT_REST: ShownFrame = { frame: -1, skeletal: false, skeletalId: -1 };

function frameIdAt(
  { sequences, varnic }: SpotAnimationDefinition,
  ports: SpotModelPorts,
  cursor: number,
): ShownFrame {
  const sequence = sequences && ports.sequence?.(sequences.id, varnic);
  if (!sequence) return AT_REST;
  const { isSkeletalAnimation, skeletalId, primaryFrameIds } = sequence;
  if (isSkeletalAnimation) return { frame: cursor, skeletal: true, skeletalId };
  return { frame: primaryFrameIds?.[cursor] ?? -1, skeletal: false, skeletalId: -1 };
}

/** A copy of the base model, which shares what neither the pose nor the light changes. */
export function poseEffect(
  source: Model,
  definition: SpotAnimationDefinition,
  ports: SpotModelPorts,
  cursor: number,
  posed: boolean,
): Model {
  const { frame, skeletal, skeletalId } = frameIdAt(definition, ports, cursor);
  const copy = copyModel(source, {
    shareColours: definition.oldColors === null,
    shareMaterials: definition.oldTextures === null,
    shareAlpha: frame === -1,
    shareVertices: false,
  });
  if (!posed) return copy;
  if (skeletal) poseByBones(copy, skeletalId, cursor, ports);
  else poseByFrame(copy, source, frame, definition.varnic, ports);
  return copy;
}

/** Null while the model is missing. */
export function buildProjectileModel(
  projectile: Pick<Projectile, "frame" | "recolour" | "rotationX">,
  definition: SpotAnimationDefinition,
  ports: SpotModelPorts,
  cache: SpotAnimationModelCache,
): Model | null {
  const base = spotAnimationModel(definition, definition.varnic, ports, cache);
  if (base === null) return null;
  const model = poseEffect(base, definition, ports, projectile.frame, true);
  scaleSpotAnimation(model, definition.scaleX, definition.scaleY);
  return aimed(model, projectile, definition);
}

/** For an item that is thrown, given the item's model. */
export function buildItemProjectileModel(
  projectile: Pick<Projectile, "recolour" | "rotationX" | "scale">,
  definition: ItemDefinition,
  item: Model,
): Model {
  const model = copyModel(item, WIDGET_COPY);
  scaleEvenly(model, projectile.scale);
  return aimed(model, projectile, definition);
}

/** Colours, pitches and lights a model that flies. */
function aimed(
  model: Model,
  { recolour, rotationX }: Pick<Projectile, "recolour" | "rotationX">,
  { ambient, contrast }: Pick<SpotAnimationDefinition, "ambient" | "contrast">,
): Model {
  if (recolour !== NO_COLOUR) {
    // The colours may be those of the base model, which others show as well.
    model.colours = new Int16Array(model.trianglesCount);
    recolourAll(model, recolour);
  }
  rotateX(model, rotationX);
  lightEffect(model, ambient, PROJECTILE_CONTRAST + contrast);
  return model;
}

/** Null while the model is missing. */
export function buildAreaGraphicModel(
  graphic: Pick<AreaGraphic, "flow" | "expired" | "scale" | "rotation">,
  definition: SpotAnimationDefinition,
  ports: SpotModelPorts,
  cache: SpotAnimationModelCache,
): Model | null {
  const base = spotAnimationModel(definition, definition.varnic, ports, cache);
  if (base === null) return null;
  const model = poseEffect(base, definition, ports, graphic.flow, !graphic.expired);
  scaleSpotAnimation(model, definition.scaleX, definition.scaleY);
  scaleEvenly(model, graphic.scale);
  turn(model, graphic.rotation);
  turn(model, definition.rotation / 90);
  lightEffect(model, definition.ambient, AREA_GRAPHIC_CONTRAST + definition.contrast);
  return model;
}

function scaleEvenly(model: Model, factor: number): void {
  if (factor > 0 && factor !== FULL_SIZE) scale(model, factor, factor, factor);
}

/** By one, two or three quarters; other turns don't count. */
function turn(model: Model, quarters: number): void {
  if (quarters === 1) rotate90(model);
  else if (quarters === 2) rotate180(model);
  else if (quarters === 3) rotate270(model);
}

const lightEffect = (model: Model, ambient: number, contrast: number): void =>
  light(model, 64 + ambient, contrast, -90, -580, -90);
