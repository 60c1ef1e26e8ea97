// What fingers do on a phone besides tapping: two turn and zoom the camera, one scrolls what lies under it.
import { type Point, rectContains } from "../../src/core/geometry";
import type { Gesture, ItemDragRule } from "../../src/input/TouchInput";
import { applyPinchZoom } from "../../src/scene/camera/pinchZoom";
import { isChatFree } from "../../src/ui/chat/chatArea";
import { CHAT_LINES_HEIGHT, gripChatLines, isOnChatBar } from "../../src/ui/chat/chatScrollbar";
import { CHAT_SCROLL, reportUiScroll } from "../../src/ui/components/uiScroll";
import type { Widget } from "../../src/ui/components/widget";
import { topRowDraggable } from "../../src/ui/pointer/menuClick";
import {
  applyTouchScroll,
  findScriptedList,
  findTouchScrollTarget,
  type TouchScrollLayout,
  type TouchScrollTarget,
} from "../../src/ui/pointer/touchScroll";
import { PIXELS_PER_NOTCH } from "../../src/ui/scripts/scriptScrollbar";
import { shownTabInterface } from "../../src/ui/tabs/tabArea";
import type { Games } from "../games";
import type { Host } from "../host";
import type { TouchTargets } from "../input";
import { widgetLookup } from "../wiring/widgetLookup";
import type { Phone } from "./phone";

/** How far a finger may be from where the menu was built. */
const MENU_REACH = 8;
const NONE = -1;

const CHAT = "chat";
const CHAT_BAR = "chat's bar";
type Scrolled = TouchScrollTarget | ScriptedList | typeof CHAT | typeof CHAT_BAR;

/** What only scripts can scroll. */
interface ScriptedList {
  readonly mode: "script";
  readonly widget: Widget;
}

/** What was seen of them on a phone, for the diagnostics. */
export const gestureSeen = { drag: 0, twoFinger: 0, pinch: 0, other: 0 };

function count({ kind }: Readonly<Gesture>): void {
  if (kind === "drag") gestureSeen.drag++;
  else if (kind === "two-finger-drag") gestureSeen.twoFinger++;
  else if (kind === "pinch") gestureSeen.pinch++;
  else gestureSeen.other++;
}

/** Of the game that is played when a finger moves. */
export function gestures(games: Pick<Games, "host">): Pick<TouchTargets, "gesture" | "itemRuleAt"> {
  /** What one finger scrolls as long as it stays down, null for nothing; undefined until it moves. */
  let scrolled: Scrolled | null | undefined;
  return {
    gesture(gesture) {
      const { host } = games;
      if (!host.phone) return;
      count(gesture);
      if (gesture.kind === "two-finger-drag") {
        moveCamera(host, gesture);
        return;
      }
      if (gesture.kind !== "pinch") host.camera.touch.active = false;
      if (gesture.kind !== "drag") {
        scrolled = undefined;
        return;
      }
      if (scrolled === undefined) scrolled = scrolledAt(host, host.phone, gesture);
      if (scrolled) scroll(host, host.phone, scrolled, gesture);
    },
    itemRuleAt: (x, y) => itemRuleAt(games.host, x, y),
  };
}

function moveCamera({ camera, login, screen, ui }: Host, gesture: Readonly<Gesture>): void {
  const { deltaX, deltaY, pinchDelta, x, y } = gesture;
  if (pinchDelta !== 0 && login?.loggedIn && ui.stack.openInterfaceId === NONE) {
    // What the fingers spread comes nearer.
    camera.zoom = applyPinchZoom(camera.zoom, -pinchDelta, screen.layout.resized);
  }
  const { touch } = camera;
  touch.x = touch.active ? touch.x + deltaX : x;
  touch.y = touch.active ? touch.y + deltaY : y;
  touch.active = true;
}

/** What lies on top there; nothing while the menu's box is open, which has the screen to itself. */
function scrolledAt(host: Host, phone: Phone, { x, y }: Point): Scrolled | null {
  const { chatView, menu, ui } = host;
  const { chat, chatTextOrigin, keypad } = phone.mobileUiLayout();
  if (menu.open || (keypad && rectContains(keypad.bounds, x, y))) return null;
  if (!chat || !rectContains(chat, x, y)) return listAt(host, x, y) ?? scriptedListAt(host, x, y);
  if (!isChatFree(ui, chatView)) return null;
  return isOnChatBar(chatTextOrigin, x, y) ? CHAT_BAR : CHAT;
}

function scriptedListAt(host: Host, x: number, y: number): ScriptedList | null {
  const widget = findScriptedList(scrollLayout(host), x, y);
  return widget && { mode: "script", widget };
}

function scroll(
  { chatPane, scripts: { hooks } }: Host,
  phone: Phone,
  scrolled: Scrolled,
  { deltaY, y }: Readonly<Gesture>,
): void {
  // The next frame keeps it within what there is.
  if (scrolled === CHAT || scrolled === CHAT_BAR) {
    const { chatContentHeight, chatScroll } = chatPane;
    if (scrolled === CHAT) chatPane.chatScroll += deltaY;
    else gripChatLines(chatPane, phone.mobileUiLayout().chatTextOrigin, y);
    const hidden = chatContentHeight - CHAT_LINES_HEIGHT;
    reportUiScroll(CHAT_SCROLL, chatScroll, chatPane.chatScroll, hidden, "touch");
  } else if (scrolled.mode === "script") {
    const { widget } = scrolled;
    const notches = -deltaY / PIXELS_PER_NOTCH;
    hooks.add(hooks.low, widget, widget.onMouseWheelHook, false, 0, notches);
  } else {
    const { widget } = scrolled;
    const before = applyTouchScroll(scrolled, y, deltaY);
    const hidden = widget.scrollHeight - widget.height;
    reportUiScroll(widget.id, before, widget.scrollY, hidden, "touch");
  }
}

/** Whether a finger carries the item that it went down on. */
function itemRuleAt(host: Host, x: number, y: number): ReturnType<ItemDragRule> {
  const { input, menu } = host;
  const seen = input.mouse.sampled;
  const hasMenu = Math.abs(seen.x - x) <= MENU_REACH && Math.abs(seen.y - y) <= MENU_REACH;
  if (!hasMenu || !topRowDraggable(menu, widgetLookup(host))) return "no";
  return listAt(host, x, y) ? "hold-then-drag" : "drag";
}

/** The list that a finger moves there. */
export function listAt(host: Host, x: number, y: number): TouchScrollTarget | null {
  const layout = scrollLayout(host);
  const panel = host.phone?.mobileUiLayout().sidePanelBounds;
  // The panel has lists only where it is seen.
  const isOnPanel = panel ? rectContains(panel, x, y) : false;
  return findTouchScrollTarget(isOnPanel ? layout : { ...layout, panelOrigin: () => null }, x, y);
}

function scrollLayout(host: Host): TouchScrollLayout {
  const { phone, ui } = host;
  const place = phone?.mobileUiLayout();
  return {
    widget: widgetLookup(host),
    openInterfaceId: () => ui.stack.openInterfaceId,
    tabInterfaceId: () => shownTabInterface(host),
    centralOrigin: () => place?.central ?? null,
    centralScale: () => place?.centralScale ?? 1,
    // A list that is closed must not move.
    panelOrigin: () => (place?.sidePanelBounds ? place.panelDrawOrigin : null),
  };
}
