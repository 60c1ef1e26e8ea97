// What the pointer does on the buttons under the chat box: it lights them up, picks a channel, and opens
// and closes the box where that can be done.
import type { Point } from "../state/frameLayout";
import type { PanelState } from "../state/panels";
import { CHANNEL_BUTTONS, channelButtonAt, REPORT_BUTTON } from "./channelStrip";
import type { ChatViewState } from "./chatView";

const NONE = -1;

export interface ChatModeClickContext {
  readonly chatView: ChatViewState;
  readonly panels: Pick<PanelState, "showChat">;
  /** The top-left corner of the strip. */
  readonly strip: Point;
  /** In the fixed layout the box has a place of its own, and stays open. */
  readonly resized: boolean;
  readonly reportAbuseHidden: boolean;
  readonly fullscreenInterfaceId: number;
  readonly mouse: Point;
  /** Where the left button was pressed in this tick, null when it wasn't. */
  readonly press: Point | null;
  openReportPage(): void;
}

export function processChatModeClick(context: ChatModeClickContext): void {
  const { chatView, fullscreenInterfaceId, mouse, panels, press } = context;
  if (fullscreenInterfaceId !== NONE) return;
  chatView.cButtonHPos = buttonAt(context, mouse);
  if (!press) return;
  const button = buttonAt(context, press);
  if (button === REPORT_BUTTON) context.openReportPage();
  else if (button !== NONE) pressChannel(context, button);
  if (!panels.showChat) chatView.cButtonCPos = NONE;
}

function pressChannel({ chatView, panels, resized }: ChatModeClickContext, button: number): void {
  if (resized && button === chatView.channel) panels.showChat = !panels.showChat;
  chatView.channel = button;
  chatView.cButtonCPos = button;
  chatView.chatTypeView = CHANNEL_BUTTONS[button].view;
}

function buttonAt({ reportAbuseHidden, strip }: ChatModeClickContext, { x, y }: Point): number {
  const button = channelButtonAt(x - strip.x, y - strip.y);
  return reportAbuseHidden && button === REPORT_BUTTON ? NONE : button;
}
