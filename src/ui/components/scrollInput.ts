import { CAP_HEIGHT } from "./scrollbar";
import type { ScrollSource } from "./uiScroll";
import type { Widget } from "./widget";

const ARROW_STEP = 4;
const MIN_GRIP = 8;
/** How far beside the bar a drag goes on. */
const DRAG_MARGIN = 32;

type Scrolled = Pick<Widget, "scrollY">;

/** What the pointer does to the scrollbars: one record for all of them. */
export interface ScrollDrag {
  /** What the bar that is being dragged scrolls; null for none. */
  gripped: Scrolled | null;
  /** For how many ticks since the last frame the left button was down. */
  mouseHeld: number;
}

export const newScrollDrag = (): ScrollDrag => ({ gripped: null, mouseHeld: 0 });

/**
 * Scrolls a widget by the bar at (barX, barY); the drawing keeps the result within the content. Answers what of
 * the bar has moved it, null for nothing.
 */
export function scrollInterfaceInput(
  state: ScrollDrag,
  barX: number,
  height: number,
  mouseX: number,
  mouseY: number,
  widget: Scrolled,
  barY: number,
  contentHeight: number,
): ScrollSource | null {
  const wasGripped = state.gripped === widget;
  const margin = wasGripped ? DRAG_MARGIN : 0;
  if (wasGripped) state.gripped = null;
  const x = mouseX - barX;
  const y = mouseY - barY;
  const troughEnd = height - CAP_HEIGHT;

  if (x >= 0 && x < CAP_HEIGHT && y >= 0 && y < CAP_HEIGHT) {
    widget.scrollY -= ARROW_STEP * state.mouseHeld;
    return "arrow";
  }
  if (x >= 0 && x < CAP_HEIGHT && y >= troughEnd && y < height) {
    widget.scrollY += ARROW_STEP * state.mouseHeld;
    return "arrow";
  }
  if (
    state.mouseHeld > 0 &&
    x >= -margin &&
    x < CAP_HEIGHT + margin &&
    y >= CAP_HEIGHT &&
    y < troughEnd
  ) {
    state.gripped = widget;
    widget.scrollY = scrollAtGrip(y, height, contentHeight) ?? widget.scrollY;
    return wasGripped ? "thumb" : "track";
  }
  return null;
}

/**
 * How far content is scrolled when its grip's middle is `y` below the bar's top. Null for a bar that is too
 * short for its grip: it only has its arrows.
 */
export function scrollAtGrip(y: number, height: number, contentHeight: number): number | null {
  const trough = height - 2 * CAP_HEIGHT;
  const grip = Math.max(Math.trunc((trough * height) / contentHeight), MIN_GRIP);
  const travel = trough - grip;
  const offset = Math.trunc(y - CAP_HEIGHT - Math.trunc(grip / 2));
  return travel > 0 ? Math.trunc(((contentHeight - height) * offset) / travel) : null;
}
