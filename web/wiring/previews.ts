// The models that this page's interfaces show as they are in the world.

import { shownNpc } from "../../src/definitions/models/npcModel";
import { ObjectModelCache } from "../../src/definitions/models/objectParts";
import type { NpcDefinition } from "../../src/definitions/npc";
import { selectNpcPose } from "../../src/entities/npcPose";
import { buildMiniMePetModel, type MiniMeCache } from "../../src/entities/pets";
import { buildPlayerPreviewModel, standFrame } from "../../src/entities/playerPreview";
import { MapDataType } from "../../src/map/mapIndex";
import { fetchModel } from "../../src/rendering/models/files/modelBuild";
import type { Model } from "../../src/rendering/models/model";
import {
  buildDesignPreviewModel,
  buildGfxPreviewModel,
  buildNpcPreviewModel,
  buildObjectPreviewModel,
  type NpcPreviewCache,
} from "../../src/ui/drawing/interfacePreviewModel";
import { MEDIA_NONE, type MediaModelCache } from "../../src/ui/drawing/mediaModel";
import type { ModelPreviews } from "../../src/ui/drawing/previewWidgets";
import { applyDesignOverlayColours } from "../../src/ui/player/characterDesign";
import type { Host } from "../host";
import { widgetLookup } from "./widgetLookup";

type PreviewHost = Pick<Host, "boot" | "definitions" | "entities" | "models" | "ui" | "world">;

/** The line under the previews of things and graphics. */
const STATUS_WIDGET = 26319;

/**
 * Each member is made once here and may keep a cache or a last model between calls. The shown
 * cache belongs to the caller.
 */
export function modelPreviews(host: PreviewHost, shown: MediaModelCache): ModelPreviews {
  const widget = widgetLookup(host);
  return {
    objectModel: objectPreviews(host),
    gfx: graphicPreviews(host),
    npcModel: npcPreviews(host),
    localMiniMePet: miniMePreview(host),
    playerModel: playerPreview(host),
    designModel: designPreview(host),
    // Previews share the one entry under MEDIA_NONE and 0. A null model removes it, so a preview
    // that failed doesn't leave the earlier model on show.
    cache(model) {
      if (model) shown.put(MEDIA_NONE, 0, model);
      else shown.remove(MEDIA_NONE, 0);
    },
    // The widget is looked up at each call; if it isn't there, the text is dropped.
    setStatus(text) {
      const status = widget(STATUS_WIDGET);
      if (status) status.text = text;
    },
    loopCycle: () => host.world.tick,
  };
}

/** A damaged record has no preview. */
function orNull<T>(load: () => T): T | null {
  // Catches only what is thrown during the call itself; a promise that rejects later would pass
  // through.
  try {
    return load();
  } catch {
    // The error is dropped without a report, so the caller sees just a missing record.
    return null;
  }
}

/**
 * The cache lives in this closure and is shared by later calls of the returned function.
 */
function objectPreviews({ definitions, models }: PreviewHost): ModelPreviews["objectModel"] {
  const cache = new ObjectModelCache();
  const ports: Parameters<typeof buildObjectPreviewModel>[1] = {
    fetch: (file, { varnic, is718, custom }) =>
      fetchModel(file, { varn: varnic, is718, custom }, models.files.bytes, true),
  };
  return (id) => {
    // A lookup that throws becomes null, and the && below then ends the call before anything is
    // built.
    const definition = orNull(() => definitions.objectDefinition(id, MapDataType.VARN));
    return definition && buildObjectPreviewModel(definition, ports, cache);
  };
}

const graphicPreviews =
  ({ definitions, models }: PreviewHost): ModelPreviews["gfx"] =>
  (id, varn, frame) => {
    // The answer for failures, which hands back the frame as it was asked for.
    const none = { model: null, clampedFrame: frame };
    if (id < 0) return { ...none, error: "Graphic ID out of bounds" };
    // The two lookups take the flag in opposite senses: negated here, as it stands for the
    // sequence below.
    const definition = definitions.spotAnimationDefinition(id, !varn);
    const sequence = definition?.sequences && definitions.sequence(definition.sequences.id, varn);
    const frames = sequence?.primaryFrameIds;
    // A frame past the end goes back to the first, not to the last: of 5 frames, 4 stays 4 and 5
    // gives 0. Missing frames also give 0, but then no model is built.
    const clampedFrame = frames && frame < frames.length ? frame : 0;
    const model =
      definition && frames
        ? buildGfxPreviewModel(definition, clampedFrame, models.effectPorts, models.spots.cache)
        : null;
    if (!model) return { ...none, error: "Couldn't draw selected graphic" };
    return { model, clampedFrame, error: null };
  };

function npcPreviews({ definitions, entities, models }: PreviewHost): ModelPreviews["npcModel"] {
  // Kept across calls, as are the ports below, so the previews of one wiring share it.
  const cache: NpcPreviewCache = new Map();
  const ports = {
    fetch: models.fetch,
    cached: models.files.cached,
    item: definitions.itemDefinition,
    // An NPC whose shown form can't be worked out gives null instead of ending the preview with an
    // exception.
    shape: (npc: NpcDefinition) => orNull(() => shownNpc(npc, entities.npcPorts)),
    sequence: definitions.sequence,
    frame: models.frame,
    now: Date.now,
  };
  return (id) => {
    const definition = orNull(() => definitions.npcDefinition(id));
    return definition && buildNpcPreviewModel(definition, ports, cache);
  };
}

function miniMePreview({ entities, world }: PreviewHost): ModelPreviews["localMiniMePet"] {
  // Weak keys let an entry go once nothing else holds the object it was stored under.
  const cache: MiniMeCache = new WeakMap();
  return () => {
    // Players with two pets see the first one.
    let first = Number.POSITIVE_INFINITY;
    // The lowest index wins whatever the order of the list: with own pets at 12 and then 7, the
    // result is 7.
    for (const index of world.npcIndices) {
      if (index < first && world.npcs[index]?.miniMe?.localOwner) first = index;
    }
    // With no pet found, first is still infinity, the lookup gives undefined, and the next line
    // returns null.
    const pet = world.npcs[first];
    if (!pet?.miniMe || !pet.definition) return null;
    const pose = selectNpcPose(pet, entities.npcPose);
    // Differs from the null above: here there is a pet, but no pose to show it in.
    if (!pose) return { model: null };
    const { definition, miniMe, secondarySeqId, seqStand } = pet;
    const ports = entities.playerPorts;
    return {
      model: buildMiniMePetModel(miniMe, definition, pose, seqStand, secondarySeqId, ports, cache),
    };
  };
}

/**
 * Builds a new model at each call, with the player's stand frame of that moment.
 */
const playerPreview =
  ({ definitions, entities, ui, world }: PreviewHost): ModelPreviews["playerModel"] =>
  (useTempOutfit) => {
    const { localPlayer } = world;
    const model = buildPlayerPreviewModel(
      localPlayer,
      entities.playerPorts,
      standFrame(localPlayer, definitions.sequence),
      localPlayer.varnMovementAnims,
      useTempOutfit,
    );
    // Colours the built model in place, so it must come before the model is handed out.
    applyDesignOverlayColours(model, ui.design);
    return model;
  };

function designPreview(host: PreviewHost): ModelPreviews["designModel"] {
  const { design } = host.ui;
  // Outlives the single call, so that the design can be shown again without a rebuild.
  let last: Model | null = null;
  return () => {
    // Other previews may have been shown since, so the same model is shown again and again.
    if (!design.viewingSelf) return last;
    // Taken from the host at each rebuild, unlike design, which is held from the start.
    const { definitions, entities, world } = host;
    const { localPlayer } = world;
    const model = buildDesignPreviewModel(
      design.parts,
      design.colours,
      entities.playerPorts,
      standFrame(localPlayer, definitions.sequence),
      localPlayer.varnMovementAnims,
    );
    // The flag is cleared only once a model exists. If none could be built, it stays set, the next
    // call tries again, and until then the earlier model is returned, or null if there was none.
    if (model) {
      design.viewingSelf = false;
      last = model;
    }
    return last;
  };
}
