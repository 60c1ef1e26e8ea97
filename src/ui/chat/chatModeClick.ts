// What the pointer does on the buttons under the chat box: it lights them up, picks a channel, and opens
// and closes the box where that can be done.
import type { Point } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import type { FrameLayout } from "../state/frameLayout";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import { CHANNEL_BUTTONS, channelButtonAt, REPORT_BUTTON } from "./channelStrip";
import type { ChatViewState } from "./chatView";

const NONE = -1;

export interface ChatModeClickContext {
  readonly chatView: ChatViewState;
  readonly panels: PanelState;
  readonly ui: { readonly stack: InterfaceStackState };
  readonly layout: FrameLayout;
  readonly mouse: Readonly<MouseSample>;
  /** The top-left corner of the strip. */
  readonly strip: Point;
  openReportPage(): void;
}

export function processChatModeClick(context: ChatModeClickContext): void {
  const { chatView, mouse, panels, ui } = context;
  if (ui.stack.fullscreenInterfaceId !== NONE) return;
  chatView.cButtonHPos = buttonAt(context, mouse.x, mouse.y);
  if (mouse.clickMode3 !== MouseButton.Left) return;
  const button = buttonAt(context, mouse.clickX, mouse.clickY);
  if (button === REPORT_BUTTON) context.openReportPage();
  else if (button !== NONE) pressChannel(context, button);
  if (!panels.showChat) chatView.cButtonCPos = NONE;
}

/** In the fixed layout the box has a place of its own, and stays open. */
function pressChannel({ chatView, layout, panels }: ChatModeClickContext, button: number): void {
  if (layout.resized && button === chatView.channel) {
    panels.showChat = !panels.showChat;
    chatView.quickChat.open = false;
  }
  chatView.channel = button;
  chatView.cButtonCPos = button;
  chatView.chatTypeView = CHANNEL_BUTTONS[button].view;
}

/** Phones have no button for reports. */
function buttonAt({ layout, strip }: ChatModeClickContext, x: number, y: number): number {
  const button = channelButtonAt(x - strip.x, y - strip.y);
  return layout.mobile && button === REPORT_BUTTON ? NONE : button;
}
