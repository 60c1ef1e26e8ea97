// Which side tab a press opens. Every button has a tab of its own, and some a second one that must have an
// interface before they answer.
import { inBox } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import type { SettingsValues } from "../settings/settingsFile";
import type { FrameLayout } from "../state/frameLayout";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import {
  TAB_ORDER,
  TAB_POSITION_X,
  TAB_POSITION_X_VARN,
  TAB_POSITION_X_VARN_SMALL,
} from "./generated/tabStrip";
import { isOnLogoutButton, LOGOUT_TAB, ROW_PITCH, resizedStripInset } from "./tabHover";
import { hasInterface, SLOTS_PER_ROW, SMALL_TABS, SUMMONING_SLOT } from "./tabStripState";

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
  if (layout.resized) clickResizedStrip(context, x, y);
  else clickFixedStrip(context, x, y);
}

/** With `closeTabs`, a press on the open tab closes the panel. */
export function toggleTab(panels: OpenTab, tab: number, closeTabs: boolean): void {
  panels.showTab = !(closeTabs && panels.showTab && panels.tabId === tab);
  panels.tabId = tab;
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

const FIXED_OLD_EDGES: readonly (readonly [left: number, right: number])[] = [
  [STRIP_LEFT, 559],
  [560, 593],
  [594, 625],
  [625, 660],
  [660, 694],
  [694, 725],
  [725, 763],
];
const fixedOldRow = (top: number, tabs: readonly number[], guards = tabs): FixedButton[] =>
  FIXED_OLD_EDGES.map(([left, right], i) => ({
    left,
    right,
    top,
    guard: guards[i],
    tab: tabs[i],
  }));
const FIXED_OLD: readonly FixedButton[] = [
  ...fixedOldRow(FIXED_TOP, [0, 1, 2, 3, 4, 5, 6]),
  ...fixedOldRow(464, [FAMILIAR_TAB, 8, 9, 7, 11, 12, 14], [15, 8, 9, 7, 11, 12, 14]),
];

/** Neighbours share their edge, which is the right one's. */
function clickFixedStrip(context: TabClickContext, x: number, y: number): void {
  for (const button of context.settings.numbers.GAME_FRAME_REVISION === 0 ? FIXED : FIXED_OLD) {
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

// In the old look the first row's buttons have moved on by one, but not what they wait for.
const OLD_GUARDS = [0, 1, 2, 14, 3, 4, 5];
const oldStrip = (
  places: readonly number[],
  secondRow: readonly (readonly [x: number, tab: number])[],
): ResizedButton[] => [
  ...OLD_GUARDS.map((guard, tab) => ({ x: places[tab], secondRow: false, guard, tab })),
  ...secondRow.map(([x, tab]) => ({ x, secondRow: true, guard: NONE, tab })),
];
const RESIZED_OLD_WIDE = oldStrip(
  TAB_POSITION_X_VARN_SMALL,
  [7, 8, 9, 11, 12, 14, 13, 16].map((tab, i) => [
    TAB_POSITION_X_VARN_SMALL[SLOTS_PER_ROW + i],
    tab,
  ]),
);
const RESIZED_OLD_NARROW = oldStrip(TAB_POSITION_X_VARN, [
  [33, 8],
  [66, 9],
  [99, 11],
  [132, 12],
  [165, 14],
  [198, 13],
  [7, 7],
]);

/** The first button under the pointer that answers takes the press. */
function clickResizedStrip(context: TabClickContext, x: number, y: number): void {
  const { layout, panels, settings } = context;
  const { canvasHeight, canvasWidth, mobile } = layout;
  const isWide = canvasWidth >= SMALL_TABS;
  const isOld = settings.numbers.GAME_FRAME_REVISION !== 0;
  const buttons = isOld ? (isWide ? RESIZED_OLD_WIDE : RESIZED_OLD_NARROW) : RESIZED;
  const left = canvasWidth - (isOld ? (isWide ? 462 : 232) : resizedStripInset(canvasWidth));
  const pressed = buttons.find(({ guard, secondRow, x: offset }) => {
    const buttonX = left + offset + (isWide && secondRow ? ROW_PITCH : 0);
    const buttonY = canvasHeight - ROW_HEIGHT * (isWide || secondRow ? 1 : 2);
    const isHit = inBox(x, y, buttonX, buttonY, RESIZED_WIDTH, ROW_HEIGHT);
    return isHit && (guard === NONE || hasInterface(context, guard));
  });
  // A phone has no room to leave the panel open.
  if (pressed) toggleTab(panels, pressed.tab, mobile);
}
