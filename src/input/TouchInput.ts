// Turns fingers into the mouse that the game knows: a tap is a left click, a long press a right click,
// and one finger that moves a pointer that moves. What a touch means beyond that (scrolling, turning
// the camera) is told to a listener.
import { MouseButton, type MouseState } from "./MouseState";

const LONG_PRESS_MILLIS = 400;
/** How far a finger may stray, in canvas pixels, before it counts as moving. */
const DRAG_THRESHOLD = 8;
/** How long a finger rests before it lifts an item out of something that scrolls. */
const ITEM_DRAG_HOLD_MILLIS = 150;

type GestureKind =
  | "none"
  /** A finger is down and has not moved. */
  | "hold"
  | "tap"
  | "long-press"
  /** One finger moves: a scroll. */
  | "drag"
  /** One finger carries an item, with the left button held. */
  | "item-drag"
  /** Two fingers turn the camera; how far they spread is the pinch. */
  | "two-finger-drag"
  | "pinch";

export interface Gesture {
  kind: GestureKind;
  deltaX: number;
  deltaY: number;
  pinchDelta: number;
  x: number;
  y: number;
}

interface TouchPointer {
  readonly id: number;
  readonly x: number;
  readonly y: number;
}

/** Whether a finger that starts at a point and moves carries an item, and whether it has to rest first. */
export type ItemDragRule = (x: number, y: number) => "no" | "drag" | "hold-then-drag";

interface Finger {
  readonly id: number;
  readonly startX: number;
  readonly startY: number;
  readonly startedAt: number;
  x: number;
  y: number;
  /** It has strayed past the threshold. */
  moved: boolean;
  /** It was part of something that ends without a click. */
  consumed: boolean;
  itemDrag: boolean;
}

interface QueuedPress {
  readonly x: number;
  readonly y: number;
  readonly button: number;
  readonly at: number;
}

export class TouchInput {
  private readonly mouse: MouseState;
  private readonly onGesture: ((gesture: Readonly<Gesture>) => void) | undefined;
  private readonly ruleAt: ItemDragRule | undefined;
  /** The fingers down, in the order in which they went down. */
  private readonly pointers: Finger[] = [];
  private readonly queue: QueuedPress[] = [];
  private pendingPress: QueuedPress | null = null;
  private lastSeparation = 0;
  private readonly lastUpdate: Gesture = {
    kind: "none",
    deltaX: 0,
    deltaY: 0,
    pinchDelta: 0,
    x: 0,
    y: 0,
  };

  constructor(
    mouse: MouseState,
    onGesture?: (gesture: Readonly<Gesture>) => void,
    ruleAt?: ItemDragRule,
  ) {
    this.mouse = mouse;
    this.onGesture = onGesture;
    this.ruleAt = ruleAt;
  }

  /** The presses that wait for a tick. */
  get queued(): number {
    return this.queue.length;
  }

  /** The latest gesture: one record, rewritten by each. */
  get gesture(): Readonly<Gesture> {
    return this.lastUpdate;
  }

  down({ id, x, y }: TouchPointer, when: number): Readonly<Gesture> {
    this.forget(id);
    this.pointers.push({
      id,
      startX: x,
      startY: y,
      startedAt: when,
      x,
      y,
      moved: false,
      consumed: false,
      itemDrag: false,
    });
    this.mouse.submitMove(x, y, when);
    const isOnly = this.pointers.length === 1;
    if (!isOnly) {
      this.lastSeparation = this.separation();
      for (const finger of this.pointers) this.consume(finger);
    }
    return this.report(isOnly ? "hold" : "none", x, y);
  }

  move({ id, x, y }: TouchPointer, when: number): Readonly<Gesture> {
    const finger = this.pointers.find((other) => other.id === id);
    if (finger === undefined) return this.lastUpdate;
    const deltaX = x - finger.x;
    const deltaY = y - finger.y;
    finger.x = x;
    finger.y = y;
    if (!finger.moved && hasStrayed(finger)) {
      finger.moved = true;
      if (this.liftsItem(finger, when)) {
        finger.itemDrag = true;
        this.mouse.submitPress(finger.startX, finger.startY, MouseButton.Left, when);
      }
    }
    if (this.pointers.length > 1) {
      const separation = this.separation();
      const pinchDelta = separation - this.lastSeparation;
      this.lastSeparation = separation;
      return this.report("two-finger-drag", x, y, deltaX / 2, deltaY / 2, pinchDelta);
    }
    this.mouse.submitMove(x, y, when);
    const kind = !finger.moved ? "hold" : finger.itemDrag ? "item-drag" : "drag";
    return this.report(kind, x, y, deltaX, deltaY);
  }

  up({ id, x, y }: TouchPointer, when: number): Readonly<Gesture> {
    const index = this.pointers.findIndex((other) => other.id === id);
    const finger = this.pointers[index];
    if (finger === undefined) return this.lastUpdate;
    this.pointers.splice(index, 1);
    this.lastSeparation = this.separation();
    if (finger.consumed || finger.moved) {
      this.mouse.submitRelease();
      return this.report("none", x, y);
    }
    if (when - finger.startedAt >= LONG_PRESS_MILLIS) {
      this.queue.push({ x, y, button: MouseButton.Right, at: when });
      this.mouse.submitRelease();
      return this.report("long-press", x, y);
    }
    this.queue.push({ x, y, button: MouseButton.Left, at: when });
    return this.report("tap", x, y);
  }

  /** The phone has taken the finger for a gesture of its own, so no click comes of it, and no item moves. */
  cancel(pointer: TouchPointer, when: number): Readonly<Gesture> {
    const finger = this.pointers.find(({ id }) => id === pointer.id);
    if (finger?.itemDrag) this.mouse.submitCancel();
    if (finger) finger.consumed = true;
    return this.up(pointer, when);
  }

  /** Once a tick: a long press happens when nothing else does. */
  tick(when: number): Readonly<Gesture> {
    const finger = this.pointers[0];
    if (
      finger === undefined ||
      this.pointers.length > 1 ||
      finger.consumed ||
      finger.moved ||
      when - finger.startedAt < LONG_PRESS_MILLIS
    ) {
      return this.lastUpdate;
    }
    finger.consumed = true;
    this.queue.push({ x: finger.x, y: finger.y, button: MouseButton.Right, at: when });
    return this.report("long-press", finger.x, finger.y);
  }

  /**
   * Once a tick: delivers a queued press over two of them, first the pointer and then the click, so
   * that the click acts on the menu that was built under it. Answers whether it did anything.
   */
  flushOne(): boolean {
    const owed = this.pendingPress;
    if (owed !== null) {
      this.mouse.submitPress(owed.x, owed.y, owed.button, owed.at);
      this.mouse.submitRelease();
      this.pendingPress = null;
      return true;
    }
    const next = this.queue.shift();
    if (next === undefined) return false;
    this.mouse.submitMove(next.x, next.y, next.at);
    this.pendingPress = next;
    return true;
  }

  /** A finger that goes down was up, even when the page never said so. */
  private forget(id: number): void {
    const index = this.pointers.findIndex((finger) => finger.id === id);
    if (index < 0) return;
    this.consume(this.pointers[index]);
    this.pointers.splice(index, 1);
  }

  private consume(finger: Finger): void {
    finger.consumed = true;
    if (!finger.itemDrag) return;
    finger.itemDrag = false;
    this.mouse.submitRelease();
  }

  private liftsItem(finger: Finger, when: number): boolean {
    if (this.pointers.length > 1 || finger.consumed) return false;
    const rule = this.ruleAt?.(finger.startX, finger.startY) ?? "no";
    if (rule === "hold-then-drag") return when - finger.startedAt >= ITEM_DRAG_HOLD_MILLIS;
    return rule === "drag";
  }

  /** How far apart the first two fingers are; 0 with fewer. */
  private separation(): number {
    const [first, second] = this.pointers;
    if (first === undefined || second === undefined) return 0;
    return Math.hypot(first.x - second.x, first.y - second.y);
  }

  private report(
    kind: GestureKind,
    x: number,
    y: number,
    deltaX = 0,
    deltaY = 0,
    pinchDelta = 0,
  ): Readonly<Gesture> {
    const update = this.lastUpdate;
    update.kind = kind;
    update.deltaX = deltaX;
    update.deltaY = deltaY;
    update.pinchDelta = pinchDelta;
    update.x = x;
    update.y = y;
    this.onGesture?.(update);
    return update;
  }
}

function hasStrayed({ x, y, startX, startY }: Finger): boolean {
  return Math.abs(x - startX) > DRAG_THRESHOLD || Math.abs(y - startY) > DRAG_THRESHOLD;
}
