// Builds the models that widgets show from the definitions of items and of the parts of the body.
import type { IdentityKitDefinition } from "../definitions/identityKit";
import type { ItemDefinition } from "../definitions/item";
import { heapFor } from "../definitions/models/itemModel";
import {
  buildItemBody,
  FEMALE,
  itemFlags,
  MALE,
  mergeFound,
} from "../definitions/models/wornModel";
import type { Player } from "../entities/Player";
import { buildPlayerHead, type HeadSource } from "../entities/playerHead";
import type { Model, ModelArrivals, ModelFetch } from "../rendering/models/model";
import { applyCustomTexture, retexturePairs } from "../rendering/models/modelTexture";
import { recolourPairs } from "../rendering/models/modelTransform";
import type { HasArrived, MediaModelSources } from "../ui/drawing/mediaModel";

/** Heads are shown as far as what builds them is given. */
export interface WidgetModelContext extends ModelFetch, ModelArrivals {
  item(id: number): ItemDefinition | null;
  npcHead?(id: number): Model | null;
  npcShape?(id: number): number;
  identityKit?(id: number): IdentityKitDefinition | null;
  localPlayer?(): HeadOwner | null;
}

type HeadOwner = Pick<Player, "visible" | "npcId" | "equipment" | "colours" | "gender">;

/** Items that come in heaps show a middling one. */
const SHOWN_AMOUNT = 50;

export function widgetModelSources(context: WidgetModelContext): MediaModelSources {
  const { npcHead, npcShape, identityKit, localPlayer } = context;
  return {
    regular: (file) => context.fetch(file, {}),
    item(id, recolourable) {
      const item = context.item(id);
      if (item === null) return null;
      return recolourable
        ? buildItemBody(item, MALE, context)
        : buildWidgetModel(item, SHOWN_AMOUNT, context);
    },
    ...(npcHead && { npcHead }),
    ...(npcShape && { npcShape }),
    ...(identityKit && {
      accountHead(gender, kit, colours, onPartMissing) {
        const source = headSource(tellingOfLate(context, onPartMissing), identityKit);
        return kit && colours && buildPlayerHead(kit, colours, gender, source);
      },
    }),
    ...(identityKit &&
      localPlayer && {
        ownHead(onPartMissing) {
          const player = localPlayer();
          if (!player?.visible) return null;
          if (player.npcId !== -1) return npcHead?.(player.npcId) ?? null;
          const source = headSource(tellingOfLate(context, onPartMissing), identityKit);
          return buildPlayerHead(player.equipment, player.colours, player.gender, source);
        },
      }),
  };
}

/** Which kinds of model the context can show, for the diagnostics. */
export function widgetModelCoverage({ npcHead, identityKit, localPlayer }: WidgetModelContext) {
  return {
    regular: true,
    npcHead: npcHead !== undefined,
    ownHead: localPlayer !== undefined,
    item: true,
    accountHead: identityKit !== undefined,
    none: true,
  };
}

// ── Heads. ──

/** Tells of each model that is still on its way. One that will never come is left out for good. */
function tellingOfLate(
  context: WidgetModelContext,
  onLate: (hasArrived: HasArrived) => void,
): WidgetModelContext {
  return {
    ...context,
    fetch(file, flags) {
      const hasArrived = () => context.cached?.(file, flags) !== false;
      const isLate = !hasArrived();
      const model = context.fetch(file, flags);
      if (model === null && isLate) onLate(hasArrived);
      return model;
    },
  };
}

function headSource(
  context: WidgetModelContext,
  identityKit: (id: number) => IdentityKitDefinition | null,
): HeadSource {
  return {
    kitHead(id) {
      const kit = identityKit(id);
      return kit && buildKitHead(kit, context);
    },
    itemHead(id, gender) {
      const item = context.item(id);
      return item && buildItemHead(item, gender, context);
    },
  };
}

/** What the item adds to a head; null for nothing, and while its model is missing. */
function buildItemHead(
  definition: ItemDefinition,
  gender: number,
  { fetch }: WidgetModelContext,
): Model | null {
  const { maleHead, maleHat, femaleHead, femaleHat } = definition;
  const [headFile, hatFile] = gender === FEMALE ? [femaleHead, femaleHat] : [maleHead, maleHat];
  const flags = itemFlags(definition);
  const head = headFile === -1 ? null : fetch(headFile, flags);
  if (head === null) return null;
  const hat = hatFile === -1 ? null : fetch(hatFile, flags);
  return withItemColours(mergeFound([head, hat]), definition);
}

/** Parts of the body have vintage heads, whatever edition their bodies are of. */
function buildKitHead(
  { headModels }: IdentityKitDefinition,
  { fetch }: WidgetModelContext,
): Model | null {
  const files = Array.from(headModels).filter((file) => file !== -1);
  return mergeFound(files.map((file) => fetch(file, { varn: true })));
}

// ── Items. ──

/** The unlit model of an item, or of the heap that stands for the amount. */
function buildWidgetModel(
  definition: ItemDefinition,
  amount: number,
  context: WidgetModelContext,
): Model | null {
  const heap = amount > 1 ? heapFor(definition, amount) : null;
  if (heap !== null) {
    const heapDefinition = context.item(heap);
    return heapDefinition && buildWidgetModel(heapDefinition, 1, context);
  }
  return withItemColours(context.fetch(definition.mesh, itemFlags(definition)), definition);
}

function withItemColours(model: Model | null, definition: ItemDefinition): Model | null {
  if (model === null) return null;
  const { oldColors, newColors, oldTextures, newTextures, textureFlow, customTexture } = definition;
  recolourPairs(model, oldColors, newColors);
  if (customTexture === null) retexturePairs(model, oldTextures, newTextures, textureFlow);
  applyCustomTexture(model, definition);
  return model;
}
