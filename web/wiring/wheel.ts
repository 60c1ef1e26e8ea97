// What the mouse wheel moves on this page.

import type { MobileLayout } from "../../src/ui/phone/mobileLayout";
import { wheelScroll } from "../../src/ui/pointer/wheelScroll";
import { tabPanelOrigin } from "../../src/ui/tabs/tabArea";
import type { Host } from "../host";
import { widgetLookup } from "./widgetLookup";

const CHAT_BOX_HEIGHT = 165;

/** Where a phone has them. */
const wheelPlaces = ({ central, chatTextOrigin, panelDrawOrigin }: MobileLayout) => ({
  chatOrigin: chatTextOrigin,
  tabPanelOrigin: panelDrawOrigin,
  openInterfaceOrigin: central,
});

/** Takes the notches of a wheel event, with the pointer where the last tick saw it. */
export function turnWheel(host: Host, notches: number): void {
  const { camera, chatPane, input, login, minimap, panels, phone, screen, ui } = host;
  const { canvasHeight, canvasWidth, resized, viewport } = screen.layout;
  const { x: mouseX, y: mouseY } = input.mouse.sampled;
  const context = {
    resized,
    canvasWidth,
    canvasHeight,
    loggedIn: login?.loggedIn ?? false,
    mouseX,
    mouseY,
    chatPane,
    stack: ui.stack,
    camera,
    minimap,
    tabInterfaceId: panels.tabInterfaceIds[panels.tabId] ?? -1,
    chatOrigin: { x: 0, y: canvasHeight - CHAT_BOX_HEIGHT },
    tabPanelOrigin: tabPanelOrigin(screen.layout),
    openInterfaceOrigin: resized
      ? { x: (canvasWidth >> 1) - 360, y: (canvasHeight >> 1) - 235 }
      : viewport,
    ...(phone && wheelPlaces(phone.mobileUiLayout())),
    widget: widgetLookup(host),
  };
  wheelScroll(context, notches);
}
