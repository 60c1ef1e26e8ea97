// The one place where the page's input enters the game: pointer, wheel and touch events of the canvas,
// and the keys and focus of the window. It also keeps the page from acting on them itself.
import {
  fromDomButton,
  PointerButton,
  resolveButton,
  resolveClickMode,
} from "../../input/buttonMapping";
import { charFor, virtualCodeFor } from "../../input/domKeys";
import type { KeyState } from "../../input/KeyState";
import type { MouseState } from "../../input/MouseState";
import type { TouchInput } from "../../input/TouchInput";
import { isFormFieldTarget } from "./formFieldTarget";

/** Where events go. `Field` names a text field that the phone's own keyboard can type into. */
export interface EventTargets<Field> {
  readonly keys: KeyState;
  readonly mouse: MouseState;
  readonly touch: TouchInput;
  /** Whether keys like F5 are the game's, not the page's; always when absent. */
  keepsKeys?(): boolean;
  /** Takes whole notches, positive when scrolling down. */
  wheel?(notches: number): void;
  readonly softKeys?: {
    readonly bridge: {
      open(field: Field): void;
      close(): void;
      /** The touch that has opened or closed a field is over. */
      touched?(isTap: boolean): void;
      /** Whether the event belongs to the bridge's own text field. */
      ownsEvent(target: EventTarget | null): boolean;
    };
    targetAt(x: number, y: number): Field | null;
  };
  readonly keypad?: {
    /** Presses the on-screen key under a point; -1 when there is none. */
    pressAt(x: number, y: number): number;
  };
}

/** Keys on which a page would scroll, move its focus or open something. */
const SUPPRESSED_KEYS: ReadonlySet<string> = new Set([
  "Tab",
  "Space",
  "ArrowLeft",
  "ArrowUp",
  "ArrowRight",
  "ArrowDown",
  ...Array.from({ length: 12 }, (_, i) => `F${i + 1}`),
]);

const DEAD_KEY = "Dead";
/** In place of a key's code, for characters that more than one has made. */
const NO_KEY = 0;

/** Each button's bit among those that are held. */
const BUTTON_BITS = [1, 4, 2, 8, 16];

/** How much wheel movement makes a notch, by the unit that the event counts in. */
const PIXELS_PER_NOTCH = 100;
const LINES_PER_NOTCH = 3;
const PAGES_PER_NOTCH = 1;

/** The canvas pixel under a point of the page. A captured pointer can lie outside the canvas. */
function toCanvasPixels(
  canvas: HTMLCanvasElement,
  clientX: number,
  clientY: number,
): { x: number; y: number } {
  const box = canvas.getBoundingClientRect();
  return {
    x: scaled(clientX - box.left, canvas.width, box.width),
    y: scaled(clientY - box.top, canvas.height, box.height),
  };
}

/** Multiplied first, as a rounded scale would put some points one pixel too low. */
function scaled(distance: number, pixels: number, size: number): number {
  return Math.floor(size === 0 ? distance : (distance * pixels) / size);
}

/**
 * Listens until the handle's `detach`. An event's own time counts, in milliseconds, not when a busy page gets
 * to it: else a short tap could pass for a long press.
 */
export function attachEventBridge<Field>(
  canvas: HTMLCanvasElement,
  targets: EventTargets<Field>,
  timeOf: (event: Event) => number = ({ timeStamp }) => timeStamp,
): { detach(): void } {
  const listening = new AbortController();
  attachPointer(canvas, targets, timeOf, listening.signal);
  attachWheel(canvas, targets, listening.signal);
  attachKeys(targets, listening.signal);
  return { detach: () => listening.abort() };
}

function attachPointer<Field>(
  canvas: HTMLCanvasElement,
  { mouse, touch, keypad, softKeys }: EventTargets<Field>,
  timeOf: (event: Event) => number,
  signal: AbortSignal,
): void {
  const pointerOf = (event: PointerEvent) => ({
    id: event.pointerId,
    ...toCanvasPixels(canvas, event.clientX, event.clientY),
  });

  /** Whose touch has opened or closed a text field. */
  let typist: number | undefined;

  /** Within the event itself, or the phone won't show its keyboard. */
  const offerToSoftKeys = (event: PointerEvent, x: number, y: number) => {
    if (softKeys === undefined) return;
    typist = event.pointerId;
    const field = softKeys.targetAt(x, y);
    if (field === null) {
      softKeys.bridge.close();
      return;
    }
    softKeys.bridge.open(field);
    // The page would take the focus from the field again.
    event.preventDefault();
  };

  const pressMouse = (event: PointerEvent, x: number, y: number) => {
    const { altKey, button, metaKey } = event;
    const when = timeOf(event);
    const pressed = fromDomButton(button);
    mouse.submitMove(x, y, when);
    const resolved = resolveButton(pressed, altKey, metaKey);
    mouse.submitPress(x, y, resolved, when, resolveClickMode(pressed));
  };

  /** The button that stays down is held from now on. */
  const releaseOne = ({ altKey, buttons, metaKey }: PointerEvent) => {
    const held = fromDomButton(BUTTON_BITS.findIndex((bit) => (buttons & bit) !== 0));
    mouse.submitHold(resolveButton(held, altKey, metaKey), resolveClickMode(held));
  };

  canvas.addEventListener(
    "pointerdown",
    (event) => {
      const pointer = pointerOf(event);
      const { x, y } = pointer;
      const isTouch = event.pointerType === "touch";
      const button = fromDomButton(event.button);
      const isLeftButton = !isTouch && button === PointerButton.Left;
      if ((event.isPrimary || isLeftButton) && keypad !== undefined && keypad.pressAt(x, y) >= 0) {
        event.preventDefault();
        return;
      }
      if (isTouch) {
        touch.down(pointer, timeOf(event));
      } else {
        pressMouse(event, x, y);
      }
      if (isTouch || isLeftButton) offerToSoftKeys(event, x, y);
      capture(canvas, event.pointerId);
    },
    { signal },
  );

  canvas.addEventListener(
    "pointermove",
    (event) => {
      const pointer = pointerOf(event);
      const { x, y } = pointer;
      if (event.pointerType === "touch") {
        touch.move(pointer, timeOf(event));
        return;
      }
      // While one button is held, browsers report the others as moves.
      if ((event.buttons & BUTTON_BITS[event.button]) !== 0) {
        pressMouse(event, x, y);
        return;
      }
      mouse.submitMove(x, y, timeOf(event));
      if (event.button >= 0) releaseOne(event);
    },
    { signal },
  );

  const release = (event: PointerEvent) => {
    releaseCapture(canvas, event.pointerId);
    const isCancelled = event.type === "pointercancel";
    if (event.pointerType !== "touch") {
      if (isCancelled) mouse.submitCancel();
      else mouse.submitRelease();
      return;
    }
    const end = isCancelled ? "cancel" : "up";
    const { kind } = touch[end](pointerOf(event), timeOf(event));
    if (event.pointerId === typist) softKeys?.bridge.touched?.(kind === "tap");
  };
  canvas.addEventListener("pointerup", release, { signal });
  canvas.addEventListener("pointercancel", release, { signal });

  canvas.addEventListener(
    "pointerleave",
    (event) => {
      if (event.pointerType !== "touch") mouse.submitExit(timeOf(event));
    },
    { signal },
  );

  canvas.addEventListener("contextmenu", preventDefault, { signal });
  // With the whole page selected, the browser would drag the canvas along as a picture.
  canvas.addEventListener("dragstart", preventDefault, { signal });
  // The middle button would scroll the page, the thumb's would leave the game.
  for (const type of ["mousedown", "mouseup"] as const) {
    canvas.addEventListener(
      type,
      (event) => {
        if (fromDomButton(event.button) !== PointerButton.Left) event.preventDefault();
      },
      { signal },
    );
  }
  for (const type of ["touchstart", "touchmove", "touchend"] as const) {
    canvas.addEventListener(type, preventDefault, { signal, passive: false });
  }
}

function attachWheel<Field>(
  canvas: HTMLCanvasElement,
  targets: EventTargets<Field>,
  signal: AbortSignal,
): void {
  if (targets.wheel === undefined) return;
  // Smooth wheels send parts of a notch.
  let remainder = 0;
  canvas.addEventListener(
    "wheel",
    (event) => {
      event.preventDefault();
      remainder += event.deltaY / notchSize(event);
      const notches = Math.trunc(remainder);
      if (notches === 0) return;
      remainder -= notches;
      targets.wheel?.(notches);
    },
    { signal, passive: false },
  );
}

function notchSize(event: WheelEvent): number {
  switch (event.deltaMode) {
    case WheelEvent.DOM_DELTA_LINE:
      return LINES_PER_NOTCH;
    case WheelEvent.DOM_DELTA_PAGE:
      return PAGES_PER_NOTCH;
    default:
      return PIXELS_PER_NOTCH;
  }
}

function attachKeys<Field>(
  { keys, mouse, softKeys, keepsKeys = () => true }: EventTargets<Field>,
  signal: AbortSignal,
): void {
  /**
   * What is typed into the page's own fields, or comes through the phone's keyboard, is not ours. Neither
   * are the events of browser extensions that look like a key's but name none.
   */
  const isForeign = ({ target, key }: KeyboardEvent) =>
    key === undefined || softKeys?.bridge.ownsEvent(target) || isFormFieldTarget(target);

  /** An accent types nothing by itself. What it makes of the next key comes with that key's press event. */
  let accent: "none" | "waits" | "joins" = "none";

  window.addEventListener(
    "keydown",
    (event) => {
      if (isForeign(event)) return;
      const { code, key, shiftKey, ctrlKey, metaKey, altKey } = event;
      const isCommand = ctrlKey || metaKey;
      if (key === DEAD_KEY) accent = "waits";
      else if (charFor(key) !== 0) accent = accent === "waits" ? "joins" : "none";
      const isJoined = accent === "joins";
      // A press that is cancelled has no further events.
      const isSuppressed = SUPPRESSED_KEYS.has(code) && !isCommand && !isJoined;
      if (isSuppressed && keepsKeys()) event.preventDefault();
      // A shortcut like Ctrl+V types nothing; AltGr, which does, is reported as Ctrl and Alt.
      const char = (isCommand && !altKey) || isJoined ? 0 : charFor(key);
      keys.keyPressed(gameKeyOf(code, key), char, shiftKey, ctrlKey);
      if (char !== 0) keys.keyTyped(char);
    },
    { signal },
  );

  window.addEventListener(
    "keypress",
    (event) => {
      if (accent === "none" || isForeign(event)) return;
      event.preventDefault();
      keys.keyPressed(NO_KEY, event.charCode);
      keys.keyReleased(NO_KEY, event.charCode);
      keys.keyTyped(event.charCode);
    },
    { signal },
  );

  window.addEventListener(
    "keyup",
    (event) => {
      if (isForeign(event)) return;
      const { code, key, shiftKey, ctrlKey } = event;
      keys.keyReleased(gameKeyOf(code, key), charFor(key), shiftKey, ctrlKey);
    },
    { signal },
  );

  window.addEventListener(
    "blur",
    () => {
      keys.focusLost();
      mouse.submitFocusLost();
    },
    { signal },
  );
  window.addEventListener("focus", () => keys.focusGained(), { signal });
}

/**
 * The virtual code of a key. Screen keyboards and remote desktops often name no physical key; the code
 * is then guessed from the character, and the guess for `(` is the down arrow's, for `{` that of F12.
 * A key that types a character is neither, so such a key counts by its character alone.
 */
function gameKeyOf(code: string, key: string): number {
  const virtualCode = virtualCodeFor(code, key);
  const isNavigation = virtualCode >= 33 && virtualCode <= 40;
  const isFunctionKey = virtualCode >= 112 && virtualCode <= 123;
  return charFor(key) >= 30 && (isNavigation || isFunctionKey) ? 0 : virtualCode;
}

function preventDefault(event: Event): void {
  event.preventDefault();
}

/** Keeps the pointer's moves and its release coming when it leaves the canvas. */
function capture(canvas: HTMLCanvasElement, pointerId: number): void {
  try {
    canvas.setPointerCapture(pointerId);
  } catch {
    // The pointer is gone already.
  }
}

function releaseCapture(canvas: HTMLCanvasElement, pointerId: number): void {
  try {
    if (canvas.hasPointerCapture(pointerId)) canvas.releasePointerCapture(pointerId);
  } catch {
    // The pointer is gone already.
  }
}
