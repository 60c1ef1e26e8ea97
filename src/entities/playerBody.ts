// Composes a player's body of parts of the body and worn items.
import type { IdentityKitDefinition } from "../definitions/identityKit";
import type { ItemDefinition } from "../definitions/item";
import {
  buildItemBody,
  buildKitBody,
  itemBodyMissing,
  kitBodyMissing,
  lightBody,
  type WornModelPorts,
} from "../definitions/models/wornModel";
import type { Model, ModelArrivals } from "../rendering/models/model";
import { mergeModels } from "../rendering/models/modelMerge";
import {
  type AnimatedHueState,
  recolour,
  recolourAll,
  recolourPairs,
  shiftHue,
} from "../rendering/models/modelTransform";
import type { ModelEntry } from "../rendering/models/poses/framePose";
import { createBones, newSkeleton } from "../rendering/models/poses/modelAnimate";
import { applyBodyColours, COMPOSED_SLOTS } from "./appearance";
import {
  COLOUR_SLOTS,
  EQUIPMENT_ITEM_BASE,
  EQUIPMENT_MODEL_BASE,
  LEFT_HAND_SLOT,
  type Player,
  RECOLOURABLE_ITEMS,
  RIGHT_HAND_SLOT,
} from "./Player";
import { wornOffsets } from "./wornOffsets";

/** A body at rest, shared by all who look like this. */
export interface ComposedBody extends ModelEntry {
  /** The faces of items whose hue cycles. */
  readonly animatedHue?: AnimatedHueState;
  /** All that the body was made from; see `lookOf`. */
  readonly look: Int32Array;
}

/** What of a player shows in the body. */
export type DressedPlayer = Pick<
  Player,
  | "equipment"
  | "gender"
  | "colours"
  | "modelColourOverride"
  | "componentColours"
  | "maxColours"
  | "modifiedColours"
  | "recolourableRefresh"
>;

/** What the hands hold during an action, as equipment values; -1 for what they always hold. */
export interface HandItems {
  readonly leftHandItem: number;
  readonly rightHandItem: number;
}

export interface PlayerBodyPorts extends WornModelPorts, ModelArrivals {
  item(id: number): ItemDefinition | null;
  identityKit(id: number): IdentityKitDefinition | null;
  /** The present hue of items whose hue cycles, from 0 to 63. */
  animatedHueShift?(): number;
}

const IDENTITY_KIT_LIMIT = 151;
/** No body is held back for the files of this one. */
const RESIDENCY_EXEMPT_MODEL = 846;

const COMPONENT_CAPES: readonly number[] = [20769, 20770];
const MAX_CAPE = 20767;
const MAX_CAPE_COLOURS = 4;
/** Which of the seven colours of a component cape takes the place of each of its own. */
const COMPONENT_CAPE_COLOURS = [0, 1, 2, 3, 4, 5, 5, 5, 6, 6];

function equippedAt(
  { equipment }: { readonly equipment: ArrayLike<number> },
  hands: HandItems,
  slot: number,
): number {
  if (slot === RIGHT_HAND_SLOT && hands.rightHandItem >= 0) return hands.rightHandItem;
  if (slot === LEFT_HAND_SLOT && hands.leftHandItem >= 0) return hands.leftHandItem;
  return equipment[slot];
}

export function composeBody(
  player: DressedPlayer,
  hands: HandItems,
  ports: PlayerBodyPorts,
): ComposedBody {
  const hue = ports.animatedHueShift?.() ?? 0;
  const parts: Model[] = [];
  const animatedFaces: number[] = [];
  let faces = 0;
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    const value = equippedAt(player, hands, slot);
    const item = itemOf(value, ports);
    const part = item ? wornItem(player, item, slot, ports) : kitBody(value, ports);
    if (part === null) continue;
    const end = faces + part.trianglesCount;
    if (item?.animatedColor) {
      shiftHue(part, hue);
      animatedFaces.push(faces, end);
    }
    parts.push(part);
    faces = end;
  }
  const model = mergeModels(parts);
  applyBodyColours(player.colours, (from, to) => recolour(model, from, to));
  if (player.modelColourOverride > -1) recolourAll(model, player.modelColourOverride);
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  lightBody(model);
  const look = lookOf(player, hands).slice();
  if (animatedFaces.length === 0) return { model, skeleton, look };
  return { model, skeleton, look, animatedHue: { faces: animatedFaces, base: hue } };
}

export const itemOf = (value: number, ports: PlayerBodyPorts): ItemDefinition | null =>
  value < EQUIPMENT_ITEM_BASE ? null : ports.item(value - EQUIPMENT_ITEM_BASE);

export const kitOf = (value: number, ports: PlayerBodyPorts): IdentityKitDefinition | null =>
  value < EQUIPMENT_MODEL_BASE || value >= EQUIPMENT_ITEM_BASE
    ? null
    : ports.identityKit(value - EQUIPMENT_MODEL_BASE);

function kitBody(value: number, ports: PlayerBodyPorts): Model | null {
  if (value >= EQUIPMENT_MODEL_BASE + IDENTITY_KIT_LIMIT) return null;
  const kit = kitOf(value, ports);
  return kit && buildKitBody(kit, ports);
}

function wornItem(
  player: DressedPlayer,
  item: ItemDefinition,
  slot: number,
  ports: PlayerBodyPorts,
): Model | null {
  const { gender, modifiedColours, recolourableRefresh } = player;
  const offsets = wornOffsets(item, slot);
  const options = offsets ? { offsets } : {};
  if (RECOLOURABLE_ITEMS.includes(item.id) && !item.animatedColor) {
    recolourableRefresh.set(item.id, false);
    const newColours = colourableItemPalette(player, item.id);
    return buildItemBody(item, gender, ports, { ...options, newColours });
  }
  const part = buildItemBody(item, gender, ports, options);
  if (part) recolourPairs(part, item.oldColors, modifiedColours[slot]);
  return part;
}

/** The colours that the player chose for a cape; null for items without such a choice. */
function colourableItemPalette(
  { componentColours, maxColours }: Pick<Player, "componentColours" | "maxColours">,
  itemId: number,
): number[] | null {
  if (COMPONENT_CAPES.includes(itemId)) {
    return COMPONENT_CAPE_COLOURS.map((colour) => componentColours[colour]);
  }
  return itemId === MAX_CAPE ? Array.from(maxColours.subarray(0, MAX_CAPE_COLOURS)) : null;
}

// ── What a body was made from. ──

const CAPE_COLOURS = 7;
const LOOK_SIZE = COMPOSED_SLOTS + 2 + COLOUR_SLOTS + CAPE_COLOURS + MAX_CAPE_COLOURS;
const look = new Int32Array(LOOK_SIZE);

/**
 * All that a body is made from, as numbers: equal ones make equal bodies. The answer holds until the next
 * call. A body's key tells less, as it mixes these numbers and leaves some out.
 */
export function lookOf(player: DressedPlayer, hands: HandItems): Int32Array {
  let wearsComponentCape = false;
  let wearsMaxCape = false;
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    const value = equippedAt(player, hands, slot);
    look[slot] = value;
    if (value === EQUIPMENT_ITEM_BASE + MAX_CAPE) wearsMaxCape = true;
    if (COMPONENT_CAPES.includes(value - EQUIPMENT_ITEM_BASE)) wearsComponentCape = true;
  }
  let at = COMPOSED_SLOTS;
  look[at++] = player.gender;
  look[at++] = player.modelColourOverride;
  for (let i = 0; i < COLOUR_SLOTS; i++) look[at++] = player.colours[i];
  // Colours of capes that aren't worn don't show.
  for (let i = 0; i < CAPE_COLOURS; i++) {
    look[at++] = wearsComponentCape ? player.componentColours[i] : 0;
  }
  for (let i = 0; i < MAX_CAPE_COLOURS; i++) look[at++] = wearsMaxCape ? player.maxColours[i] : 0;
  return look;
}

export function isSameLook(a: Int32Array, b: Int32Array): boolean {
  for (let i = 0; i < LOOK_SIZE; i++) if (a[i] !== b[i]) return false;
  return true;
}

// ── Whether the files are there. ──

/** Asks for all files of the body, so that all that are missing are on their way at once. */
export function isBodyMissing(
  player: { readonly equipment: ArrayLike<number>; readonly gender: number },
  hands: HandItems,
  ports: PlayerBodyPorts,
): boolean {
  if (!ports.cached) return false;
  let isMissing = false;
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    const value = equippedAt(player, hands, slot);
    if (value === EQUIPMENT_MODEL_BASE + RESIDENCY_EXEMPT_MODEL) continue;
    const item = itemOf(value, ports);
    const kit = kitOf(value, ports);
    if (item && itemBodyMissing(item, player.gender, ports)) isMissing = true;
    if (kit && kitBodyMissing(kit, ports)) isMissing = true;
  }
  return isMissing;
}
