// Builds the models of items: on the ground, in interfaces and in their icons.

import type { Model, ModelFetch } from "../../rendering/models/model";
import { light, tint } from "../../rendering/models/modelLight";
import { applyCustomTexture, retexturePairs } from "../../rendering/models/modelTexture";
import { recolourPairs, scale } from "../../rendering/models/modelTransform";
import { applyFrame, createBones, newSkeleton } from "../../rendering/models/poses/modelAnimate";
import type { SeqFrame } from "../../rendering/models/poses/seqFrame";
import type { ItemDefinition } from "../item";
import type { SequenceDefinition } from "../sequence";

const FULL_SIZE = 128;
/** Items that show a pet are a quarter of the pet's size. */
const PET_SIZE = 32;

/** Items whose models are built anew each time. */
const UNCACHED_ITEM_IDS: ReadonlySet<number> = new Set([5572, 5573, 640, 650, 630]);

/** Built models by item id, kept for good. */
export class ItemModelCache {
  private readonly models = new Map<number, Model>();

  get size(): number {
    return this.models.size;
  }

  get(id: number): Model | null {
    return this.models.get(id) ?? null;
  }

  /** Answers whether the model was stored. */
  put(id: number, model: Model): boolean {
    if (UNCACHED_ITEM_IDS.has(id)) return false;
    this.models.set(id, model);
    return true;
  }

  clear(): void {
    this.models.clear();
  }
}

export interface ItemModelPorts extends ModelFetch {
  definition(id: number): ItemDefinition | null;
  /** The animation of an NPC that stands. */
  npcIdle?(npcId: number): number | null;
  sequence?(id: number, varn: boolean): SequenceDefinition | null;
  frame?(frameId: number, varn: boolean): SeqFrame | null;
  /** Told of what can't be shown as it should. */
  onUnsupported?(kind: "bossPet", definition: ItemDefinition): void;
}

/**
 * The lit model of an item, or of the heap that stands for the amount; null while data are missing.
 * Models are cached and shared, so don't change them.
 */
export function buildItemModel(
  definition: ItemDefinition,
  amount: number,
  ports: ItemModelPorts,
  cache: ItemModelCache,
): Model | null {
  const heap = amount > 1 ? heapFor(definition, amount) : null;
  if (heap !== null) {
    const heapDefinition = ports.definition(heap);
    return heapDefinition && buildItemModel(heapDefinition, 1, ports, cache);
  }
  const cached = cache.get(definition.id);
  if (cached !== null) return cached;

  const { varn, is718, custom, hm3 } = definition;
  const model = ports.fetch(definition.mesh, { varn, is718, custom, hm3 });
  if (model === null) return null;
  const { scaleX, scaleY, scaleZ, customTexture, colorChange } = definition;
  if (scaleX !== FULL_SIZE || scaleY !== FULL_SIZE || scaleZ !== FULL_SIZE) {
    scale(model, scaleX, scaleY, scaleZ);
  }
  recolourPairs(model, definition.oldColors, definition.newColors);
  if (customTexture === null) {
    const { oldTextures, newTextures, textureFlow } = definition;
    retexturePairs(model, oldTextures, newTextures, textureFlow);
  }
  model.singleTile = true;

  if (definition.bossPet > 0) {
    const isFinal = posePet(model, definition, ports);
    light(model, 64 + definition.ambient, 850 + definition.contrast, -30, -50, -30);
    scale(model, PET_SIZE, PET_SIZE, PET_SIZE);
    // A pose that is still on its way will be there for a later build.
    if (isFinal) cache.put(definition.id, model);
    return model;
  }
  applyCustomTexture(model, definition);
  if (colorChange !== null) tint(model, colorChange);
  light(model, 80 + definition.ambient, 768 + definition.contrast, -50, -10, -50);
  cache.put(definition.id, model);
  return model;
}

/** The item that stands for so many: the last of the list whose least amount is reached. */
export function heapFor({ stacks, stacksSize }: ItemDefinition, amount: number): number | null {
  if (stacks === null || stacksSize === null) return null;
  const slot = stacksSize.findLastIndex((least) => least !== 0 && least <= amount);
  return slot < 0 ? null : stacks[slot];
}

/** Gives the model the pose of the standing NPC; answers whether there is no other to wait for. */
function posePet(model: Model, definition: ItemDefinition, ports: ItemModelPorts): boolean {
  const { bossPet, varn } = definition;
  const idle = ports.npcIdle?.(bossPet) ?? -1;
  const sequence = idle === -1 ? null : ports.sequence?.(idle, varn);
  const frameId = sequence?.primaryFrameIds?.[0] ?? -1;
  const frame = frameId === -1 ? null : ports.frame?.(frameId, varn);
  if (!frame) {
    ports.onUnsupported?.("bossPet", definition);
    return frameId === -1;
  }
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  applyFrame(model, skeleton, frame);
  return true;
}
