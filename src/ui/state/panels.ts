// The panels beside the 3D view: which of them the player has open, and what the side panel's tabs hold.
import type { FrameLayout, LayoutMode } from "./frameLayout";

/** Some have no button in one look of the chrome or the other. */
const TAB_COUNT = 17;
const INVENTORY_TAB = 3;
export const PRAYER_TAB = 5;
const NONE = -1;

export interface PanelState {
  showChat: boolean;
  showTab: boolean;
  /** The selected side tab, and the one under the pointer, -1 for none. */
  tabId: number;
  tabHover: number;
  /** The interface of each tab, -1 for none. */
  readonly tabInterfaceIds: number[];
  /** The money pouch shows what it holds. */
  coinToggle: boolean;
}

/** What the side panel shows, -1 for nothing. */
export const openTabInterface = ({ tabId, tabInterfaceIds }: PanelState): number =>
  tabInterfaceIds[tabId] ?? NONE;

/** The fixed layout has a place for it; elsewhere the player may hide it. */
export const showsSidePanel = ({ resized }: FrameLayout, { showTab }: PanelState): boolean =>
  !resized || showTab;

/** On a phone the side panel would hide most of the view. */
export const newPanelState = (mode: LayoutMode): PanelState => ({
  showChat: true,
  showTab: mode !== "mobile",
  tabId: INVENTORY_TAB,
  tabHover: NONE,
  tabInterfaceIds: Array<number>(TAB_COUNT).fill(NONE),
  coinToggle: false,
});
