// The pointer as the game sees it. Page events stage what happens; each logic tick samples it once, so
// that every stage of the tick sees the same and a click is seen by exactly one tick.
//
// Some buttons are tested by the code that draws them. Frames and ticks don't alternate, so for them a
// click stays in `frameClick` until a frame has been drawn with it.
//
// What a click does in the game is what the menu said of its place. A frame has to find out what is there
// and a tick to build the menu from it, so a click on the move waits for both. Fast fingers press and let
// go several times meanwhile: whatever follows a release is kept for later ticks, in its order.

export const MouseButton = {
  None: 0,
  /** The left button, or a tap. */
  Left: 1,
  /** The right button, or a long press. */
  Right: 2,
} as const;

/** What is known of the place where the pointer is. */
const Seen = { Nothing: 0, Drawn: 1, Menu: 2 } as const;
type Seen = (typeof Seen)[keyof typeof Seen];

/** What one tick is to see. */
interface Moment {
  x: number;
  y: number;
  /** The button that was pressed, 0 for none, with where and when. */
  button: number;
  pressX: number;
  pressY: number;
  pressAt: number;
  /** As the sample's `currentButton` and `clickMode2`. */
  held: number;
  heldMode: number;
  released: boolean;
  cancelled: boolean;
}

/** After a long pause, the clicks of its last seconds would hit what nobody has aimed at. */
const MAX_MOMENTS = 8;

export interface MouseSample {
  x: number;
  y: number;
  /** The button held: 1 left, 2 right, 4 the middle one or any with Alt; 0 for none. */
  currentButton: number;
  /** While a button is held 2 for the right one and 1 for any other, whatever the modifiers. */
  clickMode2: number;
  /** The button of a click since the last sample, in the numbers of `currentButton`. */
  clickMode3: number;
  /** The last press wasn't let go but taken back, so nothing may come of it. */
  cancelled: boolean;
  /** Where and when the last press happened; kept from tick to tick. */
  clickX: number;
  clickY: number;
  clickTime: number;
  /** Samples since the pointer last did anything. */
  idleCycles: number;
}

/** Where the pointer is, and where it was pressed. */
export type Pointer = Readonly<Pick<MouseSample, "clickMode3" | "clickX" | "clickY" | "x" | "y">>;

/** A click for the next frame; the button is 0 when there is none. */
interface FrameClick {
  button: number;
  x: number;
  y: number;
}

export class MouseState {
  /** When the pointer last moved or left, on the clock of the events. */
  stagedMovedAt = 0;
  /** The first is the next tick's, and events add to the last. There is always one. */
  private readonly moments: Moment[] = [
    {
      x: 0,
      y: 0,
      button: MouseButton.None,
      pressX: 0,
      pressY: 0,
      pressAt: 0,
      held: MouseButton.None,
      heldMode: 0,
      released: false,
      cancelled: false,
    },
  ];
  private seen: Seen = Seen.Nothing;
  private keepsClick = false;
  private idle = 0;
  private readonly current: MouseSample = {
    x: 0,
    y: 0,
    currentButton: MouseButton.None,
    clickMode2: 0,
    clickMode3: MouseButton.None,
    cancelled: false,
    clickX: 0,
    clickY: 0,
    clickTime: 0,
    idleCycles: 0,
  };

  private readonly clickToDraw: FrameClick = { button: MouseButton.None, x: 0, y: 0 };

  /** What drawing code tests in place of the sample's click. */
  get frameClick(): Readonly<FrameClick> {
    return this.clickToDraw;
  }

  /** The last sample: one record, rewritten by each. */
  get sampled(): Readonly<MouseSample> {
    return this.current;
  }

  submitMove(x: number, y: number, when: number): void {
    this.idle = 0;
    this.stagedMovedAt = when;
    const moment = this.momentAfterRelease();
    moment.x = x;
    moment.y = y;
  }

  submitPress(
    x: number,
    y: number,
    button: number,
    when: number,
    clickMode = button === MouseButton.Right ? 2 : 1,
  ): void {
    this.idle = 0;
    const moment = this.momentAfterRelease();
    moment.pressX = x;
    moment.pressY = y;
    moment.pressAt = when;
    moment.button = button;
    if (button !== MouseButton.None) moment.held = button;
    moment.heldMode = clickMode;
    moment.cancelled = false;
  }

  /** The press itself still counts, however quick it was. */
  submitRelease(): void {
    this.submitHold(MouseButton.None, 0);
    this.lastMoment.released = true;
  }

  /** The system has taken the pointer away while a button was held. */
  submitCancel(): void {
    this.submitRelease();
    this.lastMoment.cancelled = true;
  }

  /** One of two buttons was let go, and this one stays down. */
  submitHold(button: number, clickMode: number): void {
    this.idle = 0;
    this.lastMoment.held = button;
    this.lastMoment.heldMode = clickMode;
  }

  /** The pointer left the canvas; a held button stays held. */
  submitExit(when: number): void {
    this.submitMove(-1, -1, when);
  }

  submitFocusLost(): void {
    this.lastMoment.held = MouseButton.None;
  }

  private get lastMoment(): Moment {
    return this.moments[this.moments.length - 1];
  }

  private momentAfterRelease(): Moment {
    const last = this.lastMoment;
    if (!last.released || this.moments.length === MAX_MOMENTS) return last;
    const next = { ...last, button: MouseButton.None, released: false };
    this.moments.push(next);
    return next;
  }

  /** Before a tick of the game: keeps a click back, and the pointer with it, until its place has a menu. */
  awaitMenu(): void {
    const { button, pressX, pressY } = this.moments[0];
    const isThere = this.current.x === pressX && this.current.y === pressY;
    const opensMenu = button === MouseButton.Left || button === MouseButton.Right;
    // One frame can take one click, so the next waits for its own.
    const isDrawn = this.clickToDraw.button === MouseButton.None;
    this.keepsClick = opensMenu && !(isThere && isDrawn && this.seen === Seen.Menu);
  }

  /** Hands the next moment to this tick. */
  sample(): Readonly<MouseSample> {
    const { clickToDraw, current, keepsClick: isKept } = this;
    const [moment] = this.moments;
    this.keepsClick = false;
    this.movePointer(isKept ? moment.pressX : moment.x, isKept ? moment.pressY : moment.y);
    current.clickMode3 = MouseButton.None;
    current.idleCycles = this.idle;
    this.idle = (this.idle + 1) | 0;
    if (isKept) return current;

    current.currentButton = moment.held;
    current.clickMode2 = moment.heldMode;
    current.clickMode3 = moment.button;
    current.cancelled = moment.cancelled;
    current.clickX = moment.pressX;
    current.clickY = moment.pressY;
    current.clickTime = moment.pressAt;
    if (moment.button !== MouseButton.None) {
      clickToDraw.button = moment.button;
      clickToDraw.x = moment.pressX;
      clickToDraw.y = moment.pressY;
    }
    if (this.moments.length > 1) this.moments.shift();
    moment.button = MouseButton.None;
    moment.released = false;
    return current;
  }

  private movePointer(x: number, y: number): void {
    const { current } = this;
    if (x !== current.x || y !== current.y) this.seen = Seen.Nothing;
    else if (this.seen === Seen.Drawn) this.seen = Seen.Menu;
    current.x = x;
    current.y = y;
  }

  /** Keeps the later stages of this tick, and the next frame, from acting on a click that was used. */
  consumeClick(): void {
    if (this.current.clickMode3 === MouseButton.None) return;
    this.current.clickMode3 = MouseButton.None;
    this.clickToDraw.button = MouseButton.None;
  }

  /** After each frame: everything in it has had its chance to take the click. */
  frameDrawn(): void {
    this.clickToDraw.button = MouseButton.None;
    if (this.seen === Seen.Nothing) this.seen = Seen.Drawn;
  }
}
