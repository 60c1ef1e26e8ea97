// What the menu rows of the chrome do: the side tabs, the experience counter and the orbs.

import { abbreviateAmount, insertCommasToNumber } from "../components/numberFormat";
import { PRAYER } from "../components/skillSlots";
import type { XpGains } from "../hud/xpCounter";
import { ButtonStyle, pressButton, pressToggleButton } from "../menu/buttonActions";
import {
  handleQuickAidsActive,
  type QuickPrayerContext,
  toggleQuickAidsSelection,
} from "./quickPrayer";

/**
 * Carries out the rows that belong to the frame around the game view. doFrameAction picks a
 * handler by opcode and returns true once the opcode is one of its own, even if the handler then
 * refuses; false tells the caller that nothing was done. Tabs and the experience counter are
 * changed directly in the shared UI state, while resting, running and the quick prayer selection
 * also press a button. Most of these numbers are written out again in the rows of frameMenu, so
 * the two have to change together.
 */
const FrameAction = {
  SWITCH_TO_HOVERED_TAB: 1076,
  XP_TOGGLE: 1006,
  XP_EXAMINE: 1007,
  XP_RESET: 1013,
  QUICK_PRAYERS: 1045,
  QUICK_SELECT: 1046,
  RUN_MODE: 1047,
  REST: 1048,
} as const;

/**
 * A button id that happens to equal the XP_RESET opcode. The two are used separately.
 */
const XP_RESET_BUTTON = 1013;
const QUICK_SELECT_BUTTON = 5000;
const RUN_MODE_BUTTON = 19158;
const RUN_MODE_VARP = 173;
const REST_BUTTON = 1036;
/**
 * Inclusive: a current level of 10 passes, 9 gets the message about the altar.
 */
const LEAST_PRAYER_LEVEL = 10;

/** The experience counter: whether it shows, and the gains that it has yet to show. */
export interface XpDisplay extends XpGains {
  showXp: boolean;
  /** Another display stands in the counter's place. */
  readonly showBonus: boolean;
}

export interface FrameActionContext extends QuickPrayerContext {
  readonly xp: XpDisplay;
}

export function doFrameAction(context: FrameActionContext, opcode: number): boolean {
  switch (opcode) {
    case FrameAction.SWITCH_TO_HOVERED_TAB:
      // A plain click on a side tab has switched to it already.
      if (context.menu.open) switchToHoveredTab(context);
      // The opcode counts as handled even when the menu was closed and no tab was switched here.
      return true;
    case FrameAction.XP_TOGGLE:
      toggleXpCounter(context.xp);
      return true;
    case FrameAction.XP_EXAMINE:
      examineXp(context);
      return true;
    case FrameAction.XP_RESET:
      // The total is cleared here at once, so a following Examine reports 0 without waiting for an
      // answer to the button.
      context.ui.session.totalXp = 0;
      pressToggleButton(context, XP_RESET_BUTTON);
      return true;
    case FrameAction.QUICK_PRAYERS:
      pray(context);
      return true;
    case FrameAction.QUICK_SELECT:
      toggleQuickAidsSelection(context);
      pressToggleButton(context, QUICK_SELECT_BUTTON);
      return true;
    case FrameAction.RUN_MODE:
      toggleRunning(context);
      return true;
    case FrameAction.REST:
      pressToggleButton(context, REST_BUTTON);
      return true;
    default:
      return false;
  }
}

/**
 * Goes to the tab that tabHover holds when the row is run, not to one noted when the row was made.
 */
function switchToHoveredTab({ panels, ui }: FrameActionContext): void {
  panels.tabId = panels.tabHover;
  ui.stack.needDrawTabArea = true;
  ui.stack.tabAreaAltered = true;
}

function toggleXpCounter(xp: XpDisplay): void {
  // While the other display has the place, the click changes nothing, and waiting gains are kept.
  if (xp.showBonus) return;
  // Both lists are emptied in place, so whoever holds the same arrays sees it. This happens on
  // hiding and on showing, so gains gathered while hidden don't appear later.
  xp.varnGains.length = 0;
  xp.legacyGains.length = 0;
  xp.showXp = !xp.showXp;
}

function examineXp({ pushMessage, ui }: FrameActionContext): void {
  const { totalXp } = ui.session;
  const total = `${abbreviateAmount(totalXp)} (${insertCommasToNumber(String(totalXp))})`;
  pushMessage(`Your XP counter has counted ${total} total XP so far.`);
}

function pray(context: FrameActionContext): void {
  const { skills, stack } = context.ui;
  // An open interface is checked first, so its message wins even when the prayer level is too low.
  // -1 means that none is open.
  if (stack.openInterfaceId !== -1) {
    context.pushMessage("Please close the open interface first.");
  } else if (skills.currentLevels[PRAYER] >= LEAST_PRAYER_LEVEL) {
    handleQuickAidsActive(context);
  } else {
    context.pushMessage("You need to recharge your Prayer points at an altar.");
  }
}

function toggleRunning(context: FrameActionContext): void {
  // At 0 or below the button isn't pressed at all and the run mode stays as it is.
  if (context.ui.status.energy <= 0) {
    context.pushMessage("You don't have any energy left.");
    return;
  }
  pressButton(context, RUN_MODE_BUTTON, RUN_MODE_VARP, ButtonStyle.TOGGLE);
}
