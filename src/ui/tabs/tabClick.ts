// Which side tab a press opens. Every button has a tab of its own, and some a second one that must have an
// interface before they answer.
import { inBox } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import type { SettingsValues } from "../settings/settingsFile";
import type { FrameLayout } from "../state/frameLayout";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import { TAB_ORDER, TAB_POSITION_X } from "./generated/tabStrip";
import { oldTabAt } from "./oldTabButtons";
import { isOnLogoutButton, LOGOUT_TAB, ROW_PITCH, resizedStripInset } from "./tabHover";
import {
  hasInterface,
  isOldLook,
  SLOTS_PER_ROW,
  SMALL_TABS,
  SUMMONING_SLOT,
} from "./tabStripState";

type OpenTab = Pick<PanelState, "showTab" | "tabId">;

export interface TabClickContext {
  readonly layout: FrameLayout;
  readonly settings: Pick<SettingsValues, "numbers">;
  readonly ui: { readonly stack: InterfaceStackState };
  readonly mouse: Readonly<MouseSample>;
  readonly panels: PanelState;
}

const NONE = -1;

export function processTabAreaClick(context: TabClickContext): void {
  const { layout, mouse, panels, ui } = context;
  if (ui.stack.fullscreenInterfaceId !== NONE || mouse.clickMode3 !== MouseButton.Left) return;
  const { clickX: x, clickY: y } = mouse;
  if (isOnLogoutButton(layout.canvasWidth, x, y) && hasInterface(context, LOGOUT_TAB)) {
    panels.tabId = LOGOUT_TAB;
  }
  if (isOldLook(context)) clickOldStrip(context, x, y);
  else if (layout.resized) clickResizedStrip(context, x, y);
  else clickFixedStrip(context, x, y);
}

/** With `closeTabs`, a press on the open tab closes the panel. */
export function toggleTab(panels: OpenTab, tab: number, closeTabs: boolean): void {
  panels.showTab = !(closeTabs && panels.showTab && panels.tabId === tab);
  panels.tabId = tab;
}

function clickOldStrip(context: TabClickContext, x: number, y: number): void {
  const { layout, panels } = context;
  const button = oldTabAt(layout, x, y);
  if (!button || (button.guard !== NONE && !hasInterface(context, button.guard))) return;
  if (layout.resized) toggleTab(panels, button.tab, layout.mobile);
  else panels.tabId = button.tab;
}

// ── The fixed layout ──

interface FixedButton {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly guard: number;
  readonly tab: number;
}

const STRIP_LEFT = 521;
const FIXED_HEIGHT = 36;
const FIXED_TOP = 169;
/** The familiar's tab stands on a button that was made for another one. */
const FAMILIAR_TAB = 13;

const FIXED: readonly FixedButton[] = TAB_ORDER.map((guard, slot) => {
  const left = STRIP_LEFT + 30 * (slot % SLOTS_PER_ROW);
  const top = slot < SLOTS_PER_ROW ? FIXED_TOP : 467;
  const tab = slot === SUMMONING_SLOT ? FAMILIAR_TAB : guard;
  return { left, right: left + 30, top, guard, tab };
});

/** Neighbours share their edge, which is the right one's. */
function clickFixedStrip(context: TabClickContext, x: number, y: number): void {
  for (const button of FIXED) {
    const { left, right, top } = button;
    const isHit = inBox(x, y, left, top, right - left, FIXED_HEIGHT);
    if (isHit && hasInterface(context, button.guard)) context.panels.tabId = button.tab;
  }
}

// ── The resizable layout ──

interface ResizedButton {
  /** From the left end of its row. */
  readonly x: number;
  readonly secondRow: boolean;
  /** -1 for a button that always answers. */
  readonly guard: number;
  readonly tab: number;
}

const RESIZED_WIDTH = 30;
const ROW_HEIGHT = 37;

const RESIZED: readonly ResizedButton[] = TAB_ORDER.map((tab, slot) => {
  const secondRow = slot >= SLOTS_PER_ROW;
  return { x: TAB_POSITION_X[slot], secondRow, guard: secondRow ? NONE : tab, tab };
});

/** The first button under the pointer that answers takes the press. */
function clickResizedStrip(context: TabClickContext, x: number, y: number): void {
  const { layout, panels } = context;
  const { canvasHeight, canvasWidth, mobile } = layout;
  const isWide = canvasWidth >= SMALL_TABS;
  const left = canvasWidth - resizedStripInset(canvasWidth);
  const pressed = RESIZED.find(({ guard, secondRow, x: offset }) => {
    const buttonX = left + offset + (isWide && secondRow ? ROW_PITCH : 0);
    const buttonY = canvasHeight - ROW_HEIGHT * (isWide || secondRow ? 1 : 2);
    const isHit = inBox(x, y, buttonX, buttonY, RESIZED_WIDTH, ROW_HEIGHT);
    return isHit && (guard === NONE || hasInterface(context, guard));
  });
  // A phone has no room to leave the panel open.
  if (pressed) toggleTab(panels, pressed.tab, mobile);
}
