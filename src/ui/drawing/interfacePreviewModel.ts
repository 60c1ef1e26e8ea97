// The models that interfaces show as they are in the world: things, graphics, NPCs, and the character that
// the player designs. Null stands for a model that isn't there, or not yet.

import type { IdentityKitDefinition } from "../../definitions/identityKit";
import type { ItemDefinition } from "../../definitions/item";
import { flagsFor, scaleNpc } from "../../definitions/models/npcModel";
import { buildObjectModel, type ObjectModelPorts } from "../../definitions/models/objectModel";
import type { ObjectModelCache } from "../../definitions/models/objectParts";
import {
  type SpotAnimationModelCache,
  type SpotModelPorts,
  spotAnimationModel,
} from "../../definitions/models/spotAnimationModel";
import {
  buildItemBody,
  buildKitBody,
  itemBodyMissing,
  kitBodyMissing,
  MALE,
} from "../../definitions/models/wornModel";
import type { NpcDefinition } from "../../definitions/npc";
import type { ObjectDefinition } from "../../definitions/object";
import type { SequenceDefinition } from "../../definitions/sequence";
import type { SpotAnimationDefinition } from "../../definitions/spotAnimation";
import { applyBodyColours } from "../../entities/appearance";
import type { Model, ModelArrivals, ModelFetch } from "../../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../../rendering/models/modelCopy";
import { light } from "../../rendering/models/modelLight";
import { mergeModels } from "../../rendering/models/modelMerge";
import { retexturePairs } from "../../rendering/models/modelTexture";
import { recolour, recolourPairs } from "../../rendering/models/modelTransform";
import type { FrameLookup, ModelEntry } from "../../rendering/models/poses/framePose";
import { applyFrame, createBones, newSkeleton } from "../../rendering/models/poses/modelAnimate";
import { poseEffect } from "../../scene/graph/effectModel";

const lightPreview = (model: Model): void => light(model, 64, 850, -30, -50, -30);

// ── Things. ──

const SCENERY = 10;
const litObjects = new WeakSet<Model>();

/** `cache` is for previews alone, which have a light of their own. */
export function buildObjectPreviewModel(
  definition: ObjectDefinition,
  ports: ObjectModelPorts,
  cache: ObjectModelCache,
): Model | null {
  const model = buildObjectModel(definition, SCENERY, 0, ports, cache);
  if (model && !litObjects.has(model)) {
    lightPreview(model);
    litObjects.add(model);
  }
  return model;
}

// ── Graphics. ──

export function buildGfxPreviewModel(
  definition: SpotAnimationDefinition,
  cursor: number,
  ports: SpotModelPorts,
  cache: SpotAnimationModelCache,
): Model | null {
  if (!definition.sequences) return null;
  const base = spotAnimationModel(definition, definition.varnic, ports, cache);
  if (!base) return null;
  const model = poseEffect(base, definition, ports, cursor, true);
  lightPreview(model);
  return model;
}

// ── NPCs. ──

interface NpcPreviewPorts extends ModelFetch, ModelArrivals {
  item(id: number): ItemDefinition | null;
  /** The NPC as which one that changes its shape appears now; the others are themselves. */
  shape?(definition: NpcDefinition): NpcDefinition | null;
  sequence(id: number, varn: boolean): SequenceDefinition | null;
  readonly frame: FrameLookup;
  /** In milliseconds. */
  now(): number;
}

/** Bodies at rest by NPC id. */
export type NpcPreviewCache = Map<number, ModelEntry>;

/** The one NPC that is shown in its own size: the others fill their component anyway. */
const SCALED_NPC = 9020;
const TICK_MILLIS = 30;

/** The NPC as it stands. It is the one model that all entities share. */
export function buildNpcPreviewModel(
  definition: NpcDefinition,
  ports: NpcPreviewPorts,
  cache: NpcPreviewCache,
): Model | null {
  const shown = ports.shape ? ports.shape(definition) : definition;
  if (!shown) return null;
  const { id, idle, varnic } = shown;
  const entry = cache.get(id) ?? newNpcEntry(shown, ports);
  if (!entry) return null;
  cache.set(id, entry);
  const frames = ports.sequence(idle, varnic);
  if (!frames?.primaryFrameIds) return null;
  const frameId = frames.primaryFrameIds[frameNow(frames, ports.now())];
  buildSharedSequenceModel(entityModel, entry.model, false);
  const frame = ports.frame(frameId, varnic);
  if (frame) applyFrame(entityModel, entry.skeleton, frame);
  lightPreview(entityModel);
  return entityModel;
}

/** All frames are shown for as long as the first one. */
function frameNow({ delays, primaryFrameIds }: SequenceDefinition, now: number): number {
  const interval = TICK_MILLIS * (delays?.[0] || 1);
  return Math.floor(now / interval) % (primaryFrameIds?.length ?? 1);
}

function newNpcEntry(definition: NpcDefinition, ports: NpcPreviewPorts): ModelEntry | null {
  const model = definition.equipmentNpc
    ? wornBody(definition, definition.equipmentNpc.equipment, ports)
    : ownBody(definition, ports);
  if (!model) return null;
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  return { model, skeleton };
}

function wornBody(
  definition: NpcDefinition,
  equipment: readonly number[],
  ports: NpcPreviewPorts,
): Model | null {
  const items = equipment.map(ports.item).filter((item) => item !== null);
  // Each one is asked for, so that all that are missing are on their way at once.
  const missing = items.filter((item) => itemBodyMissing(item, MALE, ports));
  if (items.length < equipment.length || missing.length > 0) return null;
  const parts = items
    .map((item) => buildItemBody(item, MALE, { fetch: ports.fetch }))
    .filter((part) => part !== null);
  if (parts.length === 0) return null;
  const model = mergeModels(parts);
  scaleNpc(model, definition);
  return model;
}

function ownBody(definition: NpcDefinition, { cached, fetch }: NpcPreviewPorts): Model | null {
  const { bodyModels, id } = definition;
  const flags = flagsFor(definition);
  const files = Array.from(bodyModels ?? []);
  const missing = files.filter((file) => cached?.(file, flags) === false);
  if (files.length === 0 || missing.length > 0) return null;
  const parts = files.map((file) => fetch(file, flags)).filter((part) => part !== null);
  if (parts.length < files.length) return null;
  const model = parts.length === 1 ? parts[0] : mergeModels(parts);
  if (id === SCALED_NPC) scaleNpc(model, definition);
  recolourPairs(model, definition.oldColors, definition.newColors);
  retexturePairs(model, definition.oldTextures, definition.newTextures);
  return model;
}

// ── The character that the player designs. ──

interface DesignPreviewPorts extends ModelFetch, ModelArrivals {
  identityKit(id: number): IdentityKitDefinition | null;
  readonly frame?: FrameLookup;
}

/** A model of its own, standing as the player does. */
export function buildDesignPreviewModel(
  parts: readonly number[],
  colours: readonly number[],
  ports: DesignPreviewPorts,
  standFrame: number,
  varnSeq: boolean,
): Model | null {
  const kits = parts
    .map((id) => (id < 0 ? null : ports.identityKit(id)))
    .filter((kit) => kit !== null);
  const missing = kits.filter((kit) => kitBodyMissing(kit, ports));
  if (missing.length > 0) return null;
  const bodies = kits.map((kit) => buildKitBody(kit, ports)).filter((body) => body !== null);
  const model = mergeModels(bodies);
  applyBodyColours(colours, (from, to) => recolour(model, from, to));
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  const frame = standFrame === -1 ? null : ports.frame?.(standFrame, varnSeq);
  if (frame) applyFrame(model, skeleton, frame);
  lightPreview(model);
  return model;
}
