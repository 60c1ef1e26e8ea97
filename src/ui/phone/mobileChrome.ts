// A tap on the buttons of a phone's screen: the side tabs, the buttons beside the chat box, the summoning
// orb and the keypad.
import { rectContains } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import { toggleTab } from "../tabs/tabClick";
import { LOGOUT_TAB } from "../tabs/tabHover";
import { hasInterface, SUMMONING_TAB } from "../tabs/tabStripState";
import { MOBILE_RAIL, type MobileLayout, RAIL_EXPAND } from "./mobileLayout";
import { hudControlAt } from "./mobileMinimap";
import { keypadKeyAt } from "./pinKeypad";

export interface MobileChromeContext {
  readonly mouse: Readonly<MouseSample>;
  readonly ui: { readonly stack: InterfaceStackState };
  readonly panels: PanelState;
  readonly phone: { mobileTabsCollapsed: boolean; mobileUiLayout(): MobileLayout };
  keypadPress?(key: number): void;
}

const NONE = -1;

/** Answers whether the click was for one of them. */
export function processMobileChrome(context: MobileChromeContext): boolean {
  const { mouse, panels, phone, ui } = context;
  if (ui.stack.fullscreenInterfaceId !== NONE || mouse.clickMode3 !== MouseButton.Left) {
    return false;
  }
  const { clickX: x, clickY: y } = mouse;
  const layout = phone.mobileUiLayout();
  const { keypad } = layout;
  if (keypad && rectContains(keypad.bounds, x, y)) {
    const key = keypadKeyAt(keypad, x, y);
    if (key !== NONE) context.keypadPress?.(key);
  } else if (rectContains(layout.tabTouchBounds, x, y)) {
    const slot = tabSlotAt(layout, x, y);
    if (MOBILE_RAIL[slot] === RAIL_EXPAND) phone.mobileTabsCollapsed = !phone.mobileTabsCollapsed;
    else if (slot !== NONE) pressTab(context, MOBILE_RAIL[slot]);
  } else if (rectContains(layout.logoutButtonTouch, x, y)) {
    pressTab(context, LOGOUT_TAB);
  } else if (rectContains(layout.chatButtonTouch, x, y)) {
    panels.showChat = !panels.showChat;
  } else if (hudControlAt(layout, x, y)?.id === "summoning") {
    pressTab(context, SUMMONING_TAB);
  } else {
    // The phone's keyboard has come up as the finger went down.
    return rectContains(layout.keyboardButtonTouch, x, y);
  }
  return true;
}

/** A second press closes the panel again. */
function pressTab({ panels }: MobileChromeContext, tab: number): void {
  if (hasInterface({ panels }, tab)) toggleTab(panels, tab, true);
}

/** The slot of the side tabs under a point, or -1. */
const tabSlotAt = ({ tabTouchRects }: MobileLayout, x: number, y: number): number =>
  tabTouchRects.findIndex((rect) => rectContains(rect, x, y));
