// Builds the pieces that a body is made of: worn items, and parts of the body itself. They come unlit and
// without bones, since the whole body gets both once it is merged.

import { SWITCH_HANDS_CUSTOM_MODELS } from "../../rendering/models/files/modelBuild";
import type {
  Model,
  ModelArrivals,
  ModelFetch,
  ModelSourceFlags,
} from "../../rendering/models/model";
import { light, tint } from "../../rendering/models/modelLight";
import { mergeModels } from "../../rendering/models/modelMerge";
import { applyCustomTexture, retexturePairs } from "../../rendering/models/modelTexture";
import { move, recolourPairs, rotate180, scale } from "../../rendering/models/modelTransform";
import type { IdentityKitDefinition } from "../identityKit";
import type { ItemDefinition } from "../item";

export const MALE = 0;
export const FEMALE = 1;

/** An item's colours have no replacement, or not all of them have. */
export type WornFault = "nullPalette" | "shortPalette";

export interface WornModelPorts extends ModelFetch {
  onUnsupported?(kind: WornFault): void;
}

/** Replaces the definition's offsets, each for itself. */
interface WornOffsetOverride {
  readonly maleX?: number;
  readonly maleY?: number;
  readonly maleZ?: number;
  readonly femaleX?: number;
  readonly femaleY?: number;
  readonly femaleZ?: number;
}

interface WornOptions {
  readonly offsets?: WornOffsetOverride;
  /** In place of the definition's; null leaves the item without any. */
  readonly newColours?: ArrayLike<number> | null;
}

/** A model that sits wrong on every body. */
const NUDGED_MODEL = 64000;
/** Items that are worn stretched, whatever height their definition gives them. */
const TALL_SCALE_ID = 14991;
const TALL_SCALE_MIN_ID = 60000;
const TALL_SCALE_SLOT = 7;
const TALL_SCALE_Y = 133;

export const itemFlags = ({ varn, is718, custom, hm3 }: ItemDefinition): ModelSourceFlags => ({
  varn,
  is718,
  custom,
  hm3,
});

/** Null for an item that this gender doesn't show, and while its first model is missing. */
export function buildItemBody(
  definition: ItemDefinition,
  gender: number,
  ports: WornModelPorts,
  options: WornOptions = {},
): Model | null {
  const { custom, textureFlow, customTexture, colorChange } = definition;
  const files = wornFiles(definition, gender);
  const model = fetchWorn(files, itemFlags(definition), ports);
  if (model === null) return null;

  offset(model, definition, gender, options.offsets);
  if (files[0] === NUDGED_MODEL) move(model, 0, 3, 3);
  if (definition.switchHands || (custom && SWITCH_HANDS_CUSTOM_MODELS.has(files[0]))) {
    rotate180(model);
  }
  if (isTall(definition)) scale(model, definition.scaleX, TALL_SCALE_Y, definition.scaleZ);

  const { newColours = definition.newColors } = options;
  recolourPairs(model, definition.oldColors, newColours);
  reportMissingColours(definition.oldColors, newColours, ports);
  if (customTexture === null) {
    retexturePairs(model, definition.oldTextures, definition.newTextures, textureFlow);
  }
  applyCustomTexture(model, definition);
  if (colorChange !== null) tint(model, colorChange);
  return model;
}

type WornFiles = readonly [first: number, second: number, third: number];

const wornFiles = (item: ItemDefinition, gender: number): WornFiles =>
  gender === FEMALE
    ? [item.femaleModel1, item.femaleModel2, item.femaleEmblem]
    : [item.maleModel1, item.maleModel2, item.maleEmblem];

function fetchWorn(
  [first, second, third]: WornFiles,
  flags: ModelSourceFlags,
  ports: WornModelPorts,
): Model | null {
  const model = first === -1 ? null : ports.fetch(first, flags);
  // An item without a second model has no third one either, whatever its record says.
  if (model === null || second === -1) return model;
  return mergeFound([
    model,
    ports.fetch(second, flags),
    third === -1 ? null : ports.fetch(third, flags),
  ]);
}

/** The models that are there, as one; null without any. */
export function mergeFound(parts: readonly (Model | null)[]): Model | null {
  const found = parts.filter((part) => part !== null);
  return found.length > 1 ? mergeModels(found) : (found[0] ?? null);
}

function offset(
  model: Model,
  item: ItemDefinition,
  gender: number,
  override: WornOffsetOverride = {},
): void {
  if (gender === MALE) {
    const { maleX, maleY, maleZ } = override;
    move(model, maleX ?? item.maleOffsetX, maleY ?? item.maleOffsetY, maleZ ?? item.maleOffsetZ);
  } else if (gender === FEMALE) {
    const { femaleX, femaleY, femaleZ } = override;
    move(
      model,
      femaleX ?? item.femaleOffsetX,
      femaleY ?? item.femaleOffsetY,
      femaleZ ?? item.femaleOffsetZ,
    );
  }
}

const isTall = ({ id, slot }: ItemDefinition): boolean =>
  id === TALL_SCALE_ID || (id >= TALL_SCALE_MIN_ID && slot === TALL_SCALE_SLOT);

function reportMissingColours(
  from: ArrayLike<number> | null,
  to: ArrayLike<number> | null,
  { onUnsupported }: WornModelPorts,
): void {
  if (from === null) return;
  if (to === null) onUnsupported?.("nullPalette");
  else if (to.length < from.length) onUnsupported?.("shortPalette");
}

/** Null while none of its models is there. */
export function buildKitBody(kit: IdentityKitDefinition, ports: WornModelPorts): Model | null {
  const files = Array.from(kit.bodyModels ?? []);
  const model = mergeFound(files.map((file) => ports.fetch(file, {})));
  if (model === null) return null;
  recolourPairs(model, kit.oldColors, kit.newColors);
  retexturePairs(model, kit.oldTextures, kit.newTextures);
  return model;
}

/** For a body that is merged and has its bones. */
export const lightBody = (model: Model): void => light(model, 80, 850, -30, -150, -30);

// ── Whether the files are there. ──

export function itemBodyMissing(
  item: ItemDefinition,
  gender: number,
  ports: ModelArrivals,
): boolean {
  const files = wornFiles(item, gender);
  if (files[0] === -1) return false;
  return isAnyMissing(
    files.filter((file) => file !== -1),
    itemFlags(item),
    ports,
  );
}

export const kitBodyMissing = (
  { bodyModels }: IdentityKitDefinition,
  ports: ModelArrivals,
): boolean => isAnyMissing(bodyModels ?? [], {}, ports);

/** Asks for all, so that all that are missing are on their way at once. */
function isAnyMissing(
  files: Iterable<number>,
  flags: ModelSourceFlags,
  { cached }: ModelArrivals,
): boolean {
  let isMissing = false;
  for (const file of files) if (cached?.(file, flags) === false) isMissing = true;
  return isMissing;
}
