// The mouse wheel: it scrolls the chat, or what lies under the pointer in an interface, or it brings the
// camera or the minimap nearer.
import type { Point } from "../../core/geometry";
import { stepZoom } from "../../scene/camera/cameraZoom";
import { CHAT_LINES_HEIGHT, type ChatPaneScroll } from "../chat/chatScrollbar";
import { hasAspect } from "../components/aspectLayout";
import { CHAT_SCROLL, reportUiScroll } from "../components/uiScroll";
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";
import { InputDialog } from "../state/prompts";

export interface WheelScrollContext {
  readonly resized: boolean;
  readonly canvasWidth: number;
  readonly loggedIn: boolean;
  readonly mouseX: number;
  readonly mouseY: number;
  readonly chatPane: ChatPaneScroll;
  readonly stack: InterfaceStackState;
  readonly camera: { zoom: number };
  readonly minimap: { zoom: number };
  /** What the side panel shows, -1 for nothing. */
  readonly tabInterfaceId: number;
  /** Where these have their top left corners; null for what the player has closed. */
  readonly chatOrigin: Point | null;
  readonly tabPanelOrigin: Point | null;
  readonly openInterfaceOrigin: Point;
  widget(id: number): Widget | null;
}

/** Pixels to a notch. */
const WHEEL_STEP = 30;
const CHAT_WIDTH = 512;
const CHAT_HEIGHT = 140;

/** This tab's list is in another interface. */
const WHEEL_TAB_REMAP_FROM = 11000;
const WHEEL_TAB_REMAP_TO = 1151;
/** How many of an interface's layers the wheel reaches. */
const CANDIDATE_SLOTS = 5;

const MINIMAP_STEP = 10;
const MINIMAP_NEAREST = -150;
const MINIMAP_FARTHEST = 120;

const FIXED_VIEW_WIDTH = 512;
/** In the resizable layout, what the minimap and the side panel take of the right edge. */
const MINIMAP_WIDTH = 170;
const MINIMAP_HEIGHT = 165;
const SIDE_PANEL_WIDTH = 200;
const SIDE_PANEL_BORDER = 7;
const NONE = -1;

/** Takes a turn of the wheel, in notches towards the player. */
export function wheelScroll(context: WheelScrollContext, rotation: number): void {
  const { camera, chatOrigin, loggedIn, minimap, resized, stack } = context;
  if (chatOrigin && isOver(context, chatOrigin, CHAT_WIDTH, CHAT_HEIGHT)) {
    scrollChat(context, rotation);
    return;
  }
  if (scrollInterfaces(context, rotation) || !loggedIn || stack.openInterfaceId !== NONE) return;
  if (isOverMinimap(context)) {
    const zoom = minimap.zoom + rotation * MINIMAP_STEP;
    minimap.zoom = Math.min(Math.max(zoom, MINIMAP_NEAREST), MINIMAP_FARTHEST);
    return;
  }
  if (isOverView(context)) camera.zoom = stepZoom(camera.zoom, rotation, resized);
}

const isOverMinimap = ({ canvasWidth, mouseX, mouseY, resized }: WheelScrollContext): boolean =>
  resized
    ? canvasWidth - mouseX < MINIMAP_WIDTH && mouseY < MINIMAP_HEIGHT
    : mouseX > 526 && mouseY < 150;

function isOverView({
  canvasWidth,
  mouseX,
  mouseY,
  resized,
  tabPanelOrigin,
}: WheelScrollContext): boolean {
  if (!resized) return mouseX < FIXED_VIEW_WIDTH;
  // The view goes on above the side panel.
  const isBesidePanel = mouseX < canvasWidth - SIDE_PANEL_WIDTH;
  return isBesidePanel || !tabPanelOrigin || mouseY < tabPanelOrigin.y - SIDE_PANEL_BORDER;
}

/** The chat counts its scrolling from the newest line up. */
function scrollChat({ chatPane, stack }: WheelScrollContext, rotation: number): void {
  if (stack.inputDialogState === InputDialog.ITEM_SEARCH) {
    // The next frame keeps it within what there is.
    chatPane.itemResultScrollPos += rotation * WHEEL_STEP;
    return;
  }
  const wanted = Math.max(chatPane.chatScroll - rotation * WHEEL_STEP, 0);
  const hidden = chatPane.chatContentHeight - CHAT_LINES_HEIGHT;
  const scroll = Math.min(wanted, hidden);
  if (scroll === chatPane.chatScroll) return;
  reportUiScroll(CHAT_SCROLL, chatPane.chatScroll, scroll, hidden, "wheel");
  chatPane.chatScroll = scroll;
  stack.inputTaken = true;
}

function scrollInterfaces(context: WheelScrollContext, rotation: number): boolean {
  const { openInterfaceOrigin, stack, tabPanelOrigin, widget } = context;
  const tabRoot = widget(scrolledTabInterface(context.tabInterfaceId));
  if (tabRoot && tabPanelOrigin && scrollLayer(context, tabRoot, tabPanelOrigin, rotation))
    return true;
  const openRoot = widget(stack.openInterfaceId);
  if (!openRoot || hasAspect(openRoot)) return false;
  return scrollLayer(context, openRoot, openInterfaceOrigin, rotation);
}

export const scrolledTabInterface = (id: number): number =>
  id === WHEEL_TAB_REMAP_FROM ? WHEEL_TAB_REMAP_TO : id;

/**
 * Scrolls the first layer under the pointer that has somewhere to go; the drawing keeps it within its
 * content.
 */
function scrollLayer(
  context: WheelScrollContext,
  { children, childX, childY }: Widget,
  origin: Point,
  rotation: number,
): boolean {
  let candidates = 0;
  for (let at = 0; at < (children?.length ?? 0) && candidates < CANDIDATE_SLOTS; at++) {
    const layer = context.widget(children?.[at] ?? NONE);
    if (!layer || layer.scrollHeight <= 0) continue;
    candidates++;
    const corner = { x: origin.x + (childX?.[at] ?? 0), y: origin.y + (childY?.[at] ?? 0) };
    if (!isOver(context, corner, layer.width, layer.height)) continue;
    if (layer.scrollY <= 0 && rotation < 0) continue;
    const { height, id, scrollHeight, scrollY } = layer;
    layer.scrollY += rotation * WHEEL_STEP;
    reportUiScroll(id, scrollY, layer.scrollY, scrollHeight - height, "wheel");
    return true;
  }
  return false;
}

const isOver = (
  { mouseX, mouseY }: WheelScrollContext,
  { x, y }: Point,
  width: number,
  height: number,
): boolean => mouseX > x && mouseX < x + width && mouseY > y && mouseY < y + height;
