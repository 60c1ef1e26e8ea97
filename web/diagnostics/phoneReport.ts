// The phone's screen: where everything is on it, and what touches do.
import { MOBILE_RAIL } from "../../src/ui/phone/mobileLayout";
import type { Host } from "../host";
import { gestureSeen } from "../phone/gestures";
import { chatBlockProfile, loginTextOwner } from "../phone/textFields";

/**
 * Flattens the state of the phone's screen into one record, taken from the layout, the panels, the
 * touch input, the camera and the menu. The rectangles and flags come from a single layout object
 * and are handed on as it holds them, while the gesture counters are copied. The record ends with
 * who gets typed text, which `textOwner` decides by whether there is a client: the chat's profile
 * with one, the login's fields without.
 */
export function phoneReport(host: Host) {
  const { camera, input, menu, panels, phone } = host;
  // On a page without a phone the record has this one key, so a reader must test `active` before
  // he uses any other.
  if (!phone) return { active: false };
  // Asked for once, so that all positions below belong to the same layout; a second call in
  // between could mix two of them.
  const layout = phone.mobileUiLayout();
  return {
    active: true,
    activeTab: panels.tabId,
    panelOpen: panels.showTab,
    chatOpen: panels.showChat,
    viewport: layout.viewport,
    safeArea: layout.safeArea,
    minimap: layout.minimap,
    minimapScale: layout.minimapScale,
    minimapVisible: layout.minimapVisible,
    orbScale: layout.orbScale,
    hudControls: layout.hudControls,
    chatWidth: layout.chatWidth,
    tabBlockBounds: layout.tabBlockBounds,
    tabVisualRects: layout.tabVisualRects,
    tabTouchRects: layout.tabTouchRects,
    tabTouchBounds: layout.tabTouchBounds,
    rail: MOBILE_RAIL,
    expandStone: layout.expandStone,
    tabsCollapsed: layout.tabsCollapsed,
    sidePanelBounds: layout.sidePanelBounds,
    panelDrawOrigin: layout.panelDrawOrigin,
    checks: layout.checks,
    largeInterfaceOpen: layout.largeInterfaceOpen,
    sidePanelVisible: layout.sidePanelVisible,
    sidePanelCollapsed: layout.sidePanelCollapsed,
    availableInterfaceBounds: layout.availableInterfaceBounds,
    chat: layout.chat,
    chatStones: layout.chatStones,
    chatStripOrigin: layout.chatStripOrigin,
    chatTextOrigin: layout.chatTextOrigin,
    chatButton: layout.chatButton,
    chatButtonTouch: layout.chatButtonTouch,
    logoutButton: layout.logoutButton,
    logoutButtonTouch: layout.logoutButtonTouch,
    central: layout.central,
    centralScale: layout.centralScale,
    keypad: layout.keypad,
    worldExclusions: layout.worldExclusions,
    touch: {
      gesture: input.touch.gesture.kind,
      queuedPresses: input.touch.queued,
      cameraDrag: camera.touch.active,
      seen: { ...gestureSeen },
    },
    camera: { yaw: camera.angles.yaw, pitch: camera.angles.pitch },
    menuOpen: menu.open,
    menuRows: menu.count,
    input: {
      bridge: input.softKeyboard?.diagnostics() ?? null,
      owner: textOwner(host),
    },
  };
}

/** Who gets what is typed. */
const textOwner = (host: Host): string =>
  host.game.client ? (chatBlockProfile(host)?.kind ?? "none") : loginTextOwner(host);
