// The phone's part of a game: what the player has opened on its screen, and where everything is for it.

import { hasAspect } from "../../src/ui/components/aspectLayout";
import type { Widget } from "../../src/ui/components/widget";
import { computeMobileLayout, type MobileLayout } from "../../src/ui/phone/mobileLayout";
import { InputDialog, isAsked } from "../../src/ui/state/prompts";
import type { Host } from "../host";
import type { Screen } from "../screen";

export interface Phone {
  /** The second column of the side tabs is folded away. */
  mobileTabsCollapsed: boolean;
  /** Where everything is now: the same record until something opens or closes. */
  mobileUiLayout(): MobileLayout;
}

type PhoneHost = Pick<Host, "panels" | "ui"> & {
  readonly screen: Pick<Screen, "layout" | "safeArea">;
  widget(id: number): Widget | null;
};

const NONE = -1;

/** What moves things on the screen; together they are one number. */
const Flag = {
  PanelOpen: 1,
  PanelRequired: 2,
  CentralOpen: 4,
  ChatVisible: 8,
  TabsCollapsed: 16,
  AmountPromptOpen: 32,
  CentralUnscaled: 64,
} as const;

/** Null in the other layouts. */
export function newPhone(host: PhoneHost): Phone | null {
  const { canvasHeight, canvasWidth, mobile } = host.screen.layout;
  if (!mobile) return null;
  const { safeArea } = host.screen;
  let shown = NONE;
  let layout: MobileLayout;
  const phone: Phone = {
    mobileTabsCollapsed: false,
    mobileUiLayout() {
      const flags = presentation(host, phone);
      if (flags !== shown) {
        shown = flags;
        layout = computeMobileLayout({
          canvasWidth,
          canvasHeight,
          safeArea,
          panelOpen: (flags & Flag.PanelOpen) !== 0,
          panelRequired: (flags & Flag.PanelRequired) !== 0,
          centralOpen: (flags & Flag.CentralOpen) !== 0,
          centralUnscaled: (flags & Flag.CentralUnscaled) !== 0,
          chatVisible: (flags & Flag.ChatVisible) !== 0,
          tabsCollapsed: (flags & Flag.TabsCollapsed) !== 0,
          amountPromptOpen: (flags & Flag.AmountPromptOpen) !== 0,
        });
      }
      return layout;
    },
  };
  return phone;
}

/** Asked many times a tick and a frame. */
function presentation(host: PhoneHost, { mobileTabsCollapsed }: Phone): number {
  const { panels, ui } = host;
  const { stack } = ui;
  const centralOpen = stack.openInterfaceId !== NONE;
  const central = centralOpen ? host.widget(stack.openInterfaceId) : null;
  // A question to the player brings the chat box back.
  const isAddressed = stack.backDialogId !== NONE || isAsked(ui);
  return (
    (panels.showTab ? Flag.PanelOpen : 0) |
    (stack.invOverlayInterfaceId !== NONE ? Flag.PanelRequired : 0) |
    (centralOpen ? Flag.CentralOpen : 0) |
    (central && hasAspect(central) ? Flag.CentralUnscaled : 0) |
    ((panels.showChat && !centralOpen) || isAddressed ? Flag.ChatVisible : 0) |
    (mobileTabsCollapsed ? Flag.TabsCollapsed : 0) |
    (stack.inputDialogState === InputDialog.AMOUNT ? Flag.AmountPromptOpen : 0)
  );
}
