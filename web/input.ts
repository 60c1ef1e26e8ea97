// The page's input: key, mouse and touch state, and the events that feed it.
import { KeyState } from "../src/input/KeyState";
import { MouseState } from "../src/input/MouseState";
import { TouchInput } from "../src/input/TouchInput";
import { attachEventBridge } from "../src/platform/browser/eventBridge";
import { newScrollDrag, type ScrollDrag } from "../src/ui/components/scrollInput";
import { bootSurface } from "./page";

export interface PageInput {
  readonly keys: KeyState;
  readonly mouse: MouseState;
  readonly touch: TouchInput;
  readonly wheel: WheelInput;
  readonly scrollDrag: ScrollDrag;
}

/** Wheel notches between two ticks, and what the interaction pass sees of them. */
export interface WheelInput {
  notches: number;
  readonly state: { rotation: number; ctrlHeld: boolean; shiftHeld: boolean };
  /** Told of every turn at once. */
  onTurn?: (notches: number) => void;
}

export function openInput(canvas: HTMLCanvasElement): PageInput {
  const mouse = new MouseState();
  const input: PageInput = {
    keys: new KeyState(),
    mouse,
    touch: new TouchInput(mouse),
    wheel: { notches: 0, state: { rotation: 0, ctrlHeld: false, shiftHeld: false } },
    scrollDrag: newScrollDrag(),
  };
  attachEventBridge(canvas, {
    ...input,
    keepsKeys: () => !bootSurface()?.failed,
    wheel: (notches) => {
      input.wheel.notches = (input.wheel.notches + notches) | 0;
      input.wheel.onTurn?.(notches);
    },
  });
  canvas.focus();
  return input;
}

/** Hands the notches since the last tick to this one. */
export function takeWheelNotches(wheel: WheelInput): void {
  wheel.state.rotation = wheel.notches;
  wheel.notches = 0;
}
