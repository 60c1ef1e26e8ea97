// The pointer as the game sees it. Page events stage what happens; each logic tick samples it once, so
// that every stage of the tick sees the same and a click is seen by exactly one tick.
//
// Some buttons are tested by the code that draws them. Frames and ticks don't alternate, so for them a
// click stays in `frameClick` until a frame has been drawn with it.
//
// What a click does in the game is what the menu said of its place. A frame has to find out what is there
// and a tick to build the menu from it, so a click on the move waits for both.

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

export interface MouseSample {
  x: number;
  y: number;
  /** The button held: 1 left, 2 right, 4 the middle one or any with Alt; 0 for none. */
  currentButton: number;
  /** While a button is held 2 for the right one and 1 for any other, whatever the modifiers. */
  clickMode2: number;
  /** The button of a click since the last sample, in the numbers of `currentButton`. */
  clickMode3: number;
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
export interface FrameClick {
  button: number;
  x: number;
  y: number;
}

export class MouseState {
  /** When the pointer last moved or left, on the clock of the events. */
  stagedMovedAt = 0;
  private stagedX = 0;
  private stagedY = 0;
  private stagedButton: number = MouseButton.None;
  private stagedPressX = 0;
  private stagedPressY = 0;
  private stagedPressAt = 0;
  private heldButton: number = MouseButton.None;
  private heldClickMode = 0;
  private seen: Seen = Seen.Nothing;
  private keepsClick = false;
  private idle = 0;
  private readonly current: MouseSample = {
    x: 0,
    y: 0,
    currentButton: MouseButton.None,
    clickMode2: 0,
    clickMode3: MouseButton.None,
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
    this.stagedX = x;
    this.stagedY = y;
    this.stagedMovedAt = when;
  }

  /** A second press before the next sample takes the place of the first. */
  submitPress(
    x: number,
    y: number,
    button: number,
    when: number,
    clickMode = button === MouseButton.Right ? 2 : 1,
  ): void {
    this.idle = 0;
    this.stagedPressX = x;
    this.stagedPressY = y;
    this.stagedPressAt = when;
    this.stagedButton = button;
    if (button !== MouseButton.None) this.heldButton = button;
    this.heldClickMode = clickMode;
  }

  /** Ends the hold at once. The press itself stays staged: a quick click still counts. */
  submitRelease(): void {
    this.idle = 0;
    this.heldButton = MouseButton.None;
    this.heldClickMode = 0;
  }

  /** One of two buttons was let go, and this one stays down. */
  submitHold(button: number, clickMode: number): void {
    this.idle = 0;
    this.heldButton = button;
    this.heldClickMode = clickMode;
  }

  /** The pointer left the canvas; a held button stays held. */
  submitExit(when: number): void {
    this.submitMove(-1, -1, when);
  }

  submitFocusLost(): void {
    this.heldButton = MouseButton.None;
  }

  /** Before a tick of the game: keeps a click back, and the pointer with it, until its place has a menu. */
  awaitMenu(): void {
    const isThere = this.current.x === this.stagedPressX && this.current.y === this.stagedPressY;
    const opensMenu =
      this.stagedButton === MouseButton.Left || this.stagedButton === MouseButton.Right;
    this.keepsClick = opensMenu && !(isThere && this.seen === Seen.Menu);
  }

  /** Hands what was staged to this tick. */
  sample(): Readonly<MouseSample> {
    const { current, keepsClick } = this;
    const x = keepsClick ? this.stagedPressX : this.stagedX;
    const y = keepsClick ? this.stagedPressY : this.stagedY;
    if (x !== current.x || y !== current.y) this.seen = Seen.Nothing;
    else if (this.seen === Seen.Drawn) this.seen = Seen.Menu;
    current.x = x;
    current.y = y;
    current.currentButton = this.heldButton;
    current.clickMode2 = this.heldClickMode;
    current.clickMode3 = keepsClick ? MouseButton.None : this.stagedButton;
    current.clickX = this.stagedPressX;
    current.clickY = this.stagedPressY;
    current.clickTime = this.stagedPressAt;
    current.idleCycles = this.idle;
    if (current.clickMode3 !== MouseButton.None) {
      this.clickToDraw.button = current.clickMode3;
      this.clickToDraw.x = this.stagedPressX;
      this.clickToDraw.y = this.stagedPressY;
    }
    if (!keepsClick) this.stagedButton = MouseButton.None;
    this.keepsClick = false;
    this.idle = (this.idle + 1) | 0;
    return current;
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
