// The parts that the models of locs are made of. Parts are decoded once and shared, so nobody may change
// them.

import type { Model } from "../../rendering/models/model";
import { mergeModels } from "../../rendering/models/modelMerge";
import { calculateDiagonals, mirror } from "../../rendering/models/modelTransform";
import type { ObjectDefinition } from "../object";

/** Placement types, as far as they matter here. */
const WALL_CORNER = 2;
const SCENERY = 10;
/** Faces above this one are the diagonal forms of a placement. */
export const LAST_STRAIGHT_FACE = 3;
const FULL_SIZE = 128;

const MIRROR_KEY_OFFSET = 200000;
/** Ids mean other things in each edition, so the keys of an edition have a range of their own. */
export const EDITION_KEYS = 2 ** 32;
export const Edition = { VINTAGE: 0, MIDDLE: 1, NEWER_BUILD: 2, CUSTOM: 3 } as const;

/** Keeps what was built until it is cleared: the models of locs by frame and key, and their parts. */
export class ObjectModelCache {
  readonly children = new Map<number, Model>();
  private readonly parents = new Map<number, Map<number, Model>>();

  get size(): number {
    let { size } = this.children;
    for (const models of this.parents.values()) size += models.size;
    return size;
  }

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

export interface PartSource {
  /** A part, decoded anew on each call, since it will be changed. */
  fetch(modelId: number, definition: ObjectDefinition): Model | null;
}

/** One part of a wall's corner is the other one in a mirror. */
export const isMirrored = ({ mirrored }: ObjectDefinition, type: number, face: number): boolean =>
  mirrored !== (type === WALL_CORNER && face > LAST_STRAIGHT_FACE);

/** The group of models for a placement type, -1 for none. Groups without types all serve scenery. */
export function groupFor({ modelsType }: ObjectDefinition, type: number): number {
  if (modelsType !== null) return modelsType.indexOf(type);
  return type === SCENERY ? 0 : -1;
}

function childKey(definition: ObjectDefinition, modelId: number, isMirrored: boolean): number {
  const { custom, is718, varnic } = definition;
  let edition: number = Edition.MIDDLE;
  if (custom) edition = Edition.CUSTOM;
  else if (is718) edition = Edition.NEWER_BUILD;
  else if (varnic) edition = Edition.VINTAGE;
  return modelId + (isMirrored ? MIRROR_KEY_OFFSET : 0) + edition * EDITION_KEYS;
}

/** The unlit model of a loc, which may be a cached part itself; null while a part is missing. */
export function buildSource(
  definition: ObjectDefinition,
  group: number,
  mirrored: boolean,
  ports: PartSource,
  cache: ObjectModelCache,
): Model | null {
  return joined(wantedGroups(definition, group), (ids) =>
    buildGroup(ids, definition, mirrored, ports, cache),
  );
}

/** Without placement types, all groups make up one model. */
function wantedGroups({ models, modelsType }: ObjectDefinition, group: number) {
  if (models === null) return [];
  return modelsType === null ? models : models.slice(group, group + 1);
}

/** One group of a loc's models, as one unlit model that may be the cached part itself. */
function buildGroup(
  group: ArrayLike<number>,
  definition: ObjectDefinition,
  mirrored: boolean,
  ports: PartSource,
  cache: ObjectModelCache,
): Model | null {
  return joined(Array.from(group), (id) => partFor(id, definition, mirrored, ports, cache));
}

/** One model of a loc, before anything about it is changed; null while it is on its way. */
export function partFor(
  modelId: number,
  definition: ObjectDefinition,
  mirrored: boolean,
  ports: PartSource,
  cache: ObjectModelCache,
): Model | null {
  const key = childKey(definition, modelId, mirrored);
  const cached = cache.children.get(key);
  if (cached !== undefined) return cached;
  const part = ports.fetch(modelId, definition);
  if (part === null) return null;
  if (mirrored) mirror(part);
  cache.children.set(key, part);
  return part;
}

/** The parts of a loc's model, or null while one is missing. To have them takes less time than to build it. */
export function objectParts(
  definition: ObjectDefinition,
  type: number,
  face: number,
  ports: PartSource,
  cache: ObjectModelCache,
): readonly Model[] | null {
  const group = groupFor(definition, type);
  if (group < 0) return null;
  const mirrored = isMirrored(definition, type, face);
  const parts: Model[] = [];
  for (const ids of wantedGroups(definition, group)) {
    for (const id of ids) {
      const part = partFor(id, definition, mirrored, ports, cache);
      if (part === null) return null;
      parts.push(part);
    }
  }
  return parts.length === 0 ? null : parts;
}

/** How far from its centre a loc reaches, or null where only its built model can tell. */
export function radiusOfParts(
  definition: ObjectDefinition,
  parts: readonly Model[],
): number | null {
  const isChanged = definition.rotateX !== 0 || isScaled(definition) || isOffset(definition);
  if (isChanged || parts.length !== 1) return null;
  const [part] = parts;
  calculateDiagonals(part);
  return part.diagonal2DAboveOrigin;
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

export const isScaled = ({ scaleX, scaleY, scaleZ }: ObjectDefinition): boolean =>
  scaleX !== FULL_SIZE || scaleY !== FULL_SIZE || scaleZ !== FULL_SIZE;

export const isOffset = ({ moveX, moveY, moveZ }: ObjectDefinition): boolean =>
  moveX !== 0 || moveY !== 0 || moveZ !== 0;
