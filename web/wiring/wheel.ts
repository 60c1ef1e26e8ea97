// What the mouse wheel moves on this page.

import { isChatFree } from "../../src/ui/chat/chatArea";
import type { MobileLayout } from "../../src/ui/phone/mobileLayout";
import { wheelScroll } from "../../src/ui/pointer/wheelScroll";
import { showsSidePanel } from "../../src/ui/state/panels";
import { shownTabInterface, tabPanelOrigin } from "../../src/ui/tabs/tabArea";
import type { Host } from "../host";
import { widgetLookup } from "./widgetLookup";

/**
 * Gathers where the chat, the tab panel and the open interface stand at this moment, and hands
 * that with the notches to wheelScroll. Nothing is kept between events, so each one sees the
 * current layout.
 */
const CHAT_BOX_HEIGHT = 165;

/** Where a phone has them. */
const wheelPlaces = (place: MobileLayout) => ({
  chatOrigin: place.chat && place.chatTextOrigin,
  tabPanelOrigin: place.sidePanelBounds && place.panelDrawOrigin,
  openInterfaceOrigin: place.central,
});

/** Takes the notches of a wheel event, with the pointer where the last tick saw it. */
export function turnWheel(host: Host, notches: number): void {
  const { camera, chatPane, chatView, input, login, minimap, panels, phone, screen, ui } = host;
  const { layout } = screen;
  const { canvasHeight, canvasWidth, resized, viewport } = layout;
  const { x: mouseX, y: mouseY } = input.mouse.sampled;
  const showsChat = panels.showChat || !isChatFree(ui, chatView);
  // An origin of null stands for a part that isn't shown. On a resized canvas of 1000 by 700 the
  // chat starts at y 700 - 165 = 535 and the open interface at (500 - 360, 350 - 235) = (140,
  // 115). A phone's places are spread in after these and so replace them, even where they are
  // empty.
  const context = {
    resized,
    canvasWidth,
    loggedIn: login?.loggedIn ?? false,
    mouseX,
    mouseY,
    chatPane,
    stack: ui.stack,
    camera,
    minimap,
    tabInterfaceId: shownTabInterface(host),
    chatOrigin: showsChat ? { x: 0, y: canvasHeight - CHAT_BOX_HEIGHT } : null,
    tabPanelOrigin: showsSidePanel(layout, panels) ? tabPanelOrigin(layout) : null,
    openInterfaceOrigin: resized
      ? { x: (canvasWidth >> 1) - 360, y: (canvasHeight >> 1) - 235 }
      : viewport,
    ...(phone && wheelPlaces(phone.mobileUiLayout())),
    widget: widgetLookup(host),
  };
  wheelScroll(context, notches);
}
