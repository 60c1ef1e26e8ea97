// Builds the models of NPCs that are dressed like players, in parts of the body and in items.

import type { Model } from "../../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../../rendering/models/modelCopy";
import { mergeModels } from "../../rendering/models/modelMerge";
import { calculateDiagonals } from "../../rendering/models/modelTransform";
import { type ModelEntry, poseByPrimary } from "../../rendering/models/poses/framePose";
import { createBones, newSkeleton } from "../../rendering/models/poses/modelAnimate";
import type { IdentityKitDefinition } from "../identityKit";
import type { ItemDefinition } from "../item";
import type { EquipmentNpc, NpcDefinition } from "../npc";
import { type NpcModelPorts, type NpcPose, scaleNpc } from "./npcModel";
import {
  buildItemBody,
  buildKitBody,
  itemBodyMissing,
  kitBodyMissing,
  lightBody,
  type WornModelPorts,
} from "./wornModel";

interface EquipmentNpcPorts
  extends Omit<NpcModelPorts, "definition" | "childSlot" | "skeletalFrames"> {
  item(id: number): ItemDefinition | null;
  identityKit(id: number): IdentityKitDefinition | null;
}

/** Bodies at rest by NPC id, kept for good. */
export type EquipmentNpcCache = Map<number, ModelEntry>;

/** The posed model, which all entities share, or null while there is none. */
export function buildEquipmentNpcModel(
  equipmentNpc: EquipmentNpc,
  definition: NpcDefinition,
  pose: Readonly<NpcPose>,
  seqStand: number,
  ports: EquipmentNpcPorts,
  cache: EquipmentNpcCache,
): Model | null {
  const entry = cache.get(definition.id) ?? newEntry(equipmentNpc, definition, ports, cache);
  return entry && posed(entry, definition, pose, seqStand, ports);
}

function newEntry(
  { equipment, gender, kits }: EquipmentNpc,
  definition: NpcDefinition,
  ports: EquipmentNpcPorts,
  cache: EquipmentNpcCache,
): ModelEntry | null {
  const wornKits = (kits ?? []).map(ports.identityKit);
  const wornItems = equipment.map(ports.item);
  // Each one is asked for, so that all that are missing are on their way at once.
  const missing = [
    ...wornKits.map((kit) => kit !== null && kitBodyMissing(kit, ports)),
    ...wornItems.map((item) => item !== null && itemBodyMissing(item, gender, ports)),
  ];
  if (missing.includes(true)) {
    ports.onMiss?.("not-resident", definition);
    return null;
  }
  if (wornItems.includes(null)) {
    ports.onMiss?.("equipment-item", definition);
    return null;
  }
  const source: WornModelPorts = { fetch: ports.fetch };
  const bodies = wornKits.map((kit) => kit && buildKitBody(kit, source));
  const clothes = wornItems.map((item) => item && buildItemBody(item, gender, source));
  if (clothes.includes(null)) ports.onMiss?.("equipment-item", definition);
  const parts = [...bodies, ...clothes].filter((part) => part !== null);
  if (parts.length === 0) {
    ports.onMiss?.("no-parts", definition);
    return null;
  }
  const entry = { model: mergeModels(parts), skeleton: newSkeleton() };
  createBones(entry.model, entry.skeleton);
  scaleNpc(entry.model, definition);
  lightBody(entry.model);
  // Where files are waited for, a part of the body that is missing now won't come any more.
  if (ports.cached || !bodies.includes(null)) cache.set(definition.id, entry);
  return entry;
}

function posed(
  { model: body, skeleton }: ModelEntry,
  definition: NpcDefinition,
  pose: Readonly<NpcPose>,
  seqStand: number,
  ports: EquipmentNpcPorts,
): Model {
  const model = entityModel;
  const { frame } = ports;
  // Poses of the vintage edition don't fit a player's body.
  const isPosed = pose.arm !== "varn" && pose.primaryFrame !== -1;
  buildSharedSequenceModel(model, body, !isPosed);
  const isAnimated =
    definition.alwaysAnimateIdle ||
    pose.currentAnimation !== seqStand ||
    (ports.idleAnimations?.() ?? true);
  if (frame && isPosed && isAnimated) {
    const fault = poseByPrimary(model, skeleton, pose, frame, definition.varnic);
    if (fault) ports.onUnsupported?.(fault.step, definition, fault.error);
  }
  calculateDiagonals(model);
  return model;
}
