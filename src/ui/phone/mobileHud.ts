// The buttons of a phone's screen: the side tabs, those beside the chat box, and what the phone says of
// itself. Their pictures come with the client, the signs of the tabs with the cache.
import type { Point, Rectangle } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import {
  drawSpriteBlended,
  drawSpriteBlendedPadded,
  type Sprite,
} from "../../rendering/sprites/sprite";
import type { SettingsValues } from "../settings/settingsFile";
import type { PanelState } from "../state/panels";
import { LOGOUT_TAB } from "../tabs/tabHover";
import {
  hasInterface,
  ICON_BASE_OLD,
  isOldLook,
  SIDE_ICON_BASE,
  SUMMONING_INTERFACE,
  SUMMONING_TAB,
  slotOfTab,
} from "../tabs/tabStripState";
import { kipSprite } from "./kipSprite";
import { MOBILE_RAIL, type MobileLayout, RAIL_EXPAND_SLOT } from "./mobileLayout";
import { drawNineSlice, tileSpriteBlended } from "./tiledSprite";

/** What the phone tells of itself; null for what it doesn't. */
export interface ShownDevice {
  /** In percent. */
  readonly batteryLevel: number | null;
  readonly charging: boolean;
  readonly wifi: boolean | null;
}

export interface MobileHudState {
  readonly panels: PanelState;
  readonly settings: Pick<SettingsValues, "numbers">;
  /** Null until the phone has told something. */
  readonly device: ShownDevice | null;
  /** The chat box is open for itself, and not only for a question. */
  readonly showsChat: boolean;
}

export interface MobileHudStages {
  /** From the first sprite store. */
  sprite(id: number): Sprite | null;
  /** For a host that shows the dungeon in a side tab, which then has a sign of its own. */
  isDelvingTab?(interfaceId: number): boolean;
}

const DELVING_TAB = 2;
const DELVING_SLOT = 16;

const BACKING_COLOUR = 0;
const BACKING_OPACITY = 150;
const BACKING_MARGIN = 2;
const SELECTED_COLOUR = 0x726251;
const SELECTED_OPACITY = 200;

const STONE_FLAT = 5767;
const STONE_PRESSED = 5769;
const FOLD_ICON = 4795;
const UNFOLD_ICON = 4796;

const WIDE_STONE = 5774;
const WIDE_STONE_PRESSED = 5773;
const LOGOUT_STONE = 5775;
const CHAT_ICON = 664;
const KEYBOARD_ICON = 4794;
const LOGOUT_ICON = 3560;

const WIFI_SPRITE = 1647;
const MOBILE_DATA_SPRITE = 1645;
const CHARGING_BOLT_SPRITE = 1646;
const FULL_BATTERY = 100;

const PANEL_TILE = 897;
/** The upper two come first, the left one before the right one. */
const FIRST_PANEL_CORNER = 824;
const PANEL_CORNERS = 4;

const DEBUG_BORDER = 2;
const DEBUG_OPACITY = 255;

export function drawMobileHud(
  raster: Raster2D,
  layout: MobileLayout,
  state: MobileHudState,
  stages: MobileHudStages,
): void {
  const { showTab, tabId } = state.panels;
  const isLoggingOut = showTab && tabId === LOGOUT_TAB;
  drawTabRail(raster, layout, state, stages);
  const chatStone = state.showsChat ? WIDE_STONE_PRESSED : WIDE_STONE;
  drawButton(raster, layout.chatButton, chatStone, CHAT_ICON);
  const logoutStone = isLoggingOut ? WIDE_STONE_PRESSED : LOGOUT_STONE;
  drawButton(raster, layout.logoutButton, logoutStone, LOGOUT_ICON);
  drawButton(raster, layout.keyboardButton, WIDE_STONE, KEYBOARD_ICON);
  drawStatusIcons(raster, layout, state.device);
}

// ── The side tabs ──

function drawTabRail(
  raster: Raster2D,
  { tabBlockBounds, tabsCollapsed, tabVisualRects }: MobileLayout,
  state: MobileHudState,
  stages: MobileHudStages,
): void {
  if (!drawNineSlice(raster, tabBlockBounds)) drawPlainBacking(raster, tabBlockBounds);
  const slots = tabsCollapsed ? RAIL_EXPAND_SLOT + 1 : MOBILE_RAIL.length;
  for (let slot = 0; slot < slots; slot++) {
    const box = tabVisualRects[slot];
    if (slot === RAIL_EXPAND_SLOT) {
      drawStone(raster, box, false);
      drawCentred(raster, kipSprite(tabsCollapsed ? UNFOLD_ICON : FOLD_ICON), box);
    } else {
      drawTab(raster, box, MOBILE_RAIL[slot], state, stages);
    }
  }
}

/** One without an interface leaves its place empty. */
function drawTab(
  raster: Raster2D,
  box: Rectangle,
  tab: number,
  state: MobileHudState,
  stages: MobileHudStages,
): void {
  const { panels } = state;
  const isOld = isOldLook(state);
  if (tab === SUMMONING_TAB && isOld && !hasInterface(state, tab)) {
    // The server gives this tab no interface.
    panels.tabInterfaceIds[tab] = SUMMONING_INTERFACE;
  }
  if (!hasInterface(state, tab)) return;
  drawStone(raster, box, panels.showTab && panels.tabId === tab);
  const isDelving = tab === DELVING_TAB && stages.isDelvingTab?.(panels.tabInterfaceIds[tab]);
  const slot = isDelving ? DELVING_SLOT : slotOfTab(tab);
  drawCentred(raster, stages.sprite((isOld ? ICON_BASE_OLD : SIDE_ICON_BASE) + slot), box);
}

function drawStone(raster: Raster2D, box: Rectangle, isPressed: boolean): void {
  const { height, width, x, y } = box;
  const stone = (isPressed && kipSprite(STONE_PRESSED)) || kipSprite(STONE_FLAT);
  if (stone) drawSpriteBlended(raster, stone, x, y);
  else if (isPressed) raster.fillRect(x, y, width, height, SELECTED_COLOUR, SELECTED_OPACITY);
}

/** By the picture alone, whatever is blank around it. */
function drawCentred(raster: Raster2D, icon: Sprite | null, box: Rectangle): void {
  if (!icon) return;
  const x = box.x + Math.trunc((box.width - icon.width) / 2);
  const y = box.y + Math.trunc((box.height - icon.height) / 2);
  drawSpriteBlended(raster, icon, x, y);
}

// ── Beside the chat box ──

function drawButton(raster: Raster2D, box: Rectangle, stoneId: number, iconId: number): void {
  const { height, width, x, y } = box;
  const stone = kipSprite(stoneId);
  if (!stone) {
    raster.fillRect(x, y, width, height, BACKING_COLOUR, BACKING_OPACITY);
    return;
  }
  drawSpriteBlended(raster, stone, x, y);
  const icon = kipSprite(iconId);
  if (!icon) return;
  const left = x + Math.trunc((width - icon.canvasWidth) / 2);
  const top = y + Math.trunc((height - icon.canvasHeight) / 2);
  drawSpriteBlendedPadded(raster, icon, left, top);
}

// ── The phone itself ──

function drawStatusIcons(
  raster: Raster2D,
  { battery, wifi }: MobileLayout,
  device: MobileHudState["device"],
): void {
  drawAt(raster, device?.wifi === false ? MOBILE_DATA_SPRITE : WIFI_SPRITE, wifi);
  drawAt(raster, batterySpriteId(device?.batteryLevel ?? FULL_BATTERY), battery);
  if (device?.charging) drawAt(raster, CHARGING_BOLT_SPRITE, battery);
}

function batterySpriteId(level: number): number {
  if (level > 75) return 1640;
  if (level > 50) return 1641;
  return level > 25 ? 1642 : 1643;
}

function drawAt(raster: Raster2D, id: number, { x, y }: Point): void {
  const sprite = kipSprite(id);
  if (sprite) drawSpriteBlendedPadded(raster, sprite, x, y);
}

// ── The side panel ──

/** What the open tab's interface stands on. */
export function drawMobilePanelBacking(raster: Raster2D, panel: Rectangle): void {
  const tile = kipSprite(PANEL_TILE);
  if (!tile) {
    drawPlainBacking(raster, panel);
    return;
  }
  const { height, width, x, y } = panel;
  tileSpriteBlended(raster, tile, x, y, width, height);
  for (let corner = 0; corner < PANEL_CORNERS; corner++) {
    const sprite = kipSprite(FIRST_PANEL_CORNER + corner);
    if (!sprite) continue;
    const left = corner % 2 === 0 ? x : x + width - sprite.width;
    const top = corner < 2 ? y : y + height - sprite.height;
    drawSpriteBlended(raster, sprite, left, top);
  }
}

function drawPlainBacking(raster: Raster2D, { height, width, x, y }: Rectangle): void {
  const by = BACKING_MARGIN;
  const fullWidth = width + 2 * by;
  const fullHeight = height + 2 * by;
  raster.fillRect(x - by, y - by, fullWidth, fullHeight, BACKING_COLOUR, BACKING_OPACITY);
}

// ── For developers ──

/** Frames what the rest of the layout stands around. */
export function drawMobileLayoutDebug(raster: Raster2D, layout: MobileLayout): void {
  drawDebugFrame(raster, layout.minimap, 0x00ffff);
  drawDebugFrame(raster, layout.tabBlockBounds, 0xff2020);
  if (layout.sidePanelBounds) drawDebugFrame(raster, layout.sidePanelBounds, 0x20ff20);
}

function drawDebugFrame(
  raster: Raster2D,
  { height, width, x, y }: Rectangle,
  colour: number,
): void {
  const strip = (left: number, top: number, across: number, down: number) =>
    raster.fillRect(left, top, across, down, colour, DEBUG_OPACITY);
  strip(x, y, width, DEBUG_BORDER);
  strip(x, y + height - DEBUG_BORDER, width, DEBUG_BORDER);
  strip(x, y, DEBUG_BORDER, height);
  strip(x + width - DEBUG_BORDER, y, DEBUG_BORDER, height);
}
