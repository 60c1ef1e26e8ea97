// What the pointer is over on the side tabs, and the menu's rows there: the tab's name, and the options of
// the money pouch and the teleports beside the minimap.
import { inBox, type Point } from "../../core/geometry";
import { type Menu, replaceOptions } from "../menu/menu";
import { type ChromeLook, VARN_CHROME } from "../minimap/orbLayout";
import { POUCH_OPCODES } from "../minimap/pouchActions";
import type { FrameLayout } from "../state/frameLayout";
import type { PanelState } from "../state/panels";
import { TAB_ORDER, TAB_POSITION_X } from "./generated/tabStrip";
import { oldTabAt } from "./oldTabButtons";
import { SLOTS_PER_ROW, SMALL_TABS, SUMMONING_TAB } from "./tabStripState";

interface MinimapMenuContext {
  readonly menu: Menu;
  readonly mouse: Readonly<Point>;
  /** How the buttons lie around the minimap. */
  readonly chrome: ChromeLook;
  readonly panels: PanelState;
}

export interface TabHoverContext extends MinimapMenuContext {
  readonly layout: Pick<FrameLayout, "canvasHeight" | "canvasWidth" | "resized">;
}

export const LOGOUT_TAB = 10;
/** Of the row that names the tab under the pointer. */
export const TAB_NAME_OPCODE = 1076;
export const TELEPORTS_OPCODE = 10004;
export const PREVIOUS_TELEPORT_OPCODE = 10005;

const NONE = -1;
/** By tab. */
const TOOLTIPS: readonly string[] = [
  "Combat Styles",
  "Stats",
  "Player Panel",
  "Inventory",
  "Worn Equipment",
  "Prayer List",
  "Magic Spellbook",
  "Clan Chat",
  "Friends List",
  "Ignore List",
  "Logout",
  "Options",
  "Emotes",
  "Summoning",
  "Achievements",
];
const FIXED_SUMMONING_TAB = 13;
/** The last slots of the resizable strip have no button. */
const FIRST_DEAD_SLOT = 14;

const LOGOUT_BUTTON_SIZE = 21;

/** Between the two rows of the resizable strip when there is room for both in one line. */
export const ROW_PITCH = 240;

/** From where the places of its buttons count, to the right edge of the canvas. */
export const resizedStripInset = (canvasWidth: number): number =>
  canvasWidth >= SMALL_TABS ? 490 : 247;

/** It stands in the corner of either layout. */
export const isOnLogoutButton = (canvasWidth: number, x: number, y: number): boolean =>
  inBox(x, y, canvasWidth - LOGOUT_BUTTON_SIZE, 0, LOGOUT_BUTTON_SIZE, LOGOUT_BUTTON_SIZE);

export function processTabAreaHovers(context: TabHoverContext): void {
  const { chrome, layout, mouse, panels } = context;
  const { resized } = layout;
  insertMinimapOrbMenus(context);
  if (isOnLogoutButton(layout.canvasWidth, mouse.x, mouse.y)) {
    panels.tabHover = LOGOUT_TAB;
    if (!resized) addTooltip(context, LOGOUT_TAB);
    return;
  }
  if (chrome.frameRevision !== 0) {
    panels.tabHover = oldTabAt(layout, mouse.x, mouse.y)?.tab ?? NONE;
    addTooltip(context, panels.tabHover);
    return;
  }
  const slot = hoveredSlot(context);
  if (resized && slot >= FIRST_DEAD_SLOT) return;
  panels.tabHover = TAB_ORDER[slot] ?? NONE;
  addTooltip(context, panels.tabHover);
}

/** The first one, where two meet; -1 for none. */
function hoveredSlot({ layout, mouse }: TabHoverContext): number {
  const height = layout.resized ? 37 : 36;
  for (let slot = 0; slot < TAB_ORDER.length; slot++) {
    const left = layout.canvasWidth - slotInset(layout, slot);
    if (inBox(mouse.x, mouse.y, left, slotTop(layout, slot), 30, height)) return slot;
  }
  return NONE;
}

/** From a slot's left edge to the right edge of the canvas. */
function slotInset({ canvasWidth, resized }: TabHoverContext["layout"], slot: number): number {
  if (!resized) return 244 - 30 * (slot % SLOTS_PER_ROW);
  const isWide = canvasWidth >= SMALL_TABS;
  const row = isWide && slot >= SLOTS_PER_ROW ? ROW_PITCH : 0;
  return resizedStripInset(canvasWidth) - row - TAB_POSITION_X[slot];
}

function slotTop(layout: TabHoverContext["layout"], slot: number): number {
  const { canvasHeight, canvasWidth, resized } = layout;
  const isFirstRow = slot < SLOTS_PER_ROW;
  if (!resized) return isFirstRow ? 169 : canvasHeight - 36;
  return canvasHeight - (isFirstRow && canvasWidth < SMALL_TABS ? 74 : 37);
}

/** Names the tab in the place of whatever lies under it. */
function addTooltip(context: TabHoverContext, tab: number): void {
  const { chrome, layout, menu } = context;
  const text = tooltip(tab, layout.resized && chrome.frameRevision === 0);
  if (text) replaceOptions(menu, [[text, TAB_NAME_OPCODE]]);
}

/** The present look has another familiar's tab in the resizable layout. */
function tooltip(tab: number, hasOtherFamiliar: boolean): string | undefined {
  if (!hasOtherFamiliar) return TOOLTIPS[tab];
  if (tab === FIXED_SUMMONING_TAB) return undefined;
  return TOOLTIPS[tab === SUMMONING_TAB ? FIXED_SUMMONING_TAB : tab];
}

// ── The buttons beside the minimap ──

interface Button {
  /** From its left edge to the right one of the canvas. */
  readonly inset: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

interface MinimapButtons {
  readonly pouch: Button;
  readonly teleports: Button;
}

const FIXED: MinimapButtons = {
  pouch: { inset: 250, top: 85, width: 34, height: 34 },
  teleports: { inset: 207, top: 136, width: 28, height: 28 },
};
const RESIZED: MinimapButtons = {
  pouch: { inset: 67, top: 165, width: 34, height: 34 },
  teleports: { inset: 28, top: 110, width: 28, height: 28 },
};
const FIXED_VARN: MinimapButtons = {
  pouch: { inset: 89, top: 136, width: 60, height: 34 },
  teleports: { inset: 36, top: 65, width: 28, height: 28 },
};
const RESIZED_VARN: MinimapButtons = {
  pouch: { inset: 120, top: 165, width: 34, height: 34 },
  teleports: { inset: 28, top: 157, width: 28, height: 28 },
};

/** A phone has them as well, but not the strip. */
export function insertMinimapOrbMenus(context: MinimapMenuContext): void {
  const { chrome, menu } = context;
  const { pouch, teleports } = minimapButtons(chrome);
  if (isOver(context, pouch)) {
    addPouchRows(context);
  } else if (isOver(context, teleports)) {
    menu.insert("Previous Teleport", PREVIOUS_TELEPORT_OPCODE, NONE, NONE, NONE);
    menu.insert("Teleports", TELEPORTS_OPCODE, NONE, NONE, NONE);
  }
}

function minimapButtons({ frameRevision, resized }: ChromeLook): MinimapButtons {
  if (frameRevision === VARN_CHROME) return resized ? RESIZED_VARN : FIXED_VARN;
  return resized ? RESIZED : FIXED;
}

const isOver = ({ chrome, mouse }: MinimapMenuContext, { height, inset, top, width }: Button) =>
  inBox(mouse.x, mouse.y, chrome.canvasWidth - inset, top, width, height);

/** The last row is on top: a tap withdraws, a click shows what the pouch holds. */
function addPouchRows({ chrome, menu, panels }: MinimapMenuContext): void {
  const toggle = [
    `${panels.coinToggle ? "Hide" : "Show"} Money Pouch`,
    POUCH_OPCODES.toggle,
  ] as const;
  const withdraw = ["Withdraw Money Pouch", POUCH_OPCODES.withdraw] as const;
  replaceOptions(menu, [
    ["Examine Money Pouch", POUCH_OPCODES.examine],
    ["Withdraw Money Bags", POUCH_OPCODES.bags],
    ["Open Pricechecker", POUCH_OPCODES.priceCheck],
    ...(chrome.mobileCluster ? [toggle, withdraw] : [withdraw, toggle]),
  ]);
}
