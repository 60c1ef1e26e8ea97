// Widgets that show a model which the client makes for them: previews of things, of NPCs, of the player.
import type { Model } from "../../rendering/models/model";
import type { Widget } from "../components/widget";
import { MEDIA_NONE } from "./mediaModel";

/** Builds the previews; null for a model that isn't there, or not yet: then the widget shows none. */
export interface ModelPreviews {
  objectModel(id: number): Model | null;
  /** With it the frame to go on from, and why there is no model. */
  gfx(
    id: number,
    varnModel: boolean,
    frame: number,
  ): { readonly model: Model | null; readonly clampedFrame: number; readonly error: string | null };
  npcModel(id: number): Model | null;
  /** Null without such a pet. */
  localMiniMePet(): { readonly model: Model | null } | null;
  playerModel(useTempOutfit: boolean): Model | null;
  designModel(): Model | null;
  /** Makes the model the one that widgets of media type 5 show; they share it. */
  cache(model: Model | null): void;
  /** Writes the line under the preview. */
  setStatus(text: string): void;
  loopCycle(): number;
}

const SUPPRESSED_NPC = 5090;
const ANGLES = 2047;
const PREVIEW_PITCH = 150;
const MIN_ZOOM = 300;

/** Fills the widget, if its content type is one of these. */
export function fillPreview(widget: Widget, previews: ModelPreviews): void {
  const { contentType, npcDisplay } = widget;
  switch (contentType) {
    case 2716:
      showThing(
        widget,
        previews,
        previews.objectModel(npcDisplay),
        "Couldn't draw selected object",
      );
      break;
    case 2184: {
      const { currentFrame, varnModel } = widget;
      const { model, clampedFrame, error } = previews.gfx(npcDisplay, varnModel, currentFrame);
      widget.currentFrame = clampedFrame;
      showThing(widget, previews, model, error ?? "Couldn't draw selected graphic");
      break;
    }
    case 3291:
      if (npcDisplay === -1 || npcDisplay === SUPPRESSED_NPC) previews.cache(null);
      else showNpc(widget, previews);
      break;
    case 3298: {
      const pet = previews.localMiniMePet();
      if (pet) showBody(widget, previews, 0, pet.model);
      else previews.cache(null);
      break;
    }
    case 327:
      showBody(widget, previews, PREVIEW_PITCH, previews.designModel());
      break;
    case 328:
      showBody(widget, previews, PREVIEW_PITCH, previews.playerModel(false));
      break;
    case 4206:
      showBody(widget, previews, 100, previews.playerModel(true));
      break;
  }
}

/** Things turn round and round. */
function showThing(
  widget: Widget,
  previews: ModelPreviews,
  model: Model | null,
  failure: string,
): void {
  show(widget, previews, model);
  if (model) {
    widget.rotationX = PREVIEW_PITCH;
    widget.rotationY = ((1024 * previews.loopCycle()) / 160) & ANGLES;
  }
  previews.setStatus(model ? "" : failure);
}

/** Bodies sway from side to side. */
function showBody(
  widget: Widget,
  previews: ModelPreviews,
  pitch: number,
  model: Model | null,
): void {
  widget.rotationX = pitch;
  widget.rotationY = (256 * Math.sin(previews.loopCycle() / 40)) & ANGLES;
  show(widget, previews, model);
}

function showNpc(widget: Widget, previews: ModelPreviews): void {
  const model = previews.npcModel(widget.npcDisplay);
  if (model && widget.autoFitModel && widget.fittedNpc !== widget.npcDisplay) {
    fitNpcModel(widget, model);
    widget.fittedNpc = widget.npcDisplay;
  }
  showBody(widget, previews, 0, model);
}

function show(widget: Widget, previews: ModelPreviews, model: Model | null): void {
  previews.cache(model);
  if (!model) return;
  widget.disabledMediaType = MEDIA_NONE;
  widget.disabledMedia = 0;
}

/** Places an NPC so that it fills the widget. */
export function fitNpcModel(
  widget: Widget,
  model: Pick<Model, "verticesCount" | "verticesX" | "verticesY" | "verticesZ">,
): void {
  const { verticesCount, verticesX, verticesY, verticesZ } = model;
  let top = 0;
  let bottom = 0;
  let widest = 0;
  for (let i = 0; i < verticesCount; i++) {
    top = Math.min(top, verticesY[i]);
    bottom = Math.max(bottom, verticesY[i]);
    widest = Math.max(widest, verticesX[i] ** 2 + verticesZ[i] ** 2);
  }
  const radius = Math.trunc(Math.sqrt(widest));
  const height = Math.max(bottom - top, 1);
  const zoomForHeight = Math.trunc((height * 512 * 10) / (widget.height * 8));
  const zoomForWidth = Math.trunc((radius * 2 * 512 * 10) / (widget.width * 9));
  widget.zoom = Math.max(zoomForHeight, zoomForWidth, MIN_ZOOM);
  const middle = Math.trunc((top + bottom) / 2);
  widget.modelOffsetY = Math.trunc((-middle * 512) / widget.zoom);
}
