import type { MouseSample } from "../../src/input/MouseState";

/** The pointer at rest, and where it was last pressed; `button` is the one that is pressed in this tick. */
export const mouseAt = (x: number, y: number, button = 0): MouseSample => ({
  x,
  y,
  clickX: x,
  clickY: y,
  clickTime: 0,
  idleCycles: 0,
  currentButton: button,
  clickMode2: button,
  clickMode3: button,
  cancelled: false,
});
