// The models that widgets show: each is built once, and posed and lit anew for each draw.

import type { Model } from "../../rendering/models/model";
import { ANIMATED_WIDGET_COPY, copyModel, WIDGET_COPY } from "../../rendering/models/modelCopy";
import { light } from "../../rendering/models/modelLight";
import { applyFrame, createBones, newSkeleton } from "../../rendering/models/poses/modelAnimate";
import type { SeqFrame } from "../../rendering/models/poses/seqFrame";

/** What the number that stands beside a widget's media type tells. */
export const MEDIA_REGULAR = 1;
export const MEDIA_NPC_HEAD = 2;
export const MEDIA_OWN_HEAD = 3;
export const MEDIA_ITEM = 4;
/** Shows only what has been put into the cache for it. */
export const MEDIA_NONE = 5;
export const MEDIA_ACCOUNT_HEAD = 10;

/** Whether a part that was left out has come meanwhile. */
export type HasArrived = () => boolean;

interface KeptModel {
  readonly model: Model;
  readonly late: readonly HasArrived[];
}

const arrived = (hasArrived: HasArrived): boolean => hasArrived();

/** Built models, unlit, by media type and number. */
export class MediaModelCache {
  private readonly models = new Map<number, KeptModel>();

  get size(): number {
    return this.models.size;
  }

  get(type: number, file: number): Model | null {
    if (type === MEDIA_ACCOUNT_HEAD) return null;
    const kept = this.models.get(this.key(type, file));
    return kept && !kept.late.some(arrived) ? kept.model : null;
  }

  /**
   * Answers whether the model was stored. Heads of accounts are no concern of a type and a number. One
   * without its `late` parts is kept until the first of them is there.
   */
  put(type: number, file: number, model: Model, late: readonly HasArrived[] = []): boolean {
    if (type === MEDIA_ACCOUNT_HEAD) return false;
    this.models.set(this.key(type, file), { model, late });
    return true;
  }

  remove(type: number, file: number): void {
    this.models.delete(this.key(type, file));
  }

  clear(): void {
    this.models.clear();
  }

  /** Numbers from 65536 on share their keys with those of the next types. */
  key(type: number, file: number): number {
    return ((type << 16) + file) | 0;
  }
}

/** What of a widget tells which model it shows. */
export interface MediaWidgetView {
  readonly disabledMediaType: number;
  readonly disabledMedia: number;
  readonly enabledMediaType: number;
  readonly enabledMedia: number;
  /** It shows an item as it is worn, in colours that can be changed. */
  readonly displaysRecolourable: boolean;
  /** For the head of an account. */
  readonly gender: number;
  readonly headKit: ArrayLike<number> | null;
  readonly headColours: ArrayLike<number> | null;
}

/** Each answers an unlit model, or null for none. */
export interface MediaModelSources {
  regular(file: number): Model | null;
  item(id: number, recolourable: boolean): Model | null;
  npcHead?(id: number): Model | null;
  /** The NPC as which one that changes its shape appears now; the others are themselves. */
  npcShape?(id: number): number;
  /** Both heads call back when a part was left out that may yet come. */
  ownHead?(onPartMissing: (hasArrived: HasArrived) => void): Model | null;
  accountHead?(
    gender: number,
    kit: ArrayLike<number> | null,
    colours: ArrayLike<number> | null,
    onPartMissing: (hasArrived: HasArrived) => void,
  ): Model | null;
}

interface MediaModel {
  readonly model: Model | null;
  /** The model, if it was built for the display of an item that can be recoloured. */
  readonly displayModel: Model | null;
}

/** The model is shared: copy it before you change it. */
export function getMediaModel(
  type: number,
  media: number,
  widget: MediaWidgetView,
  sources: MediaModelSources,
  cache: MediaModelCache,
): MediaModel {
  // An NPC in another shape must not speak with the head of the last one.
  const file = type === MEDIA_NPC_HEAD ? (sources.npcShape?.(media) ?? media) : media;
  const cached = cache.get(type, file);
  if (cached !== null) return { model: cached, displayModel: null };
  // The player must not stay bald for want of a file that is still on its way.
  const late: HasArrived[] = [];
  const model = buildMediaModel(type, file, widget, sources, (part) => late.push(part));
  if (model !== null) cache.put(type, file, model, late);
  const isDisplay = type === MEDIA_ITEM && widget.displaysRecolourable;
  return { model, displayModel: isDisplay ? model : null };
}

function buildMediaModel(
  type: number,
  file: number,
  { displaysRecolourable, gender, headKit, headColours }: MediaWidgetView,
  sources: MediaModelSources,
  onPartMissing: (hasArrived: HasArrived) => void,
): Model | null {
  switch (type) {
    case MEDIA_REGULAR:
      return sources.regular(file);
    case MEDIA_NPC_HEAD:
      return sources.npcHead?.(file) ?? null;
    case MEDIA_OWN_HEAD:
      return sources.ownHead?.(onPartMissing) ?? null;
    case MEDIA_ITEM:
      return sources.item(file, displaysRecolourable);
    case MEDIA_ACCOUNT_HEAD:
      return sources.accountHead?.(gender, headKit, headColours, onPartMissing) ?? null;
    default:
      return null;
  }
}

export interface AnimatedModelStages {
  frame?(frameId: number): SeqFrame | null;
  /** The item that is being recoloured. */
  displayModel?(): Model | null;
  setDisplayModel?(model: Model): void;
}

/**
 * The model as a widget draws it this time. The frames are -1 for none; the second is that of the
 * animation itself, which moves the model first.
 */
export function getAnimatedModel(
  firstFrame: number,
  secondFrame: number,
  selected: boolean,
  widget: MediaWidgetView,
  sources: MediaModelSources,
  cache: MediaModelCache,
  stages: AnimatedModelStages = {},
): Model | null {
  const source = shownModel(selected, widget, sources, cache, stages);
  const isStill = firstFrame === -1 && secondFrame === -1;
  if (source === null || (isStill && source.colours === null)) return source;
  const model = copyModel(source, isStill ? WIDGET_COPY : ANIMATED_WIDGET_COPY);
  if (!isStill) {
    const skeleton = newSkeleton();
    createBones(model, skeleton);
    for (const frameId of [secondFrame, firstFrame]) {
      const frame = frameId === -1 ? null : stages.frame?.(frameId);
      if (frame) applyFrame(model, skeleton, frame);
    }
  }
  light(model, 64, widget.displaysRecolourable ? 2000 : 768, -50, -10, -50);
  return model;
}

function shownModel(
  selected: boolean,
  widget: MediaWidgetView,
  sources: MediaModelSources,
  cache: MediaModelCache,
  stages: AnimatedModelStages,
): Model | null {
  const held = !selected && widget.displaysRecolourable ? stages.displayModel?.() : null;
  if (held) return held;
  const type = selected ? widget.enabledMediaType : widget.disabledMediaType;
  const file = selected ? widget.enabledMedia : widget.disabledMedia;
  const { model, displayModel } = getMediaModel(type, file, widget, sources, cache);
  if (displayModel !== null) stages.setDisplayModel?.(displayModel);
  return model;
}
