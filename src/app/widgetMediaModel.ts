// The model of a widget, as its animation has it in this frame.
import type { SequenceDefinition } from "../definitions/sequence";
import type { Model } from "../rendering/models/model";
import type { FrameLookup } from "../rendering/models/poses/framePose";
import type { Widget } from "../ui/components/widget";
import {
  getAnimatedModel,
  type MediaModelCache,
  type MediaModelSources,
} from "../ui/drawing/mediaModel";

interface WidgetMediaPorts {
  sequence(id: number, varn: boolean): SequenceDefinition | null;
  readonly frame: FrameLookup;
  readonly sources: MediaModelSources;
  readonly cache: MediaModelCache;
}

/**
 * Stands both for a widget without an animation and for a frame without a secondary part.
 */
const NONE = -1;

/** Null while the animation has no such frame. */
export function widgetMediaModel(
  widget: Widget,
  selected: boolean,
  { sequence, frame, sources, cache }: WidgetMediaPorts,
): Model | null {
  const { varnModel, currentFrame, displayModel } = widget;
  const animation = selected ? widget.enabledAnimation : widget.disabledAnimation;
  let primary = NONE;
  let secondary = NONE;
  if (animation !== NONE) {
    // An unknown sequence becomes an empty object, so its frame ids are undefined and the next
    // line answers null.
    const { primaryFrameIds, secondaryFrameIds } = sequence(animation, varnModel) ?? {};
    // With 4 frames, `currentFrame` 3 is the last that passes and 4 gives null. The widget then
    // has no model at all, not its unanimated one.
    if (!primaryFrameIds || currentFrame >= primaryFrameIds.length) return null;
    primary = primaryFrameIds[currentFrame];
    // The secondary list may be missing or shorter than the primary one; the primary frame is then
    // used alone.
    secondary = secondaryFrameIds?.[currentFrame] ?? NONE;
  }
  const view = {
    disabledMediaType: widget.disabledMediaType,
    disabledMedia: widget.disabledMedia,
    enabledMediaType: widget.enabledMediaType,
    enabledMedia: widget.enabledMedia,
    displaysRecolourable: displayModel !== null,
    gender: widget.gender,
    headKit: widget.headKit,
    headColours: widget.headColors,
  };
  // The secondary frame goes before the primary. Both are plain numbers, so the compiler would not
  // notice a swap. Frames are looked up with the same `varnModel` as the sequence that named them.
  return getAnimatedModel(secondary, primary, selected, view, sources, cache, {
    frame: (id) => frame(id, varnModel),
    displayModel: () => displayModel,
  });
}
