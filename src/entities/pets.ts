// Builds the models of pets that look like people: mini-mes, which copy a player, and human pets, which wear
// what the player puts on them.

import { type NpcPose, npcBody, scaleNpc } from "../definitions/models/npcModel";
import { buildItemBody, buildKitBody, itemFlags, lightBody } from "../definitions/models/wornModel";
import type { NpcDefinition } from "../definitions/npc";
import type { Model, ModelSourceFlags } from "../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../rendering/models/modelCopy";
import { tint } from "../rendering/models/modelLight";
import { mergeModels } from "../rendering/models/modelMerge";
import { calculateDiagonals, recolour } from "../rendering/models/modelTransform";
import { type ModelEntry, poseByFrames } from "../rendering/models/poses/framePose";
import { createBones, newSkeleton } from "../rendering/models/poses/modelAnimate";
import { applyBodyColours } from "./appearance";
import { HUMAN_PET_EMPTY_MODEL } from "./humanPet";
import type { MiniMePetAppearance, Npc } from "./Npc";
import { isBodyMissing, itemOf, kitOf } from "./playerBody";
import type { PlayerModelPorts } from "./playerModel";

/** What players are built with serves their pets as well. */
export type PetPorts = Pick<
  PlayerModelPorts,
  "fetch" | "cached" | "item" | "identityKit" | "frame" | "idleAnimations" | "onUnsupported"
>;

/** Each update brings a new appearance; the body goes with the old one. */
export type MiniMeCache = WeakMap<MiniMePetAppearance, ModelEntry>;
/**
 * The key is the NPC itself, which outlives a change of clothes, so an entry here can go stale;
 * `petModelDirty` tells when it has.
 */
export type HumanPetCache = WeakMap<Npc, ModelEntry>;

/**
 * With -1 in both, `isBodyMissing` checks what the equipment holds in the hand slots.
 */
const EMPTY_HANDS = { leftHandItem: -1, rightHandItem: -1 };

/** The posed model, which all entities share, or null while there is none. */
export function buildMiniMePetModel(
  appearance: MiniMePetAppearance,
  definition: NpcDefinition,
  pose: Readonly<NpcPose>,
  petStand: number,
  petSecondary: number,
  ports: PetPorts,
  cache: MiniMeCache,
): Model | null {
  // A null result isn't stored, so a mini-me whose files are missing is tried again on the next
  // call.
  const entry = cache.get(appearance) ?? newMiniMe(appearance, definition, ports);
  if (entry === null) return null;
  cache.set(appearance, entry);
  // Any secondary animation other than the standing one counts as moving, which plays even when
  // idle animations are off.
  const model = posed(entry, definition, pose, petSecondary !== petStand, ports);
  calculateDiagonals(model);
  return model;
}

function newMiniMe(
  appearance: MiniMePetAppearance,
  definition: NpcDefinition,
  ports: PetPorts,
): ModelEntry | null {
  // This comes before any part is built, so a body with missing files is never cached half
  // dressed.
  if (isBodyMissing(appearance, EMPTY_HANDS, ports)) return null;
  const parts: Model[] = [];
  for (const value of appearance.equipment) {
    const item = itemOf(value, ports);
    const kit = kitOf(value, ports);
    // At most one of the two is set: `kitOf` refuses values from `EQUIPMENT_ITEM_BASE` up, and
    // `itemOf` those below it. An unknown item adds nothing.
    const part = item
      ? buildItemBody(item, appearance.gender, ports)
      : kit && buildKitBody(kit, ports);
    if (part) parts.push(part);
  }
  if (parts.length === 0) return null;
  const model = mergeModels(parts);
  applyBodyColours(appearance.colours, (from, to) => recolour(model, from, to));
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  // The size goes into the cached body, so `buildMiniMePetModel` doesn't scale again after posing.
  // Human pets are scaled after posing instead.
  scaleNpc(model, definition);
  lightBody(model);
  return { model, skeleton };
}

/** The posed model, which all entities share, or null while there is none. */
export function buildHumanPetModel(
  npc: Npc,
  definition: NpcDefinition,
  pose: Readonly<NpcPose>,
  ports: PetPorts,
  cache: HumanPetCache,
): Model | null {
  const known = cache.get(npc);
  const dressed = known && !npc.petModelDirty ? known : newHumanPet(npc, definition, ports);
  // While new clothes are on their way, the pet wears the old ones.
  const entry = dressed ?? known;
  if (!entry) return null;
  // The flag is cleared only once a body is there. If the new one can't be built yet, it stays set
  // and the next call tries again.
  if (dressed) {
    cache.set(npc, dressed);
    npc.petModelDirty = false;
  }
  const model = posed(entry, definition, pose, pose.currentAnimation !== definition.idle, ports);
  scaleNpc(model, definition);
  calculateDiagonals(model);
  return model;
}

function newHumanPet(npc: Npc, definition: NpcDefinition, ports: PetPorts): ModelEntry | null {
  const { petItems, petModels, petNewColours, petOriColours } = npc;
  // The slots are paired up before empty ones are filtered out, since the index must match across
  // models, items and colours.
  const slots = Array.from(petModels, (file, slot) => ({
    file,
    flags: slotFlags(petItems[slot], ports),
    from: petOriColours[slot],
    to: petNewColours[slot],
  })).filter(({ file }) => file > 0 && file !== HUMAN_PET_EMPTY_MODEL);
  // Only a plain false holds the body back. Without `cached` the answer is undefined, and a null
  // from `fetch` below ends the attempt instead.
  if (slots.some(({ file, flags }) => ports.cached?.(file, flags) === false)) return null;

  const parts: Model[] = [];
  for (const { file, flags, from, to } of slots) {
    const part = ports.fetch(file, flags);
    if (part === null) {
      // Where files are waited for, one that is missing now won't come any more.
      if (ports.cached) continue;
      return null;
    }
    if (definition.colorChange) tint(part, definition.colorChange);
    // The shorter list sets the limit: three old colours and two new ones give two pairs, and a
    // missing list gives none. Pairs with a colour of 0 or less are skipped.
    for (let i = 0; i < Math.min(from?.length ?? 0, to?.length ?? 0); i++) {
      if (from && to && from[i] > 0 && to[i] > 0) recolour(part, from[i], to[i]);
    }
    parts.push(part);
  }
  return parts.length === 0 ? null : npcBody(parts, definition);
}

/**
 * `custom` comes after the spread so that it overrides what `itemFlags` says. Slots without a
 * known item get no flags.
 */
function slotFlags(itemId: number, { item }: PetPorts): ModelSourceFlags {
  const definition = itemId > 0 ? item(itemId) : null;
  return definition ? { ...itemFlags(definition), custom: false } : {};
}

function posed(
  { model: body, skeleton }: ModelEntry,
  definition: NpcDefinition,
  pose: Readonly<NpcPose>,
  isMoving: boolean,
  { frame, idleAnimations, onUnsupported }: PetPorts,
): Model {
  // Each call overwrites this one model, while the cached body stays the source for the next
  // frame.
  const model = entityModel;
  buildSharedSequenceModel(model, body, pose.primaryFrame === -1 && pose.secondaryFrame === -1);
  // Without a frame lookup, or when standing with idle animations off, the body is returned
  // unposed.
  if (frame && (isMoving || (idleAnimations?.() ?? true))) {
    const { interleave } = pose;
    const fault = poseByFrames(model, skeleton, pose, interleave, frame, definition.varnic);
    // A fault is only reported; the model is still returned and drawn.
    if (fault) onUnsupported?.(fault.step, fault.error);
  }
  return model;
}
