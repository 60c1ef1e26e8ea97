// Where the old look of the chrome has the buttons of its side tabs. The drawing and the pointer must
// agree on it.
import { inBox, type Point } from "../../core/geometry";
import type { FrameLayout } from "../state/frameLayout";
import { SMALL_TABS, SUMMONING_TAB } from "./tabStripState";

interface OldTabButton {
  readonly tab: number;
  /** The tab that must have an interface before the button answers; -1 for none. */
  readonly guard: number;
}

type Canvas = Pick<FrameLayout, "canvasHeight" | "canvasWidth" | "resized">;

const NONE = -1;

export const oldTabAt = (canvas: Canvas, x: number, y: number): OldTabButton | undefined =>
  canvas.resized ? resizedButtonAt(canvas, x, y) : fixedButtonAt(x, y);

// ── The fixed layout ──

/** Neighbours that share an edge leave it to the right one. */
const FIXED_EDGES: readonly (readonly [left: number, right: number])[] = [
  [521, 559],
  [560, 593],
  [594, 625],
  [625, 660],
  [660, 694],
  [694, 725],
  [725, 763],
];
const FIXED_HEIGHT = 36;
/** The familiar's tab stands on a button that was made for another one. */
const FAMILIAR_TAB = 13;

interface FixedRow {
  readonly top: number;
  readonly tabs: readonly number[];
}
const FIXED_ROWS: readonly FixedRow[] = [
  { top: 169, tabs: [0, 1, 2, 3, 4, 5, 6] },
  { top: 464, tabs: [FAMILIAR_TAB, 8, 9, 7, 11, 12, 14] },
];

function fixedButtonAt(x: number, y: number): OldTabButton | undefined {
  const row = FIXED_ROWS.find(({ top }) => y >= top && y <= top + FIXED_HEIGHT);
  const place = FIXED_EDGES.findLastIndex(([left, right]) => x >= left && x <= right);
  const tab = row?.tabs[place];
  if (tab === undefined) return undefined;
  return { tab, guard: tab === FAMILIAR_TAB ? SUMMONING_TAB : tab };
}

// ── The resizable layout ──

/** The tab of each button, seven to a row. */
export const OLD_TAB_ORDER: readonly number[] = [
  ...[0, 1, 2, 3, 4, 5, 6],
  ...[7, 8, 9, 11, 12, 14, 13],
];
export const OLD_SLOTS_PER_ROW = 7;
const PITCH = 33;
const HEIGHT = 36;

/** The top left corner of a button. Both rows stand in one line when there is room. */
export function oldButtonPlace({ canvasHeight, canvasWidth }: Canvas, slot: number): Point {
  if (canvasWidth >= SMALL_TABS) {
    return { x: canvasWidth - 462 + slot * PITCH, y: canvasHeight - HEIGHT };
  }
  const x = canvasWidth - 231 + (slot % OLD_SLOTS_PER_ROW) * PITCH;
  return { x, y: canvasHeight - (slot < OLD_SLOTS_PER_ROW ? 73 : 37) };
}

function resizedButtonAt(canvas: Canvas, x: number, y: number): OldTabButton | undefined {
  const slot = OLD_TAB_ORDER.findIndex((_, at) => {
    const place = oldButtonPlace(canvas, at);
    return inBox(x, y, place.x, place.y, PITCH - 1, HEIGHT - 1);
  });
  if (slot === NONE) return undefined;
  const tab = OLD_TAB_ORDER[slot];
  return { tab, guard: slot < OLD_SLOTS_PER_ROW ? tab : NONE };
}
