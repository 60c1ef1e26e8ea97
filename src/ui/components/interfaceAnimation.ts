// Moves the animations of an interface's models on, once for each drawn frame.
import type { SequenceDefinition } from "../../definitions/sequence";
import { LayerPath } from "./LayerPath";
import { isSelected, type ScriptContext } from "./valueScripts";
import { type Widget, WidgetType } from "./widget";

interface WidgetLookup {
  widget(id: number): Widget | null;
}

export interface AnimationContext extends ScriptContext {
  widget(id: number): Widget | null;
  /** `varnModel` asks for the vintage edition. */
  sequence(id: number, varnModel: boolean): SequenceDefinition | null;
}

/**
 * Ends a child list early and also marks a model state that has no animation.
 */
const NONE = -1;

/**
 * Both walks share this path, so each successful enter needs its leave. A layer whose enter is
 * refused is skipped with its children.
 */
const path = new LayerPath();

/** Moves the models under an interface on by some ticks; answers whether any shows another frame now. */
export function processInterfaceAnimation(
  elapsed: number,
  interfaceId: number,
  context: AnimationContext,
): boolean {
  const root = context.widget(interfaceId);
  return root !== null && walk(elapsed, root, context);
}

function walk(elapsed: number, root: Widget, context: AnimationContext): boolean {
  if (!root.children || !path.enter(root.id)) return false;
  let hasMoved = false;
  try {
    for (const id of root.children) {
      if (id === NONE) break;
      const child = context.widget(id);
      if (!child) continue;
      // The recursive call stands left of the "or", so a layer is still walked when an earlier
      // sibling has already moved.
      if (child.type === WidgetType.Layer) hasMoved = walk(elapsed, child, context) || hasMoved;
      else if (child.type === WidgetType.Model)
        hasMoved = advance(elapsed, child, context) || hasMoved;
    }
  } finally {
    // advance can throw, and the shared path has to be left even then.
    path.leave();
  }
  return hasMoved;
}

/**
 * A frame of length n stays for n + 1 ticks. With a timer of 0, 5 elapsed ticks and a length of 3,
 * the timer drops by 4 to 1 and the next frame begins; if that one's length is at least 1, the
 * loop ends there.
 */
function advance(elapsed: number, model: Widget, context: AnimationContext): boolean {
  const { disabledAnimation, enabledAnimation, varnModel } = model;
  if (disabledAnimation === NONE && enabledAnimation === NONE) return false;
  const animation = isSelected(model, context) ? enabledAnimation : disabledAnimation;
  const sequence = animation === NONE ? null : context.sequence(animation, varnModel);
  // An animation that is missing has one frame without a length.
  if (!sequence || sequence.getFrameLength(0) < 0) return false;

  let hasMoved = false;
  model.frameTimer = (model.frameTimer + elapsed) | 0;
  for (;;) {
    const length = sequence.getFrameLength(model.currentFrame);
    // A length of -1 would take nothing off the timer, and the loop would not end.
    if (length < 0) {
      throw new RangeError(
        `widget ${model.id}: frame ${model.currentFrame} of sequence ${animation} lasts ${length} ticks`,
      );
    }
    if (model.frameTimer <= length) return hasMoved;
    model.frameTimer -= length + 1;
    model.currentFrame = nextFrame(model.currentFrame, sequence);
    hasMoved = true;
  }
}

/**
 * Past the last frame it goes back by frameStep: with 10 frames and a step of 4, frame 9 is
 * followed by 6. A step of 0, or one above 10, lands outside the sequence and gives frame 0.
 */
function nextFrame(frame: number, { frameCount, frameStep }: SequenceDefinition): number {
  const next = frame + 1;
  if (next < frameCount) return next;
  const back = next - frameStep;
  return back >= 0 && back < frameCount ? back : 0;
}

/** Puts all components under an interface back to their first frame. */
export function resetInterfaceAnimation(interfaceId: number, context: WidgetLookup): void {
  const root = context.widget(interfaceId);
  if (root) reset(root, context);
}

/**
 * Resets children of every type, not just models, but leaves the root's own frame as it is.
 */
function reset(root: Widget, context: WidgetLookup): void {
  if (!root.children || !path.enter(root.id)) return;
  for (const id of root.children) {
    if (id === NONE) break;
    const child = context.widget(id);
    if (!child) continue;
    if (child.type === WidgetType.Layer) reset(child, context);
    child.currentFrame = 0;
    child.frameTimer = 0;
  }
  path.leave();
}
