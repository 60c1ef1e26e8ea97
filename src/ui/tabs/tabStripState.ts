// What both layouts of the side tabs' strip are drawn from.
import type { Sprite } from "../../rendering/sprites/sprite";
import { TAB_ORDER } from "./generated/tabStrip";

export interface TabStripState {
  readonly resized: boolean;
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly gameFrameRevision: number;
  /** The side panel is open. */
  readonly showTab: boolean;
  readonly tabId: number;
  /** -1 for none. */
  readonly tabHover: number;
  /** An interface in the tabs' place, -1 for none. */
  readonly invOverlayInterfaceId: number;
  /** -1 for none. */
  tabInterface(tab: number): number;
}

export interface TabStripStages {
  /** From the first sprite store. */
  sprite(id: number): Sprite | null;
  setTabInterface(tab: number, interfaceId: number): void;
}

/** What was drawn. */
export interface TabStripCoverage {
  backdrop: boolean;
  icons: number;
  selection: boolean;
  hover: boolean;
}

export const newCoverage = (backdrop: boolean): TabStripCoverage => ({
  backdrop,
  icons: 0,
  selection: false,
  hover: false,
});

/** From this width of the canvas on, the buttons of the resizable layout stand in one row. */
export const SMALL_TABS = 1000;
export const SLOTS_PER_ROW = 8;

export const SUMMONING_SLOT = 8;
export const SUMMONING_TAB = 15;
export const SUMMONING_INTERFACE = 54017;

export const HOVER_SPRITE = 16;
export const SELECTED_SPRITE = 17;
export const SIDE_ICON_BASE = 657;

export const isOldLook = ({ gameFrameRevision }: TabStripState): boolean => gameFrameRevision !== 0;

/** -1 for a tab without a button: the one that logs out has its own, beside the minimap. */
export const slotOfTab = (tab: number): number => TAB_ORDER.indexOf(tab);
