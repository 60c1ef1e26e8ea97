// What both layouts of the side tabs' strip are drawn from.
import type { Sprite } from "../../rendering/sprites/sprite";
import type { SettingsValues } from "../settings/settingsFile";
import type { FrameLayout } from "../state/frameLayout";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import { TAB_ORDER } from "./generated/tabStrip";

export interface TabStripState {
  readonly layout: FrameLayout;
  readonly panels: PanelState;
  readonly settings: Pick<SettingsValues, "numbers">;
  readonly ui: { readonly stack: InterfaceStackState };
}

export interface TabStripStages {
  /** From the first sprite store. */
  sprite(id: number): Sprite | null;
}

/** What was drawn. */
export interface TabStripCoverage {
  backdrop: boolean;
  icons: number;
  selection: boolean;
  hover: boolean;
}

const drawn: TabStripCoverage = { backdrop: false, icons: 0, selection: false, hover: false };

/** One record for all frames. */
export function beginCoverage(backdrop: boolean): TabStripCoverage {
  drawn.backdrop = backdrop;
  drawn.icons = 0;
  drawn.selection = false;
  drawn.hover = false;
  return drawn;
}

/** From this width of the canvas on, the buttons of the resizable layout stand in one row. */
export const SMALL_TABS = 1000;
export const SLOTS_PER_ROW = 8;

export const SUMMONING_SLOT = 8;
export const SUMMONING_TAB = 15;
export const SUMMONING_INTERFACE = 54017;

export const HOVER_SPRITE = 16;
export const SELECTED_SPRITE = 17;
export const SIDE_ICON_BASE = 657;

/** The old look's signs in the layouts that fill the screen, in the order of its buttons. */
export const ICON_BASE_OLD = 1190;

export const isOldLook = ({ settings }: Pick<TabStripState, "settings">): boolean =>
  settings.numbers.GAME_FRAME_REVISION !== 0;

export const hasInterface = ({ panels }: { readonly panels: PanelState }, tab: number): boolean =>
  panels.tabInterfaceIds[tab] !== -1;

/** -1 for a tab without a button: the one that logs out has its own, beside the minimap. */
export const slotOfTab = (tab: number): number => TAB_ORDER.indexOf(tab);
