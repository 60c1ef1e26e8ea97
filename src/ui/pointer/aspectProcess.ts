// What the pointer, the time and changed variables do to the interfaces that scripts lay out.
import { MouseButton, type MouseSample } from "../../input/MouseState";
import { clipToLayer, LAYER_LISTS, seenPart } from "../components/aspectClip";
import { LayerPath } from "../components/LayerPath";
import { type Widget, WidgetType } from "../components/widget";
import { addActions } from "../menu/componentRows";
import type { Menu } from "../menu/menu";
import {
  type Cs2Hooks,
  TRANSMIT_TRIGGERS_COUNT,
  TRANSMIT_TRIGGERS_MASK,
} from "../scripts/Cs2Hooks";

export interface AspectContext {
  widget(id: number): Widget | null;
  readonly menu: Menu;
  readonly hooks: Cs2Hooks;
  /** This tick's input. */
  readonly mouse: Readonly<Pick<MouseSample, "clickMode2" | "clickMode3" | "clickX" | "clickY">>;
  readonly wheel: { readonly rotation: number };
  report(component: Widget, error: unknown): void;
}

/**
 * Shared by the whole recursion: it holds the ids of the layers being walked, so each successful
 * enter needs its leave, or later passes would take that layer for one inside itself.
 */
const path = new LayerPath();

/**
 * Tests sibling components inside a clip rectangle; (layerX, layerY) is where their layer's content
 * begins. Among components that a script created, the id 0 marks an unused place.
 */
export function processAspect(
  components: readonly number[] | null,
  context: AspectContext,
  left: number,
  top: number,
  right: number,
  bottom: number,
  layerX: number,
  layerY: number,
  mouseX: number,
  mouseY: number,
  areCreated = false,
): void {
  if (!components) return;
  for (const id of components) {
    // In the list of a layer's fixed children, 0 is looked up like any other id.
    const component = id === 0 && areCreated ? null : context.widget(id);
    // Skipping a hidden component skips its whole subtree as well, timers and transmit hooks
    // included.
    if (!component || component.realHide) continue;
    const x = component.aspectX + layerX;
    const y = component.aspectY + layerY;
    // Caught for each component, so one that fails is reported and its siblings still get their
    // turn. Nested calls catch their own, so a child's error doesn't end its layer's walk.
    try {
      processComponent(component, context, left, top, right, bottom, x, y, mouseX, mouseY);
    } catch (error) {
      context.report(component, error);
    }
  }
}

function processComponent(
  component: Widget,
  context: AspectContext,
  outerLeft: number,
  outerTop: number,
  outerRight: number,
  outerBottom: number,
  x: number,
  y: number,
  mouseX: number,
  mouseY: number,
): void {
  if (!clipToLayer(component, x, y, outerLeft, outerTop, outerRight, outerBottom)) return;
  // Taken into locals at once, since the walk through the children clips into the same shared
  // object.
  const { left, top, right, bottom } = seenPart;

  const { hooks, menu, mouse } = context;
  const inside = mouseX >= left && mouseY >= top && mouseX < right && mouseY < bottom;
  const { clickMode3, clickX, clickY } = mouse;
  // Judged by where the press happened, not by where the pointer is now, so this can be true while
  // `inside` is false.
  const clicked =
    clickMode3 === MouseButton.Left &&
    clickX >= left &&
    clickY >= top &&
    clickX <= right &&
    clickY <= bottom;
  if (inside && !menu.open) addActions(menu, component);
  // Must come before this component queues its own pointer hooks: the cancelling is aimed at those
  // of components visited earlier.
  if (inside && component.noClickThrough) hooks.cancelMouseHooks();
  // Hooks get the pointer relative to the component's own corner, even where that corner is
  // clipped away: with x at 100 and the pointer at 130 they see 30.
  queuePointerHooks(component, context, inside, clicked, mouseX - x, mouseY - y);
  hooks.add(hooks.high, component, component.onTimerHook);
  queueTransmitHooks(component, hooks);

  if (component.type !== WidgetType.Layer) return;
  // Stands outside the try below, so that a refused enter isn't followed by a leave. The caller's
  // catch reports the layer, whose own hooks are already queued.
  if (!path.enter(component.id)) throw new Error("it lies inside itself");
  try {
    // Scrolling moves the content against the layer: with the layer at y 50 and scrollY 30, a
    // child whose aspectY is 40 lands at 60.
    const contentX = x - component.scrollX;
    const contentY = y - component.scrollY;
    for (const areCreated of LAYER_LISTS) {
      const list = areCreated ? component.cc : component.children;
      processAspect(
        list,
        context,
        left,
        top,
        right,
        bottom,
        contentX,
        contentY,
        mouseX,
        mouseY,
        areCreated,
      );
    }
  } finally {
    path.leave();
  }
}

/** A quick click is over when it is seen: the component is clicked and released in one pass. */
function queuePointerHooks(
  component: Widget,
  { hooks, mouse, wheel }: AspectContext,
  inside: boolean,
  clicked: boolean,
  x: number,
  y: number,
): void {
  const { low, normal } = hooks;
  const pressed = inside && mouse.clickMode2 === MouseButton.Left;
  if (inside && wheel.rotation !== 0) {
    // The wheel has no place to tell, so the rotation travels in the position of y.
    hooks.add(low, component, component.onMouseWheelHook, true, 0, wheel.rotation);
  }
  if (clicked && !component.mouseHeld) {
    component.mouseHeld = true;
    hooks.add(low, component, component.onClickHook, true, x, y);
  }
  if (inside && !component.mouseOver) {
    component.mouseOver = true;
    hooks.add(low, component, component.onMouseOverHook, true, x, y);
  }
  // Repeats need a press that began on this component, while the hold hook below runs for any left
  // press over it. Moving off with the button down counts as a release.
  if (component.mouseHeld && pressed) {
    hooks.add(low, component, component.onClickRepeatHook, true, x, y);
  } else if (component.mouseHeld) {
    component.mouseHeld = false;
    hooks.add(normal, component, component.onReleaseHook, true, x, y);
  }
  if (pressed) hooks.add(low, component, component.onHoldHook, true, x, y);
  if (!inside && component.mouseOver) {
    component.mouseOver = false;
    hooks.add(normal, component, component.onMouseLeaveHook, true, x, y);
  }
}

function queueTransmitHooks(component: Widget, hooks: Cs2Hooks): void {
  const { onVarcTransmitHook, onVarcstrTransmitHook, varcTransmitList, varcstrTransmitList } =
    component;
  if (onVarcTransmitHook) {
    const count = hooks.varcTransmitTriggersCount;
    const seen = component.varcTransmitTriggerIndex;
    if (hears(varcTransmitList, hooks.varcTransmitTriggers, seen, count)) {
      hooks.add(hooks.low, component, onVarcTransmitHook);
    }
    // Moves on even when nothing matched, so each change is examined once. Several changes since
    // the last pass queue the hook a single time.
    component.varcTransmitTriggerIndex = count;
  }
  if (onVarcstrTransmitHook) {
    const count = hooks.varcstrTransmitTriggersCount;
    const seen = component.varcstrTransmitTriggerIndex;
    if (hears(varcstrTransmitList, hooks.varcstrTransmitTriggers, seen, count)) {
      hooks.add(hooks.low, component, onVarcstrTransmitHook);
    }
    component.varcstrTransmitTriggerIndex = count;
  }
}

/** Whether a component listens to one of the changes since `seen`. Those that the ring lost may all be. */
function hears(
  listeners: readonly number[] | null,
  triggers: Int32Array,
  seen: number,
  count: number,
): boolean {
  if (count <= seen) return false;
  // Without a list, a component hears every change. Beyond the ring's size the oldest entries are
  // overwritten, so a match can no longer be ruled out.
  if (!listeners || count - seen > TRANSMIT_TRIGGERS_COUNT) return true;
  // The counters keep growing and only the mask turns them into places in the ring: seen 5 and
  // count 8 examine changes 5, 6 and 7.
  for (let change = seen; change < count; change++) {
    if (listeners.includes(triggers[change & TRANSMIT_TRIGGERS_MASK])) return true;
  }
  return false;
}
