// The prayers or curses that a click on the prayer orb turns on together.
import { choosesQuickPrayers, pressToggleButton } from "../menu/buttonActions";
import type { InterfaceActionContext } from "../menu/interfaceActions";
import { PRAYER_TAB } from "../state/panels";
import type { UiState } from "../state/uiState";

/**
 * Each value serves twice: `prayerInterfaceType` is compared with it, and it is the interface id
 * that goes back into the side tab when choosing ends.
 */
export const PrayerBook = { PRAYERS: 5608, CURSES: 32500 } as const;

const QUICK_ACTIVATE_BUTTON = 5002;
const QUICK_DEACTIVATE_BUTTON = 5001;

/** Side tab 5 shows them while the player chooses. */
const SELECT_TABS: Readonly<Partial<Record<number, number>>> = {
  [PrayerBook.PRAYERS]: 69250,
  [PrayerBook.CURSES]: 17234,
};

export interface QuickPrayerContext extends InterfaceActionContext {
  readonly ui: UiState & {
    /**
     * `quickPrsActive` is writable because clicks change it here; the prayer orb reads the same
     * flag to pick its toggled face.
     */
    readonly message: { readonly hasPrayersSet: boolean; quickPrsActive: boolean };
    /** 1 for each curse that is chosen. */
    readonly quickCurses: readonly number[];
  };
  /** Shows an interface in side tab 5. */
  setPrayerTab(id: number): void;
}

/** Turns them on or off. */
export function handleQuickAidsActive(context: QuickPrayerContext): void {
  const { pushMessage, ui } = context;
  const { message: quickPrayers, prayerInterfaceType, quickCurses } = ui;
  if (prayerInterfaceType === PrayerBook.PRAYERS) {
    if (quickPrayers.hasPrayersSet) {
      toggle(context);
      return;
    }
    // With nothing chosen, a flag that is still on is only cleared, with no button press and no
    // message; the hints appear when it was already off.
    const wasActive = quickPrayers.quickPrsActive;
    quickPrayers.quickPrsActive = false;
    if (wasActive) return;
    pushMessage("You don't have any quick prayers selected.");
    pushMessage("Right-click the Prayer button next to the minimap to select some.");
  } else if (prayerInterfaceType === PrayerBook.CURSES) {
    // The second condition lets active curses be turned off even when no entry is 1 any more.
    if (quickCurses.includes(1) || quickPrayers.quickPrsActive) {
      toggle(context);
      return;
    }
    pushMessage("You don't have any quick curses selected.");
    pushMessage("Right-click the Curses button next to the minimap to select some.");
  }
}

/**
 * The flag as it stood before the press picks the button: false presses 5002 and becomes true,
 * true presses 5001 and becomes false. It flips at once, without waiting for an answer.
 */
function toggle(context: QuickPrayerContext): void {
  const quickPrayers = context.ui.message;
  const { quickPrsActive } = quickPrayers;
  pressToggleButton(context, quickPrsActive ? QUICK_DEACTIVATE_BUTTON : QUICK_ACTIVATE_BUTTON);
  quickPrayers.quickPrsActive = !quickPrsActive;
}

/** Begins or ends the choice of them. */
export function toggleQuickAidsSelection(context: QuickPrayerContext): void {
  const { panels, ui } = context;
  const { prayerInterfaceType } = ui;
  // A second call while choosing puts the normal book back, for example 32500 in place of 17234,
  // and leaves the open tab as it is.
  if (choosesQuickPrayers(panels)) {
    context.setPrayerTab(prayerInterfaceType);
    return;
  }
  const selectTab = SELECT_TABS[prayerInterfaceType];
  // Any other interface type has no entry, so the tab keeps its content but is still selected
  // below.
  if (selectTab !== undefined) context.setPrayerTab(selectTab);
  panels.tabId = PRAYER_TAB;
}
