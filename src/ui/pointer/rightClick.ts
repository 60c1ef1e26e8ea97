// Builds the menu anew from everything under the pointer, in each tick while its box is closed: first the
// interface or the world in the game's view, then the panels around it. The last row added is on top.
import type { Point, Rectangle } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import { hasAspect } from "../components/aspectLayout";
import type { Widget } from "../components/widget";
import { FIXED_VIEWPORT, type FrameLayout } from "../state/frameLayout";
import { type PanelState, showsSidePanel } from "../state/panels";
import { isAsked, isItemSearchShown } from "../state/prompts";
import {
  shownTabInterface,
  TAB_PANEL_HEIGHT,
  TAB_PANEL_WIDTH,
  tabPanelOrigin,
} from "../tabs/tabArea";
import { canClick, isInside } from "./canClick";
import { addSpecialAttack, type HostAreas, hitOverlayLayer, hitToolbelt } from "./hostAreas";
import { type InterfaceHitContext, processInterface, putOutLights } from "./interfaceHitTest";
import { DragSurface, type MenuClickState } from "./menuClick";

/** The component under the pointer in each area of the screen, 0 for none. */
export interface RightClickState {
  worldHover: number;
  tabHoverInterface: number;
  chatHover: number;
  /** The last component that could fill the screen. */
  tabFullscreenTarget: number;
  chatFullscreenTarget: number;
}

export const newRightClickState = (): RightClickState => ({
  worldHover: 0,
  tabHoverInterface: 0,
  chatHover: 0,
  tabFullscreenTarget: 0,
  chatFullscreenTarget: 0,
});

/** Who else has rows to add; each knows its own place on the screen. */
export interface MenuBuilders {
  buildSplitPrivateChatMenu?(): void;
  buildWorldMenu?(): void;
  buildChatAreaMenu?(): void;
  /** Below the lines of the chat. */
  buildTypedLineMenu?(): void;
  rightClickChatButtons?(): void;
  rightClickMapArea?(): void;
  processAlertMouse?(): void;
  /** The side tabs, and the orbs as well. */
  processTabAreaHovers?(): void;
  insertMinimapOrbMenus?(): void;
}

/** Where a phone has its panels. */
export interface MobileRegions {
  readonly exclusions: readonly Rectangle[];
  readonly tabs: Rectangle;
  /** Null while the side panel is closed. */
  readonly panel: Rectangle | null;
  readonly panelOrigin: Point;
  /** The open interface, which narrow phones show smaller. */
  readonly central: Point;
  readonly centralScale: number;
  readonly chatOrigin: Point;
}

export interface RightClickContext extends InterfaceHitContext, HostAreas {
  readonly mouse: Readonly<MouseSample>;
  readonly layout: FrameLayout;
  readonly panels: PanelState;
  readonly drag: Pick<MenuClickState, "activeInterfaceType">;
  readonly areas: RightClickState;
  readonly builders: MenuBuilders;
  /** The pointer as the buttons around the minimap see it, and how wide the canvas is for it. */
  readonly minimap: {
    readonly pointer: Readonly<Point>;
    readonly chrome: { readonly canvasWidth: number };
  };
  readonly mobile?: MobileRegions;
}

const NONE = -1;
/** The one overlay over the world that answers the pointer. */
const MINI_ME_OVERLAY_ID = 165500;

/** Off any screen. */
const FAR_AWAY = -100_000;

const CENTRAL_GATE_WIDTH = 616;
const CENTRAL_GATE_HEIGHT = 402;

const CHAT_WIDTH = 490;
const CHAT_LINES_HEIGHT = 125;
const MAP_AREA_WIDTH = 249;
const MAP_AREA_HEIGHT = 168;

export function processRightClick(context: RightClickContext): void {
  const { areas, builders, drag, hover, menu, mobile, ui } = context;
  const { stack } = ui;
  if (drag.activeInterfaceType !== DragSurface.None) return;
  clearMenu(context);
  clearHover(context);
  putOutLights(hover);
  if (stack.fullscreenInterfaceId !== NONE) {
    hitFullscreen(context);
    areas.worldHover = hover.hoveredInterface;
    return;
  }
  const hasNoInterface = stack.openInterfaceId === NONE;
  if (!hitOverlayLayer(context)) {
    if (context.layout.resized) hitResizedView(context);
    else hitFixedView(context);
  }
  if (context.drawToolbelt && hasNoInterface) hitToolbelt(context, showsChat(context));
  areas.worldHover = hover.hoveredInterface;

  clearHover(context);
  hitSidePanel(context);
  noteSidePanel(context);

  clearHover(context);
  hitChatArea(context);
  if (context.specialAttackButton && hasNoInterface) addSpecialAttack(context);
  if (stack.backDialogId !== NONE) noteDialogue(context);

  if (!mobile && isOnChatButtons(context)) builders.rightClickChatButtons?.();
  if (isOnMapArea(context)) builders.rightClickMapArea?.();
  builders.processAlertMouse?.();
  if (mobile) builders.insertMinimapOrbMenus?.();
  else builders.processTabAreaHovers?.();
  menu.partition();
}

/** A phone has no room for both the chat and an interface. */
function showsChat({ layout, panels, ui }: RightClickContext): boolean {
  const hasRoom = !layout.mobile || ui.stack.openInterfaceId === NONE;
  return hasRoom && (!layout.resized || panels.showChat);
}

/** Many rows are written without arguments; none may run with those of what was there before. */
function clearMenu({ menu }: RightClickContext): void {
  menu.reset();
  menu.arguments1.fill(0);
  menu.arguments2.fill(0);
  menu.identifiers.fill(0);
}

function clearHover({ hover }: RightClickContext): void {
  hover.hoveredInterface = 0;
  hover.fullscreenTarget = 0;
}

function hitInterface(context: RightClickContext, id: number, x: number, y: number): void {
  const { mouse } = context;
  if (id !== NONE) processInterface(context.widget(id), context, x, y, mouse.x, mouse.y);
}

// ── The game's view. ──

function hitFullscreen(context: RightClickContext): void {
  const { canvasHeight, canvasWidth } = context.layout;
  const x = (canvasWidth >> 1) - 382;
  const y = (canvasHeight >> 1) - 251;
  hitInterface(context, context.ui.stack.fullscreenInterfaceId, x, y);
}

function hitFixedView(context: RightClickContext): void {
  const { mouse, ui } = context;
  const { stack } = ui;
  if (stack.openInterfaceId !== NONE) {
    hitInterface(context, stack.openInterfaceId, FIXED_VIEWPORT.x, FIXED_VIEWPORT.y);
  } else if (isInside(FIXED_VIEWPORT, mouse)) {
    hitWorld(context, 0, 0);
  }
}

function hitWorld(context: RightClickContext, originX: number, originY: number): void {
  const { builders, ui } = context;
  // An interface lies over private messages, too.
  if (showsChat(context)) builders.buildSplitPrivateChatMenu?.();
  if (ui.stack.walkableInterfaceId === MINI_ME_OVERLAY_ID) {
    hitInterface(context, MINI_ME_OVERLAY_ID, originX, originY);
  }
  builders.buildWorldMenu?.();
}

function hitResizedView(context: RightClickContext): void {
  const { layout, mobile, mouse, ui } = context;
  const { openInterfaceId } = ui.stack;
  const open = context.widget(openInterfaceId);
  const isScripted = open !== null && hasAspect(open);
  const middleX = layout.canvasWidth >> 1;
  const middleY = layout.canvasHeight >> 1;
  const origin = mobile?.central ?? { x: middleX - 360, y: middleY - 235 };
  // Those of scripts are never shown smaller.
  const scale = isScripted ? 1 : (mobile?.centralScale ?? 1);
  const right = mobile ? Math.round(origin.x + CENTRAL_GATE_WIDTH * scale) : middleX + 256;
  const bottom = mobile ? Math.round(origin.y + CENTRAL_GATE_HEIGHT * scale) : middleY + 167;
  const { x, y } = mouse;
  const onInterface = x > origin.x && y > origin.y && x < right && y < bottom;
  const native = scale === 1 ? context : { ...context, mouse: unscaled(mouse, origin, scale) };
  const isOnView = reachesView(context);
  if (isOnView && onInterface && openInterfaceId !== NONE) {
    hitInterface(native, openInterfaceId, origin.x, origin.y);
    return;
  }
  if (isOnView) hitWorld(native, origin.x, origin.y);
  if (isScripted) runWithoutPointer(open, context, origin);
}

function reachesView(context: RightClickContext): boolean {
  const { layout, mobile, mouse, panels, ui } = context;
  const showTab = showsSidePanel(layout, panels);
  const showsChatBox = showsChat(context) || ui.stack.backDialogId !== NONE || isAsked(ui);
  return canClick({ mouse, layout, showTab, showsChatBox, exclusions: mobile?.exclusions });
}

/** An interface knows nothing of the size in which it is shown. */
function unscaled(
  mouse: Readonly<MouseSample>,
  origin: Point,
  scale: number,
): Readonly<MouseSample> {
  const across = (x: number) => Math.trunc(origin.x + (x - origin.x) / scale);
  const down = (y: number) => Math.trunc(origin.y + (y - origin.y) / scale);
  const { clickX, clickY, x, y } = mouse;
  return { ...mouse, x: across(x), y: down(y), clickX: across(clickX), clickY: down(clickY) };
}

/** While the pointer is elsewhere, the interface hears that it has left, and its timers go on. */
function runWithoutPointer(root: Widget, context: RightClickContext, { x, y }: Point): void {
  const idle = { ...context.mouse, clickMode2: MouseButton.None, clickMode3: MouseButton.None };
  const away = { ...context, mouse: idle, wheel: { rotation: 0 } };
  processInterface(root, away, x, y, FAR_AWAY, FAR_AWAY);
}

// ── The panels. ──

function hitSidePanel(context: RightClickContext): void {
  const { layout, mobile, mouse, panels } = context;
  const id = shownTabInterface(context);
  if (mobile) {
    const { panel, panelOrigin } = mobile;
    if (panel && isInside(panel, mouse)) hitInterface(context, id, panelOrigin.x, panelOrigin.y);
  } else if (showsSidePanel(layout, panels)) {
    const { x, y } = tabPanelOrigin(layout);
    const panel = { x, y, width: TAB_PANEL_WIDTH, height: TAB_PANEL_HEIGHT };
    if (isInside(panel, mouse)) hitInterface(context, id, x, y);
  }
}

function noteSidePanel({ areas, hover, ui }: RightClickContext): void {
  const { fullscreenTarget, hoveredInterface } = hover;
  if (
    areas.tabHoverInterface === hoveredInterface &&
    areas.tabFullscreenTarget === fullscreenTarget
  ) {
    return;
  }
  areas.tabHoverInterface = hoveredInterface;
  areas.tabFullscreenTarget = fullscreenTarget;
  ui.stack.needDrawTabArea = true;
  ui.stack.tabAreaAltered = true;
}

function hitChatArea(context: RightClickContext): void {
  const { builders, layout, mobile, mouse, ui } = context;
  const { stack } = ui;
  const { canvasHeight, resized } = layout;
  const { x, y } = mouse;
  const left = mobile?.chatOrigin.x ?? 0;
  const top = mobile?.chatOrigin.y ?? (resized ? canvasHeight - 165 : 338);
  if (x <= left || x >= left + CHAT_WIDTH || y <= top) return;
  if (showsChat(context) || isAsked(ui)) builders.buildTypedLineMenu?.();
  if (y >= top + CHAT_LINES_HEIGHT) return;
  if (isAsked(ui)) {
    // The question hides the dialogue behind it.
    if (isItemSearchShown(ui)) builders.buildChatAreaMenu?.();
  } else if (stack.backDialogId !== NONE) {
    hitInterface(context, stack.backDialogId, left + 20, top + 20);
  } else if (showsChat(context)) {
    builders.buildChatAreaMenu?.();
  }
}

function noteDialogue({ areas, hover, ui }: RightClickContext): void {
  const { fullscreenTarget, hoveredInterface } = hover;
  if (areas.chatHover === hoveredInterface && areas.chatFullscreenTarget === fullscreenTarget) {
    return;
  }
  areas.chatHover = hoveredInterface;
  areas.chatFullscreenTarget = fullscreenTarget;
  ui.stack.inputTaken = true;
}

function isOnChatButtons({ layout, mouse }: RightClickContext): boolean {
  const { x, y } = mouse;
  return x > 0 && x < 519 && y > layout.canvasHeight - 165 && y < layout.canvasHeight;
}

const isOnMapArea = ({ minimap }: RightClickContext): boolean =>
  minimap.pointer.x > minimap.chrome.canvasWidth - MAP_AREA_WIDTH &&
  minimap.pointer.y < MAP_AREA_HEIGHT;
