// The page's input: key, mouse and touch state, and the events that feed it.
import { KeyState } from "../src/input/KeyState";
import { MouseState } from "../src/input/MouseState";
import { type Gesture, type ItemDragRule, TouchInput } from "../src/input/TouchInput";
import { attachEventBridge } from "../src/platform/browser/eventBridge";
import {
  type KeySink,
  keySinkFor,
  SoftKeyboardBridge,
  type SoftKeyboardProfile,
} from "../src/platform/browser/softKeyboard";
import { newScrollDrag, type ScrollDrag } from "../src/ui/components/scrollInput";
import { bootSurface } from "./page";

export interface PageInput {
  readonly keys: KeyState;
  readonly mouse: MouseState;
  readonly touch: TouchInput;
  /** What the game makes of touches. */
  readonly touched: TouchTargets;
  /** Types into the game for whatever isn't a keyboard. */
  readonly uiKeySink: KeySink;
  /** Null in the other layouts. */
  readonly softKeyboard: SoftKeyboardBridge | null;
  readonly wheel: WheelInput;
  readonly scrollDrag: ScrollDrag;
}

/** Empty until there is a game to touch. */
export interface TouchTargets {
  gesture?: (gesture: Readonly<Gesture>) => void;
  itemRuleAt?: ItemDragRule;
  /** Presses the on-screen key under a point; -1 when there is none. */
  pressKeypadAt?: (x: number, y: number) => number;
  /** The text field under a point. */
  softKeyTargetAt?: (x: number, y: number) => SoftKeyboardProfile | null;
}

/** Wheel notches between two ticks, and what the interaction pass sees of them. */
interface WheelInput {
  notches: number;
  readonly state: { rotation: number; ctrlHeld: boolean; shiftHeld: boolean };
  /** Told of every turn at once. */
  onTurn?: (notches: number) => void;
}

export function openInput(canvas: HTMLCanvasElement, mobile: boolean): PageInput {
  const keys = new KeyState();
  const mouse = new MouseState();
  const touched: TouchTargets = {};
  const uiKeySink = keySinkFor(keys);
  const softKeyboard = mobile ? new SoftKeyboardBridge(document, uiKeySink) : null;
  const input: PageInput = {
    keys,
    mouse,
    touch: new TouchInput(
      mouse,
      (gesture) => touched.gesture?.(gesture),
      (x, y) => touched.itemRuleAt?.(x, y) ?? "no",
    ),
    touched,
    uiKeySink,
    softKeyboard,
    wheel: { notches: 0, state: { rotation: 0, ctrlHeld: false, shiftHeld: false } },
    scrollDrag: newScrollDrag(),
  };
  attachEventBridge(canvas, {
    ...input,
    ...(softKeyboard && {
      softKeys: {
        bridge: softKeyboard,
        targetAt: (x, y) => touched.softKeyTargetAt?.(x, y) ?? null,
      },
    }),
    keypad: { pressAt: (x, y) => touched.pressKeypadAt?.(x, y) ?? -1 },
    keepsKeys: () => !bootSurface()?.failed,
    wheel: (notches) => {
      input.wheel.notches = (input.wheel.notches + notches) | 0;
      input.wheel.onTurn?.(notches);
    },
  });
  canvas.focus();
  // An Enter in the chat would close it again.
  document.getElementById("about")?.addEventListener("toggle", () => canvas.focus());
  return input;
}

/** Hands the notches since the last tick to this one. */
export function takeWheelNotches(wheel: WheelInput): void {
  wheel.state.rotation = wheel.notches;
  wheel.notches = 0;
}
